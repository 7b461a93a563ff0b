#pragma once
#include "resources/assets/ab_manager.h"
#include "resources/assets/asset_ref.h"

class SceneObject;
class Sprite;

namespace Tovu {

/// One asset by its path, loaded once for all who use it. Hold it by an AssetRef.
class IAsset : public Referable {
public:
    using OnEnd = std::function<void(const AssetRef&)>;

    IAsset(std::string path, const Type* type);
    ~IAsset();

    // For scripts; an AssetRef counts by itself.
    void AddRef();
    void SubRef(int32_t count);
    int32_t RefCount() const { return refCount; }

    /// Only while it is not done: later nobody calls.
    void AddEnd(OnEnd onEnd);
    /// A new object made of the template, which stays loaded as long as that exists. Null, with an
    /// error in the log, if this is no template or can't be copied.
    Ptr<SceneObject> Instantiate();
    /// What it was loaded from; none for pictures of the web and parts of an atlas.
    Ptr<AssetArchive> bundle() const { return ab_asset ? ab_asset->bundle.get() : nullptr; }
    std::string abName() const { return ab_asset ? ab_asset->abName : ""; }

    std::string assetPath;
    bool isDone = false;
    Ref<Asset> asset; // none before the end, and after a failure

private:
    friend class AssetManager;

    void BeginLoad();
    void BeginLoadByHttp();
    void loadFromAtlas(const std::string& path);
    void LoadBundle();
    void OnLoadAssetEnd(const ABManager::Asset::Pointer& record);
    bool fetchAgain();
    bool showPicture(ByteView file);
    void OnEndCall(Ptr<Asset> result);

    const Type* srcType;
    int32_t refCount = 0;
    bool isFetchedAgain = false; // its bundle, since the asset was damaged
    std::vector<OnEnd> OnEnds;
    std::vector<AssetRef> atlas; // needed by the asset
    ABManager::Asset::Pointer ab_asset;
    std::unique_ptr<Sprite> icon; // of a picture from the web

public:
    REFLECT(IAsset, assetPath, isDone, asset, AddRef, SubRef, RefCount, Instantiate)
};

/// Hands out assets by their paths and shares them.
///
///     button.icon = AssetManager::Load<Sprite>(path, [self = Ref(this)](const AssetRef& loaded) {
///         self->show(loaded->asset);
///     });
///
/// Whoever keeps the result keeps the asset loaded. What nobody uses stays until there are 30 of
/// that kind. A failed load is logged and calls back without an asset, as every later request of
/// the path does until it is forgotten.
class AssetManager {
public:
    using OnEnd = IAsset::OnEnd;

    /// Calls back in a later frame, never at once.
    static AssetRef Load(const std::string& path, const Type* type, OnEnd onEnd = {});
    template <class T>
    static AssetRef Load(const std::string& path, OnEnd onEnd = {})
    {
        return Load(path, &typeOf<T>(), std::move(onEnd));
    }
    /// By a name below a group folder. None, and calls back with none, if there is no such asset.
    static AssetRef LoadByGroup(const std::string& group, const std::string& name, const Type* type,
                                OnEnd onEnd = {});
    template <class T>
    static AssetRef LoadByGroup(const std::string& group, const std::string& name, OnEnd onEnd = {})
    {
        return LoadByGroup(group, name, &typeOf<T>(), std::move(onEnd));
    }
    /// A picture from the web, as a sprite. The file stays on the device.
    static AssetRef LoadHttp(const std::string& url, OnEnd onEnd = {});

    /// None if nobody asked for the path yet.
    static AssetRef GetRequest(const std::string& path);
    static Ptr<Asset> Get(const std::string& path);
    template <class T>
    static Ptr<T> Get(const std::string& path)
    {
        return cast<T>(Get(path));
    }

    using OnScene = std::function<void(const ABManager::Asset::Pointer&)>;
    /// Replaces the present scene; its bundle stays open until UnloadScene.
    static void LoadScene(const std::string& path, OnScene onEnd);
    static void UnloadScene(const std::string& path);

    static void UnloadUnusedAssets();
    static bool IsSprite(std::string_view path);
    /// "app:1.3.0\nres:1.0.12"
    static std::string VersionInfo();
    static std::string GetDebugInfo();
    static size_t Count() { return requests.size(); }
    static int32_t ZeroCount() { return _ZeroCount_; }
    static int32_t LoadingCount() { return _LoadingCount_; }

    /// From now on everything comes from the packs as they are now, what has failed included. What
    /// is loaded stays.
    static void Renew();
    /// At the end of the program: forgets and closes everything.
    static void Clear();

    static inline bool isMicroend = true; // the content is loaded on demand

private:
    friend class IAsset;
    static AssetRef LoadImp(const std::string& path, const Type* type, void (IAsset::*beginLoad)(),
                            OnEnd onEnd);
    static void CheckDelete();

    static inline std::unordered_map<std::string, std::unique_ptr<IAsset>> requests;
    static inline std::unordered_map<std::string, ABManager::Asset::Pointer> Scenes;
    static inline int32_t _ZeroCount_ = 0; // requests that nobody uses
    static inline int32_t _LoadingCount_ = 0;
    static inline bool isChecking = false;
};

} // namespace Tovu
