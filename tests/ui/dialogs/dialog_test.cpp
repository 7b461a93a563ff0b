/*
 * Drives the dialogs of a DialogPanel built from JSON templates and compares what they show with
 * short strings. The fixture shows the panel, then each test asks it for dialogs, clicks their
 * buttons by name and steps the frames by hand, so animations and countdowns advance by known
 * amounts. Callbacks append words to one shared string, which tells which actions ran, how often
 * and in what order. Closed dialogs are handed out again by later requests, so several tests first
 * let the closing animation end and then compare pointers or look for traces of the earlier use.
 */
#include "app/hot/ref_type.h"
#include "app/hot_source.h"
#include "engine/ui/input_field.h"
#include "log_guard.h"
#include "ui/dialogs/dialog_controls.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/dialogs/on_click_hide_dialog.h"
#include "ui/input/hit_testers.h"
#include "ui/needs.h"
#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

// The controller uses the same 0.2 second clip for opening and closing. The four empty States of
// the dialog give its StateRoot the indices 0 to 3, which the tests read back as the kind of
// dialog, and because they are empty they change nothing else. Hint serves both as the placeholder
// and as the reset button of the input field.
const std::map<std::string, std::string> templates = {
    {"Button", R"({"Text": {}, "Button": {}, "TQ.UI.State.StateRoot": {"States": [{}, {}]},
                   "TQ.UI.Dialog.DButton": {"text": "", "button": "", "sr": ""}})"},
    {"open.anim", R"({"length": 0.2})"},
    {"dialog.controller", R"({"states": [{"name": "open", "clip": "Assets/Tovu/open.anim"},
                                         {"name": "close", "clip": "Assets/Tovu/open.anim"}]})"},
    {"DialogPanel", R"({
        "TQ.UI.DialogPanel": {"modalGraphic": "Mask", "templator": "Dialog"},
        "children": {"Mask": {"EmptyGraphic": {}}, "Dialog": {
            "rect": {}, "TQ.UI.GeneralDialog": {"sr": "Dialog"},
            "TQ.UI.State.StateRoot": {"States": [{}, {}, {}, {}]},
            "Animator": {"controller": "Assets/Tovu/dialog.controller"},
            "children": {
                "closeBtn": {"TQ.UI.Dialog.DShowHide": {}},
                "title": {"Text": {}, "TQ.UI.Dialog.DText": {}},
                "content": {"Text": {}, "TQ.UI.Dialog.DText": {}},
                "okBtn": {"include": "Assets/Tovu/Button.object"},
                "cancelBtn": {"include": "Assets/Tovu/Button.object"},
                "cost": {"TQ.UI.Dialog.DCost": {"row": "Dialog/cost/Row"}, "children": {
                    "Row": {"children": {"Icon": {"Image": {}}, "Text": {"Text": {}}}}}},
                "inputField": {
                    "InputField": {},
                    "TQ.UI.Dialog.DInputField": {"input": "Dialog/inputField",
                                                 "placeholder": "Dialog/inputField/Hint",
                                                 "btn_reset": "Dialog/inputField/Hint"},
                    "children": {"Hint": {"Text": {"text": "hint"}, "Button": {}}}}}}}})"}};

/// Dialogs that take 0.2 seconds to open and to close.
struct Dialogs : testing::Test {
    Dialogs() { client.show("DialogPanel"); }

    // Dereferences dialogMgr(), which is null once the panel is destroyed, so the tests that
    // destroy it ask client.ui() directly afterwards.
    DialogPanel& panel() { return *client.ui().dialogMgr(); }
    // The returned action appends its text and a space, so two runs of note("ok") read "ok ok ".
    std::function<void()> note(const std::string& text)
    {
        return [this, text] { heard += text + " "; };
    }
    // Five steps of 0.1 make 0.5 seconds, more than the 0.2 that opening or closing takes.
    void finish() { client.frames(5, 0.1); }
    // Clicks the button itself without any pointer event, so a test can also press a button of a
    // dialog that is already closing. The name may be a path such as "inputField/Hint".
    static void press(DialogBase* dialog, std::string_view name)
    {
        dialog->object().find(name)->get<Button>()->click();
    }
    static std::string text(DialogBase* dialog, std::string_view name)
    {
        return dialog->object().find(name)->get<Text>()->text();
    }
    /// What the shown controls say.
    static std::string shown(DialogBase* dialog)
    {
        bool isClosable = dialog->object().find("closeBtn")->activeSelf();
        // The parts are state, title, content, ok text and cancel text, with "|x" if the close
        // button is on. A single button dialog thus reads "0:a|b|c||x", where the gap is its empty
        // cancel text.
        return filled("{0}:{1}|{2}|{3}|{4}{5}", dialog->sr->CurrentState(), text(dialog, "title"),
                      text(dialog, "content"), text(dialog, "okBtn"), text(dialog, "cancelBtn"),
                      isClosable ? "|x" : "");
    }
    // Puts the panel's two counters beside its mask and its hit tester, because these must change
    // together: with no dialog left, the mask must go and the panel must let touches through.
    std::string counts()
    {
        return filled("{0} shown, {1} modal{2}{3}", panel().show_total, panel().modal_total,
                      panel().isModle() ? ", masked" : "",
                      panel().get<GraphicHitTester>()->isEnabled() ? ", touchable" : "");
    }

