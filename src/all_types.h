#pragma once
#include "app/types.h"
#include "battle/types.h"
#include "engine/types.h"
#include "modules/types.h"
#include "net/types.h"
#include "panels/types.h"
#include "resources/types.h"
#include "ui/types.h"

/// Whatever templates, scripts and messages name: the lists of all floors.
inline void registerAllTypes()
{
    registerEngineTypes();
    registerResourceTypes();
    registerNetTypes();
    registerAppTypes();
    registerUiTypes();
    registerBattleTypes();
    registerModuleTypes();
    registerPanelTypes();
}
