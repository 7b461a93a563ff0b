#pragma once
#include "engine/console.h"
#include "engine/scene/object.h"

class Canvas;
class Image;
class Toggle;
class ToggleGroup;
struct Color;

namespace TQ::UI {

class GraphicHitTester;

/// What screens do to pictures, toggles, layers and effects in one call.
class Helper {
public:
    /// By its name or path; empty: none.
    static void SetSprite(Ptr<Image> image, const std::string& name, bool isSetNativeSize = false);

    static Ptr<Toggle> GetSelect(const ToggleGroup& group); // null: none is on
    static std::vector<Toggle*> GetSelects(const ToggleGroup& group);

    /// "FF8000FF"
    static std::string GetColor(const Color& color);

    /// Of the object and all below it.
    static void SetLayer(SceneObject& go, int32_t layer);
    static void SetLayer(Component& go, int32_t layer) { SetLayer(go.object(), layer); }

    /// Puts a copy of the effect below the parent; it is drawn that much above the canvas.
    static void CreateEffect(SceneObject& parent, const SceneObject& effect, Ptr<Canvas> sortLayer,
                             int32_t relativeSortingOrder);
    /// The object's own kind of hit tester, which replaces any other.
    static GraphicHitTester& CheckHitTester(SceneObject& go);

    /// The object fills its new parent.
    static void SetParent(SceneObject& go, Ptr<SceneObject> parent);

    /// Null if there is no such object, or if it has no such component.
    template <class T>
    static Ptr<T> FindComnpnent(const SceneObject& root, std::string_view path,
                                bool logError = false)
    {
        if (auto found = root.find(path))
            return found->get<T>();
        if (logError)
            console::error("找不到组件{0} path={1}", shortName(typeName<T>()), path);
        return nullptr;
    }
};

} // namespace TQ::UI
