/*
 * Runs small scene effects frame by frame and checks when they change, end, and start again. The
 * tests drive three different times: the step given to frames, the battle's own FightTime, and the
 * real time of Clock, so a test has to move the one that its component follows. Hiding and showing
 * an object is the usual way to make its effect begin anew.
 */
#include "battle/models/effect_parts.h"

#include "battle/fight_time.h"
#include "battle/models/sprite_anim.h"
#include "battle/models/test_models.h"
#include "battle/projectiles/fly.h"
#include "battle/scene/shadow_update.h"
#include "engine/draw/particle_system.h"
#include "engine/time/clock.h"

using namespace TQ;

TEST(ActiveAnim, ShowsOneAfterTheOtherFromTheFirstFrameOn)
{
    TestModels client;
    auto& effect = SceneObject::create("effect");
    auto& anim = effect.add<ActiveAnim>();
    for (auto name : {"a", "b", "c"})
        anim.gos.emplace_back(&SceneObject::create(name, &effect));
    anim.time = 0.25f;
    std::string seen;
    // With 0.125 a frame and 0.25 for each child, a is due for one more frame after the first:
    // frame 2 reaches 0.25 and shows b, frame 4 shows c, frame 6 is back at a.
    for (int i = 0; i < 7; ++i) {
        client.frames(1, 0.125);
        for (auto child : effect.children())
            seen += child->activeSelf() ? child->name() : "";
    }
    EXPECT_EQ(seen, "abbccaa");
    effect.setActive(false);
    client.frames(1, 0.2);
    anim.gos[1]->setActive(true);
    effect.setActive(true);
    client.frames(1, 0.2);
    EXPECT_FALSE(anim.gos[1]->activeSelf()) << "it begins anew";
}

TEST(AnimSpriteRenderer, RepeatsItsPicturesWhileTheBattleRuns)
{
    TestModels client;
    Sprite first, second;
    auto& object = SceneObject::create("fire");
    auto& anim = object.add<AnimSpriteRenderer>();
    anim.sr = &object.add<SpriteRenderer>();
    anim.sprites = {&first, &second};
    anim.rate = 0.33f;
    std::string seen;
    // Rounds 3 and 4 are paused and keep b even though deltaTime is still 0.2. What is left over
    // from a step carries on: the running total of 0.8 is past 2 x 0.33 and gives a, 1.0 is past 3
    // x 0.33 and gives b.
    for (int i = 0; i < 11; ++i) {
        FightTime::isPause = i == 3 || i == 4;
        FightTime::deltaTime = 0.2f;
        client.frames(1);
        seen += anim.sr->sprite() == &first ? 'a' : 'b';
    }
    // Showing the object again brings back the first picture at once, with no frame between and
    // even during a pause.
    FightTime::isPause = true;
    for (bool isShown : {false, true})
        object.setActive(isShown);
    seen += anim.sr->sprite() == &first ? 'a' : 'b';
    // Pause and step are shared by the whole program and would otherwise reach the next test.
    FightTime::Reset();
    EXPECT_EQ(seen, "abbbbabbaaba");
}

TEST(DestroyOrDisableDelay, EndsAnEffectSomeTimeAfterEachShowing)
{
    TestModels client;
    auto pass = [&](double seconds) {
        Clock::setRealTime(Clock::realTime() + seconds);
        client.frames(2); // the first one tells the time
    };
    pass(0);
    Ref effect(&SceneObject::create("blast"));
    auto& delay = effect->add<DestroyOrDisableDelay>();
    delay.time = 0.5f;
    // The second showing counts from zero: it outlives its first 0.4 seconds and is over at 0.6.
    // Only then does isDestroy empty the Ref, and delay is not touched after that.
    for (bool isLast : {false, true}) {
        effect->setActive(true);
        delay.isDestroy = isLast;
        pass(0.4);
        EXPECT_TRUE(effect && effect->activeSelf());
        pass(0.2);
        EXPECT_EQ(!effect, isLast);
        EXPECT_FALSE(effect && effect->activeSelf());
    }
}

TEST(DestroyOrDisableDelay, AnAddedLimitIsForOneShowing)
{
    TestModels client;
    auto& effect = SceneObject::create("spark");
    DestroyOrDisableDelay::Limit(effect, 0.5f);
    EXPECT_TRUE(effect.get<DestroyOrDisableDelay>());
    effect.setActive(false);
    EXPECT_FALSE(effect.get<DestroyOrDisableDelay>());
}

TEST(Fly, SparksThatAreOverStaySoAfterAPause)
{
    TestModels client;
    auto& effect = SceneObject::create("spark");
    std::vector<ParticleSystem*> sparks;
    for (float lifetime : {0.1f, 9.0f}) {
        sparks.push_back(&effect.add<ParticleSystem>());
        sparks.back()->loops = false;
        sparks.back()->duration = sparks.back()->lifetime.x = sparks.back()->lifetime.y = lifetime;
    }
    // After one second the 0.1 spark is over and the 9 second one is not, so resuming must not
    // simply play them all.
    client.frames(10, 0.1);
    for (bool isPaused : {true, false})
        Battle::Fly::SetPause(effect, isPaused);
    EXPECT_FALSE(sparks[0]->isPlaying());
    EXPECT_TRUE(sparks[1]->isPlaying());
}

TEST(ShadowMono, CastsAShadowWhileItIsEnabled)
{
    TestModels client;
    auto model = client.load(client.body());
    auto& body = *model->renderRoot();
    auto material = body.inChildren<SkinnedMeshRenderer>()->material();
    auto& mono = body.add<ShadowMono>();
    mono.setEnabled(false);
    mono.shadow = &SceneObject::create("ground");
    for (bool isEnabled : {true, false, true}) {
        mono.setEnabled(isEnabled);
        client.frames(1);
        EXPECT_EQ(material->shader()->name(), isEnabled ? "CharacterShadow" : "Character");
    }
}
