#pragma once
#include "battle/models/model_base.h"

class Camera;
class RenderTexture;

namespace TQ {

/// One view of a model in a texture. The model owns it; it ends with `Release`.
class IRTCamera : public Referable {
public:
    IRTCamera(ModelRTCameras& owner, uint32_t size) : owner(owner), sizeKey(size) {}

    RenderTexture* texture() const;
    void Release();
    /// Frames the model otherwise than usual.
    void SetData(const std::optional<Config::RTCameraInfo>& info);

    float angle = 0;            // of the model
    float orthographicSize = 1; // half the height of the view
    std::optional<float> x, y;  // of the camera beside the model's root; none: the usual place
    int32_t priority = 0;       // the highest one decides about the angle

private:
    friend class ModelRTCameras;
    ModelRTCameras& owner;
    const uint32_t sizeKey;

    REFLECT(IRTCamera, angle, orthographicSize, priority)
};

} // namespace TQ
