// pack CONTENT OUT [VERSION [OLD]]: turns a content folder into
//   OUT/client.zip   the package that players install
//   OUT/agent.zip    the package of the agent that keeps a desktop's client up to date
//   OUT/Data.awb     the pack in it; later versions are compared with it
//   OUT/VERSION.awb  the patch for those who have the pack OLD
//   OUT/microend/    what a micro-client fetches one by one
#include "packer/packer.h"

#include "all_types.h"
#include "engine/files/files.h"

#include <iostream>

namespace {

void writeFolder(const std::string& folder, const packs::Entries& entries)
{
    files::remove(folder);
    for (auto& [name, content] : entries)
        files::write(folder + "/" + name, ByteView(content));
}

int pack(const std::string& content, const std::string& out, const std::string& version,
         const char* old)
{
    packs::readBuildSettings(content);
    Packer packer(content);
    auto entries = packs::complete(packer.pack(), version);
    for (auto& problem : packer.problems)
        std::cerr << problem << "\n";
    if (!packer.problems.empty())
        return 1;
    if (old)
        packs::write(out + "/" + version + ".awb", packs::changes(entries, packs::read(old)));
    packs::write(out + "/Data.awb", entries);
    auto package = packer.package();
    package["Data.awb"] = files::read(out + "/Data.awb").value();
    packs::writePackage(out + "/client.zip", package);
    packs::writePackage(out + "/agent.zip", packer.package(Packer::agentScene));
    entries["version.txt"] = Bytes(version.begin(), version.end());
    writeFolder(out + "/microend", entries);
    return 0;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc < 3 || argc > 5) {
        std::cerr << "pack CONTENT OUT [VERSION [OLD]]\n";
        return 2;
    }
    registerAllTypes();
    try {
        return pack(argv[1], argv[2], argc > 3 ? argv[3] : "1.0.0", argc > 4 ? argv[4] : nullptr);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
