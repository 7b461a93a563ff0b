/*
 * Tests how the bag's stacks follow costs and rewards, how they are filtered, and what names and
 * lines their icons show. The fixture logs in with five stacks; the tests then send uses, push
 * rewards or log in again, and read the stacks back. Replies go to the requests in the order these
 * were sent. Icons are also made straight from rewards, without a stack behind them.
 */
#include "modules/feature_test.h"

#include "modules/icon/item_data.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/icon/pet_data.h"
#include "modules/item/item_module.h"
#include "modules/player/player_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

struct Bag : FeatureTest {
    Bag() : FeatureTest({module<PlayerModule>(), module<ItemModule>()})
    {
        loadRows({{"ItemConfigLO", R"([
                      {"id":1,"name":"potion","itemType":2,"quality":1,"operates":[5,404,6]},
                      {"id":2,"name":"ore","itemType":1,"quality":2},
                      {"id":3,"name":"ruby","itemType":3,"quality":6},
                      {"id":4,"name":"star ruby","itemType":3},
                      {"id":9,"name":"salve","itemType":2,"useLevel":7}])"},
                  {"GemConfigLO", R"([{"id":3,"level":8,"partTypes":["ARMS"]},
                                      {"id":4,"level":9,"partTypes":["ARMS","RING"]}])"},
                  {"PortalLO", R"([{"id":5},{"id":6}])"},
                  {"CurrencyConfigLO", R"([{"id":8,"name":"exp"}])"},
                  {"PetConfigLO", R"([{"id":1,"modelId":1}])"},
                  {"PetQualityConfigLO", R"([{"id":1,"var":1,"grade":2},{"id":2,"var":6}])"},
                  {"RoleSkinLO", R"([{"id":1,"name":"wolf"}])"}});
        login({{19,
                std::vector<ItemVo>{{71, 1, 5}, {72, 2, 9}, {73, 3, 3}, {74, 4, 1}, {75, 9, 1}}}});
    }
    ItemModule& bag = *ItemModule::instance;
};

// Takes a list of pointers. A space follows the last name too, so the expected strings end in one.
template <class List>
std::string names(const List& items)
{
    std::string all;
    for (auto& item : items)
        all += item->GetName() + " ";
    return all;
}

} // namespace

TEST_F(Bag, FollowsCostsAndRewards)
{
    int32_t updates = 0;
    EventSet::Global().Subscribe(EventID::UpdatePackItem, [&] { ++updates; });
    int32_t done = 0;
    // Two requests are open at once: the first reply belongs to this one, the second to the use of
    // stack 72.
    bag.SendUseMultiItem(1, 2, [&] { ++done; });
    bag.SendUseSingleItem(72, [&] { ++done; });
    EXPECT_EQ(asked(), R"(19/2 {"baseId":1,"amount":2}; 19/1 {"itemId":72})");

    // Costs name an item row, rewards also a stack. Potions go from 5 to 3, and a cost of 10
    // removes the stack of 9 ores. Stack 75 grows from 1 to 2, stack 80 is made with 4 and grows
    // to 8, and 81 goes to the mail instead of the bag.
    reply(success(ItemUseVo{{{CostType::ITEM, 1, 2}, {CostType::ITEM, 2, 10}},
                            {{RewardType::ITEM, 9, 1, int64_t{75}},
                             {RewardType::ITEM, 9, 4, int64_t{80}},
                             {RewardType::ITEM, 9, 4, int64_t{80}},
                             {RewardType::ITEM, 9, 4, int64_t{81}, true}}}));
    // The toast sums the item over its rewards, the mailed one included: 1 + 4 + 4 + 4 = 13.
    EXPECT_EQ(said(), "包裹空间不足，请查看邮箱; 获得salve x13");
    EXPECT_EQ(Network::Packet::ToString(bag.itemVos),
              R"([{"id":71,"baseId":1,"amount":3},{"id":73,"baseId":3,"amount":3},)"
              R"({"id":74,"baseId":4,"amount":1},{"id":75,"baseId":9,"amount":2},)"
              R"({"id":80,"baseId":9,"amount":8}])");
    // Two costs and the three rewards that reach the bag.
    EXPECT_EQ(updates, 5);
    EXPECT_EQ(done, 1);
    // Takes off a single mark; two for the same item stay.
    bag.RemoveNewItemMark(9);
    EXPECT_EQ(bag.newItems, (std::vector{9, 9}));

    reply(Result<ItemUseVo>{{-19001}});
    EXPECT_EQ(done, 1) << "a failure changes nothing";
    EXPECT_EQ(bag.GetItemAmount(9), 2) << "the first stack counts";
    EXPECT_EQ(bag.GetItemAmount(2), 0);
}

