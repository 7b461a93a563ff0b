/*
 * Runs movements over time as a step of the engine. The functions in namespace tween wrap a change
 * in a closure and add it to the current list as a State, which the list and the returned handles
 * share. In each pass the list advances the time of its running States, calls their closures with
 * the eased part from 0 to 1, and tells the end. Stopped ones are only marked, and leave the list
 * when a pass is over.
 */
#include "engine/animation/tween.h"

#include "engine/engine.h"
#include "engine/guard.h"
#include "engine/random.h"
#include "engine/scene/object.h"
#include "engine/time/clock.h"

#include <numbers>

// TweenList::add() fills the first four members by position, so their order must match its call.
struct Tween::State {
    /// The first call reads where it starts.
    std::function<void(float part, bool isFirst)> move;
    float duration;
    Ref<SceneObject> target;
    bool hasTarget = false;

    Ease ease = Ease::QuadOut;
    float delay = 0;
    bool repeats = false;
    std::function<void()> onStep, onEnd;

    float time = 0; // since it was started
    // stepAll() passes over a tween in the frame of its birth; add() puts -1 here for one that
    // goes on at once.
    int32_t bornIn = Clock::frameCount();
    bool isMoving = false;
    bool isRunning = true;
};

/// All that run, as a step of the engine: it goes with it.
struct TweenList {
    using Pointer = std::shared_ptr<Tween::State>;

    static TweenList& current();
    static Tween add(SceneObject* target, float duration,
                     std::function<void(float part, bool isFirst)> move);
    ~TweenList();

    void stepAll();
    static void step(Tween::State& tween, float seconds);
    static void moveTo(Tween::State& tween, float part);
    static void end(Tween::State& tween);

    std::vector<Pointer> all;
    static inline float left = 0; // of the frame, while the end of a tween is told
};

TweenList& TweenList::current()
{
    // The lambda given to the engine owns the list. Once that is dropped, this pointer expires and
    // the next call joins a new list.
    static std::weak_ptr<TweenList> present;
    if (auto list = present.lock())
        return *list;
    auto list = std::make_shared<TweenList>();
    present = list;
    Engine::current().join(Engine::Phase::Tweens, "tweens", [list] { list->stepAll(); });
    return *list;
}

TweenList::~TweenList()
{
    // Handles may outlive the list; this lets them answer that nothing runs.
    for (auto& tween : all)
        tween->isRunning = false;
}

Tween TweenList::add(SceneObject* target, float duration,
                     std::function<void(float part, bool isFirst)> move)
{
    auto tween = std::make_shared<Tween::State>(std::move(move), duration, target, target);
    // The time is set back by what the coming step adds: with 0.02 s left of a 0.05 s frame it
    // starts at -0.03 and stands at 0.02 after its step in this same pass. Without a duration it
    // waits for the next frame, or a tween that restarts itself from its end would keep the pass
    // going for ever.
    if (left > 0 && duration > 0) { // goes on in this frame
        tween->time = left - Clock::deltaTime();
        tween->bornIn = -1;
    }
    current().all.push_back(tween);
    return Tween(tween);
}

// Steps

/// The list may grow meanwhile.
void TweenList::stepAll()
{
    // The size is asked anew each time, so tweens added by callbacks are reached too. The copied
    // pointer keeps the state alive while such growth moves the elements.
    for (size_t i = 0; i < all.size(); ++i)
        if (Pointer tween = all[i]; tween->isRunning && tween->bornIn != Clock::frameCount())
            if (!guarded([&] { step(*tween, Clock::deltaTime()); }))
                tween->isRunning = false;
    std::erase_if(all, [](auto& tween) { return !tween->isRunning; });
}

void TweenList::step(Tween::State& tween, float seconds)
{
    if (tween.hasTarget && !tween.target) {
        tween.isRunning = false;
        return;
    }
    tween.time += seconds;
    float time = tween.time - tween.delay;
    if (time < 0)
        return;
    // After 5 s, a tween of 2 s is at 1 s, halfway through its third round. A repeating tween is
    // never over by itself.
    if (tween.repeats && tween.duration > 0)
        time = std::fmod(time, tween.duration);
    bool isOver = time >= tween.duration && !tween.repeats;
    moveTo(tween, isOver || tween.duration <= 0 ? 1 : time / tween.duration);
    // A callback may have killed the tween during the move; then its end isn't told.
    if (!isOver || !tween.isRunning)
        return;
    // What the tween didn't use of this frame, for add() to pass on to those that onEnd starts. It
    // must be 0 again afterwards, or tweens started elsewhere would skip ahead.
    left = std::min(time - std::max(tween.duration, 0.0f), seconds);
    end(tween);
    left = 0;
}

static float eased(Ease ease, float part)
{
    constexpr float quarter = std::numbers::pi_v<float> / 2;
    switch (ease) {
    case Ease::SineIn:
        return 1 - std::cos(part * quarter);
    case Ease::SineOut:
        return std::sin(part * quarter);
    // Fast at first: half the time gives 0.5 * 1.5 = 0.75 of the way.
    case Ease::QuadOut:
        return part * (2 - part);
    default:
        return part;
    }
}

