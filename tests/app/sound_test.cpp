/*
 * Plays sounds through the manager and reads the outcome from the audio sources on the scene's
 * listener. The fixture packs silent clips of different lengths into a bundle, catches the click
 * handler, and runs the timers and then the manager in each engine update. Clips load over some
 * frames, so tests wait with until() for the expected text from playing(). Volumes and switches
 * come from the static GameQuality::current, which is reset before and after each test.
 */
#include "app/game_quality.h"
#include "app/needs.h"
#include "app/sound_mgr.h"
#include "engine/files/binary.h"
#include "engine/scene/scene.h"
#include "engine/ui/control.h"
#include "game/test_content.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace {

/// Silence in the form of a file.
Bytes wav(float seconds)
{
    // Two bytes for each of 8000 samples a second: 0.2 seconds give 1600 samples and 3200 bytes.
    const auto size = uint32_t(seconds * 8000) * 2;
    BinaryWriter file;
    file.writeText("RIFF");
    // The RIFF size leaves out its own first 8 bytes, so the header of 44 counts as 36.
    file.write(uint32_t(36 + size));
    file.writeText("WAVEfmt ");
    file.write(uint32_t(16));
    file.write(uint16_t(1));
    file.write(uint16_t(1));
    file.write(uint32_t(8000));
    file.write(uint32_t(16000));
    file.write(uint16_t(2));
    file.write(uint16_t(16));
    file.writeText("data");
    file.write(size);
    file.bytes.resize(file.bytes.size() + size);
    return file.bytes;
}

struct Sounds : testing::Test, TestContent {
    Sounds()
    {
        addBundle("sounds", {{"Assets/Tovu/点击.wav", wav(0.2f)},
                             {"Assets/Tovu/掉落.wav", wav(0.2f)},
                             {"Assets/Tovu/脚步.wav", wav(0.2f)},
                             {"Assets/Tovu/背景音乐.wav", wav(5)},
                             {"Assets/Tovu/战斗音乐.wav", wav(6)}});
        open();
        GameQuality::current = {};
        // A shared_ptr made from nullptr with a deleter still runs it when the last owner lets go,
        // so click empties as soon as the manager drops its registration.
        needs::interceptClicks = [this](auto function, int32_t priority) {
            EXPECT_EQ(priority, -1);
            click = function;
            return std::shared_ptr<void>(nullptr, [this](void*) { click = nullptr; });
        };
        // The manager registers its click handler while it is constructed, so the hook above has
        // to be in place first.
        sounds.emplace(timer);
        Engine::current().join(Engine::Phase::Update, "sounds", [this] {
            timer.CheckTimer();
            sounds->Update();
        });
    }
    ~Sounds() { GameQuality::current = {}; }

    /// The lengths of what plays, in tenths of a second; "m" marks what is muted.
    static std::string playing()
    {
        // Lengths identify the clips: "2" is any of the short ones, "50" and "60" are the two
        // pieces of music.
        std::string all;
        for (auto source : sources())
            if (source->isPlaying())
                all += filled("{0}{1}{2} ", int(std::lround(source->clip->length() * 10)),
                              source->loop ? " loop" : "", source->mute ? " m" : "");
        return all;
    }
    static std::vector<AudioSource*> sources()
    {
        return Scene::current().find("AudioListener")->getAll<AudioSource>();
    }

    // Members die in reverse order. The manager goes first, while the timers and the click
    // variable that its release writes to still exist.
    qTimer::TimerMgr timer;
    std::function<bool(SceneObject*)> click;
    std::optional<SoundMgr> sounds;
};

} // namespace

TEST_F(Sounds, MusicGoesOnUntilAnotherOneIsWanted)
{
    GameQuality::current.musicVolume = 0.5f;
    sounds->PlayBackage("");
    sounds->PlayBackage("背景音乐");
    ASSERT_TRUE(until([] { return playing() == "50 loop "; }));
    EXPECT_EQ(sources()[0]->volume, 0.5f);
    // Switching music off mutes the source but lets it play on, and the next piece starts muted in
    // the same source.
    GameQuality::current.isOpenMusic = false;
    sounds->UpdateBackage();
    EXPECT_EQ(playing(), "50 loop m ");
    sounds->PlayBackage("战斗音乐");
    ASSERT_TRUE(until([] { return playing() == "60 loop m "; }));
    EXPECT_EQ(sources().size(), 1u);
}

