/*
 * Checks what is announced once a reply or push has been handled. The fixture logs the modules in,
 * then subscribes to the events and replaces the hooks in needs, so that event names, the gain of
 * power and the caller's callback all end up in one string, noted. Two tables drive it: one sends
 * a request and answers it, the other delivers a push. Both compare the whole string, so the order
 * of the words counts as much as the words.
 */
#include "modules/feature_test.h"

#include "app/markers/badge_manager.h"
#include "engine/time/calendar.h"
#include "modules/armor/armor_module.h"
#include "modules/barrack/barrack_module.h"
#include "modules/charge/first_charge_module.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/friend/friend_module.h"
#include "modules/mail/email_module.h"
#include "modules/needs.h"
#include "modules/pet/pet_module.h"
#include "modules/player/player_module.h"
#include "modules/sect/sect_module.h"
#include "modules/sign/sign_module.h"
#include "modules/skill/skill_module.h"
#include "modules/store/store_module.h"
#include "modules/system/system_module.h"
#include "modules/task/task_module.h"
#include "modules/train/train_module.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_module.h"
#include "modules/welfare/welfare_card_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// Notes what the rest of the client hears of a reply or push: events by their names, the player's
/// gain of power, and what the caller wanted to run.
struct Effects : FeatureTest {
    Effects()
        : FeatureTest({module<SystemModule>(), module<PlayerModule>(), module<EquipModule>(),
                       module<ArmorModule>(), module<SkillModule>(), module<TrainModule>(),
                       module<FashionModule>(), module<BarrackModule>(), module<PetModule>(),
                       module<FirstChargeModule>(), module<SectModule>(), module<StoreModule>(),
                       module<SignModule>(), module<TaskModule>(), module<EmailModule>(),
                       module<FriendModule>(), module<VitalityModule>(), module<TravelModule>(),
                       module<WelfareCardModule>()})
    {
        // The cases refer to these rows: equip 1, clothes 1 and suit 1, the one suit of sect 1.
        loadRows({{"EquipConfigLO", R"([{"id":1}])"},
                  {"FashionConfigLO", R"([{"id":1,"type":"CLOTHES"}])"},
                  {"BarrackCardSuitAttrsConfigLO", R"([{"id":1,"sectId":1}])"},
                  {"BarrackSectCardAttrsConfigLO", R"([{"id":1}])"}});
        EquipLoginInfo worn;
        worn.partEquip[PartType::ARMS] = std::make_shared<EquipVo>(gun);
        ArmorLoginInfo armors;
        armors.armorInfos[3] = std::make_shared<ArmorInfo>(ArmorInfo{3});
        // The login brings the records that cases name by id, such as mail 1, pet 1 and armour 3.
        login({{0, SystemVo{calendar::now(), calendar::now()}},
               {11, PlayerVo{.level = 1}},
               {16, VitalityModuleVo{std::make_shared<VitalityVo>()}},
               {21, worn},
               {24, EmailInfoVo{{std::make_shared<SystemEmailVo>(SystemEmailVo{.emailId = 1})}}},
               {33, SignLoginInfo()},
               {36, PetLoginInfoVo{{std::make_shared<PetVo>(PetVo{.id = 1})}}},
               {48, armors}});
        // The login makes modules ask for more data, EquipModule for its list of pieces. Those
        // requests must go, because reply() answers the oldest one waiting and would serve them
        // instead of the request of a case.
        requests.clear();

        // Toasts and panels are silenced and leave no mark in noted.
        needs::toast = [](auto) {};
        needs::showPanel = [](auto, auto&, bool) {};
        needs::hidePanel = [](auto, bool) {};
        needs::showFightGain = [this] { note("power"); };
        // Subscribing comes after the login, so its events are not noted. Each handler keeps its
        // own copy of the name, because it runs long after this loop has ended.
        for (auto [name, id] : enumEntries<EventID>())
            EventSet::Global().Subscribe(EventID(id),
                                         [this, name = std::string(name)] { note(name); });
    }

    // Joins the words with single spaces and puts none before the first, so the tables can give
    // plain text.
    void note(const std::string& what) { noted += (noted.empty() ? "" : " ") + what; }

    // A pattern that is copied for the worn piece and for the recast answer, so changes to those
    // records do not reach it.
    const EquipVo gun{.id = 11, .wear = true, .baseId = 1};
    std::string noted;
};

// Both lists are empty. Their element types tell a reply of rewards from a reply of paid costs
// once they are wrapped in an Any.
const std::vector<RewardResult> nothing;
const std::vector<CostItemResult> paid;

} // namespace

