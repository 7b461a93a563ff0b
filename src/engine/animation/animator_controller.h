#pragma once
#include "engine/animation/clip.h"

struct AnimatorParameter {
    enum class Kind : uint8_t { Int, Bool, Trigger }; // a trigger goes off when it was used
    std::string name;
    Kind kind = Kind::Int;
    int32_t value = 0; // at the start

    REFLECT(AnimatorParameter, name, kind, value)
};

struct AnimatorCondition {
    enum class Test : uint8_t { Equals, Differs, Greater, Less };
    std::string parameter;
    Test test = Test::Equals;
    int32_t value = 1;

    REFLECT(AnimatorCondition, parameter, test, value)
};

struct AnimatorTransition {
    std::string from; // empty: from any state but the target
    std::string to;
    std::vector<AnimatorCondition> conditions; // all must hold
    float exitTime = -1; // how much of the state must have passed, 1 being all; negative: nothing
    float duration = 0;  // seconds in which the old state fades out

    REFLECT(AnimatorTransition, from, to, conditions, exitTime, duration)
};

struct AnimatorState {
    std::string name;
    Ref<AnimationClip> clip;
    float speed = 1;

    REFLECT(AnimatorState, name, clip, speed)
};

/// Which clips an animator plays, and what leads from one to the next. The first state is the
/// entry.
class AnimatorController : public Asset {
public:
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorState> states;
    std::vector<AnimatorTransition> transitions; // the first whose conditions hold is taken

    std::vector<AnimationClip*> clips() const; // in the order of the states, each once
    /// Of the state or, without such a one, of the first that plays the clip of that name; -1:
    /// there is none.
    int32_t stateIndex(std::string_view name) const;

    /// Reads a ".controller" file. Throws BadContent.
    static std::unique_ptr<Asset> load(ByteView file, const std::string& path);

    REFLECT_DERIVED(AnimatorController, Asset, parameters, states, transitions)
};

DESCRIBED_ONCE(AnimatorController);
