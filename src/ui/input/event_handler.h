#pragma once
#include "engine/ui/event_kinds.h"

namespace TQ::UI {

/// Shows every event to whoever asks for it, before the object that is about to receive it.
///
///     id = EventHandler::pointerClickHandler.Add(
///         [](SceneObject* go, EventData* eventData) { return true; }, -1);
///     EventHandler::pointerClickHandler.Remove(id);
class EventHandler {
public:
    /// The interceptors of one kind of event. They stay while they answer true.
    class Handler {
    public:
        struct Data {
            Ref<SceneObject> go; // is about to receive it
            Ptr<EventData> eventData;
            bool isOutValue = true; // false keeps the event from it and from later interceptors

            REFLECT(Data, go, eventData, isOutValue)
        };
        using Observer = std::function<bool(Ptr<SceneObject> go, Ptr<EventData> eventData)>;
        using Filter = std::function<bool(Data& data)>;

        explicit Handler(EventKind kind);

        // Greater priorities are called first. All answer an id, which is never 0 and never used
        // again; 0 without a function.
        int32_t Add(const Filter& fun, int32_t priority);
        int32_t Add(const Observer& fun, int32_t priority);
        /// Called after the object has received the event.
        int32_t AddEnd(const Observer& fun, int32_t priority);
        bool Remove(int32_t id);

        /// False: an interceptor keeps the event.
        bool Execute(Ptr<SceneObject> target, EventData& eventData);
        bool ExecuteEnd(Ptr<SceneObject> target, EventData& eventData);

        const EventKind kind;

    private:
        struct Call {
            int32_t onlyid = 0;
            int32_t priority = -1;
            std::function<bool(Ptr<SceneObject> target, EventData& eventData, bool& isfire)> h;
            bool isCannel = false; // nobody calls it again
        };
        using List = std::vector<Shared<Call>>; // by priority
        int32_t add(List& list, int32_t priority, decltype(Call::h) h);
        int32_t observe(List& list, const Observer& fun, int32_t priority);
        bool run(List& list, Ptr<SceneObject> target, EventData& eventData);

        List Lists, EndLists;
        int32_t total = 0; // the last id

        REFLECT(Handler, Remove)
    };

    static Handler& of(EventKind kind);
    // The input module sends no enter, select and deselect through theirs.
    static inline Handler &pointerEnterHandler = of(EventKind::PointerEnter),
                          &pointerExitHandler = of(EventKind::PointerExit),
                          &pointerDownHandler = of(EventKind::PointerDown),
                          &pointerUpHandler = of(EventKind::PointerUp),
                          &pointerClickHandler = of(EventKind::PointerClick),
                          &initializePotentialDrag = of(EventKind::PotentialDrag),
                          &beginDragHandler = of(EventKind::BeginDrag),
                          &dragHandler = of(EventKind::Drag),
                          &endDragHandler = of(EventKind::EndDrag),
                          &dropHandler = of(EventKind::Drop),
                          &scrollHandler = of(EventKind::Scroll),
                          &updateSelectedHandler = of(EventKind::UpdateSelected),
                          &selectHandler = of(EventKind::Select),
                          &deselectHandler = of(EventKind::Deselect),
                          &moveHandler = of(EventKind::Move),
                          &submitHandler = of(EventKind::Submit),
                          &cancelHandler = of(EventKind::Cancel);

    /// Whether the object or an interceptor took the event.
    static bool Execute(Ptr<SceneObject> target, EventData& eventData, Handler& functor);
    /// To the root or the nearest object above it that takes the event; answers which.
    static Ptr<SceneObject> ExecuteHierarchy(Ptr<SceneObject> root, EventData& eventData,
                                             Handler& callbackFunction);
    /// The root, then what is above it.
    static void GetEventChain(Ptr<SceneObject> root, std::vector<Ref<SceneObject>>& eventChain);

    REFLECT(EventHandler, pointerEnterHandler, pointerExitHandler, pointerDownHandler,
            pointerUpHandler, pointerClickHandler, initializePotentialDrag, beginDragHandler,
            dragHandler, endDragHandler, dropHandler, scrollHandler, updateSelectedHandler,
            selectHandler, deselectHandler, moveHandler, submitHandler, cancelHandler)
};

} // namespace TQ::UI
