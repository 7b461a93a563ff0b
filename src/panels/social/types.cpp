/*
 * Hands the type descriptions of the social panels, their rows and their smaller parts to
 * registerTypes in a single call.
 */
#include "panels/types.h"

#include "panels/social/achievement_panel.h"
#include "panels/social/chat_panel.h"
#include "panels/social/chat_rows.h"
#include "panels/social/email_panel.h"
#include "panels/social/friend_panel.h"
#include "panels/social/main_chat_area.h"
#include "panels/social/ranking_panel.h"
#include "panels/social/ranking_reward_panel.h"

using namespace TQ::UI;

// Runs as one step of registerPanelTypes. The plain data that these rows are filled from, such as
// ChatUIData or EmailReward, is registered there and not here.
void registerSocialPanelTypes()
{
    // A derived class needs its own entry even if it adds no fields: RankSelf is listed beside its
    // base RankingCompontent.
    registerTypes({
        &typeOf<AchievementItemComponent>(),
        &typeOf<AchievementPanel>(),
        &typeOf<ChatContent>(),
        &typeOf<ChatEmojiItemComponent>(),
        &typeOf<ChatEquipItemComponent>(),
        &typeOf<ChatItemComponent>(),
        &typeOf<ChatMessageItemComponent>(),
        &typeOf<ChatPanel>(),
        &typeOf<EmailItemComponent>(),
        &typeOf<EmailPanel>(),
        &typeOf<EmailRewardCompontent>(),
        &typeOf<EmailTips>(),
        &typeOf<FriendApplyItemComponent>(),
        &typeOf<FriendApplyPanel>(),
        &typeOf<FriendMainItemComponent>(),
        &typeOf<FriendPanel>(),
        &typeOf<FriendPetItemComponent>(),
        &typeOf<FriendSkillItemComponent>(),
        &typeOf<MainChatArea>(),
        &typeOf<MoreArea>(),
        &typeOf<RankingCompontent>(),
        &typeOf<RankingPanel>(),
        &typeOf<RankingRewardCompontent>(),
        &typeOf<RankingRewardItemCompontent>(),
        &typeOf<RankingRewardPanel>(),
        &typeOf<RankSelf>(),
    });
}
