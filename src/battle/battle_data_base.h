#pragma once
#include "battle/reward_data.h"
#include "engine/numbers.h"
#include "engine/ordered_map.h"
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ {

class BattleBase;

/// In whole points, as files, servers and players count. Whoever lives has one.
inline int64_t wholeHp(double hp)
{
    return hp > 0 ? saturate<int64_t>(std::max(hp, 1.0)) : 0;
}

/// The progress of a battle. Some kinds keep it in a file, from which an interrupted battle goes on
/// at the beginning of its room.
class BattleDataBase : public std::enable_shared_from_this<BattleDataBase> {
public:
    BattleDataBase() = default;
    BattleDataBase(const BattleDataBase&) = delete;
    virtual ~BattleDataBase() = default;

    virtual bool isCanSave() const;
    /// A battle of this kind that goes on from here.
    virtual Shared<BattleBase> Create() = 0;
    /// The class, which names the file.
    virtual std::string GetFileSuffix() const;
    virtual std::vector<RewardData> GetTotalRewards() const;
    /// A factor on the speed of actors and projectiles.
    virtual float FixRatio() const;

    std::string temp_file() const;
    void Save() const;
    /// False without a file, and for a damaged one, which is deleted.
    bool Reader();
    void DeleteTemp() const;

    /// Keeps what the hero earns in the present room.
    void AddReward(RewardData reward);
    std::vector<RewardData> GetShowRewards() const;
    void UpdateSkillCd(int32_t skillId, int32_t cd);
    /// The hero leaves the room, and nothing takes its rewards away any more.
    void OnBattleEnd();

    /// A kind that can be read back.
    struct Factory {
        std::function<Shared<BattleDataBase>()> create;
    };
    static Shared<Factory> Reg(std::function<Shared<BattleDataBase>()> create);
    static bool Remove(const Shared<Factory>& factory);
    /// The first saved battle that can be read, or none.
    static Shared<BattleDataBase> ReaderCache();

    std::vector<RewardData> monsterRewards; // of the rooms that the hero has left
    std::vector<RewardData> rewardings;     // of the present one; lost if the battle breaks off
    std::string logicFileName;              // the room
    std::vector<int32_t> buffers;           // buffs that the hero gets again
    int64_t fightId = 0;                    // 0: the server has not started it
    NetProto::FightType fightType{};
    double currentHp = 0, currentMp = 0;   // the hero's when it left the last room
    OrderedMap<int32_t, float> skillCdDic; // seconds left, by skill

protected:
    // The kind's part of the file. A reader throws for what makes no battle.
    virtual void OnReader(BinaryReader& reader) = 0;
    virtual void OnWriter(BinaryWriter& writer) const = 0;

private:
    void Reader(BinaryReader& reader);
    void Writer(BinaryWriter& writer) const;

    static std::vector<Shared<Factory>>& Factorys();

public:
    REFLECT(BattleDataBase, monsterRewards, rewardings, logicFileName, buffers, fightId, fightType,
            currentHp, currentMp, skillCdDic, isCanSave, GetShowRewards, UpdateSkillCd, DeleteTemp,
            Reg, Remove)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::BattleDataBase);
