#include "ui/widgets/ui_tools.h"

#include "engine/content/clone.h"
#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"

static void putUnder(SceneObject& child, SceneObject& parent)
{
    child.setParent(&parent);
    child.setLocalPosition({});
    child.setLocalRotation({});
    child.setLocalScale({1, 1, 1});
    child.setLayer(parent.layer());
}

SceneObject& UITools::AddChild(Ptr<SceneObject> parent)
{
    HOTFIX_STATIC(AddChild, parent);
    SceneObject& child = SceneObject::create("New Game Object");
    if (parent)
        putUnder(child, *parent);
    return child;
}

Ptr<SceneObject> UITools::AddChild(Ptr<SceneObject> parent, Ptr<const SceneObject> prefab)
{
    HOTFIX_STATIC(AddChild, parent, prefab);
    if (!prefab)
        return nullptr;
    SceneObject& child = clone(*prefab);
    if (parent)
        putUnder(child, *parent);
    return &child;
}

void UITools::SetChildLayer(SceneObject& t, int32_t layer)
{
    HOTFIX_STATIC(SetChildLayer, t, layer);
    for (Ptr<SceneObject> child : t.children())
        child->setLayer(layer, true);
}

void UITools::Destroy(Ptr<SceneObject> obj)
{
    HOTFIX_STATIC(Destroy, obj);
    if (!obj || obj->isDestroyed())
        return;
    obj->setParent(nullptr);
    obj->destroy();
}

void UITools::Destroy(Ptr<Component> obj)
{
    HOTFIX_STATIC(Destroy, obj);
    if (obj)
        obj->object().remove(*obj);
}

bool UITools::IsMask(Ptr<const Camera> eventCamera, const Graphic& graphic, Vector2 pointerPosition)
{
    HOTFIX_STATIC(IsMask, eventCamera, graphic, pointerPosition);
    return screenPoint::passesMasks(graphic.object(), pointerPosition, eventCamera);
}

void UITools::FollowScreenPosition(const Canvas& canvas, SceneObject& root, Vector2 screenPos)
{
    HOTFIX_STATIC(FollowScreenPosition, canvas, root, screenPos);
    Vector2 room = screen::size();
    Vector2 half = pixelRect(root, canvas).size() * canvas.scaleFactor() / 2;
    // What is larger than the screen stands in its middle.
    auto held = [](float at, float half, float room) {
        return half * 2 > room ? room / 2 : std::clamp(at, half, room - half);
    };
    Vector2 point{held(screenPos.x, half.x, room.x), held(screenPos.y, half.y, room.y)};
    if (!root.parent())
        return;
    if (auto world = screenPoint::toWorld(*root.parent(), point, canvas.camera()))
        root.setPosition(*world);
}
