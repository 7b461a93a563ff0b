/*
 * Brings the target of an element into one of its states, at once or step by step. Set() picks the
 * state's data and writes them or, if agent, state and root are all smooth, lets approach() read
 * what the target shows now and register a step for each frame. What is read and written for a
 * kind lies in read_ and write_.
 */
#include "ui/state/element_agent.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/log/log.h"
#include "ui/state/state_root.h"

namespace TQ::UI::State {
namespace {

float between(float from, float to, float progress)
{
    return from + (to - from) * progress;
}

Vector4 between(const Vector4& from, const Vector4& to, float progress)
{
    return {between(from.x, to.x, progress), between(from.y, to.y, progress),
            between(from.z, to.z, progress), between(from.w, to.w, progress)};
}

Color32 between(Color32 from, Color32 to, float progress)
{
    auto mix = [progress](uint8_t a, uint8_t b) {
        // The cast cuts off the fraction: halfway from 0 to 255 is 127.
        return uint8_t(between(float(a), float(b), progress));
    };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

/// What of the values can be approached.
struct SmoothData {
    explicit SmoothData(const ElementStateData& values)
        : vector3(values.vector3), vector4(values.vector4), color32(values.color32)
    {
    }
    Vector3 vector3;
    Vector4 vector4;
    Color32 color32;
};

ElementStateData between(const SmoothData& from, const SmoothData& to, float progress)
{
    // The other members keep their defaults, so a smooth kind can build on these three only.
    ElementStateData values;
    values.vector3 = lerp(from.vector3, to.vector3, progress);
    values.vector4 = between(from.vector4, to.vector4, progress);
    values.color32 = between(from.color32, to.color32, progress);
    return values;
}

} // namespace

void ElementStateData::AddFrameUpdate(std::function<bool()> step)
{
    HOTFIX(AddFrameUpdate, step);
    // The step before is told to stop, or both would go on writing.
    if (auto running = frameupdate.frame.lock())
        running->bCannel = true;
    frameupdate.frame = XTools::TimerMgrObj::Instance()->AddUpdate(std::move(step));
}

void ElementAgent::Init(const Element& element, ElementStateData& stateData) const
{
    HOTFIX(Init, element, stateData);
    read_(element, stateData);
}

void ElementAgent::Set(const StateRoot& root, Element& element, int32_t index) const
{
    HOTFIX(Set, root, element, index);
    // The cast turns a negative index into a huge one, which is refused as well.
    if (size_t(index) >= element.stateData.size())
        return;
    auto& end = element.stateData[size_t(index)];
    bool canApproach = isSmooth && XTools::TimerMgrObj::IsHas();
    bool approaches = canApproach && end.isSmooth && root.isSmooth;
    // The empty step takes the place of one that is running and ends at its first call.
    if (canApproach && !approaches) // or a way to another state would lead on from here
        for (auto& state : element.stateData)
            if (state.isSmooth)
                state.AddFrameUpdate([] { return false; });
    bool hasTarget = approaches ? approach(element, end) : write_(element, end);
    if (!hasTarget && isSmooth && element.target)
        Log::Error("element:{0} index:{1} target = null!", element.type(), index);
}

/// From whatever the target shows now.
bool ElementAgent::approach(const Element& element, ElementStateData& end) const
{
    HOTFIX(approach, element, end);
    ElementStateData start;
    if (!read_(element, start))
        return false;
    Element driven{element.type_, element.target, {}, {}}; // the root may go before its target
    // Start and end are copied, since the step outlives this call.
    end.AddFrameUpdate([this, driven, from = SmoothData(start), to = SmoothData(end),
                        duration = end.smoothTime, passed = 0.0f]() mutable {
        passed += Clock::deltaTime();
        // A duration of 0 gives 1 at once and is never divided by.
        float progress = passed >= duration ? 1 : passed / duration;
        // Ends after the write at progress 1, or earlier when a write fails.
        return write_(driven, between(from, to, progress)) && progress < 1;
    });
    return true;
}

} // namespace TQ::UI::State
