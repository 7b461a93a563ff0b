#pragma once
#include "battle/models/model_base.h"
#include "engine/animation/clip.h"
#include "foundation/events/event_set.h"

class Animator;

namespace TQ {

/// Hears what the clips of a model tell, by name: "-1" when a skill's animation ends,
/// "BeginStealth", the number of a skill's moment. Beside the animator of the body. Subscribe
/// through an AEAgent.
class AnimEvent : public Component {
public:
    static inline const std::string BeginStealth = "BeginStealth";
    static inline const std::string EndStealth = "EndStealth";

    void Init(Ptr<IModel> model, Ptr<Animator> animator);
    float GetAnimTime(const std::string& name) const; // of a clip, in seconds; -1: there is none
    /// What events in clips call.
    void NewEvent(const ClipEvent& event);

    using Events = CommonBase::EventSet<std::string>;
    Shared<Events> Event = std::make_shared<Events>(); // goes on with the actor's next body
    Ref<IModel> model;
    Ref<Animator> animator;

    REFLECT_DERIVED(AnimEvent, Component, BeginStealth, EndStealth, Event, model, animator,
                    GetAnimTime, NewEvent)
};

/// What one owner hears of a model's animations; it ends with the owner or by `Release`.
///
///     aeAgent.Subscribe("-1", [self = Ref(this)] { self->End(); });
class AEAgent {
public:
    explicit AEAgent(Ptr<AnimEvent> animEvent);
    AEAgent(const AEAgent&) = delete;
    ~AEAgent() { Release(); }

    /// The handler takes a `const ClipEvent&` or nothing.
    template <class F>
    void Subscribe(const std::string& name, F handler)
    {
        if (auto present = events.lock())
            connections.push_back(present->Subscribe(name, std::move(handler)));
    }
    void Release();

private:
    std::weak_ptr<AnimEvent::Events> events;
    std::vector<CommonBase::IConnection> connections;
};

} // namespace TQ

DESCRIBED_ONCE(TQ::AnimEvent);
