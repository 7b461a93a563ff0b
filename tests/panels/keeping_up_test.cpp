#include "client/screen_test.h"

#include "app/markers/badge_manager.h"
#include "config/lang.h"
#include "engine/platform/device.h"
#include "engine/scene/scene.h"
#include "engine/text/utf.h"
#include "modules/account/account_module.h"
#include "standin/world/survivors.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/widgets/grey_object.h"
#include "ui/widgets/item_tile_view.h"

#include <regex>

using namespace TQ;
using namespace TQ::UI;
using enum NetProto::CurrencyType;

namespace {

/// Screens that stay open while something changes.
struct KeepingUp : ScreenTest {
    ~KeepingUp() override { Lang::SetLang(Lang::defaultLang); }

    /// What the player reads there, and what is grey. Clocks go on, so they are left out.
    static std::string lookOf(UIPanelBase& panel)
    {
        static const std::regex clock(R"(\d+:\d+(:\d+)?|(\d+天)?(\d+时)?(\d+分)?\d+秒)"),
            digits(R"(\d+)");
        std::string all;
        auto add = [&](SceneObject& object, const std::string& what) {
            all += filled("{0}/{1}: {2}\n", object.parent()->name(), object.name(), what);
        };
        for (auto text : panel.object().allInChildren<Text>()) {
            bool isTime = text->object().name().find("ime") != std::string::npos ||
                          panel.panelType == "TravelTips"; // which offers more each minute
            add(text->object(), std::regex_replace(text->text(), isTime ? digits : clock, "#"));
        }
        for (auto grey : panel.object().allInChildren<GreyObject>())
            if (grey->isEnabled())
                add(grey->object(), "is grey");
        for (auto badge : panel.object().allInChildren<BadgeComponent>())
            if (badge->rootObj && badge->rootObj->activeSelf())
                add(badge->object(), "is marked");
        return all;
    }
    /// Opens all that show themselves without an argument, one after the other.
    void eachPanel(const std::function<void(UIPanelBase&)>& look)
    {
        allowError("Source:BadValue"); // of those that need one
        allowError("不存在id:0");
        for (auto name : panelNames()) {
            if (name == "DialogPanel" || name == "LoginPanel" || // always there; signs out
                name == "GMShowPanel" ||                         // the frame rate
                name.find("RandomSkill") != name.npos)           // another each time
                continue;
            UISystem::instance->ShowPanel(name, {}, false);
            settle();
            if (shows(name))
                look(shown(name));
            UISystem::instance->HidePanel(name, false);
            settle();
        }
    }
    static void change(int32_t amount)
    {
        for (auto kind : {GOLD, JADE, DEVOTE, SOUL_IRON, TRADE_EXP, COMMISSION, CRUSADE_MEDAL})
            AccountModule::instance->walletInfo->ChangeCurrency(kind, amount);
        BadgeManager::UpdateAllBadges(); // as after a message of the server
    }
};

/// A way to look at a screen: what it is opened with, and the tap that leads to a page of it.
struct View {
    std::string panel;
    Any args;
    std::string tap;
};

/// Finds the screens and their pages by itself: opens all that it can, taps each kind of button
/// once, and agrees to whatever the client asks.
struct Explorer : KeepingUp, testing::WithParamInterface<std::tuple<int32_t, bool>> {
    Explorer()
    {
        allowError(""); // of panels that are opened without what they need
        world.player.level = std::get<0>(GetParam());
        if (world.player.level == 1) {
            world.wallet.clear();
            world.items.clear();
        }
        for (auto slot : away_)
            slot->fill([](std::span<Any>) { return Any(); });
        showing_->fill([this](std::span<Any> args) {
            if (isExploring_)
                note({args[1].text(), args[2], {}});
            return showing_->callOriginal(args);
        });
    }
    ~Explorer() override
    {
        showing_->clear();
        for (auto slot : away_)
            slot->clear();
    }

    void explore()
    {
        for (auto name : panelNames())
            if (name != "SectExchangeTips" && name != "CardReslovePanel") // show what they showed
                note({std::string(name), {}, {}});
        isExploring_ = true;
        for (size_t next = 0; next < views_.size(); ++next)
            if (views_[next].tap.empty())
                tapAround(View(views_[next]));
        isExploring_ = false;
        // A panel that was opened without what it needs shows what it has shown before.
        std::set<std::string> fed;
        for (auto& view : views_)
            if (!view.args.isNone())
                fed.insert(view.panel);
        std::erase_if(views_,
                      [&](auto& view) { return view.args.isNone() && fed.contains(view.panel); });
    }

