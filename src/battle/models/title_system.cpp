/*
 * Moves bound titles to their targets once a frame. Bind puts a title under the system and lists
 * it with its target; onLateUpdate then calls prepare, lets go of entries whose title or target is
 * gone, and has place move the others. The 2D system projects the point onto the screen, while the
 * 3D one takes over the world position. An update that leaves the list empty switches the
 * component off, and Bind switches it on again.
 */
#include "battle/models/title_system.h"

#include "app/app.h"
#include "battle/scene/camera_manager.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "ui/panels/ui_system.h"

namespace TQ {

Ptr<IBindSys> IBindSys::Get(BindType type)
{
    HOTFIX_STATIC(Get, type);
    auto interface = UI::UISystem::instance.get();
    if (!interface)
        return nullptr;
    auto& system = type == BindType::Two ? interface->t2d : interface->t3d;
    return system ? system->get<IBindSys>() : nullptr;
}

void IBindSys::Bind(std::unique_ptr<ITarget> target, SceneObject& title)
{
    int32_t id = target->GetInstanceID();
    // A second title for the same id is refused and stays under its old parent; its target is
    // freed here.
    if (std::ranges::find(mList, id, &Data::id) != mList.end())
        return Log::Error("id:{0} repate!", id);
    title.addRect().setAnchors({}, {});
    title.setParent(&object(), false);
    title.setLocalScale({1, 1, 1});
    title.setLocalRotation({});
    title.setLocalPosition({});
    mList.push_back({id, std::move(target), &title});
    setEnabled(true);
}

void IBindSys::Bind(SceneObject& target, SceneObject& title, const Vector3& offset)
{
    HOTFIX(Bind, target, title, offset);
    Bind(std::make_unique<TransformTarget>(target, offset), title);
}

bool IBindSys::Remove(SceneObject& target)
{
    HOTFIX(Remove, target);
    // Finds only entries whose id is the object's own instance id, not those bound under another
    // id. The title itself stays as it is.
    return std::erase_if(mList, [&](auto& bound) { return bound.id == target.instanceId(); });
}

void IBindSys::onCreated()
{
    HOTFIX(onCreated);
    setEnabled(!mList.empty());
}

void IBindSys::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    bool isSeen = prepare();
    if (canvas && canvas->isEnabled() != isSeen)
        canvas->setEnabled(isSeen);
    // Entries stay listed while nothing can be seen, even those whose target has gone.
    if (!isSeen)
        return;
    std::erase_if(mList, [this](auto& bound) { return !update(bound); });
    setEnabled(!mList.empty());
}

bool IBindSys::update(const Data& bound)
{
    // Must come before place, which would ask a lost object for its position.
    if (!bound.title || bound.target->isDestroy())
        return false;
    place(*bound.target, *bound.title);
    return true;
}

bool Title2DSystem::prepare()
{
    HOTFIX(prepare);
    if (!mainCamera && CameraManager::instance)
        mainCamera = CameraManager::instance->TerrainCamera();
    if (!mainCamera)
        return false;
    eye = mainCamera->transform().position();
    // Turns pixels into canvas units: at a scale factor of 2, pixel 800 becomes 400.
    unitsOfPixel = canvas ? 1 / canvas->scaleFactor() : 1;
    return true;
}

void Title2DSystem::place(const ITarget& target, SceneObject& title)
{
    static constexpr Vector2 outOfSight{-10000, -10000};
    static constexpr float farthest = 100;
    Vector2 place = outOfSight;
    if (target.isVisable()) {
        Vector3 point = target.position(), away = point - eye;
        Vector3 seen = mainCamera->worldToScreen(point);
        // Compares squares, which saves the root. A point behind the camera has a negative depth
        // and stays out of sight.
        if (dot(away, away) < farthest * farthest && seen.z >= 0.01f)
            place = seen.xy() * unitsOfPixel;
    }
    title.rect()->setAnchoredPosition(place);
}

/// Its canvas is touched as the battle's camera sees it, unless the template names another one.
void Title3DSystem::onStart()
{
    HOTFIX(onStart);
    if (canvas && CameraManager::instance && canvas->camera() == Camera::main())
        canvas->setCamera(CameraManager::instance->TerrainCamera());
}

void Title3DSystem::place(const ITarget& target, SceneObject& title)
{
    title.setPosition(target.position());
}

} // namespace TQ
