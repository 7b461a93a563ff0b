/*
 * Builds the small scene that UI tests work in: a camera, a canvas with scaler and hit tester, and
 * an event system with pointer input. Tests put objects on the canvas, then read the draw commands
 * of the camera or play a finger. Each finger step sets a touch and runs one frame, so its effects
 * can be checked as soon as the call returns.
 */
#include "engine/ui/ui_test.h"

#include "engine/draw/screen.h"
#include "engine/files/files.h"
#include "engine/platform/input.h"
#include "engine/ui/hit_tester.h"

const Bytes& testFontFile()
{
    // Read at the first call and kept until the program ends, so the returned reference stays
    // valid.
    static const auto file = files::read("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    return *file;
}

std::unique_ptr<Font> loadTestFont()
{
    return Font::load(testFontFile());
}

Font& testFont()
{
    // One instance serves all callers, so a change made to it by one test is seen by the next;
    // loadTestFont() gives a separate one.
    static auto font = loadTestFont();
    return *font;
}

// The struct declares its engine before these references, so it is already running when the
// initialisers create scene objects. Moving it below them would break that order.
TestScreen::TestScreen(Vector2 size)
    : camera(SceneObject::create("Camera").add<Camera>()),
      canvas(SceneObject::create("Canvas").add<Canvas>()),
      events(SceneObject::create("EventSystem").add<EventSystem>())
{
    screen::setSize(size);
    canvas.object().add<CanvasScaler>();
    canvas.setMode(Canvas::Mode::Camera);
    canvas.fit();
    canvas.object().add<CanvasHitTester>();
    events.object().add<PointerInputModule>().forceModuleActive = true;
}

SceneObject& TestScreen::add(std::string_view name, const Rect& place, SceneObject* parent)
{
    // Without a parent the object goes directly under the canvas.
    auto& object = SceneObject::create(name, parent ? parent : &canvas.object());
    object.addRect().place({0, 0}, {0, 0}, {0, 0}, place.min(), place.size());
    return object;
}

Image& TestScreen::addImage(std::string_view name, const Rect& place, SceneObject* parent)
{
    auto& image = add<Image>(name, place, parent);
    image.setSprite(&Sprite::white());
    return image;
}

Text& TestScreen::addText(std::string_view text, const Rect& place, SceneObject* parent)
{
    // The text serves as the object's name too.
    auto& label = add<Text>(text, place, parent);
    label.setFont(&testFont());
    label.setText(text);
    return label;
}

std::vector<DrawCommand> TestScreen::drawn()
{
    // Passes of other cameras are skipped; if this camera has none, the result is empty.
    for (auto& pass : drawing::list())
        if (pass.camera == &camera)
            return pass.commands;
    return {};
}

Vector2 TestScreen::pixelOf(SceneObject& object) const
{
    // The centre goes from the object's own space to the world and then through the camera, which
    // gives the point that press() expects.
    return camera.worldToScreen(object.toWorld(object.rect()->rect().center())).xy();
}

static void touch(TestScreen& screen, input::Touch::Phase phase, Vector2 point, int finger)
{
    // The touch has to be set before the frame that is to handle it.
    input::setTouch(finger, phase, point);
    screen.engine.frames(1);
}

void TestScreen::press(Vector2 point, int finger)
{
    touch(*this, input::Touch::Began, point, finger);
}

void TestScreen::move(Vector2 point, int finger)
{
    touch(*this, input::Touch::Moved, point, finger);
}

void TestScreen::lift(Vector2 point, int finger)
{
    touch(*this, input::Touch::Ended, point, finger);
}
