/*
 * Entering sets the animation integer StateID to 0, whatever parameter comes with it.
 */
#include "battle/actors/idle.h"

#include "battle/actors/object_base.h"
#include "battle/models/model_base.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void Idle::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    owner().model->SetAnimInteger("StateID", 0);
}

} // namespace TQ
