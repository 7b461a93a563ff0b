#pragma once
#include "app/module/module_base.h"
#include "battle/chapter_record.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/dungeon.h"

namespace TQ {

/// The requests about the chapters.
class DungeonFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 22;
    enum : int16_t { SWEEP = 1, START_CHALLENGE };
    enum : int16_t { PUSH_START_TEAM_DUNGEON = -1, PUSH_CHAPTER_RECORD = -2 };

    void send_sweep(int32_t chapterId, int32_t times, OnReply<NetProto::DungeonSweepVo> onReply);
    /// The battle begins with a push of the fight module.
    void send_startChallenge(int32_t chapterId,
                             OnReply<std::vector<NetProto::CostItemResult>> onReply);

    REFLECT_DERIVED(DungeonFacade, ModuleBase)
};

/// How far the player has come in each chapter, and the records of the server.
class DungeonModule : public DungeonFacade {
public:
    using Difficult = Config::ChapterDifficult;

    static inline Shared<DungeonModule> instance;

    void OnServerSync(const Any& data) override;

    /// The place of the furthest cleared map in its chapter; 0 also before the first.
    int32_t GetCurrentProgress(int32_t chapter) const;
    void SetChapterLevel(int32_t chapter, int32_t level);
    bool IsComplete(int32_t chapter) const;
    bool IsCanEnter(int32_t chapter) const;

    /// The furthest chapter that was entered and the id of its furthest map; else -1 for both.
    bool GetDifficcultyProgress(Difficult difficult, int32_t& chapter, int32_t& level) const;
    /// The chapter after the last complete one, as far as there are chapters. False while none is
    /// complete: then it is the first one.
    bool GetDifficcultyUnlockProgress(Difficult difficult, int32_t& chapter) const;
    /// The one to offer; -1 if there are no easy chapters.
    int32_t GetCurrentChapter() const;
    /// Of the difficulties that were entered.
    OrderedMap<Difficult, ChapterRecord> GetDifficultProgress() const;

    Shared<NetProto::ChapterRecordVo> GetGlobalChapterRecord(int32_t chapterId) const;
    /// The lowest combat power that the player has cleared it with; 0: none.
    int32_t GetPassFight(int32_t chapterId) const;

    void onRec_pushStartTeamDungeon(const NetProto::StartDungeonVo& start);
    void onRec_pushPassRecord(const NetProto::DungeonChapterRecordVo& record);

    Shared<NetProto::DungeonLoginInfoVo> serverData; // none before the login

    static constexpr std::tuple pushes{
        NetCmd{PUSH_START_TEAM_DUNGEON, &DungeonModule::onRec_pushStartTeamDungeon},
        NetCmd{PUSH_CHAPTER_RECORD, &DungeonModule::onRec_pushPassRecord}};

private:
    std::optional<int32_t> FurthestMap(int32_t chapter) const;
    void OnCompleted(int32_t chapter);

    REFLECT_DERIVED(DungeonModule, DungeonFacade, instance, serverData)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::DungeonModule);
