/*
 * Checks how pieces of equipment are summed up, worn, changed and used up, and what the buttons on
 * things do. The fixture logs in with a worn gun and answers the module's own request for the list
 * of pieces, so the tests begin with one piece worn and three in the bag. They then send requests,
 * feed in replies in the same order and compare the bag, the attributes and two texts, asked() and
 * said(). Reading either text empties it, so a comparison covers what has happened since the last
 * one.
 */
#include "modules/feature_test.h"

#include "modules/armor/armor_module.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/item_data.h"
#include "modules/icon/thing_buttons.h"
#include "modules/item/item_module.h"
#include "modules/needs.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_module.h"

using namespace TQ;
using namespace TQ::NetProto;
using Config::EquipCommon;

namespace {

Shared<EquipVo> piece(int64_t id, int32_t baseId, bool isWorn = false)
{
    EquipVo vo{.id = id, .owner = 5, .wear = isWorn, .baseId = baseId};
    // Both ids start at 1, so the piece does not count as recast until baseAttrsId moves away from
    // the original.
    vo.originalBaseAttrsId = vo.baseAttrsId = 1;
    return std::make_shared<EquipVo>(vo);
}

/// A gun (1) is worn on an enhanced part; two helmets (2 is the better one) and a ring lie in the
/// bag.
struct Equipment : FeatureTest {
    Equipment()
        : FeatureTest({module<PlayerModule>(), module<ItemModule>(), module<EquipModule>(),
                       module<ArmorModule>(), module<SkillModule>()})
    {
        loadRows({{"EquipConfigLO", R"([
                  {"id":1,"part":"ARMS","name":"gun","equipLv":30,"color":3,"suitType":1,
                   "operates":[1,2,3,4],"equipSkill":77,"baseAttrsId":1},
                  {"id":2,"part":"PANTS","name":"helmet","equipLv":30,"color":4,"suitType":1},
                  {"id":3,"part":"PANTS","name":"cap","equipLv":9,"color":5},
                  {"id":4,"part":"RING","name":"radio","equipLv":9,"color":5},
                  {"id":5,"part":"ARMS","name":"rifle","equipLv":40,"color":4,
                   "operates":[1,2,3,4]}])"},
                  {"EquipBaseAttrsConfigLO", R"([
                  {"id":1,"nextId":2,"grade":2,"property":"ATTACK:10,HP_MAX:5","cost":"2_1_5",
                   "decomposeReward":"2_1_1"},
                  {"id":2,"property":"ATTACK:20","cost":"2_1_5"},
                  {"id":0,"property":"ATTACK:9"}])"},
                  {"EquipAdditionAttrsConfigLO", R"([{"id":1,"nextId":2,"property":"ATTACK:1"},
                                                {"id":2,"property":"ATTACK:2,CRIT_RATE:0.5"}])"},
                  {"EquipEnhanceConfigLO", R"([{"id":0,"cost":"2_1_5"},{"id":3,"coefficient":2},
                                          {"id":4,"coefficient":5}])"},
                  {"EquipEnhanceFactorConfigLO", R"([{"id":"ARMS_30_ATTACK","factor":7}])"},
                  {"EquipBasicConfigLO", R"([{"id":"COLOR_3","content":"00ff00"},
                                        {"id":"GRADE_2","content":"fine "}])"},
                  {"EquipQualityAttrsConfigLO", R"([{"id":1,"equipLv":30,"quality":3},
                                               {"id":2,"equipLv":30,"quality":4},
                                               {"id":3,"equipLv":40,"quality":3}])"},
                  {"GemConfigLO", R"([{"id":50,"property":"HP_MAX:100"}])"},
                  {"ItemConfigLO", R"([{"id":50,"itemType":3}])"},
                  {"SkillConfigLO", R"([{"id":3,"costItemStr":"2_50_1"}])"},
                  {"PortalLO", R"([
                  {"id":1,"exeUnit":{"ct":"wearEquip"}}, {"id":2,"exeUnit":{"ct":"takeOffEquip"}},
                  {"id":3,"exeUnit":{"ct":"forgeEquip"}}, {"id":4,"exeUnit":{"ct":"lock"}}])"}});
        needs::showFightGain = [this] { ++gains; };
        auto worn = piece(11, 1, true);
        worn->additionAttrs = {2, 1};
        worn->gems = {{0, 50}};
        EquipLoginInfo info;
        info.partEquip = {{PartType::ARMS, worn}};
        info.partEnhanceLv = {{PartType::ARMS, 3}};
        login({{11, PlayerVo{.id = 5}}, {21, info}});
        // Taken before the list arrives. The list repeats piece 11 without additions and gems, yet
        // the tests still count both, so the record from the login stays in use.
        gun = equip.HasEquipOnPart(PartType::ARMS);
        EXPECT_EQ(asked(), "21/1 null");
        reply(success(std::vector{piece(11, 1, true), piece(12, 2), piece(13, 3), piece(14, 4)}));
    }

    std::string bag(bool excludeWorn = true)
    {
        std::string all;
        for (auto& piece : equip.GetAll(excludeWorn))
            all += std::to_string(piece->Vo->id) + " ";
        return all;
    }
    /// The one in the bag with that id.
    EquipPtr held(int64_t id)
    {
        // The id must be in allEquips, because the iterator is dereferenced without a check for
        // the end.
        return *std::ranges::find(equip.allEquips, id, [](auto& piece) { return piece->Vo->id; });
    }

    EquipModule& equip = *EquipModule::instance;
    EquipPtr gun;
    int32_t gains = 0;
};

} // namespace

