/*
 * Checks that panels and pages written as scripts get the same steps, in the same order, as those
 * written in C++, and that scripts can use the widgets and services a screen needs. Each test
 * builds script source as text, loads it through HotClient and shows a panel whose customizeData
 * names the script type. The script methods call Ear.note, which appends to the shared
 * Noted::heard, and the tests compare that log or a returned text. Types must be loaded before the
 * panel is shown, and released only after it is gone.
 */
#include "ui/panels/ui_hot_panel.h"

#include "app/hot_source.h"
#include "engine/ui/pointer_trigger.h"
#include "log_guard.h"
#include "ui/panels/hot_table_panel.h"
#include "ui/panels/panel_client.h"
#include "ui/richtext/symbol_text.h"
#include "ui/richtext/symbol_text_event.h"
#include "ui/widgets/item_tile_view.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

/// A hot type that notes all its steps, of which the slow ones take so many frames.
std::string type(const std::string& name, const std::string& parent,
                 const std::vector<std::string>& methods, int frames, const std::string& more = "")
{
    // The script's constructor receives the C++ object that it serves and keeps it as owner,
    // through which its methods reach the panel.
    std::string text = "{name = 'hot." + name + "', fields = {{'owner'}}, constructors = {{'" +
                       parent + "', function(self, owner) self.owner = owner end}}, methods = {";
    for (auto& method : methods) {
        // Only methods whose names end in "Sync" can take time. With frames = 2 such a method
        // notes its call, then returns a coroutine that yields twice and notes "<name>.end"; with
        // 0 it returns nothing and is over at once.
        bool isSlow = method.ends_with("Sync");
        // The note comes before the return, because Lua allows a return only as the last statement
        // of a block.
        text += "{'" + method + "', function(self, args) Ear.note('" + name + "." + method +
                "', args) " +
                (isSlow && frames ? filled("return coroutine.create(function() for i = 1, {0} do "
                                           "coroutine.yield(100) end Ear.note('{1}.end', nil) end)",
                                           frames, name)
                                  : "") +
                " end}, ";
    }
    // Each method leaves a comma behind it. Lua accepts one at the end of a table, so further
    // methods can follow directly and an empty addition does no harm.
    return text + more + "}}";
}

// Reflected so that scripts can call it by name; its log is the one that PanelClient::after reads,
// which puts the notes of scripts and of C++ in one order.
struct Ear {
    static void note(const std::string& what, const Any& argument)
    {
        auto kind = argument.kind();
        // Only texts, booleans and numbers are written out, as in "Mail.Show:7 ". For nil or an
        // object the bare name is noted, as in "Mail.Init ", so the expected strings do not depend
        // on how such values print.
        bool isPlain = kind == Kind::Text || kind == Kind::Bool || argument.type().isNumber();
        Noted::heard += what + (isPlain ? ":" + argument.text() : "") + " ";
    }
    REFLECT(Ear, note)
};

// The steps a panel can hand to its script. Pages have a shorter list, without the steps for
// destruction and the end of the hiding clip.
const std::vector<std::string> panelMethods = {
    "Init", "InitSync", "Show", "ShowSync", "Hide", "Destroy", "EndPlayAnimHide", "OnEvent"};
const std::vector<std::string> pageMethods = {"Init",     "InitSync", "Show",
                                              "ShowSync", "Hide",     "OnEvent"};

struct HotClient : PanelClient {
    // The panel is known as "Mail" in every test here, whatever its script type is called. The
    // types are loaded in the constructor body, before a test can show the panel.
    HotClient(const std::string& types, const std::string& panel) : PanelClient({{"Mail", panel}})
    {
        registerTypes({&typeOf<Ear>()});
        HotSource::load(types);
    }
    // The order matters: the panel is destroyed first, and the frame lets its last script step
    // run. Only then are the script types released, since that step would still need them. The
    // base class, which owns the ui, is taken down after this body.
    ~HotClient()
    {
        ui().DestroyPanel("Mail");
        frames(1);
        qel::hotMgr::ReleaseAll();
    }
};

} // namespace

