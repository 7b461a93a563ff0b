/*
 * Fights whole battles by moves drawn from a seed, and holds the state of the game against a set
 * of rules while they run. A battle is armed and begun, then moves follow one another; each lets
 * time pass through one loop that first checks the rules and then answers whatever panel is open.
 * Hooks in three game methods tell the checks what skills, buffs and hits did in between. At the
 * end the battle is closed, and the world must hold what it held before. The last moves are kept
 * to explain a failure.
 */
#include "battle/battle_test.h"
#include "seeds.h"

#include "battle/actors/object_mono.h"
#include "battle/actors/state_mgr.h"
#include "battle/adventure_battle.h"
#include "battle/chapter_battle.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/projectiles/line_fly.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_base.h"
#include "engine/files/files.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "modules/armor/armor_module.h"
#include "modules/equip/equip_data.h"
#include "modules/equip/equip_module.h"
#include "modules/pet/pet_module.h"
#include "net/messages/crusade.h"
#include "panels/battle/pause_panels.h"

#include <random>

// SEEDS=100-199 fights other battles than the usual ones; TRAIL=1 prints each move.

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// Somebody who fights as players do, with whatever buffs and skills there are, and is interrupted
/// at any moment.
class TirelessFighter : public BattleTest, public testing::WithParamInterface<uint32_t> {
protected:
    TirelessFighter()
    {
        // The game's own chance and the fighter's draws both start from the seed, so a seed names
        // one battle. It also picks the frame rate: 100 % 6 is 4, which gives 10 frames a second.
        chance::seed(GetParam());
        static constexpr int rates[] = {30, 60, 20, 30, 10, 45};
        frame = 1.0 / rates[GetParam() % std::size(rates)];
    }
    ~TirelessFighter() override
    {
        // The handlers hold this fixture by its address, so they have to be taken out before it is
        // gone, or the next fight would call into a dead one.
        acting_->clear();
        ending_->clear();
        striking_->clear();
    }

    /// Once the client runs: a hot fix takes these places at its start.
    void watch()
    {
        // Each handler only takes a note and then calls the original, so the game plays as it
        // would without them.
        acting_->fill([this](std::span<Any> args) {
            if (auto skill = args[0].as<SkillBase>(); skill && skill->config)
                acted_.insert(skill->config->id);
            return acting_->callOriginal(args);
        });
        ending_->fill([this](std::span<Any> args) {
            if (auto buff = args[0].as<Buff>(); buff && buff->buffid() == AttHelp::TempWidiBuff)
                protectedSince_ = FightTime::time; // the next hit may come within the same frame
            return ending_->callOriginal(args);
        });
        striking_->fill([this](std::span<Any> args) {
            // Looked at before the original runs, while the projectile is still where it struck.
            checkStrike(*args[1].as<Battle::Fly>(), *args[2].as<IObject>());
            return striking_->callOriginal(args);
        });
    }

