/*
 * Plays the server for the pet module: a test logs a player in with chosen pets, sends a request,
 * checks the JSON that went out and feeds in a reply. The pet list, the fight value and the badges
 * are then read back from the modules. The list changes when a reply succeeds, not when a request
 * is sent. The config rows are loaded in the fixture's constructor, so they are there before own()
 * logs in.
 */
#include "modules/feature_test.h"

#include "modules/equip/equip_module.h"
#include "modules/item/item_module.h"
#include "modules/pet/pet_module.h"
#include "modules/player/player_module.h"

using namespace TQ;
using namespace TQ::NetProto;
using enum PetPosition;

namespace {

// The second value ties the pet to the config rows of petId 1. The last one is its fight, ten
// times the id, so a sum tells which pets were counted.
PetModule::Pet pet(int64_t id, PetPosition position, int32_t level = 1)
{
    return std::make_shared<PetVo>(PetVo{id, 1, level, 1, position, 0, int32_t(id * 10)});
}

/// The left position is open. The player has one bone, which is enough for levels 1 and 3.
struct Pets : FeatureTest {
    Pets()
        : FeatureTest({module<PlayerModule>(), module<ItemModule>(), module<EquipModule>(),
                       module<PetModule>()})
    {
        // Quality row 1 belongs to petId 2: its ATTACK:99 would show up if rows were matched by
        // quality alone. Level 2 asks for two bones, one more than the player has.
        loadRows(
            {{"ItemConfigLO", R"([{"id":1,"name":"bone"}])"},
             {"PetConfigValueLO", R"([{"id":"PetMaxLevel","content":"3"}])"},
             {"PetInBattlePositionConfigLO",
              R"([{"id":"LEFT","level":5},{"id":"RIGHT","level":6}])"},
             {"PetQualityConfigLO", R"([{"id":1,"petId":2,"quality":1,"propertyStr":"ATTACK:99"},
                                             {"id":2,"petId":1,"quality":1,"propertyStr":"ATTACK:5"}])"},
             {"PetLevelConfigLO", R"([
                      {"id":1,"petId":1,"level":1,"upgradeItemStr":"2_1_1","additionStr":"ATTACK:2,HP_MAX:3"},
                      {"id":2,"petId":1,"level":2,"upgradeItemStr":"2_1_2"},
                      {"id":3,"petId":1,"level":3,"upgradeItemStr":"2_1_1"}])"}});
    }
    void own(std::vector<PetModule::Pet> all)
    {
        login({{11, PlayerVo{.level = 5}},
               {19, std::vector<ItemVo>{{1, 1, 1}}},
               {36, PetLoginInfoVo{.petVos = all}}});
    }
    std::string list()
    {
        std::string all;
        for (auto& pet : pets.petLoginInfoVo.petVos)
            all += filled("{0}:{1}:{2} ", pet->id, pet->position, pet->level);
        return all;
    }

    PetModule& pets = *PetModule::instance;
};

} // namespace

TEST_F(Pets, APositionHoldsOneOfThem)
{
    // The null entry must be dropped at login, since list() dereferences each pet it finds.
    own({pet(1, LEFT), nullptr, pet(2, PACK), pet(3, RIGHT)});
    int32_t before = PlayerModule::instance->GetFight();
    pets.SendPetInBattle(2, LEFT, {});
    EXPECT_EQ(asked(), R"(36/4 {"petId":2,"position":0})");
    reply(success(0));
    EXPECT_EQ(list(), "1:PACK:1 2:LEFT:1 3:RIGHT:1 ");
    // Pet 2 with fight 20 takes the place of pet 1 with 10, so the player gains 10.
    EXPECT_EQ(PlayerModule::instance->GetFight() - before, 10);
    pets.SendPetInBattle(3, PACK, {});
    reply(success(0));
    pets.SendPetInBattle(1, LEFT, {});
    reply(Result<int32_t>{{-36001}});
    EXPECT_EQ(list(), "1:PACK:1 2:LEFT:1 3:PACK:1 ");
    EXPECT_EQ(pets.PetSumFight(), 20);
    // Level 1 gives ATTACK 2 and quality 1 gives 5, which makes 7.
    EXPECT_EQ(text(pets.PetMergeAttributesDic(2)), "ATTACK:7,HP_MAX:3");
    EXPECT_EQ(text(pets.PetMergeAttributesDic(9)), "");
}

TEST_F(Pets, ComeGrowAndGoWithTheReplies)
{
    own({pet(1, PACK), pet(2, PACK), pet(3, PACK)});
    pets.SendDevour(2, {1, 3}, {});
    EXPECT_EQ(asked(), R"(36/3 {"petId":2,"petIds":[1,3]})");
    // The request names pets 1 and 3, but the reply lists just pet 1 as spent. The module goes by
    // the reply, so pet 3 stays and pet 4 joins.
    reply(success(UpgradeQualityVo{pet(2, PACK, 2),
                                   {{CostType::PET, 1, 1, *pet(1, PACK)}},
                                   {{RewardType::PET, 1, 1, *pet(4, PACK)}}}));
    EXPECT_EQ(list(), "2:PACK:2 3:PACK:1 4:PACK:1 ");

    allowError("petVo不存在");
    pets.SendDevour(9, {8}, {});
    reply(success(UpgradeQualityVo{pet(9, PACK), {{CostType::PET, 1, 1, *pet(8, PACK)}}, {}}));
    pets.SendResetPet(2, {});
    reply(success(PetResetVo{{{RewardType::EMPTY, 0, 1}}, pet(2, PACK)}));
    EXPECT_EQ(list(), "2:PACK:1 3:PACK:1 4:PACK:1 ");
    EXPECT_EQ(said(), "panel:RewardTips");
}

TEST_F(Pets, BadgesMarkFreePositionsAndLevelsThatThePlayerCanPay)
{
    struct {
        const char* what;
        std::vector<PetModule::Pet> owned;
        // Three counts in a row. The middle one stays 0, as RIGHT opens at level 6 and the player
        // is at 5. At pet level 3 the bone would pay for the row, but PetMaxLevel forbids the
        // rise.
        const char* leftRightAny;
    } cases[] = {
        {"no pets", {}, "000"},
        {"an open position is empty", {pet(1, PACK, 2)}, "100"},
        {"too dear", {pet(1, LEFT, 2)}, "000"},
        {"at the highest level", {pet(1, LEFT, 3)}, "000"},
        {"a fighter can rise", {pet(1, LEFT, 1)}, "101"},
        {"another can rise", {pet(1, LEFT, 2), pet(2, PACK, 1)}, "001"},
        {"a level that the table lacks", {pet(1, LEFT, 0)}, "000"},
    };
    for (auto& [what, owned, expected] : cases) {
        own(owned);
        EXPECT_EQ(filled("{0}{1}{2}", pets.PetBadgeLeftCount(), pets.PetBadgeRightCount(),
                         pets.PetUpgradeCountBadge()),
                  expected)
            << what;
    }
}
