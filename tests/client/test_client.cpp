#include "client/test_client.h"

#include "all_types.h"

#include "app/app.h"
#include "app/hot_source.h"
#include "app/same_methods.h"
#include "app/sdk/unite_sdk.h"
#include "config/config_utility.h"
#include "config/lang.h"
#include "engine/files/folders.h"
#include "engine/scene/scene.h"
#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "foundation/build_settings.h"
#include "foundation/log/logger.h"
#include "foundation/time/magic_thread.h"
#include "modules/features.h"
#include "net/login_server_mgr.h"
#include "net/protocol_helper.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/bundle_load.h"
#include "resources/assets/sprite_atlas_info.h"
#include "resources/assets/sprites_load.h"
#include "resources/packs/int_group.h"
#include "resources/packs/package.h"
#include "resources/packs/packs.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/program_config.h"
#include "resources/update/start_init.h"
#include "ui/panels/ui_system.h"
#include "wiring.h"

/// What the client has logged, both in its own log and in the engine's.
struct TestClient::Log {
    // Puts a hook in front of the listener that Logger::heard held before. The hook has to be a
    // plain function, so it can't capture this and finds the object through the static current.
    // One Log can live at a time: a second would make next point at this same hook.
    Log()
    {
        current = this;
        next = std::exchange(Logger::heard, [](Logger::Level level, const std::string& text) {
            current->add(text);
            if (next)
                next(level, text);
        });
    }
    // Gives the earlier listener back, so that Logger::heard no longer leads to an object that is
    // gone.
    ~Log() { Logger::heard = next; }

    // Both sources end here; the mutex keeps an entry from being appended while another one is, or
    // while logged() searches.
    void add(const std::string& text)
    {
        std::lock_guard lock(mutex);
        texts += text + "\n";
    }

    static inline Log* current;
    static inline void (*next)(Logger::Level level, const std::string& text);
    std::mutex mutex;
    std::string texts;
    // Declared after mutex and texts, so it begins once they exist and is released before they are
    // destroyed; its callback uses both.
    std::shared_ptr<void> ear =
        console::listen([this](const console::Entry& entry) { add(entry.text); });
};

namespace {

// Adds a step after the test's own change: the pack's Data/DyncDll.dll is replaced by the bytes of
// sameMethods(), unless the change altered that entry itself. An empty change is allowed.
StandIn::Operators::Change withSameMethods(const StandIn::Operators::Change& change)
{
    if (!hasSameMethods())
        return change;
    registerAllTypes();
    static const Bytes same = bytesIn(sameMethods());
    return [change](packs::Entries& pack) {
        Bytes before = pack["Data/DyncDll.dll"];
        if (change)
            change(pack);
        if (pack["Data/DyncDll.dll"] == before)
            pack["Data/DyncDll.dll"] = same;
    };
}

} // namespace

TestClient::TestClient(const StandIn::Operators::Change& change)
    : operators(folder.string(), withSameMethods(change)), log_(std::make_unique<Log>())
{
    // The environment can choose the language of a run: with 10 the settings get
    // replaceSystemLanguage=10, without the variable they get 40.
    const char* language = std::getenv("LANGUAGE_OF_PICTURES");
    operators.publishSettings(
        filled("replaceSystemLanguage={0}\n", language ? language : "40")); // not this machine's
    Folders place = Folders::under(folder.string());
    place.data = operators.package;
    setFolders(place);
}

TestClient::~TestClient()
{
    // Runs before the members are destroyed, so the client ends while its servers and log still
    // exist.
    quit();
}

void TestClient::start()
{
    // Has to come before the wiring, because forget() resets the needs.
    quit();
    wireClient();
    Tovu::StartInit::Open();
}

void TestClient::quit()
{
    // The engine ends first, so that nothing running fills the globals again while they are
    // cleared. Both steps also run on a client that was never started.
    Engine::current().shutDown();
    forget();
}

/// What a program that ends does not need to clear.
void TestClient::forget()
{
    // A static that a run changes belongs in this list, or the next start() in the same process
    // begins with the old value.
    forgetFeatures();
    NeedBase::resetAll();
    Tovu::AssetManager::Clear();
    Tovu::BundleLoad::LoadingCount = 0; // what was still opening has ended with the engine
    TQ::SpritesLoad::Clear();
    Tovu::SpriteAtlasInfo::Clear();
    Tovu::IntGroup::Clear();
    Tovu::ResourcesPack::Release();
    Tovu::StreamingAssetLoad::Release();
    Tovu::ProgramConfig::instance = nullptr;
    ABServerInfo::instance = nullptr;
    ConfigUtility::packType.clear();
    Lang::SetLang(Lang::defaultLang);
    TQ::LoginServerMgr::ReleaseInstance();
    TQ::ProtocolHelper::Reset();
    TQ::EventSet::Global().removeAllEvents();
    XTools::MagicThread::ReleaseInstance();
    XTools::TimerMgrObj::ReleaseInstance();
    if (auto logger = Logger::Instance())
        logger->Release();
    buildSettings = {};
}

bool TestClient::reachesLogin()
{
    // The panel alone is not enough: the start screen must also have left the scene before a test
    // acts.
    return until(
        [this] { return shows("LoginPanel") && !Scene::current().findAny<Tovu::StartInit>(true); });
}

bool TestClient::signsIn()
{
    return reachesLogin() && press("登录") && until([this] { return said("本机 Local"); });
}

bool TestClient::shows(std::string_view panel) const
{
    auto found = TQ::UI::UISystem::Get(panel);
    return found && found->object().activeInHierarchy();
}

bool TestClient::said(std::string_view text) const
{
    return std::ranges::any_of(Scene::current().findAll<Text>(), [text](Text* shown) {
        return shown->text().find(text) != std::string::npos;
    });
}

// Takes the Chinese caption and translates it, so a test can name a button the same way in each
// language. The whole caption must match, and the first match gets the click.
bool TestClient::press(std::string_view button)
{
    std::string translated = Lang::To(button);
    for (Button* candidate : Scene::current().findAll<Button>()) {
        auto caption = candidate->object().inChildren<Text>();
        if (caption && caption->text() == translated) {
            candidate->click();
            return true;
        }
    }
    return false;
}

// Texts of earlier runs of the same client still count, as quit() does not empty the log.
bool TestClient::logged(std::string_view text) const
{
    std::lock_guard lock(log_->mutex);
    return log_->texts.find(text) != std::string::npos;
}

void TestClient::connect()
{
    std::optional<bool> isConnected;
    UniteSDK::current->RequestLoginServer([&](auto info) {
        auto& server = *info->servers.at(0);
        TQ::App::my->socket->Connect(server.Ip(), server.Port(), 5,
                                     [&](bool isGood) { isConnected = isGood; });
    });
    until([&] { return isConnected.has_value(); });
    // An empty optional is unequal to true as well, so no answer in time throws just as a refused
    // connection does.
    if (isConnected != true)
        throw std::runtime_error("the game server can't be reached");
}
