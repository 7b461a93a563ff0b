/*
 * Draws a running battle from its events: experience and level, the boss's health, the hero's MP,
 * the waves and the currency. OnInit prepares what lasts as long as the panel. OnShow takes a
 * snapshot of the battle's panel data, which decides whether experience and bosses are followed at
 * all, and subscribes. After that the callbacks redraw single parts, and they read the amounts
 * afresh from the battle, the hero or the boss. OnHide resets what was drawn last, so that the
 * next battle starts from nothing.
 */
#include "panels/battle/battle_panel.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_set.h"
#include "foundation/values/counts.h"
#include "modules/skill/skill_module.h"

namespace TQ::UI {

// From this level on ShowLevel writes "Max" in place of the number: 10 is shown as 10, 11 as Max.
static constexpr int32_t highestLevel = 11;

// The filled part of a bar, from 0 to 1: 30 of 120 gives 0.25, 150 of 120 gives 1. A whole of 0 or
// less gives 0 without dividing.
static float shareOf(double part, double whole)
{
    return whole > 0 ? float(std::clamp(part / whole, 0.0, 1.0)) : 0;
}

void BattleCurrencyItem::Init()
{
    HOTFIX(Init);
    Event.Subscribe(EventID::OnSceneRewardChange, [self = Ref(this)] { self->UpdateCurrency(); });
    UpdateCurrency();
}

void BattleCurrencyItem::UpdateCurrency()
{
    HOTFIX(UpdateCurrency);
    cdTxt->setText(filled("{0}", GetAmount()));
}

// Adds up the CURRENCY rewards that carry this item's code, anew at each call, so there is no
// running total to keep in step. Without a battle it is 0.
int64_t BattleCurrencyItem::GetAmount() const
{
    HOTFIX(GetAmount);
    auto& battle = BattleMgr::instance->current;
    if (!battle)
        return 0;
    int64_t sum = 0;
    for (auto& earned : battle->GetShowRewards())
        for (auto& reward : earned.rewards)
            if (reward.type == NetProto::RewardType::CURRENCY && reward.code == currencyCode)
                increase(sum, reward.amount);
    return sum;
}

void BattlePanel::OnInit()
{
    HOTFIX(OnInit);
    joystick->Init();
    // The text set in the scene is the pattern for ShowLevel, so it has to be saved before the
    // first level overwrites it.
    sceneExpValueFormat = sceneExpValue->text();
    setShown(levelUpEffect, false);
    currencyItem->Init();
    buffTips->Init();
}

void BattlePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto battle = BattleMgr::instance->current;
    if (!battle || !LocalPlayer::instance)
        return Hide(false);
    // This connection hangs on the hero's own event set and not on Event, so OnHide cuts it
    // through mp_dis.
    mp_dis = LocalPlayer::instance->eventSet.SubscribeAtt(
        "CURRENT_MP", [self = Ref(this)] { self->UpdatePlayerMP(); });
    // Read before the bars are set up: SetProgressBarState and the two checks below go by it.
    panelData = battle->ShowBattlePanelData();
    SetProgressBarState();
    if (panelData.isShowSceneExp)
        FollowExperience();
    if (panelData.isShowBoss)
        FollowBosses();
    Event.Subscribe(EventID::OnMonsterBatchTimeUpdate,
                    [self = Ref(this)] { self->UpdateLimitTime(); });
    // Called after the subscriptions above, so that the panel hears the events it may raise.
    battle->OnGameStartReward({});
    InitSkill();
    UpdatePlayerMP();
    UpdateLimitTime();
    currencyItem->UpdateCurrency();
}

void BattlePanel::OnHide()
{
    HOTFIX(OnHide);
    // A level left over from this battle would hide a rise in the next one.
    lastlevel = lastexp = 0;
    expTweener.kill();
    setShown(levelUpEffect, false);
    curBoss = nullptr;
    if (auto connection = std::exchange(mp_dis, {}))
        connection->disconnect();
}

bool BattlePanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

void BattlePanel::OnPauseBtn()
{
    HOTFIX(OnPauseBtn);
    showPanel("BattlePausePanel");
}

// The level within the run

void BattlePanel::FollowExperience()
{
    HOTFIX(FollowExperience);
    Event.Subscribe(EventID::OnSceneExpChange, [self = Ref(this)] {
        self->OnUpdateSceneExp(BattleMgr::instance->current->ShowBattlePanelData().sceneExpValue);
    });
    Event.Subscribe(EventID::OnLevelUpInBattle,
                    [self = Ref(this)] { self->start(self->PlayLevelUp()); });
    // An experience of 0 equals the reset lastexp, and OnUpdateSceneExp then returns without
    // drawing. These two lines give that case its level and its empty bar.
    ShowLevel(1);
    sceneExp->setValue(0);
    OnUpdateSceneExp(panelData.sceneExpValue);
}

// Within a level the bar goes straight to the new share. On a rise it first fills up, drops to 0
// and then climbs to the share of the new level: from 80% of level 2 to 30% of level 3 it runs
// from 0.8 to 1, then from 0 to 0.3. A jump over several levels fills it just once.
void BattlePanel::OnUpdateSceneExp(int32_t exp)
{
    HOTFIX(OnUpdateSceneExp, exp);
    int32_t level = 0, left = 0;
    auto row = Config::DungeonLevelConfigLO::GetLevel(exp, level, left);
    bool hasRisen = std::exchange(lastlevel, level) < level;
    if (std::exchange(lastexp, exp) == exp)
        return;
    // The number changes on arrival, so the old level stays written while the bar fills to its
    // end. Without a row the target is 0.
    auto arrive = [self = Ref(this), level, target = shareOf(left, row ? row->needExp : 0)] {
        self->ShowLevel(level);
        self->ShowExpProgress(target);
    };
    if (!hasRisen)
        return arrive();
    ShowExpProgress(1).onEnd([bar = sceneExp, arrive] {
        bar->setValue(0);
        arrive();
    });
}

