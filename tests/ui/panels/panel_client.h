/*
 * Sets up an interface with panels made from templates in memory and records what happens to them.
 * Panels of the type Noted write each lifecycle step into one shared string, and the open and
 * close events of the named panels go into the same string, so a test can compare the order of
 * steps across panels. The constructor registers the types, packs the templates into a bundle,
 * opens the app and builds the root, in that order. Tests then show panels and read the string, or
 * use `after` to get only what a single action caused.
 */
#pragma once
#include "ui/test_app.h"

#include "app/types.h"
#include "engine/scene/scene.h"
#include "engine/types.h"
#include "ui/panels/ui_system.h"
#include "ui/types.h"

namespace TQ::UI {

/// A panel that notes what happens to it.
class Noted : public UIPanelBase {
public:
    // Shared by the panels, so that their steps stand in the order in which they happened.
    static inline std::string heard;
    static inline std::function<void()> lastStep; // of the next one that hides

    // The step named here throws after it has been noted.
    std::string failsIn;
    int32_t syncFrames = 0; // of OnInitSync and OnShowSync
    bool holdsOn = false;   // no button closes it

    bool IsCanCloseByBtn() override { return !holdsOn; }

protected:
    // Adds "panel.step" with the arguments, if there are any, right behind it: showing A with 5
    // gives "A.show5 ". Noting comes before throwing, so a failed step is still seen.
    void note(std::string_view step, const Any& args = {})
    {
        heard += filled("{0}.{1}{2} ", object().name(), step, args.isNone() ? "" : args.text());
        if (step == failsIn)
            throw std::runtime_error(failsIn + " failed");
    }
    // Waits `syncFrames` frames and then notes the step. With 0 it ends without a word, so simple
    // tests don't see these steps. `step` is taken by value because a reference could dangle once
    // the coroutine is suspended.
    Routine wait(std::string step)
    {
        for (int32_t i = 0; i < syncFrames; ++i)
            co_await nextFrame;
        if (syncFrames)
            note(step);
    }
    void OnInit() override { note("init"); }
    void OnShow(const Any& args) override { note("show", args); }
    void OnRefresh(const Any& args) override { note("refresh", args); }
    void OnHide() override
    {
        note("hide");
        // Emptied before it runs, so that a step which hides another panel doesn't run again.
        if (auto step = std::exchange(lastStep, nullptr))
            step();
    }
    void OnEndPlayAnimShow() override { note("opened"); }
    void OnEndPlayAnimHide() override { note("closed"); }
    Routine OnInitSync() override { return wait("inited"); }
    Routine OnShowSync(Any) override { return wait("filled"); }

    // Lets a template set these three, as in {"TQ.UI.Noted": {"syncFrames": 3}}.
    REFLECT_DERIVED(Noted, UIPanelBase, failsIn, syncFrames, holdsOn)
};

// Panels that are treated in ways of their own are known by their names:
class MainPanel : public Noted {
    REFLECT_DERIVED(MainPanel, Noted)
};
class GMShowPanel : public Noted {
    REFLECT_DERIVED(GMShowPanel, Noted)
};

} // namespace TQ::UI

/// The template of a panel that does nothing but note its steps.
inline const std::string plain = R"({"TQ.UI.Noted": {}})";

/// The interface without a screen in it. `panels` maps their names to their templates.
struct PanelClient : TestApp {
    using Panel = TQ::UI::UIPanelBase;

    explicit PanelClient(const std::map<std::string, std::string>& panels)
    {
        registerEngineTypes();
        registerAppTypes();
        registerUiTypes();
        registerTypes({&typeOf<TQ::UI::Noted>(), &typeOf<TQ::UI::MainPanel>(),
                       &typeOf<TQ::UI::GMShowPanel>()});
        features = std::make_unique<TQ::MoudleOpenMgr>();
        app.moudleOpenMgr = features.get();
        Files files;
        // A name without a dot is a panel and gets ".object"; one with a dot keeps its ending. "A"
        // becomes "Assets/Tovu/A.object", "clip.anim" becomes "Assets/Tovu/clip.anim".
        for (auto& [name, text] : panels)
            files.emplace_back("Assets/Tovu/" + name +
                                   (name.find('.') == name.npos ? ".object" : ""),
                               bytes(text));
        addBundle("ui", files);
        open();
        makeRoot();
        TQ::UI::Noted::heard.clear();
        for (auto& [name, text] : panels)
            for (auto event : {TQ::PanelEvent::Open, TQ::PanelEvent::Close})
                TQ::EventSet::Global().subscribeKey(
                    TQ::EventKey::Create(event, name), CommonBase::plainCall([name, event] {
                        TQ::UI::Noted::heard +=
                            name + (event == TQ::PanelEvent::Open ? ".Open " : ".Close ");
                    }));
    }

    TQ::UI::UISystem& ui() { return *app.uiSystem; }
    // The panel must exist already, as the result of the lookup is dereferenced.
    Panel& panel(std::string_view name) { return *ui().GetByType(name); }
    /// Shows it, waits until it stands, and lets it finish.
    Panel& show(std::string_view name, const Any& args = {})
    {
        ui().ShowPanel(name, args, false);
        until([&] { return ui().IsShow(name); });
        return panel(name);
    }
    /// What was heard during the step.
    static std::string after(const std::function<void()>& step)
    {
        // What was noted earlier is dropped, and the string is left empty afterwards.
        TQ::UI::Noted::heard.clear();
        step();
        return std::exchange(TQ::UI::Noted::heard, "");
    }

private:
    void makeRoot()
    {
        // Asleep until the roots are set, so that the system finds them when it wakes.
        auto tree = SceneObject::createAsleep("UIRoot");
        tree->add<Canvas>();
        auto& system = tree->add<TQ::UI::UISystem>();
        auto child = [&](std::string_view name) {
            auto& object = SceneObject::create(name, tree.get());
            object.addRect();
            return &object;
        };
        system.PanelRoot = child("Panels");
        system.TopPanelRoot = child("Top");
        system.Waiting.root = system.Waiting.show = child("Waiting");
        SceneObject::wake(std::move(tree));
    }
};
