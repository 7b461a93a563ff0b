/*
 * Runs three dialogs: the rating question, the thanks that lead to the store, and the gift code
 * entry. The chosen answer lives in StoreScoreModule and not in the rows, so rows, Submit and
 * OnHide share it through SelectStoreScoreId.
 */
#include "panels/welfare/rating_and_gifts.h"

#include "app/sdk/unite_sdk.h"
#include "config/records/content/store.h"
#include "modules/gift/gift_module.h"
#include "modules/rows.h"
#include "modules/store/store_score_module.h"

namespace TQ::UI {

using Config::StoreScoreAnswerConfigLO;

void StorescoreComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto answer = item.as<const StoreScoreAnswerConfigLO>();
    if (!answer)
        return;
    txt_Introduce->setText(std::string(answer->content));
    // The mark is computed only here, so after a click it moves when the rows are filled again.
    state_Select->SetState(StoreScoreModule::instance->SelectStoreScoreId == answer->id);
    onClick(btn_Select, [answer] { StoreScoreModule::instance->UpdateStoreScoreData(answer->id); });
}

void StorescorePanel::OnInit()
{
    HOTFIX(OnInit);
    itemTileView->Init();
    onClick(btn_Submit, this, &StorescorePanel::Submit);
}

void StorescorePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Refills all rows, which clears the mark of the former choice as well as setting the new one.
    Event.Subscribe(EventID::StorescoreRefresh, [self = Ref(this)] { self->RefreshData(); });
    txt_Introduce->setText(Lang::To(StoreScoreModule::instance->INTRODUCE()));
    RefreshData();
}

void StorescorePanel::RefreshData()
{
    HOTFIX(RefreshData);
    itemTileView->SetDatas(allRows<StoreScoreAnswerConfigLO>());
}

void StorescorePanel::Submit()
{
    HOTFIX(Submit);
    auto& rating = *StoreScoreModule::instance;
    // The panel stays open until the callback runs; only then do the thanks replace it.
    rating.SendCommitAnswer(rating.SelectStoreScoreId, [self = Ref(this)] {
        self->Hide(true);
        showPanel("StoreScoreTips");
    });
}

// Drops the choice, so that the next showing starts with no answer carried over.
void StorescorePanel::OnHide()
{
    HOTFIX(OnHide);
    // Hiding has to work without a module too, hence the test.
    if (auto& rating = StoreScoreModule::instance) {
        rating->SelectStoreScoreId.clear();
        rating->IsShowPanel = false;
    }
}

void StoreScoreTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_GoToStore, this, [](auto& self) {
        // Closes the dialog before the player leaves for the store.
        self.Hide(true);
        UniteSDK::current->OpenAppStore();
    });
}

void StoreScoreTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    txt_Introduce->setText(Lang::To(StoreScoreModule::instance->REWAED()));
}

void GiftTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_Gift, this, &GiftTips::Redeem);
}

void GiftTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
}

std::string GiftTips::Code() const
{
    HOTFIX(Code);
    return inputField->text();
}

void GiftTips::Redeem()
{
    HOTFIX(Redeem);
    // An empty field only brings up the hint, and nothing is sent.
    if (Code().empty())
        return toast("请输入您的兑换码");
    GiftModule::instance->SendDraw(Code());
}

} // namespace TQ::UI