    /// What a page reads while something changes, and what it reads when it is opened anew.
    void compare(const std::function<void()>& change)
    {
        for (auto& view : views_) {
            if (!look(view))
                continue;
            change();
            settle();
            auto panel = UISystem::Get(view.panel);
            if (!panel || !panel->isVisible())
                continue;
            auto kept = lookOf(*panel);
            EXPECT_EQ(differences(kept, look(view).value_or(kept)), "")
                << view.panel << " " << view.tap;
        }
    }
    void compareAfterALostLine()
    {
        std::vector<std::string> looks;
        for (auto& view : views_)
            looks.push_back(look(view).value_or(""));
        client.game.hangUp();
        ASSERT_TRUE(client.until([&] { return awaitOthers(), reads("网络重连成功!"); }, 30));
        settle();
        for (size_t i = 0; i < views_.size(); ++i) {
            auto anew = look(views_[i]);
            EXPECT_EQ(looks[i].empty() ? "" : differences(looks[i], anew.value_or(looks[i])), "")
                << views_[i].panel << " " << views_[i].tap;
        }
    }

    /// Lists on any page, with buttons in rows that have the same subject.
    std::set<std::string> listsOfLookalikes()
    {
        std::set<std::string> all;
        views_.push_back({"SwitchLangTips", {}, {}}); // where no button may be tapped
        for (auto& view : views_)
            if (look(view))
                for (auto list : shown(view.panel).object().allInChildren<ItemTileView>())
                    if (hasLookalikes(*list))
                        all.insert(filled("{0}.{1}", view.panel, list->object().name()));
        return all;
    }

    void give(std::string_view rewards, int32_t times = 1)
    {
        push(47, -2, world.give(rewards, times));
    }
    /// As far as the player has it.
    void take(std::string_view costs)
    {
        for (auto cost : split(costs, ","))
            try {
                push(47, -3, world.take(cost));
            } catch (...) {
            }
    }

private:
    static bool isLeftOut(std::string_view panel)
    {
        static const std::set<std::string_view> all{
            "DialogPanel", "LoginPanel",     "CreateRolePanel", "SceneLoadPanel",
            "GMShowPanel", "SwitchLangTips", "GMPanel",         "BattlePanel"};
        return all.contains(panel) || panel.find("RandomSkill") != panel.npos;
    }

    void note(View view)
    {
        std::string key = filled("{0} {1} {2}", view.panel, view.tap, view.args.type().name);
        if (!isLeftOut(view.panel) && known_.insert(key).second)
            views_.push_back(std::move(view));
    }

    static bool hasLookalikes(const ItemTileView& list)
    {
        std::vector<Any> subjects;
        for (auto row : list.rows())
            if (row->object().activeInHierarchy() && row->object().inChildren<Button>())
                subjects.push_back(row->subject());
        return std::ranges::any_of(
            subjects, [&](auto& one) { return std::ranges::count(subjects, one) > 1; });
    }

    /// Nothing if it can't be opened so, or no longer.
    std::optional<std::string> look(const View& view)
    {
        DialogPanel::instance->CloseAll();
        UISystem::instance->HideAllPanel();
        UISystem::instance->ShowPanel("MainPanel", {}, false);
        if (view.panel != "MainPanel")
            UISystem::instance->ShowPanel(view.panel, view.args, false);
        settle();
        asked();
        bool isThere = shows(view.panel) && (view.tap.empty() || tapOn(view.panel, view.tap));
        return isThere && shows(view.panel) ? std::optional(lookOf(shown(view.panel)))
                                            : std::nullopt;
    }

    bool tapOn(const std::string& panel, const std::string& path)
    {
        for (auto button : shown(panel).object().allInChildren<Button>())
            if (pathOf(button->object()) == path && isReachable(button->object())) {
                tap(button->object());
                return true;
            }
        return false;
    }

    static std::string pathOf(const SceneObject& object)
    {
        if (object.get<UIPanelBase>() || !object.parent())
            return {};
        std::string above = pathOf(*object.parent());
        return above.empty() ? object.name() : above + "/" + object.name();
    }

    void tapAround(const View& view)
    {
        auto before = look(view);
        if (!before)
            return;
        std::set<std::string> paths;
        for (auto button : shown(view.panel).object().allInChildren<Button>())
            if (auto path = pathOf(button->object());
                !path.starts_with("Header") || known_.insert(path).second) // the same above all
                paths.insert(path);
        for (auto& path : paths) {
            if (!isAlone(view.panel) || lookOf(shown(view.panel)) != before)
                before = look(view);
            if (!before || !tapOn(view.panel, path))
                continue;
            EXPECT_EQ(codes(), "") << view.panel << " " << path;
            bool isQuiet = asked().empty();
            if (isQuiet && isAlone(view.panel) && lookOf(shown(view.panel)) != before)
                note({view.panel, view.args, path});
            agree();
        }
    }

