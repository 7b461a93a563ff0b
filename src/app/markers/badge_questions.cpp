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
const BadgeQuestion noSect{"SectModule", "HasNoSect"};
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
        {ChatUIChat, {{"ChatModule", "GetChatMessageCount"}}},
        {ChatUITotalMessage, {{"ChatModule", "HasChatMessage", false}}},
        {MainUISingleMessage, {{"ChatModule", "HasChatMessage", true}}}, // without the world's
        {MainUIBarrack, {applies, presents, partner, cardSuit, freeCard, adventure}},
        {MainUIBarrackBarack, {cardSuit, freeCard}},
        {MainUIBarrackFriend, {applies, presents}},
        {PanterUIAdventure, {partner}},
        {BarrackUICardSuit, {cardSuit}},
        {BarrackUICardGet, {freeCard}},
        {BarrackUICanActive, {{"BarrackModule", "HasSectCardSuit2Active"}}},
        {BarrackUICanGetFreeCard, {}},
        {BarrackUIFreeCardGetNormal, {{"BarrackModule", "HasNormalFreeCardGet"}}},
        {BarrackUIFreeCardGetAdvance, {{"BarrackModule", "HasAdvanceFreeCardGet"}}},
        {SignRewards, {{"SignModule", "SignRewardsCount"}}},
        {WelfareCardRewards, {{"WelfareCardModule", "WelfareCardRewardsCount"}}},
        {TrainBadge, {train}},
        {MainUIFirstCharge, {{"FirstChargeModule", "CanGetReward"}}},
        {ShopUITreasureBoxFree, {}},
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
        {GemSynthesisUIGem, {{"EquipModule", "CanSynthesis"}}},
        {SectSkillItemBadge, {{"SectModule", "SectSkillItemBadgeCount"}}},
        {MainUISect, {noSect, donation, sectTask, wage, exercise, suppress, sectSkill}},
        {MainUISkill, {activeSkills, specialSkills}},
        {MainUIChallenge, {travel, email}},
        {AchievementBadge, {{"TaskModule", "AchievementCount"}}},
        {PetUpgradeBadge, {{"PetModule", "Pet2UpgradeBadge"}}},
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

static int32_t countOf(const Any& answer)
{
    auto list = answer.type().list;
    return list ? int32_t(list->size(answer.data())) : answer.number<int32_t>();
}

int32_t BadgeQuestion::Ask(const Any& about) const
{
    auto id = fromText<Module::All>(module);
    auto& modules = ModuleMgr::current;
    Ptr<IModule> live = id && modules ? modules->GetModule(int16_t(*id)) : nullptr;
    if (!live)
        return 0;
    auto object = qel::RefType::Of(Ref(live));
    const Any& with = about.isNone() ? argument : about;
    return countOf(with.isNone() ? object.TryGetProperty(member)
                                 : object.TryInvokeMethod(member, with));
}

} // namespace TQ
