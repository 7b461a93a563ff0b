#pragma once
#include "engine/scene/asset.h"
#include "engine/scene/component.h"

class BadSound : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// What a sound consists of; the mixer's thread may still need it when the clip is gone.
struct AudioSamples {
    int32_t rate = 44100; // frames a second
    int32_t channels = 1; // 1 or 2
    std::vector<int16_t> values;

    size_t frames() const { return values.size() / size_t(channels); }
};

/// A sound, from a ".wav" file.
class AudioClip : public Asset {
public:
    AudioClip() = default;
    explicit AudioClip(AudioSamples samples)
        : samples(std::make_shared<const AudioSamples>(std::move(samples)))
    {
    }
    /// Throws BadSound.
    static AudioSamples decode(ByteView file);
    static std::unique_ptr<Asset> load(ByteView file, const std::string& path);

    float length() const { return float(samples->frames()) / float(samples->rate); } // seconds

    std::shared_ptr<const AudioSamples> samples = std::make_shared<AudioSamples>();
    REFLECT_DERIVED(AudioClip, Asset, length)
};

struct AudioVoice;

/// Plays one clip at a time. Its members may change while it plays; another clip, or disabling the
/// source, ends the sound.
class AudioSource : public Component {
public:
    ~AudioSource();

    void play(); // from the start
    void stop();
    bool isPlaying() const;

    Ref<AudioClip> clip;
    bool loop = false;
    float volume = 1;
    bool mute = false; // goes on in silence

    void onUpdate() override;
    void onDisabled() override { stop(); }

private:
    std::shared_ptr<AudioVoice> voice_;

public:
    REFLECT_DERIVED(AudioSource, Component, clip, loop, volume, mute, play, stop, isPlaying)
};

/// Marks who hears. Sounds have no place, so that is all it does.
class AudioListener : public Component {
public:
    REFLECT_DERIVED(AudioListener, Component)
};

namespace audio {

/// Sends the sound to the player's ears until the engine shuts down. Without it, or without such a
/// device, sounds pass unheard in the time of the frames.
void openDevice();

} // namespace audio

DESCRIBED_ONCE(AudioClip);
