/*
 * Checks how the player's level, experience, attributes and combat power follow from the login,
 * from pushed rewards and from what is worn. Most values come from small config tables, so the
 * expected numbers can be worked out by hand. Fixture tests that need a player call begin() first,
 * and replies are then given to the requests in the order they were sent. The last tests look at
 * the attribute formulas and their display, including a weight that a script replaces while the
 * game runs.
 */
#include "app/hot_source.h"
#include "modules/feature_test.h"

#include "app/hot/ref_type.h"
#include "app/sdk/unite_sdk.h"
#include "engine/scene/object.h"
#include "modules/armor/armor_module.h"
#include "modules/equip/equip_module.h"
#include "modules/item/item_module.h"
#include "modules/needs.h"
#include "modules/player/attribute_common.h"
#include "modules/player/player_module.h"
#include "modules/types.h"

using namespace TQ;
using namespace TQ::NetProto;
using Config::AttributeCommon;

namespace {

/// Counts what the platform is told of the role.
class Uploads : public BaseSDK {
public:
    void UploadRoleData(UploadActionType) override { ++count; }
    int32_t count = 0;
    REFLECT_DERIVED(Uploads, BaseSDK)
};

struct PlayerTest : FeatureTest {
    PlayerTest()
        : FeatureTest({module<PlayerModule>(), module<ItemModule>(), module<EquipModule>(),
                       module<ArmorModule>()})
    {
        loadRows({{"LevelSettingLO", R"([{"id":5,"exp":100,"property":"HP_MAX:1000,ATTACK:100"},
                                         {"id":6,"exp":200}, {"id":7,"property":"ATTACK:1"}])"},
                  {"RoleConfigLO", R"([{"id":"FEMALE","defaultAttr":"ATTACK:3"}])"},
                  {"RoleSkinLO", R"([{"id":2,"icon":"she"}])"},
                  {"EquipConfigLO", R"([{"id":1,"part":"ARMS"}])"},
                  {"ItemConfigLO", R"([{"id":1,"itemType":1}])"},
                  {"AttributeConfigLO", R"([{"id":"HP_MAX","content":"life","isShow":true},
                                            {"id":"CRIT_RATE","content":"luck","isRate":true}])"}});
        // The hook captures this, so it must not be called once the fixture is gone.
        needs::setShownFight = [this](int32_t fight) { shownFight = fight; };
    }
    // The login makes the equip module send a request, and the reply at the end answers it. Left
    // open, that request would take the first reply meant for the test.
    void begin(const PlayerVo& vo)
    {
        login({{11, vo}, {19, std::vector<ItemVo>{{1, 1, 3}}}, {21, EquipLoginInfo()}});
        reply(success(std::vector<Shared<EquipVo>>{
            std::make_shared<EquipVo>(EquipVo{.id = 1, .baseId = 1})}));
    }

    PlayerModule& player = *PlayerModule::instance;
    // Stays -1 until a fight is reported, which tells "never shown" from a fight of 0.
    int32_t shownFight = -1;
};

} // namespace

TEST_F(PlayerTest, IsNobodyBeforeTheLogin)
{
    EXPECT_EQ(player.GetSex(), Sex::MALE);
    EXPECT_EQ(player.GetFight(), 0);
    EXPECT_FALSE(player.IsSelf(0));
    EXPECT_EQ(player.GetNotice(), "这个家伙很懒，什么都没有留下！");
    EXPECT_EQ(PlayerModule::GetIcon(Sex::FEMALE), "she");
    EXPECT_EQ(PlayerModule::GetIcon(Sex::MALE), "");
    EXPECT_EQ(PlayerModule::GetIconEx(Sex::FEMALE), "img_touxiang_2");
}

TEST_F(PlayerTest, RisesWithExperience)
{
    begin({.id = 9, .level = 5, .exp = 90});
    // HP_MAX counts once and ATTACK four times: 1000 + 4 * 100 = 1400.
    EXPECT_EQ(shownFight, 1400);
    EXPECT_EQ(player.GetMaxExp(), 100);
    // Put in place after begin(), so nothing reported during the login gets into the count.
    auto& platform = SceneObject::create("SDK").add<Uploads>();
    UniteSDK::current = &platform;
    int32_t changes = 0;
    EventSet::Global().Subscribe(EventID::PlayerLevelChange, [&] { ++changes; });
    // The first argument is the experience gained, not the new total; the second is the level the
    // server says was reached.
    auto gain = [&](int64_t exp, int32_t level) {
        push(
            11, -1,
            std::vector<RewardResult>{{RewardType::EXP, 0, 1,
                                       std::make_shared<CurrentInfo>(CurrentInfo{exp, 5, level})}});
    };
    gain(5, 5);
    EXPECT_EQ(player.GetExp(), 95);
    // 95 + 215 = 310. Level 5 takes 100 and level 6 takes 200, which leaves 10 at level 7.
    gain(215, 7);
    EXPECT_EQ(player.GetExp(), 10);
    EXPECT_EQ(player.GetLevel(), 7);
    EXPECT_EQ(player.GetAttrValue("ATTACK"), 1);
    EXPECT_EQ(shownFight, 4) << "the next gain is counted from the new level's power";
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(platform.count, 1) << "only a new level is news to the platform";
    // Row 8 is missing on the way to level 9, so the level stays 7. The error has to be announced
    // before the push that raises it.
    expectError("LevelSettingLO 不存在id:8");
    gain(5, 9);
    EXPECT_EQ(player.GetLevel(), 7);
}

