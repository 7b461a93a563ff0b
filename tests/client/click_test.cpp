#include "client/test_client.h"
#include "engine/platform/audio.h"
#include "engine/platform/input.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "net/needs.h"

#include <gtest/gtest.h>

static Button* buttonOf(std::string_view caption)
{
    for (auto text : Scene::current().findAll<Text>())
        if (text->text() == caption)
            return text->object().inParents<Button>();
    return nullptr;
}

TEST(Client, ClicksAreHeard)
{
    TestClient client;
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    int clicks = 0;
    needs::twoButtons({.title = "标题", .content = "内容", .onFirst = [&] { ++clicks; }});
    Button* button = nullptr;
    ASSERT_TRUE(client.until([&] { return (button = buttonOf("确定")); }));
    client.frames(30); // until the dialog has opened
    auto& camera = *button->object().inParents<Canvas>()->camera();
    auto& rect = *button->object().rect();
    Vector2 point = camera.worldToScreen(button->object().toWorld(rect.rect().center())).xy();
    input::setTouch(0, input::Touch::Began, point);
    client.frames(1);
    input::setTouch(0, input::Touch::Ended, point);
    client.frames(1);
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(client.until([] {
        return std::ranges::any_of(Scene::current().findAll<AudioSource>(), [](auto source) {
            return source->isPlaying() && !source->loop;
        });
    }));
}
