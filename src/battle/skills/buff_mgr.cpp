/*
 * Holds an actor's buffs, starts those that act on the actor itself and passes kills and scene
 * starts on to them. AddBuff and AddDeBuff both end in Addbuff, which stores the buff before it
 * begins it. Attributes reach the owner in two ways: a lasting Att buff is added once on arrival,
 * while a timed buff has the whole sum rebuilt through UpdateBuffAtt whenever it goes on or off.
 * Buffs of property damage also shape the owner's projectiles and put debuffs on those hit, by way
 * of the target's own manager.
 */
#include "battle/skills/buff_mgr.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/actors/pet_object.h"
#include "battle/skills/att_help.h"
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

using Config::BuffEffectConfigLO;
using Config::BuffTarget;
using Config::BuffType;
using Config::PropertyDamageParam;

void BuffMgr::AddBuff(int32_t id, bool isInit)
{
    HOTFIX(AddBuff, id, isInit);
    auto config = BuffEffectConfigLO::Get(id);
    if (!config)
        return;
    // For an owner other than the hero the cast gives null, so a pet that is handed the buff below
    // keeps it itself and the recursion ends there.
    auto hero = config->isPet ? cast<LocalPlayer>(owner) : nullptr;
    if (!hero)
        return Addbuff(std::make_shared<Buff>(owner, config), isInit);
    // The hero's own list stays without the buff, so HasBuff on the hero does not find it.
    for (auto& pet : hero->petObjects)
        if (pet)
            pet->buffMgr->AddBuff(id, isInit);
}

void BuffMgr::Addbuff(Shared<IBuff> buff, bool isInit)
{
    HOTFIX(Addbuff, buff, isInit);
    // Stored before Begin, since a timed buff calls UpdateBuffAtt from there and would miss itself
    // in the sum.
    buffs.push_back(buff);
    // Also needed for buffs that stay off, hence ahead of the return below.
    UpdateAppentBuffFly(buff.get());
    if (buff->target != BuffTarget::Self)
        return; // stays off, for those whom the owner hits
    if (!isInit || !buff->is(BuffType::AttCure))
        buff->Begin();
    // Begin merely switches an Att buff on, so its attributes are added here; the timed kinds have
    // already had theirs summed up.
    if (auto att = buff->is(BuffType::Att) ? buff->Atts() : nullptr)
        owner->attSet->SetAdditionAtt(*att, !isInit);
}

void BuffMgr::AddDeBuff(int32_t id)
{
    HOTFIX(AddDeBuff, id);
    Ptr<IBuff> present = nullptr;
    if (HasBuff(id, present))
        return present->Begin();
    auto config = BuffEffectConfigLO::Get(id);
    if (!config)
        return;
    auto buff = std::make_shared<Buff>(owner, config);
    // The row may name those whom its owner hits, and Addbuff would then leave the buff off.
    buff->target = BuffTarget::Self;
    Addbuff(buff, false);
}

void BuffMgr::Clear()
{
    HOTFIX(Clear);
    // Ending comes first, so that effects close and timers stop before the list lets go of the
    // buffs.
    for (auto& buff : buffs)
        buff->End();
    buffs.clear();
}

Ptr<IBuff> BuffMgr::first(auto&& matches) const
{
    auto found = std::ranges::find_if(buffs, [&](auto& buff) { return matches(*buff); });
    return found == buffs.end() ? nullptr : found->get();
}

bool BuffMgr::HasBuff(int32_t id, Ptr<IBuff>& buff) const
{
    HOTFIX(HasBuff, id, buff);
    // Overwrites what the caller passed in, with null if nothing matches.
    buff = first([&](auto& buff) { return buff.buffid() == id; });
    return buff;
}

int32_t BuffMgr::BuffCount(int32_t id) const
{
    HOTFIX(BuffCount, id);
    return int32_t(std::ranges::count_if(buffs, [&](auto& buff) { return buff->buffid() == id; }));
}