    /// With any weapon, pets of any level, and up to six buffs at once.
    void begin()
    {
        arm();
        // The frame rate also depends on the seed, by the remainder of 6, so the two are tied:
        // chapters, with seeds that 3 divides, are fought at 30 frames a second.
        switch (GetParam() % 3) {
        case 0:
            chapter(1 + below(3));
            break;
        case 1:
            fight(FightType::ADVENTURE, 1 + below(12));
            break;
        default:
            fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1 + below(3), 5000, 1});
        }
        // Before the buffs, so that the clocks of the checks belong to the new room and
        // savedBuffers_ holds what the battle set out with.
        prepare();
        for (int count = below(7); count > 0; --count)
            takeBuff();
    }

    /// Something happens, and the battle goes on for a while.
    void move()
    {
        using Me = TirelessFighter;
        // Each number is a weight. They add up to 105, so steering makes up 60 of 105 draws. A
        // move that doesn't fit the moment returns at once, and the battle just goes on.
        static constexpr std::pair<int, void (Me::*)()> moves[] = {
            {60, &Me::steer},  {8, &Me::takeBuff}, {12, &Me::castSkill}, {4, &Me::beTouched},
            {8, &Me::pause},   {1, &Me::die},      {2, &Me::resume},     {1, &Me::loseLine},
            {1, &Me::restart}, {1, &Me::quit},     {4, &Me::linger},     {3, &Me::sweep}};
        int total = 0;
        for (auto& [weight, action] : moves)
            total += weight;
        int lot = below(total);
        // Takes the weights off the lot until it falls below zero. A lot of 65 leaves 5 after
        // steering, and 5 - 8 is negative, so a buff is taken.
        for (auto& [weight, action] : moves)
            if ((lot -= weight) < 0) {
                (this->*action)();
                break;
            }
        fightFor(0.1 + 0.1 * below(20)); // standing
    }

    void finish()
    {
        // A battle may have ended by a move or by a lost fight; only one that still runs is ended
        // here.
        if (BattleMgr::instance->isBattleing())
            battle().ShowEndPanel();
        playUntil(
            "the main screen",
            [&] {
                for (auto panel :
                     {"BattleResultPanel", "AdventureResultPanel", "CrusadeResultPanel"})
                    if (shows(panel))
                        shown(panel).Hide(true);
                return !BattleMgr::instance->isBattleing() && shows("MainPanel");
            },
            120);
        // The file of a battle in progress has to go with it, or the next start would offer to
        // resume one that is over.
        EXPECT_FALSE(files::isFile(ChapterBattleData().temp_file()));
        std::map<int64_t, int> reports;
        // Counts the reports of each fight's end among what the client has sent. A second one for
        // the same fight would mean that it was closed twice.
        for (auto& request : client.game.requests())
            if (request.module == 13 && request.command == 3)
                ++reports[StandIn::Params{request.body}["result"].to<FightEndVo>().fightId];
        for (auto& [fight, count] : reports)
            EXPECT_EQ(count, 1) << fight;
        playFor(1.6); // short effects end by themselves
    }

    std::string story() const
    {
        std::string text;
        // The last 15 moves: of 40 it begins at 25. Taking the smaller of the two sizes keeps the
        // unsigned subtraction from wrapping when there are fewer.
        for (size_t i = trail_.size() - std::min<size_t>(trail_.size(), 15); i < trail_.size(); ++i)
            text += "\n  " + trail_[i];
        return text;
    }

