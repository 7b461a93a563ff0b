#pragma once
#include "config/rewards.h"

namespace Config {

struct BarrackCardConfigLO;

/// How attributes are shown, and what they are worth as combat power.
class AttributeCommon {
    static float nothing(float) { return 0; }
    static float fourfold(float value) { return value * 4; }
    static float shareOfAttack(float attack, float value) { return ATTACK(attack) * value; }
    static float larger(float a, float b) { return a > b ? a : b; }

public:
    static float GetSumFight();    // of all that counts for the player
    static float GetPlayerFight(); // of the level alone
    static float GetEquipFight();  // of all that is worn
    static float GetFashionFight();
    static float GetFashionTalentFight();
    static float GetTrainFight();
    static float GetCardFight(); // of the active suits
    // Of a piece of equipment, and of the armour:
    static float GetEquipFight(const AttributeMap& attributes);
    static float GetArmorFight(const AttributeMap& attributes);

    static float GetAttackAdd(float attack, float attackRate);

    // With what the welfare card adds:
    static RewardSO CardGetRewardWithWelfare(bool isNormal); // beside the card of a draw
    static RewardSO CardBreakWithWelfare(Ptr<const BarrackCardConfigLO> card);

    struct AttributeInfo {
        std::string name, value = "0";
        bool isRate = false;
        REFLECT(AttributeInfo, name, value, isRate)
    };
    /// An attribute that the table lacks has no name.
    static AttributeInfo GetAttributeInfo(std::string_view attribute, float value);
    /// Without the noise that sums and differences bring: 7% may have become 0.06999999.
    static std::string ValueText(float value, bool isRate);
    /// All in one line.
    static std::string ToAttributeStr(const AttributeMap& attributes);

    // Where the attributes come from, and what each is worth; hot fixes may replace all of them.
    using Source = std::function<float(std::string_view name)>;
    using MapSource = std::function<float(const AttributeMap& attributes, std::string_view name)>;

    static Source PLAYER_ATTR_SUM;
    static Source PLAYER_ATTR;
    static Source EQUIP_ATTR;
    static MapSource EQUIP_CFG_ATTR;
    static MapSource ARMOR_ATTR;
    static Source CARD_ATTR;
    static Source FASHION_ATTR;
    static Source FASHION_TALENT_ATTR;
    static Source TRAIN_ATTR;

    using Worth = std::function<float(float value)>;
    using Worth2 = std::function<float(float with, float value)>;
    using Worth3 = std::function<float(float attack, float rate, float value)>;

    static inline Worth HPMAX = [](float hp) { return hp; };
    static inline Worth MPMAX = [](float mp) { return mp * 10; };
    static inline Worth ATTACK = fourfold;
    static inline Worth BULLET_REDUCE = [](float x) { return x + x; };
    static inline Worth CRASH_REDUCE = BULLET_REDUCE;
    static inline Worth ALL_REDUCE = fourfold;
    static inline Worth ATTACK_INTERVAL = nothing;
    static inline Worth2 EVA_RATE = [](float hp, float eva) {
        return larger(HPMAX(hp) / (1 - eva) - HPMAX(hp), eva * 1000);
    };
    static inline Worth2 BLOCK_RATE = [](float hp, float block) {
        return larger(HPMAX(hp) / 0.8f * block, block * 1000);
    };
    static inline Worth ATTACK_SPEED = nothing;
    static inline Worth CURE_ADD = [](float x) { return x * 5; };
    static inline Worth2 CURE_RATE = [](float rate, float add) { return CURE_ADD(add) * rate * 5; };
    static inline Worth2 CRIT_RATE = [](float attack, float rate) {
        return larger(ATTACK(attack) * rate, rate * 1000);
    };
    static inline Worth3 CRIT_VALUE = [](float attack, float rate, float value) {
        return larger((value - 1) * (ATTACK(attack) * rate), (value - 1) * 1000);
    };
    static inline Worth UNHARM_RATE = nothing;
    // Of each kind of weapon and of each element:
    static inline Worth SHOTGUN_ADD = fourfold;
    static inline Worth CROSSBOW_ADD = fourfold;
    static inline Worth TWOGUN_ADD = fourfold;
    static inline Worth RPG_ADD = fourfold;
    static inline Worth COMBAT_ADD = fourfold;
    static inline Worth2 PEST_ADD = shareOfAttack;
    static inline Worth2 ICE_ADD = shareOfAttack;
    static inline Worth2 FIRE_ADD = shareOfAttack;
    static inline Worth2 IMPACT_ADD = shareOfAttack;
    static inline Worth2 ATTACK_RATE_ADD = [](float attack, float rate) {
        return (rate + 1) * attack;
    };

private:
    static float FightOf(const Source& of);

    REFLECT(AttributeCommon, ValueText, PLAYER_ATTR_SUM, PLAYER_ATTR, EQUIP_ATTR, EQUIP_CFG_ATTR,
            ARMOR_ATTR, CARD_ATTR, FASHION_ATTR, FASHION_TALENT_ATTR, TRAIN_ATTR, HPMAX, MPMAX,
            ATTACK, BULLET_REDUCE, CRASH_REDUCE, ALL_REDUCE, ATTACK_INTERVAL, EVA_RATE, BLOCK_RATE,
            ATTACK_SPEED, CURE_ADD, CURE_RATE, CRIT_RATE, CRIT_VALUE, UNHARM_RATE, SHOTGUN_ADD,
            CROSSBOW_ADD, TWOGUN_ADD, RPG_ADD, COMBAT_ADD, PEST_ADD, ICE_ADD, FIRE_ADD, IMPACT_ADD,
            ATTACK_RATE_ADD)
};

} // namespace Config
