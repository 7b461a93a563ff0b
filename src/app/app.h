#pragma once
#include "app/app_state.h"
#include "app/guide/guide_manager.h"
#include "app/markers/module_open.h"
#include "app/markers/red_manager.h"
#include "app/sdk/ga_manager.h"
#include "app/sound_mgr.h"
#include "engine/scene/component.h"
#include "foundation/time/frame_timer.h"
#include "net/login_socket.h"
#include "resources/assets/asset_ref.h"

class ILang;

namespace TQ {

class App;
class IModule;
class ModuleMgr;
namespace UI {
class UISystem;
}

/// The heart of the main scene: makes the application and hands it every frame.
class Main : public Component {
public:
    Main();
    ~Main() override;
    void onCreated() override;
    void onUpdate() override;
    void onLateUpdate() override;
    void onApplicationQuit() override;
    void onApplicationFocus(bool hasFocus) override;
    void onApplicationPause(bool pauseStatus) override;
    int updateOrder() const override { return -100; }

private:
    Ptr<App> running() const;

    std::unique_ptr<App> app_;
    REFLECT_DERIVED(Main, Component)
};

/// The running client: owns every manager, starts them in order, drives them each frame, and
/// brings them back to a clean state for another login.
class App : public Referable {
public:
    static inline Ref<App> my; // from the main scene to the end of the program

    explicit App(Main& main);
    ~App();

    /// Starts the client, up to the login screen. Its first part runs inside the call.
    Routine Init();
    void Update();
    void LateUpdate();

    /// The player wants back: closes the quit dialog, else a panel, else asks whether to quit.
    void BeginExit();
    void Relogin();
    /// The same for a connection that was lost and found again: it stays open.
    void OnReconnect();
    /// The modules have a snapshot, at a login or after a lost line. No screen shows it yet.
    void OnSync();

    void OnApplicationQuit();
    void OnApplicationFocus(bool hasFocus); // for scripts
    void OnApplicationPause(bool pauseStatus);

    Ptr<IModule> GetModule(int32_t mid);
    void InitModule();
    void RegHotNet();

    Main& main;
    // In the order in which they need each other:
    qTimer::TimerMgr mainTimer;
    MsgDispatcher mainDispatcher;
    NetMgr netMgr;
    NetDispatcher netDispatcher;
    EventSet& eventSet = EventSet::Global();
    SoundMgr soundMgr;
    std::unique_ptr<LoginSocket> socket;
    AppStateMgr appStateMgr;
    RedManager redMgr;
    GuideManager guideMgr;
    GAManager gaMgr;
    // Once the tables, and once the interface are there:
    Ref<MoudleOpenMgr> moudleOpenMgr;
    Ref<ModuleMgr> moduleMgr;
    Ref<UI::UISystem> uiSystem; // names itself here when it is created
    Tovu::AssetRef shadow;
    Ref<Run> twoBtn; // the quit dialog while it is shown

private:
    Routine run();
    Routine runNow(void (App::*stage)());
    Routine askToRetry();
    void initHotFixes();
    void initBattles();
    // The stages, each of which a hot fix may replace:
    Routine initLanguage();
    Routine initTables();
    Routine initInterface();
    void initModules();
    Routine initSdk();
    void beginLogin();

    Routine loadLanguage();
    Routine loadTables();
    Routine makeInterface();
    Routine makeSdk();
    void reset();

    std::unique_ptr<MoudleOpenMgr> ownMoudleOpenMgr_;
    std::unique_ptr<ModuleMgr> ownModuleMgr_;
    Run quitQuestion_;

    REFLECT(App, my, mainTimer, mainDispatcher, netMgr, netDispatcher, soundMgr, socket,
            appStateMgr, redMgr, guideMgr, gaMgr, moudleOpenMgr, moduleMgr)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::App);
