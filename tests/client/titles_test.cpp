/*
 * Checks on a drawn picture that a title bound to an actor appears in the world. lit() lets two
 * frames pass and counts the pure red pixels, which must be none before the title exists and more
 * than 100 after it is bound.
 */
#include "client/test_client.h"

#include "app/app.h"
#include "battle/models/title_system.h"
#include "engine/draw/camera.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/ui/image.h"
#include "ui/panels/ui_system.h"

#include <gtest/gtest.h>

TEST(DrawTitles, StandInTheWorld)
{
    TestClient client;
    Window window;
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    TQ::App::my->uiSystem->HidePanel("LoginPanel", false);
    // Camera and actor both stand at x 100, ten units apart along z.
    auto& eye = SceneObject::create("eye");
    eye.setPosition({100, 0, -10});
    eye.add<Camera>().depth = 5;
    auto lit = [&] {
        client.frames(2);
        Pixels picture = window.picture();
        if (const char* folder = std::getenv("PICTURES"))
            files::write(std::string(folder) + "/titles.png", encodePng(picture));
        int count = 0;
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                count += picture.at(x, y) == Color32(255, 0, 0);
        return count;
    };
    EXPECT_EQ(lit(), 0);
    auto& actor = SceneObject::create("actor");
    actor.setPosition({100, 0, 0});
    auto& title = SceneObject::create("title");
    auto& banner = title.add<RawImage>();
    // White tinted with this red gives exactly 255, 0, 0, the one colour that lit() counts.
    banner.setTexture(&Texture::white());
    banner.setColor({1, 0, 0});
    title.addRect().setSizeDelta({300, 100});
    TQ::IBindSys::Get(TQ::BindType::Three)->Bind(actor, title, {0, 1, 0});
    EXPECT_GT(lit(), 100);
}
