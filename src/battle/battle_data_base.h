#pragma once
#include "battle/reward_data.h"
#include "engine/ordered_map.h"
#include "foundation/netenums.h"

namespace TQ {

class BattleBase;

/// The progress of a battle. Some kinds keep it in a file, from which an interrupted battle goes on
/// at the beginning of its room.
class BattleDataBase : public std::enable_shared_from_this<BattleDataBase> {
public:
    using Creator = std::function<std::shared_ptr<BattleDataBase>()>;

    BattleDataBase() = default;
    BattleDataBase(const BattleDataBase&) = delete;
    virtual ~BattleDataBase() = default;

    virtual bool isCanSave() const { return false; }
    /// A battle of this kind that goes on from here.
    virtual std::shared_ptr<BattleBase> Create() = 0;
    virtual std::string GetFileSuffix() const;
    virtual const std::vector<RewardData>& GetTotalRewards() const { return monsterRewards; }
    /// Slows the hero's enemies down, or speeds them up, by the hero's power.
    virtual float FixRatio() const { return 1; }

    std::string temp_file() const;
    void Save();
    /// False without a file, and with a damaged one, which is deleted.
    bool Reader();
    void DeleteTemp();

    void AddReward(RewardData reward);
    std::vector<RewardData> GetShowRewards() const;
    void UpdateSkillCd(int32_t skillId, int32_t cd);
    /// The hero leaves a room, and keeps what it has earned there.
    void OnBattleEnd();

    /// The kinds that `ReaderCache` looks for, by the name of the file's class.
    static void Reg(Creator create);
    /// The first saved battle that can be read, or none.
    static std::shared_ptr<BattleDataBase> ReaderCache();

    std::vector<RewardData> monsterRewards; // of the rooms that the hero has left
    std::vector<RewardData> rewardings;     // of the present one; lost if the battle breaks off
    std::string logicFileName;              // the room
    std::vector<int32_t> buffers;           // buffs that the hero gets again
    int64_t fightId = 0;                    // 0: the server has not started it
    NetProto::FightType fightType{};
    double currentHp = 0, currentMp = 0;   // the hero's when it left the last room
    OrderedMap<int32_t, float> skillCdDic; // seconds left, by skill

protected:
    virtual void OnReader(BinaryReader& reader) = 0;
    virtual void OnWriter(BinaryWriter& writer) const = 0;

private:
    void Reader(BinaryReader& reader);
    void Writer(BinaryWriter& writer) const;

public:
    REFLECT(BattleDataBase, monsterRewards, rewardings, logicFileName, buffers, fightId, fightType,
            currentHp, currentMp, skillCdDic, isCanSave, GetShowRewards, UpdateSkillCd, DeleteTemp,
            ReaderCache)
};

} // namespace TQ
