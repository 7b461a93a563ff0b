#include "config/config_utility.h"

#include "config/csv_load_all.h"
#include "config/needs.h"
#include "engine/files/quicklz.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"
#include "resources/packs/package.h"
#include "resources/packs/text_load.h"
#include "resources/update/program_config.h"

namespace {

using namespace BinaryWRExtensions;

constexpr size_t largestFile = 256 << 20; // decompressed
const std::string defaultName = "AllConfig.bytes";
constexpr std::string_view _forcheck = "_forcheck"; // marks a variant for the review mode

bool fits(std::string_view variant)
{
    const auto& channel = ConfigUtility::packType;
    return !channel.empty() && (variant == channel || variant.find("+" + channel) != variant.npos);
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
    if (auto file = GetConfigBytes())
        ReadBlocks(*file, readers);
    else
        Log::Error("配置表加载失败，没有查找到配置表数据!");
}

void ConfigUtility::ReadBlocks(ByteView file, const std::vector<Reader>& readers)
{
    HOTFIX_STATIC(ReadBlocks, file, readers);
    Bytes bytes = quicklz::decompress(file, largestFile);
    BinaryReader reader(bytes);
    for (auto& read : readers) {
        size_t length = Read7BitEncodedUInt(reader);
        size_t end = reader.position() + length;
        if (read && MoveToCategory(reader))
            read(reader);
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
    for (Bytes file;; name = defaultName) {
        if (TQ::TextLoad::GetBytes(name, file))
            return file;
        Log::Error("configName:{0} config:{1} isReview:{2} not find!", name, packType, isReview);
        if (name == defaultName)
            return {};
    }
}

bool ConfigUtility::MoveToCategory(BinaryReader& reader)
{
    HOTFIX_STATIC(MoveToCategory, reader);
    std::optional<size_t> byDefault, byName;
    size_t offset = 0;
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left) {
        auto name = reader.readText(Read7BitEncodedUInt(reader));
        bool forReview = name.ends_with(_forcheck);
        if (forReview)
            name.remove_suffix(_forcheck.size());
        if (name.empty())
            byDefault = offset;
        else if (forReview == isReview && fits(name))
            byName = offset;
        offset += Read7BitEncodedUInt(reader);
    }
    auto chosen = byName ? byName : byDefault;
    if (chosen)
        reader.moveTo(reader.position() + *chosen);
    return chosen.has_value();
}
