#pragma once
#include "engine/ui/event_system.h"

/// Sends what fingers, mouse and keys do. Every event but those of entering, leaving and selection
/// passes through `execute` and `executeHierarchy`: override them to see or stop it.
class PointerInputModule : public InputModule {
public:
    bool forceModuleActive = false;
    float inputActionsPerSecond = 10; // steps of a held arrow key
    float repeatDelay = 0.5f;         // before the second step
    std::string horizontalAxis = "Horizontal", verticalAxis = "Vertical";
    std::string submitButton = "Submit", cancelButton = "Cancel";

    /// The record of a finger or a mouse button; null while there is none.
    Ptr<PointerEvent> pointer(int32_t pointerId) const;
    /// What that pointer entered last.
    Ptr<SceneObject> pointerOverObject(int32_t pointerId) const;

    bool isSupported() const override;
    bool shouldActivate() const override;
    void updateModule() override;
    void activate() override;
    void deactivate() override;
    void process() override;

protected:
    /// One event to one object; whether that counts as handled.
    virtual bool execute(SceneObject& target, EventKind kind, EventData& event);
    /// To the object or the nearest one above it that handles it; answers which.
    virtual Ptr<SceneObject> executeHierarchy(SceneObject* root, EventKind kind, EventData& event);

    // The steps, which a module of another kind may use or replace:
    bool processTouches();
    void processMouse();
    void sendUpdateToSelected(EventData& event);
    bool sendMove();
    bool sendSubmit();
    void press(PointerEvent& pointer);
    void release(PointerEvent& pointer);
    void drag(PointerEvent& pointer);
    /// Leaves the old object and those above it up to the common one, then enters the new one.
    void enter(PointerEvent& pointer, SceneObject* object);
    void clearSelection();

private:
    using Record = std::shared_ptr<PointerEvent>; // a handler may make the module drop them all
    Record record(int32_t pointerId, Vector2 position, bool pressed,
                  const PointerEvent* samePlace = nullptr);

    struct Click { // outlives the record of a finger
        Ref<SceneObject> object;
        double time = -1;
        int32_t count = 0;
    };
    std::map<int32_t, Record> pointers_;
    std::map<int32_t, Click> lastClicks_;
    Vector2 mousePosition_, lastMousePosition_;
    Vector2 lastMove_;
    double lastMoveTime_ = 0;
    int32_t moveCount_ = 0; // in one direction

public:
    REFLECT_DERIVED(PointerInputModule, InputModule, forceModuleActive, inputActionsPerSecond,
                    repeatDelay, horizontalAxis, verticalAxis, submitButton, cancelButton)
};
