/*
 * Fetches a stretch of a ranking, keeps the latest answer for others to read, and looks up the
 * first dungeon chapters among the constants. SendGetRankList stores a successful reply in
 * rankingVo and only then runs the caller's action, which can read the entries through
 * commonRankItemVoList. After a failed reply the earlier ranking stays and the action does not
 * run.
 */
#include "modules/ranking/ranking_module.h"

#include "config/records/combat/dungeon.h"
#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace TQ {

using NetProto::RankingVo;

void RankingFacade::send_getRankList(NetProto::RankingType type, int32_t from, int32_t to,
                                     OnReply<RankingVo> onReply)
{
    HOTFIX(send_getRankList, type, from, to, onReply);
    Send(COMMAND_RANK_LIST, Params{{"type", type}, {"from", from}, {"to", to}}, std::move(onReply));
}

void RankingModule::SendGetRankList(NetProto::RankingType type, int32_t from, int32_t to,
                                    Action onDone)
{
    HOTFIX(SendGetRankList, type, from, to, onDone);
    send_getRankList(type, from, to, onSuccess([self = Ref(this), onDone](const RankingVo& got) {
                         // Makes a new object instead of overwriting the old one, so whoever still
                         // holds the earlier ranking keeps it unchanged.
                         self->rankingVo = std::make_shared<RankingVo>(got);
                         run(onDone);
                     }));
}

// Converts the list anew at each call and is empty before the first fetch. Entries that don't
// convert stay in as null, so positions match those in rankingVo->list and callers must check
// each.
std::vector<RankingModule::Entry> RankingModule::commonRankItemVoList() const
{
    HOTFIX(commonRankItemVoList);
    std::vector<Entry> entries;
    if (rankingVo)
        for (auto& item : rankingVo->list)
            entries.push_back(recordOf<NetProto::CommonRankItemVo>(item));
    return entries;
}

int32_t RankingModule::DUNGEONCHAPTER_EASY_FIRST() const
{
    HOTFIX(DUNGEONCHAPTER_EASY_FIRST);
    return numberIn(Config::DungeonConstantConfigLO::Get("DUNGEON:CHAPTER_EASY_FIRST"));
}

int32_t RankingModule::DUNGEONCHAPTER_ELITE_FIRST() const
{
    HOTFIX(DUNGEONCHAPTER_ELITE_FIRST);
    return numberIn(Config::DungeonConstantConfigLO::Get("DUNGEON:CHAPTER_ELITE_FIRST"));
}

int32_t RankingModule::DUNGEONCHAPTER_EPIC_FIRST() const
{
    HOTFIX(DUNGEONCHAPTER_EPIC_FIRST);
    return numberIn(Config::DungeonConstantConfigLO::Get("DUNGEON:CHAPTER_EPIC_FIRST"));
}

} // namespace TQ

DESCRIBE(TQ::RankingModule);
