#include "app/types.h"

#include "app/device_info.h"
#include "app/game_quality.h"
#include "app/hot/hot_mgr.h"
#include "app/hot/hotfix.h"
#include "app/module/hot_module.h"
#include "app/module/module_mgr.h"
#include "app/sound_mgr.h"

void registerAppTypes()
{
    registerTypes({
        // Settings and device
        &typeOf<DeviceInfo>(),
        &typeOf<TQ::GameQuality>(),
        // Sound
        &typeOf<TQ::SoundMgr>(),
        &typeOf<TQ::OnClickSound>(),
        // Modules
        &typeOf<TQ::ModuleMgr>(),
        &typeOf<TQ::ModuleBase>(),
        &typeOf<TQ::HotModule>(),
        // Hot fixes
        &typeOf<qel::hotMgr>(),
        &typeOf<qel::Hotfix>(),
        &typeOf<qel::RefType>(),
    });
}
