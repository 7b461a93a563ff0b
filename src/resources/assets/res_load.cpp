/*
 * Holds references to what an owner has loaded, in a multimap from path to request. Loading a path
 * twice makes two entries, so it takes two calls of Release, or one Reset, to let it go. The
 * factory gives a scene object one shared holder as a component, and other owners a holder of
 * their own.
 */
#include "resources/assets/res_load.h"

#include "engine/draw/texture.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace Tovu {

AssetRef ResLoad::Get(const std::string& assetPath) const
{
    HOTFIX(Get, assetPath);
    return AssetManager::GetRequest(assetPath);
}

AssetRef ResLoad::GetAddRef(const std::string& assetPath)
{
    HOTFIX(GetAddRef, assetPath);
    AssetRef request = Get(assetPath);
    if (request)
        assets.emplace(assetPath, request);
    return request;
}

AssetRef ResLoad::LoadAsset(const std::string& assetPath, const Type* type, OnEnd onEnd)
{
    HOTFIX(LoadAsset, assetPath, type, onEnd);
    AssetRef request = AssetManager::Load(assetPath, type, std::move(onEnd));
    assets.emplace(assetPath, request);
    return request;
}

AssetRef ResLoad::LoadAssetByGroup(const std::string& group, const std::string& name,
                                   const Type* type, OnEnd onEnd)
{
    HOTFIX(LoadAssetByGroup, group, name, type, onEnd);
    AssetRef request = AssetManager::LoadByGroup(group, name, type, std::move(onEnd));
    // The key is the path that the request reports, not the name passed in, so Release must be
    // given that path.
    if (request)
        assets.emplace(request->assetPath, request);
    return request;
}

void ResLoad::LoadTexture(const std::string& filename, std::function<void(Ptr<Texture>)> onEnd)
{
    HOTFIX(LoadTexture, filename, onEnd);
    LoadAssetByGroup<Texture>(IntGroup::Tovu, filename, [onEnd](const AssetRef& request) {
        // The callback may be empty here, and an asset of another type arrives as null.
        if (onEnd)
            onEnd(request ? cast<Texture>(request->asset.get()) : nullptr);
    });
}

IBindRes& Factory::GetOrCreate(SceneObject& object)
{
    HOTFIX_STATIC(GetOrCreate, object);
    return object.getOrAdd<ResLoadComponent>();
}

std::unique_ptr<CustomResLoad> Factory::CreateCustom()
{
    HOTFIX_STATIC(CreateCustom);
    return std::make_unique<CustomResLoad>();
}

void ResLoad::Reset()
{
    HOTFIX(Reset);
    assets.clear();
}

void ResLoad::Release(const std::string& assetPath)
{
    HOTFIX(Release, assetPath);
    // Erases by iterator, because erasing by key would drop every load of the path: after two
    // loads, one Release leaves one.
    if (auto held = assets.find(assetPath); held != assets.end())
        assets.erase(held);
    else
        Log::Error("Release assetPath:{0} not find!", assetPath);
}

} // namespace Tovu