// Follows one panel through its whole life. Slow steps are waited for: with two frames each,
// "Mail.end" has to come before Mail.Show and again before Mail.Open.
TEST(UIHotPanel, HandsEachStepToItsScript)
{
    HotClient test(
        type("Mail", "TQ.UI.UIHotPanel", panelMethods, 2),
        R"({"Canvas": {}, "TQ.UI.UIHotPanel": {"customizeData": {"typeName": "hot.Mail"}}})");
    EXPECT_EQ(test.after([&] { test.show("Mail", 7); }),
              "Mail.Init Mail.InitSync Mail.end Mail.Show:7 Mail.ShowSync:7 Mail.end Mail.Open ");
    auto& panel = static_cast<UIHotPanel&>(test.panel("Mail"));
    // Once the script is attached, the panel's type is the name of the script type and no longer
    // that of the C++ class.
    EXPECT_EQ(panel.PanelType, "hot.Mail");
    EXPECT_EQ(panel.refType().GetField("owner").as<UIHotPanel>(), &panel);
    EXPECT_EQ(test.after([&] { panel.OnEvent("buy"); }), "Mail.OnEvent:buy ");
    EXPECT_EQ(test.after([&] { panel.Hide(false); }), "Mail.EndPlayAnimHide Mail.Hide Mail.Close ");
    // Destroys the object itself instead of asking the ui, which must forget the panel all the
    // same. The frame belongs to the recorded step because the script hears of its end only then.
    EXPECT_EQ(test.after([&] {
        panel.object().destroy();
        test.frames(1);
    }),
              "Mail.Destroy ");
    EXPECT_EQ(test.ui().GetByType("Mail"), nullptr);
}

// A whole screen in script: Init wires up the list and the button once, while Show fills the list
// with the data of that call and subscribes to an event. The subscription goes through the owner's
// Event, which ties it to the time the panel is shown.
TEST(UIHotPanel, AScriptDoesTheWorkOfAScreen)
{
    HotClient test(R"({name = 'hot.Mail', fields = {{'owner'}},
        constructors = {{'TQ.UI.UIHotPanel', function(self, owner) self.owner = owner end}},
        methods = {
            {'part', function(self, path, class)
                return SceneObject.of(self.owner):find(path):get(class)
            end},
            {'Init', function(self)
                local list = self:part('List', 'TQ.UI.ItemTileView')
                list:Init()
                list.onSelect:add(function(choice) Ear.note('chosen', choice.index) end)
                self:part('Buy', 'Button').onClick:add(function() Ear.note('bought', nil) end)
            end},
            {'Show', function(self, mails)
                local list = self:part('List', 'TQ.UI.ItemTileView')
                list:SetDatas(mails)
                self.owner.Event:Subscribe(TQ.EventID.PlayerLevelChange, function()
                    Ear.note('level', list:GetData(2))
                end)
            end}}})",
                   R"({"Canvas": {},
        "TQ.UI.UIHotPanel": {"customizeData": {"typeName": "hot.Mail"}}, "children": {
            "Buy": {"Button": {}},
            "List": {
                "rect": {"sizeDelta": [100, 300]}, "ScrollView": {"content": "List/Content"},
                "TQ.UI.ItemTileView": {}, "children": {"Content": {"rect": {}, "children": {
                    "Row": {"rect": {"sizeDelta": [100, 100]}}}}}}}})");
    // The three texts become the argument of the script's Show. Indices of the list count from 0,
    // even in a script, so GetData(2) gives "c" and Select(1) reports 1.
    auto& panel = test.show("Mail", AnyList{"a", "b", "c"}).object();
    auto tell = [] { TQ::EventSet::Global().fireEvent(TQ::EventID::PlayerLevelChange); };
    EXPECT_EQ(test.after([&] { panel.find("Buy")->get<Button>()->click(); }), "bought ");
    EXPECT_EQ(test.after([&] { panel.find("List")->get<ItemTileView>()->Select(1); }), "chosen:1 ");
    EXPECT_EQ(test.after(tell), "level:c ");
    test.ui().HidePanel("Mail", false);
    // Hiding has ended the subscription although the script never does so itself. Otherwise a
    // second Show would add another listener and the event would be heard twice.
    EXPECT_EQ(test.after(tell), "");
}

