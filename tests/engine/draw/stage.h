/*
 * Gives the drawing tests an engine, a window of 80 x 80 pixels and a camera, and reads back
 * pixels by their place in the scene. One unit is 10 pixels and the origin is pixel (40, 40).
 */
#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/scene/object.h"
#include "test_engine.h"

#include <gtest/gtest.h>

inline const Color red{1, 0, 0}, green{0, 1, 0};

/// A small window that nobody sees, with a camera whose view is 8 x 8 units.
struct Stage {
    TestEngine engine;
    // The engine is made first, and the comma sets the screen size before the window is built from
    // it.
    Window window = (screen::setSize({80, 80}), Window());
    SceneObject& eye = SceneObject::create("eye");
    Camera& camera = eye.add<Camera>();

    Stage()
    {
        eye.setPosition({0, 0, -10});
        camera.orthographicSize = 4;
        camera.clearColor = {0, 0, 0.5f};
    }
    // The screen size outlives the stage, so it is set back for whatever runs next.
    ~Stage() { screen::setSize({540, 960}); }

    SpriteRenderer& square(Color color, const Vector3& at, float size)
    {
        auto& object = SceneObject::create("square");
        object.setPosition(at);
        // The white sprite is one pixel wide, so this scale makes it exactly `size` units.
        object.setLocalScale(Vector3(size, size, 1) * Sprite::pixelsPerUnit);
        auto& renderer = object.add<SpriteRenderer>();
        renderer.setSprite(&Sprite::white());
        renderer.setColor(color);
        return renderer;
    }
    Color32 at(float x, float y) // in units
    {
        // Coordinates must lie from -4 up to, but not including, 4. With PICTURES set, each call
        // overwrites the test's picture, so the last one stays.
        Pixels picture = window.picture();
        if (const char* folder = std::getenv("PICTURES"))
            files::write(folder + std::string("/") +
                             testing::UnitTest::GetInstance()->current_test_info()->name() + ".png",
                         encodePng(picture));
        return picture.at(int(x * 10) + 40, int(y * 10) + 40);
    }
};
