#pragma once
#include "engine/scene/object.h"

class Camera;
class HitTester;

/// What is under a pointer, as a hit tester found it.
struct Hit {
    Ref<SceneObject> object;
    Ref<HitTester> tester;
    float distance = 0; // along the ray
    int32_t index = 0;  // place in the list of hits when it was added
    int32_t depth = 0;  // of the graphic
    int32_t sortingLayer = 0, sortingOrder = 0;
    Vector3 worldPosition, worldNormal;
    Vector2 screenPosition;
};

/// What goes with an event. Whoever reacts may say that it is used up.
struct EventData {
    virtual ~EventData() = default;
    bool used = false;

    REFLECT(EventData, used)
};

/// A finger or a mouse button from its press to its release, and the mouse between them.
struct PointerEvent : EventData {
    enum : int32_t { MouseLeft = -1, MouseRight = -2, MouseMiddle = -3 };

    int32_t pointerId = 0; // of the finger, or a mouse button
    Vector2 position, delta, pressPosition;
    Vector2 scrollDelta;
    Hit current, pressed; // what is under it, and was when it was pressed
    Ref<SceneObject> enteredObject, pressedObject, rawPressedObject, lastPressedObject, dragObject;
    std::vector<Ref<SceneObject>> entered; // that object and those above it
    float clickTime = 0;                   // unscaled
    int32_t clickCount = 0;
    bool eligibleForClick = false, dragging = false, useDragThreshold = true;

    bool moved() const { return delta != Vector2(); }
    /// The one that found what is under it.
    Ptr<Camera> camera() const;
    Ptr<Camera> pressCamera() const;

    REFLECT_DERIVED(PointerEvent, EventData, pointerId, position, delta, pressPosition, scrollDelta,
                    enteredObject, pressedObject, dragObject, clickCount, dragging)
};

/// A step of the arrow keys.
struct AxisEvent : EventData {
    Vector2 move; // -1, 0 or 1 on one of the axes

    REFLECT_DERIVED(AxisEvent, EventData, move)
};

/// All kinds of events, each with its data. A component reacts to the kind Drop by deriving from
/// DropHandler, which has `virtual void onDrop(PointerEvent&)`.
#define EACH_EVENT_KIND(X)                                                                         \
    X(PointerEnter, PointerEvent)                                                                  \
    X(PointerExit, PointerEvent)                                                                   \
    X(PointerDown, PointerEvent)                                                                   \
    X(PointerUp, PointerEvent)                                                                     \
    X(PointerClick, PointerEvent)                                                                  \
    X(PotentialDrag, PointerEvent) /* a press on what can be dragged */                            \
    X(BeginDrag, PointerEvent)                                                                     \
    X(Drag, PointerEvent)                                                                          \
    X(EndDrag, PointerEvent)                                                                       \
    X(Drop, PointerEvent)                                                                          \
    X(Scroll, PointerEvent)                                                                        \
    X(UpdateSelected, EventData) /* each frame */                                                  \
    X(Select, EventData)                                                                           \
    X(Deselect, EventData)                                                                         \
    X(Move, AxisEvent)                                                                             \
    X(Submit, EventData)                                                                           \
    X(Cancel, EventData)

enum class EventKind : int32_t {
#define EVENT_KIND(Name, Data) Name,
    EACH_EVENT_KIND(EVENT_KIND)
#undef EVENT_KIND
};

#define EVENT_HANDLER(Name, Data)                                                                  \
    class Name##Handler {                                                                          \
    public:                                                                                        \
        virtual void on##Name(Data& event) = 0;                                                    \
                                                                                                   \
    protected:                                                                                     \
        ~Name##Handler() = default;                                                                \
    };
EACH_EVENT_KIND(EVENT_HANDLER)
#undef EVENT_HANDLER

/// Reacts to kinds that are known only at run time.
class AnyEventHandler {
public:
    virtual bool handles(EventKind kind) const = 0;
    virtual void onEvent(EventKind kind, EventData& event) = 0;

protected:
    ~AnyEventHandler() = default;
};

/// Calls every active component of the object that handles the kind; false: there was none.
bool deliver(SceneObject& object, EventKind kind, EventData& event);
/// Whether `deliver` would find one.
bool handles(const SceneObject& object, EventKind kind);
/// The object itself or the nearest one above it that handles the kind.
Ptr<SceneObject> handlerOf(SceneObject* object, EventKind kind);
