/*
 * Holds two panels that stop a battle: the pause screen with the buffs in effect, and the offer to
 * revive. The pause screen fills a pool of icons at each showing and either goes on or leaves the
 * battle. The offer ends by payment, by its countdown or by being hidden, and all of these meet in
 * OnResult, where the first answer wins.
 */
#include "panels/battle/pause_panels.h"

#include "battle/actors/local_player.h"
#include "battle/actors/pet_object.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/skills/buff_mgr.h"
#include "modules/common/common_module.h"

namespace TQ::UI {

void BattlePausePanel::OnInit()
{
    HOTFIX(OnInit);
    buffPools.emplace(iconTemlator->object());
}

void BattlePausePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Buffs without a config, or whose config isn't meant to be shown, get no icon.
    auto list = [this](Ptr<IBuff> buff) {
        if (buff->config && buff->config->isShow)
            buffPools->Get<BuffEffectIcon>()->Set(buff->config);
    };
    if (auto& hero = LocalPlayer::instance) {
        hero->buffMgr->ForEach(list);
        // Of the pets just the first one is listed, and its slot may be null.
        if (!hero->petObjects.empty() && hero->petObjects[0])
            hero->petObjects[0]->buffMgr->ForEach(list);
    }
    PauseBattle();
}

void BattlePausePanel::OnHide()
{
    HOTFIX(OnHide);
    PanelOverBattle::OnHide();
    // Without this the icons of the last pause would stand beside those of the next.
    buffPools->FreeAll();
}

void BattlePausePanel::GoToContinue()
{
    HOTFIX(GoToContinue);
    Hide(true);
}

void BattlePausePanel::OnExit()
{
    HOTFIX(OnExit);
    if (!isVisible()) // a second tap while it closes would report the battle twice
        return;
    OnCloseBtnClick();
    if (auto battle = BattleMgr::instance->current)
        battle->Exit();
}

void RevivalPanel::ShowPanel(float limitTime, Shared<RevivalConfig> config,
                             std::function<void(bool)> action)
{
    HOTFIX_STATIC(ShowPanel, limitTime, config, action);
    showPanel("RevivalPanel", Data{limitTime, config, action});
}

void RevivalPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    if (!ReadArguments(args, data))
        return;
    PauseBattle();
    contentRoot->setActive(true);
    ShowCost();
    last_count->setText(Lang::To("剩余次数:{0}", data.config ? data.config->revivalCount : 0));
    time->setText("0");
    // A limit of 0 or less starts no countdown, and the offer then waits for the player.
    if (data.limitTime > 0)
        start(CountDown());
}

/// The first one that the player can pay, else the last.
void RevivalPanel::ShowCost()
{
    HOTFIX(ShowCost);
    auto costs = data.config ? data.config->costs : std::vector<Config::CostSO>();
    // The order of the costs is their priority: if the first is too dear and the second can be
    // paid, the second is shown.
    auto cost = std::ranges::find_if(costs, [](auto& c) { return CommonModule::Enough(c, false); });
    enoughRevival = cost != costs.end();
    setShown(commonCost, !costs.empty());
    if (!costs.empty())
        commonCost->SetData(enoughRevival ? *cost : costs.back(), true);
}

/// Somebody else stops the battle, too: nothing is decided while a lost line is sought.
static bool isHeldByOthers(const RevivalPanel& offer)
{
    // The offer's own pause is left out; counting it would keep the countdown from ever moving.
    return std::ranges::any_of(FightTime::pauses,
                               [&](auto& key) { return key != offer.panelType; });
}

// Shows whole seconds, rounded: 4.6 left reads 5. A frame during which another pause holds takes
// nothing off. Running out hides the panel, and OnHide turns that into a refusal.
static Routine lapse(Ref<RevivalPanel> offer, float left)
{
    while (left > 0) {
        offer->time->setText(filled("{0}", saturate<int32_t>(std::round(left))));
        co_await nextFrame;
        if (!isHeldByOthers(*offer))
            left -= Clock::deltaTime();
    }
    offer->Hide(true);
}

Routine RevivalPanel::CountDown()
{
    HOTFIX(CountDown);
    return lapse(this, data.limitTime);
}

void RevivalPanel::OnRevivalBtn()
{
    HOTFIX(OnRevivalBtn);
    if (!enoughRevival)
        return toast("货币不足");
    // The answer has to come before Hide: OnHide sends a refusal, which would otherwise use up the
    // callback first.
    OnResult(true);
    Hide(true);
}

void RevivalPanel::OnResult(bool isPaying)
{
    HOTFIX(OnResult, isPaying);
    answerOnce(data.action, isPaying);
}

void RevivalPanel::OnHide()
{
    HOTFIX(OnHide);
    PanelOverBattle::OnHide();
    enoughRevival = false;
    // After a payment the callback is already empty and this does nothing; in the other cases it
    // tells the battle that the player declined.
    OnResult(false);
}

bool RevivalPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::BattlePausePanel);
DESCRIBE(TQ::UI::RevivalPanel);
