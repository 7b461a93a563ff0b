#pragma once
#include "client/test_client.h"
#include "log_guard.h"
#include "ui/panels/sub_panel.h"
#include "ui/panels/ui_system.h"

#include <gtest/gtest.h>

/// A player at the whole client, who plays the stand-in's game with a finger.
///
///     TEST_F(Mail, ...)
///     {
///         world.wallet[GOLD] = 0; // before the login
///         enter();
///         auto& panel = open<EmailPanel>();
///         tap(panel.getAllBtn);
///         EXPECT_EQ(asked(), "24/8 {}");
///         EXPECT_TRUE(reads("背包已满"));
///         picture("mail");
///     }
///
/// A step that can't be done throws, which ends the test.
class ScreenTest : public testing::Test {
public:
    /// `change` is for the entries of the pack that the player installs.
    explicit ScreenTest(const StandIn::Operators::Change& change = {});
    ~ScreenTest() override;

    /// Starts the client and logs in, as far as the main screen.
    void enter();
    /// Until the server has answered and the panels have opened and closed.
    void settle();
    /// Until the server has answered and the assets are loaded. That takes no time of the game.
    void awaitOthers();
    static bool isAsking(); // the server
    /// What the server sends unasked. It has come as soon as the client settles.
    void push(int16_t module, int16_t command, const Any& body);
    /// Lets so much time go by, frame by frame and without waiting for it.
    void pass(double seconds);
    double frame = 1.0 / 30; // that goes by at a time

    TQ::UI::UIPanelBase& open(std::string_view panel, const Any& args = {});
    template <class Panel>
    Panel& open(const Any& args = {})
    {
        return dynamic_cast<Panel&>(open(shortName(typeName<Panel>()), args));
    }
    /// One that is on the screen.
    TQ::UI::UIPanelBase& shown(std::string_view panel);
    template <class Panel>
    Panel& shown()
    {
        return dynamic_cast<Panel&>(shown(shortName(typeName<Panel>())));
    }
    /// Taps the tab of that page of the main screen.
    TQ::UI::SubPanel& page(const Type& type);
    template <class Page>
    Page& page()
    {
        return dynamic_cast<Page&>(page(typeOf<Page>()));
    }
    bool shows(std::string_view panel) const { return client.shows(panel); }
    /// Every panel but those that are only the base of others, or of scripts' panels.
    static std::vector<std::string_view> panelNames();

    /// Touches its middle and settles. It must be seen, and be what the finger meets there.
    void tap(SceneObject& object);
    void tap(Component& element) { tap(element.object()); }
    template <class T>
    void tap(const Ref<T>& element)
    {
        tap(*element);
    }
    /// The first thing with that text that the finger can reach.
    void tap(std::string_view caption);
    /// In two frames, whatever lies there.
    void touch(Vector2 point);
    /// From its middle, by so many pixels.
    void drag(SceneObject& object, Vector2 by);
    Vector2 pointOf(SceneObject& object) const;
    /// What the finger meets there is a part of the object, or the object a part of it.
    bool isReachable(SceneObject& object) const;
    /// To what the client asks; false if it asks nothing.
    bool agree();
    /// Taps away the rewards that were just given.
    void closeRewards() { tap(shown("RewardTips").closeUbutton); }

    /// The row of a list, scrolled into sight.
    template <class Row, class List>
    Row& row(const Ref<List>& list, int32_t index)
    {
        list->reveal(index);
        client.frames(2);
        return *Ref(cast<Row>(list->row(index)));
    }

    /// Some text on the screen contains that.
    bool reads(std::string_view text) const;
    /// The requests since the last call, or since the login: `24/5 {"emailId":3}; 24/8 {}`. Without
    /// those that come at any time: for the clock, and for the welfare card.
    std::string asked();
    /// Writes SUITE_NAME.png into the folder that the variable PICTURES names, if it names one.
    /// With LANGUAGE_OF_PICTURES=10 the test plays in English; its expectations count in Chinese
    /// only. SHAPES_OF_PICTURES="1080x2340 1536x2048" adds one of each window of that size.
    void picture(std::string_view name);

    TestClient client;
    StandIn::World& world = *client.operators.world;

private:
    bool isBusy() const;

    bool isTimeByHand_ = false;
    size_t told_ = 0; // requests
};
