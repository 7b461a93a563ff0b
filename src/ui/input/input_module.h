#pragma once
#include "engine/ui/pointer_input.h"

namespace TQ::UI {

/// The interface's input: whatever it sends can be intercepted on the way (EventHandler).
class InputModule : public PointerInputModule {
public:
    /// What that finger or mouse button entered last; null while it touches nothing.
    Ptr<SceneObject> PointerOverObject(int32_t pointerId) const;

protected:
    bool execute(SceneObject& target, EventKind kind, EventData& event) override;
    Ptr<SceneObject> executeHierarchy(SceneObject* root, EventKind kind, EventData& event) override;

    REFLECT_DERIVED(InputModule, PointerInputModule, PointerOverObject)
};

} // namespace TQ::UI
