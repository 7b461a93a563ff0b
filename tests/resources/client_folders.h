#pragma once
#include "foundation/build_settings.h"
#include "foundation/resources_path.h"
#include "foundation/time/frame_timer.h"
#include "foundation/time/magic_thread.h"
#include "resources/packs/archive.h"
#include "resources/packs/package.h"
#include "resources/packs/packs.h"
#include "resources/update/http_down.h"
#include "resources/update/program_config.h"
#include "standin/web_server.h"
#include "test_engine.h"

#include <gtest/gtest.h>

/// A client that was just installed, and the server that it updates from.
struct ClientFolders : testing::Test {
    ClientFolders()
    {
        buildSettings = {};
        buildSettings.teaKey = {1, 2, 3, 4};
        XTools::TimerMgrObj::CreateInstance();
        XTools::MagicThread::CreateInstance();
        Tovu::StreamingAssetLoad::Release();
        Tovu::ResourcesPack::Release();
        Tovu::ProgramConfig::instance = nullptr;
        files::createFolder(folders().data);
    }
    ~ClientFolders()
    {
        Tovu::ResourcesPack::Release();
        Tovu::StreamingAssetLoad::Release();
        Tovu::ProgramConfig::instance = nullptr;
        XTools::MagicThread::ReleaseInstance();
        buildSettings = {};
    }

    using Entries = std::vector<std::pair<std::string, std::string>>;

    /// The bytes of a pack with that version.
    std::string pack(const std::string& version, const Entries& entries)
    {
        Tovu::Archive::Sources sources;
        auto add = [&](const std::string& name, const std::string& content) {
            ByteView bytes = bytesOf(content);
            sources.emplace_back(name,
                                 std::make_unique<MemoryStream>(Bytes(bytes.begin(), bytes.end())));
        };
        // An empty version writes no version entry at all, which is how a test gets a pack without
        // a version.
        if (!version.empty())
            add("resoruce_config", version);
        for (auto& [name, content] : entries)
            add(name, content);
        // The archive is generated at a path, so the pack passes through a temporary file that is
        // read back and removed at once.
        std::string file = folders().temporaryCache + "/pack";
        Tovu::Archive::Generate(file, std::move(sources));
        std::string bytes = *files::readText(file);
        files::remove(file);
        return bytes;
    }
    /// Puts a file into the installed package.
    void install(const std::string& name, const std::string& content)
    {
        files::write(folders().data + "/assets/" + name, content);
        // Released after the write, so that the next use of the installed package begins with the
        // new file in place.
        Tovu::StreamingAssetLoad::Release();
    }
    /// What the client's packs hold under that name; "-" for nothing.
    static std::string found(const std::string& name)
    {
        auto stream = Tovu::ResourcesPack::FindBaseStream(name);
        return stream ? std::string(textOf(readAll(*stream))) : "-";
    }
    /// The files of the client's own folder, without the log.
    static std::string persistent()
    {
        std::string names;
        for (auto& name : files::list(folders().persistent))
            names += (names.empty() ? "" : " ") + name;
        return names;
    }

    // Declared before the engine, so it is destroyed after it. Both still exist while the
    // destructor's body releases the packs.
    StandIn::WebServer web;
    TestEngine engine;
};
