#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/player.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// What the client reports at the end of a chapter.
struct ChallengeEndParam {
    int32_t chapterId = 0;
    int32_t level = 0;
    REFLECT(ChallengeEndParam, chapterId, level)
};

/// A chapter and its difficulty.
struct ChapterInfo {
    int32_t chapterId = 0;
    int32_t level = 0;
    REFLECT(ChapterInfo, chapterId, level)
};

/// Who passed a chapter first and who did best.
struct ChapterRecordVo {
    std::vector<Shared<PlayerBaseVo>> firstPassInfo;
    int64_t firstPassTime = 0;
    Shared<PlayerBaseVo> optimalPlayerInfo;
    int64_t optimalFight = 0;
    REFLECT(ChapterRecordVo, firstPassInfo, firstPassTime, optimalPlayerInfo, optimalFight)
};

/// The record of a chapter by player ids.
struct DungeonChapterRecord {
    int32_t chapterId = 0;
    std::vector<int64_t> firstPassId;
    int64_t firstPassDate = 0;
    int64_t optimalId = 0;
    int32_t optimalFight = 0;
    REFLECT(DungeonChapterRecord, chapterId, firstPassId, firstPassDate, optimalId, optimalFight)
};

/// A chapter's record has changed.
struct DungeonChapterRecordVo {
    int32_t chapterId = 0;
    Shared<ChapterRecordVo> chapterRecordVo;
    REFLECT(DungeonChapterRecordVo, chapterId, chapterRecordVo)
};

/// The player's chapters as they stand at login.
struct DungeonLoginInfoVo {
    OrderedMap<int32_t, int32_t> chapters;
    std::vector<int32_t> passChapterId;
    OrderedMap<int32_t, int32_t> passFight;
    OrderedMap<int32_t, Shared<ChapterRecordVo>> globalChapterRecord;
    REFLECT(DungeonLoginInfoVo, chapters, passChapterId, passFight, globalChapterRecord)
};

/// The outcome of sweeping chapters.
struct DungeonSweepVo {
    std::vector<RewardResult> rewardResults;
    std::vector<CostItemResult> costResult;
    OrderedMap<int32_t, std::vector<RewardResult>> showResult;
    REFLECT(DungeonSweepVo, rewardResults, costResult, showResult)
};

/// A chapter begins, at this cost.
struct StartDungeonVo {
    std::vector<CostItemResult> costResults;
    int32_t chapterId = 0;
    REFLECT(StartDungeonVo, costResults, chapterId)
};

} // namespace TQ::NetProto