bool BuffMgr::CheckBuffAvailable(BuffType type, Ptr<IBuff>& buff) const
{
    HOTFIX(CheckBuffAvailable, type, buff);
    // Only the first candidate counts: if it is between two windows while a second of its kind is
    // on, the answer is still false.
    buff = first([&](auto& buff) { return buff.is(type) && !buff.isUsedUp; });
    return buff && buff->available;
}

void BuffMgr::ForEach(const std::function<void(Ptr<IBuff>)>& action) const
{
    HOTFIX(ForEach, action);
    // An index survives the list growing, where an iterator would not, and the size is read anew,
    // so buffs added on the way get their turn too.
    for (size_t i = 0; i < buffs.size(); ++i) // the action may add some
        action(buffs[i].get());
}

void BuffMgr::SceneStartUpdate()
{
    HOTFIX(SceneStartUpdate);
    // Begin also revives a buff that was used up, and its duration starts afresh with each scene.
    ForEach([](Ptr<IBuff> buff) {
        if (buff->is(BuffType::SceneStartTime))
            buff->Begin();
    });
}

void BuffMgr::OnKillMonster(Ptr<Monster> monster)
{
    HOTFIX(OnKillMonster, monster);
    ForEach([&](Ptr<IBuff> buff) { buff->OnKillMonster(monster); });
}

void BuffMgr::UpdateBuffAtt()
{
    HOTFIX(UpdateBuffAtt);
    // Built from nothing each time, so a buff that went off leaves no remainder.
    Config::AttributeMap table;
    SetAtts(table);
    owner->attSet->ResetAdditionAtt(std::move(table));
}

void BuffMgr::SetAtts(Config::AttributeMap& table) const
{
    HOTFIX(SetAtts, table);
    // Being on is not enough: SceneStartUpdate begins its buffs without asking for their target.
    for (auto& buff : buffs)
        if (buff->available && buff->target == BuffTarget::Self)
            if (auto att = buff->Atts())
                AttHelp::Add(table, *att);
}

void BuffMgr::UpdateAppentBuffFly(Ptr<IBuff> buff)
{
    HOTFIX(UpdateAppentBuffFly, buff);
    auto param = buff->is(BuffType::PropertyDamage)
                     ? buff->config->GetBuffParam<PropertyDamageParam>()
                     : nullptr;
    if (!param || param->appendEffect <= 0)
        return;
    // The latest buff with an effect replaces the former one, whereas the impact mark stays once
    // it is set.
    appentBuffFlyId = param->appendEffect;
    if (param->damageType == Battle::PropertyDamageType::IMPACT)
        hasImpactAppend = true;
}

int32_t BuffMgr::GetExplodeBuff() const
{
    HOTFIX(GetExplodeBuff);
    double level = owner->attSet->BULLET_CATA;
    // Below 1 there is no leap, so 0.9 gives 0 and is not rounded up; 1.5 gives 2.
    return level >= 1 ? saturate<int32_t>(std::nearbyint(level)) : 0;
}

const std::vector<Ptr<IBuff>>& BuffMgr::GetPropertyDamageBuffs() const
{
    HOTFIX(GetPropertyDamageBuffs);
    // One list serves all calls, so a reference kept from an earlier call shows the new content.
    // Buffs that are off are listed as well.
    tempList.clear();
    for (auto& buff : buffs)
        if (buff->is(BuffType::PropertyDamage))
            tempList.push_back(buff.get());
    return tempList;
}

void BuffMgr::AttachPropertyBuff(Ptr<IObject> target) const
{
    HOTFIX(AttachPropertyBuff, target);
    for (auto buff : GetPropertyDamageBuffs()) {
        auto param = buff->config->GetBuffParam<PropertyDamageParam>();
        if (!param)
            return;
        // The debuff goes only with an effect on the projectile; a buffId alone leaves nothing on
        // the target.
        if (param->appendEffect > 0 && param->buffId > 0)
            target->buffMgr->AddDeBuff(param->buffId);
    }
}

} // namespace TQ
