/*
 * Lists the barrack's cards by quality and ownership, and leads from a card to its tips and on to
 * taking it apart. A tab or filter press changes quality or onlyOwn and ends in UpdatePackList,
 * which fills the list anew from BarrackModule. A row passes its PackCard to CardTipsPanel, which
 * passes it on to CardReslovePanel, where the request is sent. In both panels OnShow merely runs
 * OnRefresh, so a panel that is already open can take another card.
 */
#include "panels/card/card_pack.h"

#include "config/records/combat/skill.h"
#include "engine/reflection/adapt.h"
#include "foundation/values/counts.h"
#include "modules/barrack/barrack_module.h"
#include "modules/player/attribute_common.h"
#include "modules/rows.h"
#include "panels/card/card_icon.h"
#include "panels/card/common.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

void CardPackPage::OnInit()
{
    HOTFIX(OnInit);
    cardList->Init();
    onClick(filterBtn, this, &CardPackPage::OnFilter);
    // The buttons stand for states 1 to 6, and OnMenuChanged counts on this order for its table of
    // qualities.
    bindTabs(menuState, {allBtn, redBtn, orangeBtn, purpleBtn, blueBtn, greenBtn}, 1);
    menuState->onStateChange.add([self = Ref(this)] { self->OnMenuChanged(); });
}

void CardPackPage::OnShow()
{
    HOTFIX(OnShow);
    menuState->SetState(1);
}

void CardPackPage::OnHide()
{
    HOTFIX(OnHide);
}

void CardPackPage::OnMenuChanged()
{
    HOTFIX(OnMenuChanged);
    static constexpr int32_t qualities[] = {0, 6, 5, 4, 3, 2};
    // State 3 gives index 2 and so quality 5. State 0 would give -1, which is huge as size_t, so
    // the one check below catches both ends.
    auto button = size_t(menuState->CurrentState() - 1);
    if (button >= std::size(qualities))
        return;
    quality = qualities[button];
    UpdatePackList();
}

void CardPackPage::OnFilter()
{
    HOTFIX(OnFilter);
    onlyOwn = !onlyOwn;
    setShown(filterChk, onlyOwn);
    UpdatePackList();
}

void CardPackPage::UpdatePackList()
{
    HOTFIX(UpdatePackList);
    // A copy, since the erasing and sorting below must not touch the module's own list.
    auto cards = BarrackModule::instance->PackCards;
    std::erase_if(cards, [this](auto& card) {
        // Quality 0 lets every quality through. With onlyOwn a card needs an amount of 1; without
        // it, 0 is enough.
        return (quality != 0 && card.lo->quality != quality) || card.amount < (onlyOwn ? 1 : 0);
    });
    // Larger amounts come first and quality only settles ties: (3, 2) precedes (1, 6), and cards
    // with amount 0 end up last, the highest quality leading.
    std::ranges::stable_sort(cards, std::greater(),
                             [](auto& card) { return std::pair(card.amount, card.lo->quality); });
    cardList->SetDatas(cards);
}

void CardPackItemComponent::onCreated()
{
    HOTFIX(onCreated);
    onClick(btn, this, &CardPackItemComponent::OnClick);
}

void CardPackItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto card = item.as<PackCard>();
    if (!card || !card->lo)
        return;
    Data = *card;
    showCard(*Data.lo, frame, icon, border, name);
    amount->setText(Data.amount != 0 ? filled("X{0}", Data.amount) : "");
    greyObj->setEnabled(Data.amount == 0);
}

void CardPackItemComponent::OnClick()
{
    HOTFIX(OnClick);
    // An amount of 0 passes, so the tips open for a greyed card too; a row that never got a card
    // is turned down.
    if (!Data.lo || Data.amount < 0)
        return Log::Error("卡牌不存在，或当前未拥有");
    showPanel("CardTipsPanel", Data);
}

// The tips

void CardSkillItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto skill = rowOrEmpty(Config::SkillConfigLO::Get(item.number<int32_t>()));
    skillName->setText(skill->name.text() + ":");
    skillDesc->setText(skill->describe.text());
}

void CardSuitNameItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto suit = Config::BarrackCardSuitAttrsConfigLO::TryGetValue(item.number<int32_t>());
    // A suit without a row counts as inactive, so its placeholder name is drawn grey.
    bool isActive = suit && BarrackModule::instance->IsActive(suit->id);
    suitName->setText(suit ? suit->name.text() : Lang::To("未知缘分名称"));
    suitName->setColor(isActive ? Color{0, 1, 0, 1} : Color{0.5f, 0.5f, 0.5f, 1});
}

static std::string suitCountOf(Ptr<const Config::BarrackCardConfigLO> card)
{
    return Lang::To("羁绊（{0}/{1}）", Config::BarrackCardCommon::GetActiveCount(card),
                    card->belong.size());
}

void CardTipsPanel::OnInit()
{
    HOTFIX(OnInit);
    skillList->Init();
    suitList->Init();
    onClick(resloveBtn, this, [](auto& self) {
        showPanel("CardReslovePanel", self.Data);
        self.Hide(true);
    });
}

void CardTipsPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    OnRefresh(args);
}

void CardTipsPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto shown = fit<PackCard>(args);
    if (!shown || !shown->lo)
        return;
    Data = *shown;
    auto& card = *Data.lo;
    setSprite(background, tipsBackground(card.quality));
    showCard(card, cardFrame, cardIcon, cardBorder, cardName);
    cardDesc->setText(card.description.text());
    cardAccess->setText(Lang::To("获取途径:{0}", card.access.text()));
    skillList->SetDatas(card.skills);
    suitTitle->setText(suitCountOf(&card));
    suitList->SetDatas(card.belong);
    setShown(resloveBtn, Data.canReslove);
}

// Taking cards apart

void CardReslovePanel::OnInit()
{
    HOTFIX(OnInit);
    // int64_t keeps the step from overflowing before Select clamps it.
    onClick(subBtn, this, [](auto& self) { self.Select(self.selectedAmount - int64_t{1}); });
    onClick(addBtn, this, [](auto& self) { self.Select(self.selectedAmount + int64_t{1}); });
    onClick(maxBtn, this, [](auto& self) { self.Select(self.Data.amount); });
    onClick(btn_HasCost, hasCost.get(), &CommonCost::ShowTips);
    onClick(btn_GetCost, getCost.get(), &CommonCost::ShowTips);
    onClick(resloveBtn, this, &CardReslovePanel::OnReslove);
}

void CardReslovePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    OnRefresh(args);
}

void CardReslovePanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto shown = fit<PackCard>(args);
    if (!shown || !shown->lo)
        return;
    Data = *shown;
    singleReward = Config::AttributeCommon::CardBreakWithWelfare(Data.lo);
    showCard(*Data.lo, cardFrame, cardIcon, cardBorder, name);
    suit->setText(suitCountOf(Data.lo));
    ownAmount->setText(Lang::To("拥有数量：{0}", Data.amount));
    showCommission(hasCost, false);
    // Comes last because it needs Data and singleReward; the whole amount is selected at first.
    Select(Data.amount);
}

void CardReslovePanel::Select(int64_t amount)
{
    HOTFIX(Select, amount);
    // The upper bound is applied last, so it wins: with 5 cards, 0 becomes 1 and 6 becomes 5, but
    // with none the result is 0. The clamping precedes the narrowing to int32_t.
    selectedAmount = int32_t(std::min<int64_t>(std::max<int64_t>(amount, 1), Data.amount));
    numTxt->setText(filled("{0}", selectedAmount));
    getCost->SetDataWithAmount(singleReward, times(singleReward.amount, selectedAmount));
}

void CardReslovePanel::OnReslove()
{
    HOTFIX(OnReslove);
    // Without a card nothing is sent. The panel closes in the callback, not at the press.
    if (Data.amount > 0)
        BarrackModule::instance->SendDecomposition(Data.lo->id, selectedAmount,
                                                   [] { hidePanel("CardReslovePanel"); });
}

} // namespace TQ::UI
