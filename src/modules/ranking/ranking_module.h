#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/ranking.h"

namespace TQ {

/// The request for a ranking.
class RankingFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 35;
    enum : int16_t { COMMAND_RANK_LIST = 1 };

    void send_getRankList(NetProto::RankingType type, int32_t from, int32_t to,
                          OnReply<NetProto::RankingVo> onReply);

    REFLECT_DERIVED(RankingFacade, ModuleBase)
};

/// Holds the ranking that was fetched last.
class RankingModule : public RankingFacade {
public:
    using Entry = Shared<NetProto::CommonRankItemVo>;

    static inline Shared<RankingModule> instance;

    /// The places from 0 on.
    void SendGetRankList(NetProto::RankingType type, int32_t from, int32_t to, Action onDone);
    /// Null for an entry of another kind.
    std::vector<Entry> commonRankItemVoList() const;

    // The first chapter of each difficulty of the dungeons:
    int32_t DUNGEONCHAPTER_EASY_FIRST() const;
    int32_t DUNGEONCHAPTER_ELITE_FIRST() const;
    int32_t DUNGEONCHAPTER_EPIC_FIRST() const;

    Shared<NetProto::RankingVo> rankingVo;

    REFLECT_DERIVED(RankingModule, RankingFacade, instance, rankingVo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::RankingModule);
