/*
 * Shows a model alone in textures. BeginRT takes an object layer, moves the model onto it and
 * gives out a view; views of equal size share a camera and a texture. Late in each frame Update
 * picks the view with the highest priority, places the camera of its size and turns the model to
 * its angle. Views are removed singly; when Update finds none left, or no root, Release puts the
 * model back and frees the layer.
 */
#include "battle/models/rt_camera.h"

#include "engine/draw/camera.h"
#include "engine/draw/mesh_renderer.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/skinned_mesh_renderer.h"
#include "engine/physics/collider.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

#include <deque>

namespace TQ {

// A returned layer goes to the back, so it is reused as late as possible. Seven models can be
// shown at a time.
static std::deque<int32_t>& freeLayers() // the next one first
{
    static std::deque<int32_t> all = {31, 30, 29, 28, 27, 26, 25};
    return all;
}

int32_t RTLayer::GetLayer()
{
    HOTFIX_STATIC(GetLayer);
    if (freeLayers().empty())
        return 0;
    int32_t layer = freeLayers().front();
    freeLayers().pop_front();
    return layer;
}

void RTLayer::FreeLayer(int32_t layer)
{
    HOTFIX_STATIC(FreeLayer, layer);
    freeLayers().push_back(layer);
}

// One view

void IRTCamera::Release()
{
    HOTFIX(Release);
    // This destroys the view itself, so nothing may touch a member afterwards.
    owner.remove(*this);
}

void IRTCamera::setSeen(bool seen)
{
    HOTFIX(setSeen, seen);
    isSeen = seen;
    for (auto& data : owner.sizes)
        if (data->has(*this))
            data->camera->setEnabled(std::ranges::any_of(data->views, &IRTCamera::isSeen));
}

Ptr<ModelBase> IRTCamera::model() const
{
    HOTFIX(model);
    return &owner.model;
}

/// Usually the feet stand at the lower edge.
Vector3 IRTCamera::localPosition() const
{
    HOTFIX(localPosition);
    // The camera hangs below the root, so lengths of the world are divided by its scale. At scale
    // 1 and half height 1.05, y is 1.05 - 0.1 = 0.95; at scale 6 the floor shrinks to 0.05, which
    // is 0.3 in the world.
    float scale = owner.model.root->localScale().y;
    float floor = std::min(0.1f, 0.3f / scale); // seen below the feet, also of the largest ones
    return {x.value_or(0), y.value_or(orthographicSize / scale - floor), z};
}

void IRTCamera::setLocalPosition(const Vector3& position)
{
    HOTFIX(setLocalPosition, position);
    x = position.x;
    y = position.y;
    z = position.z;
}

// The place falls back to the usual one where nothing is given, but orthographicSize keeps its
// value. The camera follows at the next Update, if this view is the active one.
void IRTCamera::SetData(const std::optional<Config::RTCameraInfo>& info)
{
    HOTFIX(SetData, info);
    static constexpr float least = -999; // below it is not given
    x.reset();
    y.reset();
    z = usualZ;
    if (!info)
        return;
    if (info->x >= least)
        x = info->x;
    if (info->y >= least)
        y = info->y;
    if (info->size >= least)
        orthographicSize = info->size;
}

// The camera of one size

/// How tall the view must be for the model, in the world.
static float heightOf(SceneObject& root)
{
    static constexpr float most = 2.8f;
    // Skins count with at least 2, and their extent along x is taken as the height. Without skins
    // a box collider replaces the 2 outright; only without both do plain meshes count. A size of 2
    // at scale 1 gives 2.1.
    float size = 2;
    auto skins = root.allInChildren<SkinnedMeshRenderer>();
    auto box = root.get<BoxCollider>();
    for (auto skin : skins)
        if (skin->object().name().find("_Arms") == std::string::npos)
            size = std::max(size, skin->localBounds().size.x);
    if (skins.empty() && box)
        size = box->size().y;
    else if (skins.empty())
        for (auto mesh : root.allInChildren<MeshRenderer>())
            size = std::max(size, mesh->bounds().size.x);
    return std::min(size * root.localScale().y * 1.05f, most);
}

ModelRTCameras::Data::~Data()
{
    RenderTexture::release(texture);
    if (camera)
        camera->object().destroy();
}

bool ModelRTCameras::Data::has(const IRTCamera& view) const
{
    return std::ranges::any_of(views, [&](auto& one) { return one.get() == &view; });
}

void ModelRTCameras::Data::place(const IRTCamera& view)
{
    camera->orthographicSize = view.orthographicSize;
    camera->transform().setLocalPosition(view.localPosition());
}

ModelRTCameras::Data& ModelRTCameras::dataOf(uint16_t width, uint16_t height)
{
    HOTFIX(dataOf, width, height);
    // Two sides of 16 bits fill the key without overlap: 256 by 512 gives 256 * 65536 + 512 =
    // 16777728.
    uint32_t key = uint32_t(width) << 16 | height;
    auto known = std::ranges::find(sizes, key, [](auto& one) { return one->key; });
    if (known != sizes.end())
        return **known;
    Data& data = *sizes.emplace_back(std::make_unique<Data>());
    data.key = key;
    data.texture = &RenderTexture::temporary(width, height, 24, 4);
    auto& object = SceneObject::create(filled("w:{0} h{1}", width, height), model.root.get());
    object.setLocalEulerAngles({0, 180, 0});
    data.camera = &object.add<Camera>();
    data.camera->clearColor = {0, 0, 0, 0};
    float scale = std::max(model.root->localScale().y, 1.0f);
    data.camera->nearPlane = -10 * scale; // a small one's camera stands within its body
    data.camera->farPlane = 10 * scale;
    data.camera->target = data.texture;
    // The layer must have been taken before this, as the camera draws nothing else.
    data.camera->cullingMask = int32_t(1u << rtLayer);
    return data;
}

// All views of a model

ModelRTCameras::~ModelRTCameras()
{
    Log::Guard([this] { freeLayer(); });
}

bool ModelRTCameras::takeLayer()
{
    HOTFIX(takeLayer);
    if (rtLayer)
        return true;
    if (!model.root) // it has not loaded yet
        return false;
    rtLayer = RTLayer::GetLayer();
    if (!rtLayer) {
        Log::Error("too many models are shown at once");
        return false;
    }
    // Must be read before setLayer overwrites it; Release needs it to put the model back.
    srcLayer = model.root->layer();
    model.root->setLayer(rtLayer, true);
    if (model.shadowPlane) // seen slightly from above
        model.shadowPlane->setLocalEulerAngles({100, 0, 0});
    update_frame = XTools::TimerMgrObj::Instance()->AddLateUpdate([this] { return Update(); });
    return true;
}

void ModelRTCameras::freeLayer()
{
    HOTFIX(freeLayer);
    if (!rtLayer)
        return;
    RTLayer::FreeLayer(std::exchange(rtLayer, 0));
    update_frame.end();
}

Ptr<IRTCamera> ModelRTCameras::BeginRT(uint16_t width, uint16_t height)
{
    HOTFIX(BeginRT, width, height);
    if (!takeLayer())
        return nullptr;
    Data& data = dataOf(width, height);
    auto& view = *data.views.emplace_back(std::make_unique<IRTCamera>(*this, data.texture));
    view.orthographicSize = std::clamp(heightOf(*model.root) / 2, 1.0f, 4.0f);
    view.angle = model.dirType == DirType::Fix ? 180 : -20;
    // A later view of the same size must not move the shared camera here; Update does so if that
    // view wins.
    if (data.views.size() == 1)
        data.place(view);
    return &view;
}

int32_t ModelRTCameras::Count() const
{
    HOTFIX(Count);
    size_t count = 0;
    for (auto& data : sizes)
        count += data->views.size();
    return int32_t(count);
}

// With equal priorities the earliest view of the earliest size wins, as only a higher one replaces
// it.
Ptr<IRTCamera> ModelRTCameras::GetActive() const
{
    HOTFIX(GetActive);
    Ptr<IRTCamera> active = nullptr;
    for (auto& data : sizes)
        for (auto& view : data->views)
            if (!active || view->priority > active->priority)
                active = view.get();
    return active;
}

// The last view takes the camera and texture of its size along. The layer is kept until the next
// Update, so a BeginRT before then goes on with the same one. The view must belong to this model.
void ModelRTCameras::remove(const IRTCamera& view)
{
    HOTFIX(remove, view);
    auto data = std::ranges::find_if(sizes, [&](auto& one) { return one->has(view); });
    if ((*data)->views.size() == 1)
        sizes.erase(data);
    else
        std::erase_if((*data)->views, [&](auto& one) { return one.get() == &view; });
}

/// Late in each frame while the model is shown.
bool ModelRTCameras::Update()
{
    HOTFIX(Update);
    Ptr<IRTCamera> active = GetActive();
    if (!active || !model.root) {
        Release();
        return false;
    }
    for (auto& data : sizes)
        if (data->has(*active))
            data->place(*active);
    if (model.renderRoot())
        model.renderRoot()->setLocalEulerAngles({0, active->angle, 0});
    return true;
}

/// The model stands again as before.
void ModelRTCameras::Release()
{
    HOTFIX(Release);
    sizes.clear();
    freeLayer();
    if (model.shadowPlane)
        model.shadowPlane->setLocalEulerAngles({90, 0, 0});
    if (model.root)
        model.root->setLayer(srcLayer, true);
    if (model.renderRoot())
        model.renderRoot()->setLocalRotation({});
    // Comes last, so a listener that begins a new view finds the layer given back and the model in
    // its old state.
    if (model.OnEndRT)
        model.OnEndRT();
}

} // namespace TQ
