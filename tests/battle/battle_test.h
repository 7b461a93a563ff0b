#pragma once
#include "app/app.h"
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_set.h"
#include "client/screen_test.h"
#include "engine/draw/renderer.h"
#include "engine/physics/collider.h"
#include "engine/platform/input.h"
#include "engine/scene/scene.h"
#include "panels/battle/choice_panels.h"
#include "ui/input/joystick.h"

/// A player in a battle of the whole client. Time goes by only while the test plays.
///
///     enter();
///     chapter(1);
///     clearRoom();
///     playUntil("SelectBuffPanel");
class BattleTest : public ScreenTest {
public:
    using ScreenTest::ScreenTest;
    using FightType = TQ::NetProto::FightType;

    // Each returns when the first room has begun.
    void fight(FightType type, Any moduleInfo)
    {
        auto before = Ref(TQ::BattleMgr::instance->current.get());
        world.startFight(type, std::move(moduleInfo));
        client.until([&] { return TQ::BattleMgr::instance->current.get() != before.get(); });
        awaitRoom();
    }
    void chapter(int32_t id = 1) { fight(FightType::DUNGEON, id); }
    /// One of content/Data/room, of which the server knows nothing.
    void room(const std::string& name)
    {
        TQ::BattleMgr::instance->BeginLogic(name);
        awaitRoom();
    }

    /// Frame by frame; false if it is not so within that many seconds. Waiting for the server and
    /// for assets does not count.
    bool play(const std::function<bool()>& isSo, double limit = 60)
    {
        for (; limit > frame / 2; limit -= frame) {
            if (isSo())
                return true;
            pass(frame);
            awaitOthers();
        }
        return isSo();
    }
    /// The same, and ends the test if it does not happen.
    void playUntil(std::string_view what, const std::function<bool()>& isSo, double limit = 60)
    {
        if (!play(isSo, limit))
            throw std::runtime_error(filled("waited in vain for {0}", what));
    }
    void playUntil(std::string_view panel)
    {
        playUntil(panel, [&] { return shows(panel); });
        settle();
    }
    void playFor(double seconds)
    {
        play([] { return false; }, seconds);
    }
    void awaitRoom()
    {
        playUntil("the room", [] { return TQ::BattleMgr::instance->isBeginBattle(); });
    }

    /// Kills whoever comes, until the room has ended.
    void clearRoom()
    {
        playUntil("the end of the room", [&] {
            logic().KillAllMonster();
            return logic().isLogicComplete || logic().config.batchs.empty();
        });
    }
    /// Where treasures open, but the portal does not take the hero yet.
    void approachPortal() { hero().setPosition(portal() - Vector2(0, 2)); }
    /// Through the open portal, into the next room or to the end of the battle.
    void leaveRoom()
    {
        auto& battle = this->battle();
        playUntil("the portal", [&] { return battle.isWaitTeleport; });
        Ref left = &logic();
        hero().setPosition(portal() - Vector2(0, 1));
        playUntil("the way out", [&] { return !battle.isWaitTeleport; });
        if (play([&] { return !left; }, 2))
            awaitRoom();
    }
    /// The base value, as if equipment gave it; with full HP.
    void giveHero(std::string_view attribute, double value)
    {
        hero().attSet->InitAtt(attribute, value, true);
        hero().attSet->SetItem("CURRENT_HP", hero().attSet->HP_MAX);
    }
    /// A finger pushes the stick that way, until it lets go.
    void push(Vector2 way)
    {
        if (!std::exchange(isPushing_, true))
            touch(input::Touch::Began, {});
        touch(input::Touch::Moved, way);
    }
    void letGo()
    {
        if (std::exchange(isPushing_, false))
            touch(input::Touch::Ended, {});
    }
    void killHero() { hero().attSet->setCurrentHp(0); }
    /// Takes whatever is offered.
    void accept()
    {
        if (shows("DemonBuffPanel")) { // its icons only tell what it offers
            client.press("接受");
            return;
        }
        for (auto icon : Scene::current().findAll<TQ::UI::BuffEffectIcon>())
            if (icon->canClick && icon->object().inParents<TQ::UI::BuffOfferPanel>())
                return icon->OnClickBtn();
    }

    static TQ::BattleBase& battle() { return *Ref(TQ::BattleMgr::instance->current.get()); }
    static TQ::SceneLogic& logic() { return *Ref(TQ::BattleMgr::instance->logic()); }
    static TQ::LocalPlayer& hero() { return *TQ::LocalPlayer::instance; }
    static Vector2 portal() { return TQ::TerrainLoad::currentTerran->portal->position().xy(); }
    static std::vector<Ref<TQ::Monster>> monsters()
    {
        std::vector<Ref<TQ::Monster>> all;
        logic().ForEach([&](auto actor) {
            if (auto monster = cast<TQ::Monster>(actor))
                all.emplace_back(monster);
            return true;
        });
        return all;
    }
    /// The roots of all that can be seen or hit in the world.
    static std::multiset<std::string> inWorld()
    {
        std::multiset<std::string> names;
        for (auto root : Scene::current().roots())
            if (root->activeSelf() &&
                (root->inChildren<Renderer>() || root->inChildren<Collider>()))
                names.insert(root->name());
        return names;
    }

private:
    void touch(input::Touch::Phase phase, Vector2 push)
    {
        for (auto stick : Scene::current().findAll<TQ::UI::Joystick>())
            input::setTouch(0, phase, pointOf(stick->object()) + push * 60);
        pass(frame);
    }

    bool isPushing_ = false;
};
