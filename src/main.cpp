// client PACKAGE: shows the start scene of a packed content folder.
#include "engine/console.h"
#include "engine/content/asset_archive.h"
#include "engine/content/scene_load.h"
#include "engine/draw/window.h"
#include "engine/engine.h"
#include "engine/files.h"
#include "engine/types.h"

#include <iostream>

int main(int argc, char** argv)
{
    auto ear = console::listen([](const console::Entry& entry) {
        (entry.level == console::Level::Log ? std::cout : std::cerr) << entry.text << std::endl;
    });
    registerEngineTypes();
    std::string package = argc > 1 ? argv[1] : "build/package";
    try {
        Window window("client");
        std::vector<std::shared_ptr<AssetArchive>> archives;
        for (auto& file : files::list(package + "/AB"))
            archives.push_back(AssetArchive::openNow(package + "/AB/" + file));
        auto scene = loadScene("start");
        Engine::current().join(Engine::Phase::Update, "start scene", [scene] { scene->isDone(); });
        Engine::current().run();
        Engine::current().shutDown();
        return 0;
    } catch (const std::exception& error) {
        console::exception(error);
        return 1;
    }
}
