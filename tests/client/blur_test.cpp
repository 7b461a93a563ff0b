#include "client/test_client.h"

#include "app/app.h"
#include "engine/content/clone.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/helper.h"

#include <gtest/gtest.h>

using TQ::UI::UIBlurExcepRoot;

/// How much each pixel of the part differs from the next one.
static int64_t sharpness(const Pixels& picture, int32_t x, int32_t y, int32_t width, int32_t height)
{
    int64_t sum = 0;
    for (int32_t row = y; row < y + height; ++row)
        for (int32_t at = x; at < x + width; ++at)
            sum += std::abs(picture.at(at, row).g - picture.at(at + 1, row).g);
    return sum;
}

TEST(DrawBlur, LeavesOnlyTheTopMostSharp)
{
    TestClient client;
    Window window;
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    auto& ui = *TQ::App::my->uiSystem;
    auto& login = ui.Get("LoginPanel")->object();
    for (auto name : {"Picture", "loginSR"})
        login.find(name)->setActive(false);
    auto& title = *login.find("Title");
    title.rect()->setAnchoredPosition({0, 60});
    title.get<Graphic>()->setHitTarget(true);
    auto seen = [&] {
        client.frames(2);
        return window.picture();
    };
    // The title of the login, and a copy of it 414 pixels lower:
    auto below = [&] { return sharpness(seen(), 180, 500, 180, 46); };
    auto above = [&] { return sharpness(seen(), 180, 86, 180, 46); };
    int64_t sharp = below();
    ASSERT_GT(sharp, 0);

    auto& panel = SceneObject::create("Sharp", ui.PanelRoot.get());
    panel.addRect();
    auto& canvas = panel.add<Canvas>();
    canvas.overrideSorting = true;
    canvas.sortingOrder = 5000;
    auto& text = clone(title, &panel);
    text.rect()->setAnchoredPosition({0, 60 - 414 / ui.RootCanvas->scaleFactor()});
    EXPECT_EQ(above(), sharp);
    TQ::UI::Helper::CheckHitTester(panel);
    auto isTouched = [&](SceneObject& object) {
        PointerEvent finger;
        finger.position = {270, object.isBelow(panel) ? 109.0f : 523.0f};
        auto hits = EventSystem::current()->hitTest(finger);
        return !hits.empty() && hits[0].object->isBelow(object);
    };
    EXPECT_TRUE(isTouched(title) && isTouched(text));

    UIBlurExcepRoot::Get(panel).setEnabled(true);
    EXPECT_LT(below(), sharp / 4);
    EXPECT_GT(above(), sharp / 2);
    if (const char* folder = std::getenv("PICTURES"))
        files::write(std::string(folder) + "/blur.png", encodePng(seen()));
    EXPECT_TRUE(isTouched(text));
    EXPECT_FALSE(isTouched(title)) << "touches end at the blur";
    panel.setActive(false);
    EXPECT_EQ(below(), sharp);
}
