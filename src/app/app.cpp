/*
 * Brings the client up, drives it in each frame, and resets it for another login. Main owns the
 * App and passes the engine's calls on while App::my is that App. Init() runs the stages in turn,
 * and a failed one can be repeated. Update() delivers messages and runs timers, then LateUpdate()
 * runs the current app state. Relogin() and OnReconnect() share reset(), which releases the
 * modules and starts them again. Where a stage is a coroutine, its HOTFIX line stands in a plain
 * method that returns the coroutine.
 */
#include "app/app.h"

#include "app/game_quality.h"
#include "app/hot/hot_mgr.h"
#include "app/hot/hot_net.h"
#include "app/markers/badge_manager.h"
#include "app/module/module_mgr.h"
#include "app/needs.h"
#include "app/sdk/unite_sdk.h"
#include "config/config_utility.h"
#include "config/lang.h"
#include "config/needs.h"
#include "config/shield_config.h"
#include "engine/content/template.h"
#include "engine/engine.h"
#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/answer.h"
#include "foundation/log/logger.h"
#include "net/login_server_mgr.h"
#include "net/needs.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/ra_load.h"
#include "resources/assets/sprites_load.h"
#include "resources/needs.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/start_init.h"

namespace TQ {

Main::Main() = default;
Main::~Main() = default;

void Main::onCreated()
{
    // Returning here leaves app_ empty, and object() is not kept.
    if (App::my)
        return Log::Error("the client runs already");
    object().keep();
    // The constructor sets App::my, and Init() runs its first part at once, so app_ must be stored
    // before it starts.
    app_ = std::make_unique<App>(*this);
    start(app_->Init());
}

/// Null after the end, and in a second one.
Ptr<App> Main::running() const
{
    // A second Main has an empty app_ while my is set; after the quit my is null while app_ still
    // holds the object. Testing my alone would let the second one call through a null pointer.
    return App::my == app_.get() ? app_.get() : nullptr;
}

void Main::onUpdate()
{
    if (auto app = running())
        app->Update();
}

void Main::onLateUpdate()
{
    if (auto app = running())
        app->LateUpdate();
}

void Main::onApplicationQuit()
{
    if (auto app = running())
        app->OnApplicationQuit();
}

void Main::onApplicationFocus(bool hasFocus)
{
    if (auto app = running())
        app->OnApplicationFocus(hasFocus);
}

void Main::onApplicationPause(bool pauseStatus)
{
    if (auto app = running())
        app->OnApplicationPause(pauseStatus);
}

// The socket is made from members that are already constructed, and HOTFIX_CTOR comes last, when
// log and socket exist. moduleMgr and moudleOpenMgr stay null until their stages, which is why
// reset() and OnSync() test them.
App::App(Main& main) : main(main), soundMgr(mainTimer)
{
    my = this;
    XTools::TimerMgrObj::CreateInstance();
    Logger::CreateInstance();
    Log::Set(std::make_shared<CommonLog>());
    socket = std::make_unique<LoginSocket>(netMgr, netDispatcher, mainDispatcher, mainTimer);
    HOTFIX_CTOR(main);
}

App::~App() = default;

Routine App::Init()
{
    HOTFIX(Init);
    return run();
}

/// Ends when it is there. Throws if it can't be made.
static Routine showPanel(std::string name)
{
    // A load already under way is not asked for twice. The name is taken by value because the
    // coroutine outlives the caller's argument.
    if (!needs::panelExists(name) && !needs::panelsLoading())
        needs::showPanel(name, {}, true);
    // The second condition ends the wait when loading has stopped without a result; the test after
    // it tells the two cases apart.
    co_await until([&] { return needs::panelExists(name) || !needs::panelsLoading(); });
    if (!needs::panelExists(name))
        throw std::runtime_error("there is no " + name);
}

/// A stage that fails is named in the log, and the player may try it again.
Routine App::run()
{
    // The order matters: the tables ask for the language, and the login needs modules and
    // platform. The login stage already requests LoginPanel through its app state, so the last
    // stage usually just waits for it.
    static constexpr std::pair<const char*, Routine (*)(App&)> stages[] = {
        {"battles", [](App& app) { return app.runNow(&App::initBattles); }},
        {"hot fixes", [](App& app) { return app.runNow(&App::initHotFixes); }},
        {"language", [](App& app) { return app.initLanguage(); }},
        {"tables", [](App& app) { return app.initTables(); }},
        {"interface", [](App& app) { return app.initInterface(); }},
        {"modules", [](App& app) { return app.runNow(&App::initModules); }},
        {"platform", [](App& app) { return app.initSdk(); }},
        {"login", [](App& app) { return app.runNow(&App::beginLogin); }},
        {"login panel", [](App&) { return showPanel("LoginPanel"); }},
    };
    for (size_t next = 0; next < std::size(stages);) {
        auto [name, begin] = stages[next];
        try {
            co_await begin(*this);
            // next moves on only after success, so a failed stage runs again from its beginning.
            // Each stage must therefore bear being repeated after it got partway.
            ++next;
            continue;
        } catch (const std::exception& error) {
            Log::Error("start-up failed at the {0}: {1}", name, error.what());
        }
        // co_await is not allowed inside a catch handler, so the question is asked after it.
        // Success never gets here because of the continue.
        if (!Tovu::StartInit::current) // whose dialog asks; the others may not stand yet
            co_return;
        co_await askToRetry();
    }
}

// Runs the stage inside the call and returns an empty routine. An exception leaves through begin()
// in run(), where the same handler catches it.
Routine App::runNow(void (App::*stage)())
{
    (this->*stage)();
    return {};
}

Routine App::askToRetry()
{
    return Tovu::StartInit::current->TryAgain();
}

void App::initBattles()
{
    needs::initBattle();
}

void App::initHotFixes()
{
    qel::hotMgr::Init();
    ShieldConfig::LoadConfig();
}

Routine App::initLanguage()
{
    HOTFIX(initLanguage);
    return loadLanguage();
}

Routine App::loadLanguage()
{
    int32_t saved = GameQuality::GetSystemLanguage();
    auto lang = LangFactory::Create(saved);
    // The language becomes current only when it is loaded. It may differ from the one asked for,
    // and then the settings are corrected, so the next start asks for one that exists.
    co_await until([&] { return lang->isDone; });
    Lang::SetLang(lang);
    if (lang->systemLanguage == saved)
        co_return;
    GameQuality::SetSystemLanguage(lang->systemLanguage); // the saved one has no translation
    GameQuality::Save();
}

Routine App::initTables()
{
    HOTFIX(initTables);
    return loadTables();
}

Routine App::loadTables()
{
    ConfigUtility::LoadAllConfig();
    // The default language needs neither translated tables nor its own sprites. For others the
    // tables must be loaded before LangTo() runs over them.
    if (Lang::isDefault())
        co_return;
    ConfigUtility::LangTo();
    Answer<> done;
    SpritesLoad::SetLang(Lang::current->code, Lang::current->res, done);
    co_await done;
}

Routine App::initInterface()
{
    HOTFIX(initInterface);
    return makeInterface();
}

Routine App::makeInterface()
{
    soundMgr.PlayBackage("背景音乐");
    guideMgr.Init();
    ownMoudleOpenMgr_ = std::make_unique<MoudleOpenMgr>();
    moudleOpenMgr = ownMoudleOpenMgr_.get();
    // The shadow comes through a callback and is not awaited, so it may still be missing when this
    // stage ends.
    Tovu::AssetManager::LoadByGroup<Template>(
        "Tovu", "Shadow.object", [self = Ref(this)](auto& asset) { self->shadow = asset; });
    needs::initHitFlash();

    if (!uiSystem) { // or an earlier try has got this far
        Answer<Ref<SceneObject>> root;
        RALoad::InstantiateTemplate("UIRoot", root);
        co_await root;
        (*root)->setName("UIRoot");
        (*root)->setActive(true);
        (*root)->keep();
    }
    co_await showPanel("DialogPanel");
}

void App::initModules()
{
    HOTFIX(initModules);
    // The unique_ptr owns the manager and the public reference lets others reach it. It must be
    // set before InitModule(), which uses it.
    ownModuleMgr_ = std::make_unique<ModuleMgr>(*socket);
    moduleMgr = ownModuleMgr_.get();
    InitModule();
    moduleMgr->Start();
    RegHotNet();
}

Routine App::initSdk()
{
    HOTFIX(initSdk);
    return makeSdk();
}

Routine App::makeSdk()
{
    // The flag is shared with the callback, which may outlive this coroutine. Only a report with
    // isReady true ends the wait.
    auto done = std::make_shared<bool>(false);
    UniteSDK::Init([done](bool isReady) { *done = isReady; });
    co_await until([&] { return *done; });
}

void App::beginLogin()
{
    HOTFIX(beginLogin);
    eventSet.fireEvent(EventID::FinishAppInit);
    LoginServerMgr::CreateInstance();
    // Entered without a parameter, the state skips Relogin(), which is meant for a client that was
    // in use.
    appStateMgr.Enter(AppStateType::BeginLogin);
    UniteSDK::current->GetProductsInformation();
}

void App::InitModule()
{
    HOTFIX(InitModule);
    moduleMgr->moduleMgr.RegAuto();
}

void App::RegHotNet()
{
    HOTFIX(RegHotNet);
    qel::RegHotNet(netMgr);
}

Ptr<IModule> App::GetModule(int32_t mid)
{
    HOTFIX(GetModule, mid);
    // The number must fit 16 bits, and the modules stage must have run.
    return moduleMgr->GetModule(int16_t(mid));
}

void App::Update()
{
    HOTFIX(Update);
    mainDispatcher.Update();
    // Badges are updated at most once a frame here, after the dispatcher has done its work, and
    // only if it returns true.
    if (netDispatcher.Update())
        BadgeManager::UpdateAllBadges();
    mainTimer.CheckTimer();
    soundMgr.Update();
    XTools::TimerMgrObj::Instance()->Update();
    if (input::isKeyReleased(input::Key::Escape))
        BeginExit();
}

void App::LateUpdate()
{
    HOTFIX(LateUpdate);
    // A state left during Update() is still held until this call, later in the same frame.
    appStateMgr.Update();
    XTools::TimerMgrObj::Instance()->LateUpdate();
}

void App::BeginExit()
{
    HOTFIX(BeginExit);
    if (!needs::panelExists("DialogPanel")) // the interface does not stand yet
        return;
    // The exchange tests and clears the reference in one step, so the next press starts afresh.
    // Renewing the asker closes its dialog.
    if (std::exchange(twoBtn, nullptr))
        return quitQuestion_.renew();
    auto panels = needs::visiblePanels();
    // Sorted downwards by camera type, then depth: a panel of a higher type at depth 5 is asked
    // before one of a lower type at depth 90. Equal ones keep their order.
    std::ranges::stable_sort(panels, std::greater(), [](const needs::VisiblePanel& panel) {
        return std::pair(panel.cameraType, panel.depth);
    });
    // The first panel that returns true uses up the key; the quit question comes only when none
    // does.
    for (auto& panel : panels)
        if (panel.OnEscapeKey())
            return;
    needs::TwoButtons dialog{Lang::To("退出"), Lang::To("是否退出游戏?"), {}, {}};
    dialog.onFirst = [] { Engine::current().quit(); };
    dialog.asker = &quitQuestion_;
    twoBtn = needs::twoButtons(dialog);
}

void App::Relogin()
{
    HOTFIX(Relogin);
    Log::Warning("Relogin");
    // Unlike OnReconnect(), this gives up the connection. The login panel is requested even if
    // reset() returns early.
    socket->Close();
    socket->reconnect = nullptr;
    reset();
    Log::Guard([] { needs::closeDialogs(); });
    needs::showPanel("LoginPanel", {}, true);
}

void App::OnReconnect()
{
    HOTFIX(OnReconnect);
    Log::Warning("OnReconnect");
    // Keep() must come before reset(), which releases the modules. The returned calls restore what
    // was kept once the modules have started again.
    auto keepsakes = moduleMgr->Keep();
    reset();
    for (auto& restore : keepsakes)
        Log::Guard(restore);
}

void App::OnSync()
{
    HOTFIX(OnSync);
    Log::Guard([this] { guideMgr.LoadData(); });
    if (moudleOpenMgr)
        Log::Guard([this] { moudleOpenMgr->CheckConfig(false); });
}

/// A step that fails must not keep the player from the next login.
void App::reset()
{
    if (!moduleMgr) // the platform may sign out before anybody could sign in
        return;
    Log::Guard([] { needs::showCamera(); });
    Log::Guard([] { needs::releaseServerTimer(); });
    Log::Guard([this] { netMgr.Destroy(); });
    Log::Guard([] { needs::releaseBattle(); });
    Log::Guard([] { needs::hideAllPanels(); });
    Log::Guard([this] { moduleMgr->ReleaseAll(); });
    // Timers are released before the modules start, or those begun in Start() would be lost.
    // RegHotNet() likewise comes after netMgr.Destroy(), because it registers with netMgr.
    Log::Guard([this] { mainTimer.Release(); });
    Log::Guard([this] { moduleMgr->Start(); });
    Log::Guard([this] { RegHotNet(); });
}

void App::OnApplicationQuit()
{
    HOTFIX(OnApplicationQuit);
    GameQuality::Save();
    soundMgr.Release();
    socket->Close();
    qel::hotMgr::ReleaseAll();
    // Cleared last, so the steps above can still use it. From here on Main passes nothing more to
    // the App.
    my = nullptr;
}

void App::OnApplicationFocus(bool hasFocus)
{
    HOTFIX(OnApplicationFocus, hasFocus);
}

void App::OnApplicationPause(bool pauseStatus)
{
    HOTFIX(OnApplicationPause, pauseStatus);
}

} // namespace TQ
