/*
 * Gives the rewards of a cleared room and the choices before the first one. OnSceneLogicEnd starts
 * a chain of four steps, box, experience, angel and demon, and each step must call its onend
 * exactly once, or the portal stays shut. Three of them place a treasure and go on when it is
 * opened and dealt with. Choices of skills pass through Choose, whose queue in offers shows one at
 * a time, while the angel and the demon open panels of their own. The chosen buffs end up in
 * AddBuff.
 */
#include "battle/actors/local_player.h"
#include "battle/chapter_battle.h"
#include "battle/needs.h"
#include "battle/panel_data.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain2d.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_help.h"
#include "config/lang.h"
#include "config/needs.h"
#include "config/records/combat/buff.h"
#include "config/records/combat/monster.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/values/counts.h"
#include "net/packet.h"
#include "ui/panels/ui_system.h"

/// What a chapter gives between its rooms, and before the first one.
namespace TQ {

using Config::BuffEffectConfigLO;
using Config::DungeonDemon;
using Config::MonsterConfigLO;
using Config::MonsterRewardConfigLO;
using NetProto::Reward;
using UI::ShowState;

static constexpr int32_t box_monster_id = 9; // every treasure looks like it
static constexpr float box_offset = 1;       // below the portal

static bool isSkill(const Reward& reward)
{
    // A skill travels as a reward of type EMPTY with code 1, and its content is the buff's id as
    // text.
    return reward.type == NetProto::RewardType::EMPTY && reward.code == 1;
}

/// None for a reward that is no skill.
static Ptr<const BuffEffectConfigLO> buffOf(const Reward& reward)
{
    auto id = isSkill(reward) ? parseNumber<int32_t>(reward.content) : std::nullopt;
    return id ? BuffEffectConfigLO::Get(*id) : nullptr;
}

static void addBuff(BuffEffectConfigLO::List& list, Ptr<const BuffEffectConfigLO> buff)
{
    if (buff)
        list.push_back(buff);
}

void ChapterBattle::OnSceneLogicEnd()
{
    HOTFIX(OnSceneLogicEnd);
    isRewardEnd = false;
    // The portal opens in this callback, after the last step. The player's choices take time, so
    // the terrain is looked up then and may be gone.
    OnSceneReward(0, [self = Ref(this)] {
        if (auto terrain = TerrainLoad::currentTerran.get())
            terrain->SetLogicEnd(self->data->mapConfig);
        self->isWaitTeleport = true;
        AttHelp::AddTempWiDiBuff(self->my.get());
    });
}

/// One after the other, from that step on. None comes after the battle's end.
void ChapterBattle::OnSceneReward(size_t step, Action onend)
{
    HOTFIX(OnSceneReward, step, onend);
    if (isEnded)
        return;
    static constexpr std::array steps{&ChapterBattle::OnBoxReward,
                                      &ChapterBattle::OnSceneLevelReward,
                                      &ChapterBattle::OnAngleReward, &ChapterBattle::OnDamonReward};
    // Step 0 is the box and step 3 the demon; step 4 equals the size, so the rewards are over and
    // onend runs. Before that, each step gets an action that calls this method with the next
    // number.
    isRewardEnd = step == steps.size();
    if (isRewardEnd)
        return onend();
    (this->*steps[step])([self = Ref(this), step, onend] { self->OnSceneReward(step + 1, onend); });
}

// Treasures

/// Where none can be placed the room goes on without it.
void ChapterBattle::PlaceTreasure(Action onOpen, const Action& onend)
{
    HOTFIX(PlaceTreasure, onOpen, onend);
    auto terrain = TerrainLoad::currentTerran.get();
    if (!terrain || !terrain->portal)
        return onend();
    Vector3 portal = terrain->portal->position();
    // The callback comes when the treasure is opened, maybe much later, so it looks again whether
    // the battle has ended.
    logic->CreateTreasure(box_monster_id, {portal.x, portal.y - box_offset},
                          [self = Ref(this), onOpen](auto) {
                              if (!self->isEnded)
                                  onOpen();
                          });
    // Without a row for this monster the room does not wait for an opening.
    if (!MonsterConfigLO::Has(box_monster_id))
        onend();
}

void ChapterBattle::LeaveTreasure(const Action& onend)
{
    HOTFIX(LeaveTreasure, onend);
    // The old treasure is cleared before onend, because the next step may place its own on the
    // same spot.
    logic->ClearTreasure();
    onend();
}

void ChapterBattle::OnBoxReward(Action onend)
{
    HOTFIX(OnBoxReward, onend);
    auto& map = *data->mapConfig;
    auto box = map.depotType > 0 ? MonsterConfigLO::TryGetValue(map.depotType) : nullptr;
    if (!box)
        return onend();
    // The box draws from data->random, whose state is saved, while the angel and the demon draw
    // from localRandom and leave that sequence alone.
    RewardData rd{box->id, map.id, box->ComputeReward(data->random)};
    // The rewards count from now on, not from the opening, so they are kept even where no treasure
    // can be placed. An empty box still appears.
    if (!rd.rewards.empty())
        data->AddReward(rd);
    PlaceTreasure([self = Ref(this), rd, onend] { self->OpenBox(rd.rewards, 0, onend); }, onend);
}

/// What leaves no choice. It comes behind the offers, or it would cover their window.
static void tell(const std::vector<Reward>& rewards)
{
    for (auto& reward : rewards)
        if (auto name = needs::rewardName({reward.type, reward.code, reward.amount});
            name && !isSkill(reward))
            needs::toast(Lang::To("{0}x{1}", *name, reward.amount));
}

/// Offers the skills one after the other, from that reward on.
void ChapterBattle::OpenBox(std::vector<Reward> rewards, size_t next, Action onend)
{
    HOTFIX(OpenBox, rewards, next, onend);
    // With the rewards item, skill, skill the search stops at 1 and offers that skill; its answer
    // calls this again from 2, and then from 3, the end, where the other rewards are told and the
    // box is left.
    while (next < rewards.size() && !isSkill(rewards[next]))
        ++next;
    // Null means either that no skill is left or that the skill has no buff; the test of next
    // below tells them apart, and only the second is logged.
    auto buff = next < rewards.size() ? buffOf(rewards[next]) : nullptr;
    if (buff)
        return Choose({buff}, ShowState::BoxReward, 0, [self = Ref(this), rewards, next, onend] {
            self->OpenBox(rewards, next + 1, onend);
        });
    auto& map = *data->mapConfig;
    if (next < rewards.size())
        Log::Error("关卡:{0} 宝箱:{1} 奖励技能未配置:{1}", map.id, map.depotType,
                   rewards[next].content);
    tell(rewards);
    LeaveTreasure(onend);
}

void ChapterBattle::OnAngleReward(Action onend)
{
    HOTFIX(OnAngleReward, onend);
    if (!data->mapConfig->welfare)
        return onend();
    auto open = [self = Ref(this), onend] {
        auto& map = *self->data->mapConfig;
        auto drawn = MonsterRewardConfigLO::Reward(self->data->localRandom, map.welfare->depotType);
        BuffEffectConfigLO::List buffs;
        // The map's fixed buff comes first and does not depend on the draw. If the draw gives no
        // skill, the panel still offers this one.
        addBuff(buffs, BuffEffectConfigLO::Get(map.welfare->id));
        if (drawn && isSkill(*drawn))
            addBuff(buffs, buffOf(*drawn));
        else
            Log::Error("关卡:{0} 福利奖励，抽到非技能奖励!", map.id, map.welfare->depotType);
        if (buffs.empty())
            return self->LeaveTreasure(onend);
        // The angel's panel answers with one buff, and only then does the treasure go and the next
        // step begin.
        needs::OnBuff choose = [self, onend](auto chosen) {
            self->AddBuff(chosen);
            self->LeaveTreasure(onend);
        };
        UI::UISystem::instance->ShowPanel("AngelBuffPanel", AnyArray{buffs, choose});
    };
    PlaceTreasure(open, onend);
}

void ChapterBattle::OnDamonReward(Action onend)
{
    HOTFIX(OnDamonReward, onend);
    auto& demon = data->mapConfig->demon;
    // The probability is one in so many: 4 gives a bargain in a quarter of the draws, 1 in each.
    // The tests before the draw keep zero out of the division and use up no random number when no
    // demon can come.
    if (!demon || demonCount >= demon->count || demon->probability <= 0 ||
        data->localRandom.nextUInt() % uint32_t(demon->probability) != 0)
        return onend();
    auto open = [self = Ref(this), onend] {
        auto drawn = MonsterRewardConfigLO::Reward(self->data->localRandom, DungeonDemon::group);
        if (!drawn || !isSkill(*drawn)) {
            Log::Error("恶魔技能奖励库抽取非技能奖励！group:{0} reward:{1}", DungeonDemon::group,
                       Network::Packet::ToString(drawn ? Any(*drawn) : Any()));
            return self->LeaveTreasure(onend);
        }
        BuffEffectConfigLO::List buffs;
        addBuff(buffs, BuffEffectConfigLO::Get(DungeonDemon::buffid));
        addBuff(buffs, buffOf(*drawn));
        // The bargain counts once it is offered, so a refused one also uses up the map's limit.
        ++self->demonCount;
        std::function<void(bool)> answer = [self, buffs, onend](bool isTaken) {
            // The bargain is taken whole: both buffs or none.
            if (isTaken)
                for (auto buff : buffs)
                    self->AddBuff(buff);
            self->LeaveTreasure(onend);
        };
        UI::UISystem::instance->ShowPanel("DemonBuffPanel", AnyArray{buffs, answer});
    };
    PlaceTreasure(open, onend);
}

// Experience

void ChapterBattle::OnSceneLevelReward(Action onend)
{
    HOTFIX(OnSceneLevelReward, onend);
    // The level is not stored but worked out from the experience total, so it is asked before and
    // after the gain.
    auto levelNow = [this] {
        int32_t level = 0, left = 0;
        Config::DungeonLevelConfigLO::GetLevel(data->sceneExpValue, level, left);
        return level;
    };
    int32_t before = levelNow();
    increase(data->sceneExpValue, AttHelp::AddExp(*my->attSet, data->mapConfig->sceneExp));
    EventSet::Global().fireEvent(EventID::OnSceneExpChange);
    // One offer follows however many levels were gained: from 3 to 5 brings a single choice.
    if (levelNow() <= before)
        return onend();
    EventSet::Global().fireEvent(EventID::OnLevelUpInBattle);
    Choose(BuffEffectConfigLO::GetSceneUpgrade(data->mapConfig->chapter, data->localRandom),
           ShowState::UpgradeReward, 1.2f, onend);
}

// Buffs that the player chooses

/// Only on the first map.
void ChapterBattle::OnGameStartReward(Action onend)
{
    HOTFIX(OnGameStartReward, onend);
    // A battle that goes on from a save is on a later map, so these choices are not given twice.
    bool isFirst = data->mapConfig && data->mapConfig->level == 0 && my;
    GetGameStartReward(isFirst ? AttHelp::GetStartSkillCount(*my->attSet) : 0, 0.5f, onend);
}

void ChapterBattle::GetGameStartReward(int32_t count, float delay, Action onend)
{
    HOTFIX(GetGameStartReward, count, delay, onend);
    // With a count of 3 the first offer comes after 0.5 and the other two after 0.2 each. Every
    // list is drawn when the offer before it has been answered, not in advance.
    if (count > 0)
        return Choose(
            BuffEffectConfigLO::GetSceneUpgrade(data->mapConfig->chapter, data->localRandom),
            ShowState::GameStartReward, delay,
            [self = Ref(this), count, onend] { self->GetGameStartReward(count - 1, 0.2f, onend); });
    // Here onend may be null. Choose calls its action unchecked, but from here it gets the wrapper
    // above, which is never null.
    if (onend)
        onend();
}

/// An offer waits until the one before it is answered.
void ChapterBattle::Choose(BuffEffectConfigLO::List buffs, ShowState state, float delay,
                           Action onend)
{
    HOTFIX(Choose, buffs, state, delay, onend);
    if (buffs.empty())
        return onend();
    auto choose = [self = Ref(this), onend](auto chosen) {
        self->AddBuff(chosen);
        // onend runs while the answered offer is still in the queue. If it calls Choose, the new
        // offer is second and is not shown at once; after pop_front it is the first and is shown
        // below. Popping earlier would show it twice.
        onend();
        self->offers.pop_front();
        if (!self->offers.empty() && !self->isEnded)
            self->offers.front()();
    };
    offers.push_back(
        [=] { needs::offerBuffs(state, buffs, choose, delay, state != ShowState::BoxReward); });
    // An offer shows itself only if the queue was empty; otherwise the answer to the one before it
    // does so.
    if (offers.size() == 1)
        offers.front()();
}

void ChapterBattle::AddBuff(Ptr<const BuffEffectConfigLO> buff)
{
    HOTFIX(AddBuff, buff);
    if (buff && my)
        my->AddBuff(buff, true, false);
}

} // namespace TQ
