/*
 * Finds room files by name, reads them on demand and keeps what it has read; SceneLogicHandler
 * turns vectors and numbers into text and back. The first lookup in the index makes Init go
 * through the packs and map each file's key to its path. Get then takes a room from Configs or
 * reads, checks and stores it. Both maps use the key that keyOf makes, so case and suffix of a
 * name don't matter. Init empties Configs, which ends the life of pointers that Get returned
 * earlier.
 */
#include "battle/scene/scene_logic_config.h"

#include "engine/files/json.h"
#include "engine/ordered_map.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"
#include "resources/assets/ab_manager.h"
#include "resources/packs/kept_packs.h"
#include "resources/packs/text_load.h"

using TQ::TextLoad;

static std::optional<OrderedMap<std::string, std::string>> FileNameToPath; // without "Data/"
// Elements of a std::map stay in place when others are added, so Get can hand out pointers to
// them.
static std::map<std::string, SceneLogicConfig> Configs;                    // those that were read

static const auto& rooms()
{
    if (!FileNameToPath)
        SceneLogicConfig::Init();
    return *FileNameToPath;
}

static std::string withoutSuffix(const std::string& name)
{
    return name.ends_with(".json") ? name.substr(0, name.size() - 5) : name;
}

// "Boss_01.json" and "BOSS_01" both give "boss_01". Just the letters A to Z are changed, so the
// bytes of other UTF-8 characters stay whole. The suffix is cut off before that and has to be in
// lower case.
static std::string keyOf(const std::string& name)
{
    std::string key = withoutSuffix(name);
    for (char& letter : key)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return key;
}

void SceneLogicConfig::Init()
{
    HOTFIX_STATIC(Init);
    Configs.clear();
    FileNameToPath.emplace();
    TextLoad::ForEach([](const std::string& path) {
        if (!path.starts_with("Data/room/") || !path.ends_with(".json"))
            return true;
        // "Data/room/a/B1.json" gets the key "b1" and the path "room/a/B1.json". The folder isn't
        // part of the key, so equal names in two folders clash; the first one stays and the other
        // is logged.
        std::string key = keyOf(path.substr(path.rfind('/') + 1));
        if (!FileNameToPath->emplace(key, path.substr(5)).second)
            Log::Error("文件名重复:{0}", key);
        return true;
    });
}

// Returns null for a room that is unknown, unreadable or without a BornList. Failures aren't
// stored, so the next call tries and logs again. An empty resPath is logged too, but the room is
// still returned.
Ptr<const SceneLogicConfig> SceneLogicConfig::Get(const std::string& name)
{
    HOTFIX_STATIC(Get, name);
    std::string key = keyOf(name);
    if (auto known = Configs.find(key); known != Configs.end())
        return &known->second;
    auto path = rooms().find(key);
    if (path == rooms().end()) {
        Log::Error("SceneLogicConfig:{0} not find!", withoutSuffix(name));
        return nullptr;
    }
    std::string text = TextLoad::GetString(path->second);
    if (text.empty()) {
        Log::Error("SceneLogicConfig:{0} fullpath:{1} not find!", withoutSuffix(name),
                   path->second);
        return nullptr;
    }
    // Parsed into a local, so a damaged file leaves no half-filled room in Configs.
    SceneLogicConfig room;
    if (!Log::Guard([&] { room = fromJson<SceneLogicConfig>(text); })) {
        Log::Error("fullpath:{0} is damaged!", path->second);
        Tovu::KeptPacks::Suspect();
        return nullptr;
    }
    if (room.BornList.empty()) {
        Log::Error("fullpath:{0} is BornList is empty!", path->second);
        return nullptr;
    }
    if (room.resPath.empty())
        Log::Error("fullpath:{0} is resPath is null!", path->second);
    return &(Configs[key] = std::move(room));
}

