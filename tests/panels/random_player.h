#pragma once
#include "battle/battle_test.h"
#include "seeds.h"

#include "app/sdk/unite_sdk.h"
#include "config/lang.h"
#include "engine/platform/device.h"
#include "engine/platform/input.h"
#include "engine/random.h"
#include "engine/scene/scene.h"
#include "engine/ui/input_field.h"
#include "panels/battle/panel_over_battle.h"
#include "panels/login/create_role_panel.h"
#include "panels/login/login_panel.h"
#include "panels/main/main_panel.h"
#include "panels/social/main_chat_area.h"
#include "resources/assets/asset_manager.h"
#include "ui/dialogs/dialog_panel.h"

#include <random>
#include <thread>

// SEEDS=100-199 plays other games than the usual ones, MOVES=5000 longer ones, and TRAIL=1 prints
// each move as it is made.

using namespace TQ;
using namespace TQ::UI;
using StandIn::Step;
using StandIn::Trouble;

// Climbs the parents and stops at a root, at a panel or at "Currencies", so a path begins at the
// nearest of these. Objects whose paths are the same, such as equally named rows of a list, share
// one count in tries_.
inline std::string pathOf(const SceneObject& object)
{
    bool isTop = !object.parent() || object.get<UIPanelBase>() ||
                 object.name() == "Currencies"; // the same above every panel
    return isTop ? object.name() : pathOf(*object.parent()) + "/" + object.name();
}

/// Somebody who does whatever can be done, without patience, on a bad line.
class RandomPlayer : public BattleTest, public testing::WithParamInterface<uint32_t> {
protected:
    RandomPlayer()
    {
        allowError("服务器处理出错!");     // the server's own failure
        allowError("SendRequest is dis!"); // a tap before the loss of the line is noticed
        allowError("查找处理回调失败!");   // a reply that the loss of the line has overtaken
        allowError("not find handler!");
        allowError("Connect is not State.Null!"); // "enter" once more while it connects
        allowError("GuideConfigLO 不存在id");     // typed into the tools
        allowError("TableRead.exe");              // a tool that players lack
        // random_ is a separate generator with the same seed, so draws made through chance do not
        // shift the choice of moves.
        chance::seed(GetParam());
        // Notes the name of the music and then lets the real method run. hasLeftovers() compares
        // that name with the tune of the main screen.
        music_->fill([this](std::span<Any> args) {
            playing_ = args[1].text();
            return music_->callOriginal(args);
        });
        // The callback owns a share of the flag, because isHeld_ is destroyed before the base
        // class that holds client. wait(true) blocks the request as long as the flag is true,
        // until holdServer(false) changes it and wakes the waiter.
        client.game.onRequest = [this, isHeld = isHeld_](auto& request) {
            isHeld->wait(true);
            if (request.module == 21 && request.command == 1) // else the bag stays empty for long
                client.game.forget();
        };
    }
    ~RandomPlayer() override
    {
        // Released first, since a request may still be blocked on the flag. The music hook
        // captures this and must not outlive the object, and the language is static, so the next
        // test would inherit it.
        holdServer(false);
        music_->clear();
        Lang::SetLang(Lang::defaultLang);
    }

    /// As the stand-in has it, or penniless, or rich, or a beginner.
    void chooseFortune()
    {
        switch (GetParam() % 4) {
        case 1:
            // Close to the largest int32_t, 2,147,483,647, with room for about 147 million more.
            for (auto kind : {NetProto::CurrencyType::GOLD, NetProto::CurrencyType::JADE})
                world.wallet[kind] = 2'000'000'000;
            for (auto& stack : world.items)
                stack.amount += 500;
            break;
        case 2:
            world.wallet.clear();
            world.items.clear();
            break;
        case 3:
            world.player.level = 1 + below(12);
        }
    }