private:
    static bool isFighting()
    {
        // What most moves ask first. The order matters, as the hero can be asked only once there
        // is a player.
        return BattleMgr::instance->isBeginBattle() && LocalPlayer::instance &&
               !FightTime::isPause && !hero().isDeath();
    }

    void arm()
    {
        std::vector<int32_t> weapons;
        for (auto& [id, row] : Config::EquipConfigLO::GetAll())
            if (row->part == PartType::ARMS)
                weapons.push_back(id);
        EquipVo weapon{.baseId = weapons[below(weapons.size())]};
        EquipModule::instance->WearedEquips.at(size_t(PartType::ARMS)) =
            std::make_shared<EquipData>(std::make_shared<EquipVo>(weapon));
        for (auto& pet : PetModule::instance->petLoginInfoVo.petVos) {
            pet->level = 1 + below(10);
            pet->qualityId = 1 + below(6);
            pet->position = PetPosition::PACK;
        }
        // All pets were put in the pack before, so at most two are worn. If both draws hit the
        // same pet, it ends up on the right and the left stays empty.
        for (auto place : {PetPosition::LEFT, PetPosition::RIGHT})
            PetModule::instance->petLoginInfoVo.petVos[below(7)]->position = place;
        ArmorModule::instance->LoginInfo->wearArmor = below(3);
        note(filled("weapon {0}", weapon.baseId));
    }

    // The moves

    void steer()
    {
        if (!shows("BattlePanel"))
            return;
        Vector2 way = wayOn();
        note(filled("steer to {0} {1}", way.x, way.y));
        push(way);
        // From 0.1 to 1 second with the stick held; it is let go afterwards, so that the hero
        // stands during the time that each move adds.
        fightFor(0.1 * (1 + below(10)));
        letGo();
    }
    /// To what a cleared room has left; else anywhere.
    Vector2 wayOn()
    {
        // Three times out of four it goes for the portal, so rooms do get finished but are also
        // strolled through. It heads for the sixth point of the route; with a shorter one it goes
        // anywhere.
        if (isFighting() && logic().isLogicComplete && below(4)) {
            auto& route = TerrainLoad::FindPath(hero().position(), portal(), 0);
            if (route.size() > 5)
                return normalized(route[5] - hero().position());
        }
        float angle = float(below(360)) * degrees;
        return {std::cos(angle), std::sin(angle)};
    }

    void takeBuff()
    {
        if (!isFighting())
            return;
        std::vector<const Config::BuffEffectConfigLO*> offered;
        for (auto& [id, buff] : Config::BuffEffectConfigLO::GetAll()) {
            // A limit of 0 means no limit for a buff that can be drawn by weight. One with neither
            // weight nor limit is taken three times at most. So each buff stays within the number
            // that a hero could have.
            int32_t most = buff->limitCount > 0 || buff->baseWeights > 0 ? buff->limitCount : 3;
            if (id != AttHelp::TempWidiBuff && (most == 0 || hero().buffMgr->BuffCount(id) < most))
                offered.push_back(buff);
        }
        auto buff = offered[below(offered.size())];
        note(filled("buff {0}", buff->id));
        hero().AddBuff(buff, true, false);
    }

    void castSkill()
    {
        if (!isFighting() || !hero().targetObj() || hero().targetObj()->isDeath())
            return;
        auto& all = Config::SkillEffectConfigLO::GetAll();
        auto& [skill, row] = *std::next(all.begin(), below(all.size()));
        note(filled("skill {0}", skill));
        // Forgets earlier casts of this skill, so that only what comes from now on counts as its
        // effect.
        acted_.erase(skill);
        // Only Global skills are held to it: check() expects one of their events within a second
        // of battle time.
        if (hero().FireSkill(skill) && row->type == Config::SkillCategory::Global)
            cast_ = {skill, FightTime::time + 1};
    }

    /// In a cleared room, until whatever was fired there has come down.
    void linger()
    {
        if (!isFighting() || !logic().isLogicComplete)
            return;
        note("linger");
        // Up to 12 seconds, which is longer than the 10 that checkAir() allows. So whatever never
        // comes down is reported there before this gives up.
        for (int i = 0; i < 24 && isFighting() && !isAirClear(); ++i)
            fightFor(0.5);
    }
    static bool isAirClear()
    {
        // An entry may have no projectile, or none yet; those don't count as something in the air.
        return std::ranges::none_of(BattleMgr::instance->flyMgr->flys,
                                    [](auto& one) { return bool(one.fly); });
    }

    void sweep()
    {
        if (!isFighting())
            return;
        note("sweep");
        logic().KillAllMonster();
    }

    void beTouched()
    {
        Ptr<IBuff> shield;
        // While any protection is on, a touch costs nothing, and the check below would fail for a
        // good reason.
        if (!isFighting() || logic().allMonsterDeath ||
            hero().buffMgr->CheckBuffAvailable(Config::BuffType::WiDi, shield))
            return;
        // One touch by the first monster that lives and has an attack. A second would meet the
        // protection that the first brings.
        for (auto& monster : monsters())
            if (!monster->isDeath() && monster->attSet->ATTACK > 0) {
                note("be touched");
                double before = hero().attSet->CURRENT_HP;
                AttHelp::OnColliderDamage(monster.get());
                EXPECT_LT(hero().attSet->CURRENT_HP, before);
                return;
            }
    }

    void pause()
    {
        if (!isFighting())
            return;
        note("pause");
        struct Held {
            Ref<IObject> actor;
            double hp;
            Vector2 place;
        };
        // Everything that could move or be hurt is written down first. The actors are held weakly,
        // so one that vanished during the pause shows as gone.
        std::vector<Held> held;
        std::map<int32_t, Vector2> places; // of projectiles
        logic().ForEach([&](IObject* actor) {
            held.push_back({actor, actor->attSet->CURRENT_HP, actor->position()});
            return true;
        });
        for (auto& [id, fly] : BattleMgr::instance->flyMgr->flys)
            if (fly)
                places[id] = fly->position();
        Ref paused = &battle();
        FightTime::SetPause("test", true);
        // Plays without fightFor(), so neither the rules nor the answers run meanwhile; between
        // 0.1 and 1.2 seconds.
        playFor(0.1 + 0.1 * below(12));
        if (!paused) // the server has answered to its end
            return;
        for (auto& [actor, hp, place] : held)
            EXPECT_TRUE(actor && actor->attSet->CURRENT_HP == hp && actor->position() == place)
                << hp << " " << (actor ? actor->toString() : "is gone");
        // Each projectile found again is taken out of the list and must not have moved. Whatever
        // is left in the list afterwards has disappeared during the pause.
        for (auto& [id, fly] : BattleMgr::instance->flyMgr->flys)
            if (auto was = places.extract(id)) { // others may have finished loading
                EXPECT_EQ(fly->position(), was.mapped());
            }
        EXPECT_TRUE(places.empty()) << "some are gone";
        FightTime::SetPause("test", false);
    }

    void die()
    {
        if (!isFighting())
            return;
        note("die");
        killHero();
    }

    /// As after a crash.
    void resume()
    {
        // Only a battle of this kind that has already written its file can be taken up again.
        auto running = cast<ChapterBattle>(BattleMgr::instance->current.get());
        if (!running || !BattleMgr::instance->isBeginBattle() ||
            !files::isFile(running->data->temp_file()))
            return;
        note("resume");
        // Keeps the data alive beyond the battle, to compare it with what is read back.
        auto left = running->data;
        BattleMgr::instance->Release();
        auto saved = BattleDataBase::ReaderCache();
        ASSERT_TRUE(saved);
        double hp = saved->currentHp;
        // The file dates from the moment the hero set out for this room, so it has the buffs of
        // that time and not those taken since.
        EXPECT_EQ(saved->buffers, savedBuffers_);
        EXPECT_EQ(saved->monsterRewards.size(), left->monsterRewards.size());
        BattleMgr::instance->Begin(saved);
        awaitRoom();
        if (hp > 0) {
            // Buffs are put on anew, and if HP_MAX comes out lower than the saved health, the
            // lower one holds.
            EXPECT_EQ(hero().attSet->CURRENT_HP, std::min(hp, hero().attSet->HP_MAX));
        }
        // Each buff must be there as often as it was saved: neither lost nor put on twice.
        for (int32_t buff : saved->buffers)
            EXPECT_EQ(hero().buffMgr->BuffCount(buff), std::ranges::count(saved->buffers, buff));
        prepare();
    }

    void loseLine()
    {
        if (!isFighting())
            return;
        allowError("SendRequest is dis!"); // by what is sent before the loss is noticed
        note("lose the line");
        Ref interrupted = &battle();
        client.game.hangUp();
        // Looks for the one reason by its name, as FightTime::isPause would be true for any other
        // as well. A battle that is already gone counts as noticed too.
        auto isNoticed = [&] { // an offer or a death may have paused the battle before
            return !interrupted || std::ranges::count(FightTime::pauses, "pause_offline") > 0;
        };
        ASSERT_TRUE(client.until([&] { return pass(frame), isNoticed(); }));
        // The old battle has to go, and then either another one stands in its place or the main
        // screen is shown. Until then there is no room to check.
        ASSERT_TRUE(client.until([&] {
            playFor(frame);
            return !interrupted && (BattleMgr::instance->isBattleing() || shows("MainPanel"));
        }));
        if (BattleMgr::instance->isBattleing())
            awaitRoom();
        prepare();
    }

    void restart()
    {
        auto adventure = cast<AdventureBattle>(BattleMgr::instance->current.get());
        if (!adventure || !isFighting() || !adventure->isEmptyRoom)
            return;
        note("restart");
        // The old room is released before the chapter begins again. No prepare() is needed,
        // because check() notices that the logic is another one and starts its clocks anew.
        adventure->logic->Release();
        adventure->BeginChapter(1);
        awaitRoom();
    }

    void quit()
    {
        if (!isFighting()) // what covers the screen has to be answered first
            return;
        note("quit");
        battle().ShowEndPanel();
    }

