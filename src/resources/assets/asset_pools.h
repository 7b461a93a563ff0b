#pragma once
#include "engine/scene/object.h"
#include "resources/assets/asset_ref.h"
#include "resources/assets/preload.h"

#include <deque>

namespace TQ {

/// On each object of a pool: returns it when it is deactivated, also by a parent.
class PoolMono : public Component {
public:
    std::function<void(SceneObject&)> onRecycle;
    Run use; // until then

    void onDisabled() override;
    REFLECT_DERIVED(PoolMono, Component)
};

/// An object of a pool while it is lent: none as soon as it was hidden, for then others have it,
/// or destroyed.
///
///     Lent glow(*object);
///     ...
///     if (glow)
///         glow->setActive(false); // gives it back
class Lent {
public:
    Lent() = default;
    explicit Lent(SceneObject& object) : object(&object), use(&object.getOrAdd<PoolMono>().use) {}

    explicit operator bool() const { return use && object; }
    SceneObject* operator->() const { return &**this; }
    SceneObject& operator*() const { return *object; }

private:
    Ref<SceneObject> object;
    Ref<Run> use;
};

/// Objects of one template that are used again and again.
///
///     pool.Load("Battle/HurtNum");
///     pool.GetOrLoad([](SceneObject* number) { ... number->setActive(false); }); // gives it back
class AssetPools : public Referable {
public:
    AssetPools();
    AssetPools(const AssetPools&) = delete;
    ~AssetPools() { Release(); }

    void Load(const std::string& assetpath);
    /// Also after a load that failed.
    bool isDone() const;
    /// At once, or when the template is there; none if that has failed. Never after `Release`.
    void GetOrLoad(std::function<void(Ptr<SceneObject>)> onend);
    /// Active and a root of the scene.
    Ptr<SceneObject> Get();

    /// Destroys the idle ones.
    void DestroyCache();
    /// And lets the template go; those in use are destroyed when they come back.
    void Release();

private:
    void OnRecycle(SceneObject& object);

    Tovu::AssetRef asset;
    std::deque<Ref<SceneObject>> pools; // idle, the oldest first
    bool isLoadEnd = false;
    bool isRelease = false;
};

/// Pools by the names of their templates.
class AssetCache {
public:
    AssetCache();
    AssetCache(const AssetCache&) = delete;

    /// `sets` holds what was visited in this pass.
    void Preload(Ptr<const IPreload> pl, IPreload::Set& sets);
    void Preload(const std::string& name);
    void LoadTemplate(const std::string& name, std::function<void(Ptr<SceneObject>)> onend);
    bool isDone() const;
    void Destroy();

private:
    std::map<std::string, AssetPools> assets;
};

} // namespace TQ
