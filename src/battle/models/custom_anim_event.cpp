/*
 * Adds callbacks to animation clips at run time. `AddEvent` puts an event with this component and
 * a number into the clip and files the callback under that number, by which `OnAnimEvent` finds it
 * again. `Init` has to come first, since it fills the map in which clips are looked up. Several
 * components can share a clip, so the owner stored in an event decides whose it is.
 */
#include "battle/models/custom_anim_event.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

void CustomAnimEvent::Init(Ptr<Animator> animator)
{
    HOTFIX(Init, animator);
    clips.clear();
    // Of clips with the same name, `emplace` keeps the first.
    if (animator && animator->controller())
        for (auto clip : animator->controller()->clips())
            clips.emplace(clip->name(), clip);
}

int32_t CustomAnimEvent::AddEvent(const std::string& clip, float time, std::function<void()> action)
{
    HOTFIX(AddEvent, clip, time, action);
    auto found = clips.find(clip);
    if (found == clips.end() || !found->second) {
        Log::Error("AddEvent clip:{0} not find!", clip);
        return 0;
    }
    ClipEvent event;
    event.time = time;
    // Counts up before use, so numbers begin at 1 and 0 stays free to mean failure.
    event.intParameter = ++eventid;
    event.objectParameter = this;
    event.operation = "OnAnimEvent";
    found->second->events.push_back(std::move(event));
    events[eventid] = {std::move(action), found->second};
    return eventid;
}

bool CustomAnimEvent::RemoveEvent(int32_t id)
{
    HOTFIX(RemoveEvent, id);
    auto found = events.find(id);
    if (found == events.end())
        return false;
    if (auto clip = found->second.clip.get()) {
        // Matches the owner as well as the number, because each component counts from 1. Blanked
        // events have neither object nor operation, which is what `CheckAE` removes.
        for (auto& event : clip->events)
            if (event.objectParameter == this && event.intParameter == id)
                event = {};
        CheckAE(clip);
    }
    return true;
}

void CustomAnimEvent::CheckAE(Ptr<AnimationClip> clip)
{
    HOTFIX_STATIC(CheckAE, clip);
    // Both must be missing: an event that names an operation but no object stays in the clip.
    std::erase_if(clip->events, [](auto& event) {
        return !event.objectParameter && event.operation.empty();
    });
}

void CustomAnimEvent::OnAnimEvent(const ClipEvent& event)
{
    HOTFIX(OnAnimEvent, event);
    if (event.objectParameter != this) // of another one that plays the same clip
        return;
    auto found = events.find(event.intParameter);
    if (found == events.end())
        return Log::Error("OnAnimEvent: {0} not find!", event.intParameter);
    // Calls a copy, so the function outlives a callback that destroys this component.
    if (auto action = found->second.action)
        action();
}

void CustomAnimEvent::onDestroyed()
{
    HOTFIX(onDestroyed);
    for (auto& [name, clip] : clips) {
        if (!clip)
            continue;
        for (auto& event : clip->events) // references to a component that ends are none already
            if (event.operation == "OnAnimEvent" &&
                (!event.objectParameter || event.objectParameter == this))
                event = {};
        CheckAE(clip.get());
    }
}

} // namespace TQ
