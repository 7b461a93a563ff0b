/*
 * Registers the reflected types of the mode panels: first the panels, rows and components, then
 * two structs nested in the sweep types, and last some single members.
 */
#include "panels/types.h"

#include "engine/script_members.h"
#include "panels/modes/adventure_panel.h"
#include "panels/modes/challenge_panel.h"
#include "panels/modes/chapter_select_panel.h"
#include "panels/modes/crusade_panel.h"
#include "panels/modes/sweep_panel.h"
#include "panels/modes/travel_tips.h"

using namespace TQ::UI;

void registerModePanelTypes()
{
    // A new reflected type of these panels needs its own entry here. The header of the team types
    // comes in through another include.
    registerTypes({
        &typeOf<ChallengePanel>(),
        &typeOf<ChallengeRecord>(),
        &typeOf<ChapterListAdapter>(),
        &typeOf<ChapterRewardComponent>(),
        &typeOf<ChapterSelectPanel>(),
        &typeOf<CrusadePanel>(),
        &typeOf<CrusadeStartPanel>(),
        &typeOf<CrusadeWaitStartPanel>(),
        &typeOf<DungeonAdventurePanel>(),
        &typeOf<SweepBtnObject>(),
        &typeOf<SweepItemComponent>(),
        &typeOf<SweepPanel>(),
        &typeOf<TeamInfo>(),
        &typeOf<TeamInviteInfoBtn>(),
        &typeOf<TeamInviteItemComponent>(),
        &typeOf<TeamInviteListPanel>(),
        &typeOf<TravelReward>(),
        &typeOf<TravelRewardCompontent>(),
        &typeOf<TravelTips>(),
    });
    // The members added below are given apart from the types' own reflection lists:
    // TeamInviteItemComponent::Data, for one, is missing from its REFLECT_DERIVED.
    registerTypes({&typeOf<SweepBtnObject::SweepCostState>(), &typeOf<SweepPanel::OpenData>()});
    // clang-format off
    members::addMembers<
        &ChapterListItemViewsHolder::Data,
        &ChapterListItemViewsHolder::descTxt,
        &ChapterListItemViewsHolder::icon,
        &ChapterListItemViewsHolder::iconGrayObj,
        &ChapterListItemViewsHolder::infoTxt,
        &ChapterListItemViewsHolder::nameTxt,
        &SweepBtnObject::sweepCostState,
        &SweepCostProxy::SweepMaxCount,
        &SweepItemComponent::itemList,
        &SweepPanel::itemList,
        &TeamInviteItemComponent::Data
    >();
    // clang-format on
}
