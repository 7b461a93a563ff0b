/*
 * Turns attribute values into one number of combat power and into text for the screen. The fight
 * getters each hand a source, a function from an attribute's name to its value, to FightOf, which
 * asks it for one attribute after another and adds up what the Worth functions make of the
 * answers. Sources that read a module dereference its instance when called, so that module must
 * exist by then. Beside this, the first reward of a list is scaled by a welfare card's bonus, and
 * attributes are formatted through GetAttributeInfo and ValueText.
 */
#include "modules/player/attribute_common.h"

#include "config/lang.h"
#include "config/records/growth/attribute.h"
#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/barrack/barrack_module.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/player/player_module.h"
#include "modules/train/train_module.h"
#include "modules/welfare/welfare_card_module.h"

namespace Config {

using Source = AttributeCommon::Source;
using MapSource = AttributeCommon::MapSource;

// Costly outside PlayerModule::GetFight: unless a sum is being kept there, each name asked for
// merges the maps of all contributing modules again.
Source AttributeCommon::PLAYER_ATTR_SUM = [](auto name) {
    return TQ::PlayerModule::instance->GetSumAttrValue(name);
};
Source AttributeCommon::PLAYER_ATTR = [](auto name) {
    return TQ::PlayerModule::instance->GetAttrValue(name);
};
Source AttributeCommon::EQUIP_ATTR = [](auto name) {
    return TQ::EquipModule::instance->GetAttrValue(name);
};
// These two look into a map that the caller brings, so they can rate a piece that is not worn.
MapSource AttributeCommon::EQUIP_CFG_ATTR = valueOf;
MapSource AttributeCommon::ARMOR_ATTR = valueOf;
Source AttributeCommon::CARD_ATTR = [](auto name) {
    return TQ::BarrackModule::instance->GetAttrValue(name);
};
Source AttributeCommon::FASHION_ATTR = [](auto name) {
    return TQ::FashionModule::instance->GetAttrValue(name);
};
Source AttributeCommon::FASHION_TALENT_ATTR = [](auto name) {
    return TQ::FashionModule::instance->GetTalntAttrValue(name);
};
Source AttributeCommon::TRAIN_ATTR = [](auto name) {
    return TQ::TrainModule::instance->GetAttrValue(name);
};

float AttributeCommon::FightOf(const Source& of)
{
    HOTFIX_STATIC(FightOf, of);
    float hp = of("HP_MAX");
    float attack = ATTACK(of("ATTACK")); // what needs the attack weighs it once more
    float critRate = of("CRIT_RATE");
    // With HP_MAX 1000, ATTACK 100, CRIT_RATE 0.1, CRIT_VALUE 1.5 and all else 0 this gives 1000 +
    // 400 + 160 + 500 = 2060. The crit rate is worth 160 because CRIT_RATE passes the 400 through
    // ATTACK again: 1600 * 0.1. For the crit value the larger of 0.5 * 160 = 80 and 0.5 * 1000 =
    // 500 counts.
    return HPMAX(hp) + MPMAX(of("MP_MAX")) + attack + BULLET_REDUCE(of("BULLET_REDUCE")) +
           CRASH_REDUCE(of("CRASH_REDUCE")) + ALL_REDUCE(of("ALL_REDUCE")) +
           ATTACK_INTERVAL(of("ATTACK_INTERVAL")) + EVA_RATE(hp, of("EVA_RATE")) +
           BLOCK_RATE(hp, of("BLOCK_RATE")) + ATTACK_SPEED(of("ATTACK_SPEED")) +
           CURE_ADD(of("CURE_ADD")) + CURE_RATE(of("CURE_RATE"), of("CURE_ADD")) +
           CRIT_RATE(attack, critRate) + CRIT_VALUE(attack, critRate, of("CRIT_VALUE")) +
           UNHARM_RATE(of("UNHARM_RATE")) + SHOTGUN_ADD(of("SHOTGUN_ADD")) +
           CROSSBOW_ADD(of("CROSSBOW_ADD")) + TWOGUN_ADD(of("TWOGUN_ADD")) +
           RPG_ADD(of("RPG_ADD")) + COMBAT_ADD(of("COMBAT_ADD")) +
           PEST_ADD(attack, of("PEST_ADD")) + ICE_ADD(attack, of("ICE_ADD")) +
           FIRE_ADD(attack, of("FIRE_ADD")) + IMPACT_ADD(attack, of("IMPACT_ADD"));
}

float AttributeCommon::GetSumFight()
{
    HOTFIX_STATIC(GetSumFight);
    return FightOf(PLAYER_ATTR_SUM);
}

float AttributeCommon::GetPlayerFight()
{
    HOTFIX_STATIC(GetPlayerFight);
    return FightOf(PLAYER_ATTR);
}

float AttributeCommon::GetEquipFight()
{
    HOTFIX_STATIC(GetEquipFight);
    return FightOf(EQUIP_ATTR);
}

float AttributeCommon::GetEquipFight(const AttributeMap& attributes)
{
    HOTFIX_STATIC(GetEquipFight, attributes);
    // Holding the map by reference is enough, as FightOf has asked for everything before it
    // returns.
    return FightOf([&](auto name) { return EQUIP_CFG_ATTR(attributes, name); });
}

float AttributeCommon::GetArmorFight(const AttributeMap& attributes)
{
    HOTFIX_STATIC(GetArmorFight, attributes);
    // Armour has a source of its own, so replacing EQUIP_CFG_ATTR leaves its power as it was.
    return FightOf([&](auto name) { return ARMOR_ATTR(attributes, name); });
}

float AttributeCommon::GetCardFight()
{
    HOTFIX_STATIC(GetCardFight);
    return FightOf(CARD_ATTR);
}

float AttributeCommon::GetFashionFight()
{
    HOTFIX_STATIC(GetFashionFight);
    return FightOf(FASHION_ATTR);
}

float AttributeCommon::GetFashionTalentFight()
{
    HOTFIX_STATIC(GetFashionTalentFight);
    return FightOf(FASHION_TALENT_ATTR);
}

float AttributeCommon::GetTrainFight()
{
    HOTFIX_STATIC(GetTrainFight);
    return FightOf(TRAIN_ATTR);
}

// Gives the whole raised attack, not just the increase, and does not weigh it as combat power: 200
// at a rate of 0.25 becomes 250.
float AttributeCommon::GetAttackAdd(float attack, float attackRate)
{
    HOTFIX_STATIC(GetAttackAdd, attack, attackRate);
    return ATTACK_RATE_ADD(attack, attackRate);
}

/// Of the first reward; nothing if there is none.
static RewardSO withWelfare(const std::vector<RewardSO>& rewards, std::string_view privilege)
{
    // front() needs at least one element, so an empty list is answered with an EMPTY reward of
    // amount 0.
    if (rewards.empty())
        return {TQ::NetProto::RewardType::EMPTY, 0, 0};
    RewardSO reward = rewards.front();
    float bonus = TQ::WelfareCardModule::instance->WelfareCardAtttibute(privilege);
    // The bonus is a share on top of the amount: 0.5 turns 50 into 75. Only the copy is changed;
    // the configured reward keeps its amount.
    reward.amount = saturate<int64_t>((bonus + 1) * float(reward.amount));
    return reward;
}

RewardSO AttributeCommon::CardGetRewardWithWelfare(bool isNormal)
{
    HOTFIX_STATIC(CardGetRewardWithWelfare, isNormal);
    auto& barrack = *TQ::BarrackModule::instance;
    auto lottery = isNormal ? barrack.NormalConfig() : barrack.AdvanceConfig();
    // Both kinds of draw have their own config but share this one privilege.
    return withWelfare(lottery->tipsRreward, "BARRACK_RECRUIT_INCOME");
}

RewardSO AttributeCommon::CardBreakWithWelfare(Ptr<const BarrackCardConfigLO> card)
{
    HOTFIX_STATIC(CardBreakWithWelfare, card);
    return withWelfare(card->decompositionReward, "BARRACK_DECOMPOSITION_INCOME");
}

AttributeCommon::AttributeInfo AttributeCommon::GetAttributeInfo(std::string_view attribute,
                                                                 float value)
{
    HOTFIX_STATIC(GetAttributeInfo, attribute, value);
    AttributeInfo info;
    auto row = AttributeConfigLO::TryGetValue(attribute);
    if (!row)
        return info;
    info.name = row->content;
    info.isRate = row->isRate;
    // Zero keeps the default "0", without a percent sign even for a rate; ToAttributeStr formats
    // rates again for that reason.
    if (value != 0)
        info.value = ValueText(value, row->isRate);
    return info;
}

std::string AttributeCommon::ValueText(float value, bool isRate)
{
    HOTFIX_STATIC(ValueText, value, isRate);
    // Rounds to three decimals of what is shown, so a rate is multiplied by 100 first: 0.06999999
    // becomes 6.999999, then 7000 / 1000, and reads "7%". A plain 12.34567 reads "12.346".
    double shown = isRate ? value * 100.0 : value;
    return filled(isRate ? "{0}%" : "{0}", float(std::round(shown * 1000) / 1000));
}

std::string AttributeCommon::ToAttributeStr(const AttributeMap& attributes)
{
    HOTFIX_STATIC(ToAttributeStr, attributes);
    std::string all;
    for (auto& [attribute, value] : attributes) {
        auto info = GetAttributeInfo(attribute, value);
        if (info.isRate)
            info.value = ValueText(value, true); // 0%, too
        // The gap goes before each entry but the first, so no spaces trail and an empty map gives
        // an empty string.
        all += (all.empty() ? "" : "  ") +
               Lang::To("{0}<color=#1ee719>+{1}</color>", info.name, info.value);
    }
    return all;
}

} // namespace Config
