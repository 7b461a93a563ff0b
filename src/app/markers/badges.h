/*
 * Gives names to the badges that need no data from a row or window. The plain ones add nothing to
 * Badge and differ only by name and by their row in BadgeFactory::Kinds(), which looks up the
 * BadgeType value by the class name. So a new badge takes three things that must agree: the value,
 * the class and the row. The others hand their base the page or tab on which they stay silent.
 */
#pragma once
#include "app/markers/badge.h"

/// Each type of a badge has a class of its name, so that scripts can replace what one of them
/// counts.
namespace TQ {

// clang-format off
struct FriendUIApply final : Badge { using Badge::Badge; };
struct FriendUIGift final : Badge { using Badge::Badge; };
// Asks HasChatMessage with false, the next one with true.
struct ChatUITotalMessage final : Badge { using Badge::Badge; };
struct MainUISingleMessage final : Badge { using Badge::Badge; };
struct MainUIBarrackBarack final : Badge { using Badge::Badge; };
struct MainUIBarrackFriend final : Badge { using Badge::Badge; };
struct PanterUIAdventure final : Badge { using Badge::Badge; };
struct BarrackUICardSuit final : Badge { using Badge::Badge; };
struct BarrackUICardGet final : Badge { using Badge::Badge; };
struct BarrackUICanGetFreeCard final : Badge { using Badge::Badge; };
struct BarrackUIFreeCardGetNormal final : Badge { using Badge::Badge; };
struct BarrackUIFreeCardGetAdvance final : Badge { using Badge::Badge; };
struct SignRewards final : Badge { using Badge::Badge; };
struct WelfareCardRewards final : Badge { using Badge::Badge; };
struct TrainBadge final : Badge { using Badge::Badge; };
struct MainUIFirstCharge final : Badge { using Badge::Badge; };
// Asks the same question as PanterUIAdventure, under a type of its own.
struct PartnerAdventure final : Badge { using Badge::Badge; };
struct PetPositionLeft final : Badge { using Badge::Badge; };
struct PetPositionRight final : Badge { using Badge::Badge; };
// Adds PetUpgradeCountBadge to what PetPositionLeft and PetPositionRight ask.
struct PetBadge final : Badge { using Badge::Badge; };
struct FashionBadge final : Badge { using Badge::Badge; };
struct TravelBadge final : Badge { using Badge::Badge; };
struct EmailBadge final : Badge { using Badge::Badge; };
struct SkillActiveBadge final : Badge { using Badge::Badge; };
struct SkillSpecialBadge final : Badge { using Badge::Badge; };
struct MainUIActivityLottery final : Badge { using Badge::Badge; };
struct MainUIActivity final : Badge { using Badge::Badge; };
struct SectDonationBadge final : Badge { using Badge::Badge; };
struct SectTaskBadge final : Badge { using Badge::Badge; };
struct SectDrawWageBadge final : Badge { using Badge::Badge; };
struct SectExerciseBadge final : Badge { using Badge::Badge; };
struct SectSuppressBadge final : Badge { using Badge::Badge; };
struct SectSkillBadge final : Badge { using Badge::Badge; };
// Covers the questions of SectSuppressBadge and SectSkillBadge together.
struct SectPartnerBadge final : Badge { using Badge::Badge; };
struct PlayerUISynthesis final : Badge { using Badge::Badge; };
struct AchievementBadge final : Badge { using Badge::Badge; };
struct AdventureBadge final : Badge { using Badge::Badge; };
struct ArmorLevelUpBadge final : Badge { using Badge::Badge; };
struct ArmorEnhanceBadge final : Badge { using Badge::Badge; };
struct ArmorUpStarBadge final : Badge { using Badge::Badge; };
// The sum of the three above: level 0, enhance 1 and star 1 give 2.
struct ArmorTotalBadge final : Badge { using Badge::Badge; };
// clang-format on

struct MainUIBarrack final : MainMenuBadge {
    // Mode starts as SocialContact, the first value, so this button counts 0 until Mode is set to
    // another page.
    explicit MainUIBarrack(BadgeType type) : MainMenuBadge(type, UI::ShowMode::SocialContact) {}
};
struct MainUIShop final : MainMenuBadge {
    explicit MainUIShop(BadgeType type) : MainMenuBadge(type, UI::ShowMode::Shop) {}
};
struct MainUIPlayer final : MainMenuBadge {
    explicit MainUIPlayer(BadgeType type) : MainMenuBadge(type, UI::ShowMode::Player) {}
};
struct MainUIChallenge final : MainMenuBadge {
    explicit MainUIChallenge(BadgeType type) : MainMenuBadge(type, UI::ShowMode::Challege) {}
};
struct MainUISkill final : MainMenuBadge {
    explicit MainUISkill(BadgeType type) : MainMenuBadge(type, UI::ShowMode::Skill) {}
};
struct MainUISect final : MainMenuBadge {
    // The only row that also asks HasNoSect, so it can count while the other sect questions all
    // answer 0.
    explicit MainUISect(BadgeType type) : MainMenuBadge(type, UI::ShowMode::Sect) {}
};
struct LevelAchievementBadge final : AchievementTabBadge {
    // Level is also the start value of Type, so this tab counts 0 until Type is set to Personal.
    explicit LevelAchievementBadge(BadgeType type)
        : AchievementTabBadge(type, UI::AchievementType::Level)
    {
    }
};
struct PersonalAchievementBadge final : AchievementTabBadge {
    // Asks the same member as the level tab, with Personal as the argument. Since Type starts as
    // Level, this one counts from the start.
    explicit PersonalAchievementBadge(BadgeType type)
        : AchievementTabBadge(type, UI::AchievementType::Personal)
    {
    }
};

} // namespace TQ
