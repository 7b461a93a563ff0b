/*
 * Drives the panel for worn equipment: a list of the pieces, three tabs, and sparks after an
 * upgrade. The shared state is currentEquip, which is set on opening, by a click on a row and by
 * changes in the pack; OnTabChanged then redraws the list and the pages from it. The pages report
 * their buttons through callbacks, which send requests with EquipModule. The callback of an
 * upgrade starts Celebrate, which keeps one effect running at a time.
 */
#include "panels/equip/equip_operate_panel.h"

#include "engine/reflection/adapt.h"
#include "modules/equip/equip_module.h"
#include "panels/answers.h"
#include "panels/equip/flight.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

// The Refs are taken by value because the routine goes on after its caller has returned;
// references could dangle at the first wait.
static Routine fly(Ref<SceneObject> spark, Ref<SceneObject> goal)
{
    setShown(goal, false);
    sendSpark(*spark, spark->position(), *goal);
    // Waits slightly longer than the flight, so that the goal does not light up before the spark
    // is there.
    co_await realSeconds(flightTime + 0.1f);
    setShown(goal, true);
}

static Routine celebrate(Ref<EquipOperatePanel> panel, Ref<SceneObject> spark, int32_t times)
{
    // Each flight is awaited before the next begins, so 5 gives five in a row and 0 gives none.
    for (; times > 0; --times)
        co_await panel->GetSequence(spark);
}

void EquipItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto data = item.as<EquipItem>()) {
        itemIcon->SetData(data->equip);
        setShown(selected, data->selected);
        // Copies the piece and its callback, so that a later click does not depend on the item
        // passed in here. The callback may be empty, and calling an empty one would throw.
        onClick(button, [equip = data->equip, choose = data->onClick] {
            if (choose)
                choose(equip);
        });
    }
}

void EquipOperatePanel::OnInit()
{
    HOTFIX(OnInit);
    equipList->Init();
    upgradePage->Init();
    recastPage->Init();
    mosaicPage->Init();
    // Tab states are EquipOperateType values cast to int32_t, so the order of the buttons has to
    // match that enum.
    bindTabs(tabState, {upgradeBtn, recastBtn, mosaicBtn}, int32_t(EquipOperateType::Upgrade));
    tabState->onStateChange.add([self = Ref(this)] { self->OnTabChanged(); });
}

void EquipOperatePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    setShown(endPos, false); // it flares up whenever it is shown
    for (auto change : {EventID::UpdatePackItem, EventID::PlayerLevelChange})
        Event.Subscribe(change, [self = Ref(this)] { self->OnPackChanged(); });
    OnRefresh(args);
}

void EquipOperatePanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    // Arguments that do not fit lead to the first piece worn and the Upgrade tab.
    auto data = fit<EquipOperateData>(args);
    currentEquip = data ? data->currentEquip : nullptr;
    // Slots may be empty. The first filled one is taken, and only if the arguments named no piece.
    for (auto& worn : EquipModule::instance->WearedEquips)
        if (!currentEquip)
            currentEquip = worn;
    // Nothing is drawn here directly; that is left to OnTabChanged, which listens to the state.
    tabState->SetState(int32_t(data ? data->type : EquipOperateType::Upgrade));
}

void EquipOperatePanel::OnTabChanged()
{
    HOTFIX(OnTabChanged);
    UpdateEquipList();
    UpdateCurrentEquip();
}

/// A recast puts a new record on the part. While nothing is worn there, the piece stays.
void EquipOperatePanel::OnPackChanged()
{
    HOTFIX(OnPackChanged);
    if (!currentEquip)
        return;
    if (auto worn = EquipModule::instance->HasEquipOnPart(currentEquip->GetPartType()))
        currentEquip = worn;
    OnTabChanged();
}

void EquipOperatePanel::OnEquipClick(const EquipPtr& equip)
{
    HOTFIX(OnEquipClick, equip);
    // Stores the new choice and compares the old one with it in one step, so a click on the piece
    // already chosen redraws nothing.
    if (std::exchange(currentEquip, equip) != equip)
        OnTabChanged();
}

// Empty slots get no row. The chosen piece is recognised by its id and not by its pointer, so
// another record with the same id is still marked.
void EquipOperatePanel::UpdateEquipList()
{
    HOTFIX(UpdateEquipList);
    std::vector<EquipItem> rows;
    for (auto& equip : EquipModule::instance->WearedEquips)
        if (equip)
            rows.push_back({equip, currentEquip && equip->Vo->id == currentEquip->Vo->id,
                            [self = Ref(this)](auto& chosen) { self->OnEquipClick(chosen); }});
    equipList->SetDatas(rows);
}

void EquipOperatePanel::UpdateCurrentEquip()
{
    HOTFIX(UpdateCurrentEquip);
    setShown(tabState, !!currentEquip);
    // With nothing worn the tabs stay hidden, and what follows needs a piece.
    if (!currentEquip)
        return;
    currentEquipIcon->SetData(currentEquip);
    nameTxt->setText(currentEquip->GetName());
    descTxt->setText(currentEquip->GetDesc());
    bool isRecastTab = tabState->CurrentState() == int32_t(EquipOperateType::Recast);
    // Shown only on the Recast tab, and there only for a piece that has been recast.
    setShown(recastTips, isRecastTab && currentEquip->IsRecasted());

    Ref self(this);
    // All three pages get the piece, whichever tab is open, so none is left with the one chosen
    // before.
    upgradePage->SetData(
        currentEquip, [self] { self->OnUpgradeClick(); }, [self] { self->OnSuperUpgradeClick(); });
    recastPage->SetData(currentEquip, [self] { self->OnRecastClick(); });
    mosaicPage->SetData(currentEquip);
}

void EquipOperatePanel::OnUpgradeClick()
{
    HOTFIX(OnUpgradeClick);
    EquipModule::instance->SendEquipEnhance(
        currentEquip->GetPartType(), false,
        whileShown(this, [](auto& self) { self.Celebrate(self.upgradePos, 1); }));
}

void EquipOperatePanel::OnSuperUpgradeClick()
{
    HOTFIX(OnSuperUpgradeClick);
    // The same request as a plain upgrade but with the flag true, and five flights from another
    // starting point instead of one.
    EquipModule::instance->SendEquipEnhance(
        currentEquip->GetPartType(), true,
        whileShown(this, [](auto& self) { self.Celebrate(self.superUpgradePos, 5); }));
}

void EquipOperatePanel::OnRecastClick()
{
    HOTFIX(OnRecastClick);
    // Passes no callback: the new record reaches the panel through OnPackChanged.
    EquipModule::instance->SendEquipRecast(currentEquip);
}

void EquipOperatePanel::Celebrate(const Ref<SceneObject>& spark, int32_t times)
{
    HOTFIX(Celebrate, spark, times);
    // An effect still running has to end first, since both would hide and show the same endPos.
    stop(showUpgradeEffect);
    showUpgradeEffect = start(ShowUpgradeEffect(spark, times));
}

Routine EquipOperatePanel::ShowUpgradeEffect(Ref<SceneObject> spark, int32_t times)
{
    HOTFIX(ShowUpgradeEffect, spark, times);
    // The waiting is done in a separate coroutine, because a function that uses co_await cannot
    // also have a plain return.
    return celebrate(this, spark, times);
}

// Called by celebrate once per flight; it adds the goal, which is the same for both kinds of
// upgrade.
Routine EquipOperatePanel::GetSequence(Ref<SceneObject> spark)
{
    HOTFIX(GetSequence, spark);
    return fly(spark, endPos);
}

} // namespace TQ::UI
