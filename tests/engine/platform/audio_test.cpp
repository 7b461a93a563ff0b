/*
 * Checks the decoding of sound files and the mixing of sources by looking at numbers. Tests build
 * WAV bytes or samples, let an AudioSource play them and take the output from the current
 * AudioMixer, where taking frames moves the playing on. Once a device is open, as in the last
 * test, the device sets the pace instead. The fixture gives a test its own engine with one source
 * on one object.
 */
#include "test_engine.h"

#include "engine/platform/audio_mixer.h"
#include "engine/scene/scene.h"

#include <gtest/gtest.h>
#include <random>

namespace {

// Appends the bytes as they lie in memory, which suits WAV on a little-endian machine.
template <class T>
void put(Bytes& out, T value)
{
    out.insert(out.end(), reinterpret_cast<uint8_t*>(&value),
               reinterpret_cast<uint8_t*>(&value) + sizeof value);
}

void putText(Bytes& out, std::string_view text)
{
    out.insert(out.end(), text.begin(), text.end());
}

// Builds the usual header of 44 bytes with the data behind it. The size after RIFF leaves out the
// first 8 bytes, hence 36 + data; format 1 is plain PCM.
Bytes wav(int rate, int channels, int bits, const Bytes& data)
{
    Bytes file;
    putText(file, "RIFF");
    put(file, uint32_t(36 + data.size()));
    putText(file, "WAVEfmt ");
    put(file, uint32_t(16));
    put(file, uint16_t(1));
    put(file, uint16_t(channels));
    put(file, uint32_t(rate));
    put(file, uint32_t(rate * channels * bits / 8));
    put(file, uint16_t(channels * bits / 8));
    put(file, uint16_t(bits));
    putText(file, "data");
    put(file, uint32_t(data.size()));
    file.insert(file.end(), data.begin(), data.end());
    return file;
}

Bytes words(std::initializer_list<int16_t> values)
{
    Bytes bytes;
    for (int16_t value : values)
        put(bytes, value);
    return bytes;
}

/// A tone of one value.
AudioSamples constant(int16_t value, size_t frames, int32_t rate = AudioMixer::rate)
{
    return {rate, 1, std::vector<int16_t>(frames, value)};
}

// The output has two values a frame, so frame n starts at index 2n.
std::vector<float> next(size_t frames)
{
    std::vector<float> out(frames * 2);
    AudioMixer::current()->mix(out);
    return out;
}

// engine comes first because members are built in this order and the object is created within it.
struct Audio : testing::Test {
    TestEngine engine;
    SceneObject& object = SceneObject::create("sounds");
    AudioSource& source = object.add<AudioSource>();
};

} // namespace

TEST(AudioClip, DecodesTheUsualFormats)
{
    auto stereo = AudioClip::decode(wav(22050, 2, 16, words({1, -2, 300, -400})));
    EXPECT_EQ(stereo.rate, 22050);
    EXPECT_EQ(stereo.channels, 2);
    EXPECT_EQ(stereo.values, (std::vector<int16_t>{1, -2, 300, -400}));
    // Samples of 8 bits are unsigned with silence at 128, so 0 becomes -32768.
    auto small = AudioClip::decode(wav(8000, 1, 8, {0, 128}));
    EXPECT_EQ(small.values, (std::vector<int16_t>{-32768, 0}));
    EXPECT_FLOAT_EQ(AudioClip(constant(0, 11025, 22050)).length(), 0.5f);
}

