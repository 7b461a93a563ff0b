#pragma once
#include "engine/reflection/any.h"
#include "engine/ui/pointer_input.h"

namespace TQ::UI {

/// The interface's input: whatever it sends can be intercepted on the way (EventHandler).
///
/// The second of two quick clicks is meant for what the first one has met, and for nothing else
/// that has come under the finger since. Nor does who steers or scrolls mean the buttons of a
/// screen that has just come by itself, or anybody what has just come into a row so. What came
/// behind a window is seen from when that closes.
class InputModule : public PointerInputModule {
public:
    static constexpr float reactionTime = 0.5; // seconds that the player needs to see a change

    /// What that finger or mouse button entered last; null while it touches nothing.
    Ptr<SceneObject> PointerOverObject(int32_t pointerId) const;
    /// Whether a click on the object counts that began at that game time. The point is that on the
    /// screen.
    bool IsMeant(SceneObject& target, Vector2 point, float begun) const;
    /// A panel or dialog that was shown at that game time has closed.
    static void Uncover(double shownAt);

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
        bool isWayOut = false; // it changes nothing else than what is open
        float made = 0;
        float time = 0; // the same, or that of the present frame while the server is asked
    };
    struct Window {
        float shown = 0, gone = 0;
    };
    static Met metAt(SceneObject& target);
    float seenFrom(float change) const;
    bool isCalled(float change) const;
    bool isSurprise(SceneObject& target, float begun) const;
    bool meetsTheSame(SceneObject& target, Vector2 point, float begun) const;
    bool isReachable(SceneObject& target, Vector2 point) const;

    std::vector<Click> clicks_;   // the last ones
    std::vector<Window> windows_; // the last ones that have closed
    float dragEnd_ = -INFINITY;   // the time of the last one

public:
    REFLECT_DERIVED(InputModule, PointerInputModule, reactionTime, PointerOverObject, IsMeant,
                    Uncover)
};

} // namespace TQ::UI
