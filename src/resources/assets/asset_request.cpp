/*
 * Takes one asset from its request to its callbacks and counts who uses it. BeginLoad first gets
 * the sprite atlases the asset belongs to or needs, then LoadBundle gets its bundle and
 * OnLoadAssetEnd the asset in it; BeginLoadByHttp gets a picture from a web address instead. Both
 * ways end in OnEndCall, which must run once for each load begun, for it lowers the shared count
 * of running loads. AssetRef objects raise and lower refCount, and AssetManager's zero count
 * follows how many assets have no user.
 */
#include "engine/content/sprite_atlas.h"
#include "engine/content/template.h"
#include "engine/files/files.h"
#include "engine/platform/http.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/name_hash.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/auto_destroy.h"
#include "resources/assets/bundle_load.h"
#include "resources/assets/sprite_atlas_info.h"
#include "resources/frames.h"

namespace Tovu {

static constexpr size_t largestPicture = 16 << 20; // from the web

AssetRef::AssetRef(Ptr<IAsset> asset) : asset_(asset)
{
    if (asset)
        asset->AddRef();
}

AssetRef::~AssetRef()
{
    if (Ptr<IAsset> asset = asset_.get())
        asset->SubRef(1);
}

IAsset::IAsset(std::string path, const Type* type) : assetPath(std::move(path)), srcType(type)
{
    // A new asset starts without users. Traced through a whole life: created +1, first AddRef -1,
    // last SubRef +1, destroyed without users -1, which leaves the count as it was.
    ++AssetManager::_ZeroCount_;
}

IAsset::~IAsset()
{
    if (refCount == 0)
        --AssetManager::_ZeroCount_;
    endLife(); // its atlases may be the last users of others
}

void IAsset::AddRef()
{
    HOTFIX(AddRef);
    if (refCount++ == 0)
        --AssetManager::_ZeroCount_;
}

void IAsset::SubRef(int32_t count)
{
    HOTFIX(SubRef, count);
    refCount -= count;
    if (refCount == 0)
        ++AssetManager::_ZeroCount_;
}

void IAsset::BeginLoad()
{
    HOTFIX(BeginLoad);
    ++AssetManager::_LoadingCount_;
    AssetManager::CheckDelete();
    auto& paths = SpriteAtlasInfo::GetByAssetPath(assetPath);
    if (paths.empty())
        return LoadBundle();
    if (paths.size() == 1 && AssetManager::IsSprite(assetPath))
        return loadFromAtlas(*paths[0]);
    // The copies of this callback share one counter, so with three atlases it goes 3, 2, 1, 0 and
    // only the last arrival starts the bundle.
    auto onAtlas = [self = Ref(this), left = std::make_shared<size_t>(paths.size())](auto&) {
        if (--*left == 0)
            self->LoadBundle();
    };
    for (auto& path : paths)
        atlas.push_back(AssetManager::Load<SpriteAtlas>(*path, onAtlas));
}

void IAsset::loadFromAtlas(const std::string& path)
{
    atlas.push_back(AssetManager::Load<SpriteAtlas>(path, [self = Ref(this)](const AssetRef& from) {
        auto sprites = cast<SpriteAtlas>(from->asset.get());
        if (!sprites)
            Log::Error("sa:{0} is null!", from->assetPath);
        // The atlas is asked for the bare file name: "Assets/UI/gold.png" is looked up as "gold".
        std::string name = std::filesystem::path(self->assetPath).stem().string();
        self->OnEndCall(sprites ? sprites->find(name) : nullptr);
    }));
}

void IAsset::LoadBundle()
{
    HOTFIX(LoadBundle);
    std::string name = ABManager::GetABNameByAssetPath(assetPath);
    if (name.empty())
        return runNextFrame([self = Ref(this)] { self->OnEndCall(nullptr); });
    auto onEnd = [self = Ref(this)](const auto& record) { self->OnLoadAssetEnd(record); };
    auto record = ABManager::GetOrLoad(name, onEnd);
    if (record && atlas.empty()) // still inside the call that asks for the asset
        runNextFrame([onEnd, record] { onEnd(record); });
    else if (record)
        onEnd(record);
}

void IAsset::OnLoadAssetEnd(const ABManager::Asset::Pointer& record)
{
    HOTFIX(OnLoadAssetEnd, record);
    ab_asset = record;
    if (!record->bundle) {
        Log::Error("OnLoadAssetEnd:{0} is null!", assetPath);
        return OnEndCall(nullptr);
    }
    auto goesOn = [self = Ref(this), load = record->bundle->load(assetPath, *srcType)] {
        if (!load->isDone())
            return true;
        // If fetchAgain has started a second pass, that pass ends the request; calling OnEndCall
        // here too would lower the loading count twice.
        if (load->asset() || !self->fetchAgain())
            self->OnEndCall(load->asset());
        return false;
    };
    if (goesOn())
        runEachFrame(goesOn);
}

/// An asset that its bundle should have can't be read: a micro-client fetches the bundle anew,
/// once.
bool IAsset::fetchAgain()
{
    // An asset the bundle doesn't list is missing, not damaged, so nothing is fetched. The flag is
    // set only for a listed one; a second failure finds it set and gives up.
    if (!ab_asset->bundle->find(assetPath) || std::exchange(isFetchedAgain, true))
        return false;
    if (!BundleLoad::Forget(ab_asset->abName))
        return false;
    ABManager::Forget(ab_asset->abName);
    LoadBundle();
    return true;
}

/// The file stays on the device; one that is damaged is fetched anew.
void IAsset::BeginLoadByHttp()
{
    HOTFIX(BeginLoadByHttp);
    ++AssetManager::_LoadingCount_;
    std::string file = filled("{0}Icon/{1}", ResourcesPath::LocalTempPath(), nameHash(assetPath));
    if (auto picture = files::read(file); picture && showPicture(*picture))
        return runNextFrame([self = Ref(this)] { self->OnEndCall(self->icon.get()); });

    auto picture = std::make_shared<Bytes>();
    auto request = std::make_shared<HttpRequest>(assetPath);
    request->receiver.data = [picture](ByteView more) {
        picture->insert(picture->end(), more.begin(), more.end());
        return picture->size() <= largestPicture;
    };
    // The file is written only after the picture was decoded, and a failed write is just logged,
    // so the picture is shown anyway. After a failed download icon is still null, and the request
    // ends with null.
    request->callback = [self = Ref(this), picture, file](HttpRequest& answer) {
        if (answer.status() != 200 || answer.state() != HttpRequest::State::Finished)
            Log::Error("url:{0} status:{1} {2}", answer.url, answer.status(), answer.error());
        else if (self->showPicture(*picture))
            Log::Guard([&] { files::write(file, *picture); });
        self->OnEndCall(self->icon.get());
    };
    request->send();
}

bool IAsset::showPicture(ByteView file)
{
    // icon is set last, so it stays as it was if decoding throws.
    return Log::Guard([&] {
        auto texture = std::make_unique<Texture>();
        texture->load(file);
        icon = std::make_unique<Sprite>(std::move(texture));
    });
}

void IAsset::AddEnd(OnEnd onEnd)
{
    HOTFIX(AddEnd, onEnd);
    OnEnds.push_back(std::move(onEnd));
}

void IAsset::OnEndCall(Ptr<Asset> result)
{
    HOTFIX(OnEndCall, result);
    asset = result;
    if (!result)
        Log::Error("url:{0} asset is null!", assetPath);
    --AssetManager::_LoadingCount_;
    // Set before the callbacks, so one that asks for this asset again finds it done.
    isDone = true;
    // Counts as a user while the callbacks run, so the count can't fall to zero between one that
    // lets go and the next.
    AssetRef self(this);
    // Added callbacks can move the vector's storage: hence the index, and hence each one is moved
    // out before it is called.
    for (size_t i = 0; i < OnEnds.size(); ++i) // grows while it runs
        if (auto onEnd = std::move(OnEnds[i]))
            Log::GuardNamed([&] { onEnd(self); }, "url:{0}", assetPath);
    OnEnds.clear();
}

Ptr<SceneObject> IAsset::Instantiate()
{
    HOTFIX(Instantiate);
    auto source = cast<Template>(asset.get());
    if (!source) {
        Log::Error(asset ? "Instantiate url:{0} is no template!" : "Instantiate url:{0} is null!",
                   assetPath);
        return nullptr;
    }
    Ptr<SceneObject> made = nullptr;
    Log::GuardNamed([&] { made = &source->instantiate(); }, "url:{0} Instantiate error!",
                    assetPath);
    // Each object gets its own reference, so the template keeps a user until the last of them is
    // gone.
    if (made)
        AutoDestroy::Add(*made, AssetRef(this));
    return made;
}

} // namespace Tovu
