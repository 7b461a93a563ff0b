/*
 * Puts the hero into real rooms and into an arena with hand-made blocks, and checks where it
 * shoots, whom a skill meets, how it walks along obstacles and how often a monster touches it.
 * Positions are set directly, then the battle plays for a fixed time and the outcome is read.
 */
#include "battle/arena.h"

#include "battle/actors/state_mgr.h"
#include "battle/projectiles/fly_mgr.h"
#include "foundation/utility/direction.h"
#include "modules/pet/pet_module.h"

using namespace TQ;

namespace {

/// The hero alone with what its room holds.
class Heroes : public BattleTest {
public:
    void begin(const std::string& name)
    {
        enter();
        // Cleared before the room begins, so that no pet takes part in the fight.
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
        // Old shots are removed first; a higher `flyId` afterwards then means that something new
        // was fired. The monsters are frozen for longer than the 1.5 seconds, so it comes from the
        // hero.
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
    // No frame passes between the death and the skill, so `FireSkill` itself has to find another
    // target.
    all[0]->attSet->setCurrentHp(0);
    EXPECT_TRUE(hero().FireSkill(2002));
    ASSERT_TRUE(hero().targetObj());
    EXPECT_FALSE(hero().targetObj()->isDeath());
}

struct Walks : Arena {
    Walks() { begin(); }

    static SceneObject& block(BlockType type, Vector2 offset, Vector3 size)
    {
        auto& block = wall(type, offset);
        block.get<BoxCollider>()->set({}, size);
        return block;
    }
    /// Where it stands after two seconds.
    Vector2 walk(Vector2 from, float facing)
    {
        hero().setPosition(from);
        hero().BeginMove();
        hero().setAngle(facing);
        playFor(2);
        hero().EndMove();
        return hero().position();
    }
};

TEST_F(Walks, LeadAcrossWaterButNotThroughTheStonesInIt)
{
    giveHero("WALK_WATER", 1);
    // The near side lies at 1.5 - 0.15 = 1.35, and the hero has to halt shortly before it, at
    // about 1.2, although water covers the stone.
    for (auto type : {BlockType::Stone, BlockType::Water})
        block(type, {0, 1.5f}, {20, 0.3f, 1});
    EXPECT_NEAR(walk(start, 0).y, start.y + 1.2f, 0.15f);
    block(BlockType::Water, {}, {20, 20, 1});
    Vector2 along = walk(start, 30);
    EXPECT_NEAR(along.y, start.y + 1.2f, 0.15f);
    EXPECT_GT(along.x, start.x + 1) << "it slides";
}

TEST_F(Walks, EndBeforeATurnedStoneAtTheEdgeOfTheRoom)
{
    Vector2 edge(100, start.y);
    // Brings the far point back to the border of the room.
    TerrainLoad::currentTerran->CheckPosition(edge);
    // Half the diagonal of the stone is 1.41, so straight above `edge` its side begins at 2.2 -
    // 1.41 = 0.79. The hero has to stop below that.
    Vector2 center = edge + Vector2(-1.1f, 1.1f); // its side leads along the way of the hero
    block(BlockType::Stone, center - start, {2, 2, 1}).setLocalEulerAngles({0, 0, 45});
    Vector2 end = walk(edge, 45);
    EXPECT_LT(end.y, edge.y + 0.6f);
    EXPECT_FALSE(TerrainLoad::Raycast(end));
}

TEST_F(Walks, AMonsterThatWasPushedAwayTouchesNoMore)
{
    int touches = 0;
    auto slot = hotfix::find("TQ.AttHelp", "__Hotfix_OnColliderDamage");
    // Counts the touches and still lets the original deal with them.
    slot->fill([&](std::span<Any> args) { return ++touches, slot->callOriginal(args); });
    for (float angle = 0; angle < 360; angle += 15) {
        touches = 0;
        auto& monster = dummy(XTools::Utility::ToDir(angle) * 0.5f);
        playFor(1.5);
        EXPECT_EQ(touches, 1) << angle;
        monster.Destroy();
    }
    // The function refers to locals of this test, so it must not stay in the slot.
    slot->clear();
}

} // namespace
