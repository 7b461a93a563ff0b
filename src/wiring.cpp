#include "wiring.h"

#include "all_types.h"
#include "app/app.h"
#include "app/device_info.h"
#include "app/game_quality.h"
#include "app/hot/hot_mgr.h"
#include "app/hot/type_table.h"
#include "app/module/module_id.h"
#include "app/module/module_mgr.h"
#include "app/needs.h"
#include "battle/actors/local_player.h"
#include "battle/actors/pet_object.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/hit_look.h"
#include "battle/needs.h"
#include "battle/scene/camera_manager.h"
#include "battle/skills/buff_mgr.h"
#include "config/lang.h"
#include "config/needs.h"
#include "config/records/content/net_result_code.h"
#include "engine/engine.h"
#include "foundation/needs.h"
#include "modules/account/account_module.h"
#include "modules/achieved.h"
#include "modules/features.h"
#include "modules/fight/fight_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/icon/thing_buttons.h"
#include "modules/needs.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_module.h"
#include "modules/system/count_module.h"
#include "modules/system/system_module.h"
#include "net/messages/account.h"
#include "net/needs.h"
#include "panels/battle/choice_panels.h"
#include "panels/battle/pause_panels.h"
#include "panels/battle/random_skill_panels.h"
#include "panels/battle/result_panels.h"
#include "panels/widgets/fight_tips.h"
#include "resources/assets/auto_release.h"
#include "resources/needs.h"
#include "resources/update/update_config.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/feedback/notify_list.h"
#include "ui/input/event_handler.h"
#include "ui/needs.h"
#include "ui/panels/ui_system.h"
#include "ui/state/state_root.h"

using TQ::App;
using TQ::UI::UISystem;

static void wireResources()
{
    needs::loadSprite = [](SpriteRenderer& renderer, auto& name, auto onEnd) {
        Tovu::AutoSpriteRenderer::Set(&renderer, name, [onEnd](auto& shown, Sprite* sprite) {
            if (onEnd)
                onEnd(&shown, sprite);
        });
    };
    needs::translate = [](auto& text) { return Lang::To(text); };
    needs::localize = [](auto& component) {
        if (auto root = cast<TQ::UI::StateRoot>(&component))
            localize(*root);
    };
    needs::loadSettings = TQ::GameQuality::Load;
    needs::forgetSettings = TQ::GameQuality::Clear;
    needs::language = TQ::GameQuality::GetSystemLanguage;
    needs::saveLanguage = [](int32_t code) {
        TQ::GameQuality::SetSystemLanguage(code);
        TQ::GameQuality::Save();
    };
    needs::applyResolution = TQ::GameQuality::SetResolution;
    needs::initDevice = DeviceInfo::Init;
    needs::loadHotfix = [] {
        qel::hotMgr::Init(std::make_shared<qel::UpdateHotResLoad>());
        Any isContinue = qel::hotMgr::refType.TryInvokeMethod("isContinue");
        return isContinue != Any(false);
    };
    needs::applicationExists = [] { return App::my != nullptr; };
}

static void wirePanels()
{
    needs::panelExists = [](auto& name) { return UISystem::Get(name) != nullptr; };
    needs::panelsLoading = [] { return UISystem::instance && UISystem::instance->IsLoading(); };
    needs::showPanel = [](auto name, auto& args, bool isAnimated) {
        App::my->uiSystem->ShowPanel(name, args.empty() ? Any() : args[0], isAnimated);
    };
    needs::hidePanel = [](auto name, bool isAnimated) {
        App::my->uiSystem->HidePanel(name, isAnimated);
    };
    needs::homePanel = [] {
        bool isAway = App::my->socket->isReconnecting() || needs::battleRunning();
        return isAway ? "" : needs::accountReady() ? "MainPanel" : "LoginPanel";
    };
    needs::hideAllPanels = [] { App::my->uiSystem->HideAllPanel(); };
    needs::destroyAllPanels = [] { App::my->uiSystem->DestroyAllPanel(); };
    needs::visiblePanels = [] {
        std::vector<needs::VisiblePanel> all;
        App::my->uiSystem->ForEach([&](auto& panel) {
            if (panel.isVisible())
                all.push_back({int32_t(panel.cameraType()), int32_t(panel.currentDepth()),
                               [panel = Ref(&panel)] { return panel && panel->OnEscapeKey(); }});
        });
        return all;
    };
}

