/*
 * A simulated player follows the marks on the main screen until none leads to anything more that
 * can be done, and the marks that remain are compared with those allowed to stay. followMarks()
 * repeats goOn() on each tab; goOn() takes one step on the topmost panel: a mark, a button, or
 * closing it. Two maps count what was followed and pressed, which keeps the walk from going round
 * for ever.
 */
#include "battle/battle_test.h"

#include "app/markers/badge_manager.h"
#include "panels/main/main_panel.h"
#include "panels/skill/skill_panel.h"

#include <ranges>

using namespace TQ;
using namespace TQ::UI;

namespace {

/// Somebody who can't stand a mark: goes wherever one leads, and does there whatever can be done.
class Diligent : public BattleTest, public testing::WithParamInterface<int32_t> {
protected:
    Diligent()
    {
        allowError(""); // of what is lacking for much of it
        // The level and the empty pockets must be set before enter() loads the player. Level 1
        // starts with nothing, level 30 with what the test world gives.
        world.player.level = GetParam();
        if (GetParam() == 1) {
            world.wallet.clear();
            world.items.clear();
        }
    }

    void followMarks()
    {
        for (auto tab : shown<MainPanel>().toggle->list) {
            if (isReachable(tab->object()))
                tap(tab);
            while (goOn()) {
            }
        }
    }

    /// On all pages of the main screen.
    std::set<std::string> marks()
    {
        std::set<std::string> all;
        for (auto tab : shown<MainPanel>().toggle->list) {
            tap(tab);
            for (auto mark : marksOn(shown<MainPanel>()))
                if (!mark->object().isBelow(shown<MainPanel>().toggle->object()))
                    all.insert(toText(mark->Type()));
        }
        return all;
    }

private:
    static std::vector<BadgeComponent*> marksOn(UIPanelBase& panel)
    {
        auto all = panel.object().allInChildren<BadgeComponent>();
        // Drops marks without a picture to show, and those whose picture or some parent of it is
        // switched off.
        std::erase_if(
            all, [](auto mark) { return !mark->rootObj || !mark->rootObj->activeInHierarchy(); });
        return all;
    }

    /// False when nothing is left to do.
    bool goOn()
    {
        if (agree())
            return true;
        if (BattleMgr::instance->isBattleing())
            return leaveBattle(), true;
        auto panel = topmost();
        if (!panel)
            return false;
        bool isMain = panel->panelType == "MainPanel";
        // The order matters, as the first success ends the step: marks first, then buttons, then
        // marks a second time. On the main panel marks may be followed twice from the start, as
        // few of its buttons are used.
        if (followMark(*panel, isMain ? 2 : 1) || useButton(*panel) || followMark(*panel, 2))
            return true;
        // A panel with nothing left is closed and counts as a step, so the next call looks at what
        // lies beneath. Only the main panel ends the walk this way.
        if (!isMain)
            panel->Hide(false);
        settle();
        return !isMain;
    }

    void leaveBattle()
    {
        awaitRoom();
        battle().EndBattle();
        playUntil("the way home", [] { return !BattleMgr::instance->isBattleing(); });
        settle();
    }

    Ptr<UIPanelBase> topmost()
    {
        UIPanelBase* found = nullptr;
        UISystem::instance->ForEach([&](auto& panel) {
            auto buttons = panel.object().template allInChildren<Button>();
            if (panel.isVisible() && std::ranges::any_of(buttons, [&](auto button) {
                    // The last match wins, so the panels must be visited from the bottom to the
                    // top. A panel without a button in reach is passed over.
                    return isReachable(button->object());
                }))
                found = &panel;
        });
        return found;
    }

    bool followMark(UIPanelBase& panel, int times)
    {
        SceneObject* next = nullptr;
        for (auto mark : marksOn(panel)) {
            auto door = &mark->object();
            while (door && !door->get<PointerClickHandler>())
                door = door->parent();
            // The limit shrinks to the count of each door chosen, so the least followed wins, and
            // the first among equals. With counts 1, 0, 0 and a limit of 2 the second is taken.
            if (door && followed_[nameOf(*door)] < times && isReachable(*door)) {
                times = followed_[nameOf(*door)];
                next = door;
            }
        }
        if (!next)
            return false;
        ++followed_[nameOf(*next)];
        // Following a mark may change what buttons can do, so each gets its tries back.
        used_.clear();
        tap(*next);
        return true;
    }

    /// It only leads away, informs or undoes.
    static bool isIdle(std::string_view button)
    {
        static const std::set<std::string_view> all{
            "Back",      "Gold",     "Jade",         "Ranking",  "blackListBtn", "btn_PutOff",
            "btn_Reset", "btn_Rest", "closeUbutton", "itemIcon", "roleIconBtn",  "takeOffBtn"};
        return all.contains(button);
    }

    /// The last first: what a tab shows comes before the next tab.
    bool useButton(UIPanelBase& panel)
    {
        for (auto button : panel.object().allInChildren<Button>() | std::views::reverse) {
            auto& object = button->object();
            bool isOnPage = panel.panelType != "MainPanel" || object.inParents<SkillPanel>();
            // A reference into the map stays valid when entries are added, so the count can be
            // raised after the tap, even if the button has gone.
            int& times = used_[nameOf(object)];
            if (!isOnPage || times >= 3 || isIdle(object.name()) || !isReachable(object))
                continue;
            tap(object);
            // A tap that sends nothing uses up all three tries at once; one that asks the server
            // may be repeated until three.
            times += asked().empty() ? 3 : 1;
            return true;
        }
        return false;
    }

    /// Rows show one thing after the other.
    static std::string nameOf(SceneObject& object)
    {
        auto row = &object;
        for (auto at = &object; at; at = at->parent())
            if (at->name() == "Row")
                row = at;
        std::string name = std::to_string(object.instanceId());
        for (auto text : row->allInChildren<Text>())
            name += " " + text->text();
        return name;
    }

    std::map<std::string, int> followed_, used_; // how often; used since the last mark
};

} // namespace

TEST_P(Diligent, LeavesOnlyMarksOfWhatMustBePaid)
{
    enter();
    pass(frame);
    followMarks();
    // What the first round gained can light marks on tabs already visited, so there is a second.
    followMarks();
    auto left = marks();
    // These two may stay or not; erasing an absent name does nothing.
    for (auto offer : {"MainUIActivity", "SectDonationBadge"})
        left.erase(offer);
    EXPECT_EQ(left, std::set<std::string>());
}

INSTANTIATE_TEST_SUITE_P(Level, Diligent, testing::Values(1, 30));