// Runs short scripts against one shared panel and compares what they return as text. The test
// guards the names, arguments and conversions that scripts rely on, so renaming a reflected method
// makes a row fail.
TEST(UIHotPanel, ScriptsReachWhatScreensAreMadeOf)
{
    // Where a row changes a widget, its result joins what the listeners heard and the final value.
    // The slider with maximum 3 is set to 5: the listener hears 3.0 and the value is 3.0, hence
    // "3.03.0". The toggle's second listener switches it off again, so "true", "false" and the
    // final "false" follow each other. The dropdown has two options and turns 9 into 1, giving
    // "11". After setSilently only the values remain. In the colour, 0.5 * 255 = 127.5 is cut to
    // 7F, not rounded to 80.
    struct {
        const char *script, *result;
    } cases[] = {
        {"local list = part('List', 'TQ.UI.ItemTileView') list:Init() list:SetDatas({'a', 'b'}) "
         "list:Select(1, false) return list:SelectedIndex() .. list:GetData(1)",
         "1b"},
        {"local root, heard = part('States', 'TQ.UI.State.StateRoot'), 0 "
         "root.onStateChange:add(function() heard = heard + 1 end) root:SetCurrentState(1, true) "
         "root:NextState() return root:CurrentState() .. root:CurrentStateName() .. heard",
         "1open1"},
        {"local tabs = part('Tabs', 'TQ.UI.State.StateToggle') tabs.Select = 0 return tabs.Select",
         "0"},
        {"local log = part('Log', 'QEL.SymbolLabel') log.MaxElement = 3 log:Clear() "
         "QEL.ColorConst.Set('own', {r = 1}) return log.MaxElement",
         "3"},
        {"local binder, told = part('Guide', 'TQ.UI.GuideBinder'), '' "
         "binder:Binder(object, function(done) told = told .. tostring(done) end, "
         "function(free) told = told .. tostring(free == binder) end) "
         "binder:OnResultEnd(true) return told",
         "truetrue"},
        {"local eye, seen = part('Eye', 'TQ.UI.ActiveStateEvent'), 0 "
         "eye.DisableAction:add(function() seen = seen + 1 end) "
         "eye.object:setActive(false) eye.object:setActive(true) eye.enabled = false return seen",
         "2"},
        {"local slider = object:add('Slider') slider.onValueChanged:add(told) slider.maxValue = 3 "
         "slider.value = 5 return heard .. slider.value",
         "3.03.0"},
        {"local toggle = object:add('Toggle') toggle.onValueChanged:add(told) "
         "toggle.onValueChanged:add(function() toggle.isOn = false end) toggle.isOn = true "
         "return heard .. tostring(toggle.isOn)",
         "truefalsefalse"},
        {"local field = object:add('InputField') field.onValueChanged:add(told) "
         "field.text = 'a\\nb' field.text = 7 return heard .. field.text",
         "ab77"},
        {"local box = object:add('Dropdown') box.onValueChanged:add(told) "
         "box.options = {{text = 'a'}, {text = 'b'}} box.value = 9 return heard .. box.value",
         "11"},
        {"local slider, toggle = object:add('Slider'), object:add('Toggle') "
         "slider.onValueChanged:add(told) toggle.onValueChanged:add(told) "
         "slider:setSilently(5) toggle:setSilently(true) "
         "return heard .. slider.value .. tostring(toggle.isOn)",
         "1.0true"},
        {"local field, box = object:add('InputField'), object:add('Dropdown') "
         "field.onValueChanged:add(told) box.onValueChanged:add(told) "
         "box.options = {{text = 'a'}, {text = 'b'}} field:setSilently('a') box:setSilently(1) "
         "return heard .. field.text .. box.value",
         "a1"},
        {"local image = object:add('Image') image.fillAmount = 2 return image.fillAmount", "1"},
        {"local trigger = object:add('PointerTrigger') trigger.entries = {{kind = 'PointerDown'}} "
         "trigger.entries[1].event:add(function(event) Ear.note('down', event.pointerId) end) "
         "return #trigger.entries",
         "1"},
        {"part('Said', 'QEL.SymbolTextEvent').OnClick:add(function(node) "
         "Ear.note('said', node.d_link) end) return 'heard'",
         "heard"},
        {"local pool = TQ.UI.ObjectPools(object:find('Row'), nil) pool:Get() "
         "pool:FreeAll() return UITools.AddChild(object):name()",
         "New Game Object"},
        {"panel.Timer:Register(1, 1, function() end) ui:UpdateByRecordingPanel() "
         "return ui:dialogMgr() == nil and ui:PanelCount() + panel:currentDepth()",
         "12"},
        {"return TQ.UI.Helper.GetColor({r = 1, g = 0.5, b = 0, a = 1})", "FF7F00FF"},
        {"AndroidResolution.SetWindows() return iPhoneX.DebugInfo():sub(1, 7)", "cutouts"},
        {"ui:HideAllPanel(nil) return panel:isVisible()", "False"},
    };
    std::string methods;
    // Each row becomes a static method, try0, try1 and so on, behind the same opening lines. These
    // give it ui, panel, object, the helper part for finding a widget, and told, which adds each
    // value it receives to heard. The locals start anew for every row, but components and
    // listeners that a row adds stay on the panel.
    for (size_t i = 0; i < std::size(cases); ++i)
        methods += "{'try" + std::to_string(i) +
                   "', static = true, function() local ui = TQ.UI.UISystem.instance "
                   "local panel = ui:GetByType('Mail') local object = SceneObject.of(panel) "
                   "local function part(path, class) return object:find(path):get(class) end "
                   "local heard = '' "
                   "local function told(value) heard = heard .. tostring(value) end " +
                   cases[i].script + " end}, ";
    // The children are the widgets that the rows ask for by name. The rows add sliders, toggles
    // and the like to the panel's own object instead. The panel itself is a C++ one, because the
    // scripts here are not its class.
    HotClient test("{name = 'hot.Tries', methods = {" + methods + "}}", R"({"Canvas": {},
        "TQ.UI.Noted": {}, "children": {
            "List": {"rect": {"sizeDelta": [100, 300]}, "ScrollView": {"content": "List/Content"},
                "TQ.UI.ItemTileView": {}, "children": {"Content": {"rect": {}, "children": {
                    "Line": {"rect": {"sizeDelta": [100, 100]}}}}}},
            "States": {"TQ.UI.State.StateRoot": {"States": [{}, {"Name": "open"}]}},
            "Tabs": {"TQ.UI.State.StateToggle": {"list": ["Tabs/Tab"], "startSetUp": false},
                "children": {"Tab": {"TQ.UI.State.StateRoot": {"States": [{}, {}]}}}},
            "Log": {"QEL.SymbolLabel": {}}, "Guide": {"TQ.UI.GuideBinder": {}},
            "Eye": {"TQ.UI.ActiveStateEvent": {}},
            "Said": {"QEL.SymbolText": {}, "QEL.SymbolTextEvent": {}}, "Row": {}}})");
    auto& panel = test.show("Mail").object();
    // The rows run in order, and the last one hides all panels, so a row that needs the panel
    // visible has to stand before it. The script text is printed on failure because the rows have
    // no other name.
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(qel::RefType("hot.Tries").InvokeMethod("try" + std::to_string(i)).text(),
                  cases[i].result)
            << cases[i].script;
    // Two rows have only added listeners, to the pointer trigger and to the text with links. They
    // are fired from C++ here to show that they outlast the script call that added them and that
    // the scripts can read the fields of the arguments.
    EXPECT_EQ(test.after([&] {
        PointerEvent event;
        event.pointerId = 3;
        panel.get<PointerTrigger>()->onEvent(EventKind::PointerDown, event);
        auto said = panel.find("Said");
        QEL::HyperlinkNode link(*said->get<QEL::SymbolText>(), {});
        link.d_link = "sword";
        // The node lives on the stack, so the listeners may use it only during this call.
        said->get<QEL::SymbolTextEvent>()->OnClick.fire(&link);
    }),
              "down:3 said:sword ");
}

