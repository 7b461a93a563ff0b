#include "panels/types.h"

#include "panels/debug/gm_pages.h"

using namespace TQ::UI;

void registerDebugPanelTypes()
{
    registerTypes({
        &typeOf<CurrencyPage>(),
        &typeOf<DebugPage>(),
        &typeOf<GMPanel>(),
        &typeOf<GMShowPanel>(),
        &typeOf<GmRewardTwoItem>(),
        &typeOf<GmShowRewardTwoItem>(),
        &typeOf<UIGmRewardTwo>(),
    });
}
