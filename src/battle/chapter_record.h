/*
 * Judges a pass by the map alone: it must be the last one of its own chapter, and null is no pass.
 */
#pragma once
#include "config/records/combat/dungeon.h"

namespace TQ {

/// Whether a chapter was passed.
struct ChapterRecord {
    Ptr<const Config::DungeonChapterConfigLO> chapter;
    Ptr<const Config::DungeonMapConfigLO> mapConfig;

    bool isPass() const { return mapConfig && mapConfig->chapter->last() == mapConfig; }
    REFLECT(ChapterRecord, chapter, mapConfig, isPass)
};

} // namespace TQ
