/*
 * Registers the components of the welfare folder: first payment, rating, gift code, sign-in and
 * welfare card.
 */
#include "panels/types.h"

#include "panels/welfare/first_charge_panel.h"
#include "panels/welfare/rating_and_gifts.h"
#include "panels/welfare/sign_panel.h"
#include "panels/welfare/welfare_card_panel.h"

using namespace TQ::UI;

void registerWelfarePanelTypes()
{
    // ContinuousSignData is listed although it is no tile view row; SignPanel holds its cells
    // directly and fills them itself.
    registerTypes({
        &typeOf<ContinuousSignData>(),
        &typeOf<FirstChargePanel>(),
        &typeOf<FirstChargeRewardItemComponent>(),
        &typeOf<GiftTips>(),
        &typeOf<SignCompontent>(),
        &typeOf<SignPanel>(),
        &typeOf<StoreScoreTips>(),
        &typeOf<StorescoreComponent>(),
        &typeOf<StorescorePanel>(),
        &typeOf<WelfareCardCompontent>(),
        &typeOf<WelfareCardPanel>(),
        &typeOf<WelfareCardPrivilegeCompontent>(),
        &typeOf<WelfareCardPrivilegeTips>(),
    });
}
