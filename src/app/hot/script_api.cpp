#include "app/hot/script_api.h"

#include "app/hot/ref_type.h"
#include "app/hot/script_listeners.h"
#include "app/hot/script_utilities.h"
#include "config/column.h"
#include "config/iconfig.h"
#include "config/lang.h"
#include "engine/scene/object.h"
#include "engine/script/members.h"
#include "engine/ui/image.h"
#include "foundation/log/log.h"
#include "resources/assets/auto_release.h"
#include "resources/assets/ra_load.h"
#include "resources/packs/text_load.h"

#include <list>

namespace qel {
namespace {

struct ScriptLog {
    static void Debug(const std::string& text) { Log::Debug("{0}", text); }
    static void Warning(const std::string& text) { Log::Warning("{0}", text); }
    static void Error(const std::string& text) { Log::Error("{0}", text); }
    REFLECT(ScriptLog, Debug, Warning, Error)
};

struct ScriptLang {
    static std::string To(const std::string& text) { return Lang::To(text); }
    REFLECT(ScriptLang, To)
};

struct ScriptTextLoad {
    static std::string GetString(const std::string& key) { return TQ::TextLoad::GetString(key); }
    REFLECT(ScriptTextLoad, GetString)
};

struct ScriptRALoad {
    static void InstantiateTemplate(const std::string& name,
                                    std::function<void(Ptr<SceneObject>)> onEnd)
    {
        RALoad::InstantiateTemplate(name, std::move(onEnd));
    }
    REFLECT(ScriptRALoad, InstantiateTemplate)
};

struct ScriptAutoImage {
    static void Set(Ptr<Image> image, const std::string& path)
    {
        Tovu::AutoImage::Set(image, path);
    }
    REFLECT(ScriptAutoImage, Set)
};

template <class T>
T readColumn(BinaryReader& reader)
{
    return ::readColumn<T>(reader);
}

/// What tables of a script's own are read with: ConfigUtility.ReadConfig("Raid.bytes", {f}).
void addColumns()
{
    members::add("Read7BitEncodedInt", &readColumn<int32_t>);
    members::add("Read7BitEncodedLong", &readColumn<int64_t>);
    members::add("ReadSingle", &readColumn<float>);
    members::add("ReadBoolean", &readColumn<bool>);
    members::add("ReadSR", &readColumn<std::string>);
    members::add("ReadInts", &readColumn<std::vector<int32_t>>);
    members::add("ReadFloats", &readColumn<std::vector<float>>);
    members::add("ReadStrs", &readColumn<std::vector<std::string>>);
}

/// The place that rows keep for the scripts. What stands there is wrapped: row.hotValue.instance.
void addHotValue()
{
    members::add(
        "hotValue", +[](IConfig& row) { return row.hotValue; });
    members::add(
        "setHotValue", +[](IConfig& row, const Any& value) {
            auto wrapped = value.as<RefType>();
            row.hotValue = std::make_shared<RefType>(wrapped ? *wrapped : RefType::Of(value));
        });
}

void provide(std::string_view name, const Type& type)
{
    if (findType(name))
        return;
    static std::list<Type> all; // for the whole run, as all descriptions
    Type& named = all.emplace_back(type);
    named.name = name;
    registerTypes({&named});
}

} // namespace

void registerScriptApi()
{
    provide("Log", typeOf<ScriptLog>());
    provide("Lang", typeOf<ScriptLang>());
    provide("TQ.TextLoad", typeOf<ScriptTextLoad>());
    provide("RALoad", typeOf<ScriptRALoad>());
    provide("Tovu.AutoImage", typeOf<ScriptAutoImage>());
    provide("TQ.EventKey", typeOf<ScriptEventKey>());
    registerScriptListeners();
    registerScriptUtilities();
    addColumns();
    addHotValue();
    members::add(
        "object", +[](Component& component) { return &component.object(); });
}

} // namespace qel
