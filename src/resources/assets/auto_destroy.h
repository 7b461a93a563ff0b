#pragma once
#include "engine/scene/object.h"
#include "resources/assets/asset_ref.h"

namespace Tovu {

/// Keeps the template of an object loaded as long as the object exists.
class AutoDestroy : public Component {
public:
    static void Add(SceneObject& go, const AssetRef& request);

    void onDestroyed() override;

    AssetRef request;
    bool isBound = false; // it got a request, which may have gone since
    REFLECT_DERIVED(AutoDestroy, Component)
};

} // namespace Tovu
