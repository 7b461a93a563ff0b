#pragma once
#include "engine/scene/object.h"

class Camera;
class Canvas;
class Graphic;

/// Objects of the interface: made, destroyed, and kept where the player points.
class UITools {
public:
    /// A new, empty object; a parent hands on its layer.
    static SceneObject& AddChild(Ptr<SceneObject> parent);
    /// A copy with the template's name; null without a template.
    static Ptr<SceneObject> AddChild(Ptr<SceneObject> parent, Ptr<const SceneObject> prefab);
    /// A new object with that component and its name.
    template <class T>
    static T& AddChild(Ptr<SceneObject> parent)
    {
        SceneObject& child = AddChild(parent);
        child.setName(shortName(typeName<T>()));
        return child.add<T>();
    }
    /// Of all below the object, but not its own.
    static void SetChildLayer(SceneObject& t, int32_t layer);

    /// At the end of the frame. What is gone already does no harm.
    static void Destroy(Ptr<SceneObject> obj);
    static void Destroy(Ptr<Component> obj);

    /// Whether the masks around the graphic let the player see that point of the screen.
    static bool IsMask(Ptr<const Camera> eventCamera, const Graphic& graphic,
                       Vector2 pointerPosition);
    /// Moves a rectangle to a point of the screen, but never over its edge.
    static void FollowScreenPosition(const Canvas& canvas, SceneObject& root, Vector2 screenPos);
};
