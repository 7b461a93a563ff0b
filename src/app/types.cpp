#include "app/types.h"

#include "app/app.h"
#include "app/device_info.h"
#include "app/game_quality.h"
#include "app/guide/guide_manager.h"
#include "app/hot/hot_mgr.h"
#include "app/hot/hotfix.h"
#include "app/hot/il_behaviour.h"
#include "app/hot/script_api.h"
#include "app/markers/badge_manager.h"
#include "app/markers/module_open.h"
#include "app/markers/red_manager.h"
#include "app/module/hot_module.h"
#include "app/module/module_mgr.h"
#include "app/sdk/ga_manager.h"
#include "app/sdk/unite_sdk.h"
#include "app/sound_mgr.h"
#include "config/csv_load_all.h"
#include "engine/script/members.h"

void registerAppTypes()
{
    registerTypes({
        // The application
        &typeOf<TQ::Main>(),
        &typeOf<TQ::App>(),
        // Tables, settings and device
        &typeOf<Config::CsvLoadAll>(),
        &typeOf<DeviceInfo>(),
        &typeOf<TQ::GameQuality>(),
        // Sound
        &typeOf<TQ::SoundMgr>(),
        &typeOf<TQ::OnClickSound>(),
        // The platform's publisher
        &typeOf<UniteSDK>(),
        &typeOf<TQ::GAManager>(),
        // Markers of the interface
        &typeOf<TQ::ModuleOpen>(),
        &typeOf<TQ::ModuleOpenWithLock>(),
        &typeOf<TQ::MoudleOpenMgr>(),
        &typeOf<TQ::RedPrompt>(),
        &typeOf<TQ::RedManager>(),
        &typeOf<TQ::UI::BadgeComponent>(),
        &typeOf<TQ::BadgeManager>(),
        &typeOf<TQ::UI::GuideComponent>(),
        &typeOf<TQ::GuideManager>(),
        // Modules
        &typeOf<TQ::ModuleMgr>(),
        &typeOf<TQ::ModuleBase>(),
        &typeOf<TQ::HotModule>(),
        // Hot fixes
        &typeOf<qel::hotMgr>(),
        &typeOf<qel::Hotfix>(),
        &typeOf<qel::RefType>(),
        &typeOf<qel::ILBehaviour>(),
        &typeOf<qel::EngineObject>(),
    });
    qel::registerScriptApi();
    members::add("Send", +[](TQ::ModuleBase& module, int32_t cmdid, const Any& data,
                             std::function<void(const Any&)> onReply) {
        module.Send<Any>(cmdid, data, std::move(onReply));
    });
    members::add("eventSet", +[](TQ::App&) { return &TQ::EventSet::Global(); });
}

DESCRIBE(TQ::App);
