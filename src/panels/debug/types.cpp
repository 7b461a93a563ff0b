/*
 * Registers the types of the developers' panels, pages and rows. It then adds members that their
 * own REFLECT_DERIVED lists leave out, such as cacheData; a member already listed there needs no
 * entry here.
 */
#include "panels/types.h"

#include "engine/script_members.h"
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
    // clang-format off
    members::addMembers<
        &DebugPage::screenInfo,
        &GmRewardTwoItem::_data,
        &GmShowRewardTwoItem::so,
        &GMPanel::cacheData,
        &GMPanel::elementsTemplate
    >();
    // clang-format on
}