    PanelClient client{templates};
    std::string heard;
};

} // namespace

// The leading digit tells the layout: 0 for one button, 1 for two, 2 for input and 3 for costs.
// All dialogs are requested before the first is compared, so a later request must not take over
// one that is still shown.
TEST_F(Dialogs, EachCallShowsItsOwnControls)
{
    // A single default cost still gets the cost layout 3, while an empty list of costs falls back
    // to the plain question with layout 1.
    Config::CostSO cost;
    struct {
        DialogBase* dialog;
        const char* shown;
    } cases[] = {
        {panel().ShowSingleBtn("a", "b", {}), "0:a|b|确定||x"},
        {panel().ShowSingleBtn("a", "b", "c", {}), "0:a|b|c||x"},
        {panel().ShowDoubleBtn("a", "b", {}, {}), "1:a|b|确定|取消"},
        {panel().ShowDoubleBtn("a", "b", "c", "d", {}, {}), "1:a|b|c|d"},
        {panel().ShowDoubleBtnAuto("a", "b", {}, 3, {}), "1:a|b|确定(3)|取消"},
        {panel().ShowInputDialog("a", "b", {}, {}, {}), "2:a|b|确定|取消|x"},
        {panel().ShowCostDialog("a", "b", cost, {}, {}), "3:a|b|确定|取消"},
        {panel().ShowCostDialog("a", "b", std::vector<Config::CostSO>(), {}, {}),
         "1:a|b|确定|取消"},
    };
    for (auto& [dialog, expected] : cases)
        EXPECT_EQ(shown(dialog), expected);
}

// Follows the counters through two stacked dialogs, the closing of the upper one and its second
// use.
TEST_F(Dialogs, StandAboveEachOtherAndAreUsedAgain)
{
    EXPECT_EQ(counts(), "0 shown, 0 modal");
    auto first = panel().ShowDoubleBtn("1", "", {}, {});
    auto second = panel().ShowDoubleBtn("2", "", {}, {});
    finish();
    // The newest dialog has to be the last child, since later siblings are drawn above earlier
    // ones.
    EXPECT_EQ(panel().object().children().back(), &second->object());
    EXPECT_EQ(counts(), "2 shown, 2 modal, masked, touchable");
    press(second, "cancelBtn");
    finish();
    EXPECT_EQ(counts(), "1 shown, 1 modal, masked, touchable");
    EXPECT_TRUE(first->isVisible());
    // The second dialog is free after its closing has ended, whereas the first is still shown, so
    // the request must return the second and not make a third.
    EXPECT_EQ(panel().ShowSingleBtn("3", "", {}), second);
    press(first, "okBtn");
    press(second, "okBtn");
    finish();
    EXPECT_EQ(counts(), "0 shown, 0 modal");
}

// Each case presses the same button twice, the second time 0.1 seconds after the first. An action
// that closes its dialog must be heard once, and only the dialog that stays open runs it again,
// giving "ok ok ".
TEST_F(Dialogs, AButtonRunsItsActionOnceAndCloses)
{
    // The exception of an action must end up in the log and not in the caller, and the dialog
    // closes all the same.
    expectError("it fails");
    auto fail = [] { throw std::runtime_error("it fails"); };
    struct {
        const char* what;
        DialogBase* dialog;
        const char* pressed;
        const char* heard;
        bool closes;
    } cases[] = {
        {"ok", panel().ShowDoubleBtn("", "", note("ok"), note("no")), "okBtn", "ok ", true},
        {"cancel", panel().ShowDoubleBtn("", "", note("ok"), note("no")), "cancelBtn", "no ", true},
        {"no action", panel().ShowDoubleBtn("", "", {}, {}), "okBtn", "", true},
        {"stays open", panel().ShowDoubleBtn2("", "", note("ok"), {}), "okBtn", "ok ok ", false},
        {"a failure", panel().ShowDoubleBtn("", "", fail, {}), "okBtn", "", true},
    };
    // Lets all the dialogs finish opening, so that the presses below meet no opening animation.
    finish();
    for (auto& [what, dialog, pressed, expected, closes] : cases) {
        heard.clear();
        press(dialog, pressed);
        client.frames(1, 0.1);
        press(dialog, pressed); // while it closes
        finish();
        EXPECT_EQ(heard, expected) << what;
        EXPECT_EQ(dialog->isVisible(), !closes) << what;
    }
}