TEST_F(Bag, TakesOnlyStacks)
{
    // Null and text in the list are passed over without losing the stacks around them.
    login({{19, AnyList{ItemVo{71, 1, INT32_MAX}, Any(), "no stack", ItemVo{72, 2, 1}}}});
    EXPECT_EQ(names(bag.GetAll(UI::PackType::All)), "ore potion ");
    // Nine more would overflow the amount, so it stays at its maximum.
    push(11, -1, std::vector<RewardResult>{{RewardType::ITEM, 1, 9, int64_t{71}}});
    EXPECT_EQ(bag.GetItemAmount(1), INT32_MAX);
}

TEST_F(Bag, IsListedByKind)
{
    EXPECT_EQ(names(bag.GetAll(UI::PackType::All)), "ore salve potion star ruby ruby ");
    EXPECT_EQ(names(bag.GetAll(UI::PackType::Material)), "ore star ruby ruby ");
    EXPECT_EQ(names(bag.GetAll(UI::PackType::Consumables)), "salve potion ");
    EXPECT_EQ(names(bag.GetAllGems(false)), "ruby ");
    EXPECT_EQ(names(bag.GetGems(PartType::RING)), "star ruby ");
    EXPECT_EQ(bag.GetMaxCount(), 0);
}

TEST_F(Bag, ThingsShowWhatTheirTablesSay)
{
    expectError("PortalLO 不存在id:404");
    // The potion is the second consumable. Of its operates 5, 404 and 6 the one without a row is
    // logged and dropped.
    EXPECT_EQ(bag.GetAll(UI::PackType::Consumables)[1]->GetOperates().size(), 2u);

    // info joins an icon's four lines with bars; owned is what the bag holds, not the reward's
    // amount. exp has no quality, so its later lines move up.
    struct {
        RewardResult reward;
        const char* name;
        const char* info;
        int64_t owned;
    } cases[] = {
        {{RewardType::ITEM, 1, 3}, "potion", "类型：消耗品|品质：普通|要求：0级|数量：3", 5},
        {{RewardType::ITEM, 3, 1}, "ruby", "类型：材料|品质：超凡|要求：0级|数量：1", 3},
        {{RewardType::EXP, 77, 10}, "exp", "类型：货币|要求：0级|数量：10|", 0},
        {{RewardType::PET, 1, 1}, "<color=#1ee719>wolf</color>", "|||", 0},
        {{RewardType::EMPTY, 0, 1}, "", "|||", 0},
    };
    for (auto& [reward, name, info, owned] : cases) {
        auto data = ItemIconFactory::Create(reward);
        EXPECT_EQ(data->GetName(), name);
        EXPECT_EQ(filled("{0}|{1}|{2}|{3}", data->GetInfo1(), data->GetInfo2(), data->GetInfo3(),
                         data->GetInfo4()),
                  info);
        EXPECT_EQ(data->GetOwnedAmount(), owned) << name;
        EXPECT_TRUE(data->GetOperates().empty()) << name << " is not the player's";
    }
    EXPECT_EQ(PetData(std::make_shared<PetVo>(PetVo{.baseId = 1, .qualityId = 2})).GetName(), "");

    // A type without an icon gives null, while an unknown item still gives an icon with an empty
    // name.
    expectError("ItemIconData Create错误，RCVEnum:WELFARE_CARD,code:5,amount:1");
    EXPECT_FALSE(ItemIconFactory::Create(RewardResult{RewardType::WELFARE_CARD, 5, 1}));
    expectError("ItemConfigLO 不存在id:404");
    EXPECT_EQ(ItemIconFactory::Create(RewardResult{RewardType::ITEM, 404, 1})->GetName(), "");
}
