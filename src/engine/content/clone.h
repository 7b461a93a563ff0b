#pragma once
#include "engine/scene/object.h"

/// A deep copy with all described fields. References into the tree point into the copy, others
/// stay. The copy keeps the name and the active flag; none of its hooks has run.
std::unique_ptr<SceneObject> cloneAsleep(const SceneObject& source);

/// The same, brought into the scene.
SceneObject& clone(const SceneObject& source, Ptr<SceneObject> parent = nullptr);
