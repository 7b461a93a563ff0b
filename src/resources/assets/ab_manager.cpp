/*
 * Knows which bundle holds an asset and what each bundle needs, and opens bundles for those who
 * count as users. Initialize fills both maps and comes before any lookup. GetOrLoad makes or finds
 * a record, load asks BundleLoad for the dependencies, loadBundle for the bundle itself, and
 * onLoadBundleEnd tells those who wait. A count that falls to 0 closes nothing until
 * UnloadUnusedAssets runs.
 */
#include "resources/assets/ab_manager.h"

#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"
#include "resources/assets/bundle_load.h"
#include "resources/frames.h"
#include "resources/packs/int_group.h"

namespace Tovu {

using BinaryWRExtensions::Read7BitEncodedInt;

void ABManager::Initialize()
{
    HOTFIX_STATIC(Initialize);
    // Without clearing, a second run would throw at the first asset, since its path is already
    // known.
    AssetToBundle.clear();
    Dependencies.clear();
    auto stream = ResourcesPack::FindBaseStream("allassets");
    if (!stream)
        throw FormatError("the packs have no index of their assets");
    Bytes bytes = readAll(*stream);
    BinaryReader reader(bytes);
    StrKeyReader names(reader);
    for (auto& name : names.list)
        IntGroup::AddFile(*name);
    // The order of reading is the format: after the names and this count come, for each bundle,
    // its name, its assets and the bundles it needs.
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left) {
        auto& bundle = names.next(reader);
        for (auto& path : names.nextList(reader))
            AddToAssetToBundle(*path, bundle);
        auto needed = names.nextList(reader);
        // A bundle that needs nothing gets no entry; GetDependencies answers its empty list for
        // it.
        if (!needed.empty() && !Dependencies.try_emplace(*bundle, std::move(needed)).second)
            throw FormatError("the index names twice what is needed by " + *bundle);
    }
}

void ABManager::AddToAssetToBundle(const std::string& assetPath, const Name& abName)
{
    HOTFIX_STATIC(AddToAssetToBundle, assetPath, abName);
    if (!AssetToBundle.try_emplace(assetPath, abName).second)
        throw FormatError("two bundles hold " + assetPath);
}

bool ABManager::HasAssetPath(const std::string& assetPath)
{
    HOTFIX_STATIC(HasAssetPath, assetPath);
    return AssetToBundle.contains(assetPath);
}

std::string ABManager::GetABNameByAssetPath(const std::string& assetPath)
{
    HOTFIX_STATIC(GetABNameByAssetPath, assetPath);
    if (auto bundle = AssetToBundle.find(assetPath); bundle != AssetToBundle.end())
        return *bundle->second;
    Log::Error("assetPath:{0} not find AB!", assetPath);
    return {};
}

void ABManager::ForEachAssetPath(
    const std::function<void(const std::string& path, const std::string& ab)>& each)
{
    HOTFIX_STATIC(ForEachAssetPath, each);
    for (auto& [path, bundle] : AssetToBundle)
        each(path, *bundle);
}

const std::vector<Name>& ABManager::GetDependencies(const std::string& abName)
{
    HOTFIX_STATIC(GetDependencies, abName);
    // Static, because the caller gets a reference that must stay valid after the return.
    static const std::vector<Name> Emptys;
    auto needed = Dependencies.find(abName);
    return needed == Dependencies.end() ? Emptys : needed->second;
}

ABManager::Asset::Pointer ABManager::GetOrLoad(const std::string& abName, OnEnd onEnd)
{
    HOTFIX_STATIC(GetOrLoad, abName, onEnd);
    auto asset = Get(abName);
    bool isNew = !asset;
    if (isNew)
        asset = Assets[abName] = std::make_shared<Asset>(Asset{abName, GetDependencies(abName)});
    // Counted before the record is known to be done, so each caller owes one SubRef, also one that
    // got null and is called back later.
    ++asset->RefCount;
    if (asset->isDone)
        return asset;
    asset->OnEnds.push_back(std::move(onEnd));
    if (isNew)
        load(asset);
    return nullptr;
}

void ABManager::load(const Asset::Pointer& asset)
{
    for (auto& name : asset->dependencies) {
        // The argument is ignored: a dependency that ended without an archive counts as ended too.
        auto onDependLoadEnd = [asset](const auto&) {
            if (--asset->load_total_res == 0)
                loadBundle(asset);
        };
        // Of three dependencies with one open already, two raise the count to 2, and the second
        // callback brings it to 0 and goes on. The count rises after the call, so a callback must
        // not come from within GetOrLoad.
        if (!BundleLoad::GetOrLoad(*name, onDependLoadEnd))
            ++asset->load_total_res;
    }
    // With nothing to wait for, the next frame is used so that GetOrLoad has returned its null
    // before anyone is called back.
    if (asset->load_total_res == 0)
        runNextFrame([asset] { loadBundle(asset); });
}

void ABManager::loadBundle(const Asset::Pointer& asset)
{
    auto onEnd = [asset](const auto& bundle) { onLoadBundleEnd(asset, bundle); };
    if (auto bundle = BundleLoad::GetOrLoad(asset->abName, onEnd))
        onLoadBundleEnd(asset, bundle);
}

void ABManager::onLoadBundleEnd(const Asset::Pointer& asset, Shared<AssetArchive> bundle)
{
    asset->bundle = std::move(bundle);
    // Set before the callbacks, so that one that asks for the same bundle gets the record at once
    // instead of joining a list that has been taken away.
    asset->isDone = true;
    for (auto& onEnd : std::exchange(asset->OnEnds, {}))
        Log::Guard([&] { onEnd(asset); });
}

ABManager::Asset::Pointer ABManager::Get(const std::string& abName)
{
    HOTFIX_STATIC(Get, abName);
    auto asset = Assets.find(abName);
    return asset == Assets.end() ? nullptr : asset->second;
}

void ABManager::UnloadUnusedAssets()
{
    HOTFIX_STATIC(UnloadUnusedAssets);
    std::erase_if(Assets, [](auto& entry) {
        const Asset& asset = *entry.second;
        // A record that is still opening stays even without users, since callbacks are on their
        // way to it.
        if (!asset.isDone || asset.RefCount != 0)
            return false;
        // Gives back what load and loadBundle asked for: the bundle itself and each dependency.
        BundleLoad::Release(asset.abName, asset.abName);
        for (auto& name : asset.dependencies)
            BundleLoad::Release(*name, asset.abName);
        return true;
    });
}

std::string ABManager::GetDebugInfo()
{
    HOTFIX_STATIC(GetDebugInfo);
    std::string text = filled("Asset Count:{0}\n", Assets.size());
    for (auto& [name, asset] : Assets)
        text += filled("asset:{0} refCount:{1}\n", name, asset->RefCount);
    return text;
}

void ABManager::Renew()
{
    HOTFIX_STATIC(Renew);
    // Holders keep their old records through the shared pointers. A later GetOrLoad makes a new
    // record with a count of its own.
    Assets.clear();
    BundleLoad::Renew();
}

void ABManager::Clear()
{
    HOTFIX_STATIC(Clear);
    Assets.clear();
    AssetToBundle.clear();
    Dependencies.clear();
    BundleLoad::UnloadAll();
}

} // namespace Tovu
