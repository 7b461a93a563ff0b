#include "battle/battle_test.h"

#include "battle/actors/state_mgr.h"
#include "battle/projectiles/fly_mgr.h"
#include "modules/pet/pet_module.h"

using namespace TQ;

namespace {

/// The hero alone with what its room holds.
class Heroes : public BattleTest {
public:
    void begin(const std::string& name)
    {
        enter();
        PetModule::instance->petLoginInfoVo.petVos.clear();
        room(name);
        giveHero("HP_MAX", 1e6);
    }
};

TEST_F(Heroes, OneThatWalksOnWaterShootsWhereverThereIsGround)
{
    begin("street_3");
    giveHero("WALK_WATER", 1);
    struct {
        const char* what;
        Vector2 place;
        bool shoots;
    } cases[] = {{"at the lower edge", {3.75f, 1.55f}, true},
                 {"at a crate", {3.75f, 3.9f}, true},
                 {"over the water", {1.5f, 7.5f}, false}};
    for (auto& [what, place, shoots] : cases) {
        hero().setPosition(place);
        BattleMgr::instance->flyMgr->Release();
        int32_t before = BattleMgr::instance->flyMgr->flyId;
        for (auto& monster : monsters())
            monster->stateMgr->Enter(StateType::Frozen, 9.0f);
        playFor(1.5);
        EXPECT_EQ(BattleMgr::instance->flyMgr->flyId > before, shoots) << what;
    }
}

TEST_F(Heroes, ASkillTappedAsItsTargetDiesMeetsTheNextOne)
{
    begin("street_1");
    hero().stateMgr->Enter(StateType::Prison); // it doesn't shoot
    auto all = monsters();
    ASSERT_GT(all.size(), 1u);
    hero().setTargetObj(all[0].get());
    all[0]->attSet->setCurrentHp(0);
    EXPECT_TRUE(hero().FireSkill(2002));
    ASSERT_TRUE(hero().targetObj());
    EXPECT_FALSE(hero().targetObj()->isDeath());
}

} // namespace
