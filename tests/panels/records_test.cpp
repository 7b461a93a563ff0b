/*
 * Checks that the client's knowledge of the player matches what a new login tells, and that
 * refusals have a text. The first test plays many requests one after another, turns the fields of
 * all modules into text by reflection, reconnects and compares the two pictures. The second sets
 * some state on the client alone and sees that a reconnection keeps it, while a level raised on
 * the server arrives. The third walks through the result codes found by reflection and looks each
 * up in the message table. The first two share relogin(), which cuts the line and waits for the
 * client to recover.
 */
#include "client/screen_test.h"

#include "app/module/module_mgr.h"
#include "config/records/content/condition.h"
#include "config/records/content/net_result_code.h"
#include "engine/files/json.h"
#include "engine/script/members.h"
#include "modules/activity/activity_module.h"
#include "modules/adventure/adventure_module.h"
#include "modules/armor/armor_module.h"
#include "modules/barrack/barrack_module.h"
#include "modules/charge/first_charge_module.h"
#include "modules/chat/chat_module.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/friend/friend_module.h"
#include "modules/gift/box_module.h"
#include "modules/item/item_module.h"
#include "modules/mail/email_module.h"
#include "modules/order/order_module.h"
#include "modules/partner/partner_module.h"
#include "modules/pet/pet_module.h"
#include "modules/player/player_module.h"
#include "modules/sect/sect_module.h"
#include "modules/sign/sign_module.h"
#include "modules/skill/skill_module.h"
#include "modules/store/store_module.h"
#include "modules/store/store_score_module.h"
#include "modules/task/task_module.h"
#include "modules/team/team_module.h"
#include "modules/train/train_module.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_module.h"
#include "modules/wallet/currency_module.h"
#include "modules/welfare/welfare_card_module.h"

#include <regex>

using namespace TQ;
using NetProto::PartType;

namespace {

/// As JSON, without times of day and the order of lists: there the server's view may differ.
std::string textOf(const Type& type, const void* value)
{
    // Matches numbers of 13 digits that begin with 1, which as milliseconds since 1970 cover 2001
    // to 2033. So 1700000000000 becomes "then", while shorter numbers such as ids and amounts
    // stay.
    static const std::regex timeStamp(R"(\b1\d{12}\b)");
    std::string text = writeJson(type, value);
    // Turns each item into text and sorts the texts, so [3,1,2] and [2,3,1] give the same result.
    // Lists inside an item keep their order and must agree.
    if (type.list) {
        std::vector<std::string> lines;
        for (auto& item : fromJson<AnyList>(text))
            lines.push_back(toJson(item));
        std::ranges::sort(lines);
        text = toJson(lines);
    }
    return std::regex_replace(text, timeStamp, "then");
}

/// What the features know of the player, a line for each member.
std::map<std::string, std::string> records()
{
    // These fields hold state of the client that a login does not bring back in the same form, so
    // comparing them would report differences that are no faults.
    const std::set<std::string_view> onlyHere{
        "clothsId", "armsId",   "selectId", // what the player tries on
        "newItems", "BuyCount", "storeInfoVo", "data", "taskInfo"};
    std::map<std::string, std::string> all;
    ModuleMgr::current->ForEach([&](IModule& module) {
        void* object = &module;
        // Takes the fields of the module's real type, not of the interface. Fixed fields are
        // constants and cannot differ. A new module or field is compared without a change here,
        // unless its name is in the list above.
        for (auto& type = typeOf<IModule>().dynamic(object); auto& field : type.fields)
            if (!field.fixed && !onlyHere.contains(field.name))
                all[filled("{0}.{1}", type.shortName(), field.name)] =
                    textOf(field.type(), field.at(object));
    });
    return all;
}

struct PlayersProgress : ScreenTest {
    static EquipPtr piece(int32_t baseId)
    {
        // Looked up anew at each use, because an earlier step may have replaced the object for
        // this piece. Throwing names the missing code, where a null piece would fail somewhere
        // inside the request.
        for (auto& piece : EquipModule::instance->GetAll(false))
            if (piece->code == baseId)
                return piece;
        throw std::runtime_error(filled("the player has no piece {0}", baseId));
    }
    void relogin()
    {
        client.game.hangUp();
        // Waits for the message of success and then for quiet, so that what the login brings has
        // arrived before anything is compared.
        ASSERT_TRUE(client.until([&] { return reads("网络重连成功!"); }, 30));
        settle();
    }
};

} // namespace

