/*
 * Ties loaded assets to scene objects by holding a counted AssetRef in a component, so the asset
 * loses that user when the component goes. AutoDestroy does this for the template an object was
 * made from. AutoRelease does it for what a component shows: Set finds or adds the one binding of
 * that component, and show swaps its request while last_request still holds what is visible.
 */
#include "resources/assets/auto_release.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/assets/auto_destroy.h"

namespace Tovu {

void AutoDestroy::Add(SceneObject& go, const AssetRef& request)
{
    HOTFIX_STATIC(Add, go, request);
    auto& binding = go.add<AutoDestroy>();
    binding.request = request;
    binding.isBound = true;
}

void AutoDestroy::onDestroyed()
{
    HOTFIX(onDestroyed);
    if (!isBound)
        Log::Error("{0} destory but ont find request", object().name());
}

Ptr<AutoRelease> AutoRelease::find(Component& component)
{
    for (auto one : component.object().components()) // all sounds stand on one object
        if (&one->type() == &typeOf<AutoRelease>())
            if (auto binding = static_cast<AutoRelease*>(one); binding->target == &component)
                return binding;
    return nullptr;
}

AutoRelease& AutoRelease::findOrAdd(Component& component)
{
    if (auto binding = find(component))
        return *binding;
    auto& binding = component.object().add<AutoRelease>();
    binding.target = &component;
    return binding;
}

void AutoRelease::Set(Ptr<Component> component, const std::string& assetPath,
                      std::function<void(Ptr<Asset>)> onEnd, Loader load)
{
    HOTFIX_STATIC(Set, component, assetPath, onEnd, load);
    if (!component)
        return Log::Error("component == null ap:" + assetPath);
    if (!assetPath.empty())
        return findOrAdd(*component).show(assetPath, std::move(onEnd), load);
    // Clearing request also makes a load still under way fail the comparison in show, so its asset
    // can't appear later.
    if (auto binding = find(*component))
        binding->request = binding->last_request = nullptr;
    onEnd(nullptr);
}

void AutoRelease::show(const std::string& assetPath, std::function<void(Ptr<Asset>)> onEnd,
                       Loader load)
{
    // With A shown and B asked for, last_request is A. If C is asked for before B is there, B is
    // not done, so A stays held; B's answer is then dropped, and C's lets A go.
    if (request && request->isDone && request->assetPath != assetPath)
        last_request = request; // shown until the new one is there
    request = AssetManager::GetRequest(assetPath);
    if (request && request->isDone) {
        last_request = nullptr;
        return onEnd(request->asset.get());
    }
    // A loader should return before it calls back, as only then is request the one to compare
    // with.
    request = load(assetPath, [self = Ref(this), onEnd = std::move(onEnd)](const AssetRef& loaded) {
        if (!self || self->request != loaded)
            return; // a newer call was faster
        self->last_request = nullptr;
        if (self->target)
            onEnd(loaded->asset.get());
    });
}

void AutoRelease::Set(const std::string& assetPath, std::function<Ptr<Component>(Ptr<Asset>)> onEnd,
                      Loader load)
{
    HOTFIX_STATIC(Set, assetPath, onEnd, load);
    if (!onEnd)
        return;
    auto hand = [onEnd = std::move(onEnd)](const AssetRef& loaded) {
        Ptr<Component> component = onEnd(loaded ? loaded->asset.get() : nullptr);
        if (!component)
            return;
        // From here the binding is a user of the asset; had no component been named, nothing here
        // would hold it.
        AutoRelease& binding = findOrAdd(*component);
        binding.request = loaded;
        binding.last_request = nullptr;
    };
    AssetRef present = assetPath.empty() ? nullptr : AssetManager::GetRequest(assetPath);
    if (assetPath.empty() || (present && present->isDone))
        hand(present);
    else
        load(assetPath, hand);
}

} // namespace Tovu
