/*
 * Translates the cost and reward kinds of messages to RCVEnum codes and back, with one table for
 * each enumeration. The same table serves both directions: valueOf searches it by code, codeOf by
 * value, and both throw at its end. The public methods pass HOTFIX_STATIC before they search.
 */
#include "foundation/values/netenums.h"

#include "engine/reflection/hotfix.h"

namespace TQ::NetProto {
namespace {

template <class E>
struct Pair {
    E value;
    RCVEnum code;
};

// A cast could not replace the table, as the numbers differ: VITALITY is 2 in CostType but 7 in
// RCVEnum.
constexpr Pair<CostType> costTypes[] = {
    {CostType::CURRENCY, RCVEnum::CURRENCY},         {CostType::ITEM, RCVEnum::ITEM},
    {CostType::VITALITY, RCVEnum::VITALITY},         {CostType::EQUIP, RCVEnum::EQUIP},
    {CostType::FASHION, RCVEnum::FASHION},           {CostType::PET, RCVEnum::PET},
    {CostType::BARRACK_CARD, RCVEnum::BARRACK_CARD},
};

// Every RewardType has its row here. A new one needs a row too, or both conversions throw for it.
constexpr Pair<RewardType> rewardTypes[] = {
    {RewardType::EXP, RCVEnum::EXP},
    {RewardType::CURRENCY, RCVEnum::CURRENCY},
    {RewardType::ITEM, RCVEnum::ITEM},
    {RewardType::EMPTY, RCVEnum::EMPTY},
    {RewardType::VITALITY, RCVEnum::VITALITY},
    {RewardType::EQUIP, RCVEnum::EQUIP},
    {RewardType::FASHION, RCVEnum::FASHION},
    {RewardType::PET, RCVEnum::PET},
    {RewardType::BARRACK_CARD, RCVEnum::BARRACK_CARD},
    {RewardType::WELFARE_CARD, RCVEnum::WELFARE_CARD},
    {RewardType::GOOGLE_ACHIEVEMENT, RCVEnum::GOOGLE_ACHIEVEMENT},
    {RewardType::ARMOR, RCVEnum::ARMOR},
};

template <class E, size_t count>
E valueOf(const Pair<E> (&pairs)[count], int32_t code, const char* wanted)
{
    // Compares plain integers, so a code that RCVEnum does not name, such as 5, simply matches no
    // row and reaches the throw.
    for (auto& pair : pairs)
        if (int32_t(pair.code) == code)
            return pair.value;
    throw std::runtime_error(std::to_string(code) + " not to " + wanted + "!");
}

template <class E, size_t count>
RCVEnum codeOf(const Pair<E> (&pairs)[count], E value)
{
    for (auto& pair : pairs)
        if (pair.value == value)
            return pair.code;
    throw std::runtime_error(std::to_string(int32_t(value)) + " not to RCVEnum!");
}

} // namespace

CostType CodeToEnum::ToCostType(int32_t code)
{
    HOTFIX_STATIC(ToCostType, code);
    return valueOf(costTypes, code, "CostType");
}

RewardType CodeToEnum::ToRewardType(int32_t code)
{
    HOTFIX_STATIC(ToRewardType, code);
    return valueOf(rewardTypes, code, "RewardType");
}

RCVEnum CodeToEnum::ToRCV(CostType type)
{
    HOTFIX_STATIC(ToRCV, type);
    return codeOf(costTypes, type);
}

RCVEnum CodeToEnum::ToRCV(RewardType type)
{
    HOTFIX_STATIC(ToRCV, type);
    return codeOf(rewardTypes, type);
}

} // namespace TQ::NetProto

DESCRIBE(TQ::NetProto::Sex);
