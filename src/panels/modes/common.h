#pragma once
#include "config/records/combat/dungeon.h"
#include "modules/reply.h"
#include "panels/screen.h"

/// What the screens of the battle modes share.

namespace TQ::UI {

/// "2.废弃工厂"
std::string titleOf(const Config::DungeonChapterConfigLO& chapter);
/// The place of its last map, counted from 0.
int32_t lengthOf(const Config::DungeonChapterConfigLO& chapter);

/// Buys one more attempt if the player agrees and can pay. The question takes the amount and the
/// name of the price, and the purchases that are left.
void offerAttempt(const Component& asker, const std::string& question, const Config::CostSO& price,
                  int32_t left, Action buy);

/// The buttons that open a mode's ranking and its rewards.
void bindRanking(const Ref<Button>& ranking, const Ref<Button>& rewards,
                 NetProto::RankingType type);

} // namespace TQ::UI