/// Whatever a reply leaves out would be wrong until the next login.
TEST_F(PlayersProgress, IsTheSameAfterANewLogin)
{
    // Given before enter(), so that the login already tells the client of it. The steps below are
    // paid from this stock.
    world.give("0_0_900000,0_1_90000,0_4_5000,0_7_5000,2_1002_900");
    enter();
    auto& equips = *EquipModule::instance;
    // The order matters: the gem is set before it is taken out, and the first piece is worn again
    // after the other. A new step must not use up what a later one needs.
    std::pair<const char*, std::function<void()>> steps[] = {
        {"inlay", [&] { equips.SendMosaic(piece(10019), 1031, 1, {}); }},
        {"wear another", [&] { equips.SendWearEquip(piece(10037)); }},
        {"wear the first again", [&] { equips.SendWearEquip(piece(10019)); }},
        {"dismount", [&] { equips.SendDismountGem(piece(10019), 0, {}); }},
        {"take off", [&] { equips.SendTakeOffEquip(piece(10020)); }},
        {"enhance", [&] { equips.SendEquipEnhance(PartType::SHOES, true, {}); }},
        {"recast", [&] { equips.SendEquipRecast(piece(10019)); }},
        {"lock", [&] { equips.SendLockOrUnlockEquip(piece(10025), {}); }},
        {"dismantle",
         [&] {
             // These two pieces are gone afterwards, so piece() would throw for them in a later
             // step.
             equips.SendDecomposition({piece(10026), piece(10027)}, {});
         }},
        {"combine gems", [&] { equips.SendSynthesisGem(1051, {}); }},
        {"experience", [] { ItemModule::instance->SendUseMultiItem(1011, 1, {}); }},
        {"use", [] { ItemModule::instance->SendUseMultiItem(1010, 2, {}); }},
        {"armour", [] { ArmorModule::instance->SendLevelUp(); }},
        {"wear armour", [] { ArmorModule::instance->SendWear(2); }},
        {"star", [] { ArmorModule::instance->SendUpStar(1); }},
        {"pet", [] { PetModule::instance->SendUpgradeLevel(1, {}); }},
        {"pet devours",
         [] {
             PetModule::instance->SendDevour(1, {4, 5}, {});
         }},
        {"pet fights",
         [] { PetModule::instance->SendPetInBattle(2, PetModule::Position::LEFT, {}); }},
        {"pet reset", [] { PetModule::instance->SendResetPet(1, {}); }},
        {"garment", [] { FashionModule::instance->SendWearAndTakeOff(1, {}); }},
        {"skill", [] { SkillModule::instance->SendUpgradeSkill(402); }},
        {"wear a skill",
         [] {
             SkillModule::instance->SendWearSkill(412, NetProto::SkillWearPosition::LEFT, true);
         }},
        {"training", [] { TrainModule::instance->SendTrain(); }},
        {"partner", [] { PartnerModule::instance->SendChatToPartner(14, {}); }},
        {"help mate", [] { PartnerModule::instance->SendBecomeHelpMate(16, {}); }},
        {"adventure", [] { PartnerModule::instance->SendAdventure(14, {}); }},
        {"free card", [] { BarrackModule::instance->SendNormalOne(false, [](auto&) {}); }},
        {"suit", [] { BarrackModule::instance->SendActivationCombination(702); }},
        {"cards", [] { BarrackModule::instance->SendNormalFive(false, [](auto&) {}); }},
        {"dismantle a card", [] { BarrackModule::instance->SendDecomposition(701, 1, {}); }},
        {"donation", [] { SectModule::instance->SendDonation(1, {}); }},
        {"wage", [] { SectModule::instance->SendDrawWage({}); }},
        {"suppress", [] { SectModule::instance->SendSuppress({}); }},
        {"exercise", [] { SectModule::instance->SendExercise(1, {}); }},
        {"task", [] { SectModule::instance->SendAcceptTask(11, {}); }},
        {"promotion", [] { SectModule::instance->SendUpgradeJob({}); }},
        {"vitality", [] { VitalityModule::instance->SendBuy({}); }},
        {"gold", [] { CurrencyModule::instance->SendExchangeGold(1, {}); }},
        {"goods", [] { StoreModule::instance->SendBuy(101, 1, {}); }},
        {"box", [] { BoxModule::instance->SendBuy(*BoxModule::instance->GetBoxes()[0]); }},
        {"bundle", [] { ActivityModule::instance->SendBuyGoods("bundles", "bundle1", 1); }},
        {"wheel", [] { ActivityModule::instance->SendBuyLottery("wheel", "1_5", 5, {}); }},
        {"attempts", [] { AdventureModule::instance->SendBuyChallengeTimes(); }},
        {"sign in", [] { SignModule::instance->SendSign(3, {}); }},
        {"pay", [] { OrderModule::instance->CreateOrder("jade_60"); }},
        {"first gift", [] { FirstChargeModule::instance->SendDrawReward(); }},
        {"pass", [] { WelfareCardModule::instance->SendBatchDraw({}); }},
        {"mails", [] { EmailModule::instance->SendDrawSystemEmails({}); }},
        {"feats", [] { TaskModule::instance->SendReceiveAllRewards(); }},
        {"friends", [] { FriendModule::instance->SendDraw(); }},
        {"travel", [] { TravelModule::instance->SendDrawTravelRewards(); }},
        {"notice", [] { PlayerModule::instance->SendUpdateNotice("hello", {}); }},
    };
    // Each step is settled before the next, so its reply has been applied when the following one
    // builds on it. The trace names the step in a failure.
    for (auto& [what, step] : steps) {
        SCOPED_TRACE(what);
        step();
        settle();
        // A step that the client turns down by itself sends nothing and would test no reply, so it
        // counts as a failure.
        EXPECT_NE(asked(), "");
    }
    // First what the client has pieced together from single replies, then what the login tells it
    // as a whole. The first must be taken before the line is cut.
    auto played = records();
    relogin();
    auto told = records();
    // A member missing after the login reads as an empty text and so shows up as a difference.
    for (auto& [what, record] : played)
        EXPECT_EQ(record, told[what]) << what;
}

