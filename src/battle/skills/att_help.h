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
    static void UpdateAtt(AttSet& set, bool caculateHp);
    static void Set(AttSet& set, const AttributeMap& table, double pre_hpmax, bool notify,
                    bool caculateHp);
    static void SetAttValue(AttSet& set, std::string_view name, double value, bool notify);
    static bool IsBaseAtt(std::string_view name);
    static bool IsReduceType(std::string_view name);

    // Damage of a hit; the target loses it later
    static void Damage(const SkillBase* skill, IObject* fire, IObject* target, Battle::IHit* hitter,
                       DamageResult& result);
    static double CaculateFlyDamage(const SkillBase* skill, IObject* fire, Battle::IHit* hitter,
                                    const DamageResult& result);
    static double CaculateFlyFinalDamage(double damage, IObject* target,
                                         const DamageResult& result);
    static double CaculateNormalDamage(const SkillBase* skill, IObject* fire);
    static double CaculateNormalFinalDamage(double damage, IObject* target);
    static double CalculateAttack(const AttSet& set);
    static double CalculateEvaRate(const AttSet& set);
    static void SetRandomValues(double kill, double crit, double eva, double block,
                                DamageResult& result);
    /// Whether a draw from 1 to `total` is at most `value`.
    static bool RandomValue(int32_t value, int32_t total);
    static float GetBallistictDamage(int32_t ballistictType, IObject* fire);
    static float GetExplodeDamage(IObject* fire, const Battle::Fly* fly);
    static bool NeedAttachPropertyDamage(const IObject* fire, const SkillBase* skill);
    static double GetAllPropertyDamageAdd(IObject* fire);
    static double GetPropertyAdd(const AttSet& set, PropertyDamageType type);
    static double GetWeaponAdd(const AttSet& set);
    /// "#RRGGBB", empty for ordinary damage.
    static std::string GetPropertyDamageColor(PropertyDamageType type);
    static void BuffDamage(IObject* fire, IObject* target, PropertyDamageType type, float rate,
                           DamageResult& result);

    // Damage that the target loses at once
    static void OnColliderDamage(Monster* monster);
    static void OnTrapDamage(TrapBase* trap);
    static void SetDamageValue(IObject* target, double damage, PropertyDamageType type);

    static void AddTempWiDiBuff(IObject* target);

    // Heals, MP and experience
    static double AddHp(const AttSet& set, double value);
    static void SetCureHPAdd(AttSet& set, double value);
    static void SetHPAdd(AttSet& set, const AttributeMap& table);
    static void AddBloodThirsty(IObject* owner, Monster* monster,
                                const Config::BloodthirstyParam& param);
    static void AddMP(IObject* owner, Monster* monster);
    static void CostMP(IObject* owner, double value);
    static int32_t AddExp(const AttSet& set, int32_t value);
    static int32_t GetStartSkillCount(const AttSet& set);

    REFLECT(AttHelp, AddTempWiDiBuff, AddExp, AddMP, CostMP, GetPropertyDamageColor,
            GetStartSkillCount, OnColliderDamage, OnTrapDamage, SetCureHPAdd, SetDamageValue)
};

} // namespace TQ