// Escape answers only the front dialog, and only if cancelling it runs no action. The return value
// tells whether the key was used.
TEST_F(Dialogs, TheEscapeKeyLeavesAQuestionWhoseCancelHasNoConsequence)
{
    // This one has a cancel action, so Escape must refuse it even when it is the front dialog.
    auto behind = panel().ShowDoubleBtn("1", "", note("ok"), note("cancel"));
    auto front = panel().ShowInputDialog("2", "", {}, {}, {});
    EXPECT_TRUE(panel().OnEscapeKey());
    // The front dialog is still closing here, and the key must not fall through to the question
    // behind it.
    EXPECT_FALSE(panel().OnEscapeKey()); // while it closes, too
    finish();
    EXPECT_FALSE(front->isVisible());
    EXPECT_FALSE(panel().OnEscapeKey());
    // The empty states of the template don't switch the cancel button off, so the test does.
    // Without an active button to cancel with, Escape has nothing to do.
    panel().ShowSingleBtn("3", "", {})->object().find("cancelBtn")->setActive(false);
    EXPECT_FALSE(panel().OnEscapeKey());
    EXPECT_TRUE(behind->isVisible());
    EXPECT_EQ(heard, "");
}

// The action hides its own dialog and asks again while the click is still being handled. With
// Hide(false) the dialog is free at once and may be handed out for the new question, so the
// closing that normally follows an action must not close it again.
TEST_F(Dialogs, AnActionMayAskTheNextQuestion)
{
    for (bool isAnimated : {false, true}) { // at first the pool has no other dialog
        // The action needs the pointer that ShowDoubleBtn returns only after it has taken the
        // action, hence the variable captured by reference.
        DialogBase* first = nullptr;
        auto askNext = [&] {
            first->Hide(isAnimated);
            panel().ShowSingleBtn("2", "", {});
        };
        first = panel().ShowDoubleBtn("1", "", askNext, {});
        finish();
        press(first, "okBtn");
        finish();
        EXPECT_EQ(counts(), "1 shown, 1 modal, masked, touchable");
        EXPECT_EQ(text(panel().object().inChildren<DialogBase>(), "title"), "2");
        // Empties the panel, so that the next round counts from zero again.
        panel().CloseAll();
    }
}

// A limited button is grey until its time is up, while an automatic one presses itself at the end.
// The times are followed at 0, 0.2, 1.3 and 2.8 seconds.
TEST_F(Dialogs, ButtonsCountDown)
{
    using BtnState = Dialog::DButton::BtnState;
    auto limited = panel().ShowDoubleBtnLimited("", "", note("limited"), 1.2f, {});
    auto automatic = panel().ShowDoubleBtnAuto("", "", note("auto"), 2.2f, {});
    auto left = panel().ShowDoubleBtnAuto("", "", note("left"), 0.3f, {});
    auto changed = panel().ShowDoubleBtnAuto("", "", note("before"), 0.5f, {});
    // New data for the button replaces the countdown as well as the label, so "before" must never
    // be heard.
    changed->Set("okBtn", Dialog::BtnData{.text = "now"});
    auto state = [&] { return cast<Dialog::DButton>(limited->Get("okBtn"))->btnState(); };
    EXPECT_EQ(text(limited, "okBtn") + text(automatic, "okBtn"), "确定(1)确定(2)");
    EXPECT_EQ(state(), BtnState::Grey);
    client.frames(2, 0.1);
    // Pressed at 0.2 seconds, the dialog would need until 0.4 to close, and its countdown of 0.3
    // runs out in between without running the action.
    press(left, "cancelBtn"); // its countdown ends while it closes
    // Now 1.3 seconds have passed. The limit of 1.2 is over, so its number is gone, and the
    // automatic button has about 0.9 left but still reads 1, so the label doesn't simply drop the
    // fraction.
    client.frames(11, 0.1);
    EXPECT_EQ(text(limited, "okBtn") + text(automatic, "okBtn"), "确定确定(1)");
    EXPECT_EQ(state(), BtnState::Normal);
    EXPECT_EQ(text(changed, "okBtn"), "now");
    EXPECT_EQ(heard, "");
    // At 2.8 seconds the countdown of 2.2 and the closing after it are both over. The limited
    // dialog stays, as its countdown only unlocked the button.
    client.frames(15, 0.1);
    EXPECT_EQ(heard, "auto ");
    EXPECT_FALSE(automatic->isVisible());
    EXPECT_TRUE(limited->isVisible());
}