bool SceneLogicConfig::Has(const std::string& name)
{
    HOTFIX_STATIC(Has, name);
    return rooms().contains(keyOf(name));
}

// Passes the keys, in lower case and without suffix. The action may call Get, which leaves the
// index alone, but not Init, which replaces the map that is being walked through.
void SceneLogicConfig::ForEach(const std::function<void(const std::string& name)>& action)
{
    HOTFIX_STATIC(ForEach, action);
    for (auto& [name, path] : rooms())
        action(name);
}

// Reads each room through Get, so damaged files are logged on the way and the good ones stay in
// Configs.
void SceneLogicConfig::Check()
{
    HOTFIX_STATIC(Check);
    ForEach([](auto& name) {
        auto room = Get(name);
        if (room && !Tovu::ABManager::HasAssetPath(room->resPath))
            Log::Error("关卡:{0} 场景资源:{1} 不存在!", name, room->resPath);
    });
}

// "1;2.5;-3" gives (1, 2.5, -3). With another number of parts, or one that is no number, the whole
// vector becomes def, not just that part.
Vector3 SceneLogicHandler::StringToVector3(const std::string& text, const Vector3& def) const
{
    HOTFIX(StringToVector3, text, def);
    auto parts = split(text, ";");
    if (parts.size() != 3)
        return def;
    auto x = parseNumber<float>(parts[0]), y = parseNumber<float>(parts[1]),
         z = parseNumber<float>(parts[2]);
    return x && y && z ? Vector3(*x, *y, *z) : def;
}

SceneLogicHandler::Vectors SceneLogicHandler::StringToVector3s(const std::string& text,
                                                               const Vector3& def) const
{
    HOTFIX(StringToVector3s, text, def);
    Vectors all;
    // A part that can't be read becomes def instead of being skipped, so the others keep their
    // index.
    for (auto part : split(text, ":"))
        all.push_back(StringToVector3(std::string(part), def));
    return all;
}

int32_t SceneLogicHandler::StringToInt(const std::string& text, int32_t def) const
{
    HOTFIX(StringToInt, text, def);
    return parseNumber<int32_t>(text).value_or(def);
}

float SceneLogicHandler::StringToFloat(const std::string& text, float def) const
{
    HOTFIX(StringToFloat, text, def);
    return parseNumber<float>(text).value_or(def);
}

std::string SceneLogicHandler::Vector3ToString(const Vector3& v)
{
    HOTFIX_STATIC(Vector3ToString, v);
    return filled("{0};{1};{2}", v.x, v.y, v.z);
}

std::string SceneLogicHandler::PositionToString(const Vector3& v, const Vector3& def)
{
    HOTFIX_STATIC(PositionToString, v, def);
    // Compared exactly: a vector that differs from def even slightly is written out.
    return v == def ? "" : Vector3ToString(v);
}

std::string SceneLogicHandler::PositionToString(const Vectors& list, const Vector3& def)
{
    HOTFIX_STATIC(PositionToString, list, def);
    std::vector<std::string> texts;
    // Each vector gets an entry, so three of them always give two colons and StringToVector3s
    // finds them at the same index.
    for (auto& v : list)
        texts.push_back(PositionToString(v, def));
    return Concat(':', texts);
}

std::string SceneLogicHandler::GetDepth(int32_t depth)
{
    HOTFIX_STATIC(GetDepth, depth);
    // Two blanks a level, so 3 gives 6. A negative depth is raised to 0 first, since as a size_t
    // it would be huge.
    return std::string(size_t(std::max(0, depth)) * 2, ' ');
}

std::string SceneLogicHandler::Concat(char c, const std::vector<std::string>& list)
{
    HOTFIX_STATIC(Concat, c, list);
    std::string all;
    // The separator goes before each entry but the first: "a", "b" and "c" with ':' give "a:b:c".
    for (size_t i = 0; i < list.size(); ++i)
        all += (i ? std::string(1, c) : "") + list[i];
    return all;
}
