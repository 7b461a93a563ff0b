/*
 * Checks that the one header shared by the panels sits in the right panel, with the right title
 * and parts, while panels open, close and overtake each other. The fixture builds the header below
 * the interface root and borrows its animations from a panel. Tests then open and close panels,
 * let frames pass and read the header's parent and title. A part that counts events shows whether
 * subscriptions begin and end along with the header's state.
 */
#include "ui/panels/panel_header.h"

#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

/// Counts the news that reach it while it is shown.
class Purse : public HeaderPart {
public:
    int32_t news = 0;

protected:
    void OnInit() override {}
    void OnShow() override
    {
        // Made anew with each showing. One left over from an earlier showing would make `news`
        // rise by 2 for a single event.
        Event.Subscribe(TQ::EventID::PlayerLevelChange, [this] { ++news; });
    }
    REFLECT_DERIVED(Purse, HeaderPart)
};

// The template of a panel with opening and closing animations; `settings` goes between the braces
// of its Noted component and may be empty.
std::string panelWith(const std::string& settings)
{
    return R"({"rect": {}, "Animator": {"controller": "Assets/Tovu/panel.controller"},
               "TQ.UI.Noted": {)" +
           settings + "}}";
}

// Both clips last 0.2 seconds, so a panel that closes stays in between for two frames of 0.1. A, B
// and D differ in title; B alone asks for state 1, and D needs three more frames for its content.
const std::map<std::string, std::string> panels = {
    {"clip.anim", R"({"length": 0.2})"},
    {"panel.controller", R"({"states": [{"name": "open", "clip": "Assets/Tovu/clip.anim"},
                                        {"name": "close", "clip": "Assets/Tovu/clip.anim"}]})"},
    {"A", panelWith(R"("isShowPanelHead": true, "panelName": "mail")")},
    {"B", panelWith(R"("isShowPanelHead": true, "panelName": "bag", "panelHeadState": 1)")},
    {"C", panelWith("")},
    {"D", panelWith(R"("isShowPanelHead": true, "panelName": "shop", "syncFrames": 3)")},
    {"Cover", panelWith(R"("isShowPanelHead": true, "isHideMainPanel": true)")},
    {"MainPanel", R"({"rect": {}, "TQ.UI.MainPanel": {"isShowPanelHead": true}})"}};

/// The purse is there in state 1 only.
struct Header : testing::Test {
    Header()
    {
        auto& part = SceneObject::create("Purse", &header.object());
        part.setActive(false);
        purse = &part.add<Purse>();
        State::Element element{.target = &part};
        element.stateData.resize(2);
        element.stateData[1].isEnable = true;
        header.stateRoot = &header.object().add<State::StateRoot>();
        header.stateRoot->States.resize(2);
        header.stateRoot->elements = {element};
        header.panelName = &header.object().add<Text>();
        // C is shown only to get the controller loaded, which the header then uses for its own
        // animations.
        auto clips = client.show("C").get<Animator>()->controller();
        header.object().add<Animator>().setController(clips);
        client.ui().HidePanel("C", false);
        client.ui().PanelHeader = &header;
        // Comes last, when the state root, the title, the animator and the link from the system
        // are in place.
        header.Init();
    }
    // Gives "parent:title", such as "A:mail", or "parent:hidden" when the header is inactive.
    std::string place()
    {
        return header.object().parent()->name() + ":" +
               (header.object().activeSelf() ? header.panelName->text() : "hidden");
    }
    int32_t newsOfThePurse()
    {
        // Fires one event, so the result is 0 without a subscription and 1 with exactly one.
        purse->news = 0;
        TQ::EventSet::Global().fireEvent(TQ::EventID::PlayerLevelChange);
        return purse->news;
    }
    void open(std::string_view panel)
    {
        client.ui().ShowPanel(panel);
        EXPECT_TRUE(client.until([&] { return client.ui().IsShow(panel); }));
    }
    void close(std::string_view panel)
    {
        client.ui().HidePanel(panel);
        // 0.8 seconds, which outlasts the closing clip.
        client.frames(8, 0.1);
    }

    // Has to be declared before `header`, whose initializer already uses it.
    PanelClient client{panels};
    UIPanelHeader& header =
        SceneObject::create("Header", &client.ui().object()).add<UIPanelHeader>();
    Purse* purse;
};

} // namespace

