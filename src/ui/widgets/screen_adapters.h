#pragma once
#include "engine/ui/image.h"

/// Sizes the image beside it so that it covers its parent; never below its own size.
class AutoScaling : public Component {
public:
    void OnScreenResize();

    void onStart() override { start(adaptLater()); }

private:
    Routine adaptLater();

    REFLECT_DERIVED(AutoScaling, Component, OnScreenResize)
};

/// Keeps its rectangle as large as another one, and a bit.
class uAnchor : public Component {
public:
    enum class SizeType : int32_t { Null, WithAndHeight, Width, Height };
    enum class OffsetType : int32_t { Null, X, Y, XandY };

    Ref<SceneObject> rect; // the one to follow
    Vector2 posOffset, sizeOffset;
    SizeType sizeType = SizeType::WithAndHeight;
    OffsetType offsetType = OffsetType::XandY;

    void onStart() override; // moves by the offset, once
    void onLateUpdate() override;

private:
    REFLECT_DERIVED(uAnchor, Component, rect, posOffset, sizeOffset, sizeType, offsetType)
};

namespace TQ {
namespace UI {

/// Keeps an image large enough to cover the screen, in its own proportions.
class ScreenFull : public Component {
public:
    Ref<Graphic> image; // an Image or a RawImage

    void onCreated() override { onUpdate(); }
    void onUpdate() override;

private:
    REFLECT_DERIVED(ScreenFull, Component, image)
};

/// Keeps its rectangle at one size.
class ScreenAdaptive : public Component {
public:
    Vector2 size{1334, 750};

    void Set();

    void onLateUpdate() override { Set(); }

private:
    REFLECT_DERIVED(ScreenAdaptive, Component, size, Set)
};

} // namespace UI

/// Shows the values of its rectangle as members, for whoever looks into a running client.
class RectInfo : public Component {
public:
    Vector2 anchorMax, anchorMin, offsetMax, offsetMin, anchoredPosition, anchoredPosition3D;

    void onUpdate() override;

private:
    REFLECT_DERIVED(RectInfo, Component, anchorMax, anchorMin, offsetMax, offsetMin,
                    anchoredPosition, anchoredPosition3D)
};

} // namespace TQ

/// The same for the camera beside it.
class CameraInfo : public Component {
public:
    float aspect = 0; // width by height

    void onUpdate() override;

private:
    REFLECT_DERIVED(CameraInfo, Component, aspect)
};
