#include "app/markers/badge.h"

#include "app/hot/ref_type.h"
#include "app/module/module_id.h"
#include "app/module/module_mgr.h"

namespace TQ {
namespace {

const BadgeQuestion applies{"FriendModule", "Applies"};
const BadgeQuestion presents{"FriendModule", "Presents"};
const BadgeQuestion cardSuit{"BarrackModule", "HasCardSuit2Active"};
const BadgeQuestion freeCard{"BarrackModule", "HasFreeCardGet"};
const BadgeQuestion partner{"PartnerModule", "PartnerAdventureCount"};
const BadgeQuestion adventure{"AdventureModule", "GetChellengingRemaing"};
const BadgeQuestion train{"TrainModule", "TrainRewardsCount"};
const BadgeQuestion leftPet{"PetModule", "PetBadgeLeftCount"};
const BadgeQuestion rightPet{"PetModule", "PetBadgeRightCount"};
const BadgeQuestion gems{"EquipModule", "HasGemCanSynthesis"};
const BadgeQuestion enhance{"ArmorModule", "HasEnhanceBadge"};
const BadgeQuestion levelUp{"ArmorModule", "HasLevelUpBadge"};
const BadgeQuestion upStar{"ArmorModule", "HasUpStarBadge"};
const BadgeQuestion travel{"TravelModule", "TravelBadgeCount"};
const BadgeQuestion email{"EmailModule", "EmailBadgeCount"};
const BadgeQuestion activeSkills{"SkillModule", "SkillBadgeCount", "ACTIVE"};
const BadgeQuestion specialSkills{"SkillModule", "SkillBadgeCount", "SPECIAL"};
const BadgeQuestion noSect{"SectModule", "HasSect", {}, true};
const BadgeQuestion donation{"SectModule", "SectDonationBadgeCount"};
const BadgeQuestion sectTask{"SectModule", "SectTaskBadgeCount"};
const BadgeQuestion wage{"SectModule", "SectDrawWageBadgeCount"};
const BadgeQuestion exercise{"SectModule", "SectExerciseBadgeCount"};
const BadgeQuestion suppress{"SectModule", "SectSuppressBadgeCount"};
const BadgeQuestion sectSkill{"SectModule", "SectSkillBadgeCount"};

} // namespace

const std::map<BadgeType, std::vector<BadgeQuestion>>& BadgeFactory::Questions()
{
    using enum BadgeType;
    static const std::map<BadgeType, std::vector<BadgeQuestion>> all = {
        {FriendUIApply, {applies}},
        {FriendUIGift, {presents}},
        {ChatUITotalMessage, {{"ChatModule", "HasChatMessage", false}}},
        {MainUISingleMessage, {{"ChatModule", "HasChatMessage", true}}}, // without the world's
        {MainUIBarrack, {applies, presents, partner, cardSuit, freeCard, adventure}},
        {MainUIBarrackBarack, {cardSuit, freeCard}},
        {MainUIBarrackFriend, {applies, presents}},
        {PanterUIAdventure, {partner}},
        {BarrackUICardSuit, {cardSuit}},
        {BarrackUICardGet, {freeCard}},
        {BarrackUICanGetFreeCard, {}},
        {BarrackUIFreeCardGetNormal, {{"BarrackModule", "HasNormalFreeCardGet"}}},
        {BarrackUIFreeCardGetAdvance, {{"BarrackModule", "HasAdvanceFreeCardGet"}}},
        {SignRewards, {{"SignModule", "SignRewardsCount"}}},
        {WelfareCardRewards, {{"WelfareCardModule", "WelfareCardRewardsCount"}}},
        {TrainBadge, {train}},
        {MainUIFirstCharge, {{"FirstChargeModule", "CanGetReward"}}},
        {MainUIShop, {{"BoxModule", "HasFreeBox"}}},
        {MainUIPlayer, {train, leftPet, rightPet, gems, enhance, levelUp, upStar}},
        {PartnerAdventure, {partner}},
        {PetPositionLeft, {leftPet}},
        {PetPositionRight, {rightPet}},
        {PetBadge, {leftPet, rightPet, {"PetModule", "PetUpgradeCountBadge"}}},
        {FashionBadge, {}},
        {TravelBadge, {travel}},
        {EmailBadge, {email}},
        {SkillActiveBadge, {activeSkills}},
        {SkillSpecialBadge, {specialSkills}},
        {MainUIActivityLottery,
         {{"ActivityModule", "HasActivityLotteryRewardGet"},
          {"ActivityModule", "IsActivityLotteryFree"}}},
        {MainUIActivity, {{"ActivityModule", "HasActivityRewardGet"}}},
        {SectDonationBadge, {donation}},
        {SectTaskBadge, {sectTask}},
        {SectDrawWageBadge, {wage}},
        {SectExerciseBadge, {exercise}},
        {SectSuppressBadge, {suppress}},
        {SectSkillBadge, {sectSkill}},
        {SectPartnerBadge, {suppress, sectSkill}},
        {PlayerUISynthesis, {gems}},
        {MainUISect, {noSect, donation, sectTask, wage, exercise, suppress, sectSkill}},
        {MainUISkill, {activeSkills, specialSkills}},
        {MainUIChallenge, {travel, email}},
        {AchievementBadge, {{"TaskModule", "AchievementCount"}}},
        {AdventureBadge, {adventure}},
        {LevelAchievementBadge,
         {{"TaskModule", "GetCompleteedAchievementCountByType", UI::AchievementType::Level}}},
        {PersonalAchievementBadge,
         {{"TaskModule", "GetCompleteedAchievementCountByType", UI::AchievementType::Personal}}},
        {ArmorLevelUpBadge, {levelUp}},
        {ArmorEnhanceBadge, {enhance}},
        {ArmorUpStarBadge, {upStar}},
        {ArmorTotalBadge, {enhance, levelUp, upStar}},
    };
    return all;
}

int32_t BadgeQuestion::Ask() const
{
    auto id = fromText<Module::All>(module);
    IModule* live =
        id && ModuleMgr::current ? ModuleMgr::current->GetModule(int16_t(*id)) : nullptr;
    if (!live)
        return 0;
    auto object = qel::RefType::Of(Ref(live));
    Any answer = argument.isNone() ? object.TryGetProperty(member)
                                   : object.TryInvokeMethod(member, argument);
    int32_t count = answer.type().list ? int32_t(answer.type().list->size(answer.data()))
                                       : answer.number<int32_t>();
    return isNegated ? !count : count;
}

} // namespace TQ
