/*
 * Reuses scene objects made from templates. AssetCache keeps one AssetPools per template name, and
 * that loads the template once and hands out an idle object or, if there is none, a new copy. Each
 * copy carries a PoolMono, which makes deactivation the way back: onDisabled calls OnRecycle,
 * which queues the object. Users therefore deactivate an object to return it and must not go on
 * using it.
 */
#include "resources/assets/asset_pools.h"

#include "engine/content/template.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/assets/ra_load.h"

namespace TQ {

using Tovu::AssetRef;

void PoolMono::onDisabled()
{
    HOTFIX(onDisabled);
    use.renew();
    // An object that is being destroyed is left out, else a dying one would be queued as idle.
    if (onRecycle && !object().isDestroyed())
        onRecycle(object());
}

AssetPools::AssetPools()
{
    HOTFIX_CTOR();
}

void AssetPools::Load(const std::string& assetpath)
{
    HOTFIX(Load, assetpath);
    if (asset)
        return Log::Error("AssetPools assetpath {0} not null!", assetpath);
    asset = RALoad::Load<Template>(assetpath, RALoad::templateFile, [self = Ref(this)](auto&) {
        if (self)
            self->isLoadEnd = true;
    });
}

bool AssetPools::isDone() const
{
    HOTFIX(isDone);
    // The request's own flag counts while there is one. Without one, isLoadEnd tells whether the
    // callback has come, and Release sets it back.
    return asset ? asset->isDone : isLoadEnd;
}

void AssetPools::GetOrLoad(std::function<void(Ptr<SceneObject>)> onend)
{
    HOTFIX(GetOrLoad, onend);
    if (!asset || !onend)
        return Log::Error(asset ? "onend is null!" : "asset is null!");
    // A finished template answers within this call, a loading one later. Either way the object may
    // be null if no copy could be made.
    if (asset->isDone)
        return onend(Get());
    asset->AddEnd([self = Ref(this), onend = std::move(onend)](auto&) {
        // After Release, or once the pool has gone, the callback is dropped, not called with null.
        if (self && !self->isRelease)
            onend(self->Get());
    });
}

Ptr<SceneObject> AssetPools::Get()
{
    HOTFIX(Get);
    while (!pools.empty()) {
        Ref<SceneObject> idle = pools.front();
        pools.pop_front();
        // Idle objects can be destroyed by others while they are queued; their Refs are null and
        // are passed over.
        if (!idle)
            continue;
        idle->setActive(true);
        if (idle->parent())
            idle->setParent(nullptr, false); // else it grows with each parent that is scaled
        return idle.get();
    }
    Ptr<SceneObject> made = asset ? asset->Instantiate() : nullptr;
    if (made)
        made->add<PoolMono>().onRecycle = [pool = Ref(this)](SceneObject& object) {
            // An object may outlive its pool. It is destroyed when it is disabled, as nobody is
            // left to queue it.
            if (pool)
                pool->OnRecycle(object);
            else
                object.destroy();
        };
    return made;
}

void AssetPools::OnRecycle(SceneObject& object)
{
    HOTFIX(OnRecycle, object);
    // Objects in use at the time of Release come back later and end here.
    if (isRelease)
        return object.destroy();
    // Otherwise the object would appear again with its parent while it is queued as idle.
    if (object.activeSelf()) // only a parent was deactivated
        object.setActive(false);
    pools.push_back(&object);
}

void AssetPools::DestroyCache()
{
    HOTFIX(DestroyCache);
    for (auto& idle : std::exchange(pools, {}))
        if (idle)
            idle->destroy();
}

void AssetPools::Release()
{
    HOTFIX(Release);
    DestroyCache();
    isRelease = true;
    isLoadEnd = false;
    asset = nullptr;
}

AssetCache::AssetCache()
{
    HOTFIX_CTOR();
}

void AssetCache::Preload(Ptr<const IPreload> pl, IPreload::Set& sets)
{
    HOTFIX(Preload, pl, sets);
    // The set ends circles: if A preloads B and B preloads A, the second insert of A fails and the
    // walk stops.
    if (pl && sets.insert(pl).second)
        pl->Preload(*this, sets);
}

void AssetCache::Preload(const std::string& name)
{
    HOTFIX(Preload, name);
    // A known name is skipped, since a second Load on the same pool would only log an error.
    if (!name.empty() && !assets.contains(name))
        assets[name].Load(name);
}

void AssetCache::LoadTemplate(const std::string& name, std::function<void(Ptr<SceneObject>)> onend)
{
    HOTFIX(LoadTemplate, name, onend);
    if (name.empty()) {
        Log::Error("the name of a template is empty");
        return onend(nullptr);
    }
    Preload(name);
    assets[name].GetOrLoad(std::move(onend));
}

bool AssetCache::isDone() const
{
    HOTFIX(isDone);
    // True for an empty cache as well, so nothing to preload means no waiting.
    return std::ranges::all_of(assets, [](auto& entry) { return entry.second.isDone(); });
}

void AssetCache::Destroy()
{
    HOTFIX(Destroy);
    // Objects still in use find their pool gone and destroy themselves when they are disabled.
    assets.clear();
}

} // namespace TQ
