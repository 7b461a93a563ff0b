/*
 * Plays one room of a battle for each combination of weapon, clothes, arms and armor. Armor and
 * fashion are set on the server before enter(), while the weapon is put into the client's
 * EquipModule afterwards.
 */
#include "battle/battle_test.h"

#include "modules/equip/equip_module.h"
#include "net/messages/armor.h"
#include "net/messages/fashion.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

struct Outfit {
    int32_t weapon, clothes, arms, armor;
};

struct Outfits : BattleTest, testing::WithParamInterface<Outfit> {};

} // namespace

/// A model, a bone or a skill that the tables name in vain shows in the log.
TEST_P(Outfits, AreFitForABattle)
{
    auto [weapon, clothes, arms, armor] = GetParam();
    world.give("13_3_1");
    world.kept<ArmorLoginInfo>(48)->wearArmor = armor;
    world.kept<FashionLoginInfo>(31)->wear = {{FashionType::CLOTHES, clothes},
                                              {FashionType::ARMS, arms}};
    enter();
    EquipModule::instance->WearedEquips[0] = std::make_shared<EquipData>(weapon, 1);
    chapter(1);
    // Enough health for the hero to last until the room is complete.
    giveHero("HP_MAX", 1e6);
    hero().setIsAutoBattle(true);
    playUntil("monsters", [&] { return !monsters().empty(); });
    playFor(1);
    // The weapon id names the picture, so two outfits with the same weapon would share one.
    picture(filled("outfit_{0}", weapon));
    playUntil("the end of the room", [&] { return logic().isLogicComplete; });
}

INSTANTIATE_TEST_SUITE_P(Weapons, Outfits,
                         testing::Values(Outfit{10025, 1, 0, 1}, Outfit{10026, 2, 21, 2},
                                         Outfit{10027, 3, 31, 3}));
