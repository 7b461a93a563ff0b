#pragma once
#include "engine/draw/draw_list.h"
#include "engine/scene/component.h"

/// Shows the scene in the window or in a texture. It looks along its object's forward axis.
class Camera : public Component {
public:
    Camera();
    ~Camera() override;

    float depth = 0; // cameras draw in ascending order, those with a target before all others
    int32_t cullingMask = -1; // one bit for each object layer that it sees
    bool orthographic = true;
    float orthographicSize = 5; // half the visible height
    float fieldOfView = 60;     // degrees, upright
    float nearPlane = 0.3f, farPlane = 1000;
    bool clears = true; // to the colour; the depth is always cleared
    Color clearColor{0, 0, 0, 1};
    Rect viewport{0, 0, 1, 1}; // the part of the target that it fills
    Ref<RenderTexture> target; // none: the window

    Rect pixelRect() const;
    float aspect() const; // width by height
    bool sees(int layer) const { return uint32_t(cullingMask) >> layer & 1; }
    Matrix4 view() const;
    Matrix4 projection() const;

    // Screen points are pixels of the target, y up. z is the distance along the view.
    /// Begins at the near plane.
    Ray screenPointToRay(Vector2 point) const;
    Vector3 worldToScreen(const Vector3& point) const;
    Vector3 screenToWorld(const Vector3& point) const;

    /// The first enabled one without a target; null if there is none.
    static Ptr<Camera> main();
    /// Those that are enabled and active, in drawing order.
    static std::vector<Camera*> inOrder();

    REFLECT_DERIVED(Camera, Component, depth, cullingMask, orthographic, orthographicSize,
                    fieldOfView, nearPlane, farPlane, clears, clearColor, viewport, target)
};

/// A component beside a camera that changes the finished picture, such as a blur.
class ImageEffect {
public:
    virtual ~ImageEffect() = default;
    /// Must fill the output from the source; both are of the same size.
    virtual void onCameraDrawn(RenderTexture& source, RenderTexture& output) = 0;
};

DESCRIBED_ONCE(Camera);
DESCRIBED_ONCE(Ref<Camera>);
