/*
 * Brings the hot-fix scripts up and takes them down again. Init makes the domain, loads the
 * assembly into it, and then sets up the type table, "hot.hotApp", the hook slots, the entry
 * points and the message records. ReleaseAll lets the scripts clean up first, then clears the
 * slots and gives up the domain last. The state is static: `appdomain` tells whether anything is
 * loaded, and `Fields` holds the slots that the loader filled.
 */
#include "app/hot/hot_mgr.h"

#include "app/hot/auto_replace.h"
#include "app/hot/delegate_bridge.h"
#include "app/hot/hot_records.h"
#include "app/hot/l.h"
#include "app/hot/script_listeners.h"
#include "config/lang.h"
#include "engine/scene/answer.h"
#include "engine/script/lua_domain.h"
#include "foundation/time/frame_timer.h"
#include "resources/assets/asset_manager.h"
#include "resources/needs.h"
#include "resources/update/start_init.h"

namespace qel {

void hotMgr::Init(Shared<IResLoad> loader)
{
    if (appdomain)
        return;
    ResLoad::Set(loader ? std::move(loader) : std::make_shared<ABResLoad>());
    appdomain = makeLuaDomain(stop);
    // A failed load is caught here and Init goes on, with the domain in place but without the
    // types of the assembly.
    L::Guard(load);
    IL::Help::Init(appdomain);
    L::Guard([] { refType = RefType("hot.hotApp"); });
    refType.TryInvokeMethod("Init");
    // The slots are filled before the entry points run, so a static Init already meets the
    // replaced methods.
    Fields = AutoReplace(appdomain);
    runEntryPoints("Init");
    L::Guard([] { TQ::NetProto::Help::AddHotRecords(HotRecords()); });
}

/// The scripts hold up every frame. They go once nobody is inside of them.
void hotMgr::stop()
{
    L::LogError("the hot fixes are released, since they took too long again and again");
    // Cleared at once, so that no further call enters through these slots while the release is
    // still waiting.
    for (auto slot : Fields)
        slot->clear();
    XTools::TimerMgrObj::Instance()->AddUpdate(ReleaseAll);
}

void hotMgr::load()
{
    if (auto stream = ResLoad::GetStream("Data/DyncDll.dll"))
        appdomain->load(readAll(*stream));
}

std::span<ScriptType* const> hotMgr::AllTypes()
{
    return appdomain ? appdomain->types() : std::span<ScriptType* const>();
}

void hotMgr::runEntryPoints(std::string_view name)
{
    // Gathered first, so that the walk over the types is over before any script runs.
    std::vector<Ptr<const ScriptMethod>> methods;
    for (ScriptType* type : AllTypes()) {
        auto at = std::ranges::find(type->methods, name, &ScriptMethod::name);
        if (!type->attribute("qel.AutoInitAndRelease") || at == type->methods.end())
            continue;
        if (at->isStatic)
            methods.push_back(&*at);
        else
            L::LogErrorFormat("hot type:{0} method:{1} not static!", type->fullName, name);
    }
    for (auto method : methods)
        L::Guard([&] { appdomain->invoke(*method, {}, {}); });
}

void hotMgr::ReleaseAll()
{
    if (!appdomain)
        return;
    ResLoad::Set(nullptr);
    refType.TryInvokeMethod("ReleaseAll");
    runEntryPoints("Release");
    // Comes after the scripts' own release methods, which still run with the replacements in
    // place. Slots filled through ReplaceField are not in this set.
    for (auto slot : std::exchange(Fields, {}))
        slot->clear();
    endScriptListeners();
    IL::Help::ReleaseAll();
    refType = {};
    // `appdomain` is null before release() runs, so a further ReleaseAll from in there returns at
    // once.
    std::exchange(appdomain, nullptr)->release();
}

bool hotMgr::ReplaceField(const std::string& type, const std::string& fieldName,
                          Shared<ScriptFunction> method)
{
    auto slot = hotfix::find(type, fieldName);
    if (!slot) {
        L::LogErrorFormat("ReplaceField type:{0} fieldName:{1} not find!", type, fieldName);
        return false;
    }
    if (method)
        ::IL::DelegateBridge([method](std::span<Any> args) {
            // The lambda owns the function, which therefore lives as long as the slot holds it.
            return method->call(args);
        }).Fill(*slot);
    else
        slot->clear();
    return true;
}

Routine hotMgr::Reload(std::function<void()> onLoaded)
{
    Answer<std::string> error;
    Tovu::StartInit::ReloadDebugPack(error);
    co_await error;
    // Runs even if the debug pack failed: the error is only shown at the end, and the scripts are
    // loaded anew either way.
    ReleaseAll();
    Init();
    onLoaded();
    co_await nextFrame;
    Tovu::AssetManager::UnloadUnusedAssets();
    co_await nextFrame;
    std::string text = error->empty() ? Lang::To("重载热更脚本成功!") : *error;
    needs::oneButton(Lang::To("重载热更!"), text, "", true, [] {});
}

} // namespace qel
