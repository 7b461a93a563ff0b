/*
 * Draws random buffs by weight for the start of a battle and gives them to the hero when the fight
 * begins. Both panels share one path: OnShow and the OnReRandomSkill event lead to a refresh,
 * where Draw fills randomBuffs and pauses the battle, and OnBtnBeginFight hands the buffs over and
 * hides the panel. The adventure panel adds a return to the first level, the crusade panel a
 * countdown that begins the fight by itself.
 */
#include "panels/battle/random_skill_panels.h"

#include "app/app.h"
#include "battle/actors/local_player.h"
#include "battle/adventure_battle.h"
#include "battle/battle_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/buff_mgr.h"
#include "config/records/combat/crusade.h"
#include "engine/random.h"
#include "foundation/values/counts.h"
#include "modules/adventure/adventure_module.h"
#include "modules/common/common_module.h"
#include "modules/crusade/crusade_module.h"

namespace TQ::UI {

using Config::BuffEffectConfigLO;

static constexpr int32_t crusadeBuffs = 15;
static constexpr int32_t crusadeWait = 60; // seconds

void RandomSkillPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnReRandomSkill, [self = Ref(this)] { self->Refresh({}); });
    Refresh(args);
}

bool RandomSkillPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

/// The buffs of a table that gives each a weight.
template <class Table>
static BuffRows buffsOf()
{
    // Ids without a buff record are left out, so the pool holds no null.
    BuffRows pool;
    for (auto& [id, row] : Table::GetAll())
        if (auto buff = BuffEffectConfigLO::Get(id))
            pool.push_back(buff);
    return pool;
}

template <class Table>
static int32_t weightIn(BuffRow buff)
{
    // The row is used unchecked, so the buff must come from this same table, as those of
    // buffsOf<Table> do.
    return Table::Get(buff->id)->baseWeights;
}

void RandomSkillPanel::Draw(BuffRows pool, int32_t count,
                            const std::function<int32_t(BuffRow)>& weight)
{
    HOTFIX(Draw, pool, count, weight);
    // Each draw gets a fresh seed, so drawing again from the same pool can give other buffs.
    CustomRandom2 random(chance::between(0, INT32_MAX));
    randomBuffs = BuffEffectConfigLO::RandomSkill(pool, count, weight, random);
    PauseBattle();
}

void RandomSkillPanel::OnBtnBeginFight()
{
    HOTFIX(OnBtnBeginFight);
    // The exchange empties the list before the buffs are added, so a second call, say from the
    // countdown after a click, adds none twice. Without a hero the list stays as it is.
    if (auto hero = LocalPlayer::instance)
        for (auto buff : std::exchange(randomBuffs, {}))
            hero->buffMgr->AddBuff(buff->id, false);
    Hide(false);
}

/// Null in other battles.
static Ptr<AdventureBattle> adventure()
{
    return cast<AdventureBattle>(BattleMgr::instance->current.get());
}

void AdventureRandomSkillPanel::ShowPanel()
{
    HOTFIX_STATIC(ShowPanel);
    showPanel("AdventureRandomSkillPanel");
}

void AdventureRandomSkillPanel::OnInit()
{
    HOTFIX(OnInit);
    skillList->Init();
    onClick(randomBtn, this, &AdventureRandomSkillPanel::OnBtnRandom);
    onClick(reStartBtn, this, &AdventureRandomSkillPanel::OnBtnReStart);
    onClick(startBtn, this, &RandomSkillPanel::OnBtnBeginFight);
}

void AdventureRandomSkillPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto& module = *AdventureModule::instance;
    auto passed = adventure() ? adventure()->data->mapConfig : nullptr;
    // The level after the one in the battle's data: id 7 gives 8. Without an adventure or a map
    // record it is 1, and then the restart button is hidden, as there is nothing to go back to.
    int32_t level = passed ? plus(passed->id, 1) : 1;
    randomCost->SetData(module.GetRandSkillCost(), true);
    setShown(reStartBtn, level > 1);
    historicalRecordTxt->setText(Lang::To("历史最高记录：{0}", module.GetHistoricalRecord()));
    startLevelTxt->setText(Lang::To("本次开始层数：{0}", level));
    using Table = Config::AdventureSkillLO;
    Draw(buffsOf<Table>(), module.GetSkillRandomCount(), weightIn<Table>);
    skillList->SetDatas(randomBuffs);
}

void AdventureRandomSkillPanel::OnBtnRandom()
{
    HOTFIX(OnBtnRandom);
    // This only sends the request. The new buffs are drawn when OnReRandomSkill refreshes the
    // panel.
    if (CommonModule::Enough(AdventureModule::instance->GetRandSkillCost(), true))
        AdventureModule::instance->SendRandomSkillByCost();
}

void AdventureRandomSkillPanel::OnBtnReStart()
{
    HOTFIX(OnBtnReStart);
    AdventureModule::instance->SendResetChallengeLv([self = Ref(this)] {
        // Looked up when the answer arrives, not when the button is pressed, because the battle
        // may have ended or changed in between.
        auto battle = adventure();
        if (!battle)
            return;
        // The old level's scene logic is released before the first chapter begins.
        battle->logic->Release();
        battle->BeginChapter(1);
        if (self->isVisible())
            self->Refresh({});
    });
}

void CrusadeRandomSkillPanel::OnInit()
{
    HOTFIX(OnInit);
    buffPools.emplace(iconTemlator->object());
}

void CrusadeRandomSkillPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // The base subscribes and makes the first draw; the countdown starts after it. The text shows
    // 60 at once and the timer takes off one each second.
    RandomSkillPanel::OnShow(args);
    SetFinishTime(crusadeWait);
    Timer.Register(1.0f, Timer.forever,
                   [self = Ref(this)] { self->SetFinishTime(self->finishTime - 1); });
}

void CrusadeRandomSkillPanel::SetFinishTime(int32_t left)
{
    HOTFIX(SetFinishTime, left);
    // The timer goes on after zero and the value is held there. If a reply is awaited at that
    // moment, each later second tries again, and the fight begins at the first tick with no reply
    // pending.
    finishTime = std::max(left, 0);
    txtCountDownStart->setText(Lang::To("{0}秒后自动开始挑战", finishTime));
    bool mayDrawAnew = App::my->netMgr.IsAwaitingReply(); // the player has paid for it
    if (left < 1 && !mayDrawAnew)
        OnBtnBeginFight();
}

void CrusadeRandomSkillPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    comCost->SetData(CrusadeModule::instance->GetRandomSkillCost());
    using Table = Config::CrusadeSkillLO;
    Draw(buffsOf<Table>(), crusadeBuffs, weightIn<Table>);
    // The icons of the last draw go back to the pool first, or the new ones would be added to
    // them.
    buffPools->FreeAll();
    for (auto buff : randomBuffs)
        buffPools->Get<BuffEffectIcon>()->Set(buff);
}

void CrusadeRandomSkillPanel::OnBtnRandom()
{
    HOTFIX(OnBtnRandom);
    CrusadeModule::instance->SendReRandomSkill();
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::AdventureRandomSkillPanel);
DESCRIBE(TQ::UI::CrusadeRandomSkillPanel);
