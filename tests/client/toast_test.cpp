/*
 * Checks that a toast is no wider than its list and at least as high as its text, for one sentence
 * repeated twelve times and for a short text.
 */
#include "client/screen_test.h"

#include "engine/ui/canvas.h"

using TQ::UI::UISystem;

using DrawToasts = ScreenTest;

TEST_F(DrawToasts, StayOnTheScreenHoweverLongTheyAre)
{
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    auto& list = *UISystem::instance->NotifyList;
    std::string text;
    for (int i = 0; i < 12; ++i)
        text += "背包已满，请先清理背包。";
    list.AddText(text);
    list.AddText("背包已满");
    // The loop below measures what is in Currents, so both toasts must have arrived there first.
    ASSERT_TRUE(client.until([&] { return list.Currents.size() == 2; }));
    picture("toasts");
    auto bounds = [](SceneObject& object) { return object.rect()->rect(); };
    for (auto& toast : list.Currents) {
        auto back = bounds(*toast->rect);
        EXPECT_LE(back.size().x, bounds(list.object()).size().x);
        EXPECT_GE(back.size().y, toast->content->preferredHeight());
    }
}
