#pragma once
#include "engine/math.h"
#include "engine/scene/object.h"
#include "foundation/time/frame_timer.h"

namespace TQ::UI::State {

class ElementAgent;
class StateRoot;

/// What an element sets, and the members of its data that say to what. `Max` is their number.
enum class Type : int32_t {
    Go,           // isEnable: active
    UImage,       // obj: a sprite; isEnable: in the sprite's own size
    UText,        // strValue
    UTextFont,    // obj: a font
    UAlpha,       // vector3.x
    UWidth,       // vector3.x
    UHeight,      // vector3.x
    UColor,       // color32
    UMaterial,    // obj: a material
    UGradient,    // topColor, bottomColor
    GroupAlpha,   // vector3.x
    Behaviour,    // isEnable
    Graphic,      // isEnable: can be touched
    PlayCartoon,  // obj: a Cartoon
    Pos,          // vector3
    PosY,         // vector3.x
    AnchoredPos,  // vector3
    Rect,         // vector4: left, right, top, bottom
    AnchoredPosY, // vector3.x
    Rotate,       // vector3: degrees
    Scale,        // vector3
    StateRoot,    // intValue
    PlayAnim,     // strValue
    SoundByName,  // strValue
    SoundByRes,   // obj: a sound; none: falls silent
    ImageModel,   // sets nothing
    Sprite2D,     // obj: a sprite
    Max
};

/// What an element becomes in one state.
struct ElementStateData {
    bool isSmooth = false;
    float smoothTime = 1; // seconds
    bool isEnable = false;
    int32_t intValue = 0;
    Vector3 vector3;
    Vector4 vector4;
    Color32 color32{0, 0, 0, 0}, topColor{0, 0, 0, 0}, bottomColor{0, 0, 0, 0};
    std::string strValue;
    Any obj; // points at what the kind shows; anything else counts as none

    /// Calls the step once a frame while it answers true, instead of the one before.
    void AddFrameUpdate(std::function<bool()> step);

private:
    struct Run {
        Run() = default;
        Run(const Run&) {} // a copy of the values has no run
        Run& operator=(const Run&) { return *this; }
        std::weak_ptr<XTools::TimerFrame::Frame> frame;
    } frameupdate;

public:
    REFLECT(ElementStateData, isSmooth, smoothTime, isEnable, intValue, vector3, vector4, color32,
            topColor, bottomColor, strValue, obj)
};

/// Something that looks different in each state.
///
///     {"type": "UColor", "target": "Tab/Label",
///      "stateData": [{"color32": "#8088a0"}, {"color32": "#ffffff"}]}
struct Element {
    std::string type_;       // the kind's name, in any letter case; none: `Go`
    Ref<SceneObject> target; // or the object of the component that the kind sets
    std::string component;   // the class that a Behaviour enables, where the target has several
    std::vector<ElementStateData> stateData;

    Type type() const;
    void type(Type kind) { type_ = toText(kind); }
    /// The target's component of that class, or itself. Null if there is none.
    template <class T>
    Ptr<T> GetTarget() const
    {
        if (!target)
            return nullptr;
        if constexpr (std::convertible_to<Ptr<SceneObject>, T*>)
            return target.get();
        else if constexpr (std::same_as<T, RectTransform>)
            return target->rect();
        else if constexpr (std::same_as<T, Component>)
            return namedComponent();
        else
            return target->get<T>();
    }
    /// Null for a kind that sets nothing.
    Ptr<const ElementAgent> Agent() const;
    /// Content names what its data point at: an asset, or a part of the tree around the root.
    void findObjects(SceneObject& root);

private:
    Ptr<Component> namedComponent() const;

public:
    REFLECT(Element, type_, target, component, stateData)
};

} // namespace TQ::UI::State
