#pragma once
#include "config/records/growth/card.h"
#include "panels/widgets/common_cost.h"

namespace TQ::UI {

/// A card on offer.
struct CardBuyConfirm {
    int32_t goodsId = 0;
    Ptr<const Config::BarrackCardConfigLO> card;
    Config::CostSO cost;
    REFLECT(CardBuyConfirm, goodsId, card, cost)
};

/// The barrack's page on which the player buys cards.
class CardStorePage : public Component {
public:
    void OnInit();
    void OnShow();
    void OnHide();
    void Refresh();
    Routine CountDown();

    Ref<Text> timeTxt;
    Ref<CommonCost> ownCost, refreshCost;
    Ref<Button> btn_OwnCost, refreshBtn;
    Ref<ItemTileView> goodsList;

private:
    /// False once it is over.
    bool ShowTimeUntil(int64_t end);
    void AskForGoods();
    void PayForNewGoods();

    RoutineId countDown = 0;
    bool mayAsk = false; // a server whose new date is past again is not asked again

    REFLECT_DERIVED(CardStorePage, Component, timeTxt, ownCost, refreshCost, btn_OwnCost,
                    refreshBtn, goodsList, OnShow, Refresh)
};

/// The row of a goods id.
class CardStoreItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void onCreated() override;

    Ref<Image> cardFrame, cardIcon;
    Ref<Text> name;
    Ref<SceneObject> need, buyed; // the former is never seen
    Ref<CommonCost> cost;
    Ref<Button> btn;
    CardBuyConfirm confirmData;

private:
    void OnClick();

    REFLECT_DERIVED(CardStoreItemComponent, ItemComponentBase, cardFrame, cardIcon, name, need,
                    buyed, cost, btn, confirmData)
};

/// Asks whether the player wants the card of a CardBuyConfirm.
class CardBuyConfirmPanel : public UIPanelBase {
public:
    Ref<Text> contentTxt;
    Ref<Button> checkBtn, cancelBtn, confirmBtn;
    Ref<StateRoot> checkState; // 1: the player is not to be asked again
    CardBuyConfirm Data;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void OnCheck();
    void OnConfirm();

    REFLECT_DERIVED(CardBuyConfirmPanel, UIPanelBase, contentTxt, checkBtn, cancelBtn, confirmBtn,
                    checkState, Data)
};

} // namespace TQ::UI