// The scripted counterpart of the table panel: the pages and the panel each have a script type,
// and one log shows how their steps interleave. The pages are prepared between the panel's Init
// and its InitSync, and the first page is shown between its Show and its ShowSync.
TEST(HotTablePanel, ShowsOnePageAtATime)
{
    std::string pages, tabs;
    for (std::string name : {"A", "B"}) {
        // The page types go in front of the panel's type in one source text, parted by commas.
        // Each page also needs a tab with a button and a state root, which the page names in
        // stateRoot.
        pages += type(name, "TQ.UI.HotTablePage", pageMethods, 0) + ", ";
        tabs += (tabs.empty() ? "\"" : ", \"") + name + R"(": {"TQ.UI.HotTablePage": {
                    "customizeData": {"typeName": "hot.)" +
                name + R"("}, "stateRoot": "tab )" + name + R"("}}, "tab )" + name +
                R"(": {"Button": {}, "TQ.UI.State.StateRoot": {"uButton": "tab )" + name +
                R"(", "States": [{}, {}]}})";
    }
    // The two added methods note the page that is coming and refuse page A. Only a click is
    // refused: opening the panel and ShowType still lead to A.
    HotClient test(
        pages + type("Mail", "TQ.UI.HotTablePanel", panelMethods, 0, R"(
                       {'OnShowPage', function(self, page) Ear.note('to', page:pageType()) end},
                       {'OnPreChange', function(self, page) return page:pageType() ~= 'A' end})"),
        R"({"Canvas": {}, "TQ.UI.HotTablePanel": {"PageList": [{"page": "A"}, {"page": "B"}],
                       "customizeData": {"typeName": "hot.Mail"}}, "children": {)" +
            tabs + "}}");
    EXPECT_EQ(test.after([&] { test.show("Mail", 7); }),
              "Mail.Init A.Init A.InitSync B.Init B.InitSync Mail.InitSync "
              "Mail.Show:7 to:A A.Show:7 A.ShowSync:7 Mail.ShowSync:7 Mail.Open ");
    auto& panel = static_cast<HotTablePanel&>(test.panel("Mail"));
    auto click = [&](const char* tab) { panel.object().find(tab)->get<Button>()->click(); };
    // Rows depend on those before them. ShowType takes an index or a name; "any.A" finds page A,
    // and the unknown "C" ends on A, the first page. Showing the current page again repeats its
    // Show without a Hide. The row that hides clears the log after its own change of page, so that
    // only the steps of Hide remain. Hiding empties CurrentPage, so the next show starts with A
    // although B was the last page.
    struct {
        const char* what;
        std::function<void()> step;
        const char *heard, *page;
    } cases[] = {
        {"a click", [&] { click("tab B"); }, "A.Hide to:B B.Show B.ShowSync ", "B"},
        {"a refused one", [&] { click("tab A"); }, "", "B"},
        {"by index", [&] { panel.ShowType(0, 5); }, "B.Hide to:A A.Show:5 A.ShowSync:5 ", "A"},
        {"again", [&] { panel.ShowType("any.A", {}); }, "to:A A.Show A.ShowSync ", "A"},
        {"another", [&] { panel.ShowType("B", {}); }, "A.Hide to:B B.Show B.ShowSync ", "B"},
        {"nobody's", [&] { panel.ShowType("C", {}); }, "B.Hide to:A A.Show A.ShowSync ", "A"},
        {"hidden", [&] { panel.ShowType(1, {}), Noted::heard.clear(), panel.Hide(false); },
         "Mail.EndPlayAnimHide B.Hide Mail.Hide Mail.Close ", ""},
        {"shown again", [&] { test.show("Mail"); },
         "Mail.Show to:A A.Show A.ShowSync Mail.ShowSync Mail.Open ", "A"},
    };
    for (auto& [what, step, heard, page] : cases) {
        EXPECT_EQ(test.after(step), heard) << what;
        EXPECT_EQ(panel.CurrentPage, page) << what;
    }
}