TEST_F(Equipment, AddsUpWhatIsWorn)
{
    // ATTACK is 10 from the base row, 2 + 1 from the additions and 14 from the enhancement, 27 in
    // all. HP_MAX is 5 from the base row and 100 from the gem.
    EXPECT_EQ(text(equip.AttrDict), "ATTACK:27,HP_MAX:105,CRIT_RATE:0.5");
    EXPECT_EQ(gun->GetName(), "<color=#00ff00>fine gun</color>");
    EXPECT_EQ(gun->GetName4SymbolText(), "#c00ff00fffine gun");
    EXPECT_EQ(gun->GetInfo2(), "品阶：★4");
    EXPECT_EQ(gun->GetLevel(), 3);
    EXPECT_EQ(held(12)->GetLevel(), 1);
    // The factor 7 of ARMS_30_ATTACK is multiplied by the coefficient of the part's level: 2 at
    // level 3, and 5 at level 4, which the true asks for.
    EXPECT_EQ(EquipCommon::GetEnhanceValue(*gun, "ATTACK", false), 14);
    EXPECT_EQ(EquipCommon::GetEnhanceValue(*gun, "ATTACK", true), 35);
    // The next base row gives 20, and the 14 of the enhancement are added again.
    EXPECT_EQ(EquipCommon::GetNextRecastBasic(*gun, "ATTACK"), 34);
    // Addition 2 has no successor and addition 1 leads to row 2, whose attributes are returned.
    EXPECT_EQ(text(EquipCommon::GetNextRecastAddition(*gun)), "ATTACK:2,CRIT_RATE:0.5");
    EXPECT_EQ(EquipCommon::GetRecastCost(*gun->Vo)->amount, 5);
    gun->Vo->baseAttrsId = 2;
    EXPECT_EQ(EquipCommon::GetRecastCost(*gun->Vo), nullptr) << "nothing follows";
    EXPECT_EQ(EquipCommon::GetNextRecastBasic(*gun, "ATTACK"), 0) << "though there is a row 0";
    // A part that was never enhanced uses row 0 with its cost of 5, while row 3, the level of the
    // arms, names no cost.
    EXPECT_EQ(equip.GetEnhanceCost(PartType::RING)->amount, 5);
    EXPECT_EQ(equip.GetEnhanceCost(PartType::ARMS), nullptr);
    EXPECT_EQ(equip.GetArmSkillId(), 77);

    auto stages = equip.GetQualityAttrs();
    // The gun has level 30 and quality 3, which is row 1. Row 2 keeps the level and asks for
    // quality 4.
    EXPECT_EQ(stages.current->id, 1);
    EXPECT_EQ(stages.next->id, 2);
}