TEST_F(PlayerTest, FightsWithWhatItWearsOrWithBareHands)
{
    begin({.sex = Sex::FEMALE, .level = 7});
    auto total = [&] { return text(player.GetTotalAttrDict()); };
    // Level 7 gives ATTACK 1 and the role's default adds 3.
    EXPECT_EQ(total(), "HP_MAX:0,ATTACK:4");
    // The stack of three items is one entry, the unworn equipment the other.
    EXPECT_EQ(player.GetPackItems(UI::PackType::All).size(), 2u);
    EXPECT_EQ(player.GetPackItems(UI::PackType::Material).size(), 1u);
    // The weapon's row has no attributes, yet wearing it takes away the default 3 and leaves the
    // level's ATTACK 1.
    EquipModule::instance->SendWearEquip(EquipModule::instance->allEquips[0]);
    reply(success(WearEquipVo()));
    EXPECT_EQ(total(), "HP_MAX:0,ATTACK:1");
    EXPECT_EQ(player.GetPackItems(UI::PackType::Equip).size(), 0u);
}

TEST_F(PlayerTest, AsksForNoticesAndProfiles)
{
    begin({.id = 9});
    // Drops the request that begin() caused, so that the list checked below holds just this test's
    // own.
    asked();
    player.SendUpdateNotice("hi", {});
    // The reply brings no text: the notice kept is the one that was sent.
    reply(0);
    EXPECT_EQ(player.GetNotice(), "hi");
    player.SendViewOther(4);
    reply(success(OtherPlayerVo()));
    player.SendViewOther(4);
    reply(Result<OtherPlayerVo>());
    EXPECT_EQ(asked(), R"(11/1 {"notice":"hi"}; 11/2 {"otherId":4}; 11/2 {"otherId":4})");
    EXPECT_EQ(said(), "panel:PlayerInfoPanel");

    // Module 11 gets a string instead of a PlayerVo. The notice request and its reply must still
    // pass.
    login({{11, "no record"}});
    player.SendUpdateNotice("nobody's", {});
    reply(0);
    EXPECT_EQ(player.GetLevel(), 0);
}

TEST(Attributes, AreWorthCombatPower)
{
    struct {
        Config::AttributeMap attributes;
        // CRIT_RATE needs CRIT_VALUE to count: ATTACK 100 with the rate alone stays at 4 * 100.
        // EVA_RATE 0.2 lifts 1000 to 1250.
        float fight;
    } cases[] = {
        {{}, 0},
        {{{"HP_MAX", 1000}, {"ATTACK", 100}}, 1400},
        {{{"HP_MAX", 1000}, {"ATTACK", 100}, {"CRIT_RATE", 0.1f}, {"CRIT_VALUE", 1.5f}}, 2060},
        {{{"ATTACK", 100}, {"CRIT_RATE", 0.1f}}, 400},
        {{{"HP_MAX", 1000}, {"EVA_RATE", 0.2f}}, 1250},
        {{{"HP_MAX", 1000}, {"BLOCK_RATE", 0.1f}}, 1125},
        {{{"CURE_ADD", 10}, {"CURE_RATE", 0.1f}}, 75},
        {{{"ATTACK_INTERVAL", 9}, {"ATTACK_SPEED", 9}, {"UNHARM_RATE", 9}}, 0},
        {{{"ATTACK", 10}, {"ICE_ADD", 0.5f}, {"RPG_ADD", 2}, {"MP_MAX", 3}}, 158},
    };
    for (auto& [attributes, fight] : cases)
        EXPECT_NEAR(AttributeCommon::GetEquipFight(attributes), fight, 0.001) << text(attributes);
}

TEST_F(PlayerTest, WeighsAttributesAsAScriptWants)
{
    registerModuleTypes();
    begin({.level = 5});
    HotSource::load("{name = 'Hot.Weights', methods = {{'Change', function()"
                    "  Config.AttributeCommon.ATTACK = function(attack) return attack / 2 end"
                    " end, static = true}}}");
    EXPECT_EQ(player.GetFight(), 1400);
    qel::RefType(*qel::IL::Help::GetTypeByFullName("Hot.Weights")).InvokeMethod("Change");
    // The script halves ATTACK instead of counting it four times: 1000 + 100 / 2 = 1050. No event
    // comes in between, so GetFight must work out the sum anew.
    EXPECT_EQ(player.GetFight(), 1050);
    qel::hotMgr::ReleaseAll();
    EXPECT_EQ(player.GetFight(), 1400);
}

TEST_F(PlayerTest, ReadsAttributes)
{
    EXPECT_EQ(AttributeCommon::ToAttributeStr({{"HP_MAX", 12.5f}, {"CRIT_RATE", 0.05f}}),
              "life<color=#1ee719>+12.5</color>  luck<color=#1ee719>+5%</color>");
    EXPECT_EQ(AttributeCommon::GetAttributeInfo("CRIT_RATE", 0).value, "0");
    EXPECT_EQ(AttributeCommon::GetAttributeInfo("CRIT_RATE", 0.06999999f).value, "7%");
    // The float difference is a little under 0.01, so the text has to be rounded or it would not
    // read 1%.
    EXPECT_EQ(AttributeCommon::ValueText(0.95f - 0.94f, true), "1%");
    EXPECT_EQ(AttributeCommon::ValueText(12.4f - 12.1f, false), "0.3");
    EXPECT_EQ(AttributeCommon::ValueText(0.12345f, true), "12.345%");
    EXPECT_EQ(AttributeCommon::GetAttributeInfo("MISSING", 3).value, "0");
}
