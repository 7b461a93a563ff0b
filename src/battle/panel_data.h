#pragma once
#include "engine/reflect.h"

#include <cstdint>

/// What the battle hands to the screens that it shows.
namespace TQ::UI {

struct BattlePanelData {
    bool isShowBoss = false;
    bool isShowSceneExp = false;
    int32_t sceneExpValue = 0;
    REFLECT(BattlePanelData, isShowBoss, isShowSceneExp, sceneExpValue)
};

} // namespace TQ::UI
