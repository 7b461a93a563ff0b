#pragma once
#include "battle/battle_base.h"
#include "foundation/codes/custom_random2.h"

namespace TQ {

/// The progress through a row of levels, each of which is played in one of its rooms.
class LevelBattleData : public BattleDataBase {
public:
    /// Begins the draws anew: those of the rewards, which the server can repeat, from there.
    void InitRandom(const CustomRandom2& rewards);

    CustomRandom2 random{0}; // rewards
    CustomRandom2 localRandom{0};
    std::vector<std::string> logics; // the rooms seen so far

    REFLECT_DERIVED(LevelBattleData, BattleDataBase, random, localRandom, logics)
};

/// What chapters and adventures have in common: levels with monsters that drop rewards, which the
/// client reports at the end.
class LevelBattle : public BattleBase {
public:
    using Rooms = std::vector<std::string>;

    explicit LevelBattle(Shared<LevelBattleData> data);

    virtual void BeginChapter(int32_t id) = 0;
    void Begin(); // for scripts to fill
    void OnMonsterInitAtt(Ptr<Monster> monster) override;

    /// One of the rooms, rather one that this battle has not seen yet. None of none.
    std::string RandomLogic(const Rooms& rooms);
    /// Any of them, which is noted.
    static std::string RandLists(const Rooms& rooms, Rooms& logics);

    bool isRewardEnd = false; // of the room

protected:
    struct Level {
        int32_t id = 0;
        Ptr<const Config::AttributeMap> baseAtts; // of its monsters
    };
    virtual Level level() const = 0;

    bool OnInit(const Any& start) override;
    std::optional<RewardData> OnMonsterReward(Ptr<Monster> monster) override;
    /// The hero lives, and nobody is left to fight. Whoever ends the battle here loses nothing.
    bool isCleared() const;
    /// The level itself if the hero has fought for it and cleared it, else the one before.
    int32_t reached(int32_t level) const;

    /// From the server's seed, or from any one.
    CustomRandom2 rewardRandom() const;

    int64_t rewardRandomSeed = 0; // the server's; 0 for none

private:
    LevelBattleData& data() const { return static_cast<LevelBattleData&>(*battleData); }

    REFLECT_DERIVED(LevelBattle, BattleBase, BeginChapter, isRewardEnd)
};

/// Sets a monster's base from the attributes of its level and its own factors, times `ratio`.
void InitBaseAtt(Monster& monster, const Config::AttributeMap& atts, float ratio = 1);
/// Full HP, and 1000 for one that has none.
void fillHp(Monster& monster);

} // namespace TQ
