/*
 * Shows what there is to know of a thing and, for a piece of the player's own, the worn one beside
 * it. ItemTipsPanel decides which of its two views appear and whether the current one may have
 * buttons, then hands each its thing. ItemTips keeps that thing in currentItem and fills or hides
 * one section after another, as the kind demands. The operation buttons are clones made anew for
 * each thing and destroyed when the view is disabled.
 */
#include "panels/equip/item_tips.h"

#include "engine/content/clone.h"
#include "engine/reflection/adapt.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/fashion_data.h"
#include "modules/icon/item_data.h"
#include "modules/player/attribute_common.h"
#include "modules/skill/skill_data.h"
#include "modules/vitality/vitality_data.h"
#include "modules/wallet/currency_data.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

using Config::AttributeCommon;
using Config::EquipCommon;

ItemTipsOperateBtn& ItemTipsOperateBtn::Clone(const Ref<SceneObject>& original)
{
    HOTFIX_STATIC(Clone, original);
    auto& copy = clone(*original, original->parent());
    // The copy is switched on whatever the state of the original, which can therefore stay hidden
    // as a template.
    copy.setActive(true);
    return copy.getOrAdd<ItemTipsOperateBtn>();
}

void ItemTipsOperateBtn::onCreated()
{
    HOTFIX(onCreated);
    // Runs a copy, so the function outlives a change of OnClick or the end of the button during
    // its own action.
    onClick(&object().getOrAdd<Button>(), this, [](auto& self) { run(Action(self.OnClick)); });
}

void ItemTipsOperateBtn::SetData(const std::string& txt, const std::string& img, Action action)
{
    HOTFIX(SetData, txt, img, action);
    if (btnTxt)
        btnTxt->setText(txt);
    if (btnImg)
        setSprite(btnImg, img);
    OnClick = std::move(action);
}

void GemAttributeItem::SetData(int32_t gemId)
{
    HOTFIX(SetData, gemId);
    auto item = gemId ? Config::ItemConfigLO::Get(gemId) : nullptr;
    auto gem = item ? Config::GemConfigLO::Get(gemId) : nullptr;
    setShown(icon, item);
    if (item)
        setSprite(icon, item->icon);
    // An empty slot says that nothing is fitted; an id without a usable config leaves both texts
    // blank.
    AttributeCommon::AttributeInfo info{gemId ? "" : Lang::To("未装配"), ""};
    // Spreads the pair of attribute and value over the two parameters. The last property stands
    // for the gem, as in the gem lists.
    if (gem && !gem->property.empty())
        info = std::apply(AttributeCommon::GetAttributeInfo, gem->property.back());
    nameTxt->setText(info.name);
    valueTxt->setText(info.isRate ? AttributeCommon::ValueText(gem->property.back().second, true)
                                  : info.value);
}

void ItemTips::SetData(const IconDataPtr& data)
{
    HOTFIX(SetData, data);
    // Null leaves the former contents in place; ItemTipsPanel hides the view in that case.
    if (!data)
        return;
    // Comes first, because the sections below read the thing from here.
    currentItem = data;
    auto equip = cast<EquipData>(data);
    ShowHead();
    ShowTexts();
    ShowAttributes(equip);
    ShowGems(equip);
    ShowSuit(equip);
    ShowLock(equip);
    ShowOperates(equip);
}

void ItemTips::onDisabled()
{
    HOTFIX(onDisabled);
    // SetData makes the buttons again, so a view that is merely switched back on has none until
    // then.
    ClearOperates();
}

void ItemTips::ShowHead()
{
    HOTFIX(ShowHead);
    std::string background = currentItem->GetTipsBG();
    setSprite(itemInfoBg, background.empty() ? tipsBackground(1) : background);
    itemNameTxt->setText(currentItem->GetName());
    itemIcon->SetData(currentItem);
    itemType->setText(currentItem->GetInfo1());
    itemQuality->setText(currentItem->GetInfo2());
    itemLevelNeed->setText(currentItem->GetInfo3());
    itemAmount->setText(currentItem->GetInfo4());
}

void ItemTips::ShowTexts()
{
    HOTFIX(ShowTexts);
    auto data = currentItem.get();
    auto item = cast<ItemData>(data);
    // Kinds that are not named here get no description, even if they could give one.
    bool isDescribed = item || cast<CurrencyData>(data) || cast<SkillData>(data) ||
                       cast<VitalityData>(data) || cast<FashionData>(data);
    descTxt->setText(isDescribed ? data->GetDesc() : "");
    // Judged by the text itself, so the section also goes when a described kind has nothing to
    // say.
    setShown(description, !descTxt->text().empty());

    accessTxt->setText(item ? item->GetAccess() : "");
    setShown(access, !accessTxt->text().empty());
}

void ItemTips::ShowAttributes(const EquipPtr& equip)
{
    HOTFIX(ShowAttributes, equip);
    setShown(basicAttribute, !!equip);
    // Pieces without additional attributes lose the heading as well as the lines.
    setShown(additionalAttribute, equip && !equip->Vo->additionAttrs.empty());
    if (!equip)
        return;
    auto show = [](AttributeItem& line, auto& one) {
        line.SetDataWithAttrId(one.first, one.second);
    };
    fillCells(basicAttrs, EquipCommon::GetBasicAttrs(*equip->Vo), show);
    fillCells(additionAttrs, EquipCommon::GetAdditionAttrs(*equip->Vo), show);
}

