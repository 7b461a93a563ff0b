/*
 * Makes the resource classes usable by name from scripts. `registerResourceTypes` is the entry
 * point: it registers types, then has `addLoads` and `addProgress` add small wrapper functions,
 * and last adds a long list of members as they are. The wrappers stand where a plain member would
 * not do: a class name has to become a Type, a call goes through an AssetRef, or a value may
 * change on another thread and has to be loaded atomically.
 */
#include "resources/types.h"

#include "engine/script_members.h"
#include "resources/assets/ab_manager.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/asset_pools.h"
#include "resources/assets/auto_destroy.h"
#include "resources/assets/auto_release.h"
#include "resources/assets/bundle_load.h"
#include "resources/assets/lang_mono.h"
#include "resources/assets/ra_load.h"
#include "resources/assets/sprite_atlas_info.h"
#include "resources/assets/sprites_load.h"
#include "resources/gui_hook.h"
#include "resources/packs/archive.h"
#include "resources/packs/int_group.h"
#include "resources/packs/microend_pack.h"
#include "resources/packs/package.h"
#include "resources/packs/packs.h"
#include "resources/packs/patch_unite.h"
#include "resources/update/agent_exe.h"
#include "resources/update/file_cache.h"
#include "resources/update/full_data.h"
#include "resources/update/program_config.h"
#include "resources/update/start_init.h"
#include "resources/update/try_again_task.h"
#include "resources/update/update_config.h"
#include "resources/update/version_update.h"