TEST_F(Effects, OfReplies)
{
    // Handed to the requests that take a callback. Recasting gets it as well, but its expected
    // words hold no done.
    auto done = [this] { note("done"); };
    auto& equip = *EquipModule::instance;
    auto worn = equip.HasEquipOnPart(PartType::ARMS);
    auto& armor = *ArmorModule::instance;
    auto& pets = *PetModule::instance;
    auto& sect = *SectModule::instance;
    // One record with the id of the pet from the login answers all three pet requests.
    auto pet = std::make_shared<PetVo>(PetVo{.id = 1});
    // The cases share one fixture and run from top to bottom, so what one leaves behind is the
    // start of the next: the gun is taken off before it is worn again, and clothes are put on
    // before they are taken off.
    struct {
        const char* what;
        std::function<void()> ask;
        // Either a bare result code, such as the 0 for putting armour on, or a success that wraps
        // a body.
        Any answer;
        // The place of done is part of the check: signing in calls it before the event, a
        // promotion and the mails after it.
        const char* effects;
    } cases[] = {
        {"enhance", [&] { equip.SendEquipEnhance(PartType::ARMS, false, done); },
         success(EquipEnhanceVo()), "done UpdatePackItem power"},
        {"recast", [&] { equip.SendEquipRecast(worn, done); },
         success(EquipRecastVo{{}, std::make_shared<EquipVo>(gun)}), "UpdatePackItem power"},
        {"mount a gem", [&] { equip.SendMosaic(worn, 1, 0, done); }, success(paid),
         "done UpdatePackItem power"},
        {"take off", [&] { equip.SendTakeOffEquip(worn); }, success(TakeOffEquipVo()),
         "UpdatePackItem power"},
        {"wear", [&] { equip.SendWearEquip(worn); }, success(WearEquipVo()),
         "UpdatePackItem CheckGA power"},
        {"combine gems", [&] { equip.SendSynthesisGem(1, done); }, success(CostAndRewardVo()),
         "done UpdatePackItem"},
        {"raise the armour", [&] { armor.SendLevelUp(); }, success(CostAndRewardVo()),
         "OnArmorLevelUp"},
        {"add a star", [&] { armor.SendUpStar(3); }, success(ArmorUpStarVo()), "OnArmorUpStar"},
        {"put armour on", [&] { armor.SendWear(3); }, 0, "OnArmorWear"},
        {"dress", [&] { FashionModule::instance->SendWearAndTakeOff(1, done); }, 0,
         "done OnRefreshFashion UpdatePackItem CheckGA power"},
        {"undress", [&] { FashionModule::instance->SendTakeoff(FashionType::CLOTHES, done); }, 0,
         "done OnRefreshFashion UpdatePackItem power"},
        {"reset a pet", [&] { pets.SendResetPet(1, done); }, success(PetResetVo{{}, pet}),
         "done OnRefreshPet UpdatePackItem power"},
        {"raise a pet", [&] { pets.SendUpgradeLevel(1, done); }, success(UpgradeLevelVo{pet, {}}),
         "done OnRefreshPet power UpdatePackItem"},
        {"devour pets", [&] { pets.SendDevour(1, {2}, done); }, success(UpgradeQualityVo{pet}),
         "done OnRefreshPet power UpdatePackItem"},
        {"learn", [&] { SkillModule::instance->SendLearnSkill(1, false, done); },
         success(CostAndRewardVo()), "done OnRefreshSectSkill UpdatePackItem power"},
        {"train", [&] { TrainModule::instance->SendTrain(done); }, success(TrainVo()),
         "done OnRefreshTrain power UpdatePackItem"},
        {"complete a suit", [&] { BarrackModule::instance->SendActivationCombination(1); },
         success(paid), "UpdateBarrackSuits power"},
        {"donate", [&] { sect.SendDonation(1, done); }, success(SectDonationVo()), "done"},
        {"draw the wage", [&] { sect.SendDrawWage(done); }, success(nothing), "done"},
        {"be promoted", [&] { sect.SendUpgradeJob(done); }, success(SectUpgradeJobVo()),
         "OnRefreshSectJob done"},
        {"sign in", [&] { SignModule::instance->SendSign(1, done); }, success(nothing),
         "done OnRefreshSign"},
        {"load the welfare card", [&] { WelfareCardModule::instance->SendLoad(done); },
         success(WelfareCardInfoVo()), "done"},
        {"draw from it", [&] { WelfareCardModule::instance->SendDraw(1, true, done); },
         success(nothing), "done OnRefreshWelfareCard"},
        {"read a mail", [&] { EmailModule::instance->SendReadSystemEmail(1, done); },
         success(EmailReadVo{1, EmailState::READED}), "UpdateEmails done"},
        {"draw all mails", [&] { EmailModule::instance->SendDrawSystemEmails(done); },
         success(DrawEmailVo()), "UpdateEmails done"},
        {"agree to friends", [&] { FriendModule::instance->SendAgreeAllApply(); },
         success(std::vector<Shared<BaseFriendInfoVo>>()), "UpdateFriends UpdateFriendApplies"},
        {"draw a present", [&] { FriendModule::instance->SendDraw(1); }, success(DrawVitalityVo()),
         "UpdateFriends"},
        {"travel", [&] { TravelModule::instance->SendDrawTravelRewards(done); }, success(nothing),
         "done OnRefreshTravel"},
    };
    for (auto& [what, ask, answer, effects] : cases) {
        // Cleared before asking, so a word noted while the request is being sent would count too.
        noted.clear();
        ask();
        reply(answer);
        EXPECT_EQ(noted, effects) << what;
    }
}

TEST_F(Effects, OfPushes)
{
    struct {
        // A push answers no request and comes with a negative command. The same kind of record is
        // heard as an application under 20/-2 and as a friend under 20/-4, so the command alone
        // tells them apart.
        int16_t module, command;
        Any body;
        const char* effects;
    } cases[] = {
        {41, -1, int64_t{5}, "UpdateFirstChargeInfo UpdateActivities"},
        {24, -3, std::vector<EmailModule::Mail>(), "UpdateEmails"},
        {20, -2, BaseFriendInfoVo(), "UpdateFriendApplies"},
        {20, -4, BaseFriendInfoVo(), "UpdateFriends"},
        {14, -1, TaskRefreshVo(), "UpdateAchievements"},
        {16, -1, VitalityVo(), "OnRefreshVitality"},
        {11, -1, std::vector<RewardResult>{{RewardType::FASHION, 1, 1}},
         "OnRefreshFashionView power"},
    };
    // The last case hands out fashion 1 as a reward, which must refresh the fashion view and
    // announce power although nothing was asked.
    for (auto& [module, command, body, effects] : cases) {
        noted.clear();
        push(module, command, body);
        // Module and command are printed without a gap, so a failure in the mail case reads 24-3.
        EXPECT_EQ(noted, effects) << module << command;
    }
}
