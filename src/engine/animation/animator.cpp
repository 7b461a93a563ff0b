/*
 * Runs state machines that play clips. An advance takes a transition if one fits, moves the time
 * on, shows the pose and then calls the passed events on the object's components. Enabled
 * animators stand in one shared list that a single engine job goes through. Pose, parameter values
 * and entry state are set up together in rebind(), so play(), setParameter() and advance() bind
 * first when there is no pose yet. While a fade lasts, the state left behind goes on moving beside
 * the new one.
 */
#include "engine/animation/animator.h"

#include "engine/animation/pose.h"
#include "engine/engine.h"
#include "engine/guard.h"
#include "engine/time/clock.h"

// All that go on by themselves

static std::vector<Animator*>& running()
{
    static std::vector<Animator*> all;
    return all;
}

static void advanceAll()
{
    // Event handlers may enable or disable animators and so change running() during the loop,
    // hence the copy. One switched off earlier in the same round is skipped, a newly enabled one
    // waits for the next.
    std::vector<Ref<Animator>> present(running().begin(), running().end());
    for (auto& animator : present)
        if (animator && animator->isActiveAndEnabled())
            animator->advance(animator->unscaledTime ? Clock::unscaledDeltaTime()
                                                     : Clock::deltaTime());
}

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::onEnabled()
{
    if (running().empty())
        Engine::current().join(Engine::Phase::Animators, "animators", advanceAll);
    running().push_back(this);
    if (std::exchange(wasInactive_, false))
        rebind();
}

void Animator::onDisabled()
{
    std::erase(running(), this);
    if (running().empty())
        Engine::current().leave("animators");
    // Tells a switched-off object from a switched-off component: after the former onEnabled()
    // rebinds, after the latter play goes on where it stood.
    wasInactive_ = !object().activeInHierarchy();
}

void Animator::onFieldChanged(std::string_view name)
{
    if (name.empty() || name == "controller")
        setController(controller_.get());
}

// What is played

void Animator::setController(AnimatorController* controller)
{
    // A new pose takes its defaults from the objects as they stand, so the old one must put them
    // back first, or a half-faded value would become the default.
    if (pose_)
        pose_->restore();
    pose_ = nullptr;
    controller_ = controller;
    rebind();
}

void Animator::rebind()
{
    now_ = before_ = {};
    fadeLeft_ = 0;
    values_.clear();
    if (!controller_)
        return;
    for (auto& parameter : controller_->parameters)
        values_.push_back(parameter.value);
    if (pose_)
        pose_->restore();
    else
        pose_ = std::make_unique<AnimationPose>(object(), *controller_);
    now_.state = controller_->states.empty() ? -1 : 0;
}

void Animator::start(int32_t state, float fadeTime)
{
    before_ = now_;
    now_ = {state};
    fadeTime_ = fadeLeft_ = fadeTime;
}

void Animator::play(std::string_view name)
{
    if (!controller_)
        return;
    // Without this the next advance() would bind and throw the started state away.
    if (!pose_)
        rebind();
    int32_t state = controller_->stateIndex(name);
    if (state < 0)
        return console::warning("{0} has no state {1} to play", controller_->name(), name);
    start(state, 0);
}

void Animator::crossFade(std::string_view name, float part)
{
    // Has to be taken before play() replaces now_. A part of 0.25 of a 2 second clip fades for 0.5
    // seconds; without a clip the length is 0 and the change is a cut.
    float length = lengthOf(now_);
    play(name);
    if (controller_ && controller_->stateIndex(name) >= 0)
        fadeTime_ = fadeLeft_ = std::max(part, 0.0f) * length;
}

Ptr<const AnimatorState> Animator::stateOf(const Playing& playing) const
{
    if (!controller_ || playing.state < 0 || playing.state >= int32_t(controller_->states.size()))
        return nullptr;
    return &controller_->states[playing.state];
}

float Animator::lengthOf(const Playing& playing) const
{
    auto state = stateOf(playing);
    return state && state->clip ? state->clip->length : 0;
}

Animator::State Animator::state() const
{
    auto playing = stateOf(now_);
    if (!playing)
        return {};
    // A 2 second clip at state speed 0.5 gives a length of 4; at speed 0 the clip's own length
    // stands. A state without length counts as finished.
    float length = lengthOf(now_), rate = std::abs(playing->speed);
    return {playing->name, playing->clip && playing->clip->loops, rate > 0 ? length / rate : length,
            length > 0 ? float(now_.time / length) : 1};
}

// Parameters and transitions

void Animator::setParameter(std::string_view name, int32_t value)
{
    // Binding later would overwrite the value with the one of the start.
    if (controller_ && !pose_)
        rebind();
    for (size_t i = 0; i < values_.size() && controller_; ++i)
        if (controller_->parameters[i].name == name)
            values_[i] = value;
}

int32_t Animator::getInteger(std::string_view name) const
{
    for (size_t i = 0; i < values_.size() && controller_; ++i)
        if (controller_->parameters[i].name == name)
            return values_[i];
    return 0;
}