TEST_F(Equipment, ChangesPlacesWithTheBag)
{
    EXPECT_EQ(bag(), "12 13 14 ") << "grade, quality, part";
    EXPECT_EQ(bag(false), "12 13 14 11 ");
    // The third reward carries a bare id instead of a piece, and no 16 shows up in the bag.
    push(11, -1,
         std::vector<RewardResult>{{RewardType::EQUIP, 5, 1, piece(15, 5)},
                                   {RewardType::EQUIP, 5, 1, piece(15, 5)},
                                   {RewardType::EQUIP, 5, 1, int64_t{16}}});
    EXPECT_EQ(bag(), "15 12 13 14 ") << "one that comes twice is there once";

    auto rifle = held(15);
    EXPECT_EQ(rifle->GetOperates().size(), 2u);
    equip.SendWearEquip(rifle);
    EXPECT_EQ(asked(), R"(21/2 {"equipId":15})");
    reply(success(WearEquipVo()));
    EXPECT_EQ(bag(false), "12 13 14 11 15 ");
    // The rifle's base row is all that counts: it has no additions or gems, and the factor is
    // given for level 30 while the rifle has level 40, so the part's enhancement adds nothing.
    EXPECT_EQ(text(equip.AttrDict), "ATTACK:10,HP_MAX:5");
    EXPECT_EQ(rifle->GetLevel(), 3) << "the part is enhanced";
    EXPECT_FALSE(gun->IsWeared());
    // A gem stays in the piece that is taken off and does not move to the new one.
    EXPECT_EQ(gun->Vo->gems.size(), 1u);
    EXPECT_EQ(gains, 1);

    equip.SendTakeOffEquip(rifle);
    reply(success(TakeOffEquipVo()));
    EXPECT_EQ(bag(false), "12 13 14 11 15 ");
    EXPECT_TRUE(equip.AttrDict.empty());

    auto linked = std::make_shared<EquipData>(std::make_shared<EquipVo>(*rifle->Vo));
    equip.SendLockOrUnlockEquip(linked, {}); // another record of it, as from the chat
    reply(0);
    // The reply must lock the module's own record of piece 15, although the request was made with
    // a copy. Of the five pieces four can then be taken apart.
    EXPECT_EQ(equip.GetResloveEquips().size(), 4u);
    int32_t done = 0;
    equip.SendDecomposition({held(12), held(13)}, [&] { ++done; });
    EXPECT_EQ(asked(), R"(21/3 {"equipId":15}; 21/8 {"equipId":15}; 21/4 {"ids":[12,13]})");
    // The reply names piece 12 alone, yet 13 leaves the bag too, so the ids that were asked for
    // count.
    reply(success(EquipDecompositionVo{{{CostType::EQUIP, 2, 1, "12"}}, {}, 40}));
    EXPECT_EQ(bag(), "15 11 14 ");
    EXPECT_EQ(done, 1);
    EXPECT_EQ(equip.DecompositionAmount, 40);

    equip.SendMosaic(gun, 50, 0, {});
    // The paid piece is named by its id as text, and it leaves the bag though the request was
    // about a gem.
    reply(success(std::vector<CostItemResult>{{CostType::EQUIP, 4, 1, "14"}}));
    EXPECT_EQ(bag(), "15 11 ") << "a piece may be the price of something else";

    equip.SendEquipRecast(rifle);
    reply(success(EquipRecastVo{{}, std::make_shared<EquipVo>(*rifle->Vo)}));
    EXPECT_EQ(bag(false), "15 11 ") << "it has been taken off before the answer came";
}

TEST_F(Equipment, Grows)
{
    int32_t done = 0;
    auto onDone = [&] { ++done; };
    equip.SendEquipEnhance(PartType::ARMS, true, onDone);
    // At level 4 the enhancement gives 35, and with 10 from the base row and 3 from the additions
    // that makes 48.
    reply(success(EquipEnhanceVo{{}, PartType::ARMS, 4}));
    EXPECT_EQ(equip.GetAttrValue("ATTACK"), 48);
    equip.SendMosaic(gun, 50, 1, onDone);
    reply(success(std::vector<CostItemResult>()));
    EXPECT_EQ(equip.GetAttrValue("HP_MAX"), 205);
    equip.SendDismountGem(gun, 1, onDone);
    // The record in the reply replaces the whole old one. It has neither gems nor additions, so
    // HP_MAX falls from 205 to 5 and not to 105.
    reply(success(DismountVo{{}, piece(11, 1, true)}));
    EXPECT_EQ(equip.GetAttrValue("HP_MAX"), 5);
    equip.SendEquipRecast(gun);
    auto recast = piece(11, 1, true);
    // 2 differs from the original 1, which marks the piece as recast. ATTACK becomes 20 + 35, as
    // the additions went with the record replaced before.
    recast->baseAttrsId = 2;
    reply(success(EquipRecastVo{{}, recast}));
    EXPECT_EQ(equip.GetAttrValue("ATTACK"), 55);
    EXPECT_TRUE(equip.HasEquipOnPart(PartType::ARMS)->IsRecasted());
    equip.SendEquipRecast(gun);
    reply(success(EquipRecastVo()));
    equip.SendDismountGem(gun, 2, {});
    reply(success(DismountVo()));
    EXPECT_EQ(equip.GetAttrValue("ATTACK"), 55) << "a reply without the piece changes none";
    equip.SendViewEquip(9);
    reply(success(*piece(9, 1)));
    equip.SendViewEquip(9);
    // An answer without a record brings the message instead of the tips panel.
    reply(Result<EquipVo>());

    EXPECT_EQ(asked(), R"(21/5 {"prat":0,"times":10}; 21/7 {"equipId":11,"gemId":50,"index":1}; )"
                       R"(21/10 {"equipId":11,"index":1}; 21/6 {"equipId":11}; )"
                       R"(21/6 {"equipId":11}; 21/10 {"equipId":11,"index":2}; )"
                       R"(21/11 {"equipId":9}; 21/11 {"equipId":9})");
    EXPECT_EQ(said(), "升级成功; 配件装配成功; 配件卸下成功; 改装成功; 配件卸下成功; "
                      "panel:ItemTipsPanel; 无法查到改装备");
    // Three of the calls were given onDone; the others must manage without a callback.
    EXPECT_EQ(done, 3);
    EXPECT_EQ(gains, 5);
}