namespace {

using Tovu::AssetManager, Tovu::ASyncOperation, Tovu::AssetRef, Tovu::IHttpDown, Tovu::PatchUnite,
    Tovu::ResumableHttpDown, Tovu::VersionUpdate;

// Turns the class name a script passes into the Type that the loaders want. It throws BadValue
// both for a name that is not known and for a known class that is not derived from Asset, so a
// loader is not entered with an unsuitable type.
const Type* assetType(const std::string& name)
{
    auto type = members::type(name);
    // The null test must stay in front, since `is` is called through the pointer.
    if (!type || !type->is(typeOf<Asset>()))
        throw BadValue(filled("{0} is no kind of asset", name));
    return type;
}

/// By the name of the asset's class, such as "Sprite".
void addLoads()
{
    using Text = const std::string&;
    using OnEnd = AssetManager::OnEnd;
    // The plus sign turns the lambda into a plain function pointer, which works only as long as it
    // captures nothing. `assetType` runs while the arguments are being prepared, so a bad class
    // name throws before `Load` is called.
    members::addStatic(
        "Tovu.AssetManager", "Load", +[](Text path, Text type, const OnEnd& onEnd) {
            return AssetManager::Load(path, assetType(type), onEnd);
        });
    // The kind of asset is again the text just before the callback, after the two texts that name
    // the asset.
    members::addStatic(
        "Tovu.AssetManager", "LoadByGroup",
        +[](Text group, Text name, Text type, const OnEnd& onEnd) {
            return AssetManager::LoadByGroup(group, name, assetType(type), onEnd);
        });
    // Wrapped in a function so that each call reads the flag anew, instead of fixing the value it
    // had at registration.
    members::addStatic(
        "Tovu.AssetManager", "isMicroend", +[] { return AssetManager::isMicroend; });
    // These two need no conversion of arguments, so their addresses are passed directly.
    members::addStatic("Tovu.AssetManager", "Count", &AssetManager::Count);
    members::addStatic("Tovu.AssetManager", "ZeroCount", &AssetManager::ZeroCount);
    // RALoad lies outside the namespace Tovu, so its script name has no "Tovu." in front.
    members::addStatic(
        "RALoad", "Load", +[](Text name, Text suffix, Text type, const OnEnd& onEnd) {
            return RALoad::Load(name, suffix, assetType(type), onEnd);
        });
    // A function pointer carries no default arguments, so this form has `isSetSize` as a full
    // third parameter.
    members::addStatic(
        "Tovu.AutoImage", "Set", +[](Ptr<Image> image, Text path, bool isSetSize) {
            Tovu::AutoImage::Set(image, path, isSetSize);
        });
    // From here on the first parameter is the object on which the script calls the member. It is
    // the AssetRef, and the wrappers reach through it to what it refers to. The result of `get` is
    // a bare pointer, which by itself keeps nothing alive.
    members::add(
        "asset", +[](AssetRef& ref) { return ref->asset.get(); });
    members::add(
        "isDone", +[](AssetRef& ref) { return ref->isDone; });
    // With no return type written, the lambda returns by value, so the script gets a copy of the
    // path and no reference into the request.
    members::add(
        "assetPath", +[](AssetRef& ref) { return ref->assetPath; });
    members::add(
        "Instantiate", +[](AssetRef& ref) { return ref->Instantiate(); });
    members::add(
        "AddRef", +[](AssetRef& ref) { ref->AddRef(); });
    // Registered twice under one name and told apart by the parameters: without a number the count
    // is 1, and with 3 it is 3.
    members::add(
        "SubRef", +[](AssetRef& ref) { ref->SubRef(1); });
    members::add(
        "SubRef", +[](AssetRef& ref, int32_t count) { ref->SubRef(count); });
    members::add(
        "RefCount", +[](AssetRef& ref) { return ref->RefCount(); });
    members::add(
        "AddEnd", +[](AssetRef& ref, const OnEnd& onEnd) { ref->AddEnd(onEnd); });
}

/// Scripts take an empty text for true.
Any failureOf(const std::string& error)
{
    // An operation that went well thus gives an empty Any, and a failed one gives its message, so
    // a script can test the result directly as a condition.
    return error.empty() ? Any() : Any(error);
}

/// What a pool thread may be writing while scripts read it.
void addProgress()
{
    // An atomic cannot be copied, so it is loaded here and handed out as a plain value. A new
    // atomic member needs a wrapper of this kind too and does not belong in the plain list below.
    members::add(
        "isDone", +[](ASyncOperation& work) { return work.isDone.load(); });
    members::add(
        "progress", +[](ASyncOperation& work) { return work.progress.load(); });
    // The text is read only once `isDone` is true, because until then the working thread may still
    // be writing it. Before that the answer is empty just as after a success, so a script has to
    // ask `isDone` before it takes an empty error for a good end.
    members::add(
        "error", +[](ASyncOperation& work) { return work.isDone ? failureOf(work.error) : Any(); });
    members::add(
        "error", +[](IHttpDown& download) { return failureOf(download.error); });
    // With three patches this is 3 while `current` goes through 1, 2 and 3. A lone patch that is
    // merely moved to a new target leaves `current` as it was, so a script should not wait for the
    // two to become equal.
    members::add(
        "total", +[](PatchUnite& patches) { return patches.total.load(); });
    // This is a separate load from that of `total`, so the two values can stem from different
    // moments.
    members::add(
        "current", +[](PatchUnite& patches) { return patches.current.load(); });
    members::add(
        "CurrentStep", +[](VersionUpdate& update) { return update.CurrentStep.load(); });
    members::add(
        "isContinue", +[](VersionUpdate& update) { return update.isContinue.load(); });
    // The one wrapper in this group that writes. The assignment is an atomic store, so a script
    // may call it while another thread reads the flag.
    members::add(
        "setIsContinue", +[](VersionUpdate& update, bool value) { update.isContinue = value; });
    // Calls a method here, where ASyncOperation has a field, but scripts use the same name for
    // both.
    members::add(
        "isDone", +[](ResumableHttpDown& download) { return download.isDone(); });
}

} // namespace

