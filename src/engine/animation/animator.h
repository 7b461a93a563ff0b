#pragma once
#include "engine/animation/animator_controller.h"
#include "engine/scene/object.h"

class AnimationPose;

/// Plays the clips of a controller on its object and those below it.
///
/// While it is enabled it goes on by itself, once a frame. Disabled it stands still with its pose
/// and parameters, and can be advanced by hand:
///
///     animator.setEnabled(false);
///     animator.rebind();
///     animator.play("open");
///     animator.advance(0);              // shows the first moment
///     animator.advance(animator.state().length); // and the last
class Animator : public Component {
public:
    /// What is playing.
    struct State {
        std::string name;
        bool loops = false;
        float length = 0;         // seconds at the present speed; known after an advance
        float normalizedTime = 0; // 1 is the end; goes on growing in a loop
    };

    Animator();
    ~Animator() override;

    Ptr<AnimatorController> controller() const { return controller_.get(); }
    /// Begins anew with it.
    void setController(AnimatorController* controller);

    // Silent without such a parameter:
    void setInteger(std::string_view name, int32_t value) { setParameter(name, value); }
    void setBool(std::string_view name, bool value) { setParameter(name, value); }
    void setTrigger(std::string_view name) { setParameter(name, 1); }
    void resetTrigger(std::string_view name) { setParameter(name, 0); }
    int32_t getInteger(std::string_view name) const;
    bool getBool(std::string_view name) const { return getInteger(name) != 0; }

    float speed = 1;
    bool unscaledTime = false;

    /// The default pose, the entry state and the parameters of the start.
    void rebind();
    /// From its start; nothing moves before the next advance.
    void play(std::string_view state);
    /// Fades over within a part of the present state's length.
    void crossFade(std::string_view state, float part);
    void advance(float seconds);
    State state() const;

    void onEnabled() override;
    void onDisabled() override;
    void onFieldChanged(std::string_view name) override;

private:
    struct Playing {
        int32_t state = -1;
        double time = 0;   // of the clip, without wrapping
        bool fresh = true; // an event at time 0 is still to come
    };
    void setParameter(std::string_view name, int32_t value);
    Ptr<const AnimatorState> stateOf(const Playing& playing) const;
    float lengthOf(const Playing& playing) const;
    void start(int32_t state, float fadeTime);
    bool takeTransition();
    bool mayTake(const AnimatorTransition& transition) const;
    void useTriggers(const AnimatorTransition& transition);
    std::vector<ClipEvent> move(float seconds);
    void showPose();
    bool fire(const std::vector<ClipEvent>& events);

    Ref<AnimatorController> controller_;
    std::vector<int32_t> values_; // of the parameters
    Playing now_, before_;        // the latter while it fades out
    float fadeTime_ = 0, fadeLeft_ = 0;
    std::unique_ptr<AnimationPose> pose_;
    bool wasInactive_ = false;

public:
    REFLECT_DERIVED(Animator, Component, controller_, speed, unscaledTime, rebind, play, setTrigger)
};

DESCRIBED_ONCE(Animator);
DESCRIBED_ONCE(Ref<Animator>);
