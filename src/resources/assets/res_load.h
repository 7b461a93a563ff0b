#pragma once
#include "engine/scene/object.h"
#include "resources/assets/asset_manager.h"

class Texture;

namespace Tovu {

/// Keeps what its owner has loaded, and lets everything go at once.
///
///     ResLoad res;
///     res.LoadAsset<Sprite>(path, onEnd);
///     res.Reset(); // the owner is hidden
class ResLoad {
public:
    using OnEnd = IAsset::OnEnd;

    /// Whoever loaded it; none if nobody did.
    AssetRef Get(const std::string& assetPath) const;
    /// The same, and keeps it.
    AssetRef GetAddRef(const std::string& assetPath);
    template <class T>
    Ptr<T> GetAsset(const std::string& assetPath) const
    {
        return AssetManager::Get<T>(assetPath);
    }

    /// Calls back even if it was released meanwhile.
    AssetRef LoadAsset(const std::string& assetPath, const Type* type, OnEnd onEnd = {});
    template <class T>
    AssetRef LoadAsset(const std::string& assetPath, OnEnd onEnd = {})
    {
        return LoadAsset(assetPath, &typeOf<T>(), std::move(onEnd));
    }
    AssetRef LoadAssetByGroup(const std::string& group, const std::string& name, const Type* type,
                              OnEnd onEnd = {});
    template <class T>
    AssetRef LoadAssetByGroup(const std::string& group, const std::string& name, OnEnd onEnd = {})
    {
        return LoadAssetByGroup(group, name, &typeOf<T>(), std::move(onEnd));
    }
    /// Of the group "Tovu"; calls back with none if it is no texture.
    void LoadTexture(const std::string& filename, std::function<void(Ptr<Texture>)> onEnd);

    /// Lets one load of the path go.
    void Release(const std::string& assetPath);
    void Reset();

private:
    std::unordered_multimap<std::string, AssetRef> assets;
};
using IBindRes = ResLoad;

/// What a scene object has loaded, until its end.
class ResLoadComponent : public Component, public ResLoad {
public:
    REFLECT_DERIVED(ResLoadComponent, Component)
};

/// For owners that are no scene objects.
class CustomResLoad : public ResLoad {
public:
    void Dispose() { Reset(); }
};

class Factory {
public:
    /// One for all who load on behalf of the object.
    static IBindRes& GetOrCreate(SceneObject& object);
    static std::unique_ptr<CustomResLoad> CreateCustom();
};

} // namespace Tovu
