/*
 * Builds a battle in which only what a test puts there acts, so that a skill's effects come out in
 * exact numbers. `begin` must come first: it stops the hero from aiming, lays the test's rows over
 * the real tables and opens the room through `beginAnew`. Then a test sets dummies and walls at
 * offsets from `start`, casts straight through the skill manager and lets `playOut` wait for the
 * projectiles.
 */
#pragma once
#include "battle/battle_test.h"
#include "battle/projectiles/block.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/layer.h"
#include "battle/skills/skill_mgr.h"
#include "battle/skills/skill_target.h"
#include "config/records/load_rows.h"
#include "engine/files/files.h"
#include "engine/reflection/hotfix.h"
#include "modules/pet/pet_module.h"
#include "test_files.h"

/// An empty room in which nobody does anything of their own. The hero has 100 attack and 1000 HP,
/// and so has every dummy.
class Arena : public BattleTest {
public:
    static constexpr int32_t DUMMY = 9000;
    static inline const Vector2 start{3.75f, 3};

    // The slot is found by name and is not this object's own, so its filling has to be taken out
    // again.
    ~Arena() override { aiming_->clear(); }

    /// The rows come on top of those of content/.
    void begin(std::vector<Config::TableRows> tables = {})
    {
        enter();
        aiming_->fill([](auto) { return Any(); });
        TQ::PetModule::instance->petLoginInfoVo.petVos.clear();
        std::string dummies = R"([{"id": 9000, "model": 201, "mpReward": 7}])";
        // A test's own monster rows get the dummy's in front: `[{A}]` becomes `[{"id": 9000,
        // ...},{A}]`. So their JSON must begin with the bracket itself.
        if (auto own = std::ranges::find(tables, "MonsterConfigLO", &Config::TableRows::table);
            own != tables.end())
            own->json.replace(0, 1, dummies.replace(dummies.size() - 1, 1, ","));
        else
            tables.push_back({"MonsterConfigLO", dummies});
        // `[A]` from the test and `[B]` from content/ become `[A,B]`. A table without such a file
        // stays as it is.
        for (auto& [table, json, variant] : tables)
            if (auto own = files::readText(testFile("../content/Tables/" + table + ".json")))
                json = json.substr(0, json.rfind(']')) + "," + own->substr(own->find('[') + 1);
        loadRows(tables);
        beginAnew();
    }
    /// With another hero, for one never loses all that its buffs have given it.
    void beginAnew()
    {
        room("forest_rest");
        hero().setPosition(start);
        hero().setAngle(0);
        reset(hero());
    }

    static void reset(TQ::ObjectBase& actor, Config::AttributeMap attributes = {})
    {
        // `insert` leaves a key that is already there, so the caller's values win: with HP_MAX 50
        // given, only ATTACK and ATTACK_SPEED are added. CURRENT_HP comes last, as it is taken
        // from the new HP_MAX.
        actor.attSet->ResetAdditionAtt({});
        attributes.insert({{"HP_MAX", 1000}, {"ATTACK", 100}, {"ATTACK_SPEED", 1}});
        actor.attSet->InitBaseAtt(attributes, false);
        actor.attSet->InitAtt("CURRENT_HP", actor.attSet->HP_MAX);
    }
    /// So far from where the hero began.
    TQ::Monster& dummy(Vector2 offset, int32_t id = DUMMY)
    {
        // The monster need not be there at once. A longer list tells that it has come, and the
        // last in it is taken for the new one.
        size_t before = monsters().size();
        logic().CreateMonster(id, start + offset);
        playUntil("the dummy", [&] { return monsters().size() > before; });
        logic().allMonsterDeath = false;
        reset(*monsters().back());
        return *monsters().back();
    }
    /// Across the hero's way to the top, unless it stands elsewhere.
    static SceneObject& wall(TQ::BlockType type, Vector2 offset = {0, 1.5f})
    {
        auto& wall = SceneObject::create("Wall", &TQ::TerrainLoad::currentTerran->object());
        wall.setPosition(start + offset);
        wall.setLayer(Layer::block);
        wall.add<BoxCollider>().set({}, {3, 0.3f, 1});
        wall.add<TQ::BlockMono>().type = type;
        return wall;
    }
    static double lost(const TQ::ObjectBase& actor)
    {
        return actor.attSet->HP_MAX - actor.attSet->CURRENT_HP;
    }

    static void cast(int32_t skill, TQ::ObjectBase& caster, TQ::ObjectBase& target)
    {
        caster.skillMgr->FireGlobal(skill, std::make_shared<TQ::SkillTarget>(&target));
    }
    static void cast(int32_t skill, Vector2 offset)
    {
        hero().skillMgr->FireGlobal(skill, std::make_shared<TQ::SkillTarget>(start + offset));
    }
    static std::vector<TQ::Battle::Fly*> flying()
    {
        std::vector<TQ::Battle::Fly*> all;
        for (auto& one : TQ::BattleMgr::instance->flyMgr->flys)
            if (one.fly)
                all.push_back(one.fly.get());
        return all;
    }
    /// Until the projectiles of a cast have come and gone.
    void playOut()
    {
        // Without this first wait the second would be over at once, before anything has flown.
        playUntil(
            "a projectile", [] { return !flying().empty(); }, 3);
        playUntil(
            "the last projectile", [] { return flying().empty(); }, 10);
    }

private:
    hotfix::Slot* aiming_ = hotfix::find("TQ.LocalPlayer", "__Hotfix_FindTarget");
};
