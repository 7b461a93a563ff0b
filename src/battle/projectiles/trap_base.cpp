/*
 * Holds what the traps share: it gathers the box colliders, lets the derived trap move, tests the
 * hero's footprint and passes a hit to OnTrapDamage. Derived traps switch the test through
 * isCheckNow.
 */
#include "battle/projectiles/trap_base.h"

#include "battle/actors/local_player.h"
#include "battle/fight_time.h"
#include "battle/skills/att_help.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void TrapBase::onCreated()
{
    HOTFIX(onCreated);
    for (auto box : object().allInChildren<BoxCollider>())
        boxColliders.emplace_back(box);
    OnInit();
}

float TrapBase::DamageRate() const
{
    HOTFIX(DamageRate);
    return damageRate;
}

TQ::TrapType TrapBase::TrapType() const
{
    HOTFIX(TrapType);
    return trapType;
}

Rect TrapBase::ToRect(const Bounds& bounds)
{
    HOTFIX_STATIC(ToRect, bounds);
    return {bounds.center.x, bounds.center.y, bounds.size.x, bounds.size.y};
}

void TrapBase::UpdateLogic(float delta, const Rect& localRect)
{
    HOTFIX(UpdateLogic, delta, localRect);
    // This runs before the test of isCheckNow, because a trap that is off must still move on to
    // turn itself on again, as StabTrap does.
    OnUpdate(delta);
    if (!isCheckNow || FightTime::time - lastDamageTime < spaceTime)
        return;
    auto isHit = [&](auto& box) { return box && ToRect(box->bounds()).overlaps(localRect); };
    if (std::ranges::none_of(boxColliders, isHit))
        return;
    OnTrapDamage(LocalPlayer::instance.get());
    // Only a hit restarts the wait: after one at 1.0 with a spaceTime of 0.2, the next can come at
    // 1.2.
    lastDamageTime = FightTime::time;
}

void TrapBase::OnTrapDamage(Ptr<ObjectBase> obj)
{
    HOTFIX(OnTrapDamage, obj);
    AttHelp::OnTrapDamage(this);
}

} // namespace TQ
