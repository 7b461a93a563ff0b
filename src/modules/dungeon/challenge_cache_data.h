#pragma once
#include "app/cache_data.h"
#include "config/records/combat/dungeon.h"

namespace TQ::UI {

/// What the player has chosen to play, kept on the device: PCD<ChallengeCacheData>.
struct ChallengeCacheData {
    Config::ChapterDifficult currentType{}; // last selected in the list of chapters
    int32_t chapter = 0;
    REFLECT(ChallengeCacheData, currentType, chapter)
};

} // namespace TQ::UI