public:
    void prepare()
    {
        // With both forgotten, the next check treats the room as new: it reads the buffs of the
        // battle again and sets all clocks to now.
        room_ = nullptr;
        map_ = nullptr;
        if (!LocalPlayer::instance)
            return;
        check();
    }

private:
    // What must always hold

    void fightFor(double seconds)
    {
        play(
            [&] {
                // The rules are checked before anything is answered, so they also see the battle
                // while a panel covers it. A failure stops the play, so the story ends with the
                // move that led to it.
                check();
                answer();
                return !BattleMgr::instance->isBattleing() || testing::Test::HasFailure();
            },
            seconds);
    }

    /// After some seconds, for who chooses reads first.
    void answer()
    {
        static constexpr const char* offers[] = {
            "SelectBuffPanel",         "AngelBuffPanel",
            "DemonBuffPanel",          "RevivalPanel",
            "BattleResultPanel",       "AdventureRandomSkillPanel",
            "CrusadeRandomSkillPanel", "AdventureResultPanel",
            "CrusadeResultPanel"};
        auto isShown = [&](auto panel) { return shows(panel); };
        // As long as nothing is offered, a new patience of 0.5 to 4 seconds is drawn. Once a panel
        // is up it runs down by frames and not by battle time, which may be paused by that very
        // panel.
        if (std::ranges::none_of(offers, isShown))
            patience_ = 0.5 + 0.5 * below(8);
        else if ((patience_ -= frame) > 0)
            return;
        accept();
        for (auto panel : {"AdventureRandomSkillPanel", "CrusadeRandomSkillPanel"})
            if (shows(panel) && BattleMgr::instance->isBeginBattle())
                client.press("开始挑战");
        if (shows("RevivalPanel"))
            client.press("立即复活");
        for (auto panel : {"BattleResultPanel", "AdventureResultPanel", "CrusadeResultPanel"})
            if (shows(panel))
                shown(panel).Hide(true);
    }

    void check()
    {
        // The file is written before the old room fades out.
        if (auto map = BattleMgr::instance->chapterMap(); map && map != map_) {
            map_ = map;
            savedBuffers_ = battle().battleData->buffers;
        }
        if (!BattleMgr::instance->isBeginBattle() || !LocalPlayer::instance)
            return;
        // A new room starts all clocks at now and forgets the old actors and the pending cast, or
        // time spent in the last room would count against this one.
        if (room_ != &logic()) {
            room_ = &logic();
            clearedSince_ = protectedSince_ = idleSince_ = calmSince_ = FightTime::time;
            cast_ = {};
            metSince_.clear();
            freeSince_.clear();
            note("a new room");
        }
        // Holds both ways: no dead hero with health left, no living one without, and health that
        // stops at exactly 0.
        EXPECT_EQ(hero().isDeath(), hero().attSet->CURRENT_HP == 0);
        Ptr<IBuff> shield;
        // The clock is moved on while the short protection is off, so what is measured is how long
        // it has been on without a break.
        if (!hero().buffMgr->HasBuff(AttHelp::TempWidiBuff, shield) || !shield->available)
            protectedSince_ = FightTime::time;
        EXPECT_LT(FightTime::time - protectedSince_, 1) << "nobody can hurt the hero";
        if (cast_.first && FightTime::time > cast_.second) {
            EXPECT_TRUE(acted_.contains(cast_.first)) << "nothing came of skill " << cast_.first;
            cast_ = {};
        }
        // Runs only while the hero is alive in a cleared room and not yet on its way through the
        // portal.
        if (!logic().isLogicComplete || battle().isWaitTeleport || hero().isDeath())
            clearedSince_ = FightTime::time;
        EXPECT_LT(FightTime::time - clearedSince_, 120) << "the portal stays shut"; // it ambles
        checkAir();
        checkAim();
        checkBodies();
        checkPlaces();
        checkOffers();
    }

    /// Nothing flies on when nobody is left to fire.
    void checkAir()
    {
        // Starts counting when the room is cleared, no monster is left and something still flies;
        // any other state sets it back.
        if (isAirClear() || !logic().isLogicComplete || logic().GetMonsterCount() > 0)
            calmSince_ = FightTime::time;
        EXPECT_LT(FightTime::time - calmSince_, 10) << "something stays in the air";
    }

    /// Whoever stands and has somebody to aim at shoots.
    void checkAim()
    {
        // Standing in a wall or in water excuses the hero, as does having nobody to aim at.
        // Otherwise it may stay idle for 1.2 seconds at most.
        bool isIdle = hero().isIn(StateType::Idle) && logic().GetDis(hero().position()) &&
                      !TerrainLoad::Raycast(hero().position());
        if (!isIdle)
            idleSince_ = FightTime::time;
        EXPECT_LT(FightTime::time - idleSince_, 1.2) << "the hero does nothing";
    }

    /// Whoever can be aimed at can be hit, at the latest when a leap that was stopped is over.
    void checkBodies()
    {
        for (auto& monster : monsters()) {
            bool isExcused =
                monster->isDeath() || !monster->isCanSelect() || monster->isIn(StateType::Skill);
            bool isMet = isExcused;
            // Rays of length 3 run from the left and from the right to where the monster stands.
            // One of them has to meet a collider that belongs to this very monster.
            for (float side : {-3.0f, 3.0f}) {
                std::vector<RayHit> hits;
                castRay({monster->position() + Vector2(side, 0), {-side, 0}}, 3, hits);
                isMet |= std::ranges::any_of(hits, [&](auto& hit) {
                    auto link = hit.collider->object().template inParents<ObjectMono>();
                    return link && link->target == monster;
                });
            }
            auto& model = *monster->model;
            // A body rests a third of its height below its actor, so this is 0 on the ground: with
            // a height of 3 the body is at -0.999. For 0.6 seconds after a change of state it may
            // still be coming down.
            float up = model.renderRoot()->localPosition().y + model.height * 0.333f;
            EXPECT_TRUE(isExcused || std::abs(up) < 0.11f ||
                        monster->stateMgr->current->enterTime() < 0.6f)
                << monster->toString() << " floats";
            float& since = metSince_[monster->oid.unitId];
            // A monster seen for the first time has 0 here and begins with now; otherwise the
            // clock stands still as long as the monster can't be hit.
            since = isMet || since == 0 ? FightTime::time : since;
            EXPECT_LT(FightTime::time - since, 0.7) << monster->toString() << " can't be hit";
        }
    }

    /// Nobody stays in a wall or in the water but who can walk there, or chases such a hero.
    void checkPlaces()
    {
        bool isHeroThere = TerrainLoad::Raycast(hero().position()).has_value();
        logic().ForEach([&](IObject* actor) {
            // The sum is finite only if both coordinates are, so one test finds a broken number in
            // either.
            EXPECT_TRUE(std::isfinite(actor->position().x + actor->position().y) &&
                        std::isfinite(actor->attSet->CURRENT_HP))
                << actor->toString();
            // A skill may carry an actor over anything, and the hero's helpers go where they like.
            // A chaser is excused while the hero itself stands in such a place.
            bool isExcused = actor->isDeath() || actor->isIn(StateType::Skill) ||
                             (isHeroThere && actor->isIn(StateType::Chase)) ||
                             actor->attSet->WALK_WALL > 0 || actor->attSet->WALK_WATER > 0 ||
                             (actor != &hero() && !::cast<Monster>(actor));
            auto block = isExcused ? std::nullopt : TerrainLoad::Raycast(actor->position());
            // Only what belongs to the terrain counts as a wall; any other collider that is found
            // there leaves the ground free.
            bool isFree = !block || !block->hit->collider->object().inParents<Terrain2D>();
            float& since = freeSince_[actor->oid.unitId];
            since = isFree || since == 0 ? FightTime::time : since;
            EXPECT_LT(FightTime::time - since, 1) << actor->toString() << " stands in a wall";
            return true;
        });
    }

    /// A shot meets who is ahead of it or, when it begins, between it and its firer.
    static void checkStrike(const Battle::Fly& fly, const IObject& struck)
    {
        auto line = ::cast<Battle::LineFly>(fly.fly.get());
        auto body = struck.root->inChildren<Collider>(); // may be in a leap
        if (!line || !body)
            return;
        Vector2 at = fly.position(), place = body->bounds().center.xy();
        // Half the diagonal of its bounds: a body of 0.6 by 0.8 counts as 0.5 in each direction.
        float size = length(body->bounds().size.xy()) / 2;
        // Ahead of the shot, or so close that it still overlaps. Only who lies further behind
        // needs the explanation below.
        if (dot(place - at, line->currentDir) >= -size)
            return;
        Vector2 firer = fly.fire->currentPosition(), way = at - firer;
        // The point on the way from the firer to the shot that is nearest to the body, as a part
        // of that way. With the firer at (0, 0), the shot at (0, 2) and the body at (0.3, 1) it is
        // 0.5, and the distance is 0.3.
        float part = std::clamp(dot(place - firer, way) / dot(way, way), 0.0f, 1.0f);
        EXPECT_LT(distance(place, firer + way * part), size + 0.3f) << struck.toString();
        // Someone behind the shot may be struck only in its first frame, when it has just left the
        // firer.
        EXPECT_LE(line->totalTime, FightTime::deltaTime) << struck.toString();
    }

    /// Whatever counts down can be answered.
    void checkOffers()
    {
        auto offer = shows("RevivalPanel") ? &shown<UI::RevivalPanel>() : nullptr;
        // Asks only when the panel has finished opening and no reply is awaited, as either may
        // cover it for a moment.
        if (!offer || offer->state != UI::UIPanelBase::State::Show ||
            App::my->netMgr.IsAwaitingReply())
            return;
        EXPECT_TRUE(isReachable(offer->object())) << "the offer is covered";
    }

    // From 0 to end - 1; end must not be 0. The generator's numbers are fixed by the standard, and
    // a plain remainder keeps the draws the same for a seed wherever it runs.
    int below(size_t end) { return int(random_() % end); }

    void note(std::string move)
    {
        // Flushed with each move, so that the trail is complete even if the program dies in the
        // next one.
        if (std::getenv("TRAIL"))
            std::cout << FightTime::time << " " << move << std::endl;
        trail_.push_back(std::move(move));
    }

    std::mt19937 random_{GetParam()};
    std::vector<std::string> trail_;
    hotfix::Slot* acting_ = hotfix::find("TQ.SkillBase", "__Hotfix_FrameEvent");
    hotfix::Slot* ending_ = hotfix::find("TQ.Buff", "__Hotfix_Disable");
    hotfix::Slot* striking_ = hotfix::find("TQ.FlyMgr", "__Hotfix_OnHitFlyHit");
    std::set<int32_t> acted_;            // skills of which something came
    std::pair<int32_t, float> cast_;     // the last one, and when something must have
    std::map<int64_t, float> metSince_;  // when each monster could be hit last
    std::map<int64_t, float> freeSince_; // when each actor stood on free ground last
    Ref<SceneLogic> room_;
    Ptr<const Config::DungeonMapConfigLO> map_ = nullptr;
    std::vector<int32_t> savedBuffers_; // when the hero set out for it
    float clearedSince_ = 0, protectedSince_ = 0, idleSince_ = 0, calmSince_ = 0; // battle time
    double patience_ = 0; // until the next answer
};

} // namespace

TEST_P(TirelessFighter, FindsEveryRuleKept)
{
    allowError("Reflex not ParabolaFly"); // a monster's skill, of a hero whose shots bounce
    enter();
    watch();
    playFor(1); // the hero's page, which the main screen glides past, loads a portrait
    // Taken after the world has settled, as it must look exactly like this again after each
    // battle.
    auto before = inWorld();
    // The second battle starts from whatever the first one has left behind in the client.
    for (int battles = 0; battles < 2; ++battles) {
        begin();
        // At most 200 moves; a battle that is still running then is ended by finish().
        for (int i = 0; i < 200 && BattleMgr::instance->isBattleing(); ++i) {
            move();
            if (HasFailure())
                FAIL() << story();
        }
        finish();
        EXPECT_EQ(inWorld(), before) << story();
    }
}

// The seed becomes part of the test's name, so a failed fight can be run again by it.
INSTANTIATE_TEST_SUITE_P(Seed, TirelessFighter, seeds(), testing::PrintToStringParamName());
