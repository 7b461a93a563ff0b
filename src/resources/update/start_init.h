#pragma once
#include "engine/content/asset_archive.h"
#include "engine/files/files.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "resources/frame_driver.h"
#include "resources/packs/packs.h"

namespace Tovu {

/// The first stage of the start: brings the settings and the content up to date, opens the packs
/// and loads the main scene. It stands in the first scene, which comes with the installed package,
/// and is gone once the login panel exists.
class StartInit : public FrameDriver {
public:
    class DFD;
    class UIResourcesCheck;

    /// The dialog of the start-up screen, with one button or two. A button runs its action first
    /// and hides the dialog then.
    class Dialog : public Referable {
    public:
        using Action = std::function<void()>;
        using Func = std::function<bool()>; // true: the dialog hides

        void Init();
        void Show(const std::string& title, const std::string& content, const std::string& okText,
                  Action onOk);
        void Show(const std::string& title, const std::string& content, const std::string& okText,
                  const std::string& cannelText, Action onOk, Action onCannel);
        void Hide();
        bool isVisable() const { return root && root->activeSelf(); }

        void OnOkBtnClick();
        void OnCannelBtnClick();
        /// Runs the action and lets the dialog hide, unless the action has shown the next one.
        Func Gen(Action action);

        Ref<SceneObject> root;
        Ref<Text> title, content, okText, cannelText;
        Ref<Button> ok, cannel;
        REFLECT(Dialog, root, title, content, okText, cannelText, ok, cannel, Init, Hide, isVisable,
                OnOkBtnClick, OnCannelBtnClick)

    private:
        void run(Func func);

        Func okFunc, cannelFunc;
        Run showing;
    };

    /// Opens the first scene, "assets/start" of the installed package. Throws if there is none.
    static void Open();

    void onCreated() override;
    void onStart() override;
    void onDestroyed() override;

    /// Without progress, that is with -1, there is no bar.
    void UpdateSliderAndText(const std::string& text, float progress);
    /// Says that an update failed; its button runs the action.
    void DoError(std::function<void()> onRetry);

    /// Downloads the operators' settings. The action runs once they are there or not wanted.
    void LoadOrDowningABServerInfo(std::function<void()> onEnd);
    /// Into memory; null if that fails.
    static void DownFile(const std::string& url, std::function<void(Ptr<const Bytes>)> onEnd);

    Routine BeginCheckUpate(bool isOnlyCheckProgram);
    Routine DownFullPach();
    Routine CheckNotify();
    /// For whoever can't go on after this stage: asks the player, brings the packs up to date and
    /// opens them anew, in case that what is missing was published or damaged.
    Routine TryAgain();

    /// Fetch the debug pack anew; the callbacks get an error or the empty text.
    static void ReloadDebugPack(std::function<void(std::string error)> onEnd);
    static void DownDebugPack(std::function<void(std::string error)> onEnd);

    static inline Ref<StartInit> current; // while its screen covers the others

    Ref<Text> text;
    Ref<Slider> slider;
    Dialog dialog;
    Shared<DFD> dfd; // while full data are downloaded

private:
    struct Microend;

    Routine run();
    void showFirstTexts();
    void showError(const std::string& text, std::function<void()> onRetry);
    Routine waitForRetry(const char* problem = nullptr); // none: the operators' text
    void renewSettings(std::function<void()> onEnd);
    Routine openPacks();
    Routine reopenPacks(const char* problem = nullptr); // once the player wants to try again
    Routine tryAgain();
    static void forgetDamaged();
    Routine loadIndexes();
    Routine loadMainScene();
    void chooseLanguage();
    void loadServerInfo(int32_t language);

    static std::string serverInfoUrl();
    void downloadServerInfo(const std::string& url, std::function<void()> onEnd, int failures);

    Routine checkUpdate(bool isOnlyCheckProgram);
    Routine storeHotfix(bool* isStored);
    Routine downloadFullData();
    Routine showEntering();
    Routine openMicroend();
    bool mayDownload(const Shared<Microend>& microend);

    // Of the first scene; stays, for libraries may end the program from within a frame.
    static inline auto& art = *new Shared<AssetArchive>;
    Bytes unsavedInfo; // the operators' settings, if the disk did not take them
    File turn;         // of a micro-client, which downloads until its login is there

    REFLECT_DERIVED(StartInit, FrameDriver, text, slider, dialog, UpdateSliderAndText, current)
};

} // namespace Tovu
