// client PACKAGE: starts the client from its installed package.
// client -R: the same, as the agent for desktops does, with the package "data" beside the program.
// client -names: tells what hot fixes can name.
#include "all_types.h"

#include "app/hot/hot_mgr.h"
#include "app/hot/script_names.h"
#include "engine/console.h"
#include "engine/draw/window.h"
#include "engine/engine.h"
#include "engine/files/folders.h"
#include "engine/platform/audio.h"
#include "foundation/log/logger.h"
#include "modules/features.h"
#include "resources/assets/asset_manager.h"
#include "resources/update/start_init.h"
#include "wiring.h"

#include <csignal>
#include <iostream>

static void print(console::Level level, const std::string& text)
{
    (level == console::Level::Log ? std::cout : std::cerr) << text << std::endl;
}

int main(int argc, char** argv)
{
    std::signal(SIGPIPE, SIG_IGN); // whoever reads the output may go first
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN); // nohup
    if (argc > 1 && std::string_view(argv[1]) == "-names") {
        registerAllTypes();
        std::cout << qel::ScriptNames();
        return 0;
    }
    if (argc < 2) {
        std::cerr
            << "client PACKAGE starts the game. ./play makes a package, and starts it with that."
            << std::endl;
        return 2;
    }
    auto ear = console::listen([](const console::Entry& entry) { print(entry.level, entry.text); });
    Logger::heard = print;
    Folders folders = Folders::ofThisProgram();
    if (std::string package = argv[1]; package != "-R")
        folders.data = package;
    setFolders(folders);
    wireClient();
    try {
        Window window("Ember Road");
        audio::openDevice();
        Tovu::StartInit::Open();
        std::optional<FileFence> fence;
        if (Tovu::StartInit::current) // the agent's first scene has none: it updates the game
            fence.emplace();
        Engine::current().run();
        Engine::current().shutDown();
        qel::hotMgr::ReleaseAll(); // a script may have kept the client from it
        forgetFeatures();
        Tovu::AssetManager::Clear();
        return 0;
    } catch (const std::exception& error) {
        console::exception(error);
        return 1;
    }
}
