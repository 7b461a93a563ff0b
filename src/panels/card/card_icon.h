#pragma once
#include "config/records/growth/card.h"
#include "panels/screen.h"

namespace TQ::UI {

/// Shows a card in those of the elements that are there.
void showCard(const Config::BarrackCardConfigLO& card, const Ref<Image>& frame,
              const Ref<Image>& icon, const Ref<Image>& border = {}, const Ref<Text>& name = {});

/// A card with its name.
class CardIcon : public Component {
public:
    void SetData(Ptr<const Config::BarrackCardConfigLO> card);

    Ref<Image> background, icon, amountBg;
    Ref<Text> nameTxt, amountTxt;
    bool showAmount = false, showAmountBg = false, showName = false; // for templates and scripts
    REFLECT_DERIVED(CardIcon, Component, background, icon, amountBg, nameTxt, amountTxt, showAmount,
                    showAmountBg, showName, SetData)
};

/// The row of a PostVo: somebody was lucky.
class CardLogItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> logTxt;
    REFLECT_DERIVED(CardLogItemComponent, ItemComponentBase, logTxt)
};

} // namespace TQ::UI