TEST_F(Sounds, EffectsUseTheSameSourceAgain)
{
    GameQuality::current.musicEffectVolume = 0.25f;
    for (int i = 0; i < 3; ++i) {
        sounds->PlayOnceSound("掉落");
        ASSERT_TRUE(until([] { return playing() == "2 "; }));
        EXPECT_EQ(sources()[0]->volume, 0.25f);
        // A finished effect disables its source, which frees it for the next round.
        ASSERT_TRUE(until([] { return !sources()[0]->isEnabled(); }));
    }
    EXPECT_EQ(sources().size(), 1u);
    sounds->PlayOnceSound("掉落");
    sounds->PlayOnceSound("掉落");
    ASSERT_TRUE(until([] { return playing() == "2 2 "; }));
}

TEST_F(Sounds, LoopsEndWithTheirCallerOrTheirTime)
{
    GameQuality::current.musicEffectVolume = 0.25f;
    Ref<AudioSource> steps = sounds->PlayLoop("脚步");
    ASSERT_TRUE(steps);
    ASSERT_TRUE(until([] { return playing() == "2 loop "; }));
    EXPECT_EQ(steps->volume, 0.25f);
    frames(30);
    EXPECT_EQ(playing(), "2 loop ");
    steps->setEnabled(false);
    // One frame after being disabled the source is free. GetOrCreate then hands it out, so it
    // takes another frame to become free again.
    frames(1);
    EXPECT_EQ(&sounds->GetOrCreate(), steps.get());
    frames(1); // it rests again

    GameQuality::current.musicEffectVolume = 0.5f;
    sounds->PlayLoop("脚步", 0.05f);
    ASSERT_TRUE(until([] { return playing() == "2 loop "; }));
    EXPECT_EQ(steps->volume, 0.5f) << "the same source";
    ASSERT_TRUE(until([] { return playing().empty(); }));

    sounds->PlayLoop("脚步", 1000);
    ASSERT_TRUE(until([] { return playing() == "2 loop "; }));
    // Releasing the timers silences a timed loop at once, without another frame.
    timer.Release(); // as a new login does
    EXPECT_EQ(playing(), "");
}

TEST_F(Sounds, ALoopThatIsStoppedWhileItLoadsNeverStarts)
{
    AudioSource* steps = sounds->PlayLoop("脚步");
    EXPECT_TRUE(steps->isEnabled());
    EXPECT_FALSE(steps->isPlaying());
    // The source is reserved from the call on, though its clip is still loading.
    EXPECT_NE(&sounds->GetOrCreate(), steps); // nobody else gets it meanwhile
    steps->setEnabled(false);
    std::string heard;
    ASSERT_TRUE(until([&] {
        // Collects what plays at each check, since a sound of a single frame would be gone by the
        // end.
        heard += playing();
        return &sounds->GetOrCreate() == steps;
    }));
    EXPECT_EQ(heard, "");
}

TEST_F(Sounds, WithoutEffectsOnlyTimedLoopsPlay)
{
    GameQuality::current.isOpenMusicEffect = false;
    sounds->PlayOnceSound("掉落");
    // With effects off, a loop without a time yields null and no source is made; one with a time
    // plays all the same.
    EXPECT_EQ(sounds->PlayLoop("脚步"), nullptr);
    frames(10);
    EXPECT_TRUE(sources().empty());
    sounds->PlayLoop("脚步", 1);
    EXPECT_TRUE(until([] { return playing() == "2 loop "; }));
}

TEST_F(Sounds, ClicksSound)
{
    auto& plain = SceneObject::create("plain");
    auto& button = SceneObject::create("button");
    button.add<Button>();
    auto& own = SceneObject::create("own");
    own.add<Button>();
    // This clip's length differs from that of the default click, so "60" proves that the button's
    // own sound was chosen.
    own.add<OnClickSound>().soundName = "战斗音乐";
    EXPECT_TRUE(click(nullptr));
    EXPECT_TRUE(click(&plain));
    frames(10);
    EXPECT_TRUE(sources().empty());
    EXPECT_TRUE(click(&button));
    EXPECT_TRUE(until([] { return playing() == "2 "; }));
    EXPECT_TRUE(click(&own));
    EXPECT_TRUE(until([] { return playing().ends_with("60 "); }));
    sounds->Release();
    EXPECT_FALSE(click);
}