static Ref<Run> showTwoButtons(const needs::TwoButtons& asked)
{
    auto dialogs = TQ::UI::DialogPanel::instance.get();
    if (!dialogs)
        return nullptr;
    auto shown = dialogs->ShowDoubleBtn(
        asked.title, asked.content, asked.first.empty() ? Lang::To("确定") : asked.first,
        asked.second.empty() ? Lang::To("取消") : asked.second, asked.onFirst, asked.onSecond);
    if (asked.asker)
        shown->closeWith(asked.asker);
    return &shown->showing;
}

static std::function<bool()> showOneButton(const std::string& title, const std::string& text,
                                           const std::string& button, bool isClosable,
                                           std::function<void()> action)
{
    auto dialogs = TQ::UI::DialogPanel::instance.get();
    if (!dialogs)
        return nullptr;
    auto shown = dialogs->ShowSingleBtn(title, text, button.empty() ? Lang::To("确定") : button,
                                        std::move(action));
    shown->Set("closeBtn", isClosable);
    return [showing = Ref(&shown->showing)] { return bool(showing); };
}

/// Before the interface stands, nobody could see the spinner.
static Lease wait()
{
    auto system = UISystem::instance.get();
    if (!system)
        return nullptr;
    system->Waiting.Show();
    return lease([waiting = Ref(&system->Waiting)] {
        if (waiting)
            Log::Guard([&] { waiting->Hide(); });
    });
}

static Lease liftBlocker()
{
    auto system = UISystem::instance.get();
    if (!system)
        return nullptr;
    system->Waiting.Lift();
    return lease([waiting = Ref(&system->Waiting)] {
        if (waiting)
            Log::Guard([&] { waiting->Lower(); });
    });
}

static void wireDialogs()
{
    needs::twoButtons = showTwoButtons;
    needs::oneButton = showOneButton;
    needs::costLook = [](auto& cost) {
        auto data = TQ::ItemIconFactory::Create(cost);
        return data ? needs::CostLook{data->GetIcon(), data->GetName()} : needs::CostLook();
    };
    needs::waiting = wait;
    needs::liftBlocker = liftBlocker;
    needs::closeDialogs = [] {
        if (auto dialogs = TQ::UI::DialogPanel::instance.get())
            dialogs->CloseAll();
    };
    needs::toast = [](auto text) { // dropped before the interface stands
        if (auto system = UISystem::instance.get())
            system->NotifyList->AddText(std::string(text));
    };
}

static void wireInput()
{
    needs::interceptClicks = [](auto function, int32_t priority) {
        using TQ::UI::EventHandler;
        auto show = [function](SceneObject* clicked, EventData*) { return function(clicked); };
        int32_t id = EventHandler::pointerClickHandler.Add(show, priority);
        return lease([id] { EventHandler::pointerClickHandler.Remove(id); });
    };
}

static void wireConnection()
{
    needs::toLogin = [] { App::my->appStateMgr.Enter(TQ::AppStateType::BeginLogin, 1); };
    needs::quit = [] { Engine::current().quit(); };
    needs::resetKeepingConnection = [] { App::my->OnReconnect(); };
    needs::onNetMgr = [](auto step) {
        App::my->netDispatcher.Message([step] { step(App::my->netMgr); });
    };
    needs::moduleName = [](int16_t id) { return TQ::Module::Help::GetName(id); };
    needs::resultText = [](int32_t code, int16_t module, int16_t command) {
        auto row = Config::NetResultCodeLO::Get(code);
        return row ? row->isHandle(module, command) : "";
    };
    needs::callHot = [](auto type, auto method) {
        if (auto found = qel::IL::Help::TryGetTypeByFullName(type))
            qel::RefType(*found).TryInvokeMethod(method);
    };
}

