#pragma once
#include "engine/scene/object.h"

namespace TQ::UI {

/// Keeps its rectangle as large as another one and a margin, between two limits.
class TargetSizeFitter : public Component {
public:
    void SetDirty();
    void onLateUpdate() override { SetDirty(); }

    // The limits, and what it has become:
    float minWidth() const { return MinWidthLimit; }
    float minHeight() const { return MinHeightLimit; }
    float preferWidth() const { return PreferWidthLimit; }
    float preferHeight() const { return PreferHeightLimit; }
    float curWidth() const { return object().addRect().size().x; }
    float curHeight() const { return object().addRect().size().y; }

    Ref<SceneObject> rect; // that it follows
    Vector2 size{-1, -1};  // the margin; -1 and less: doesn't follow on that axis
    // -1: none
    float MinWidthLimit = -1, MinHeightLimit = -1;
    float PreferWidthLimit = -1, PreferHeightLimit = -1;

    REFLECT_DERIVED(TargetSizeFitter, Component, rect, size, MinWidthLimit, MinHeightLimit,
                    PreferWidthLimit, PreferHeightLimit, minWidth, minHeight, preferWidth,
                    preferHeight, curWidth, curHeight)
};

/// Keeps its rectangle larger than another one by a margin, measured from their anchors.
class TargetRectSize : public Component {
public:
    void onLateUpdate() override;

    Ref<SceneObject> rect;
    Vector2 size;

    REFLECT_DERIVED(TargetRectSize, Component, rect, size)
};

/// Keeps its rectangle where another one stands.
class TargetAnchorPosition : public Component {
public:
    void onUpdate() override;

    Ref<SceneObject> rect;
    bool applyX = false, applyY = false;

    REFLECT_DERIVED(TargetAnchorPosition, Component, rect, applyX, applyY)
};

} // namespace TQ::UI