    // Draws one action, lets some frames pass and then runs down the countdowns. These therefore
    // count moves, not time, and the move that sets one already counts.
    void move()
    {
        using Me = RandomPlayer;
        // Seed 102 divides by 3, so bad luck is 6 and valour 0, and the weights add up to 1275.
        // Seed 100 has bad luck 1 and valour 200, which makes 1215.
        int badLuck = GetParam() % 3 == 0 ? 6 : 1, valour = GetParam() % 5 < 2 ? 200 : 0;
        const std::pair<int, void (Me::*)()> moves[] = {
            {700, &Me::tapSomething},
            {40, &Me::tapWithTwoFingers},
            {40, &Me::dragSomething},
            {40, &Me::typeSomething},
            {30, &Me::pressEscape},
            {10, &Me::idle},
            {valour, &Me::setOut},
            {80, &Me::fightOn},
            {20, &Me::switchLanguage},
            {20 * badLuck, &Me::meetLag},
            {25 * badLuck, &Me::meetBadReply},
            {4 * badLuck, &Me::loseConnection},
            {3 * badLuck, &Me::loseServer},
            {3, &Me::changePlayer},
        };
        int total = 0;
        for (auto& [weight, action] : moves)
            total += weight;
        // After more than 150 moves away from home, Escape comes in half of the cases in addition
        // to the drawn move. Otherwise a deep stack of screens could last until obstacle() gives
        // up at 400.
        if (movesAstray_ > 150 && below(2) == 0 && !shows("LoginPanel"))
            pressEscape();
        // Subtracts the weights until the lot falls below zero. A lot of 720 passes tapSomething
        // with 20 left and ends at tapWithTwoFingers. A weight of 0 can never be hit, as the lot
        // is not negative before it.
        int lot = below(total);
        for (auto& [weight, action] : moves)
            if ((lot -= weight) < 0) {
                (this->*action)();
                break;
            }
        // One time in three just 0 to 2 frames pass, so the next move can fall into a running
        // animation.
        frames(below(3) == 0 ? below(3) : 9); // mostly until the animations have ended
        if (lag_ > 0 && --lag_ == 0)
            holdServer(false);
        if (away_ > 0 && --away_ == 0)
            client.game.open();
        // Counts moves in a row without a sight of home; a single return sets it back to 0.
        movesAstray_ = isAtHome() ? 0 : movesAstray_ + 1;
    }

    /// What keeps the player from playing on; empty: nothing.
    std::string obstacle()
    {
        // Faults come first, because the later checks let frames pass and could bury the cause
        // under new events.
        if (hasSurprise() || HasFailure())
            return "a fault";
        if (movesAstray_ > 400)
            return filled("no way back into the game; pauses: {0}", FightTime::pauses.size());
        // With the server held or closed, a spinner or a missing screen is to be expected, so the
        // remaining checks wait until it answers again.
        if (lag_ > 0 || away_ > 0)
            return {};
        auto& waiting = UISystem::instance->Waiting;
        if (!comes([&] { return waiting.count == 0; }))
            return "the spinner stays";
        if (!comes([&] { return canTap(); }))
            return "nothing can be tapped";
        if (!comes([&] { return !hasLeftovers(); }))
            return "something of an ended battle or session stays";
        if (!comes([&] { return hasWayOut(); }))
            return "only the Escape key leaves the topmost screen";
        return {};
    }

    std::string story()
    {
        // Shows at most the last 25 moves. The min keeps the unsigned subtraction from wrapping:
        // 10 moves start at 0, 100 moves at 75.
        std::string text = "on the screen:" + panels();
        for (size_t i = trail_.size() - std::min<size_t>(trail_.size(), 25); i < trail_.size(); ++i)
            text += "\n  " + trail_[i];
        return text;
    }

    // Keeps a text and a point instead of the object, so a second tap can still be made after the
    // first has closed the screen.
    struct Target {
        std::string path;
        Vector2 point;
    };

    // The moves

    void tapSomething()
    {
        if (BattleMgr::instance->isBeginBattle() && !FightTime::isPause && below(8) != 0)
            return fightOn(); // or each battle would end at its pause button
        auto target = choose(EventKind::PointerClick);
        if (!target)
            return;
        // One time in eight the same point is tapped twice, even if the first tap has put
        // something else there.
        for (int times = below(8) == 0 ? 2 : 1; times > 0; --times)
            touch(*target);
    }

