// pack CONTENT OUT: writes what the client loads into the folder OUT.
#include "packer/packer.h"

#include "engine/files.h"

#include <iostream>

int main(int argc, char** argv)
{
    if (argc != 3) {
        std::cerr << "pack CONTENT OUT\n";
        return 2;
    }
    Packer packer(argv[1]);
    auto entries = packer.pack();
    for (auto& problem : packer.problems)
        std::cerr << problem << "\n";
    if (!packer.problems.empty())
        return 1;
    files::remove(argv[2]);
    for (auto& [name, bytes] : entries)
        files::write(std::string(argv[2]) + "/" + name, ByteView(bytes));
    return 0;
}
