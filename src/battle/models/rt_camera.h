#pragma once
#include "battle/models/model_base.h"
#include "engine/draw/render_texture.h"
#include "foundation/time/owned_frame.h"

class Camera;

namespace TQ {

/// The object layers of models that are shown alone.
struct RTLayer {
    static int32_t GetLayer(); // 0 if all are taken
    static void FreeLayer(int32_t layer);
    REFLECT(RTLayer, GetLayer, FreeLayer)
};

/// One view of a model in a texture. The model has it until `Release`; then every Ref is none.
class IRTCamera : public Referable {
public:
    IRTCamera(ModelRTCameras& owner, Ptr<RenderTexture> texture) : texture(texture), owner(owner) {}

    void Release();
    /// The camera rests while nobody sees any of its views.
    void setSeen(bool seen);
    /// Frames the model otherwise than usual.
    void SetData(const std::optional<Config::RTCameraInfo>& info);
    Ptr<ModelBase> model() const;
    /// Of the camera, seen from the model's root.
    Vector3 localPosition() const;
    void setLocalPosition(const Vector3& position);

    Ptr<RenderTexture> const texture;
    float angle = 0;            // of the model
    float orthographicSize = 1; // half the height of the view
    std::optional<float> x, y;  // of the camera; none: the usual place
    static constexpr float usualZ = 3;
    float z = usualZ;
    int32_t priority = 0; // the highest one is shown

private:
    ModelRTCameras& owner;
    bool isSeen = true;

    REFLECT(IRTCamera, texture, angle, orthographicSize, priority, model, localPosition,
            setLocalPosition, Release, x, y, z)
};

/// The views of one model: a camera and a texture for each size, whoever looks. Meanwhile the
/// model stands on an object layer of its own.
class ModelRTCameras {
public:
    explicit ModelRTCameras(ModelBase& model) : model(model) {}
    ModelRTCameras(const ModelRTCameras&) = delete;
    ~ModelRTCameras();

    /// Null if no layer is free.
    Ptr<IRTCamera> BeginRT(uint16_t width, uint16_t height);
    int32_t Count() const;
    Ptr<IRTCamera> GetActive() const;

private:
    friend class IRTCamera;

    /// All views of one size.
    struct Data {
        uint32_t key = 0;
        Ref<Camera> camera;
        Ptr<RenderTexture> texture;
        std::vector<std::unique_ptr<IRTCamera>> views;

        Data() = default;
        Data(const Data&) = delete;
        ~Data();
        bool has(const IRTCamera& view) const;
        void place(const IRTCamera& view);
    };

    bool takeLayer();
    void freeLayer();
    Data& dataOf(uint16_t width, uint16_t height);
    void remove(const IRTCamera& view);
    bool Update();
    void Release();

    ModelBase& model;
    std::vector<std::unique_ptr<Data>> sizes;
    int32_t rtLayer = 0, srcLayer = 0; // the former is 0 while the model is not shown
    XTools::OwnedFrame update_frame;
};

} // namespace TQ
