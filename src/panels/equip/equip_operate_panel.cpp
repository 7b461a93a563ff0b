#include "panels/equip/equip_operate_panel.h"

#include "modules/equip/equip_module.h"
#include "panels/equip/flight.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

void EquipItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto data = item.as<EquipItem>()) {
        itemIcon->SetData(data->equip);
        setShown(selected, data->selected);
        onClick(button, data->onClick);
    }
}

void EquipOperatePanel::OnInit()
{
    HOTFIX(OnInit);
    equipList->Init();
    mosaicPage->Init();
    bindTabs(tabState, {upgradeBtn, recastBtn, mosaicBtn}, int32_t(EquipOperateType::Upgrade));
    tabState->onStateChange.add([self = Ref(this)] { self->OnTabChanged(); });
}

void EquipOperatePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdatePackItem, [self = Ref(this)] { self->OnPackChanged(); });
    setShown(endPos, false);
    OnRefresh(args);
}

void EquipOperatePanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto data = args.as<EquipOperateData>();
    currentEquip = data ? recordOf<EquipData>(data->currentEquip) : nullptr;
    for (auto& worn : EquipModule::instance->WearedEquips)
        if (!currentEquip)
            currentEquip = worn;
    tabState->SetState(
        int32_t(std::max(data ? data->type : EquipOperateType::None, EquipOperateType::Upgrade)));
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
    if (std::exchange(currentEquip, equip) != equip)
        OnTabChanged();
}

void EquipOperatePanel::UpdateEquipList()
{
    HOTFIX(UpdateEquipList);
    std::vector<EquipItem> rows;
    for (auto& equip : EquipModule::instance->WearedEquips)
        if (equip)
            rows.push_back({equip, currentEquip && equip->Vo->id == currentEquip->Vo->id,
                            [self = Ref(this), equip] { self->OnEquipClick(equip); }});
    equipList->SetDatas(rows);
}

void EquipOperatePanel::UpdateCurrentEquip()
{
    HOTFIX(UpdateCurrentEquip);
    setShown(tabState, !!currentEquip);
    if (!currentEquip)
        return;
    currentEquipIcon->SetData(currentEquip);
    nameTxt->setText(currentEquip->GetName());
    descTxt->setText(currentEquip->GetDesc());
    bool isRecastTab = tabState->CurrentState() == int32_t(EquipOperateType::Recast);
    setShown(recastTips, isRecastTab && currentEquip->IsRecasted());

    Ref self(this);
    upgradePage->SetData(
        currentEquip, [self] { self->Upgrade(false); }, [self] { self->Upgrade(true); });
    recastPage->SetData(currentEquip,
                        [equip = currentEquip] { EquipModule::instance->SendEquipRecast(equip); });
    mosaicPage->SetData(currentEquip);
}

void EquipOperatePanel::Upgrade(bool isSuper)
{
    HOTFIX(Upgrade, isSuper);
    auto celebrate = [self = Ref(this), isSuper] {
        if (!self || !self->isVisible())
            return;
        self->stop(self->showUpgradeEffect);
        self->showUpgradeEffect =
            self->start(isSuper ? self->ShowUpgradeEffect(self->superUpgradePos, 5)
                                : self->ShowUpgradeEffect(self->upgradePos, 1));
    };
    EquipModule::instance->SendEquipEnhance(currentEquip->GetPartType(), isSuper, celebrate);
}

/// The flash starts when it is shown.
Routine EquipOperatePanel::ShowUpgradeEffect(Ref<SceneObject> spark, int32_t times)
{
    for (; times > 0; --times) {
        sendSpark(*spark, spark->position(), *endPos);
        co_await realSeconds(flightTime + 0.1f);
        setShown(endPos, false);
        setShown(endPos, true);
    }
}

} // namespace TQ::UI
