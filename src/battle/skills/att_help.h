/*
 * Offers the rules of battle as static functions that keep no state of their own. Some return a
 * number or fill a DamageResult, others change an AttSet or the buffs of an actor at once, so
 * callers must know which kind they use. Damage leads through the formulas of a hit, UpdateAtt
 * through those of the attributes; a few also consult the local player, the current battle or the
 * equipped weapon.
 */
#pragma once
#include "battle/skills/att_set.h"
#include "battle/skills/ihit.h"

namespace Config {
struct BloodthirstyParam;
}
namespace TQ {

class Monster;
class SkillBase;
class TrapBase;
namespace Battle {
class Fly;
}

/// The formulas of a battle: attributes, damage, heals, MP and experience.
struct AttHelp {
    using AttributeMap = Config::AttributeMap;
    using DamageResult = Battle::DamageResult;
    using PropertyDamageType = Battle::PropertyDamageType;

    static constexpr int32_t TempWidiBuff = 117; // protects the hero for a moment after a hit

    // Attributes
    static void Add(AttributeMap& x, const AttributeMap& y);
    // Has to follow a change of the base or the additions; until then the computed values are out
    // of date.
    static void UpdateAtt(AttSet& set, bool caculateHp);
    // `pre_hpmax` is the maximum before the recomputation, and matters only with `caculateHp`.
    static void Set(AttSet& set, const AttributeMap& table, double pre_hpmax, bool notify,
                    bool caculateHp);
    // The two ways differ for an unknown name: with `notify` it is created, without it only
    // logged.
    static void SetAttValue(AttSet& set, std::string_view name, double value, bool notify);
    static bool IsBaseAtt(std::string_view name);
    static bool IsReduceType(std::string_view name);

    // Damage of a hit; the target loses it later
    static void Damage(Ptr<const SkillBase> skill, Ptr<IObject> fire, Ptr<IObject> target,
                       Ptr<Battle::IHit> hitter, DamageResult& result);
    // Needs the flags in `result` drawn beforehand: this reads the crit, CaculateFlyFinalDamage
    // the evasion and the block.
    static double CaculateFlyDamage(Ptr<const SkillBase> skill, Ptr<IObject> fire,
                                    Ptr<Battle::IHit> hitter, const DamageResult& result);
    static double CaculateFlyFinalDamage(double damage, Ptr<IObject> target,
                                         const DamageResult& result);
    static double CaculateNormalDamage(Ptr<const SkillBase> skill, Ptr<IObject> fire);
    // Serves contacts and traps as well, with damage that did not come from CaculateNormalDamage.
    static double CaculateNormalFinalDamage(double damage, Ptr<IObject> target);
    static double CalculateAttack(const AttSet& set);
    static double CalculateEvaRate(const AttSet& set);
    // Takes fractions, not percentages: 0.25 means one in four.
    static void SetRandomValues(double kill, double crit, double eva, double block,
                                DamageResult& result);
    /// Whether a draw from 1 to `total` is at most `value`.
    static bool RandomValue(int32_t value, int32_t total);
    static float GetBallistictDamage(int32_t ballistictType, Ptr<IObject> fire);
    static float GetExplodeDamage(Ptr<IObject> fire, Ptr<const Battle::Fly> fly);
    // Decides both whether property buffs are attached and whether their bonus raises the damage.
    static bool NeedAttachPropertyDamage(Ptr<const IObject> fire, Ptr<const SkillBase> skill);
    static double GetAllPropertyDamageAdd(Ptr<IObject> fire);
    static double GetPropertyAdd(const AttSet& set, PropertyDamageType type);
    static double GetWeaponAdd(const AttSet& set);
    /// "#RRGGBB", empty for ordinary damage.
    static std::string GetPropertyDamageColor(PropertyDamageType type);
    // Replaces `result` but leaves the target's HP alone; `rate` is a factor of ATTACK.
    static void BuffDamage(Ptr<IObject> fire, Ptr<IObject> target, PropertyDamageType type,
                           float rate, DamageResult& result);

    // Damage that the target loses at once
    static void OnColliderDamage(Ptr<Monster> monster);
    static void OnTrapDamage(Ptr<TrapBase> trap);
    // Takes the damage as final: reductions and the shield are the caller's business.
    static void SetDamageValue(Ptr<IObject> target, double damage, PropertyDamageType type);

    static void AddTempWiDiBuff(Ptr<IObject> target);

    // Heals, MP and experience
    static double AddHp(const AttSet& set, double value);
    // `value` is the heal before CURE_ADD and CURE_RATE; the current HP never falls through it.
    static void SetCureHPAdd(AttSet& set, double value);
    static void SetHPAdd(AttSet& set, const AttributeMap& table);
    static void AddBloodThirsty(Ptr<IObject> owner, Ptr<Monster> monster,
                                const Config::BloodthirstyParam& param);
    static void AddMP(Ptr<IObject> owner, Ptr<Monster> monster);
    static void CostMP(Ptr<IObject> owner, double value);
    // A `value` of 200 at EXP_RATE 0.25 gives 250.
    static int32_t AddExp(const AttSet& set, int32_t value);
    static int32_t GetStartSkillCount(const AttSet& set);

    REFLECT(AttHelp, AddTempWiDiBuff, AddExp, AddMP, CostMP, GetPropertyDamageColor,
            GetStartSkillCount, OnColliderDamage, OnTrapDamage, SetCureHPAdd, SetDamageValue,
            TempWidiBuff)
};

} // namespace TQ
