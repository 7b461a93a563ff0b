/*
 * Feeds texts to a NotifyList and follows the toasts it shows. Texts wait in m_HintTextQue until a
 * frame has room for them, then appear in Currents with the oldest first, rise, fade and leave.
 * The fixture builds the template by hand, and toasts are made from it and used again, so changes
 * to the template must come before the first text.
 */
#include "ui/feedback/notify_list.h"

#include "engine/text/text.h"
#include "engine/ui/ui_test.h"

#include <gtest/gtest.h>

using TQ::UI::NotifyItem;
using TQ::UI::NotifyList;

namespace {

/// Toasts 50 high that rise from 0 to 200 within 0.8 seconds.
struct Toasts : testing::Test {
    Toasts()
    {
        auto& item = SceneObject::create("Toast", &list.object());
        item.addRect().setSizeDelta({400, 50});
        auto& toast = item.add<NotifyItem>();
        toast.content = &item.add<Text>();
        toast.fadeGroup = &item.add<CanvasGroup>();
        toast.rect = &SceneObject::create("Back", &item);
        toast.rect->addRect().setSizeDelta({0, 40});
        list.templateItem = &toast;
        list.endY = 200;
        list.Init();
    }
    /// The texts on the screen with their heights, the oldest first.
    std::string shown() const
    {
        std::string all;
        for (auto& item : list.Currents)
            all += filled("{0}:{1:F0} ", item->content->text(), item->targetY());
        return all;
    }

    TestEngine client;
    NotifyList& list = SceneObject::create("List").add<NotifyList>();
};

} // namespace

TEST_F(Toasts, OneRisesFadesAndIsUsedAgain)
{
    list.AddText("a");
    // AddText only queues; the toast appears with the next frame.
    EXPECT_EQ(shown(), "");
    struct {
        int frames; // since the toast was shown
        const char* shown;
        // Rising takes 8 frames, so frame 4 is at half of 200. The toast then rests at full alpha
        // before it fades, with about half left at frame 12.
        float alpha;
    } moments[] = {{0, "a:0 ", 1},   {4, "a:100 ", 1},     {8, "a:200 ", 1},
                   {9, "a:200 ", 1}, {12, "a:200 ", 0.5f}, {14, "a:200 ", 0.1f}};
    client.frames(1, 0.1);
    int frame = 0;
    for (auto& [at, expected, alpha] : moments) {
        // The moments count from the appearance, so only the difference to the last one is
        // stepped.
        client.frames(at - frame, 0.1);
        frame = at;
        EXPECT_EQ(shown(), expected) << at;
        EXPECT_NEAR(list.Currents[0]->alpha(), alpha, 0.11f) << at;
    }
    client.frames(2, 0.1);
    EXPECT_EQ(shown(), "");

    list.AddText("b");
    client.frames(1, 0.1);
    EXPECT_EQ(shown(), "b:0 ");
    EXPECT_EQ(list.Currents[0]->alpha(), 1);
    // The second text must have taken the faded toast; a new one would make three children.
    EXPECT_EQ(list.object().childCount(), 2) << "the template and one toast";
}

TEST_F(Toasts, ManyStandApartAndTheRestWaits)
{
    for (char text = '0'; text <= '9'; ++text)
        list.AddText({text});
    std::string order;
    size_t most = 0;
    // At most 200 frames of 0.05, so the test ends after 10 seconds even if a text never appears.
    for (int frame = 0; frame < 200 && order.size() < 10; ++frame) {
        client.frames(1, 0.05);
        auto& toasts = list.Currents;
        most = std::max(most, toasts.size());
        // Older toasts stand higher, and neighbours keep the item height of 50 apart, less a
        // little for rounding.
        for (size_t i = 1; i < toasts.size(); ++i)
            EXPECT_GE(toasts[i - 1]->targetY() - toasts[i]->targetY(), 49.99f) << shown();
        std::string newest = toasts.empty() ? "" : toasts.back()->content->text();
        if (!newest.empty() && !order.ends_with(newest))
            order += newest;
    }
    EXPECT_EQ(order, "0123456789");
    // Five toasts at 0, 50, 100, 150 and 200 fill the way up.
    EXPECT_EQ(most, 5);
}

// Of 2001 texts added without a frame between them, 50 remain. A repeated text waits only once,
// and the newest is kept at the end, so older ones have to give way.
TEST_F(Toasts, OthersDelayTheNewestByMomentsAlone)
{
    for (int i = 0; i < 1000; ++i) {
        list.AddText("refused by " + std::to_string(i));
        list.AddText("full");
    }
    list.AddText("mine");
    EXPECT_EQ(list.m_HintTextQue.size(), 50u);
    EXPECT_LE(std::ranges::count(list.m_HintTextQue, "full"), 1);
    EXPECT_EQ(list.m_HintTextQue.back(), "mine");
}

TEST_F(Toasts, TheBackgroundFitsTheText)
{
    list.templateItem->content->setFont(&testFont());
    list.AddText(
        "a text that is far too long for one line of four hundred units, so that it wraps");
    client.frames(1);
    ASSERT_EQ(list.Currents.size(), 1u);
    auto& toast = *list.Currents[0];
    // The 400 of the text plus 40 of margin.
    EXPECT_EQ(toast.rect->rect()->size().x, 440);
    EXPECT_GE(toast.rect->rect()->size().y, toast.content->preferredHeight());

    list.AddText("a short one");
    // The second toast has to wait until the tall first one has risen far enough.
    for (int frame = 0; frame < 20 && list.Currents.size() < 2; ++frame)
        client.frames(1, 0.05);
    ASSERT_EQ(list.Currents.size(), 2u);
    auto& next = *list.Currents[1];
    // Heights are measured at the centres, so two backgrounds are clear of each other if the
    // distance exceeds half of each.
    EXPECT_GT(toast.targetY() - next.targetY(),
              (toast.rect->rect()->size().y + next.rect->rect()->size().y) / 2);
}