    /// Above the main screen.
    bool isAlone(std::string_view panel) const
    {
        bool isAlone = shows(panel);
        UISystem::instance->ForEach([&](auto& other) {
            isAlone &= !other.isVisible() || other.panelType == panel ||
                       other.panelType == "MainPanel" || other.panelType == "DialogPanel";
        });
        return isAlone && DialogPanel::instance->show_total == 0;
    }

    /// What is meant for the makers of the game.
    static std::string codes()
    {
        static const std::regex code(R"([A-Z]{3,}_[A-Z]+|\{\d\}|\$[A-Z]+\[|没有配置|BadValue)");
        std::string all;
        for (auto text : Scene::current().findAll<Text>())
            if (std::regex_search(text->text(), code))
                all += text->object().name() + ": " + text->text() + "\n";
        return all;
    }

    static std::string differences(const std::string& before, const std::string& after)
    {
        std::string all;
        auto add = [&](std::string_view sign, const std::string& one, const std::string& other) {
            auto lines = split(other, "\n");
            for (auto line : split(one, "\n"))
                if (std::ranges::find(lines, line) == lines.end())
                    all += filled("\n{0} {1}", sign, line);
        };
        add("kept:", before, after);
        add("anew:", after, before);
        return all;
    }

    hotfix::Slot* showing_ = hotfix::find("TQ.UI.UISystem", "__Hotfix_ShowPanel");
    // What would lead away from the screens:
    std::vector<hotfix::Slot*> away_{hotfix::find("TQ.FightModule", "__Hotfix_onRec_startFight"),
                                     hotfix::find("TQ.App", "__Hotfix_Relogin")};
    std::vector<View> views_;
    std::set<std::string> known_;
    bool isExploring_ = false;
};

/// Players have names of their own.
std::string withoutNames(std::string text)
{
    for (auto& other : StandIn::survivors())
        text = replaced(text, std::string(other.name), "");
    return replaced(text, "老周", "");
}

bool isChinese(std::string_view text)
{
    return std::ranges::any_of(toUtf16(text), [](char16_t c) { return c >= 0x4e00 && c < 0xa000; });
}

} // namespace

/// The player buys gold or jade by the header, which lies over most screens.
TEST_F(KeepingUp, WithTheWallet)
{
    world.wallet = {{JADE, 0}};
    enter();
    eachPanel([&](UIPanelBase& panel) {
        std::string name = panel.panelType;
        change(1'000'000);
        client.frames(2);
        std::string kept = lookOf(panel);
        panel.Hide(false);
        EXPECT_EQ(kept, lookOf(open(name))) << name;
        change(-1'000'000);
    });
}

TEST_F(KeepingUp, WithTheLanguage)
{
    enter();
    tap("设置");
    for (auto caption : {"语言 Language", "English", "确定"})
        tap(caption);
    pass(3);
    settle();
    eachPanel([&](UIPanelBase& panel) {
        if (panel.panelType == "SwitchLangTips" || panel.panelType == "ChatPanel")
            return; // languages bear their own names, and players say what they like
        for (auto text : panel.object().allInChildren<Text>())
            EXPECT_FALSE(isChinese(withoutNames(text->text()))) << text->text();
    });
}

TEST_P(Explorer, SeesOnEveryScreenWhatAReopenedOneShows)
{
    auto [level, isEnglish] = GetParam();
    const char* goods = "0_0_123,0_1_45,0_4_67,0_5_89,0_6_12,0_7_34,0_8_56,2_1002_7,2_1031_3";
    enter();
    if (isEnglish)
        Lang::SwitchLang(device::English);
    settle();
    explore();
    give(goods, 1000);
    if (level == 1 && !isEnglish)
        compare([&] { give(goods); });
    else if (level == 1)
        compare([&] { give("1_0_900"); }); // experience
    else if (!isEnglish)
        compare([&] { take(goods); });
    else
        compareAfterALostLine();
}

INSTANTIATE_TEST_SUITE_P(LevelAndLanguage, Explorer,
                         testing::Combine(testing::Values(1, 30), testing::Bool()));

struct Lists : Explorer {};

/// Or the guard of taps takes what has just come under the finger for what was there before.
TEST_P(Lists, HaveRowsWithSubjectsOfTheirOwn)
{
    enter();
    explore();
    const std::set<std::string> harmless{
        "GemSynthesisPanel.gemList",    // one of several equal mods is as good as another
        "SignPanel.sign_TileView",      // its rows never move
        "SwitchLangTips.lang_TileView", // nor do these
        "TravelTips.reward_TileView",   // they only say what it is
    };
    EXPECT_EQ(listsOfLookalikes(), harmless)
        << "Begin the REFLECT line of the rows' record with what tells them apart, such as an id.";
}

INSTANTIATE_TEST_SUITE_P(Level30, Lists, testing::Values(std::tuple(30, false)));