// The time grows with the distance: with a duration of 1, going from 0.25 to 0.75 takes half a
// second, and going down takes none. The running tween is killed first, as two would pull at the
// same bar.
Tween& BattlePanel::ShowExpProgress(float target)
{
    HOTFIX(ShowExpProgress, target);
    expTweener.kill();
    return expTweener = tween::value([bar = sceneExp] { return bar->value(); },
                                     [bar = sceneExp](float value) { bar->setValue(value); },
                                     target, std::max(target - sceneExp->value(), 0.0f) * duration);
}

void BattlePanel::ShowLevel(int32_t level)
{
    HOTFIX(ShowLevel, level);
    sceneExpValue->setText(level < highestLevel ? filled(sceneExpValueFormat, level)
                                                : filled(sceneExpValueFormat, "Max"));
}

// The effect is taken by value, so the coroutine holds its own Ref across the wait.
static Routine flash(Ref<SceneObject> effect)
{
    setShown(effect, true);
    co_await seconds(1.2f);
    setShown(effect, false);
}

Routine BattlePanel::PlayLevelUp()
{
    HOTFIX(PlayLevelUp);
    return flash(levelUpEffect);
}

// The boss

/// The room may have told of its boss before the panel was there.
void BattlePanel::FollowBosses()
{
    HOTFIX(FollowBosses);
    Event.Subscribe(EventID::OnSceneBoss,
                    [self = Ref(this)](const Ref<Monster>& boss) { self->OnSecenBoss(boss); });
    ShowBossHP(1, "");
    OnSecenBoss(BattleMgr::instance->current->boss);
}

// Null hands the place back to what SetProgressBarState picks, which is the experience if the
// battle shows both.
void BattlePanel::OnSecenBoss(Ref<Monster> boss)
{
    HOTFIX(OnSecenBoss, boss);
    curBoss = boss;
    if (!boss)
        return SetProgressBarState();
    // The callback draws curBoss, whichever boss raised the event, so curBoss has to be set before
    // UpdateBossHP runs.
    boss->eventSet.SubscribeAtt("CURRENT_HP", [self = Ref(this)] { self->UpdateBossHP(); });
    progressState->CurrentState(Boss);
    UpdateBossHP();
}

void BattlePanel::UpdateBossHP()
{
    HOTFIX(UpdateBossHP);
    if (!curBoss)
        return;
    double hp = curBoss->attSet->CURRENT_HP;
    ShowBossHP(shareOf(hp, curBoss->attSet->HP_MAX), filled("{0}", wholeHp(hp)));
    // The empty bar is drawn before the boss is let go; later events find curBoss null and return.
    if (hp <= 0)
        OnSecenBoss(nullptr);
}

// The icon rides on the end of the filled part. Its way is the bar's width less 25, centred on 0:
// a width of 225 gives a way of 200, so a share of 0.75 puts it at x = 50 and a share of 0 at
// -100.
void BattlePanel::ShowBossHP(float share, const std::string& text)
{
    HOTFIX(ShowBossHP, share, text);
    bossBloodBar->setValue(share);
    bossTxt->setText(text);
    float way = bossBloodBar->object().rect()->size().x - 25;
    bloodIcon->rect()->setAnchoredPosition({way * share - way / 2, 15});
}

void BattlePanel::SetProgressBarState()
{
    HOTFIX(SetProgressBarState);
    progressState->SetState(panelData.isShowSceneExp ? Experience
                            : panelData.isShowBoss   ? Boss
                                                     : Neither);
}

// The hero and the room

void BattlePanel::UpdatePlayerMP()
{
    HOTFIX(UpdatePlayerMP);
    if (auto& hero = LocalPlayer::instance) {
        double mp = hero->attSet->CURRENT_MP, most = hero->attSet->MP_MAX;
        playerMpBar->setValue(shareOf(mp, most));
        playerMpTxt->setText(filled("{0}/{1}", saturate<int32_t>(mp), saturate<int32_t>(most)));
    }
    leftSkll->UpdateMPState();
    rightSkill->UpdateMPState();
}

// CurBatch counts from 0 and the text from 1: at 1 of 5 waves it reads 2/5. The line is hidden if
// there is a single wave and during the last one. A negative RemainTime leaves out the countdown.
void BattlePanel::UpdateLimitTime()
{
    HOTFIX(UpdateLimitTime);
    auto logic = BattleMgr::instance->logic();
    auto batches = int32_t(logic ? logic->config.batchs.size() : 0);
    // Without a logic batches is 0, so the first test fails and logic isn't touched.
    bool isShown = batches >= 2 && logic->CurBatch < batches - 1;
    limitTimeRoot->setActive(isShown);
    if (!isShown)
        return;
    auto text = filled("{0} {1}/{2}", Lang::To("波次"), logic->CurBatch + 1, batches);
    if (logic->RemainTime >= 0)
        text += Lang::To("   {0}:{1}", Lang::To("倒计时"), saturate<int32_t>(logic->RemainTime));
    limitTimeTxt->setText(text);
}

void BattlePanel::InitSkill()
{
    HOTFIX(InitSkill);
    using enum NetProto::SkillWearPosition;
    // Both sides start from -1, so a side without a worn skill doesn't keep the one from an
    // earlier showing.
    leftSkll->Init(-1);
    rightSkill->Init(-1);
    for (auto& [skill, position] : SkillModule::instance->skillInfoVo->wearSkillMap)
        (position == LEFT ? leftSkll : rightSkill)->Init(skill);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::BattleCurrencyItem);
DESCRIBE(TQ::UI::BattlePanel);
