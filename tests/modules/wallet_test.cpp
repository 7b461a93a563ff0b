/*
 * Follows money, items and equipment through the wallet, the cost checks and the shared helpers
 * that word them for the player. The fixture fills the wallet directly and logs in for the level
 * and the bag, so amounts start at 100 gold, 15 jade and two potions. Tests change these through
 * replies or direct calls, then compare events, notices and balances. Several cases sit exactly on
 * a limit, where one more or less changes the answer.
 */
#include "modules/feature_test.h"

#include "engine/files/json.h"
#include "modules/account/account_module.h"
#include "modules/common/common_module.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/item/item_module.h"
#include "modules/player/player_module.h"
#include "modules/sect/sect_module.h"
#include "modules/wallet/currency_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// A player of level 7 with some gold, jade of two kinds and a potion.
struct Wallet : FeatureTest {
    Wallet()
        : FeatureTest({module<AccountModule>(), module<CurrencyModule>(), module<PlayerModule>(),
                       module<ItemModule>(), module<EquipModule>(), module<SectModule>()})
    {
        loadRows({{"CurrencyConfigLO", R"([{"id":1,"name":"gold","icon":"g","quality":2},
                                           {"id":2,"name":"jade"},{"id":9,"name":"iron"}])"},
                  {"ExchangeGoldConfigLO", R"([{"id":4,"costJode":10},{"id":3,"costJode":5}])"},
                  {"ItemConfigLO", R"([{"id":1,"name":"potion"}])"},
                  {"EquipConfigLO", R"([{"id":3,"name":"radio","suitType":1}])"},
                  {"EquipSuitNameConfigLO", R"([{"id":1,"name":" of the guard"}])"}});
        auto wallet = std::make_shared<WalletVo>();
        // Jade and bound jade are kept as one balance of 10 + 5 = 15, the number later tests count
        // from.
        wallet->currencyMap = {
            {CurrencyType::GOLD, 100}, {CurrencyType::JADE, 10}, {CurrencyType::BIND_JADE, 5}};
        AccountModule::instance->walletInfo = std::make_shared<WalletInfo>(wallet);
        login({{11, PlayerVo{.shortId = 9, .level = 7}}, {19, std::vector<ItemVo>{{71, 1, 2}}}});
    }
    int64_t has(CurrencyType kind) const
    {
        return AccountModule::instance->walletInfo->HasCurrency(kind);
    }
};

// Create returns a pointer that is followed unchecked, so the text must be a valid cost.
Config::CostSO cost(std::string_view text)
{
    return *Config::CostSO::Create(text);
}

} // namespace

