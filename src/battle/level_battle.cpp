#include "battle/level_battle.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/actors/state_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_help.h"
#include "config/needs.h"
#include "config/records/combat/monster.h"
#include "engine/hotfix.h"
#include "engine/random.h"
#include "net/messages/fight.h"

namespace TQ {

static int64_t anySeed()
{
    return chance::between(INT32_MIN, INT32_MAX);
}

void LevelBattleData::InitRandom(int64_t rewardSeed)
{
    random = CustomRandom2(rewardSeed ? rewardSeed : anySeed());
    localRandom = CustomRandom2(anySeed());
}

std::string LevelBattleData::RandomLogic(const std::vector<std::string>& rooms)
{
    HOTFIX(RandomLogic, rooms);
    auto isNew = [this](auto& room) { return std::ranges::find(logics, room) == logics.end(); };
    std::vector<std::string> choice;
    std::ranges::copy_if(rooms, std::back_inserter(choice), isNew);
    if (choice.empty())
        choice = rooms;
    if (choice.empty())
        return {};
    auto& chosen = choice[size_t(chance::between(0, int32_t(choice.size())))];
    if (isNew(chosen))
        logics.push_back(chosen);
    return chosen;
}

LevelBattle::LevelBattle(std::shared_ptr<LevelBattleData> data) : BattleBase(std::move(data)) {}

/// Starts with the number of a chapter or level, or with the server's record of it.
bool LevelBattle::OnInit(const Any& start)
{
    HOTFIX(OnInit, start);
    if (auto* number = start.get<int32_t>()) {
        BeginChapter(*number);
        return true;
    }
    auto* fight = start.as<NetProto::FightStartVo>();
    if (!fight)
        return false;
    auto player = needs::player();
    for (auto& unit : fight->fightUnitVos)
        if (player && unit.playerId == player->longId)
            rewardRandomSeed = unit.rewardRandomSeed;
    BeginChapter(fight->moduleInfo.to<int32_t>());
    return true;
}

std::optional<RewardData> LevelBattle::OnMonsterReward(Monster* monster)
{
    HOTFIX(OnMonsterReward, monster);
    AttHelp::AddMP(my.get(), monster);
    auto& row = *monster->config;
    return RewardData{row.id, level().id, row.ComputeReward(data().random)};
}

void LevelBattle::OnMonsterInitAtt(Monster* monster)
{
    HOTFIX(OnMonsterInitAtt, monster);
    if (auto* atts = level().baseAtts)
        InitBaseAtt(*monster, *atts);
    fillHp(*monster);
}

int32_t LevelBattle::reached(int32_t level) const
{
    bool isCleared = my && !my->isIn(StateType::Death) && logic && logic->isLogicComplete;
    return std::max(0, isCleared ? level : level - 1);
}

void InitBaseAtt(Monster& monster, const Config::AttributeMap& atts, float ratio)
{
    auto& factors = monster.config->factors;
    Config::AttributeMap base;
    for (auto& [name, value] : atts) {
        auto factor = factors.find(name);
        base[name] = (factor == factors.end() ? 1 : factor->second) * value * ratio;
    }
    monster.attSet->InitBaseAtt(std::move(base), false);
}

void fillHp(Monster& monster)
{
    auto& atts = *monster.attSet;
    if (atts.HP_MAX <= 0)
        atts.InitAtt("HP_MAX", 1000, true);
    atts.InitAtt("CURRENT_HP", atts.HP_MAX, true);
}

} // namespace TQ
