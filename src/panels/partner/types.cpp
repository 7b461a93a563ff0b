/*
 * Registers the reflected types of the partner panels and their rows; a new one needs its own
 * entry in the list.
 */
#include "panels/types.h"

#include "panels/partner/partner_panel.h"
#include "panels/partner/partner_rows.h"

using namespace TQ::UI;

void registerPartnerPanelTypes()
{
    registerTypes({
        &typeOf<AdventurePartnerComponent>(),
        &typeOf<PartneGrade>(),
        &typeOf<PartnerAdventureRecordTips>(),
        &typeOf<PartnerComponent>(),
        &typeOf<PartnerPanel>(),
        &typeOf<SectPartnerChatCompontent>(),
    });
}