static void wireLogin()
{
    using TQ::AccountModule;
    needs::accountReady = [] {
        auto& account = AccountModule::instance;
        return account && account->isInitModelDataEnd;
    };
    needs::currentLogin = [] {
        auto& account = *AccountModule::instance;
        return needs::Login{account.current, account.serverAcount};
    };
    needs::setCurrentLogin = [](auto& login) {
        AccountModule::instance->current = login.server;
        AccountModule::instance->serverAcount = login.account;
    };
    needs::logIn = [](auto account, auto onEnd) {
        AccountModule::instance->LogIn(std::string(account), std::move(onEnd));
    };
    needs::syncModules = [](auto& snapshot) { AccountModule::instance->SyncModuleData(snapshot); };
    // A script's module may stand in its place.
    needs::releaseSystemModule = [] {
        if (auto& system = TQ::SystemModule::instance)
            system->Release();
    };
    needs::releaseServerTimer = [] {
        if (auto& system = TQ::SystemModule::instance)
            system->serverTime->Release();
    };
}

static void wireFeatures()
{
    needs::features = features;
    needs::reportNewbie = [] { TQ::CountModule::instance->send_entryNewbieChapter(); };
}

static void wireBattle()
{
    using namespace TQ;
    needs::initBattle = [] { BattleMgr::Init(App::my->main.object()); };
    needs::initHitFlash = [] { HittedMatEffect::Init(); };
    needs::showCamera = [] { CameraManager::instance->setActive(true); };
    needs::beginChapter = [](int32_t id) { BattleMgr::instance->BeginCapter(id); };
    needs::releaseBattle = [] { BattleMgr::instance->Release(); };
    needs::battleRunning = [] { return BattleMgr::instance->isBattleing(); };
    needs::pauseBattle = [](auto key) {
        FightTime::SetPause(std::string(key), true);
        return lease(
            [key = std::string(key)] { Log::Guard([&] { FightTime::SetPause(key, false); }); });
    };
    needs::resumeBattle = [] {
        auto saved = BattleDataBase::ReaderCache();
        if (saved)
            BattleMgr::instance->Begin(saved);
        return saved != nullptr;
    };
    needs::localPlayer = []() -> TQ::UI::ISteered* { return LocalPlayer::instance.get(); };
    needs::heroBuffCount = [](int32_t id) {
        auto hero = LocalPlayer::instance.get();
        int32_t count = hero ? hero->buffMgr->BuffCount(id) : 0;
        if (hero) // its pets have those that are made for them
            for (auto& pet : hero->petObjects)
                count = std::max(count, pet ? pet->buffMgr->BuffCount(id) : 0);
        return count;
    };
    needs::transmit = [](Bytes message) { FightModule::instance->send_transmit(message); };
}

static void wireBattleScreens()
{
    using namespace TQ::UI;
    needs::offerRevival = RevivalPanel::ShowPanel;
    needs::offerBuffs = SelectBuffPanel::ShowPanel;
    needs::offerRandomSkills = AdventureRandomSkillPanel::ShowPanel;
    needs::showSuccess = [](int32_t level) { AdventureSuccessPanel::Show(level); };
    needs::hideSuccess = [] { AdventureSuccessPanel::Hide(); };
}

static void wirePlayer()
{
    using namespace TQ;
    needs::player = []() -> std::optional<needs::Player> {
        auto& player = PlayerModule::instance;
        if (!player || !player->playerVo)
            return {};
        return needs::Player{player->GetShortId(), player->GetLongId(), player->GetName(),
                             player->GetLevel(), player->GetFight()};
    };
    needs::rewardName = [](auto& reward) -> std::optional<std::string> {
        auto data = ItemIconFactory::Create(reward);
        return data ? std::optional(data->GetName()) : std::nullopt;
    };
    needs::achieved = achieved;
    needs::learntSkill = [](int32_t skill) -> Ptr<const Config::SkillLevelConfigLO> {
        auto& skills = *SkillModule::instance;
        auto level = skills.LearntLevel(skill);
        return level ? skills.GetSkillLevelConfigLO(skill, *level) : nullptr;
    };
    needs::showFightGain = [] { TQ::UI::FightTips::current().ShowTips(); };
    needs::setShownFight = [](int32_t fight) { TQ::UI::FightTips::current().LastFight = fight; };
}

void wireClient()
{
    registerAllTypes();
    addThingButtons();
    wireResources();
    wirePanels();
    wireDialogs();
    wireInput();
    wireConnection();
    wireLogin();
    wireFeatures();
    wireBattle();
    wireBattleScreens();
    wirePlayer();
}