TEST(AudioClip, RefusesOrSurvivesDamagedFiles)
{
    EXPECT_THROW(AudioClip::decode({}), BadSound);
    EXPECT_THROW(AudioClip::decode(bytesOf("RIFF no sound")), BadSound);
    EXPECT_THROW(AudioClip::decode(wav(0, 1, 16, words({1}))), BadSound);
    Bytes sound = wav(22050, 1, 16, Bytes(2000, 7));
    std::mt19937 random(1);
    for (int i = 0; i < 3000; ++i) {
        Bytes broken = sound;
        if (i % 4 == 0)
            broken.resize(random() % broken.size());
        // The damage falls into the first 48 bytes, which are the header and two samples.
        for (int n = int(random() % 4); n >= 0 && !broken.empty(); --n)
            broken[random() % std::min<size_t>(broken.size(), 48)] = uint8_t(random());
        try {
            EXPECT_LT(AudioClip::decode(broken).values.size(), 20'000u);
        } catch (const BadSound&) {
        }
    }
}

TEST_F(Audio, PlaysOnceOrInALoop)
{
    AudioClip clip(constant(16384, 1000));
    source.play();
    EXPECT_FALSE(source.isPlaying()) << "no clip";
    source.clip = &clip;
    source.play();
    EXPECT_TRUE(source.isPlaying());
    auto heard = next(1200);
    // 16384 of 32768 is 0.5. The clip has 1000 frames, so index 1999 is its last value and 2000
    // the first of silence.
    EXPECT_FLOAT_EQ(heard[0], 0.5f);
    EXPECT_FLOAT_EQ(heard[1999], 0.5f);
    EXPECT_EQ(heard[2000], 0);
    EXPECT_FALSE(source.isPlaying());

    source.loop = true;
    source.play();
    EXPECT_FLOAT_EQ(next(5000)[9999], 0.5f);
    EXPECT_TRUE(source.isPlaying());
    source.loop = false;
    engine.frames(1);
    EXPECT_FALSE(source.isPlaying()) << "without a device it plays in the time of the frames";
}

TEST_F(Audio, VolumeMuteAndSeveralSources)
{
    AudioClip clip(constant(16384, 100'000)), slow(constant(-8192, 50'000, AudioMixer::rate / 2));
    source.clip = &clip;
    source.volume = 0.5f;
    source.play();
    auto& second = object.add<AudioSource>();
    second.clip = &slow;
    second.play();
    // The first source gives 0.5 * 0.5 = 0.25 and the second -8192 / 32768 = -0.25, which cancel
    // out.
    EXPECT_FLOAT_EQ(next(100)[0], 0);
    source.mute = true;
    // Called by hand so that the change reaches the mixer without a frame being run.
    source.onUpdate();
    EXPECT_NEAR(next(100)[199], -0.25f, 0.001f);
    EXPECT_TRUE(source.isPlaying());
    source.mute = false;
    source.volume = 7;
    second.stop();
    source.onUpdate();
    next(100);
    // A volume of 7 counts as 1, so the clip is heard at its own 0.5.
    EXPECT_FLOAT_EQ(next(100)[0], 0.5f);
}

TEST_F(Audio, EndsWithItsSourceItsClipOrItsActivity)
{
    auto clip = std::make_unique<AudioClip>(constant(16384, 100'000));
    AudioClip other(constant(16384, 100'000));
    auto begin = [&](AudioClip& one) {
        source.clip = &one;
        source.play();
        EXPECT_TRUE(source.isPlaying());
    };
    // Lets a frame pass and drops ten frames of sound before it listens, so an end may take that
    // long to be heard.
    auto silent = [&] {
        engine.frames(1);
        next(10);
        return !source.isPlaying() && next(10)[0] == 0;
    };
    begin(other);
    source.setEnabled(false);
    EXPECT_TRUE(silent());
    source.play();
    EXPECT_TRUE(silent());
    source.setEnabled(true);
    EXPECT_TRUE(silent()) << "it does not begin again by itself";
    begin(other);
    object.setActive(false);
    EXPECT_TRUE(silent());
    object.setActive(true);
    begin(other);
    source.clip = clip.get();
    EXPECT_TRUE(silent());
    begin(*clip);
    clip.reset();
    EXPECT_TRUE(silent());
    begin(other);
    // The source goes with its object, so silent, which reads it, can't be used from here on.
    object.destroyNow();
    engine.frames(1);
    next(10);
    EXPECT_EQ(next(10)[0], 0);
}

TEST_F(Audio, WhatIsTooLoudIsTurnedDownAsAWhole)
{
    AudioSamples wave = constant(0, AudioMixer::rate);
    for (size_t i = 0; i < wave.values.size(); ++i)
        wave.values[i] = int16_t(30000 * std::sin(double(i) / 16));
    AudioClip clip(wave);
    for (int i = 0; i < 3; ++i) {
        auto& one = object.add<AudioSource>();
        one.clip = &clip;
        one.play();
    }
    next(1000);
    auto heard = next(10'000);
    // Three sines of 30000 reach 90000 / 32768 = 2.75. Scaled to a peak of 1 they are beyond 0.99
    // for about 9 % of the time; cut off at 1 they would be for about 76 %.
    auto loud = std::ranges::count_if(heard, [](float x) { return std::abs(x) > 0.99f; });
    EXPECT_NEAR(double(loud) / double(heard.size()), 0.09, 0.03) << "a sine has that many";
    EXPECT_LE(std::ranges::max(heard), 1);
}

TEST_F(Audio, ADeviceTakesTheSound)
{
    AudioClip clip(constant(1, 9000));
    // The unknown driver makes the first opening fail. Once the clock has moved on by 4 s, the
    // next frame tries again.
    setenv("SDL_AUDIODRIVER", "none of them", 1);
    audio::openDevice();
    setenv("SDL_AUDIODRIVER", "dummy", 1); // the sound server comes late
    Clock::setRealTime(Clock::realTime() + 4);
    engine.frames(1);
    source.clip = &clip;
    source.play();
    engine.frames(1, 0.3);
    EXPECT_TRUE(source.isPlaying()) << "the device needs 0.2 s for it, whatever the frames say";
    EXPECT_TRUE(engine.until([&] { return !source.isPlaying(); }));
}