void TweenList::moveTo(Tween::State& tween, float part)
{
    // The last part bypasses the curve, whose rounding may miss 1. The flag is true on the first
    // call alone, so a repeating tween keeps the start it read then.
    tween.move(part < 1 ? eased(tween.ease, part) : 1, !std::exchange(tween.isMoving, true));
    if (tween.onStep)
        tween.onStep();
}

void TweenList::end(Tween::State& tween)
{
    // Cleared before the call, so that a finish() from within onEnd does nothing.
    tween.isRunning = false;
    if (tween.onEnd)
        guarded(tween.onEnd);
}

// Handles

Tween& Tween::ease(Ease ease)
{
    // Copies of a handle share this state. The setters need a handle that has one, which a default
    // Tween doesn't.
    state_->ease = ease;
    return *this;
}

Tween& Tween::delay(float seconds)
{
    state_->delay = seconds;
    return *this;
}

Tween& Tween::repeat()
{
    state_->repeats = true;
    return *this;
}

Tween& Tween::onStep(std::function<void()> call)
{
    state_->onStep = std::move(call);
    return *this;
}

Tween& Tween::onEnd(std::function<void()> call)
{
    state_->onEnd = std::move(call);
    return *this;
}

bool Tween::isRunning() const
{
    return state_ && state_->isRunning && (!state_->hasTarget || state_->target);
}

void Tween::kill()
{
    if (state_)
        state_->isRunning = false;
}

void Tween::finish()
{
    if (!isRunning())
        return;
    auto state = state_; // the end may drop this handle
    // Before the first step this also reads the start, then goes straight to the end, whatever
    // delay is left.
    TweenList::moveTo(*state, 1);
    TweenList::end(*state);
}

// What is moved

namespace tween {

Tween value(std::function<float()> get, std::function<void(float)> set, float to, float duration)
{
    return TweenList::add(nullptr, duration,
                          [get = std::move(get), set = std::move(set), from = 0.0f,
                           to](float part, bool isFirst) mutable {
                              if (isFirst)
                                  from = get();
                              set(part < 1 ? from + (to - from) * part : to);
                          });
}

using Get = Vector3 (*)(SceneObject& object);
using Set = void (Transform::*)(const Vector3& value);

static Tween vector(SceneObject& object, Get get, Set set, const Vector3& to, float duration)
{
    // The closure holds a plain reference to the object; step() and finish() check the target
    // before they call it.
    return TweenList::add(
        &object, duration,
        [&object, get, set, from = Vector3(), to](float part, bool isFirst) mutable {
            if (isFirst)
                from = get(object);
            (object.*set)(part < 1 ? from + (to - from) * part : to);
        });
}

Tween localPosition(SceneObject& object, const Vector3& to, float duration)
{
    return vector(
        object, [](SceneObject& o) { return o.localPosition(); }, &Transform::setLocalPosition, to,
        duration);
}

Tween position(SceneObject& object, const Vector3& to, float duration)
{
    return vector(
        object, [](SceneObject& o) { return o.position(); }, &Transform::setPosition, to, duration);
}

Tween localScale(SceneObject& object, const Vector3& to, float duration)
{
    return vector(
        object, [](SceneObject& o) { return o.localScale(); }, &Transform::setLocalScale, to,
        duration);
}

/// Turns by each of these angles in its time, and back.
static Tween swing(SceneObject& object, float duration, std::vector<Vector3> angles)
{
    // One zero goes in front and two behind: 3 angles give 6 entries and 4 stretches of equal
    // time. At part 1 the place is 4, where angles[i + 1] needs the second zero.
    angles.insert(angles.begin(), Vector3());
    angles.resize(angles.size() + 2);
    auto move = [&object, angles = std::move(angles), from = Quaternion()](float part,
                                                                           bool isFirst) mutable {
        if (isFirst)
            from = object.localRotation();
        float place = part * float(angles.size() - 2);
        auto i = size_t(place);
        object.setLocalRotation(
            from * Quaternion::euler(lerp(angles[i], angles[i + 1], place - float(i))));
    };
    return TweenList::add(&object, duration, std::move(move)).ease(Ease::Linear);
}

Tween shakeRotation(SceneObject& object, float duration, const Vector3& strength, int32_t vibrato,
                    float randomness, bool fadeOut)
{
    std::vector<Vector3> angles;
    auto strayed = [&] { return std::cos(chance::between(-randomness, randomness) * degrees); };
    for (int32_t i = 0; i < vibrato; ++i) {
        // With 4 fading swings the powers are 1, -0.75, 0.5 and -0.25. A randomness of 0 makes
        // each cosine 1 and leaves the strength whole.
        float power = (fadeOut ? 1 - float(i) / float(vibrato) : 1) * (i % 2 ? -1.0f : 1.0f);
        angles.push_back(strength * Vector3(strayed(), strayed(), strayed()) * power);
    }
    return swing(object, duration, std::move(angles));
}

Tween punchRotation(SceneObject& object, const Vector3& strength, float duration, int32_t vibrato,
                    float elasticity)
{
    std::vector<Vector3> angles;
    // With 4 swings and an elasticity of 0.5 the factors are 1, -0.375, 0.5 and -0.125.
    for (int32_t i = 0; i < vibrato; ++i)
        angles.push_back(strength * (1 - float(i) / float(vibrato)) * (i % 2 ? -elasticity : 1.0f));
    return swing(object, duration, std::move(angles));
}

} // namespace tween
