/*
 * Unpacks the file of tables and walks its blocks in step with a list of readers, the first reader
 * getting the first block and so on. Init fetches the bytes through GetConfigBytes and passes them
 * to ReadBlocks, which lets MoveToCategory choose the variant and gives the reader a view that
 * ends where that variant ends. The shared packType and isReview steer the choice, so a change to
 * them has no effect on tables that are already read.
 */
#include "config/config_utility.h"

#include "config/csv_load_all.h"
#include "config/needs.h"
#include "engine/files/quicklz.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"
#include "resources/packs/kept_packs.h"
#include "resources/packs/package.h"
#include "resources/packs/packs.h"
#include "resources/packs/text_load.h"
#include "resources/update/program_config.h"

namespace {

using namespace BinaryWRExtensions;

constexpr size_t largestFile = 256 << 20; // decompressed
const std::string defaultName = "AllConfig.bytes";
constexpr std::string_view _forcheck = "_forcheck"; // marks a variant for the review mode

// With the channel "a", both "a" and "b+a" fit. An empty channel fits nothing, which leaves the
// unnamed variant.
bool fits(std::string_view variant)
{
    const auto& channel = ConfigUtility::packType;
    return !channel.empty() && (variant == channel || variant.find("+" + channel) != variant.npos);
}

/// One form of a table, by the channel that it is for.
struct Variant {
    std::string_view name;
    size_t begin, end;
};

/// Of the block that the reader stands at.
std::vector<Variant> variantsAt(BinaryReader reader)
{
    // The reader is a copy, so the caller's position stays. Sizes first add up to offsets from 0:
    // sizes 10 and 5 give 0 to 10 and 10 to 15. If the list ends at position 40, these become 40
    // to 50 and 50 to 55.
    std::vector<Variant> all;
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left) {
        auto name = reader.readText(Read7BitEncodedUInt(reader));
        size_t begin = all.empty() ? 0 : all.back().end;
        all.push_back({name, begin, begin + Read7BitEncodedUInt(reader)});
    }
    for (auto& one : all) { // they follow their list
        one.begin += reader.position();
        one.end += reader.position();
    }
    return all;
}

} // namespace

void ConfigUtility::LoadAllConfig()
{
    HOTFIX_STATIC(LoadAllConfig);
    Config::CsvLoadAll::InitBinary();
    needs::callHot("Hot.ConfigInit", "LoadAll");
}

void ConfigUtility::LangTo()
{
    HOTFIX_STATIC(LangTo);
    Config::CsvLoadAll::LangTo();
    needs::callHot("Hot.ConfigInit", "LangTo");
}

void ConfigUtility::Init(const std::vector<Reader>& readers)
{
    HOTFIX_STATIC(Init, readers);
    auto file = GetConfigBytes();
    if (!file)
        return Log::Error("配置表加载失败，没有查找到配置表数据!");
    // The caller still gets the failure, but KeptPacks hears of it first. A file that is not found
    // throws nothing and leaves the tables as they were.
    try {
        ReadBlocks(*file, readers);
    } catch (...) {
        Tovu::KeptPacks::Suspect();
        throw;
    }
}

void ConfigUtility::ReadBlocks(ByteView file, const std::vector<Reader>& readers)
{
    HOTFIX_STATIC(ReadBlocks, file, readers);
    Bytes bytes = quicklz::decompress(file, largestFile);
    BinaryReader reader(bytes);
    for (auto& read : readers) {
        size_t length = Read7BitEncodedUInt(reader);
        size_t end = reader.position() + length;
        auto variants = read ? variantsAt(reader) : std::vector<Variant>();
        if (read && MoveToCategory(reader)) {
            // MoveToCategory gives the start of the variant but not its end, so the end is looked
            // up by the start. The view begins at the first byte of the whole data, hence the same
            // position is valid in it.
            auto chosen = std::ranges::find(variants, reader.position(), &Variant::begin);
            size_t last = chosen == variants.end() ? end : chosen->end;
            BinaryReader table(ByteView(bytes).first(std::min(last, bytes.size())));
            table.moveTo(reader.position());
            read(table);
        }
        reader.moveTo(end); // however much was read
    }
}

bool ConfigUtility::ReadConfig(std::string_view name, const std::vector<Reader>& readers)
{
    HOTFIX_STATIC(ReadConfig, name, readers);
    Bytes file;
    if (!TQ::TextLoad::GetBytes(std::string(name), file))
        return false;
    ReadBlocks(file, readers);
    return true;
}

std::optional<Bytes> ConfigUtility::GetConfigBytes()
{
    HOTFIX_STATIC(GetConfigBytes);
    if (isReview && Tovu::StreamingAssetLoad::IsExistFile(defaultName)) {
        Log::Warning("审核环境下，配置表数据在StreamingAsset中!");
        return Tovu::StreamingAssetLoad::GetFileBytes(defaultName);
    }
    std::string name = Tovu::ProgramConfig::Default().configName;
    if (name.empty())
        name = defaultName;
    // A configured name is tried first and defaultName after it. Failing with defaultName ends the
    // loop, so there are two attempts at most.
    for (Bytes file;; name = defaultName) {
        if (TQ::TextLoad::GetBytes(name, file))
            return file;
        Log::Error("configName:{0} config:{1} isReview:{2} not find!", name, packType, isReview);
        if (name == defaultName)
            return {};
    }
}

std::optional<Bytes> ConfigUtility::GetInstalledBytes()
{
    HOTFIX_STATIC(GetInstalledBytes);
    Tovu::ResUnite packs(Tovu::ResourcesPack::GetDefaultUniteZips());
    for (auto& name : {Tovu::ProgramConfig::Default().configName, defaultName})
        if (auto file = packs.FindBaseStream("Data/" + name))
            return readAll(*file);
    return {};
}

bool ConfigUtility::MoveToCategory(BinaryReader& reader)
{
    HOTFIX_STATIC(MoveToCategory, reader);
    std::optional<size_t> byDefault, byName;
    for (auto [name, begin, end] : variantsAt(reader)) {
        // For the channel "a", "a_forcheck" fits while isReview is set and "a" while it is not. A
        // named variant that fits goes before the unnamed one, and among several the last wins.
        bool forReview = name.ends_with(_forcheck);
        if (forReview)
            name.remove_suffix(_forcheck.size());
        if (name.empty())
            byDefault = begin;
        else if (forReview == isReview && fits(name))
            byName = begin;
    }
    auto chosen = byName ? byName : byDefault;
    if (chosen)
        reader.moveTo(*chosen);
    return chosen.has_value();
}
