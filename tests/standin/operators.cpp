/*
 * Packs the content once in a process and turns it into what clients install and download. The
 * constructor writes the installed data and serves a patch against it, then the settings, then the
 * package with that data inside. publishMicroClient and publishFullData later overwrite both the
 * settings and the package file, so the last call decides what a client finds.
 */
#include "standin/operators.h"

#include "all_types.h"
#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/text/text.h"
#include "foundation/build_settings.h"
#include "net/login_server_mgr.h"
#include "packer/packer.h"

namespace StandIn {
namespace {

constexpr const char* serverList = "Data/ServerList.json";

Bytes bytes(std::string_view text)
{
    return Bytes(text.begin(), text.end());
}

/// With the tools for developers, which players don't see.
std::string openFeatures()
{
    auto rows = World::rows("ConditionSettingLO");
    AnyList open;
    for (auto& row : rows) {
        auto columns = row.body.to<AnyMap>();
        if (row["id"].text() == "GM")
            columns["onlyPlayerLevel"] = 1;
        open.push_back(columns);
    }
    return toJson(open);
}

/// What content/ becomes, the same for every client of this process.
struct Content {
    packs::Entries pack, package, agent;

    // Built at the first call and shared from then on. If the constructor throws, nothing is kept
    // and the next call tries again.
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
        packer.texts["Tables/ConditionSettingLO.json"] = openFeatures();
        pack = packer.pack();
        package = packer.package();
        agent = packer.package(Packer::agentScene);
        for (auto& problem : packer.problems)
            throw std::runtime_error(problem);
    }
};

/// Newer than any patch that an earlier run has left with the player.
std::string newVersion()
{
    // Two calls within one second give the same version.
    return filled("1.0.{0}", std::time(nullptr));
}

} // namespace

Operators::Operators(const std::string& folder, const Change& change)
    : package(folder + "/client.zip")
{
    // A copy, so that the change stays out of the shared content, from which publishMicroClient
    // and publishFullData start afresh.
    auto pack = Content::current().pack;
    if (change)
        change(pack);
    // Has to run before writePackage, which reads the Data.awb that this writes.
    publishPatch(folder, std::move(pack));
    publishSettings();
    writePackage(folder + "/Data.awb");
}

void Operators::writePackage(const std::string& pack)
{
    // An empty path adds no data file, as for publishFullData. The file of the same name is
    // replaced, but whatever has already read it keeps the old one.
    auto files = Content::current().package;
    if (!pack.empty())
        files["Data.awb"] = files::read(pack).value();
    files["LoginURL.txt"] = bytes(web.url("/settings"));
    packs::writePackage(package, files);
}

void Operators::publishMicroClient()
{
    auto pack = Content::current().pack;
    pack[serverList] = servers(pack);
    // Needs the pack whole, so it comes before the loop that moves the pack away.
    const std::string script = md5(pack.at("Data/DyncDll.dll")); // the line is a plain one
    for (auto& [name, content] : packs::complete(std::move(pack), "1.0.0"))
        web.serve("/content/" + name, std::string(textOf(content)));
    web.serve("/content/version.txt", "1");
    publishSettings("isMicroend=1\nmicroend_url=" + web.url("/content/") + "\nmobileBtn=下载\n" +
                    "update_dll_md5=" + script + "\n");
    std::string empty = package + ".awb";
    packs::write(empty, packs::complete({}, "1.0.0"));
    writePackage(empty);
}

void Operators::publishFullData()
{
    auto pack = Content::current().pack;
    pack[serverList] = servers(pack);
    std::string file = package + ".full";
    packs::write(file, packs::complete(std::move(pack), newVersion()));
    std::string full = files::readText(file).value();
    web.serve("/full.awb", full);
    web.serve("/full.version.txt", "1.0\t" + md5(bytesOf(full)));
    // Takes back the patch that the constructor offered.
    web.serve("/patches", "");
    publishSettings("complete_data_url=" + web.url("/full.awb") + "\n");
    writePackage({});
}

std::string Operators::publishDesktop(const std::string& program)
{
    std::string list;
    // Both files are read now: a package that is replaced later has to be published again. A
    // program of 1200 bytes gives the line "Client.exe", 1200, 1, with tabs between.
    for (auto& [name, file] :
         {std::pair<std::string, std::string>{"Client.exe", program}, {"data", package}}) {
        std::string content = files::readText(file).value();
        list += filled("{0}\t{1}\t1\n", name, content.size());
        web.serve("/desktop_dw/" + name + ".dw", content);
    }
    web.serve("/desktop/version.txt", "1");
    web.serve("/desktop/filelist.txt", list);
    web.serve("/desktops", web.url("/desktop"));

    auto settings = buildSettings;
    settings.desktopVersion = web.url("/desktops");
    // The addresses of the web server are plain http.
    settings.allowHttp = true;
    auto files = Content::current().agent;
    files["build_settings"] = bytes(toJson(settings));
    std::string agent = package + ".agent";
    packs::writePackage(agent, files);
    return agent;
}

void Operators::publishSettings(std::string_view more)
{
    // Builds the whole text anew, so lines that an earlier call passed in `more` are gone.
    std::string settings(textOf(Content::current().package.at("ABServerInfo.txt")));
    settings += "\nskipUpdate=0\nprogram_url=" + web.url("/programs") +
                "\nresources_url=" + web.url("/patches") + "\npatch_url=" + web.url() + "\n";
    settings += more;
    web.serve("/settings", settings);
    web.serve("/programs", "0\t0\t" + web.url("/") + "\n"); // every program is the newest
}

/// The list of the pack, with this game server in the place of all.
Bytes Operators::servers(const packs::Entries& pack) const
{
    auto servers = fromJson<std::vector<TQ::ServerData>>(textOf(pack.at(serverList)));
    // Whichever server the player picks, the connection goes to this one.
    for (auto& server : servers) {
        server.address = filled("127.0.0.1:{0}", game.port());
        server.port = game.port();
    }
    return bytes(toJson(servers));
}

void Operators::publishPatch(const std::string& folder, packs::Entries pack)
{
    // Asked for once, so that the version inside the patch and the one in the list agree.
    std::string file = folder + "/patch.awb", version = newVersion();
    auto installed = packs::complete(pack, "1.0.0");
    // Written before the server list is replaced: the installed data keep the list from content/,
    // and the new one is among the changes that make up the patch.
    packs::write(folder + "/Data.awb", installed);
    pack[serverList] = servers(pack);
    packs::write(file, packs::changes(packs::complete(std::move(pack), version), installed));
    std::string patch = files::readText(file).value();
    web.serve(patchPath, patch);
    web.serve("/patches", filled("{0}\t{1}\t{2}\t{3}\n", version, patchPath, md5(bytesOf(patch)),
                                 patch.size()));
}

} // namespace StandIn
