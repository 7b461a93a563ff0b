#pragma once
#include "engine/files/bytes.h"
#include "engine/ordered_map.h"

/// What servers and shops hand out.
namespace packs {

/// Contents by their names, in the order in which they are written.
using Entries = OrderedMap<std::string, Bytes>;

/// The key of the packs is that of the client, which the content may set.
void readBuildSettings(const std::string& content);

/// Adds the version and the list of the entries, as packs and servers of micro-clients have them.
Entries complete(Entries entries, const std::string& version);
void write(const std::string& file, const Entries& entries);
Entries read(const std::string& file);
/// What is new or different since an older pack: the patch for those who have that one.
Entries changes(const Entries& entries, const Entries& old);

/// The installed package: a zip file with these files in its folder "assets/". What the client
/// reads in place is stored, the rest compressed.
void writePackage(const std::string& file, const Entries& files);

} // namespace packs
