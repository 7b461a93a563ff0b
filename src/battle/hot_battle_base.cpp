/*
 * Lets a script class play the part of a battle: each hook calls the method of the same name on
 * the object in `refType`. That object is made by type name in the constructor and gets this
 * battle as its argument. `OnInit` and `OnMonsterReward` also use what comes back; the other hooks
 * ignore it.
 */
#include "battle/hot_battle_base.h"

#include "battle/actors/monster.h"
#include "battle/single_logic_battle.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

// Runs while the constructor still initialises its members: the `BattleBase` part is complete, but
// `refType` is not. A hook called from the script's own constructor would therefore reach a
// `refType` that does not exist yet.
static qel::RefType make(const std::string& type, Ptr<BattleBase> battle)
{
    Any parent = Ref(battle);
    return qel::RefType(type, &parent);
}

/// Every battle notes its progress somewhere: without data of its own, in some that is never saved.
HotBattleBase::HotBattleBase(const std::string& typeName, Shared<BattleDataBase> bd)
    : BattleBase(bd ? bd : std::make_shared<SingleBattleData>()), refType(make(typeName, this))
{
    HOTFIX_CTOR(typeName, bd);
}

bool HotBattleBase::OnInit(const Any& start)
{
    HOTFIX(OnInit, start);
    // Nothing but an answer equal to true counts as a start.
    return refType.InvokeMethod("OnInit", start) == Any(true);
}

void HotBattleBase::OnTerrainLoadEnd()
{
    HOTFIX(OnTerrainLoadEnd);
    refType.InvokeMethod("OnTerrainLoadEnd");
}

void HotBattleBase::OnSceneLogicEnd()
{
    HOTFIX(OnSceneLogicEnd);
    refType.InvokeMethod("OnSceneLogicEnd");
}

void HotBattleBase::OnNextLogic()
{
    HOTFIX(OnNextLogic);
    refType.InvokeMethod("OnNextLogic");
}

void HotBattleBase::OnGameStartReward(Action onend)
{
    HOTFIX(OnGameStartReward, onend);
    // `onend` is handed on and not called here, so it is up to the script to call it.
    refType.InvokeMethod("OnGameStartReward", onend);
}

void HotBattleBase::OnPause(bool value)
{
    HOTFIX(OnPause, value);
    refType.InvokeMethod("OnPause", value);
}

void HotBattleBase::OnMonsterInitAtt(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterInitAtt, monster);
    refType.InvokeMethod("OnMonsterInitAtt", Ref(monster));
}

std::optional<RewardData> HotBattleBase::OnMonsterReward(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterReward, monster);
    Any given = refType.InvokeMethod("OnMonsterReward", Ref(monster));
    RewardData reward;
    // The answer is converted into `reward`; one that does not fit, such as none at all, means
    // that the monster gives nothing.
    return adapt(typeOf<RewardData>(), &reward, given) ? std::optional(reward) : std::nullopt;
}

void HotBattleBase::OnShowEndPanel()
{
    HOTFIX(OnShowEndPanel);
    refType.InvokeMethod("OnShowEndPanel");
}

void HotBattleBase::OnEndBattle()
{
    HOTFIX(OnEndBattle);
    refType.InvokeMethod("OnEndBattle");
}

void HotBattleBase::OnRelease()
{
    HOTFIX(OnRelease);
    refType.InvokeMethod("OnRelease");
}

} // namespace TQ