bool Animator::mayTake(const AnimatorTransition& transition) const
{
    // Needs a valid current state, which takeTransition() checks. Without `from` the target is
    // excluded, or it could be restarted at each advance.
    auto state = stateOf(now_);
    bool fits =
        transition.from.empty() ? state->name != transition.to : state->name == transition.from;
    if (!fits || (transition.exitTime >= 0 && this->state().normalizedTime < transition.exitTime))
        return false;
    return std::ranges::all_of(transition.conditions, [&](auto& condition) {
        int32_t value = getInteger(condition.parameter);
        switch (condition.test) {
        case AnimatorCondition::Test::Equals:
            return value == condition.value;
        case AnimatorCondition::Test::Differs:
            return value != condition.value;
        case AnimatorCondition::Test::Greater:
            return value > condition.value;
        case AnimatorCondition::Test::Less:
            return value < condition.value;
        }
        return false;
    });
}

void Animator::useTriggers(const AnimatorTransition& transition)
{
    // Clears what the taken transition asked for, so that one setTrigger() doesn't lead to a
    // second transition. Other triggers stay set and can still serve later.
    for (size_t i = 0; i < values_.size(); ++i)
        for (auto& condition : transition.conditions)
            if (controller_->parameters[i].kind == AnimatorParameter::Kind::Trigger &&
                controller_->parameters[i].name == condition.parameter)
                values_[i] = 0;
}

bool Animator::takeTransition()
{
    if (!stateOf(now_))
        return false;
    for (auto& transition : controller_->transitions) {
        // Without an existing target the triggers stay set and later transitions get their turn.
        int32_t next = mayTake(transition) ? controller_->stateIndex(transition.to) : -1;
        if (next < 0)
            continue;
        useTriggers(transition);
        start(next, transition.duration);
        return true;
    }
    return false;
}

// Time

void Animator::advance(float seconds)
{
    if (!controller_)
        return;
    if (!pose_)
        rebind();
    // Parameters set since the last advance act before time moves. Handlers run after showPose(),
    // so they find the objects at the new moment.
    takeTransition();
    auto events = move(seconds * speed);
    showPose();
    // A state that an event has ended must give way at once, or it could not begin anew.
    if (fire(events) && takeTransition())
        showPose();
}

/// Answers the events that were passed.
std::vector<ClipEvent> Animator::move(float seconds)
{
    auto state = stateOf(now_);
    if (!state)
        return {};
    fadeLeft_ = std::max(fadeLeft_ - seconds, 0.0f);
    if (auto fading = stateOf(before_); fading && fadeLeft_ > 0)
        before_.time += seconds * fading->speed;
    if (!state->clip)
        return {};
    AnimationClip& clip = *state->clip;
    double from = now_.time, to = from + seconds * state->speed, length = clip.length;
    if (!clip.loops) {
        to = std::clamp(to, 0.0, length);
        if (length - to < 1e-5) // many small steps add up to nearly the end
            to = length;
    }
    now_.time = to;
    bool fresh = std::exchange(now_.fresh, false);

    std::vector<std::pair<double, ClipEvent>> due;
    // Each round of a loop raises the events again. With length 2, a step from 1.5 to 4.5 covers
    // rounds 0 to 2; an event at 0.5 falls on 0.5, 2.5 and 4.5, of which the last two are due. The
    // limit of 100 further rounds bounds the work of a huge step.
    double first = clip.loops && length > 0 ? std::floor(from / length) : 0;
    double last = clip.loops && length > 0 ? std::min(std::floor(to / length), first + 100) : 0;
    for (double round = first; round <= last; ++round)
        for (auto& event : clip.events) {
            // The start is excluded and the end included, so an event on the border of two steps
            // comes once. One placed behind the clip's end is drawn to the end.
            double time = round * length + std::min<double>(event.time, length);
            if ((time > from && time <= to) || (fresh && time == from)) {
                due.emplace_back(time, event);
                due.back().second.clip = &clip;
            }
        }
    std::ranges::stable_sort(due, {}, [](auto& one) { return one.first; });
    std::vector<ClipEvent> events;
    for (auto& one : due)
        events.push_back(std::move(one.second));
    return events;
}

void Animator::showPose()
{
    auto momentOf = [this](const Playing& playing) -> ClipMoment {
        auto state = stateOf(playing);
        if (!state || !state->clip)
            return {};
        double length = state->clip->length, time = playing.time;
        if (state->clip->loops && length > 0)
            time -= std::floor(time / length) * length;
        return {state->clip.get(), float(std::clamp(time, 0.0, length))};
    };
    // With 0.2 of 0.5 seconds left the new state weighs 0.6.
    float weight = fadeTime_ > 0 && fadeLeft_ > 0 ? 1 - fadeLeft_ / fadeTime_ : 1;
    pose_->show(momentOf(now_), momentOf(before_), weight);
}

/// Handlers that switch the animator or its object off drop the rest; then it answers false.
bool Animator::fire(const std::vector<ClipEvent>& events)
{
    // What was off from the beginning doesn't count as switched off, so a disabled animator can
    // still raise events.
    bool active = object().activeInHierarchy(), enabled = isEnabled(); // or advanced by hand
    auto isOver = [&] {
        return (active && !object().activeInHierarchy()) || (enabled && !isEnabled());
    };
    for (auto& event : events) {
        // Asked between events, not between components: the others still get the event during
        // which one switched the animator off.
        if (isOver())
            return false;
        auto components = object().components();
        for (auto component : components) {
            auto method = component->type().method(event.operation);
            if (!method)
                continue;
            guarded([&] {
                Any argument = event;
                void* self = castObject(component, typeOf<Component>(), *method->owner);
                method->call(self, std::span(&argument, method->parameters.empty() ? 0 : 1));
            });
        }
    }
    return !isOver();
}

DESCRIBE(Animator);
DESCRIBE(Ref<Animator>);
