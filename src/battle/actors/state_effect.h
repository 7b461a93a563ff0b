#pragma once
#include "battle/actors/state_mgr.h"

namespace TQ {

/// An effect that an actor wears while one of its states lasts.
class StateEffect {
public:
    /// From the battle's templates.
    void Open(StateBase& state, const std::string& resName);
    void Close();

    Ref<SceneObject> object; // none while it loads

private:
    int32_t opened = 0;
};

} // namespace TQ
