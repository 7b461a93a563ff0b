/*
 * Shows how a battle ended and ends it once the result is hidden. Each result panel reads its
 * arguments in OnShow, passes their callback to EndWhenHidden and then fills its widgets; the
 * shared OnHide runs that callback, whichever way the panel was closed. The banner of a cleared
 * level works apart from this: it first asks the server for another player's name and opens with
 * the answer, unless a later Show or Hide has made the question stale.
 */
#include "panels/battle/result_panels.h"

#include "config/records/growth/item.h"
#include "engine/reflection/adapt.h"
#include "modules/adventure/adventure_module.h"
#include "modules/charge/first_charge_module.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/player/player_module.h"
#include "panels/widgets/rewards.h"
#include "ui/widgets/empty_graphic.h"

namespace TQ::UI {

void ResultPanel::EndWhenHidden(std::function<void()> endBattle)
{
    HOTFIX(EndWhenHidden, endBattle);
    onend = std::move(endBattle);
    PauseBattle();
    // Who still fights has not read it: these taps neither close it nor reach what lies below.
    setClickSpaceClose(false);
    object().getOrAdd<EmptyGraphic>();
    // Runs once, so a tap can close the panel from one second after it is shown.
    Timer.Register(1.0f, 1, [self = Ref(this)] { self->setClickSpaceClose(true); });
}

void ResultPanel::OnHide()
{
    HOTFIX(OnHide);
    // The panel finishes its own hiding before the callback ends the battle.
    PanelOverBattle::OnHide();
    answerOnce(onend);
}

// The share is worked out by the caller and goes to the slider unscaled.
void BattlePlayerHeader::SetData(const std::string& sprite, const std::string& name, int32_t dealt,
                                 float share)
{
    HOTFIX(SetData, sprite, name, dealt, share);
    setSprite(icon, sprite);
    playerName->setText(name);
    damage.Set(dealt);
    damagePerc->setValue(share);
}

void BattleResultPanel::OnInit()
{
    HOTFIX(OnInit);
    itemTileView->Init();
    onClick(FirstChargeBtn, this, [](auto& self) { self.LeaveFor("FirstChargePanel"); });
    onClick(EquipOperateBtn, this, &BattleResultPanel::LeaveForEquipment);
    onClick(ArmorBtn, this, [](auto& self) { self.LeaveFor("ArmorPanel"); });
    onClick(PetBtn, this, [](auto& self) { self.LeaveFor("PetPanel"); });
}

void BattleResultPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Data data;
    if (!ReadArguments(args, data))
        return;
    EndWhenHidden(data.onend);
    // The buttons that lead to stronger gear appear only after a defeat. Within the group, the
    // first charge is offered until it has been made, and equipment only if the bag holds some.
    objBtnGroup->setActive(!data.pass);
    setShown(FirstChargeBtn, !FirstChargeModule::instance->HasFirstCharged);
    setShown(EquipOperateBtn, !PlayerModule::instance->GetPackItems(PackType::Equip).empty());
    contentRoot->setActive(true);
    reachLevel.Set(data.level);
    chapter.Set(data.chapter);
    beat_player.Set(data.beat_player);
    sr->SetState(0);
    itemTileView->SetDatas(data.rewards);
}

/// The battle's end brings the main screen, which must not come to lie over the other one.
void BattleResultPanel::LeaveFor(std::string_view panel, const Any& args)
{
    HOTFIX(LeaveFor, panel, args);
    Hide(false);
    showPanel(panel, args);
}

void BattleResultPanel::LeaveForEquipment()
{
    HOTFIX(LeaveForEquipment);
    // Read again at the click, since the bag may have changed after the button was shown; an empty
    // one has no first item to look at.
    auto bag = PlayerModule::instance->GetPackItems(PackType::Equip);
    if (bag.empty())
        return;
    // The first item in the bag decides the part whose equipment is handed to the upgrade panel.
    auto part = recordOf<EquipData>(bag[0].iconData)->GetPartType();
    LeaveFor("EquipOperatePanel", EquipOperateData{EquipOperateType::Upgrade,
                                                   EquipModule::instance->HasEquipOnPart(part)});
}

void IconResultPanel::OnInit()
{
    HOTFIX(OnInit);
    rewardIconPools.emplace(templateIcon->object());
}

void IconResultPanel::ShowRewards(const std::vector<NetProto::RewardResult>& rewards)
{
    HOTFIX(ShowRewards, rewards);
    // Takes back the icons of an earlier result, which would otherwise stay among the new ones.
    rewardIconPools->FreeAll();
    for (auto& reward : rewards)
        if (auto data = ItemIconFactory::Create(reward))
            rewardIconPools->Get<CommonIcon>()->SetData(data);
}

void CrusadeResultPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Data data;
    if (!ReadArguments(args, data))
        return;
    EndWhenHidden(data.onend);
    txtFightHurt->setText(filled("{0}", data.hurtHp));
    txtAllFightHurt->setText(filled("{0}", data.allHurtHp));
    ShowRewards(data.rewards);
}

void AdventureResultPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Data data;
    if (!ReadArguments(args, data))
        return;
    EndWhenHidden(data.onend);
    levelTxt->setText(filled("{0}", data.level));
    // Ranks count from 1. A rank of 0 shows the text for not being on the list, a rank of 3 shows
    // the number.
    rankTxt->setText(data.rank < 1 ? Lang::To("未入榜") : Lang::To("当前排名：{0}", data.rank));
    ShowRewards(data.rewards);
}

void AdventureSuccessPanel::OnInit()
{
    HOTFIX(OnInit);
}

void AdventureSuccessPanel::Show(int32_t level)
{
    HOTFIX_STATIC(Show, level);
    // Renewing cuts off the questions asked before, and it must precede the capture below, or this
    // question would be cut off too. After Show(5) and then Show(6), the answer for 5 finds its
    // run empty and opens nothing.
    question.renew();
    auto show = [level, run = Ref(&question)](const NetProto::AnyPlayerInfoVo& other) {
        if (run)
            showPanel("AdventureSuccessPanel", AdventureSuccessData{level, other.sex, other.name});
    };
    AdventureModule::instance->SendFindAnyPlayerName(level, show);
}

void AdventureSuccessPanel::Hide()
{
    HOTFIX_STATIC(Hide);
    // Hiding alone isn't enough: an answer still on its way would open the banner again.
    question.renew();
    hidePanel("AdventureSuccessPanel");
}

void AdventureSuccessPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto data = fit<AdventureSuccessData>(args);
    // This is the inherited Hide of the one panel, not the static one without arguments.
    if (!data)
        return Hide(false);
    auto& best = AdventureModule::instance->DailyMostLvInfo;
    // With a daily best of 11, clearing 12 is a first and clearing 11 is not. Without a known best
    // it isn't one either. The name of another player takes precedence over both.
    bool isFirst = best && best->level < data->level;
    tipsState->SetState(!data->name.empty() ? OtherPlayer : isFirst ? First : Plain);
    icon->SetData(data->sex);
    name->setText(data->name);
    tips->setText(Lang::To("挑战成功，您已率先通关第{0}层", data->level));
}

void AdventureRewardComponent::SetData(const Any& reward)
{
    HOTFIX(SetData, reward);
    commonIcon->SetData(iconOfReward(reward));
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::BattlePlayerHeader);
DESCRIBE(TQ::UI::BattleResultPanel);
DESCRIBE(TQ::UI::CrusadeResultPanel);
DESCRIBE(TQ::UI::AdventureResultPanel);
DESCRIBE(TQ::UI::AdventureSuccessPanel);
DESCRIBE(TQ::UI::AdventureRewardComponent);
