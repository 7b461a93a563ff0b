// show TEMPLATE PICTURE.png [WIDTH HEIGHT]: draws a template or scene of content/ without a
// display.
#include "all_types.h"
#include "engine/console.h"
#include "engine/content/asset_archive.h"
#include "engine/content/scene_load.h"
#include "engine/content/template.h"
#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"

#include <iostream>

/// A template without a canvas is put on one.
static void show(const Template& shown, bool isScene)
{
    // A scene is shown as it stands, without the camera and canvas made below.
    if (isScene)
        return showScene(shown);
    auto& camera = SceneObject::create("Camera").add<Camera>();
    camera.transform().setPosition({0, 0, -100});
    auto& canvas = SceneObject::create("Canvas");
    canvas.add<Canvas>().setMode(Canvas::Mode::Camera);
    canvas.add<CanvasScaler>();
    shown.instantiate(&canvas);
}

int main(int argc, char** argv)
{
    if (argc != 3 && argc != 5) {
        std::cerr << "show TEMPLATE PICTURE.png [WIDTH HEIGHT]\n";
        return 2;
    }
    // The 0 keeps a driver that the environment already names. It must be set before the window is
    // made.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    bool failed = false;
    auto ear = console::listen([&](const console::Entry& entry) {
        std::cerr << entry.text << "\n";
        // An error doesn't stop the drawing: the picture is still written, and the exit code
        // becomes 1.
        failed |= entry.level != console::Level::Log && entry.level != console::Level::Warning;
    });
    registerAllTypes();
    std::string path = argv[1];
    // The last "content/" counts: "content/old/content/UI/A.object" opens "content/old/content"
    // and loads "Assets/UI/A.object". The 8 below is the length of "content/".
    auto content = path.rfind("content/");
    if (content == path.npos) {
        std::cerr << path << " lies in no folder content/\n";
        return 2;
    }
    auto archive = AssetArchive::openFolder(path.substr(0, content) + "content");
    Vector2 size = argc == 5 ? Vector2(std::atof(argv[3]), std::atof(argv[4])) : Vector2(750, 1334);
    screen::setSize(size);
    Window window;
    screen::setSize(size);
    // The archive knows its files under "Assets/", whatever folder the argument began with.
    auto shown = archive->loadNow<Template>("Assets/" + path.substr(content + 8));
    if (!shown) {
        std::cerr << "there is no " << path << "\n";
        return 1;
    }
    show(*shown, path.ends_with(".scene"));
    for (int i = 0; i < 3; ++i) // layout settles within two
        Engine::current().frame(1.0 / 30);
    // The picture is taken while window and engine still run, hence before shutDown.
    files::write(argv[2], ByteView(encodePng(window.picture())));
    Engine::current().shutDown();
    return failed;
}
