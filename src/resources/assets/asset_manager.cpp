/*
 * Shares one IAsset per path among all who ask for it, and destroys those without users in sweeps.
 * The ways to load an asset meet in LoadImp, which starts a request or joins the present one.
 * CheckDelete watches the number of unused requests and leaves the sweep to UnloadUnusedAssets.
 * Scenes go their own way: they hold a bundle record directly, one per path.
 */
#include "resources/assets/asset_manager.h"

#include "engine/content/scene_load.h"
#include "engine/draw/sprite.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/assets/bundle_load.h"
#include "resources/frames.h"
#include "resources/packs/int_group.h"
#include "resources/packs/packs.h"
#include "resources/update/program_config.h"

namespace Tovu {

static constexpr int32_t mostUnused = 30;

static std::string sceneName(const std::string& path)
{
    return std::filesystem::path(path).stem().string();
}

AssetRef AssetManager::Load(const std::string& path, const Type* type, OnEnd onEnd)
{
    HOTFIX_STATIC(Load, path, type, onEnd);
    return LoadImp(path, type, &IAsset::BeginLoad, std::move(onEnd));
}

AssetRef AssetManager::LoadHttp(const std::string& url, OnEnd onEnd)
{
    HOTFIX_STATIC(LoadHttp, url, onEnd);
    return LoadImp(url, &typeOf<Sprite>(), &IAsset::BeginLoadByHttp, std::move(onEnd));
}

AssetRef AssetManager::LoadImp(const std::string& path, const Type* type,
                               void (IAsset::*beginLoad)(), OnEnd onEnd)
{
    // The path alone is the key, so the type and the way of loading given by the first request
    // hold for the later ones too.
    auto& known = requests[path];
    if (!known) {
        known = std::make_unique<IAsset>(path, type);
        AssetRef request(known.get());
        // The reference and the callback are in place before the load starts, so its end finds
        // both.
        request->AddEnd(std::move(onEnd));
        (request.get()->*beginLoad)();
        return request;
    }
    AssetRef request(known.get());
    if (!request->isDone)
        request->AddEnd(std::move(onEnd));
    else if (onEnd)
        runNextFrame([request, onEnd = std::move(onEnd)] { onEnd(request); });
    return request;
}

AssetRef AssetManager::LoadByGroup(const std::string& group, const std::string& name,
                                   const Type* type, OnEnd onEnd)
{
    HOTFIX_STATIC(LoadByGroup, group, name, type, onEnd);
    std::string path;
    if (IntGroup::tryGetValue(group, name, path))
        return Load(path, type, std::move(onEnd));
    Log::Error("group:{0} asset:{1} not find!", group, name);
    // The callback gets a null reference here, not a request without an asset, so it has to test
    // the reference itself first.
    if (onEnd)
        runNextFrame([onEnd = std::move(onEnd)] { onEnd(nullptr); });
    return {};
}

AssetRef AssetManager::GetRequest(const std::string& path)
{
    HOTFIX_STATIC(GetRequest, path);
    auto request = requests.find(path);
    return request == requests.end() ? AssetRef() : AssetRef(request->second.get());
}

Ptr<Asset> AssetManager::Get(const std::string& path)
{
    HOTFIX_STATIC(Get, path);
    AssetRef request = GetRequest(path);
    return request ? request->asset.get() : nullptr;
}

void AssetManager::CheckDelete()
{
    HOTFIX_STATIC(CheckDelete);
    // One watcher is enough; while it runs, further calls end here.
    if (std::exchange(isChecking, true))
        return;
    runEachFrame([] {
        // With 29 unused requests the watcher returns true and looks again in the next frame; with
        // 30 it sweeps once. It then clears isChecking and ends by the same false, so a later call
        // can start a new one.
        if (_ZeroCount_ >= mostUnused)
            UnloadUnusedAssets();
        else
            return true;
        return isChecking = false;
    });
}

void AssetManager::UnloadUnusedAssets()
{
    HOTFIX_STATIC(UnloadUnusedAssets);
    std::vector<std::unique_ptr<IAsset>> unused; // their atlases wait for the next time
    for (auto at = requests.begin(); at != requests.end();) {
        // Taken before extract, which makes the iterator to the removed entry invalid.
        auto next = std::next(at);
        if (at->second->isDone && at->second->refCount == 0)
            unused.push_back(std::move(requests.extract(at).mapped()));
        at = next;
    }
    // The order goes from users to used: requests hold bundle records, and records hold archives.
    // The other way round, what is freed here would stay until the next sweep.
    unused.clear();
    ABManager::UnloadUnusedAssets();
    BundleLoad::UnloadUnusedAssets();
}

void AssetManager::LoadScene(const std::string& path, OnScene onEnd)
{
    HOTFIX_STATIC(LoadScene, path, onEnd);
    std::string bundle = ABManager::GetABNameByAssetPath(path);
    if (bundle.empty())
        return;
    auto show = [path, onEnd = std::move(onEnd)](const ABManager::Asset::Pointer& record) {
        auto& held = Scenes[path]; // one count for all loads of the path
        // Loading a path twice raises the record's count to 2; this brings it back to 1, so that
        // the one SubRef in UnloadScene reaches 0.
        if (held)
            held->SubRef();
        held = record;
        // The scene load starts once, when the capture is made; the body only asks each frame
        // whether it is done.
        runEachFrame([load = loadScene(sceneName(path)), record, onEnd] {
            if (!load->isDone())
                return true;
            if (onEnd)
                onEnd(record);
            return false;
        });
    };
    if (auto record = ABManager::GetOrLoad(bundle, show))
        show(record);
}

void AssetManager::UnloadScene(const std::string& path)
{
    HOTFIX_STATIC(UnloadScene, path);
    // Gives up the count alone; the bundle closes in a later sweep. A path that isn't held is
    // passed over, but the scene is unloaded all the same.
    if (auto scene = Scenes.extract(path))
        scene.mapped()->SubRef();
    unloadScene(sceneName(path));
}

bool AssetManager::IsSprite(std::string_view path)
{
    HOTFIX_STATIC(IsSprite, path);
    // Takes the last four characters, or all of a shorter path, so that the start can't fall below
    // 0: "a/B.PNG" gives ".png", and "png" fits neither ending.
    std::string end(path.substr(path.size() - std::min<size_t>(path.size(), 4)));
    std::transform(end.begin(), end.end(), end.begin(), [](char c) { return std::tolower(c); });
    return end == ".png" || end == ".jpg";
}

std::string AssetManager::VersionInfo()
{
    HOTFIX_STATIC(VersionInfo);
    auto& resources = ResourcesPack::config.version;
    // Built at the first call and kept, so it tells the versions known at that moment.
    static const std::string info = filled("app:{0}\nres:{1}", ProgramConfig::Default().version,
                                           resources ? toText(*resources) : "");
    return info;
}

std::string AssetManager::GetDebugInfo()
{
    HOTFIX_STATIC(GetDebugInfo);
    std::string text = filled("AssetRequest Count:{0}\n", requests.size());
    for (auto& [path, request] : requests)
        text += filled("asset:{0} refCount:{1}\n", path, request->refCount);
    return text + ABManager::GetDebugInfo() + BundleLoad::GetDebugInfo();
}

void AssetManager::Renew()
{
    HOTFIX_STATIC(Renew);
    std::vector<std::unique_ptr<IAsset>> failed;
    for (auto at = requests.begin(); at != requests.end();) {
        auto next = std::next(at);
        // Only requests that ended without an asset go, so that their paths load anew; those still
        // loading stay.
        if (at->second->isDone && !at->second->asset)
            failed.push_back(std::move(requests.extract(at).mapped()));
        at = next;
    }
    ABManager::Renew();
}

void AssetManager::Clear()
{
    HOTFIX_STATIC(Clear);
    // The map is emptied before the requests are destroyed, so code that runs during their end
    // finds no half-cleared entries.
    auto all = std::exchange(requests, {});
    all.clear();
    Scenes.clear();
    ABManager::Clear();
    _LoadingCount_ = 0;
    isChecking = false;
}

} // namespace Tovu