TEST_F(Wallet, FollowsCostsAndRewards)
{
    std::string heard;
    for (auto kind : {CurrencyType::GOLD, CurrencyType::JADE, CurrencyType::BIND_JADE})
        EventSet::Global().Subscribe(kind, [&](const CurrencyChange& change) {
            heard += filled("{0} {1}>{2} ", change.type, change.oldValue, change.nowValue);
        });
    CurrencyModule::instance->SendExchangeGold(3, [&] { heard += "done "; });
    EXPECT_EQ(asked(), R"(1/1 {"type":3})");
    // The split of the cost of 8 by currency. Only these changes are applied, 15 - 5 - 3 = 7, and
    // the 8 isn't taken on top.
    AnyList changes = {Currency{CurrencyType::BIND_JADE, -5}, Currency{CurrencyType::JADE, -3}};
    reply(success(
        CostAndRewardVo{{{CostType::CURRENCY, 1, 8, changes}}, {{RewardType::CURRENCY, 0, 50}}}));
    // Costs are booked before rewards, and the callback runs last, when the balances are up to
    // date. Bound jade starts from 15 since both kinds share the balance.
    EXPECT_EQ(heard, "BIND_JADE 15>10 JADE 10>7 GOLD 100>150 done ");
    EXPECT_EQ(said(), "panel:RewardTips");
    EXPECT_EQ(has(CurrencyType::INTER_JADE), 7) << "all jade is one balance";
    EXPECT_EQ(has(CurrencyType::DEVOTE), 0);

    // 150 plus this amount doesn't fit in 32 bits, so the balance stops at the largest value
    // instead of turning negative.
    AccountModule::instance->walletInfo->ChangeCurrency(CurrencyType::GOLD, 2'147'483'647);
    EXPECT_EQ(has(CurrencyType::GOLD), 2'147'483'647) << "no gold is lost to an overflow";
}

TEST_F(Wallet, ShowsCurrenciesAsThings)
{
    auto gold = ItemIconFactory::Create(cost("0_0_30"));
    EXPECT_EQ(filled("{0} {1} {2} {3} {4}", gold->GetName(), gold->GetIcon(), gold->GetIconBG(),
                     gold->GetInfo3(), gold->GetOwnedAmount()),
              "gold g quality_2 数量：30 100");
    // A currency's number isn't the id of its row: 0 finds row 1 and 5 finds row 9. A number
    // without a row still gives an object, with an empty name.
    EXPECT_EQ(ItemIconFactory::Create(cost("0_5_1"))->GetName(), "iron");
    EXPECT_EQ(ItemIconFactory::Create(cost("0_99_1"))->GetName(), "");
    auto& offers = CurrencyModule::instance->ExchangeGoldList();
    // Stops the test here if the list is short, before offers[0] is read.
    ASSERT_EQ(offers.size(), 2u);
    EXPECT_EQ(offers[0].ExchangeGoldConfigLO->costJode, 10);
}

TEST_F(Wallet, CostsAreCheckedOneByOne)
{
    // Having exactly the amount is enough, and 15 jade needs both kinds together. When several
    // costs can't be met, only the first is named.
    struct {
        std::vector<Config::CostSO> costs;
        bool isEnough;
        const char* said;
    } cases[] = {
        {{}, true, ""},
        {{cost("0_0_100"), cost("0_1_15"), cost("2_1_2")}, true, ""},
        {{cost("0_0_101"), cost("0_1_16")}, false, "gold不足"},
        {{cost("2_1_3")}, false, "potion不足"},
        {{cost("3_3_1")}, false, "radio不足"},
    };
    for (auto& [costs, isEnough, text] : cases) {
        EXPECT_EQ(CommonModule::Enough(costs, true), isEnough) << text;
        EXPECT_EQ(said(), text);
    }
    // With false the check answers without a notice; a text of one's own takes the place of the
    // usual one.
    EXPECT_FALSE(CommonModule::Enough(cost("0_0_101"), false));
    EXPECT_EQ(said(), "");
    EXPECT_FALSE(CommonModule::Enough(cost("0_0_101"), true, "poor"));
    EXPECT_EQ(said(), "poor");
}

TEST_F(Wallet, HelpersOfAllFeatures)
{
    // The name level stands for the player's level 7: 7 * 10 + 5 = 75, and 7 / 2 is cut to 3.
    EXPECT_EQ(CommonModule::GetValue("level*10+5"), 75);
    EXPECT_EQ(CommonModule::GetValue("level/2"), 3);
    EXPECT_EQ(CommonModule::GetValue(""), 0);
    // Functions such as max aren't understood here, so the formula raises these errors and counts
    // as 0. They have to be announced before the call.
    for (auto error : {"max(level*2,50)", "comma outside of a function", "the formula is invalid"})
        expectError(error);
    allowError("GetValue must answer number"); // with the hot fix that replaces every method
    EXPECT_EQ(CommonModule::GetValue("max(level*2,50)"), 0);

    EXPECT_EQ(CommonModule::ChangeColor("x", 5, 5), "x");
    // Coloured when the first number falls short of the second. The pet variant below colours
    // equal numbers and leaves the larger one plain.
    EXPECT_EQ(CommonModule::ChangeColor("x", 4, 5), "<color=#fe3e3e>x</color>");
    EXPECT_EQ(CommonModule::ChangePetSkillColor("x", 5, 5), "<color=#5ccd6c>x</color>");
    EXPECT_EQ(CommonModule::ChangePetSkillColor("x", 6, 5), "x");

    auto rewards = Config::RewardSO::ReadRewardSOs("2_5_2,0_0_10,2_5_3");
    auto merged = CommonModule::MergeDuplicates(rewards);
    ASSERT_EQ(merged.size(), 2u);
    // The two entries of item 5 become 2 + 3 = 5 in the place of the first one. The input keeps
    // its own amounts.
    EXPECT_EQ(merged[0].amount, 5);
    EXPECT_EQ(merged[1].amount, 10);
    EXPECT_EQ(rewards[0].amount, 2);
    auto sum = CommonModule::MergeDuplicates({{{"HP", 5.f}}, {{"ATTACK", 1.f}, {"HP", 2.f}}});
    EXPECT_EQ(sum["HP"], 7);

    int32_t runs = 0;
    // Empty rewards open no panel, but the callback must still run so that whatever waits for it
    // goes on.
    CommonModule::ShowRewardTips(CommonModule::RewardResults(), [&] { ++runs; });
    CommonModule::ShowRewardPreviewTips(rewards, [&] { ++runs; });
    EXPECT_EQ(said(), "panel:RewardPreviewTips");
    EXPECT_EQ(runs, 2);
}

TEST_F(Wallet, GainsThatReadTheSameAreAddedUp)
{
    loadRows({{"EquipBaseAttrsConfigLO", R"([{"id":8,"grade":2}])"},
              {"EquipBasicConfigLO", R"([{"id":"GRADE_2","content":"fine "}])"}});
    // Attributes 0 have no row, so such a piece gets no grade in front of its name, while 8 leads
    // to grade 2 and "fine ".
    auto radio = [](int32_t attributes) {
        auto piece = std::make_shared<EquipVo>(EquipVo{.baseId = 3, .baseAttrsId = attributes});
        return RewardResult{RewardType::EQUIP, 3, 1, piece};
    };
    RewardResult gold{RewardType::CURRENCY, 0, 2'000'000'000};
    CommonModule::Notify({radio(0), gold, radio(8), radio(0), gold, radio(0)});
    // Pieces are grouped by how they read, so the fine radio stays apart. Twice 2,000,000,000 gold
    // would overflow and is held at the 32-bit maximum.
    EXPECT_EQ(said(), "获得<color=#ffffff>radio of the guard</color> x3; 获得gold x2147483647; "
                      "获得<color=#ffffff>fine radio of the guard</color> x1");
}

TEST_F(Wallet, DescribesPlayers)
{
    loadRows({{"EquipConfigLO", R"([{"id":3,"part":"RING"}])"}});
    login(
        {{11,
          PlayerVo{
              .id = 5, .shortId = 9, .name = "Ayu", .sex = Sex::MALE, .level = 7, .notice = "hi"}},
         {27, SectInfoVo{.sectId = 4}}});
    // The id shown is the shortId 9, not the internal 5. The text is compared whole, so the order
    // of the fields matters too.
    EXPECT_EQ(toJson(CommonModule::PlayerInfo(*PlayerModule::instance)),
              R"({"sex":1,"level":7,"name":"Ayu","fight":0,"id":9,"sect":4,"sign":"hi","rank":"",)"
              R"("dungeon":0,"progress":0})");
    OtherPlayerVo other{.baseInfo = std::make_shared<PlayerBaseVo>(PlayerBaseVo{.level = 40})};
    other.wearEquip[PartType::RING] = std::make_shared<EquipVo>(EquipVo{.baseId = 3});
    other.partLevel[PartType::RING] = 8;
    auto data = CommonModule::PlayerEquip(other);
    EXPECT_EQ(data.level, 40);
    // There is a place for each of six parts, empty or not, and the ring takes the last. A part
    // without a level reads as 0.
    ASSERT_EQ(data.equips.size(), 6u);
    EXPECT_FALSE(data.equips[0]);
    EXPECT_TRUE(data.equips[5]->IsWeared());
    EXPECT_EQ(data.enhanceLv[PartType::ARMS], 0);
    EXPECT_EQ(data.enhanceLv[PartType::RING], 8);
}
