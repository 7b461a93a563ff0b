#pragma once
#include "engine/scene/object.h"
#include "resources/assets/asset_ref.h"

namespace Tovu {

/// Keeps the template of an object loaded as long as the object exists.
class AutoDestroy : public Component {
public:
    static void Add(SceneObject& go, const AssetRef& request);

    AssetRef request;
    REFLECT_DERIVED(AutoDestroy, Component)
};

} // namespace Tovu
