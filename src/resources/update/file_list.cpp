#include "resources/update/file_list.h"

#include "engine/files/binary.h"
#include "engine/platform/http.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "engine/text/utf.h"
#include "foundation/codes/escapes.h"
#include "foundation/log/log.h"

namespace Tovu {
namespace {

constexpr size_t longestPath = 2000, longestPart = 255; // bytes; the folder comes on top

std::string lineOf(const std::string& name, const FileList::Info& info)
{
    return filled("{0}\t{1}\t{2}{3}{4}\n", name, info.size, info.crc32,
                  info.md5.empty() ? "" : "\t", info.md5);
}

} // namespace

void FileList::Init(const std::string& path)
{
    HOTFIX(Init, path);
    fileToCrc32.clear();
    if (!files::isFile(path))
        return;
    FileStream file(path);
    Init(file);
}

void FileList::Init(Stream& stream)
{
    HOTFIX(Init, stream);
    fileToCrc32.clear();
    const std::string text = textOfMarked(textOf(readAll(stream)));
    std::optional<std::string_view> bad;
    for (std::string_view rest = text; !rest.empty();)
        if (auto line = takeLine(rest); !addLine(line) && !bad)
            bad = line;
    if (bad)
        throw FormatError("no line of a file list: " + std::string(bad->substr(0, 200)));
}

bool FileList::addLine(std::string_view line)
{
    auto cells = split(line, "\t");
    auto size = parseNumber<int32_t>(cells.size() > 2 ? cells[1] : "");
    auto crc32 = parseNumber<uint32_t>(cells.size() > 2 ? cells[2] : "");
    if (!size || !crc32 || has(std::string(cells[0])))
        return false;
    if (isSafe(cells[0]))
        Add(std::string(cells[0]), {*size, *crc32, std::string(cells.size() > 3 ? cells[3] : "")});
    else
        Log::Error("file list: the name {0} is not allowed", cells[0].substr(0, 200));
    return true;
}

bool FileList::isSafe(std::string_view name)
{
    if (name.empty() || name.size() > longestPath || name[0] == '/' ||
        (name.size() > 1 && name[1] == ':'))
        return false;
    return name.find_first_of(std::string_view("\\\0", 2)) == name.npos &&
           std::ranges::none_of(split(name, "/"), [](auto part) {
               return part == ".." || part.size() > longestPart;
           });
}

std::string FileList::toUrl(std::string_view name)
{
    std::string path;
    for (auto folder : split(name, "/"))
        path += (path.empty() ? "" : "/") + http::escape(folder);
    return path;
}

void FileList::Save(const std::string& path) const
{
    HOTFIX(Save, path);
    std::string text = "\uFEFF";
    for (auto& [name, info] : fileToCrc32)
        text += lineOf(name, info);
    files::write(path, text);
}

void FileList::Record(const std::string& path, const std::string& name, const Info& info)
{
    HOTFIX(Record, path, name, info);
    bool isKnown = has(name);
    fileToCrc32[name] = info;
    if (isKnown)
        Save(path);
    else
        File(path, File::Extend).append(bytesOf(lineOf(name, info)));
}

void FileList::Add(const std::string& name, const Info& info)
{
    HOTFIX(Add, name, info);
    if (!fileToCrc32.emplace(name, info).second)
        throw FormatError("listed twice: " + name);
}

bool FileList::Remove(const std::string& name)
{
    HOTFIX(Remove, name);
    return fileToCrc32.erase(name) > 0;
}

bool FileList::has(const std::string& name) const
{
    HOTFIX(has, name);
    return fileToCrc32.contains(name);
}

bool FileList::TryGetValue(const std::string& name, int32_t& size, uint32_t& crc32) const
{
    HOTFIX(TryGetValue, name, size, crc32);
    auto found = fileToCrc32.find(name);
    Info info = found == fileToCrc32.end() ? Info() : found->second;
    size = info.size;
    crc32 = info.crc32;
    return found != fileToCrc32.end();
}

void FileList::Compare(const FileList& other,
                       const std::function<void(const Entry&, const Entry&)>& common,
                       const std::function<void(const Entry&)>& onlyHere,
                       const std::function<void(const Entry&)>& onlyThere) const
{
    HOTFIX(Compare, other, common, onlyHere, onlyThere);
    Comparer(fileToCrc32, other.fileToCrc32, common, onlyHere, onlyThere);
}

} // namespace Tovu
