#pragma once
#include "config/records/combat/dungeon.h"

namespace TQ {

/// Whether a chapter was passed.
struct ChapterRecord {
    const Config::DungeonChapterConfigLO* chapter = nullptr;
    const Config::DungeonMapConfigLO* mapConfig = nullptr;

    bool isPass() const { return mapConfig && mapConfig->chapter->last() == mapConfig; }
    REFLECT(ChapterRecord, chapter, mapConfig, isPass)
};

} // namespace TQ