    void touch(const Target& target)
    {
        note("tap " + target.path);
        // Press and release fall into different frames, so the input system sees both phases.
        for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
            input::setTouch(0, phase, target.point);
            frames(1);
        }
    }

    void tapWithTwoFingers()
    {
        // The second choice needs no check of its own: no frame passes between the two, so if the
        // first finds a target, so does the second. They may be the same object, though the first
        // choice has raised its count.
        auto one = choose(EventKind::PointerClick), other = choose(EventKind::PointerClick);
        if (!one)
            return;
        note("tap " + one->path + " and " + other->path);
        for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
            input::setTouch(0, phase, one->point);
            input::setTouch(1, phase, other->point);
            frames(1);
        }
    }

    void dragSomething()
    {
        auto target = choose(EventKind::Drag);
        if (!target)
            return;
        note("drag " + target->path);
        Vector2 point = target->point, step;
        // Moves by -80 to 80 across and -120 to 120 up or down in each of five steps, so at most
        // 400 by 600 in all.
        step.x = float(below(161) - 80);
        step.y = float(below(241) - 120);
        input::setTouch(0, input::Touch::Began, point);
        for (int i = 0; i < 5; ++i) {
            frames(1);
            input::setTouch(0, input::Touch::Moved, point += step);
        }
        frames(1);
        // One drag in five ends as canceled, which has to release the dragged object too.
        input::setTouch(0, below(5) ? input::Touch::Ended : input::Touch::Canceled, point);
        frames(1);
    }

    void typeSomething()
    {
        // Among them are a number beyond 64 bits, format placeholders, unclosed markup, a
        // character that reverses the writing direction, bytes that are not valid UTF-8, and a
        // text of 600 letters.
        static const std::string texts[] = {"阿雨",
                                            " ",
                                            "0",
                                            "-1",
                                            "99999999999999999999",
                                            "{0}{1}%s%n",
                                            "<size=9999>",
                                            "#R#n#c<b>#",
                                            "</color",
                                            "😀\u202e\t\n",
                                            "\xff\xc0\xe4",
                                            "'\"\\../",
                                            std::string(600, 'W')};
        // Types into the first field that is not covered at its middle. The text is drawn before
        // that check, so a skipped field also uses up a random number; swapping the two would
        // change the games of existing seeds.
        for (auto field : Scene::current().findAll<InputField>()) {
            auto& text = texts[below(std::size(texts))];
            if (!reaches(field->object(), pointOf(field->object()), EventKind::PointerDown))
                continue;
            note("type " + text.substr(0, 20) + " into " + pathOf(field->object()));
            EventSystem::current()->select(&field->object());
            input::type(text);
            return frames(1);
        }
    }

    void pressEscape()
    {
        note("escape");
        for (bool isDown : {true, false}) {
            input::setKey(input::Key::Escape, isDown);
            frames(1);
        }
    }

    void idle()
    {
        note("idle");
        frames(120);
    }

    void setOut()
    {
        if (BattleMgr::instance->isBattleing() || !isAtHome() || lag_ > 0)
            return;
        // The main battle button has two chances in four, the other two doors one each. If the
        // drawn door is absent or covered, the move does nothing.
        auto door =
            std::array{"battleBtn", "battleBtn", "Adventure/Open", "Crusade/Open"}[below(4)];
        for (auto object : handlers(EventKind::PointerClick))
            if (auto point = freePointOf(*object, EventKind::PointerClick);
                point && pathOf(*object).ends_with(door))
                return touch({pathOf(*object), *point});
    }

    void fightOn()
    {
        // tapSomething() also leads here, so the state is checked again: without a begun, running
        // battle and a hero there is nothing to act on.
        if (!BattleMgr::instance->isBeginBattle() || FightTime::isPause || !LocalPlayer::instance)
            return;
        if (below(25) == 0) {
            note("die");
            killHero();
        } else if (battle().isWaitTeleport) {
            note("walk on");
            // Puts the hero 1 or 2 units short of the portal, not onto it, so the frames that
            // follow have to bring him in.
            hero().setPosition(portal() - Vector2(0, float(1 + below(2))));
        } else {
            note("kill");
            logic().KillAllMonster();
        }
        frames(below(20));
    }

    void meetLag()
    {
        note("lag");
        // From 2 to 5, but this move counts as the first, so the server stays silent for 1 to 4
        // further moves.
        lag_ = 2 + below(4);
        holdServer(true);
    }

    void meetBadReply()
    {
        static constexpr Trouble troubles[] = {Trouble::Refusal, Trouble::Refusal,
                                               Trouble::ErrorBit, Trouble::NoContent};
        // Odd seeds draw from the first three entries and never meet NoContent; even seeds meet it
        // in one of four cases. Refusal stands twice in the table to double its chance.
        auto what = troubles[below(GetParam() % 2 ? 3 : 4)];
        // After a reply without content the client cannot know what the server did. The flag makes
        // the final comparison log in once more before it takes its first texts.
        isUninformed_ |= what == Trouble::NoContent;
        note(filled("the next reply: {0}", what));
        client.game.trouble(what, {.at = below(20) ? Step::Reply : Step::Login, .code = -3});
    }

    void loseConnection()
    {
        if (below(2) == 0) {
            note("the next request cuts the line");
            return client.game.trouble(Trouble::Close, {});
        }
        hangUp();
    }

    void hangUp()
    {
        note("hang up");
        auto& socket = *App::my->socket;
        // Returns when the client has noticed the loss. Without the wait, the next step could take
        // the old connection for a working one.
        client.game.hangUp();
        awaitThreads(
            [&] { return socket.state == LoginSocket::State::Connected && !socket.isOffline; });
    }

    /// For some seconds nobody gets in.
    void loseServer()
    {
        if (away_ > 0)
            return;
        // Closed before the line is cut, or the client could reconnect at once. away_ then runs
        // from 3 to 42, this move included.
        client.game.close();
        away_ = 3 + below(40);
        hangUp();
    }

    /// The platform signs the player out, and somebody else comes.
    void changePlayer()
    {
        note("the platform signs the player out");
        UniteSDK::current->Logout({});
        frames(2);
        // Three names are drawn from, so a former player can return. Signing in is left to later
        // moves or to goHome().
        if (shows("LoginPanel"))
            shown<LoginPanel>().account->setText(filled("player {0}", below(3)));
    }

    /// As the settings do it, which stand above the main screen.
    void switchLanguage()
    {
        if (!shows("SettingPanel"))
            return;
        note("another language");
        Lang::SwitchLang(Lang::isDefault() ? device::English : Lang::defaultLang->systemLanguage);
    }

    /// To the main screen, where nothing else goes on.
    void goHome()
    {
        note("go home");
        // The server must answer and be open before the loop below, or no login could succeed.
        // exchange() also clears the countdown, so that move() does not open the server a second
        // time.
        holdServer(false);
        if (std::exchange(away_, 0) > 0)
            client.game.open();
        if (shows("LoginPanel")) // where a closed server may be chosen
            UniteSDK::current->Logout({});
        // Each round takes one step towards the main screen and looks again. A lost line is
        // handled first, as the other steps need the server, and loading is simply waited for. A
        // running battle also counts as home for isAtHome(), hence the extra check for it.
        bool isThere = comes([&] {
            bool isAway = App::my->socket->isReconnecting();
            if (isAtHome() && !BattleMgr::instance->isBattleing() && !isAway)
                return true;
            if (isAway)
                client.press("重连");
            else if (shows("SceneLoadPanel") || UISystem::instance->Waiting.count > 0)
                return false;
            else if (shows("LoginPanel"))
                signIn();
            else if (BattleMgr::instance->isBattleing())
                battle().EndBattle();
            else
                showMainAlone();
            frames(10);
            return false;
        });
        if (!isThere)
            throw std::runtime_error("no way home, " + story());
    }

    static void showMainAlone()
    {
        DialogPanel::instance->CloseAll();
        UISystem::instance->HideToMain();
        if (!UISystem::Get("MainPanel") || !UISystem::Get("MainPanel")->isVisible())
            UISystem::instance->ShowPanel("MainPanel");
    }

    void signIn()
    {
        // Does one step per call: name a new role, enter the game, or log in if there is no button
        // to enter. goHome() calls it again as long as the login screen shows.
        if (shows("CreateRolePanel")) {
            shown<CreateRolePanel>().roleName->setText(filled("阿雨{0}", below(10'000)));
            client.press("出发");
        } else if (!client.press("进入游戏")) {
            client.press("登录");
        }
    }

    void comeBack()
    {
        hangUp();
        goHome();
    }

    /// What its pages say, but for the clocks and the chat, which begins anew with each login.
    std::set<std::string> mainTexts()
    {
        // Gathers the texts of all pages as path and content. Being a set, it ignores order and
        // repeated lines, so rows in another order make no difference.
        std::set<std::string> all;
        for (size_t page = 0; page < shown<MainPanel>().subPanels.size(); ++page) {
            shown<MainPanel>().toggle->Select(int32_t(page));
            frames(15);
            // Choosing a page may open something of its own, which would hide the page or add its
            // texts.
            goHome();
            for (auto list : shown<MainPanel>().object().allInChildren<ItemTileView>())
                list->ScrollToTop(); // only rows in view have texts
            frames(2);
            // The colon marks a clock such as 12:30, but it also drops a label such as "Level: 5".
            for (auto text : shown<MainPanel>().object().allInChildren<Text>())
                if (text->text().find(':') == std::string::npos &&
                    !text->object().inParents<MainChatArea>())
                    all.insert(pathOf(text->object()) + " " + text->text());
        }
        return all;
    }

    static std::string differences(const std::set<std::string>& before,
                                   const std::set<std::string>& after)
    {
        // If "a 1" has become "a 2", the result is a line "- a 1" and a line "+ a 2". Equal sets
        // give an empty text, which the test expects.
        std::string all;
        for (auto& text : before)
            all += after.contains(text) ? "" : "\n- " + text;
        for (auto& text : after)
            all += before.contains(text) ? "" : "\n+ " + text;
        return all;
    }

    // What the player sees

    static bool reaches(SceneObject& object, Vector2 point, EventKind kind)
    {
        // Asks the event system what lies at the point and follows the first hit to its handler. A
        // hit on a label inside a button counts for the button, while anything in front of it
        // makes the answer false.
        PointerEvent pointer;
        pointer.position = point;
        auto hits = EventSystem::current()->hitTest(pointer);
        return !hits.empty() && handlerOf(&*hits[0].object, kind) == &object;
    }

    /// At its middle, or near a corner if something stands in front of it.
    std::optional<Vector2> freePointOf(SceneObject& object, EventKind kind)
    {
        // For an object with its middle at (400, 700), the second try is at (40, 100).
        for (Vector2 offset : {Vector2(), Vector2(-360, -600)})
            if (Vector2 point = pointOf(object) + offset; reaches(object, point, kind))
                return point;
        return {};
    }

    static std::vector<SceneObject*> handlers(EventKind kind)
    {
        std::vector<SceneObject*> all;
        for (auto root : Scene::current().roots())
            root->each([&](SceneObject& object) {
                if (object.activeInHierarchy() && object.rect() && handles(object, kind))
                    all.push_back(&object);
            });
        return all;
    }

    bool canTap()
    {
        // Searched from the back, since later objects tend to be drawn on top and are sooner found
        // free. The order affects the time, not the answer.
        auto all = handlers(EventKind::PointerClick);
        return std::any_of(all.rbegin(), all.rend(), [&](auto object) {
            return freePointOf(*object, EventKind::PointerClick).has_value();
        });
    }

    /// Of the topmost screen: whatever closes it can be tapped.
    bool hasWayOut()
    {
        UIPanelBase* top = nullptr;
        bool isCovered = DialogPanel::instance->show_total > 0; // or by what loads
        UISystem::instance->ForEach([&](UIPanelBase& panel) {
            if (!panel.isVisible() || panel.panelType == "GMShowPanel" ||
                panel.panelType == "DialogPanel") // always there
                return;
            isCovered |= panel.isFixedDepth();
            if (!top || panel.currentDepth() > top->currentDepth())
                top = &panel;
        });
        // These cases need no visible button: no screen at all, one that is covered, one that
        // closes by a tap beside it, and the main screen. A screen with neither buttons nor header
        // passes below as well.
        if (!top || isCovered || top->isClickSpaceClose() || top->panelType == "MainPanel")
            return true;
        std::vector<SceneObject*> doors;
        for (auto& button : {top->closeUbutton, top->backUbutton})
            if (button)
                doors.push_back(&button->object());
        if (top->isShowPanelHead)
            doors.push_back(UISystem::instance->PanelHeader->object().find("Bar/Back"));
        return doors.empty() || std::ranges::any_of(doors, [&](auto door) {
                   return freePointOf(*door, EventKind::PointerClick).has_value();
               });
    }

    /// Rather what has seldom been tried.
    std::optional<Target> choose(EventKind kind)
    {
        std::vector<std::pair<int64_t, SceneObject*>> ranked;
        for (auto object : handlers(kind)) {
            // The rank is the square of one plus the earlier tries, times a number from 1 to 1000;
            // the lowest wins. A new object ranks from 1 to 1000, one tried nine times from 100 to
            // 100,000. So new ones mostly come first, but none is shut out.
            int64_t tries = 1 + tries_[pathOf(*object)];
            ranked.emplace_back(tries * tries * (1 + below(1000)), object);
        }
        std::ranges::stable_sort(ranked, {}, [](auto& one) { return one.first; });
        for (auto& [rank, object] : ranked)
            if (auto point = freePointOf(*object, kind)) {
                ++tries_[pathOf(*object)];
                auto pressed = handlerOf(object, EventKind::PointerDown);
                // A click needs press and release on the same handler. If another object takes the
                // press, this one never gets its click, though it looks free. The failure does not
                // stop the choice; obstacle() reports it after the move.
                if (kind == EventKind::PointerClick && pressed && pressed != object)
                    ADD_FAILURE() << pathOf(*object) << " loses its taps to " << pressed->name();
                return Target{pathOf(*object), *point};
            }
        return {};
    }

    /// At the tabs of the main screen, or in a battle that runs.
    bool isAtHome()
    {
        if (BattleMgr::instance->isBattleing())
            return BattleMgr::instance->isBeginBattle() && !FightTime::isPause &&
                   shows("BattlePanel");
        auto tabs = shows("MainPanel") ? shown<MainPanel>().toggle : nullptr;
        if (!tabs || tabs->list.empty() || !tabs->list[0])
            return false;
        // The tab must be the first thing hit at its middle. A dialog or another panel over it
        // means that the player is not at home, even if MainPanel is visible.
        auto& tab = tabs->list[0]->object();
        PointerEvent pointer;
        pointer.position = pointOf(tab);
        auto hits = EventSystem::current()->hitTest(pointer);
        return !hits.empty() && hits[0].object->isBelow(tab);
    }

    /// One that has outlived its asker, or the session.
    bool hasStrayQuestion() const
    {
        int questions = 0;
        for (auto dialog : DialogPanel::instance->object().allInChildren<DialogBase>()) {
            if (dialog->isForgotten())
                return true;
            ++questions;
        }
        // On the login screen one question is allowed, the one about leaving the game; others
        // belong to the session that has ended.
        return shows("LoginPanel") && questions > (reads("是否退出游戏?") ? 1 : 0);
    }

    bool isHeaderOnTop() const
    {
        // The panels share one header, which must belong to the topmost visible panel that wants
        // it. If none wants it, nothing can be wrong.
        UIPanelBase* top = nullptr;
        UISystem::instance->ForEach([&](UIPanelBase& panel) {
            if (panel.isShowPanelHead && panel.isVisible() && !panel.temporaryHide() &&
                (!top || panel.currentDepth() > top->currentDepth()))
                top = &panel;
        });
        return !top || UISystem::instance->PanelHeader->panelType == top->panelType;
    }

    bool hasLeftovers() const
    {
        bool isQuiet = shows("MainPanel") && !BattleMgr::instance->isBattleing();
        // May be true for a moment while screens change; obstacle() therefore complains only if it
        // stays so.
        if (hasStrayQuestion() || !isHeaderOnTop() || (isQuiet && playing_ != "背景音乐"))
            return true;
        bool isOver = !BattleMgr::instance->isBattleing(), found = false;
        UISystem::instance->ForEach([&](UIPanelBase& panel) {
            bool isOfBattle = cast<PanelOverBattle>(&panel) || panel.panelType == "BattlePanel";
            // Panels of fixed depth and those of login and role creation may stand beside the
            // login screen; any other visible one is left from the game.
            bool isOfGame = !panel.isFixedDepth() && !panel.panelType.starts_with("Login") &&
                            panel.panelType != "CreateRolePanel";
            found |= panel.isVisible() && ((isOfBattle && isOver && shows("MainPanel")) ||
                                           (isOfGame && shows("LoginPanel")));
        });
        return found || (isOver && shows("MainPanel") && FightTime::isPause);
    }

    std::string panels() const
    {
        std::string names;
        UISystem::instance->ForEach([&](auto& panel) {
            if (panel.isVisible())
                names += " " + panel.panelType;
        });
        return names;
    }

    // Time. What other threads do takes none of it, so that a seed is the same game on any machine.

    void frames(int count)
    {
        for (; count > 0; --count) {
            pass(frame);
            awaitThreads([this] { return isAwaitingThreads(); });
        }
    }

    void awaitThreads(const std::function<bool()>& isBusy)
    {
        // Real time limits the wait, while the frames inside it advance the game by 0, so a slow
        // machine gives the same game.
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (isBusy()) {
            if (std::chrono::steady_clock::now() > end)
                throw std::runtime_error(
                    filled("a reply or an asset does not come; line: {0}, assets: {1}, {2}",
                           App::my->socket->state, Tovu::AssetManager::LoadingCount(), story()));
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            client.frames(1, 0);
        }
    }

    bool isAwaitingThreads() const
    {
        // While the server is held, its reply cannot come, and waiting for it would end in the
        // exception after 30 seconds. Assets are still awaited.
        return Tovu::AssetManager::LoadingCount() > 0 || (!*isHeld_ && isAsking());
    }

    /// Within half a minute.
    bool comes(const std::function<bool()>& isSo)
    {
        // Looks before it lets time pass, so a condition that already holds costs no frames;
        // otherwise it gives up after 300 rounds of 3 frames.
        for (int i = 0; i < 300; ++i, frames(3))
            if (isSo())
                return true;
        return false;
    }

    void holdServer(bool isHeld)
    {
        *isHeld_ = isHeld;
        isHeld_->notify_all();
    }

    // From 0 to end - 1; end must not be 0. The standard fixes the output of mt19937 but not that
    // of its distributions, so the plain remainder keeps a seed the same with any library.
    int below(size_t end) { return int(random_() % end); }

    void note(std::string move)
    {
        // endl flushes, so the last move is on the screen even if it crashes the program.
        if (std::getenv("TRAIL"))
            std::cout << move << " |" << panels() << std::endl;
        trail_.push_back(std::move(move));
    }

    std::mt19937 random_{GetParam()};
    std::unordered_map<std::string, int> tries_;
    std::vector<std::string> trail_;
    int movesAstray_ = 0;
    int lag_ = 0;               // moves until the server answers again
    int away_ = 0;              // moves until it lets somebody in
    bool isUninformed_ = false; // of what the server has done, until the next snapshot
    hotfix::Slot* music_ = hotfix::find("TQ.SoundMgr", "__Hotfix_PlayBackage");
    std::string playing_;
    Shared<std::atomic<bool>> isHeld_ = std::make_shared<std::atomic<bool>>();
};
