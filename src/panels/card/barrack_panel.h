#pragma once
#include "panels/card/card_hiring.h"
#include "panels/card/card_pack.h"
#include "panels/card/card_store.h"
#include "panels/card/card_suits.h"

namespace TQ::UI {

/// All about cards, on four pages. It may be shown with the number of one.
class BarrackPanel : public UIPanelBase {
public:
    enum Tab : int32_t { None, Suits, Pack, Store, Hiring };

    Ref<CardSuitPage> cardSuitPage;
    Ref<CardPackPage> cardPackPage;
    Ref<CardStorePage> cardStorePage;
    Ref<CardGetPage> cardGetPage;
    Ref<StateRoot> tabs; // shows the page's object
    Ref<Button> cardSuitBtn, cardPackBtn, cardStoreBtn, cardGetBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void OnTabChanged();
    void OnCardsChanged();

    REFLECT_DERIVED(BarrackPanel, UIPanelBase, cardSuitPage, cardPackPage, cardStorePage,
                    cardGetPage, tabs, cardSuitBtn, cardPackBtn, cardStoreBtn, cardGetBtn)
};

} // namespace TQ::UI
