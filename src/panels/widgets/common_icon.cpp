/*
 * Draws one icon for several kinds of data. CommonIcon sets picture and frame, then offers the
 * data to four overlays; each gets either data of its own type or null, and hides itself on null.
 * The overlays' flags decide which marks may appear at all. The data shown last stays in iconData,
 * from which taps and tips work.
 */
#include "panels/widgets/common_icon.h"

#include "modules/barrack/barrack_data.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/currency_row_data.h"
#include "modules/icon/item_data.h"
#include "modules/icon/pet_data.h"
#include "modules/item/item_module.h"
#include "modules/player/attribute_common.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_data.h"

namespace TQ::UI {

void ItemIcon::SetData(Ptr<const IIconData> data)
{
    HOTFIX(SetData, data);
    object().setActive(data);
    if (!data)
        return;
    // With startStr "x", an amount of 5 reads "x5". An amount of 0, or showAmount switched off,
    // leads to the owned amount if that is wanted, else to no text.
    if (showAmount && data->amount > 0)
        amount->setText(filled("{0}{1}", startStr, data->amount));
    else
        amount->setText(showOwnedAmount ? filled("{0}{1}", startStr, data->GetOwnedAmount()) : "");
}

static float powerOf(const EquipData& equip)
{
    return Config::AttributeCommon::GetEquipFight(Config::EquipCommon::GetAllAttributes(*equip.Vo));
}

static bool isWorthWearing(const EquipData& equip)
{
    // What is worn already, or needs a higher level than the player has, gets no arrow.
    if (equip.IsWeared() || PlayerModule::instance->GetLevel() < equip.equipConfigLO->equipLv)
        return false;
    auto worn = EquipModule::instance->HasEquipOnPart(equip.GetPartType());
    // An empty slot makes any wearable piece worthwhile. Otherwise it must be strictly stronger:
    // 120 against a worn 120 is not enough.
    return !worn || powerOf(*worn) < powerOf(equip);
}

void EquipIcon::SetData(Ptr<const EquipData> equip)
{
    HOTFIX(SetData, equip);
    object().setActive(equip);
    if (!equip)
        return;
    setShown(equiped, showWeared && equip->IsWeared());
    setShown(locked, showLock && equip->IsLocked());
    setShown(grade, showGrade);
    gradeVal->setText(equip->GetGrade());
    // Writes the item's own level. An owner that wants another number there must call SetLevel
    // after SetData.
    SetLevel(equip->GetLevel());
    // The flag is tested first, so the power of both pieces is worked out only where an arrow is
    // wanted.
    setShown(upArrow, showUpArrow && isWorthWearing(*equip));
}

void EquipIcon::SetLevel(int32_t level)
{
    HOTFIX(SetLevel, level);
    setShown(levelVal, showLevel);
    levelVal->setText(Lang::To("LV.{0}", level));
}

void PetIcon::SetData(Ptr<const PetData> pet)
{
    HOTFIX(SetData, pet);
    object().setActive(pet);
    if (!pet)
        return;
    setShown(battled, showBattled && pet->IsBattle());
    setShown(grade, showGrade);
    state_Grade->SetState(pet->GetGrade());
    setShown(level, showLevel);
    level->setText(filled("Lv.{0}", pet->GetLevel()));
}

void SkillIcon::SetData(Ptr<const SkillData> skill)
{
    HOTFIX(SetData, skill);
    object().setActive(skill);
    if (skill)
        levelVal->setText(showLevel ? Lang::To("LV.{0}", skill->skillLevelConfig->level) : "");
}

void CommonIcon::onCreated()
{
    HOTFIX(onCreated);
    button->onClick.add([self = Ref(this)] { self->OnClick(); });
}

void CommonIcon::SetData(const IconDataPtr& data)
{
    HOTFIX(SetData, data);
    if (!data)
        return;
    iconData = data;
    // Switching showIconImg off empties the frame name, which hides the background below. With
    // dontOverrideBG the background still appears for a named frame, but keeps the sprite it has.
    std::string picture = data->GetIcon(), frame = showIconImg ? data->GetIconBG() : "";
    setShown(iconImg, !picture.empty());
    if (!picture.empty())
        setSprite(iconImg, picture);
    setShown(iconBgImg, !frame.empty());
    if (!frame.empty() && !dontOverrideBG)
        setSprite(iconBgImg, frame);
    ShowOverlays();
    // A reused icon must not keep the mark of its former item, so callers set the mark after
    // SetData.
    SetNew(false);
}

void CommonIcon::ShowOverlays()
{
    HOTFIX(ShowOverlays);
    auto data = iconData.get();
    // Items and currencies share the overlay with the amount. A BarrackData that is none of these
    // types leaves all four hidden.
    bool isCounted = cast<ItemData>(data) || cast<CurrencyRowData>(data);
    itemIcon->SetData(isCounted ? data : nullptr);
    equipIcon->SetData(cast<EquipData>(data));
    petIcon->SetData(cast<PetData>(data));
    skillIcon->SetData(cast<SkillData>(data));
}

void CommonIcon::SetNew(bool isNew)
{
    HOTFIX(SetNew, isNew);
    setShown(newMark, isNew && showNewMark);
}

void CommonIcon::ShowTips()
{
    HOTFIX(ShowTips);
    // Cards have a panel of their own, which takes the configured card and the owned count in
    // place of the icon data.
    if (auto card = cast<BarrackData>(iconData.get()))
        showPanel("CardTipsPanel", PackCard{card->lo, int32_t(card->GetOwnedAmount()), false});
    else if (iconData)
        showPanel("ItemTipsPanel", ItemTipsData{iconData, showCompare, showOperate});
}

void CommonIcon::OnClick()
{
    HOTFIX(OnClick);
    if (!iconData)
        return;
    if (showTipsOnClick)
        ShowTips();
    // Only an item whose mark is visible is reported as seen; the module is told by code, then the
    // mark goes. This happens whether or not a tap opens tips.
    if (cast<ItemData>(iconData.get()) && newMark->activeSelf()) {
        ItemModule::instance->RemoveNewItemMark(iconData->code);
        SetNew(false);
    }
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::CommonIcon);
DESCRIBE(Ref<TQ::UI::CommonIcon>);
