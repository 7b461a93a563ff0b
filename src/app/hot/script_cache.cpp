#include "app/hot/script_cache.h"

#include "app/hot/type_table.h"
#include "app/needs.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/script/members.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"

namespace qel {
namespace {

constexpr size_t mostBytes = 256 << 10;

/// Scripts choose the names of their types, but no place outside of this folder.
std::string fileOf(const std::string& type, const std::string& whose)
{
    auto known = IL::Help::TryGetTypeByFullName(type);
    auto isPlain = [](char c) { return std::isalnum(uint8_t(c)) || c == '.' || c == '_'; };
    if (!known || !known->hot || !std::ranges::all_of(type, isPlain))
        throw BadValue(filled("{0} is no type of the scripts", type));
    return filled("{0}hot/{1}{2}.json", ResourcesPath::WritePath(), type, whose);
}

std::shared_ptr<ScriptCache> ofDevice(const std::string& type)
{
    return std::make_shared<ScriptCache>(type, "");
}

std::shared_ptr<ScriptCache> ofPlayer(const std::string& type)
{
    int64_t id = needs::player().value_or(needs::Player()).shortId;
    return std::make_shared<ScriptCache>(type, filled("_{0}", id));
}

} // namespace

ScriptCache::ScriptCache(const std::string& type, const std::string& whose)
    : file(fileOf(type, whose))
{
    if (auto json = files::readText(file))
        Log::Guard([&] { data = fromJson<AnyMap>(*json); });
}

void ScriptCache::Save() const
{
    std::string json = toJson(data);
    if (json.size() > mostBytes)
        throw BadValue(filled("{0} takes {1} KB at most", file, mostBytes >> 10));
    files::write(file, json);
}

void registerScriptCache()
{
    constexpr std::string_view constructor = "_c"; // as the slots of constructors are named
    registerTypes({&typeOf<ScriptCache>()});
    members::addStatic("TQ.LocalCacheData", constructor, &ofDevice);
    members::addStatic("TQ.PlayerCacheData", constructor, &ofPlayer);
}

} // namespace qel
