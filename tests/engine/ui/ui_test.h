#pragma once
#include "engine/draw/drawing.h"
#include "engine/ui/canvas.h"
#include "engine/ui/font.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer_input.h"
#include "engine/ui/text.h"
#include "test_engine.h"

/// The file of the font of content/.
const Bytes& testFontFile();
/// That font, read anew.
std::unique_ptr<Font> loadTestFont();
/// The same for all tests.
Font& testFont();

/// A screen of that size with one canvas in front of a camera, and what tests put on it.
struct TestScreen {
    explicit TestScreen(Vector2 size = {750, 1334});

    /// `place`: in canvas units, from the parent's lower left corner.
    SceneObject& add(std::string_view name, const Rect& place, SceneObject* parent = nullptr);
    template <class T>
    T& add(std::string_view name, const Rect& place, SceneObject* parent = nullptr)
    {
        return add(name, place, parent).template add<T>();
    }
    Image& addImage(std::string_view name, const Rect& place, SceneObject* parent = nullptr);
    Text& addText(std::string_view text, const Rect& place, SceneObject* parent = nullptr);

    /// What the camera draws now.
    std::vector<DrawCommand> drawn();
    /// Where the middle of the object lies in the window, in pixels.
    Vector2 pixelOf(SceneObject& object) const;

    /// Puts a finger there, moves it there, or lifts it there, in a frame of its own.
    void press(Vector2 point, int finger = 0);
    void move(Vector2 point, int finger = 0);
    void lift(Vector2 point, int finger = 0);

    TestEngine engine;
    Camera& camera;
    Canvas& canvas;
    EventSystem& events;
};
