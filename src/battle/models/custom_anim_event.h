#pragma once
#include "engine/animation/animator.h"

namespace TQ {

/// Adds moments to the clips of an animator at run time, each with a callback of its own. Beside
/// the animator; they go away with it.
///
///     auto& moments = animator.object().getOrAdd<CustomAnimEvent>();
///     moments.Init(&animator);
///     moments.AddEvent("fire", 0.4f, [self = Ref(this)] { self->shoot(); });
class CustomAnimEvent : public Component {
public:
    void Init(Ptr<Animator> animator);
    /// Answers its number; 0: there is no such clip.
    int32_t AddEvent(const std::string& clip, float time, std::function<void()> action);
    bool RemoveEvent(int32_t id);
    /// Drops the clip's moments that call nobody.
    static void CheckAE(Ptr<AnimationClip> clip);
    /// What the added events call.
    void OnAnimEvent(const ClipEvent& event);
    void onDestroyed() override;

private:
    struct Data {
        std::function<void()> action;
        Ref<AnimationClip> clip;
    };

    std::unordered_map<std::string, Ref<AnimationClip>> clips;
    std::unordered_map<int32_t, Data> events;
    int32_t eventid = 0; // the last one

    REFLECT_DERIVED(CustomAnimEvent, Component, OnAnimEvent)
};

} // namespace TQ
