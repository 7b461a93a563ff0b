#pragma once
#include "config/text_fields.h"

#include <any>

namespace TQ::Battle {

enum class PropertyDamageType : int32_t { NULL_, PEST, ICE, FIRE, IMPACT };

} // namespace TQ::Battle

/// What the kinds of buffs need to know. Each is written as its members with '|' between them.
namespace Config {

struct CatapultParam : TextValue<CatapultParam, '|'> {
    int32_t flyId = 0;
    float dis = 0;
    int32_t targetCount = 0;
    float maxDis = 0;
    int32_t flyCount = 0;
    int32_t damageWeaken = 0;
    int32_t damageFormula = 0;
    REFLECT(CatapultParam, flyId, dis, targetCount, maxDis, flyCount, damageWeaken, damageFormula)
};

struct BlazeDamageParam : TextValue<BlazeDamageParam, '|'> {
    std::string res;
    float damageValue = 0;
    int32_t damageFormula = 0;
    REFLECT(BlazeDamageParam, res, damageValue, damageFormula)
};

struct BloodthirstyParam : TextValue<BloodthirstyParam, '|'> {
    float effectRate = 0;
    float hpRate = 0;
    REFLECT(BloodthirstyParam, effectRate, hpRate)
};

struct ConjureMonsterParam : TextValue<ConjureMonsterParam, '|'> {
    float effectRate = 0;
    float range = 0;
    float attRate = 0;
    float time = 0;
    std::vector<int32_t> monsterIds; // all further fields
    REFLECT(ConjureMonsterParam, effectRate, range, attRate, time, monsterIds)
};

struct DeathBulletParam : TextValue<DeathBulletParam, '|'> {
    float effectRate = 0;
    int32_t skillId = 0;
    REFLECT(DeathBulletParam, effectRate, skillId)
};

struct DeathOutbreakParam : TextValue<DeathOutbreakParam, '|'> {
    float effectRate = 0;
    float range = 0;
    float damageRate = 0;
    std::string effect;
    float effectDuration = 0;
    REFLECT(DeathOutbreakParam, effectRate, range, damageRate, effect, effectDuration)
};

struct FrozenParam : TextValue<FrozenParam, '|'> {
    float range = 0;
    float time = 0;
    std::string effect;
    REFLECT(FrozenParam, range, time, effect)
};

struct PropertyDamageParam : TextValue<PropertyDamageParam, '|', 2> {
    TQ::Battle::PropertyDamageType damageType{};
    float damageRate = 0;
    int32_t buffId = 0; // from here on they may be missing
    float interval = 0;
    int32_t appendEffect = 0;
    REFLECT(PropertyDamageParam, damageType, damageRate, buffId, interval, appendEffect)
};

struct TimeAttDamageParam : TextValue<TimeAttDamageParam, '|', 3> {
    AttributeMap att;
    float interval = 0;
    float count = 0;
    TQ::Battle::PropertyDamageType damageType{}; // may be missing
    REFLECT(TimeAttDamageParam, att, interval, count, damageType)
};

struct TimeAttParam : TextValue<TimeAttParam, '|'> {
    AttributeMap att;
    float duration = 0;
    REFLECT(TimeAttParam, att, duration)
};

struct WiDiParam : TextValue<WiDiParam, '|', 2> {
    float interval = 0;
    float duration = 0;
    int32_t count = INT32_MAX; // may be missing
    REFLECT(WiDiParam, interval, duration, count)
};

/// A buff's parameter: the text of the table until somebody asks for the value.
///
/// The first request decides what it is; another type later on throws.
class BuffParam {
public:
    static std::optional<BuffParam> ReaderBinary(std::string_view text)
    {
        if (text.empty())
            return {};
        BuffParam param;
        param.text = text;
        return param;
    }

    /// None, which is logged once, for a text that is no T.
    template <class T>
    Ptr<const T> GetValue() const
    {
        if (!text.empty()) {
            auto fault = filled("type:{0} text:{1} error!", shortName(typeName<T>()), "{0}");
            value = parseOrLog(fault, text, parse<T>);
            text.clear();
        }
        auto& parsed = std::any_cast<const std::optional<T>&>(value);
        return parsed ? &*parsed : nullptr;
    }
    template <class T>
    Ptr<const T> GetParam() const
    {
        return GetValue<T>();
    }
    float ReviveRate() const
    {
        auto rate = GetValue<float>();
        return rate ? *rate : 0;
    }
    Ptr<const AttributeMap> att() const { return GetValue<AttributeMap>(); }

    mutable std::string text; // empty once somebody has asked for the value

private:
    template <class T>
    static std::optional<T> parse(std::string_view text)
    {
        if constexpr (std::is_arithmetic_v<T>)
            return fieldAs<T>(text);
        else
            return T::ReaderBinary(text);
    }

    mutable std::any value;
};

} // namespace Config
