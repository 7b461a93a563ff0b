#include "standin/operators.h"

#include "all_types.h"
#include "engine/digest.h"
#include "engine/files.h"
#include "engine/json.h"
#include "engine/text.h"
#include "net/login_server_mgr.h"
#include "packer/packer.h"

namespace StandIn {
namespace {

constexpr const char* serverList = "Data/ServerList.json";

Bytes bytes(std::string_view text)
{
    return Bytes(text.begin(), text.end());
}

/// What content/ becomes, the same for every client of this process.
struct Content {
    packs::Entries pack, package;

    static const Content& current()
    {
        static const Content content;
        return content;
    }

private:
    Content()
    {
        registerAllTypes();
        packs::readBuildSettings(CONTENT_FOLDER);
        Packer packer(CONTENT_FOLDER);
        pack = packer.pack();
        package = packer.package();
        for (auto& problem : packer.problems)
            throw std::runtime_error(problem);
    }
};

/// Newer than any patch that an earlier run has left with the player.
std::string newVersion()
{
    return filled("1.0.{0}", std::time(nullptr));
}

} // namespace

Operators::Operators(const std::string& folder, const Change& change)
    : package(folder + "/client.zip")
{
    auto pack = Content::current().pack;
    if (change)
        change(pack);
    publishPatch(folder, std::move(pack));
    publishSettings();
    auto files = Content::current().package;
    files["Data.awb"] = files::read(folder + "/Data.awb").value();
    files["LoginURL.txt"] = bytes(web.url("/settings"));
    packs::writePackage(package, files);
}

void Operators::publishSettings(std::string_view more)
{
    std::string settings(textOf(Content::current().package.at("ABServerInfo.txt")));
    settings += "\nskipUpdate=0\nprogram_url=" + web.url("/programs") +
                "\nresources_url=" + web.url("/patches") + "\npatch_url=" + web.url() + "\n";
    settings += more;
    web.serve("/settings", settings);
    web.serve("/programs", "0\t0\t" + web.url("/") + "\n"); // every program is the newest
}

void Operators::publishPatch(const std::string& folder, packs::Entries pack)
{
    std::string base = folder + "/Data.awb", file = folder + "/patch.awb", version = newVersion();
    packs::write(base, packs::complete(pack, "1.0.0"));
    auto servers = fromJson<std::vector<TQ::ServerData>>(textOf(pack.at(serverList)));
    for (auto& server : servers) {
        server.address = filled("127.0.0.1:{0}", game.port());
        server.port = game.port();
    }
    pack[serverList] = bytes(toJson(servers));
    packs::write(file, packs::changes(packs::complete(std::move(pack), version), base));
    std::string patch = files::readText(file).value();
    web.serve(patchPath, patch);
    web.serve("/patches", filled("{0}\t{1}\t{2}\t{3}\n", version, patchPath, md5(bytesOf(patch)),
                                 patch.size()));
}

} // namespace StandIn
