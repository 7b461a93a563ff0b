/*
 * Passes clip events on to subscribers under the name in their string parameter, and looks up clip
 * lengths. An `AEAgent` holds the event set weakly and collects its connections, so `Release` can
 * end them together.
 */
#include "battle/models/anim_event.h"

#include "engine/animation/animator.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

void AnimEvent::Init(Ptr<IModel> model, Ptr<Animator> animator)
{
    HOTFIX(Init, model, animator);
    this->model = model;
    this->animator = animator;
}

float AnimEvent::GetAnimTime(const std::string& name) const
{
    HOTFIX(GetAnimTime, name);
    if (animator && animator->controller())
        for (auto clip : animator->controller()->clips())
            if (clip->name() == name)
                return clip->length;
    // Also the answer when there is no animator or controller.
    return -1;
}

void AnimEvent::NewEvent(const ClipEvent& event)
{
    HOTFIX(NewEvent, event);
    if (event.stringParameter.empty())
        return Log::Error("anim:{0} stringParameter is null!",
                          event.clip ? event.clip->name() : "");
    Event->fireEvent(event.stringParameter, event);
}

AEAgent::AEAgent(Ptr<AnimEvent> animEvent)
{
    // Without an `AnimEvent` the agent stays empty, and `Subscribe` does nothing.
    if (animEvent)
        events = animEvent->Event;
    HOTFIX_CTOR(animEvent);
}

void AEAgent::Release()
{
    HOTFIX(Release);
    // The list is emptied before the first disconnect, so a second `Release`, such as the
    // destructor's, finds nothing left.
    for (auto& connection : std::exchange(connections, {}))
        connection->disconnect();
}

} // namespace TQ