// The page is slow and the panel is not, so the panel's ShowSync has to wait for the page. Hiding
// the panel in that gap must keep the step from coming late.
TEST(HotTablePanel, HearsNothingMoreOfAShowThatHasEnded)
{
    HotClient test(type("A", "TQ.UI.HotTablePage", pageMethods, 3) + ", " +
                       type("Mail", "TQ.UI.HotTablePanel", panelMethods, 0),
                   R"({"Canvas": {}, "TQ.UI.HotTablePanel": {"PageList": [{"page": "A"}],
                       "customizeData": {"typeName": "hot.Mail"}}, "children": {
                       "A": {"TQ.UI.HotTablePage": {"customizeData": {"typeName": "hot.A"},
                             "stateRoot": "tab A"}},
                       "tab A": {"Button": {}, "TQ.UI.State.StateRoot": {
                             "uButton": "tab A", "States": [{}, {}]}}}})");
    // Only asks for the panel, since test.show would go on until it is open and the gap would be
    // over.
    test.ui().ShowPanel("Mail");
    // Stops as soon as the page's ShowSync has begun, with its three frames of waiting still
    // ahead.
    EXPECT_TRUE(test.until([] { return Noted::heard.ends_with("A.ShowSync "); }));
    Noted::heard.clear();
    test.panel("Mail").Hide(false);
    // Ten frames are more than the page's three, so a step that was merely delayed would have been
    // heard by now.
    test.frames(10);
    // Only the panel's step is ruled out; what the page's coroutine still notes is left open.
    EXPECT_EQ(Noted::heard.find("Mail.ShowSync"), std::string::npos) << Noted::heard;
}
