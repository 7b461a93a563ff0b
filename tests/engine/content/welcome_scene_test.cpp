/*
 * Loads the welcome scene afresh for each test into an engine with a window, then checks it from
 * outside: where its controls lie, which colours its pixels have and how it answers the mouse.
 * Places, mouse positions and picture reads share one system, pixels counted from the lower left
 * corner of a 750 x 1334 window, so a number from one check can serve in another. Changes of the
 * mouse are followed by engine.frames() before a result is read, since the controls answer while
 * frames run.
 */
#include "engine/content/asset_archive.h"
#include "engine/content/scene_load.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/platform/input.h"
#include "engine/scene/scene.h"
#include "engine/types.h"
#include "engine/ui/control.h"
#include "engine/ui/slider.h"
#include "test_engine.h"
#include "test_files.h"

#include <gtest/gtest.h>

namespace {

/// The welcome scene of content/ in a window that nobody sees.
struct DrawWelcomeScene : testing::Test {
    DrawWelcomeScene()
    {
        registerEngineTypes();
        scene = loadScene("welcome");
        engine.until([this] { return scene->isDone(); });
        engine.frames(2);
    }
    SceneObject& find(const char* path) { return *Scene::current().find(path); }
    /// On the window, in pixels from its lower left corner.
    Rect placeOf(const char* path)
    {
        auto corners = find(path).rect()->worldCorners();
        Vector2 low = Camera::main()->worldToScreen(corners[0]).xy();
        Vector2 high = Camera::main()->worldToScreen(corners[2]).xy();
        return {std::round(low.x), std::round(low.y), std::round(high.x - low.x),
                std::round(high.y - low.y)};
    }

    TestEngine engine;
    // Members are made in the order they are declared, and the comma sets the size before the
    // window exists. The constructor's body, which loads the scene, runs after all of them and so
    // finds the window and the archive ready.
    Window window = (screen::setSize({750, 1334}), Window());
    Shared<AssetArchive> archive = AssetArchive::openFolder(testFile("../content").string());
    Shared<SceneLoad> scene;
};

} // namespace

TEST_F(DrawWelcomeScene, ShowsWhatItsTextDescribes)
{
    EXPECT_EQ(placeOf("Screen/Picture"), (Rect{55, 814, 640, 400}));
    EXPECT_EQ(placeOf("Screen/Title"), (Rect{25, 667, 700, 80}));
    EXPECT_EQ(placeOf("Screen/Volume"), (Rect{165, 507, 420, 40}));
    EXPECT_EQ(placeOf("Screen/Start"), (Rect{215, 339, 320, 96}));

    Pixels picture = window.picture();
    EXPECT_EQ(picture.at(5, 5), Color32(0x16, 0x22, 0x2c));     // the background
    EXPECT_EQ(picture.at(555, 1130), Color32(250, 226, 164));   // the moon
    EXPECT_EQ(picture.at(240, 360), Color32(0x3d, 0x6f, 0xa5)); // the button
    auto whitePixels = [&](const Rect& area) {
        int count = 0;
        for (int32_t y = int32_t(area.y); y < area.y + area.height; ++y)
            for (int32_t x = int32_t(area.x); x < area.x + area.width; ++x)
                count += picture.at(x, y) == Color32(255, 255, 255);
        return count;
    };
    EXPECT_GT(whitePixels(placeOf("Screen/Title")), 1500); // seven Chinese characters
    EXPECT_GT(whitePixels({297, 360, 70, 50}), 200);       // "开始" on the button
    EXPECT_GT(whitePixels({378, 360, 75, 50}), 200);       // "Start"
}

TEST_F(DrawWelcomeScene, FollowsTheMouse)
{
    // The middle of the button: 215 + 320 / 2 = 375 and 339 + 96 / 2 = 387. Resting there must
    // leave its colour as it was.
    input::moveMouse({375, 387});
    engine.frames(1);
    EXPECT_EQ(window.picture().at(240, 360), Color32(0x3d, 0x6f, 0xa5));
    int clicks = 0;
    auto token = find("Screen/Start").get<Button>()->onClick.add([&] { ++clicks; });
    input::setMouseButton(0, true);
    engine.frames(2);
    EXPECT_NE(window.picture().at(240, 360), Color32(0x3d, 0x6f, 0xa5)); // pressed
    input::setMouseButton(0, false);
    engine.frames(2);
    EXPECT_EQ(clicks, 1);

    auto& slider = *find("Screen/Volume").get<Slider>();
    EXPECT_FLOAT_EQ(slider.value(), 0.4f);
    // The slider spans x from 165 to 585, so 500 lies (500 - 165) / 420, about 0.8, along it; 527
    // is the middle of its height.
    input::moveMouse({500, 527});
    input::setMouseButton(0, true);
    engine.frames(2);
    input::setMouseButton(0, false);
    engine.frames(1);
    EXPECT_GT(slider.value(), 0.7f);
}