void ItemTips::ShowGems(const EquipPtr& equip)
{
    HOTFIX(ShowGems, equip);
    setShown(preciousStones, !!equip);
    if (equip)
        fillCells(gemAttrs, EquipCommon::GetGems(*equip),
                  [](auto& slot, int32_t gem) { slot.SetData(gem); });
}

void ItemTips::ShowSuit(const EquipPtr& equip)
{
    HOTFIX(ShowSuit, equip);
    std::vector<Ptr<const Config::EquipSuitAttrsConfigLO>> bonuses;
    if (equip)
        bonuses = EquipCommon::GetSuitAttrs(*equip->equipConfigLO);
    setShown(suitSeries, !bonuses.empty());
    // Covers both a thing that is no equipment and a piece without a suit, and keeps bonuses[0]
    // below valid.
    if (bonuses.empty())
        return;
    auto& config = *equip->equipConfigLO;
    int32_t worn = EquipModule::instance->GetCountInSuit(config.suitType);
    suitTitle->setText(
        Lang::To("{0}阶·{1}", EquipCommon::GetGrade(config), Lang::To(bonuses[0]->name)));
    fillCells(suitAttrTxts, bonuses, [worn](Text& line, auto bonus) {
        line.setText("");
        // Green marks a bonus that is reached. With 3 pieces worn, the line for 2 is green and the
        // line for 4 stays white.
        line.setColor(worn >= bonus->amount ? Color{0, 1, 0, 1} : Color{1, 1, 1, 1});
        for (auto& [attribute, value] : bonus->property) {
            auto info = AttributeCommon::GetAttributeInfo(attribute, value);
            line.setText(Lang::To("【{0}件】{1}:+{2}", bonus->amount, info.name,
                                  AttributeCommon::ValueText(value, info.isRate)));
        }
    });
}

void ItemTips::ShowLock(const EquipPtr& equip)
{
    HOTFIX(ShowLock, equip);
    setShown(lockBtn, equip && equip->CanBeLock());
    if (!equip)
        return;
    lockState->SetState(equip->IsLocked());
    onClick(lockBtn, [self = Ref(this), equip] {
        EquipModule::instance->SendLockOrUnlockEquip(equip, [self, equip] {
            // By the time of the reply the view may be gone or show another thing, whose lock
            // state must not be touched.
            if (self && self->currentItem == equip)
                self->lockState->SetState(equip->IsLocked());
        });
    });
}

void ItemTips::ShowOperates(const EquipPtr& equip)
{
    HOTFIX(ShowOperates, equip);
    // Done before the early return, so that buttons of the former thing do not linger when this
    // one has none.
    ClearOperates();
    // A piece of somebody else gets no buttons, even if NeedShowBtns is set.
    setShown(buttons, NeedShowBtns && (!equip || equip->BelongMe()));
    if (!buttons->activeSelf())
        return;
    for (auto portal : currentItem->GetOperates()) {
        auto& button = ItemTipsOperateBtn::Clone(defaultOperate);
        // Holds on to the thing for which the button was made, as currentItem may change. A portal
        // without exeUnit does nothing when clicked.
        button.SetData(portal->btnName, portal->icon, [portal, item = currentItem] {
            if (portal->exeUnit)
                portal->exeUnit->Exe(item);
        });
        operates.push_back(&button);
    }
}

void ItemTips::ClearOperates()
{
    HOTFIX(ClearOperates);
    // The member is emptied before anything is destroyed, so it holds no dying buttons meanwhile.
    // References that are already null are skipped.
    for (auto& button : std::exchange(operates, {}))
        if (button)
            button->object().destroy();
}

void ItemTipsPanel::OnInit()
{
    HOTFIX(OnInit);
}

void ItemTipsPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto data = fit<ItemTipsData>(args);
    if (!data)
        return;
    auto equip = cast<EquipData>(data->iconData.get());
    // Comparison is for the player's own pieces, and just where the caller asked for it.
    bool isCompared = equip && equip->BelongMe() && data->showCompare;
    auto worn = isCompared ? EquipModule::instance->HasEquipOnPart(equip->GetPartType()) : nullptr;
    setShown(usedItemTips, !!worn);
    // May be null, which SetData ignores; the view was hidden above.
    usedItemTips->SetData(worn);

    // If the piece tapped is the worn one itself, the view of the worn piece is enough and the
    // other is hidden.
    bool isTheWornOne = worn && equip->IsWeared();
    setShown(currentItemTips, !isTheWornOne);
    // Must be set before SetData, which reads it in ShowOperates. A piece shown without comparison
    // gets its buttons just when showEquipOperate is set.
    currentItemTips->NeedShowBtns = !equip || isCompared || data->showEquipOperate;
    if (!isTheWornOne)
        currentItemTips->SetData(data->iconData);
}

} // namespace TQ::UI