TEST_F(PlayersProgress, OutlivesALostLineWhereTheServerDoesNotTellIt)
{
    // At level 4 the sect is still closed, which the check below confirms; otherwise the later one
    // would prove nothing.
    world.player.level = 4;
    enter();
    auto isOpen = [] { return Config::ConditionSettingLO::Get("SECT")->isCurrentOpen(); };
    EXPECT_FALSE(isOpen());
    auto friendly = std::make_shared<NetProto::PlayerBaseVo>(NetProto::PlayerBaseVo{.id = 803});
    // From here to the chat count, the state is set in the client without a request. The server
    // cannot tell it again, so it survives only if the reconnection leaves it alone.
    StoreScoreModule::instance->IsShowPanel = false;
    TeamModule::instance->InviteList = {{friendly, {}, 1, 9'000'000'000'000}};
    ChatModule::instance->ClearChatMessageCount(0);
    // Remembered to notice both a lost history and one that the new login adds a second time.
    size_t messages = ChatModule::instance->ChatMessageDict[0].size();
    world.player.level = 30;
    relogin();
    EXPECT_TRUE(isOpen()) << "the level has risen meanwhile";
    EXPECT_FALSE(StoreScoreModule::instance->IsShowPanel);
    EXPECT_EQ(TeamModule::instance->InviteList.size(), 1u);
    EXPECT_EQ(ChatModule::instance->GetChatMessageCount(0), 0);
    EXPECT_EQ(ChatModule::instance->ChatMessageDict[0].size(), messages);
}

/// "-17001没有配置提示信息!" helps nobody.
TEST_F(PlayersProgress, IsRefusedWithAReason)
{
    enter();
    int32_t codes = 0;
    for (auto type : members::types()) {
        // Types are compared by address, as typeOf gives one description for each type. A single
        // field that is no constant int32_t rules out the whole type.
        auto isCode = [](auto& field) {
            return field.fixed && &field.type() == &typeOf<int32_t>();
        };
        if (type->name.find("Result") == type->name.npos ||
            !std::ranges::all_of(type->fields, isCode))
            continue;
        for (auto& field : type->fields) {
            // For a constant, fixed points to its value, so no object of the type is needed.
            auto code = *static_cast<const int32_t*>(field.fixed);
            auto row = Config::NetResultCodeLO::TryGetValue(code);
            // A missing row and an empty text both fail, and the message names the constant, so
            // all gaps appear in one run.
            EXPECT_TRUE(row && !row->desc.text().empty()) << type->name << "." << field.name;
            ++codes;
        }
    }
    // Guards the search itself: if the filter matched no types, the loop would check nothing and
    // the test would pass.
    EXPECT_GT(codes, 290);
}
