/*
 * Hands the types of the card panels, their pages and their list items to registerTypes in one
 * call. The list is kept by hand, in alphabetical order: a new class is not registered from here
 * until it gets an entry.
 */
#include "panels/types.h"

#include "panels/card/barrack_panel.h"

using namespace TQ::UI;

void registerCardPanelTypes()
{
    registerTypes({
        &typeOf<BarrackPanel>(),
        &typeOf<BarrackRewardPanel>(),
        &typeOf<BarrackSuitPanel>(),
        &typeOf<CardBuyConfirmPanel>(),
        &typeOf<CardGetPage>(),
        &typeOf<CardIcon>(),
        &typeOf<CardLogItemComponent>(),
        &typeOf<CardPackItemComponent>(),
        &typeOf<CardPackPage>(),
        &typeOf<CardReslovePanel>(),
        &typeOf<CardSkillItemComponent>(),
        &typeOf<CardStoreItemComponent>(),
        &typeOf<CardStorePage>(),
        &typeOf<CardSuitIconComponent>(),
        &typeOf<CardSuitItemComponent>(),
        &typeOf<CardSuitNameItemComponent>(),
        &typeOf<CardSuitPage>(),
        &typeOf<CardTipsPanel>(),
        &typeOf<SectCardSuitItemComponent>(),
    });
}
