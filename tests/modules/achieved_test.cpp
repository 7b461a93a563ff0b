/*
 * Checks how achieved() judges goals by the data that a login puts into the equip, dungeon and
 * fashion modules. A table asks for a count that is just reached and for one more, so the two
 * answers together pin the exact count.
 */
#include "modules/achieved.h"

#include "modules/dungeon/dungeon_module.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/feature_test.h"
#include "modules/player/player_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

struct Achieved : FeatureTest {
    Achieved()
        : FeatureTest({module<PlayerModule>(), module<EquipModule>(), module<DungeonModule>(),
                       module<FashionModule>()})
    {
    }
};

} // namespace

TEST_F(Achieved, WhatTheModulesHold)
{
    loadRows({{"DungeonMapConfigLO",
               R"([{"id":11,"chapterId":1,"lv":1},{"id":12,"chapterId":1,"lv":2},
                   {"id":21,"chapterId":2,"lv":1},{"id":22,"chapterId":2,"lv":2}])"},
              {"EquipConfigLO", R"([
                  {"id":1,"equipLv":20,"color":6},{"id":2,"equipLv":19,"color":6},
                  {"id":3,"equipLv":40,"color":7},{"id":4,"equipLv":50,"color":6}])"}});
    // The four worn pieces have ids 1 to 4 and the same baseId. Pieces 1 and 4, at levels 20 and
    // 50 with color 6, are the two that count.
    EquipLoginInfo equips;
    for (int32_t i = 0; i < 4; ++i)
        equips.partEquip[PartType(i)] = std::make_shared<EquipVo>(EquipVo{i + 1, 1, true, i + 1});
    // Chapter 1 stands at map 12, its last, and chapter 2 at map 21 with map 22 still ahead, so
    // one chapter is cleared.
    login({{11, PlayerVo{.id = 1}},
           {21, equips},
           {22, DungeonLoginInfoVo{.chapters = {{1, 12}, {2, 21}}}},
           {31, FashionLoginInfo{{{1, 1}, {2, 1}}, {}}}});
    struct {
        GAType type;
        int32_t enough, tooMuch;
    } cases[] = {{GAType::DungeonClear, 1, 2},  // chapter 2 lacks its last map
                 {GAType::ActiveFashion, 2, 3}, // two are in the wardrobe
                 {GAType::EquipWear, 2, 3}};    // 2 has too low a level, 3 too high a quality
    for (auto [type, enough, tooMuch] : cases) {
        EXPECT_TRUE(achieved(type, enough)) << toText(type);
        EXPECT_FALSE(achieved(type, tooMuch)) << toText(type);
    }
}