TEST_F(Dialogs, TakeWhatThePlayerTypes)
{
    auto take = [this](const std::string& typed) { heard += "[" + typed + "]"; };
    // The three texts are the placeholder, the text to start with and the text that the reset
    // button puts in.
    auto dialog = panel().ShowInputDialog("", "", {"code", "old", "default"}, take, {});
    auto& field = *dialog->object().find("inputField")->get<InputField>();
    EXPECT_EQ(text(dialog, "inputField/Hint") + field.text(), "codeold");
    press(dialog, "inputField/Hint");
    EXPECT_EQ(field.text(), "default");
    field.setText("abc");
    press(dialog, "okBtn");
    // Checked before any frame has passed: the action runs within the click and doesn't wait for
    // the dialog to close.
    EXPECT_EQ(heard, "[abc]");
    finish();
    // The same dialog comes back, and without texts of its own the new request must show the
    // template's "hint" and an empty field, not "code" and "abc".
    EXPECT_EQ(panel().ShowInputDialog("", "", {}, {}, {}), dialog);
    EXPECT_EQ(text(dialog, "inputField/Hint") + field.text(), "hint");
}

TEST_F(Dialogs, ListWhatSomethingCosts)
{
    // Replaces the lookup of a cost's name, so that the test needs no tables: any code but 0 is
    // gold.
    needs::costLook = [](auto& cost) {
        return needs::CostLook{.name = cost.code ? "gold" : "soul"};
    };
    auto shown = [](DialogBase* dialog) {
        std::string all;
        for (auto text : dialog->object().find("cost")->allInChildren<Text>())
            all += text->text() + ",";
        return all;
    };
    std::vector<Config::CostSO> costs(2);
    costs[0].code = 1;
    // Too large for 32 bits, so an amount that is narrowed on its way to the label would show.
    costs[0].amount = 5'000'000'000;
    auto dialog = panel().ShowCostDialog("", "", costs, {}, {});
    EXPECT_EQ(shown(dialog), "gold x5000000000,soul x0,");
    // Hiding at once frees the dialog with its two rows. The next request lists one cost, and a
    // row left over from the first would appear as a second entry.
    dialog->Hide(false);
    EXPECT_EQ(shown(panel().ShowCostDialog("", "", costs[0], {}, {})), "gold x5000000000,");
}

// Calls the panel from a script, with script functions as actions and nil where there is none. The
// script then replaces the ok button by one whose action returns false, which keeps the dialog
// open after the press.
TEST_F(Dialogs, AreAtTheScriptsService)
{
    HotSource::load(R"({name = "Hot.Ask", methods = {
        {"Do", static = true, function()
            local panel = TQ.UI.DialogPanel.instance
            local function click() panel:ShowSingleBtn("clicked", "", nil) end
            local dialog = panel:ShowDoubleBtn("a", "b", click, nil)
            dialog:Set("okBtn", TQ.UI.Dialog.BtnData.Create("go", 0, false, function(dialog)
                click()
                return false
            end))
        end}}})");
    qel::RefType("Hot.Ask").InvokeMethod("Do");
    auto titles = [&] {
        std::string all;
        for (auto dialog : panel().object().allInChildren<DialogBase>())
            all += shown(dialog) + " ";
        return all;
    };
    EXPECT_EQ(titles(), "1:a|b|go|取消 ");
    press(panel().object().inChildren<DialogBase>(), "okBtn");
    finish();
    // The first dialog is still there because of the false, and the one that its action asked for
    // follows it as the later child.
    EXPECT_EQ(titles(), "1:a|b|go|取消 0:clicked||确定||x ");
    qel::hotMgr::ReleaseAll();
}

