#pragma once
#include "ui/input/event_handler.h"

namespace TQ::UI {

/// Gives the horizontal drags that begin below it to one scroll view, whatever the finger is on.
/// So pages can be turned from inside of the vertical lists that they show.
class DragFilter : public Component {
public:
    using Data = EventHandler::Handler::Data;

    /// From here on it takes drags, until it is unregistered.
    void RegisterDragHandler();
    void UnregisterDragHandler();
    void onDestroyed() override { UnregisterDragHandler(); }

    bool BeginDrag(Data& data);
    bool OnDrag(Data& data);
    bool EndDrag(Data& data);

    float filterFactor = 2; // how much wider than high a horizontal drag is
    Ref<SceneObject> targetScroll;

private:
    bool isHorizontal(const Data& data) const;
    void take(EventKind kind, Data& data) const;
    bool isTaken(const Data& data) const;
    void endTaken();

    std::optional<int32_t> finger;              // whose drag it has taken
    int32_t beginId = 0, dragId = 0, endId = 0; // of the interceptors

public:
    REFLECT_DERIVED(DragFilter, Component, filterFactor, targetScroll, RegisterDragHandler,
                    UnregisterDragHandler)
};

} // namespace TQ::UI