TEST_F(Equipment, ThreeGemsMakeOne)
{
    auto add = [](int32_t amount) {
        auto& bag = ItemModule::instance->itemVos;
        // The size before the insertion serves as the id, so the entries get different ids.
        bag.push_back(std::make_shared<ItemVo>(ItemVo{int64_t(bag.size()), 50, amount}));
    };
    add(5);
    add(1);
    // Two entries with 5 + 1 gems do not suffice, but a third entry does, so the sum of 6 is not
    // what decides here.
    EXPECT_FALSE(equip.HasGemCanSynthesis());
    add(1);
    EXPECT_TRUE(equip.HasGemCanSynthesis());
    EXPECT_TRUE(equip.CanSynthesis(50));
    EXPECT_FALSE(equip.CanSynthesis(51));
}

TEST_F(Equipment, AndItemsHaveButtons)
{
    // Closing a panel is written to the same text as toasts and opened panels, so said() shows
    // them in their order.
    needs::hidePanel = [](auto name, bool) { needs::toast(filled("close {0}", name)); };
    addThingButtons();
    auto item = [](int32_t amount) {
        return std::make_shared<ItemData>(std::make_shared<ItemVo>(ItemVo{77, 50, amount}));
    };
    // Level 9 is too low for the gun at 30 and just enough for the ring at 9.
    PlayerModule::instance->playerVo->level = 9;
    auto locked = held(13);
    locked->Vo->equipLock = true;
    // A single item sends its request at once, two open the batch panel. For a skill box the
    // request names skill 3, the one whose costItemStr asks for item 50.
    struct {
        const char* name;
        Any thing;
        const char *asked, *said;
    } cases[] = {
        {"useItem", item(2), "", "close ItemTipsPanel; panel:ItemBatchUsePanel"},
        {"useItem", item(1), R"(19/1 {"itemId":77})", ""},
        {"useItem", gun, "", ""},
        {"useItemAsBox", item(1), "", "close ItemTipsPanel; panel:ItemBoxBatchUsePanel"},
        {"useSkillBox", item(2), "", "close ItemTipsPanel; panel:ItemBatchUsePanel"},
        {"useSkillBox", item(1), R"(29/1 {"skillId":3,"useItem":true})", ""},
        {"forgeEquip", IconDataPtr(gun), "", "panel:EquipOperatePanel; close ItemTipsPanel"},
        {"forgeEquip", item(1), "", "close ItemTipsPanel"},
        {"forgeEquip", {}, "", ""},
        {"wearEquip", gun, "", "角色等级不足装备穿戴等级; close ItemTipsPanel"},
        {"wearEquip", held(14), R"(21/2 {"equipId":14})", "close ItemTipsPanel"},
        {"wearEquip", item(1), "", ""},
        {"takeOffEquip", gun, R"(21/3 {"equipId":11})", "close ItemTipsPanel"},
        {"openSingleResloveUI", gun, "", "panel:SingleReslovePanel; close ItemTipsPanel"},
        {"openSingleResloveUI", locked, "", "锁定的装备无法被分解"},
        {"unknown", gun, "", ""},
        {"", gun, "", ""},
        {"useItem", 5, "", ""},
    };
    // Announced before the loop, because some of the things in the table are no icon data.
    expectError("no icon data");
    for (auto& [name, thing, expectedRequest, expectedWords] : cases) {
        Config::ExeUnit button;
        // The name picks what the button does, and a name that nothing answers to must pass
        // without a request or a message.
        button.ct = name;
        button.Exe(thing);
        EXPECT_EQ(asked(), expectedRequest) << name;
        EXPECT_EQ(said(), expectedWords) << name;
    }
}

TEST_F(Equipment, TipsOfAnItemCloseOnceItIsUsed)
{
    needs::hidePanel = [](auto name, bool) { needs::toast(filled("close {0}", name)); };
    addThingButtons();
    Config::ExeUnit button;
    button.ct = "useItem";
    button.Exe(std::make_shared<ItemData>(std::make_shared<ItemVo>(ItemVo{77, 50, 1})));
    // Sending the request closes nothing yet; the panel goes when the success arrives.
    EXPECT_EQ(said(), "");
    reply(Result<ItemUseVo>{0, std::make_shared<ItemUseVo>()});
    EXPECT_EQ(said(), "close ItemTipsPanel");
}
