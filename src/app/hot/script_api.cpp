#include "app/hot/script_api.h"

#include "app/hot/ref_type.h"
#include "app/hot/script_cache.h"
#include "app/hot/script_fence.h"
#include "app/hot/script_listeners.h"
#include "app/hot/script_objects.h"
#include "app/hot/script_utilities.h"
#include "config/column.h"
#include "config/iconfig.h"
#include "config/lang.h"
#include "config/records/content/portal.h"
#include "engine/scene/object.h"
#include "engine/script/members.h"
#include "engine/text/fill.h"
#include "engine/ui/image.h"
#include "foundation/log/log.h"
#include "resources/assets/auto_release.h"
#include "resources/assets/ra_load.h"
#include "resources/packs/text_load.h"

namespace qel {
namespace {

using Config::ExeUnit;

template <class T>
T readColumn(BinaryReader& reader)
{
    return ::readColumn<T>(reader);
}

/// What tables of a script's own are read with: ConfigUtility.ReadConfig("Raid.bytes", {f}).
void addColumns()
{
    openColumnsToScripts();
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

/// An action of a portal. Its name is free again once the scripts have gone.
void addAction(const std::string& name, ExeUnit::Action action)
{
    static std::map<std::string, ExeUnit::Action> all;
    bool isFree = all.contains(name) && !all[name];
    if (!isFree)
        ExeUnit::AddCustomFunc(name, [name](const ExeUnit& unit, const Any& param) {
            if (auto& own = all[name])
                own(unit, param);
        });
    all[name] = std::move(action);
    endWithScripts([] { return false; }, [name] { all[name] = nullptr; });
}

/// The arguments, or the list with all of them, in their places in the text.
std::string filledWith(const std::string& format, const AnyList& given)
{
    const AnyList* inside = given.size() == 1 ? given[0].get<AnyList>() : nullptr;
    std::vector<TextArg> args;
    for (auto& value : inside ? *inside : given) {
        bool isNumber = value.type().isNumber(); // which the text may want in a certain form
        bool isWhole = isNumber && value.kind() != Kind::Float && value.kind() != Kind::Double;
        args.push_back(isWhole    ? TextArg(value.number<int64_t>())
                       : isNumber ? TextArg(value.number<double>())
                                  : TextArg(value));
    }
    return args.empty() ? format : fillText(format, args);
}

/// What templates and overloads keep from scripts.
void addFunctions()
{
    using members::addStatic;
    using Text = const std::string&;
    addStatic(
        "Log", "Debug", +[](Text format, const MoreArguments& args) {
            Log::Debug("{0}", filledWith(format, args));
        });
    addStatic(
        "Log", "Warning", +[](Text format, const MoreArguments& args) {
            Log::Warning("{0}", filledWith(format, args));
        });
    addStatic(
        "Log", "Error", +[](Text format, const MoreArguments& args) {
            Log::Error("{0}", filledWith(format, args));
        });
    addStatic(
        "Lang", "To", +[](Text text) { return Lang::To(text); });
    addStatic(
        "Lang", "To",
        +[](Text format, const AnyList& args) { return filledWith(Lang::To(format), args); });
    addStatic(
        "Lang", "To", +[](Text format, const Any& x) { return filledWith(Lang::To(format), {x}); });
    addStatic(
        "Lang", "To", +[](Text format, const Any& x, const Any& y) {
            return filledWith(Lang::To(format), {x, y});
        });
    addStatic(
        "Lang", "To", +[](Text format, const Any& x, const Any& y, const Any& z) {
            return filledWith(Lang::To(format), {x, y, z});
        });
    addStatic(
        "TQ.TextLoad", "GetString", +[](Text key) { return TQ::TextLoad::GetString(key); });
    addStatic(
        "RALoad", "InstantiateTemplate",
        +[](Text name, std::function<void(Ptr<SceneObject>)> onEnd) {
            RALoad::InstantiateTemplate(name, std::move(onEnd));
        });
    addStatic(
        "Tovu.AutoImage", "Set",
        +[](Ptr<Image> image, Text path) { Tovu::AutoImage::Set(image, path); });
    addStatic("TQ.EventKey", "Create", &ScriptEventKey::Create);
    addStatic("Config.ExeUnit", "AddCustomFunc", &addAction);
}

} // namespace

Any requestBody(const Any& given)
{
    return given == Any(AnyList()) ? Any() : given;
}

void registerScriptApi()
{
    fenceScripts();
    addFunctions();
    registerScriptListeners();
    registerScriptObjects();
    registerScriptCache();
    registerScriptUtilities();
    addColumns();
    addHotValue();
    members::add(
        "object", +[](Component& component) { return &component.object(); });
}

} // namespace qel