// Whatever hides a dialog, onHideEvent must fire exactly once and the counters must return to
// zero.
TEST_F(Dialogs, HideInWhateverWay)
{
    enum { Slowly, Twice, AtOnce, SwitchedOff, WithThePanel };
    for (int way : {Slowly, Twice, AtOnce, SwitchedOff, WithThePanel}) {
        auto dialog = panel().ShowSingleBtn("", "", {});
        finish();
        // Added anew in each round. If a dialog kept its listeners when it is used again, a later
        // round would hear "hidden " more than once.
        dialog->onHideEvent.add([&] { heard += "hidden "; });
        if (way == Slowly || way == Twice)
            dialog->Hide(true);
        client.frames(1, 0.1);
        // The second call comes 0.1 seconds into the closing and cuts it short, so the event has
        // fired before the check below, unlike for Slowly.
        if (way == Twice)
            dialog->Hide(true);
        if (way == AtOnce)
            dialog->Hide(false);
        if (way == SwitchedOff)
            dialog->object().setActive(false);
        if (way == WithThePanel)
            client.ui().HidePanel("DialogPanel", false);
        EXPECT_EQ(heard, way == Slowly ? "" : "hidden ") << way;
        finish();
        EXPECT_EQ(std::exchange(heard, ""), "hidden ") << way;
        EXPECT_EQ(counts(), "0 shown, 0 modal") << way;
    }
    // The last round hid the whole panel, so this request has to show the panel too. The dialog is
    // then left open while the panel is destroyed.
    auto dialog = panel().ShowSingleBtn("", "", {});
    EXPECT_TRUE(dialog->object().activeInHierarchy()) << "the panel came back with it";
    client.ui().DestroyPanel("DialogPanel");
    client.frames(2);
    EXPECT_EQ(client.ui().dialogMgr(), nullptr);
}

TEST_F(Dialogs, CountTheModalOnesWhateverOthersDo)
{
    auto first = panel().ShowSingleBtn("", "", {});
    // Changed after the dialog was counted as modal. Hiding must take away what showing added,
    // whatever the flag says by then, or the counter would stay at 1.
    first->isModal = false;
    // Takes the mask away from outside; the next modal dialog has to bring it back.
    panel().setModle(false);
    auto second = panel().ShowSingleBtn("", "", {});
    EXPECT_EQ(counts(), "2 shown, 2 modal, masked, touchable");
    for (auto dialog : {first, second})
        dialog->Hide(false);
    EXPECT_EQ(counts(), "0 shown, 0 modal");
}

TEST_F(Dialogs, MayLoseTheirControlsAndTheirPanel)
{
    auto dialog = panel().ShowSingleBtn("", "", {});
    // Hiding must cope with a control that has gone since the dialog was filled, and the next use
    // of the dialog only logs that the title is missing.
    dialog->object().find("title")->destroy();
    client.frames(1);
    dialog->Hide(false);
    EXPECT_EQ(counts(), "0 shown, 0 modal");

    expectError("dialog ctrl:title not find!");
    // Destroys the panel from within the click of one of its own buttons, so the code that runs
    // after the action must not rely on the dialog.
    auto end = [this] { client.ui().DestroyPanel("DialogPanel"); };
    EXPECT_EQ(panel().ShowDoubleBtn("", "", end, {}), dialog);
    press(dialog, "okBtn");
    client.frames(2);
    EXPECT_EQ(client.ui().dialogMgr(), nullptr);
}

TEST_F(Dialogs, CloseAtATapBesideThemIfAsked)
{
    auto dialog = panel().ShowSingleBtn("", "", {});
    // The component that listens for such taps is added only when asked for. After the closing it
    // remains but is switched off, so the next use of the dialog doesn't inherit it.
    EXPECT_FALSE(dialog->get<OnClickHideDialog>());
    dialog->setClickSpaceClose(true);
    finish();
    PointerEvent tap;
    // Press and release both name the dialog object itself and none of its children, which makes
    // it a tap beside the controls.
    tap.current.object = tap.rawPressedObject = &dialog->object();
    deliver(dialog->object(), EventKind::PointerClick, tap);
    finish();
    EXPECT_FALSE(dialog->isVisible());
    EXPECT_FALSE(dialog->get<OnClickHideDialog>()->isEnabled());
}

TEST_F(Dialogs, ShowWhatFitsOfAWrongRequest)
{
    expectError("dialog ctrl:nothing not find!");
    expectError("BadValue");
    Dialog::Data data{Dialog::Type::SingleBtn, true};
    // One name has no control and one value is a number where a text belongs. Both are logged, and
    // neither may keep the content from being set.
    data.param = {{"nothing", 1}, {"title", 5}, {"content", "b"}};
    EXPECT_EQ(text(panel().Show(data), "content"), "b");
}
