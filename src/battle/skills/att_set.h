#pragma once
#include "battle/actors/object_id.h"
#include "config/rewards.h"
#include "engine/scene/ref.h"

namespace TQ {

/// The attributes that the rules of a battle know by name. Chances, rates and bonuses are
/// fractions.
struct Attributes {
    double HP_MAX = 0, HP_RATE = 0, MP_MAX = 0;
    double ATTACK = 0, ATTACK_RATE = 0;
    double ATTACK_LIFE = 0; // bonus that grows as the actor's HP falls
    double ATTACK_SPEED = 0, ATTACK_SPEED_RATE = 0, ATTACK_INTERVAL = 0;
    double BULLET_REDUCE = 0, ALL_REDUCE = 0; // of a projectile's damage
    double CRASH_REDUCE = 0;                  // of contacts, traps and plain skills
    double UNHARM_RATE = 0;                   // of any damage
    double EVA_RATE = 0, EVA_LIFE = 0;        // the latter grows as the actor's HP falls
    double BLOCK_RATE = 0, CRIT_RATE = 0, CRIT_VALUE = 0, KILL_RATE = 0;
    double CURE_ADD = 0, CURE_RATE = 0, CURE_HPRATE = 0;
    double SHOTGUN_ADD = 0, TWOGUN_ADD = 0, RPG_ADD = 0, CROSSBOW_ADD = 0; // by the hero's weapon
    double PEST_ADD = 0, ICE_ADD = 0, FIRE_ADD = 0, IMPACT_ADD = 0, COMBAT_ADD = 0;
    double EXP_RATE = 0, START_PASSIVE = 0;
    double MOVE_SPEED = 0, MOVE_RATE = 0;
    double TRAJE_FACE = 0, TRAJE_OBLIQUE = 0, TRAJE_SIDE = 0, TRAJE_BACK = 0; // more projectiles
    double BULLET_NUM = 0;                                                    // repeats of a volley
    double BULLET_OBS = 0;  // reflections off walls
    double BULLET_CATA = 0; // leaps from one enemy to the next
    double BULLET_PEN = 0;  // above 0.5: through actors
    double BULLET_SPEED = 0;
    double PET_BULLET = 0, WALK_WALL = 0, WALK_WATER = 0;
    // Not of battles:
    double SECT_DONATION_TIMES = 0, SECT_TASK_INCOME = 0, SECT_EXIT_COST_REDUCE = 0;
    double BARRACK_RECRUIT_INCOME = 0, BARRACK_DECOMPOSITION_INCOME = 0;
    double TIME_INCOME = 0, VITALITY_INCOME = 0, UPGRADE_HEAL = 0, COLD_DOWN = 0;
    double DUNGEON_SWEEP_REDUCE = 0;
    // Kept through every recomputation:
    double CURRENT_HP = 0, CURRENT_MP = 0;
    double CURRENT_HP_ADD = 0; // the last rise of the current HP
    REFLECT(Attributes, HP_MAX, HP_RATE, MP_MAX, ATTACK, ATTACK_RATE, ATTACK_LIFE, ATTACK_SPEED,
            ATTACK_SPEED_RATE, ATTACK_INTERVAL, BULLET_REDUCE, ALL_REDUCE, CRASH_REDUCE,
            UNHARM_RATE, EVA_RATE, EVA_LIFE, BLOCK_RATE, CRIT_RATE, CRIT_VALUE, KILL_RATE, CURE_ADD,
            CURE_RATE, CURE_HPRATE, SHOTGUN_ADD, TWOGUN_ADD, RPG_ADD, CROSSBOW_ADD, PEST_ADD,
            ICE_ADD, FIRE_ADD, IMPACT_ADD, COMBAT_ADD, EXP_RATE, START_PASSIVE, MOVE_SPEED,
            MOVE_RATE, TRAJE_FACE, TRAJE_OBLIQUE, TRAJE_SIDE, TRAJE_BACK, BULLET_NUM, BULLET_OBS,
            BULLET_CATA, BULLET_PEN, BULLET_SPEED, PET_BULLET, WALK_WALL, WALK_WATER,
            SECT_DONATION_TIMES, SECT_TASK_INCOME, SECT_EXIT_COST_REDUCE, BARRACK_RECRUIT_INCOME,
            BARRACK_DECOMPOSITION_INCOME, TIME_INCOME, VITALITY_INCOME, UPGRADE_HEAL, COLD_DOWN,
            DUNGEON_SWEEP_REDUCE, CURRENT_HP, CURRENT_MP, CURRENT_HP_ADD)
};

/// An actor's attributes: a base, what its buffs add, and the values that follow from both.
///
///     attSet->ATTACK * 0.8               // reads
///     attSet->SetItem("ATTACK_SPEED", 1) // writes, and tells the owner's listeners
class AttSet : public Attributes {
public:
    /// All at 0, BULLET_SPEED at 1; without an owner it only stores.
    explicit AttSet(Ptr<IObject> owner);
    AttSet(const AttSet&) = delete;

    double Item(std::string_view name) const; // 0 for a name that it lacks
    void SetItem(std::string_view name, double value);
    /// Without telling anybody, and only a name that the set has.
    void SetAttValue(std::string_view name, double value);
    bool hasAtt(std::string_view name) const;

    /// At 0 the owner dies.
    void setCurrentHp(double hp);
    bool isDeath() const { return CURRENT_HP == 0; }

    /// Replaces the base and computes the values from it alone.
    void InitBaseAtt(Config::AttributeMap table, bool notify);
    /// Writes into the base, and recomputes only if asked; a current value is written as it is.
    void InitAtt(std::string_view name, double value, bool updateAtt = false);
    /// `caculateHp`: the current HP follows the change of HP_MAX, and the table may heal.
    void SetAdditionAtt(const Config::AttributeMap& table, bool caculateHp);
    void ResetAdditionAtt(Config::AttributeMap table);

    const Config::AttributeMap& GetBaseAtt() const { return baseValues; }
    const Config::AttributeMap& GetAddtionAtt() const { return additionValues; }

private:
    friend struct AttHelp;
    double* find(std::string_view name);
    /// Starts from nothing but the base.
    void applyBase(bool notify);

    Ref<IObject> owner;
    Config::AttributeMap baseValues, additionValues;
    OrderedMap<std::string, double> others; // other rows of the table, and what was added

public:
    REFLECT_DERIVED(AttSet, Attributes, Item, SetItem, SetAttValue, hasAtt, setCurrentHp, isDeath,
                    InitAtt, GetBaseAtt, GetAddtionAtt)
};

} // namespace TQ
