#pragma once
#include "app/hot/ref_type.h"
#include "app/hot/serialize_type.h"
#include "engine/scene/component.h"

namespace qel {

/// Names the hot type behind a component and holds the stored values of its fields.
class CustomizeData {
public:
    /// Makes the object, with the component as its parent, and fills it.
    void OnAfterDeserialize(Component& parent);

    std::string typeName;
    std::vector<EngineObject> objs;
    Bytes bytes;
    RefType refType_; // empty until then
    REFLECT(CustomizeData, typeName, objs, bytes)
};

/// A component whose behaviour is an object of the hot-fix assembly: it hears "Awake" and "Start".
class ILBehaviour : public Component {
public:
    void onAfterLoad() override { customizeData.OnAfterDeserialize(*this); }
    void onCreated() override { refType().TryInvokeMethod("Awake"); }
    void onStart() override { refType().TryInvokeMethod("Start"); }

    const RefType& refType() const { return customizeData.refType_; }

    CustomizeData customizeData;
    REFLECT_DERIVED(ILBehaviour, Component, customizeData, refType)
};

} // namespace qel
