/*
 * Shows the progress of each sect's suits, then the suits of one sect, and lets the player
 * activate those whose cards are at hand. A click on a row of CardSuitPage opens BarrackSuitPanel
 * with the sect's id. That panel builds a SectCardSuitItem for each suit, and the suit's row sends
 * the activation. The row itself changes nothing at the press: the panel redraws on
 * UpdateBarrackSuits, for which it remembers currentSectId.
 */
#include "panels/card/card_suits.h"

#include "config/records/content/sect.h"
#include "modules/common/common_module.h"
#include "modules/player/attribute_common.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "panels/card/card_icon.h"

namespace TQ::UI {

/// Also the rows that a list below it has just made.
static void setGrey(const Ref<GreyObject>& grey, bool isGrey)
{
    grey->setEnabled(isGrey);
    if (isGrey)
        grey->Set();
}

void CardSuitPage::OnInit()
{
    HOTFIX(OnInit);
    attrPnl->Init();
    cardSuitList->Init();
}

void CardSuitPage::OnShow()
{
    HOTFIX(OnShow);
    fightTxt->setText(filled("{0}", Config::AttributeCommon::GetCardFight()));
    cardSuitList->SetDatas(BarrackModule::instance->SectCardSuits);
    attrPnl->SetData(BarrackModule::instance->AttrDict);
}

void CardSuitPage::OnHide()
{
    HOTFIX(OnHide);
}

void CardSuitItemComponent::onCreated()
{
    HOTFIX(onCreated);
    onClick(btn, this, [](auto& self) { showPanel("BarrackSuitPanel", self.Data.sectId); });
}

void CardSuitItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto suits = item.as<SectCardSuit>();
    auto sect = suits ? Config::SectConfigLO::TryGetValue(suits->sectId) : nullptr;
    if (!sect)
        return Log::Error("没有找到对应章节的卡组");
    Data = *suits;
    name->setText(sect->name.text());
    setSprite(icon, sect->icon);
    bool isOpen = SectModule::instance->IsSectUnlock(sect->id);
    setShown(sld, isOpen);
    setShown(unlock, !isOpen);
    setGrey(itemGrey, !isOpen);
    // The maximum goes first, so that the value is set against this sect's range. With 2 of 5
    // suits active the text reads 2/5.
    sld->setMaxValue(float(suits->cardSuitIds.size()));
    sld->setValue(float(suits->activeCount));
    sldVal->setText(filled("{0}/{1}", suits->activeCount, suits->cardSuitIds.size()));
    // SectId must be in place before UpdateBadge, so that the badge is worked out for this row's
    // sect. Another kind of badge makes the cast null and is just updated.
    if (auto counted = cast<BarrackUICanActive>(badge->Badge().get()))
        counted->SectId = sect->id;
    badge->UpdateBadge();
}

void BarrackSuitPanel::OnInit()
{
    HOTFIX(OnInit);
    extraAttr->Init();
    suitList->Init();
}

void BarrackSuitPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // The callback takes no sect from the event, so it passes the one on show.
    Event.Subscribe(EventID::UpdateBarrackSuits,
                    [self = Ref(this)] { self->OnRefresh(self->currentSectId); });
    // Done here and not in OnRefresh, so a redraw after an activation does not send the list back
    // to the top.
    suitList->ScrollToTop();
    OnRefresh(args);
}

void BarrackSuitPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto& barrack = *BarrackModule::instance;
    currentSectId = args.number<int32_t>();
    nameTxt->setText(rowOrEmpty(Config::SectConfigLO::Get(currentSectId))->name.text());
    extraAttr->SetData(
        rowOrEmpty(Config::BarrackSectCardAttrsConfigLO::Get(currentSectId))->property);
    std::vector<SectCardSuitItem> suits;
    for (auto suit : barrack.GetCardSuitBySectId(currentSectId))
        suits.push_back(
            {suit, CommonModule::Enough(suit->costCards, false), barrack.IsActive(suit->id)});
    // Grey until all suits are completed; for a sect without suits all_of is true, so nothing is
    // greyed.
    setGrey(greyObj, !std::ranges::all_of(suits, &SectCardSuitItem::completed));
    // false sorts before true: (false, false), ready to activate, comes first, then suits that
    // lack cards, then completed ones. Ties keep the module's order.
    std::ranges::stable_sort(suits, {},
                             [](auto& suit) { return std::pair(suit.completed, !suit.canActive); });
    suitList->SetDatas(suits);
}

void SectCardSuitItemComponent::onCreated()
{
    HOTFIX(onCreated);
    onClick(activeBtn, this, [](auto& self) {
        // Checked here besides being shown by activeGrey, so a press without the cards sends
        // nothing.
        if (self.Data.canActive)
            BarrackModule::instance->SendActivationCombination(self.Data.lo->id);
    });
}

void SectCardSuitItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto suit = item.as<SectCardSuitItem>();
    if (!suit || !suit->lo)
        return;
    Data = *suit;
    nameTxt->setText(Data.lo->name.text() + Config::BarrackCardCommon::GetSuitCardNames(Data.lo));
    attributes->setText(Config::AttributeCommon::ToAttributeStr(Data.lo->property));
    // This list belongs to the row, so the row sets it up itself before filling it.
    cards->Init();
    cards->SetDatas(Data.lo->costCards);
    setShown(complete, Data.completed);
    setShown(activeBtn, !Data.completed);
    setGrey(activeGrey, !Data.canActive);
    // Comes after the cards are filled in, so that their rows are greyed too.
    setGrey(itemGrey, Data.completed);
}

void CardSuitIconComponent::onCreated()
{
    HOTFIX(onCreated);
    onClick(btn, this, [](auto& self) { showPanel("CardTipsPanel", self.Data); });
}

void CardSuitIconComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto cost = item.as<Config::CostSO>();
    if (!cost)
        return;
    Data = {rowOrEmpty(Config::BarrackCardConfigLO::Get(cost->code)),
            BarrackModule::instance->GetCardCount(cost->code), true};
    showCard(*Data.lo, frame, icon);
    // Owned against needed: 1 held where the suit takes 2 reads 1/2.
    amount->setText(filled("{0}/{1}", Data.amount, cost->amount));
}

} // namespace TQ::UI
