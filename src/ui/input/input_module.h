#pragma once
#include "engine/reflection/any.h"
#include "engine/ui/pointer_input.h"

namespace TQ::UI {

/// The interface's input: whatever it sends can be intercepted on the way (EventHandler).
///
/// The second of two quick clicks is meant for what the first one has met, and for nothing else
/// that has come under the finger since. Nor does who steers or scrolls mean the buttons of a
/// screen that has just come by itself.
class InputModule : public PointerInputModule {
public:
    static constexpr float reactionTime = 0.5; // seconds that the player needs to see a change

    /// What that finger or mouse button entered last; null while it touches nothing.
    Ptr<SceneObject> PointerOverObject(int32_t pointerId) const;
    /// Whether a click on the object counts that began at that game time. The point is that on the
    /// screen.
    bool IsMeant(SceneObject& target, Vector2 point, float begun) const;

    void process() override;

protected:
    bool execute(SceneObject& target, EventKind kind, EventData& event) override;
    Ptr<SceneObject> executeHierarchy(SceneObject* root, EventKind kind, EventData& event) override;

private:
    /// What a click is about.
    struct Met {
        Ref<SceneObject> target;
        Ref<Run> showing; // of its panel or dialog
        Any subject;      // of its row in a list
        bool operator==(const Met&) const = default;
    };
    struct Click {
        Met met;
        Vector2 point;
        float time = 0;  // while the server is asked, that of the present frame
        float since = 0; // the time of the first one, if several came quickly
    };
    static Met metAt(SceneObject& target);
    bool isSurprise(SceneObject& target, float begun) const;
    bool meetsTheSame(SceneObject& target, Vector2 point, float begun) const;
    bool isReachable(SceneObject& target, Vector2 point) const;

    std::vector<Click> clicks_; // the last one, and what came shortly before it
    float dragEnd_ = -INFINITY; // the time of the last one

public:
    REFLECT_DERIVED(InputModule, PointerInputModule, reactionTime, PointerOverObject, IsMeant)
};

} // namespace TQ::UI