TEST_F(Header, StandsInTheTopMostPanelThatWantsIt)
{
    EXPECT_EQ(place(), "UIRoot:hidden");
    struct {
        const char* panel;
        bool isShown;
        const char* place;
        // Only B shows the purse. C wants no header, so the header stays with B beneath it, and
        // when B closes last, the header returns to the root and its part falls silent.
        int32_t news;
    } steps[] = {
        {"A", true, "A:mail", 0}, {"B", true, "B:bag", 1},          {"C", true, "B:bag", 1},
        {"A", false, "B:bag", 1}, {"A", true, "A:mail", 0},         {"A", false, "B:bag", 1},
        {"C", false, "B:bag", 1}, {"B", false, "UIRoot:hidden", 0},
    };
    for (auto& [panel, isShown, expected, news] : steps) {
        isShown ? open(panel) : close(panel);
        EXPECT_EQ(place(), expected) << panel << isShown;
        EXPECT_EQ(newsOfThePurse(), news) << panel << isShown;
    }
    EXPECT_EQ(header.panelType, "");
}

TEST_F(Header, StaysWithTheTopMostPanelInView)
{
    struct {
        const char* what;
        std::function<void()> steps;
        const char* place;
    } cases[] = {
        {"one below closes while another opens",
         [&] {
             open("D");
             open("B");
             client.ui().HidePanel("B");
             client.ui().ShowPanel("A");
         },
         "A:mail"},
        {"one below takes its time to open",
         [&] {
             open("D");
             close("D");
             client.ui().ShowPanel("D");
             client.ui().ShowPanel("B");
         },
         "B:bag"},
        {"one out of view is shown anew",
         [&] {
             open("A");
             open("B");
             client.panel("A").setTemporaryHide(true);
             client.ui().ShowPanel("A");
         },
         "B:bag"},
        {"the top-most one goes out of view",
         [&] {
             open("A");
             open("B");
             client.panel("B").setTemporaryHide(true);
         },
         "A:mail"},
        {"the main panel comes into view below it",
         [&] {
             open("MainPanel");
             open("A");
             open("Cover");
             client.ui().HidePanel("Cover");
         },
         "A:mail"},
    };
    for (auto panel : {"A", "B", "D"}) // so that none has to be loaded below
        open(panel);
    // Each case starts with the panels hidden. Its steps leave some openings and closings running
    // at the same time, and the 12 frames that follow give them time to finish in whatever order
    // they do.
    for (auto& [what, steps, expected] : cases) {
        client.ui().HideAllPanel();
        client.frames(2);
        steps();
        client.frames(12, 0.1);
        EXPECT_EQ(place(), expected) << what;
    }
}

TEST_F(Header, FollowsPanelsThatOvertakeEachOther)
{
    client.show("A");
    client.show("B");
    client.ui().HidePanel("B");
    // Half of the closing clip of 0.2 seconds, so the header is caught in the middle of it.
    client.frames(1, 0.1);
    EXPECT_EQ(header.state, UIPanelHeader::State::Hiding);
    client.show("B");
    client.frames(8, 0.1);
    EXPECT_EQ(place(), "B:bag");
    EXPECT_EQ(newsOfThePurse(), 1) << "of the interrupted hide nothing is left";
    EXPECT_EQ(header.state, UIPanelHeader::State::Show);
}

TEST_F(Header, ClosesItsPanelAndOutlivesIt)
{
    // Throws std::bad_cast if A were of another type.
    auto& panel = dynamic_cast<Noted&>(client.show("A"));
    panel.holdsOn = true;
    // The button respects a panel that refuses to be closed by it.
    header.OnClosePanel();
    EXPECT_TRUE(panel.isVisible());
    panel.holdsOn = false;
    header.OnClosePanel();
    EXPECT_EQ(panel.state, UIPanelBase::State::Hiding);
    client.frames(1, 0.1);
    // The header is still a child of A here. It must get back to the root before A is gone, or it
    // would be destroyed with it.
    client.ui().DestroyPanel("A"); // while both are closing
    client.frames(5, 0.1);
    EXPECT_EQ(place(), "UIRoot:hidden");
    client.show("A");
    EXPECT_EQ(place(), "A:mail");
}
