#include "ui_test.h"

#include "engine/draw/screen.h"
#include "engine/files.h"

std::unique_ptr<Font> loadTestFont()
{
    static const auto file = files::read("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    return Font::load(*file);
}

Font& testFont()
{
    static auto font = loadTestFont();
    return *font;
}

TestScreen::TestScreen(Vector2 size)
    : camera(SceneObject::create("Camera").add<Camera>()),
      canvas(SceneObject::create("Canvas").add<Canvas>())
{
    screen::setSize(size);
    canvas.object().add<CanvasScaler>();
    canvas.setMode(Canvas::Mode::Camera);
    canvas.fit();
}

SceneObject& TestScreen::add(std::string_view name, const Rect& place, SceneObject* parent)
{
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
    auto& label = add<Text>(text, place, parent);
    label.setFont(&testFont());
    label.setText(text);
    return label;
}

std::vector<DrawCommand> TestScreen::drawn()
{
    for (auto& pass : drawing::list())
        if (pass.camera == &camera)
            return pass.commands;
    return {};
}

Vector2 TestScreen::pixelOf(SceneObject& object) const
{
    return camera.worldToScreen(object.toWorld(object.rect()->rect().center())).xy();
}