// Adds everything by address or member pointer, so a member that is renamed or removed in C++
// breaks the build here and not a script at run time. Asset classes need not be known yet:
// `assetType` looks a name up only when a script calls a loader, so they have to be registered by
// then.
void registerResourceTypes()
{
    registerTypes({
        &typeOf<Tovu::StartInit>(),
        &typeOf<Tovu::AgentExe>(),
        &typeOf<Tovu::LangMono>(),
        &typeOf<TQ::GUIHOOK>(),
    });
    registerTypes({&typeOf<AssetRef>(), &typeOf<Tovu::UpdateConfig>(), &typeOf<VersionUpdate>(),
                       &typeOf<VersionUpdate::Step>()});
    addLoads();
    addProgress();
    // clang-format off
    members::addMembers<
        &DownFullData::local_data,
        &DownFullData::local_version,
        &DownFullData::server_url,
        &DownFullData::server_version_url,
        &DownFullData::VersionInfo::md5,
        &DownFullData::VersionInfo::text,
        &DownFullData::VersionInfo::version,
        &QEL::Cartoon::sprites,
        &RALoad::templateFile,
        &Tovu::ABManager::Asset::abName,
        &Tovu::ABManager::Asset::bundle,
        &Tovu::ABManager::Asset::dependencies,
        &Tovu::ABManager::Asset::isDone,
        &Tovu::ABManager::Asset::load_total_res,
        &Tovu::ABManager::Asset::OnEnds,
        &Tovu::ABManager::Asset::RefCount,
        &Tovu::ABManager::Asset::SubRef,
        &Tovu::ABManager::Forget,
        &Tovu::Archive::current_version,
        &Tovu::Archive::data_file,
        &Tovu::Archive::data_offset,
        &Tovu::Archive::file,
        &Tovu::Archive::FileItem::name,
        &Tovu::Archive::FileItem::offset,
        &Tovu::Archive::FileItem::size,
        &Tovu::Archive::fileItems,
        &Tovu::Archive::Release,
        &Tovu::AssetManager::LoadingCount,
        &Tovu::ASyncOperation::error_message,
        &Tovu::AutoDestroy::isBound,
        &Tovu::AutoDestroy::request,
        &Tovu::AutoSpriteRenderer::GetLoadFun,
        &Tovu::BundleLoad::IsCanLoading,
        &Tovu::BundleLoad::LoadingCount,
        &Tovu::BundleLoad::MaxLoadingCount,
        &Tovu::DirectoryPackRead::AllFiles,
        &Tovu::DTATask::mCreateTask,
        &Tovu::DTATask::mOnErrorTask,
        &Tovu::DTATask::mOnUpdateTask,
        &Tovu::FileCache::current_filelist,
        &Tovu::FileCache::digest,
        &Tovu::FileCache::filelist,
        &Tovu::FileCache::version,
        &Tovu::FileList::fileToCrc32,
        &Tovu::FileList::Info::crc32,
        &Tovu::FileList::Info::md5,
        &Tovu::FileList::Info::size,
        &Tovu::IAsset::abName,
        &Tovu::IAsset::bundle,
        &Tovu::IHttpDown::isDisk,
        &Tovu::IntGroup::Shader,
        &Tovu::IntGroup::Tovu,
        &Tovu::MicroendPack::Res::info,
        &Tovu::MicroendPack::Res::res,
        &Tovu::MicroendPack::Res::type,
        &Tovu::MicroendPack::ResList,
        &Tovu::PatchUnite::mPatchList,
        &Tovu::PatchUnite::Patch::file,
        &Tovu::PatchUnite::Patch::pass,
        &Tovu::PatchUnite::unfinished,
        &Tovu::ProgramConfig::filename,
        &Tovu::ResourceConfig::filename,
        &Tovu::ResourceConfig::version,
        &Tovu::ResourcesPack::config,
        &Tovu::ResourcesPack::IsVaild,
        &Tovu::ResourcesPack::MicroendInitInfo::current,
        &Tovu::ResourcesPack::MicroendInitInfo::currentSize,
        &Tovu::ResourcesPack::MicroendInitInfo::isCanDowning,
        &Tovu::ResourcesPack::MicroendInitInfo::total,
        &Tovu::ResourcesPack::MicroendInitInfo::totalSize,
        &Tovu::ResourcesPack::packRead,
        &Tovu::ResUnite::Res::offset,
        &Tovu::ResUnite::Res::open,
        &Tovu::ResUnite::Res::pag,
        &Tovu::ResUnite::Res::place,
        &Tovu::ResUnite::Res::size,
        &Tovu::ResUnite::ResList,
        &Tovu::SpriteAtlasInfo::HasSprite,
        &Tovu::StartInit::dfd,
        &Tovu::StartInit::DFD::isDone,
        &Tovu::StrKeyReader::list,
        &Tovu::TryAgainTask::Current,
        &Tovu::TryAgainTask::isRun,
        &Tovu::VersionUpdate::isDisk,
        &Tovu::ZipPack::basePack,
        &Tovu::ZipPack::debugPack,
        &Tovu::ZipPack::fullDataPack,
        &Tovu::ZipPack::hasExist,
        &Tovu::ZipPack::microendPack,
        &Tovu::ZipPack::mZipEntrys,
        &Tovu::ZipPack::patchPack,
        &Tovu::ZipPack::path,
        &Tovu::ZipPack::versionFile,
        &TQ::CartoonLoad::Clear,
        &TQ::GUIHOOK::ondraw,
        &TQ::PoolMono::onRecycle,
        &TQ::SSprite::height,
        &TQ::SSprite::width
    >();
    // clang-format on
}
