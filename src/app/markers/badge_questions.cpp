/*
 * Holds the table that says which class to make for a type of badge and which module members to
 * add up, and puts those questions to the running modules. The table is built on the first call of
 * Kinds(), which finds a row's type by the name of its class. A question goes from the module's
 * name to its id, to the live module and through the level check; then the member is read or
 * called by name and the answer turned into a number.
 */
#include "app/hot/ref_type.h"
#include "app/markers/badges.h"
#include "app/module/module_id.h"
#include "app/module/module_mgr.h"
#include "config/records/content/condition.h"

namespace TQ {
namespace {

/// The modules behind a door that the player's level opens.
const std::map<std::string_view, std::string_view> doors = {
    {"AdventureModule", "ADVENTURE"},
    {"BarrackModule", "BARRACK"},
    {"BoxModule", "SHOP"},
    {"PartnerModule", "PARTNER"},
    {"SectModule", "SECT"},
    {"SkillModule", "SKILL"},
    {"TrainModule", "TRAIN"},
    {"WelfareCardModule", "WELFARE_CARD"},
};

// Closed only if the module has a door and the door's condition exists and refuses. ChatModule has
// no door, so it counts as open; BoxModule depends on the SHOP condition.
bool isOpen(std::string_view module)
{
    auto door = doors.find(module);
    auto condition =
        door == doors.end() ? nullptr : Config::ConditionSettingLO::TryGetValue(door->second);
    return !condition || condition->isCanOpen();
}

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
// The same member as the next one, told apart by the argument; MainUISkill adds up both.
const BadgeQuestion activeSkills{"SkillModule", "SkillBadgeCount", "ACTIVE"};
const BadgeQuestion specialSkills{"SkillModule", "SkillBadgeCount", "SPECIAL"};
const BadgeQuestion noSect{"SectModule", "HasNoSect"};
const BadgeQuestion donation{"SectModule", "SectDonationBadgeCount"};
const BadgeQuestion sectTask{"SectModule", "SectTaskBadgeCount"};
const BadgeQuestion wage{"SectModule", "SectDrawWageBadgeCount"};
const BadgeQuestion exercise{"SectModule", "SectExerciseBadgeCount"};
const BadgeQuestion suppress{"SectModule", "SectSuppressBadgeCount"};
const BadgeQuestion sectSkill{"SectModule", "SectSkillBadgeCount"};

/// Its type is the one of the class's name.
template <class Own>
std::pair<const BadgeType, BadgeKind> badge(std::vector<BadgeQuestion> questions)
{
    // Captures nothing, so it converts to the plain function pointer in BadgeKind.
    auto make = [](BadgeType type) -> Shared<IBadge> { return std::make_shared<Own>(type); };
    auto& own = typeOf<Own>();
    // The class name is the key: renaming a class without its BadgeType value ends in the
    // exception below, which leaves the whole table unbuilt, so no badge could be made.
    auto type = fromText<BadgeType>(own.shortName());
    if (!type)
        throw std::logic_error(filled("BadgeType has no {0}", own.shortName()));
    return {*type, {&own, make, std::move(questions)}};
}

} // namespace

const std::map<BadgeType, BadgeKind>& BadgeFactory::Kinds()
{
    // Built once and then shared. It copies the questions above, so a static initialiser in
    // another file must not call this: they may not be set yet. Within a row the counts add up:
    // for MainUIBarrack, 2 applications, 1 present and a free card make 4. An empty list sums to
    // 0; ShopUITreasureBoxFree has one because its count is its own flag.
    static const std::map<BadgeType, BadgeKind> all = {
        badge<FriendUIApply>({applies}),
        badge<FriendUIGift>({presents}),
        badge<ChatUIChat>({{"ChatModule", "GetChatMessageCount"}}),
        badge<ChatUITotalMessage>({{"ChatModule", "HasChatMessage", false}}),
        badge<MainUISingleMessage>({{"ChatModule", "HasChatMessage", true}}), // without the world's
        badge<MainUIBarrack>({applies, presents, partner, cardSuit, freeCard, adventure}),
        badge<MainUIBarrackBarack>({cardSuit, freeCard}),
        badge<MainUIBarrackFriend>({applies, presents}),
        badge<PanterUIAdventure>({partner}),
        badge<BarrackUICardSuit>({cardSuit}),
        badge<BarrackUICardGet>({freeCard}),
        badge<BarrackUICanActive>({{"BarrackModule", "HasSectCardSuit2Active"}}),
        badge<BarrackUICanGetFreeCard>({}),
        badge<BarrackUIFreeCardGetNormal>({{"BarrackModule", "HasNormalFreeCardGet"}}),
        badge<BarrackUIFreeCardGetAdvance>({{"BarrackModule", "HasAdvanceFreeCardGet"}}),
        badge<SignRewards>({{"SignModule", "SignRewardsCount"}}),
        badge<WelfareCardRewards>({{"WelfareCardModule", "WelfareCardRewardsCount"}}),
        badge<TrainBadge>({train}),
        badge<MainUIFirstCharge>({{"FirstChargeModule", "CanGetReward"}}),
        badge<ShopUITreasureBoxFree>({}),
        badge<MainUIShop>({{"BoxModule", "HasFreeBox"}}),
        badge<MainUIPlayer>({train, leftPet, rightPet, gems, enhance, levelUp, upStar}),
        badge<PartnerAdventure>({partner}),
        badge<PetPositionLeft>({leftPet}),
        badge<PetPositionRight>({rightPet}),
        badge<PetBadge>({leftPet, rightPet, {"PetModule", "PetUpgradeCountBadge"}}),
        badge<FashionBadge>({}),
        badge<TravelBadge>({travel}),
        badge<EmailBadge>({email}),
        badge<SkillActiveBadge>({activeSkills}),
        badge<SkillSpecialBadge>({specialSkills}),
        badge<MainUIActivityLottery>({{"ActivityModule", "HasActivityLotteryRewardGet"},
                                      {"ActivityModule", "IsActivityLotteryFree"}}),
        badge<MainUIActivity>({{"ActivityModule", "HasActivityRewardGet"}}),
        badge<SectDonationBadge>({donation}),
        badge<SectTaskBadge>({sectTask}),
        badge<SectDrawWageBadge>({wage}),
        badge<SectExerciseBadge>({exercise}),
        badge<SectSuppressBadge>({suppress}),
        badge<SectSkillBadge>({sectSkill}),
        badge<SectPartnerBadge>({suppress, sectSkill}),
        badge<PlayerUISynthesis>({gems}),
        badge<GemSynthesisUIGem>({{"EquipModule", "CanSynthesis"}}),
        badge<SectSkillItemBadge>({{"SectModule", "SectSkillItemBadgeCount"}}),
        badge<MainUISect>({noSect, donation, sectTask, wage, exercise, suppress, sectSkill}),
        badge<MainUISkill>({activeSkills, specialSkills}),
        badge<MainUIChallenge>({travel, email}),
        badge<AchievementBadge>({{"TaskModule", "AchievementCount"}}),
        badge<PetUpgradeBadge>({{"PetModule", "Pet2UpgradeBadge"}}),
        badge<AdventureBadge>({adventure}),
        badge<LevelAchievementBadge>(
            {{"TaskModule", "GetCompleteedAchievementCountByType", UI::AchievementType::Level}}),
        badge<PersonalAchievementBadge>(
            {{"TaskModule", "GetCompleteedAchievementCountByType", UI::AchievementType::Personal}}),
        badge<ArmorLevelUpBadge>({levelUp}),
        badge<ArmorEnhanceBadge>({enhance}),
        badge<ArmorUpStarBadge>({upStar}),
        badge<ArmorTotalBadge>({enhance, levelUp, upStar}),
    };
    return all;
}

static int32_t countOf(const Any& answer)
{
    // Null unless the answer is a list; other answers are converted to a number. So a list of 3
    // applications gives 3, and a true flag gives 1.
    auto list = answer.type().list;
    return list ? int32_t(list->size(answer.data())) : answer.number<int32_t>();
}

int32_t BadgeQuestion::Ask(const Any& about) const
{
    // An unknown name gives no id and so the answer 0, not an error; the same goes while there is
    // no module manager.
    auto id = fromText<Module::All>(module);
    auto& modules = ModuleMgr::current;
    Ptr<IModule> live = id && modules ? modules->GetModule(int16_t(*id)) : nullptr;
    if (!live || !isOpen(module))
        return 0;
    auto object = qel::RefType::Of(Ref(live));
    // What the caller passes wins over the argument in the table. ChatUIChat with ChatId 7 asks
    // GetChatMessageCount with 7; LevelAchievementBadge passes nothing, so its row's Level goes
    // along. If both are none, the member is read as a property instead of being called.
    const Any& with = about.isNone() ? argument : about;
    return countOf(with.isNone() ? object.TryGetProperty(member)
                                 : object.TryInvokeMethod(member, with));
}

} // namespace TQ
