#pragma once
#include "packer/packs.h"
#include "standin/game_server.h"
#include "standin/web_server.h"
#include "standin/world/world.h"

namespace StandIn {

/// Who runs the game, on this machine. They hand out the package that players install, made of
/// content/, publish the settings and a patch for it, and run a game server. The patch puts that
/// server into the client's list.
class Operators {
public:
    /// Changes the entries of the pack before anybody installs it.
    using Change = std::function<void(packs::Entries& pack)>;

    /// Writes the package into the folder.
    explicit Operators(const std::string& folder, const Change& change = {});

    /// What clients read first. `more` has further lines, "key=value".
    void publishSettings(std::string_view more = {});
    /// Replaces the package by that of a client which fetches its content when it needs it.
    void publishMicroClient();
    /// Replaces the package by a small one, whose content is downloaded at the first start.
    void publishFullData();
    /// Offers the program and its package to desktops. Answers the package of the agent that
    /// fetches them.
    std::string publishDesktop(const std::string& program);

    const std::string package;
    WebServer web;
    GameServer game;
    Shared<World> world = World::open(game);

    static constexpr const char* patchPath = "/patch.awb";

private:
    void writePackage(const std::string& pack);
    Bytes servers(const packs::Entries& pack) const;
    void publishPatch(const std::string& folder, packs::Entries pack);
};

} // namespace StandIn
