#pragma once
#include "config/records/combat/buff_param.h"
#include "config/records/combat/dungeon.h"
#include "foundation/codes/custom_random2.h"

namespace Config {

enum class BuffTarget : int32_t { Null, Self, Target };

enum class BuffType : int32_t {
    Null,
    Revive,
    Att,
    Catapult,
    DeathOutbreak,
    ShieldRing,
    ShieldWiDi,
    BlazeDamage,
    BulletSlow,
    WiDi,
    Frozen,
    DeathBullet,
    Bloodthirsty,
    TimeAtt,
    SceneStartTime,
    AttCure,
    PropertyDamage,
    TimeAttDamage,
    ConjureMonster,
    RangeEjection
};

/// A buff or passive skill; also what a battle offers to choose from.
struct BuffEffectConfigLO : Table<BuffEffectConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    std::string icon;
    LangText desc;
    int32_t effect = 0; // of EffectConfigLO; 0 or less: none
    std::string boneName;
    BuffTarget buffTarget{};
    BuffType buffType{};
    std::optional<BuffParam> buffParam;
    float lastTime = 0;
    float spaceTime = 0;
    int32_t lockChapter = 0; // the first chapter that offers it
    int32_t limitCount = 0;  // 0: without limit
    int32_t baseWeights = 0; // 0 or less: no chapter offers it
    bool isShow = false;
    float cpFactor = 0;
    std::vector<int32_t> mids;
    bool isPet = false;
    REFLECT(BuffEffectConfigLO, id, name, icon, desc, effect, boneName, buffTarget, buffType,
            buffParam, lastTime, spaceTime, lockChapter, limitCount, baseWeights, isShow, cpFactor,
            mids, isPet)

    using List = std::vector<Ptr<const BuffEffectConfigLO>>;

    /// Up to three buffs for the local hero to choose from.
    static List GetSceneUpgrade(Ptr<const DungeonMapConfigLO::Chapter> chapter,
                                CustomRandom2& random);
    /// Three of the pool, or fewer if it is smaller than that.
    static List GetSceneUpgrade(CustomRandom2& random);
    static inline List s_configs; // the pool: what the last chapter that was asked for offers

    /// A place in the list, drawn by weight with one number; -1 for an empty list.
    template <class T, class Weight>
    static int32_t RandomList(const std::vector<T>& list, Weight&& weight, CustomRandom2& random);
    /// Draws so many, the same ones again and again up to their limits. What has reached its limit
    /// leaves the pool, and with an empty pool the draws end.
    template <class Weight>
    static List RandomSkill(List& pool, int32_t count, Weight&& weight, CustomRandom2& random);

    /// The parameter as the record that belongs to the kind of buff. Logs if there is none.
    template <class T>
    Ptr<const T> GetBuffParam() const
    {
        auto param = buffParam ? buffParam->GetParam<T>() : nullptr;
        if (!param)
            logParam(shortName(typeName<T>()));
        return param;
    }

private:
    void logParam(std::string_view type) const;
};

template <class T, class Weight>
int32_t BuffEffectConfigLO::RandomList(const std::vector<T>& list, Weight&& weight,
                                       CustomRandom2& random)
{
    int64_t total = 0, target = random.nextUInt();
    for (auto& item : list)
        total += weight(item);
    if (total != 0)
        target %= total;
    int64_t sum = 0;
    for (size_t i = 0; i < list.size(); ++i)
        if ((sum += weight(list[i])) >= target) // so that the first one also has the draw of 0
            return int32_t(i);
    return int32_t(list.size()) - 1;
}

template <class Weight>
BuffEffectConfigLO::List BuffEffectConfigLO::RandomSkill(List& pool, int32_t count, Weight&& weight,
                                                         CustomRandom2& random)
{
    List picks;
    for (; count > 0 && !pool.empty(); --count) {
        auto place = pool.begin() + RandomList(pool, weight, random);
        auto row = picks.emplace_back(*place);
        if (row->limitCount != 0 && std::ranges::count(picks, row) >= row->limitCount)
            pool.erase(place);
    }
    return picks;
}

} // namespace Config
