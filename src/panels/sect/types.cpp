/*
 * Hands the descriptors of the sect's panels and rows to registerTypes in a single call.
 */
#include "panels/types.h"

#include "panels/sect/sect_jobs.h"
#include "panels/sect/sect_panel.h"
#include "panels/sect/sect_partners.h"
#include "panels/sect/sect_trade.h"
#include "panels/sect/sect_work.h"

using namespace TQ::UI;

void registerSectPanelTypes()
{
    // The entries stand in alphabetical order. PartnerTipsBase is not among them, as it serves as
    // the base of the two partner panels, which are listed themselves. A new panel or row has to
    // be added by hand.
    registerTypes({
        &typeOf<SectComponent>(),
        &typeOf<SectDonation>(),
        &typeOf<SectDonationTips>(),
        &typeOf<SectDrawWageTips>(),
        &typeOf<SectExchangeCompontent>(),
        &typeOf<SectExchangeTips>(),
        &typeOf<SectExerciseTips>(),
        &typeOf<SectJobCompontent>(),
        &typeOf<SectJobTips>(),
        &typeOf<SectJobUpgradeTips>(),
        &typeOf<SectPanel>(),
        &typeOf<SectPartner>(),
        &typeOf<SectPartnerGiftsComponent>(),
        &typeOf<SectPartnerGiftsTips>(),
        &typeOf<SectPartnerTips>(),
        &typeOf<SectSkillCompontent>(),
        &typeOf<SectSkillTips>(),
        &typeOf<SectSpecialExerciseTips>(),
        &typeOf<SectTaskCompontent>(),
        &typeOf<SectTaskRewardCompontent>(),
        &typeOf<SectTaskTips>(),
    });
}
