/*
 * Holds the actor's model paused under an effect until the time given on entry is over, then
 * enters Idle.
 */
#include "battle/actors/frozen.h"

#include "battle/actors/object_base.h"
#include "battle/models/model_base.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void Frozen::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    Data data;
    // The parameter may be a whole Data or just a number of seconds; with none, the defaults of
    // Data hold.
    if (auto given = fit<Data>(p))
        data = *given;
    else if (!p.isNone())
        data.time = p.number<float>();
    totalTime = data.time;
    effect.Open(*this, data.resName);
    owner().model->SetPause("Frozen", true);
}

void Frozen::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (effect.object)
        effect.object->setRotation({});
    if (enterTime() >= totalTime)
        mgr->Enter(StateType::Idle);
}

void Frozen::OnLeave()
{
    HOTFIX(OnLeave);
    // Must name the same key as OnEnter, which set the pause.
    owner().model->SetPause("Frozen", false);
    effect.Close();
}

} // namespace TQ
