/*
 * Runs the start-up screen from the first scene to the login panel. Open shows the scene,
 * onCreated sets up the services, and run takes the steps: first texts, server settings, language,
 * packs, indexes and main scene. If the indexes or the main scene fail, KeptPacks is told, the
 * player is asked to retry and reopenPacks opens the packs anew. At the end the object is
 * destroyed and lets go of this screen's art.
 */
#include "resources/update/start_init.h"

#include "engine/content/scene_load.h"
#include "engine/content/template.h"
#include "engine/engine.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/answer.h"
#include "engine/time/clock.h"
#include "foundation/log/logger.h"
#include "foundation/resources_path.h"
#include "foundation/scene/screen_info.h"
#include "foundation/time/frame_timer.h"
#include "foundation/time/magic_thread.h"
#include "resources/assets/ra_load.h"
#include "resources/assets/shader_load.h"
#include "resources/assets/sprites_load.h"
#include "resources/needs.h"
#include "resources/packs/kept_packs.h"
#include "resources/packs/microend_pack.h"
#include "resources/packs/package.h"
#include "resources/update/early_texts.h"
#include "resources/update/full_data.h"
#include "resources/update/update_config.h"

namespace Tovu {
namespace {

constexpr const char* firstScene = "Assets/Start/first.scene";
constexpr const char* mainScene = "Assets/Arts/Levels/main.scene";

/// All but the bundles, and those of the main scene.
std::vector<std::string> filesOfStart(MicroendPack& pack)
{
    std::vector<std::string> names = {"AB/allshader.shader"};
    pack.EachAllFile([&](auto& name) {
        if (!MicroendPack::isFetchedLater(name))
            names.push_back(name);
    });
    // After a failed index load the main scene may be unknown; the list then holds the shaders and
    // the files that are not fetched later.
    if (!ABManager::HasAssetPath(mainScene))
        return names;
    std::string bundle = ABManager::GetABNameByAssetPath(mainScene);
    names.push_back("AB/" + bundle);
    for (auto& needed : ABManager::GetDependencies(bundle))
        names.push_back("AB/" + *needed);
    return names;
}

} // namespace

void StartInit::Open()
{
    HOTFIX_STATIC(Open);
    std::string file;
    int64_t offset = 0;
    if (!StreamingAssetLoad::GetFile("start", file, offset))
        throw std::runtime_error("the package has no first scene");
    art = AssetArchive::openNow(file, uint64_t(offset));
    auto scene = art->loadNow<Template>(firstScene);
    if (!scene)
        throw std::runtime_error("the first scene is missing");
    showScene(*scene);
}

void StartInit::onCreated()
{
    HOTFIX(onCreated);
    current = this;
    Log::Guard([] { folders().makePrivate(); });
    Logger::CreateInstance();
    Log::Set(std::make_shared<TQ::CommonLog>());
    ResourcesPath::Announce();
    UpdateConfig::ReadBuildSettings();
    XTools::TimerMgrObj::CreateInstance();
    XTools::MagicThread::CreateInstance();
    // In the background, so that the start does not wait for the disk. With a Guard for each
    // folder, the second is cleaned even if the first fails.
    XTools::MagicThread::StartBackground([] {
        for (auto& folder : {folders().persistent, folders().temporaryCache})
            Log::Guard([&] { files::removeUnfinished(folder); });
    });
    dialog.Init();
    UpdateSliderAndText("", -1);
    ScreenInfo::Init();
    // The object has to outlive the change to the main scene, since run goes on after it.
    object().keep();
    Engine::current().targetFrameRate = 30;
}

void StartInit::onStart()
{
    HOTFIX(onStart);
    start(run());
}

/// The art of this screen is shown nowhere else.
void StartInit::onDestroyed()
{
    HOTFIX(onDestroyed);
    art.reset();
}

// A progress of -1 hides the slider, while 0 shows it empty.
void StartInit::UpdateSliderAndText(const std::string& text, float progress)
{
    HOTFIX(UpdateSliderAndText, text, progress);
    this->text->setText(text);
    slider->object().setActive(progress > -1);
    if (progress > -1)
        slider->setValue(progress);
}

void StartInit::DoError(std::function<void()> onRetry)
{
    HOTFIX(DoError, onRetry);
    Log::Error("UpdateVersion Failure");
    showError(ABServerInfo::current().errorContent, std::move(onRetry));
}

void StartInit::showError(const std::string& text, std::function<void()> onRetry)
{
    auto& info = ABServerInfo::current();
    dialog.Show(info.errorTitle, text, info.errorBtn, std::move(onRetry));
}

// Waits twice: for the button, then for the settings, so that the next try works with what the
// server says now. Without a problem the error text of the settings is shown and the failure
// logged.
Routine StartInit::waitForRetry(const char* problem)
{
    Answer<> again, isThere;
    if (problem)
        showError(early::text(problem), again);
    else
        DoError(again);
    co_await again;
    renewSettings(isThere);
    co_await isThere;
}

/// What the operators have corrected counts from the next try on.
void StartInit::renewSettings(std::function<void()> onEnd)
{
    LoadOrDowningABServerInfo([self = Ref(this), onEnd = std::move(onEnd)] {
        self->loadServerInfo(needs::language());
        onEnd();
    });
}

Routine StartInit::run()
{
    showFirstTexts();
    Answer<> isThere;
    LoadOrDowningABServerInfo(isThere);
    co_await isThere;
    chooseLanguage();
    co_await openPacks();
    // Runs beside the loading and is not waited for. The frame after it lets it begin before
    // loadIndexes does its work in one go.
    start(CheckNotify());
    co_await nextFrame;
    co_await loadIndexes();
    needs::initDevice();
    needs::applyResolution();
    co_await loadMainScene();
    while (!needs::panelExists("LoginPanel"))
        co_await nextFrame;
    KeptPacks::OnStarted();
    object().destroy();
}

/// Those of the last settings, as long as no others are here. The first run lasts until then.
void StartInit::showFirstTexts()
{
    if (!needs::loadSettings())
        needs::forgetSettings();
    ABServerInfo::LoadDefault(needs::language());
    if (ABServerInfo::current().errorContent.empty())
        ABServerInfo::instance = nullptr; // the built-in texts are better than none
    UpdateSliderAndText(ABServerInfo::current().updataContent, -1);
}

/// The operators' language counts on the first run only.
void StartInit::chooseLanguage()
{
    bool isFirstRun = !needs::loadSettings();
    // Loaded once to learn the forced language and again below if that one differs. With 2 set and
    // 5 forced, the first run saves 5 and reads the settings for 5; a forced 0 changes nothing.
    loadServerInfo(needs::language());
    int32_t forced = ABServerInfo::current().replaceSystemLanguage;
    if (!isFirstRun || forced == 0 || forced == needs::language())
        return;
    needs::saveLanguage(forced);
    loadServerInfo(forced);
}

void StartInit::loadServerInfo(int32_t language)
{
    if (unsavedInfo.empty())
        ABServerInfo::LoadDefault(language);
    else
        ABServerInfo::Init(unsavedInfo, language);
}

Routine StartInit::openPacks()
{
    turn.close(); // the steps below wait for it
    bool isMicroend = AssetManager::isMicroend = ABServerInfo::current().isMicroend;
    bool skipUpdate = ABServerInfo::current().skipUpdate;
    if (!skipUpdate)
        co_await BeginCheckUpate(isMicroend);
    // A micro-client opens its pack with or without the update check. For others InitUnite stands
    // in for a skipped check, and after one that ran nothing is left to do here.
    if (isMicroend)
        co_await openMicroend();
    else if (skipUpdate)
        ResourcesPack::InitUnite();
}

/// What the packs lack may have been published meanwhile, or the disk has damaged it.
Routine StartInit::reopenPacks(const char* problem)
{
    co_await waitForRetry(problem);
    // Comes before Renew, while the packs in use can still be asked. A failure here must not keep
    // the player from the retry.
    Log::Guard(forgetDamaged);
    AssetManager::Renew();
    co_await openPacks();
}

Routine StartInit::TryAgain()
{
    HOTFIX(TryAgain);
    return tryAgain();
}

Routine StartInit::tryAgain()
{
    co_await reopenPacks("启动失败，请重试！");
    co_await loadIndexes();
}

/// So that the update downloads it again. What a micro-client has as it came may still be wrong.
void StartInit::forgetDamaged()
{
    bool suspected = KeptPacks::isSuspected; // or else the packs are not what stops the start
    // Without a MicroendPack the matter is left to KeptPacks. With one, the files of the start are
    // forgotten if it finds no damage although the packs are suspected.
    auto pack = ResourcesPack::GetPack<MicroendPack>();
    if (!pack)
        KeptPacks::ForgetDamaged(suspected);
    else if (!pack->ForgetDamaged() && suspected)
        pack->ForgetOnce(filesOfStart(*pack));
}

Routine StartInit::loadIndexes()
{
    // Builds everything anew on each try, as the packs may have changed. A missing main scene is
    // thrown, so that it takes the same way as a broken index.
    auto load = [] {
        IntGroup::Clear();
        ABManager::Initialize();
        TQ::SpritesLoad::Init();
        if (!ABManager::HasAssetPath(mainScene))
            throw std::runtime_error("the packs have no main scene");
    };
    while (!Log::Guard(load)) {
        // Has to come before reopenPacks, since forgetDamaged reads it there.
        KeptPacks::Suspect();
        co_await reopenPacks();
    }
}

Routine StartInit::loadMainScene()
{
    auto isShown = std::make_shared<bool>(false);
    while (!*isShown) {
        // One for the shaders and one for the scene. Both are waited for even if the scene fails,
        // so no callback of this round is open when the packs are renewed.
        auto pending = std::make_shared<int>(2);
        ShaderLoad::LoadAllShader([pending] { --*pending; });
        // The scene counts as shown when its bundle is there and the template in it loads.
        AssetManager::LoadScene(mainScene, [pending, isShown](auto& levels) {
            *isShown = levels->bundle && levels->bundle->loadNow(mainScene, typeOf<Template>());
            --*pending;
        });
        while (*pending)
            co_await nextFrame;
        if (*isShown)
            co_return;
        KeptPacks::Suspect();
        co_await reopenPacks();
        co_await loadIndexes();
    }
}

Routine StartInit::CheckNotify()
{
    HOTFIX(CheckNotify);
    return showEntering();
}

/// For a second, whatever the loading does meanwhile.
Routine StartInit::showEntering()
{
    for (float sum = 0; sum < 1;) {
        co_await nextFrame;
        sum += Clock::deltaTime();
        // The cap keeps the text below 100 on the last frame: a sum of 0.5 shows 50.0, one of 1.02
        // shows 99.9.
        float shown = std::clamp(sum, 0.0f, 0.999f);
        UpdateSliderAndText(
            filled(ABServerInfo::current().enterContent, filled("{0:F1}", shown * 100)), shown);
    }
}

} // namespace Tovu
