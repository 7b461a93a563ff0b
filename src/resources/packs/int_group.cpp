/*
 * Finds assets by short names and reads the text tables of binary indexes. IntGroup files full
 * paths in one static table, by the hash of the group folder and then by the hash of the path
 * below it, and a lookup hashes its names the same way. StrKeyReader loads its texts once; entries
 * then refer to them by position and share the strings instead of copying them.
 */
#include "resources/packs/int_group.h"

#include "engine/reflection/hotfix.h"
#include "foundation/codes/name_hash.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"

namespace Tovu {

using BinaryWRExtensions::Read7BitEncodedInt;

namespace {

// The order decides for a path that has both folders: "Assets/Tovu/ShaderExport/a.shader" belongs
// to "Tovu".
constexpr std::string_view GroupNames[] = {IntGroup::Tovu, IntGroup::Shader};

/// Where the path below the last folder of that name begins; npos without one.
size_t shortName(std::string_view file, std::string_view group, size_t start)
{
    std::string marker = filled("/{0}/", group);
    // In "Assets/Tovu/UI/Login.object" the marker "/Tovu/" is found at 6 and is 6 long, so the
    // short name begins at 12. A path that starts with "Tovu/" doesn't match, as the slash in
    // front is missing.
    size_t at = file.rfind(marker);
    return at == file.npos || at < start ? file.npos : at + marker.size();
}

} // namespace

void IntGroup::AddFile(const std::string& file, size_t start)
{
    HOTFIX_STATIC(AddFile, file, start);
    for (auto group : GroupNames) {
        size_t at = shortName(file, group, start);
        if (at == file.npos)
            continue;
        auto name = std::string_view(file).substr(at);
        // The path that was filed first stays. A later one with the same hash is logged and
        // dropped.
        if (!Groups[nameHash(group)].try_emplace(nameHash(name), file).second)
            Log::Error("资源组:{0} {1}重复了!", group, name);
        return;
    }
}

bool IntGroup::tryGetValue(std::string_view group, std::string_view name, std::string& path)
{
    HOTFIX_STATIC(tryGetValue, group, name, path);
    auto files = Groups.find(nameHash(group));
    if (files == Groups.end())
        return false;
    // Hashes alone are compared. On a miss `path` keeps what it had.
    auto file = files->second.find(nameHash(name));
    if (file == files->second.end())
        return false;
    path = file->second;
    return true;
}

bool IntGroup::TryGetValue(std::string_view group, std::string_view name, std::string& path)
{
    HOTFIX_STATIC(TryGetValue, group, name, path);
    if (tryGetValue(group, name, path))
        return true;
    Log::Error("Group:{0} name:{1} not find!", group, name);
    return false;
}

std::string IntGroup::GetAssetName(std::string_view file)
{
    HOTFIX_STATIC(GetAssetName, file);
    for (auto group : GroupNames)
        if (size_t at = shortName(file, group, 0); at != file.npos)
            return std::string(file.substr(at));
    return {};
}

void IntGroup::Clear()
{
    HOTFIX_STATIC(Clear);
    Groups.clear();
}

StrKeyReader::StrKeyReader(BinaryReader& reader)
{
    auto count = Read7BitEncodedInt(reader);
    // Each text takes at least the byte of its length, so a larger count can't be true and must
    // not reach reserve().
    if (count < 0 || size_t(count) > reader.left())
        throw EndOfStream();
    list.reserve(size_t(count));
    for (int32_t i = 0; i < count; ++i)
        list.push_back(std::make_shared<std::string>(reader.readText(Read7BitEncodedInt(reader))));
}

const Name& StrKeyReader::next(BinaryReader& reader) const
{
    // A negative position turns into a huge size_t and throws like one that is too large. The
    // reference lives as long as the table.
    return (*this)[Read7BitEncodedInt(reader)];
}

std::vector<Name> StrKeyReader::nextList(BinaryReader& reader) const
{
    std::vector<Name> names;
    // A count of zero or below gives an empty list. It is not checked against the bytes left, so
    // nothing is reserved for it.
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left)
        names.push_back(next(reader));
    return names;
}

} // namespace Tovu
