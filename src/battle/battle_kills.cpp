/*
 * Turns a kill into rewards. OnRewardMonster tells the hero's buffs, asks OnMonsterReward what the
 * monster gives, books that in the battle data and starts a routine that drops the pieces. Booking
 * happens at once, while the dropping is spread over time and stops when the battle or its room
 * goes, which leaves the booked rewards untouched.
 */
#include "app/app.h"
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_base.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/buff_mgr.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "net/packet.h"

/// What a kill gives, and what bursts out of the monster.
namespace TQ {

using NetProto::Reward;
using NetProto::RewardType;

BattleBase::Rewards BattleBase::DealRewardGold(const Rewards& rewards) const
{
    HOTFIX(DealRewardGold, rewards);
    Reward coin;
    coin.type = RewardType::CURRENCY;
    coin.amount = 1;
    // Single coins go in front of the real rewards: a draw of 3 and two rewards make five pieces.
    // The coins are only dropped, since AddReward gets the list without them.
    Rewards all(size_t(chance::between(1, 5)), coin);
    all.insert(all.end(), rewards.begin(), rewards.end());
    return all;
}

static void drop(SceneLogic& room, const Reward& reward, Vector2 center)
{
    switch (reward.type) {
    case RewardType::CURRENCY:
        return room.CreateGolds(reward.amount, center);
    case RewardType::ITEM:
    case RewardType::EQUIP:
        return room.CreateItem(reward.code, center);
    case RewardType::EMPTY:
        // For EMPTY the code picks the kind of drop; a code other than 0 and 1 is logged and drops
        // nothing.
        if (reward.code == 0)
            return room.CreateGreenLeaf(reward.amount, center, reward);
        if (reward.code == 1)
            return room.CreateBuffEffect(reward.amount, center);
        return Log::Error("reward EMPTY code:{0} is error!", reward.code);
    case RewardType::PET:
        return room.CreatePet(reward.code, center);
    case RewardType::BARRACK_CARD:
        return room.CreateBarrackCard(reward.code, center);
    default:
        Log::Error("reward type:{0} data:{1} is error!", reward.type,
                   Network::Packet::ToString(reward));
    }
}

void BattleBase::OnGreateReward(const Reward& reward, Vector2 center)
{
    // Does nothing by itself; dropAll calls it just before each piece appears, so a hot fix can
    // step in there.
    HOTFIX(OnGreateReward, reward, center);
}

/// One after the other.
Routine BattleBase::dropAll(Ref<BattleBase> battle, Rewards rewards, Vector2 center)
{
    Ref room = battle->logic.get();
    for (auto& reward : rewards) {
        // Ten pieces take at least 0.33 seconds. Battle and room can go during each wait, so both
        // are tested after it, before anything is touched.
        co_await seconds(0.033f);
        if (!battle || !room)
            co_return;
        battle->OnGreateReward(reward, center);
        drop(*room, reward, center);
    }
}

Routine BattleBase::GreateReward(const RewardData& rd, Vector2 center)
{
    HOTFIX(GreateReward, rd, center);
    // The routine takes its list by value, so it does not need rd once this returns.
    return dropAll(this, DealRewardGold(rd.rewards), center);
}

void BattleBase::OnRewardMonster(Ptr<Monster> monster)
{
    HOTFIX(OnRewardMonster, monster);
    // The calls below can end the battle; battleData is used only after this Ref has been tested.
    Ref self(this);
    if (my)
        my->buffMgr->OnKillMonster(monster);
    auto rd = OnMonsterReward(monster);
    if (!rd || !self) // a kind may end it at any time
        return;
    // An empty reward is not booked, but coins still burst out of the monster.
    if (!rd->rewards.empty())
        battleData->AddReward(*rd);
    App::my->main.start(GreateReward(*rd, monster->position()));
}

} // namespace TQ
