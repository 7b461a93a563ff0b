#include "resources/types.h"

#include "engine/script/members.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/lang_mono.h"
#include "resources/gui_hook.h"
#include "resources/update/agent_exe.h"
#include "resources/update/start_init.h"
#include "resources/update/update_config.h"
#include "resources/update/version_update.h"

namespace {

using Tovu::AssetManager, Tovu::ASyncOperation, Tovu::AssetRef, Tovu::PatchUnite,
    Tovu::ResumableHttpDown, Tovu::VersionUpdate;

const Type* assetType(const std::string& name)
{
    auto type = members::type(name);
    if (!type || !type->is(typeOf<Asset>()))
        throw BadValue(filled("{0} is no kind of asset", name));
    return type;
}

/// By the name of the asset's class, such as "Sprite".
void addLoads()
{
    using Text = const std::string&;
    using OnEnd = AssetManager::OnEnd;
    members::addStatic(
        "Tovu.AssetManager", "Load", +[](Text path, Text type, const OnEnd& onEnd) {
            return AssetManager::Load(path, assetType(type), onEnd);
        });
    members::addStatic(
        "Tovu.AssetManager", "LoadByGroup",
        +[](Text group, Text name, Text type, const OnEnd& onEnd) {
            return AssetManager::LoadByGroup(group, name, assetType(type), onEnd);
        });
    members::addStatic(
        "Tovu.AssetManager", "isMicroend", +[] { return AssetManager::isMicroend; });
    members::addStatic("Tovu.AssetManager", "Count", &AssetManager::Count);
    members::addStatic("Tovu.AssetManager", "ZeroCount", &AssetManager::ZeroCount);
    members::add(
        "asset", +[](AssetRef& ref) { return ref->asset.get(); });
    members::add(
        "isDone", +[](AssetRef& ref) { return ref->isDone; });
    members::add(
        "assetPath", +[](AssetRef& ref) { return ref->assetPath; });
    members::add(
        "Instantiate", +[](AssetRef& ref) { return ref->Instantiate(); });
}

/// What a pool thread may be writing while scripts read it.
void addProgress()
{
    members::add(
        "isDone", +[](ASyncOperation& work) { return work.isDone.load(); });
    members::add(
        "progress", +[](ASyncOperation& work) { return work.progress.load(); });
    members::add(
        "error", +[](ASyncOperation& work) { return work.isDone ? work.error : ""; });
    members::add(
        "total", +[](PatchUnite& patches) { return patches.total.load(); });
    members::add(
        "current", +[](PatchUnite& patches) { return patches.current.load(); });
    members::add(
        "CurrentStep", +[](VersionUpdate& update) { return update.CurrentStep.load(); });
    members::add(
        "isContinue", +[](VersionUpdate& update) { return update.isContinue.load(); });
    members::add(
        "setIsContinue", +[](VersionUpdate& update, bool value) { update.isContinue = value; });
    members::add(
        "isDone", +[](ResumableHttpDown& download) { return download.isDone(); });
}

} // namespace

void registerResourceTypes()
{
    registerTypes({
        &typeOf<Tovu::StartInit>(),
        &typeOf<Tovu::AgentExe>(),
        &typeOf<Tovu::LangMono>(),
        &typeOf<TQ::GUIHOOK>(),
    });
    members::addTypes({&typeOf<AssetRef>(), &typeOf<Tovu::UpdateConfig>(), &typeOf<VersionUpdate>(),
                       &typeOf<VersionUpdate::Step>()});
    addLoads();
    addProgress();
}
