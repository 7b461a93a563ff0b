// client PACKAGE: starts the client from its installed package.
#include "engine/console.h"
#include "engine/draw/window.h"
#include "engine/engine.h"
#include "engine/folders.h"
#include "engine/types.h"
#include "resources/asset_manager.h"
#include "resources/needs.h"
#include "resources/start_init.h"
#include "resources/types.h"

#include <iostream>

int main(int argc, char** argv)
{
    auto ear = console::listen([](const console::Entry& entry) {
        (entry.level == console::Level::Log ? std::cout : std::cerr) << entry.text << std::endl;
    });
    registerEngineTypes();
    registerResourceTypes();
    Folders folders = Folders::ofThisProgram();
    folders.data = argc > 1 ? argv[1] : "build/package/client.zip";
    setFolders(folders);
    needs::panelExists = [](auto&) { return true; }; // there is no login yet to wait for
    try {
        Window window("client");
        Tovu::StartInit::Open();
        Engine::current().run();
        Engine::current().shutDown();
        Tovu::AssetManager::Clear();
        return 0;
    } catch (const std::exception& error) {
        console::exception(error);
        return 1;
    }
}
