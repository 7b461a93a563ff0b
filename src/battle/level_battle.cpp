/*
 * Holds what battles made of levels share: the start, the draw of rooms, the monsters' attributes
 * and rewards, and the test of how far the hero got. `OnInit` stores the server's seed before it
 * calls `BeginChapter`, so a subclass can already build its generator with `rewardRandom` there.
 * The rooms seen and the generators live in the battle's data.
 */
#include "battle/level_battle.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/actors/state_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_help.h"
#include "config/needs.h"
#include "config/records/combat/monster.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "net/messages/fight.h"

namespace TQ {

static int64_t anySeed()
{
    return chance::between(INT32_MIN, INT32_MAX);
}

void LevelBattleData::InitRandom(const CustomRandom2& rewards)
{
    HOTFIX(InitRandom, rewards);
    random = rewards;
    localRandom = CustomRandom2(anySeed());
}

LevelBattle::LevelBattle(Shared<LevelBattleData> data) : BattleBase(std::move(data)) {}

CustomRandom2 LevelBattle::rewardRandom() const
{
    // 0 stands for no seed from the server, and then a random one is drawn.
    return CustomRandom2(rewardRandomSeed ? rewardRandomSeed : anySeed());
}

static bool isAmong(const LevelBattle::Rooms& rooms, const std::string& room)
{
    return std::ranges::find(rooms, room) != rooms.end();
}

std::string LevelBattle::RandomLogic(const Rooms& rooms)
{
    HOTFIX(RandomLogic, rooms);
    auto& logics = data().logics;
    Rooms fresh;
    // With rooms a, b, c and a already seen, the draw is between b and c. Once all are seen it is
    // among all three again, and `RandLists` adds no duplicates.
    std::ranges::copy_if(rooms, std::back_inserter(fresh),
                         [&](auto& room) { return !isAmong(logics, room); });
    if (rooms.empty())
        return {};
    return RandLists(fresh.empty() ? rooms : fresh, logics);
}

std::string LevelBattle::RandLists(const Rooms& rooms, Rooms& logics)
{
    HOTFIX_STATIC(RandLists, rooms, logics);
    // Relies on `between` leaving out its upper bound: three rooms give 0, 1 or 2. The list must
    // not be empty, which `RandomLogic` checks before it calls.
    auto& chosen = rooms.at(size_t(chance::between(0, int32_t(rooms.size()))));
    if (!isAmong(logics, chosen))
        logics.push_back(chosen);
    return chosen;
}

void LevelBattle::Begin()
{
    HOTFIX(Begin);
}

/// Starts with the number of a chapter or level, or with the server's record of it.
bool LevelBattle::OnInit(const Any& start)
{
    HOTFIX(OnInit, start);
    // A plain number brings no seed, so `rewardRandomSeed` keeps its value.
    if (auto number = start.get<int32_t>()) {
        BeginChapter(*number);
        return true;
    }
    auto fight = start.as<NetProto::FightStartVo>();
    if (!fight)
        return false;
    auto player = needs::player();
    // The record lists several units; the seed is taken from the one of this player.
    for (auto& unit : fight->fightUnitVos)
        if (player && unit.playerId == player->longId)
            rewardRandomSeed = unit.rewardRandomSeed;
    auto& id = fight->moduleInfo; // of any width; what is no number throws, and that ends it
    BeginChapter(id.type().isNumber() ? id.number<int32_t>() : id.to<int32_t>());
    return true;
}

std::optional<RewardData> LevelBattle::OnMonsterReward(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterReward, monster);
    AttHelp::AddMP(my.get(), monster);
    auto& row = *monster->config;
    // Draws from `random` and not from `localRandom`: one extra or missing draw there would shift
    // the later rewards away from the server's.
    return RewardData{row.id, level().id, row.ComputeReward(data().random)};
}

void LevelBattle::OnMonsterInitAtt(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterInitAtt, monster);
    if (auto atts = level().baseAtts)
        InitBaseAtt(*monster, *atts);
    // Comes after the base attributes, because it copies the HP_MAX that they set.
    fillHp(*monster);
}

bool LevelBattle::isCleared() const
{
    // A room without batches has nobody to fight and counts as done even if its logic was not
    // marked complete.
    bool isDone = logic && (logic->isLogicComplete || logic->config.batchs.empty());
    return isDone && my && !my->isIn(StateType::Death);
}

int32_t LevelBattle::reached(int32_t level) const
{
    // Level 5 gives 5 when fought and cleared, else 4, and a room without batches also gives 4
    // unless its logic is complete. A failed level 1 gives 0. `isCleared` is asked first, as it
    // also makes sure that `logic` exists.
    return std::max(0, isCleared() && logic->isLogicComplete ? level : level - 1);
}

void InitBaseAtt(Monster& monster, const Config::AttributeMap& atts, float ratio)
{
    auto& factors = monster.config->factors;
    Config::AttributeMap base;
    for (auto& [name, value] : atts) {
        auto factor = factors.find(name);
        // A level value of 200 with a factor of 1.5 and a ratio of 2 gives 600; an attribute
        // without a factor counts as 1. Factors for attributes that the level lacks have no
        // effect.
        base[name] = (factor == factors.end() ? 1 : factor->second) * value * ratio;
    }
    monster.attSet->InitBaseAtt(std::move(base), false);
}

void fillHp(Monster& monster)
{
    auto& atts = *monster.attSet;
    // The maximum has to be settled first, since the current HP is copied from it.
    if (atts.HP_MAX <= 0)
        atts.InitAtt("HP_MAX", 1000, true);
    atts.InitAtt("CURRENT_HP", atts.HP_MAX, true);
}

} // namespace TQ
