#pragma once
#include "engine/platform/audio.h"

/// One sound on its way out. The main thread sets what is atomic, the mixer does the rest.
struct AudioVoice {
    explicit AudioVoice(std::shared_ptr<const AudioSamples> samples) : samples(std::move(samples))
    {
    }

    const std::shared_ptr<const AudioSamples> samples;
    std::atomic<float> volume = 1;
    std::atomic<bool> loop = false;
    std::atomic<bool> stopped = false; // fades out, then ends
    std::atomic<bool> ended = false;

    double position = 0; // in frames of the sound
    float heard = -1;    // the volume at the end of the last piece; none yet
};

/// Adds up all voices. SDL's audio thread asks for the sum, or else the engine's frame does.
class AudioMixer {
public:
    static constexpr int32_t rate = 44100;

    /// Lives as long as the engine runs.
    static std::shared_ptr<AudioMixer> current();
    ~AudioMixer();

    void add(std::shared_ptr<AudioVoice> voice);
    /// The next frames, left and right in turn.
    void mix(std::span<float> out);
    /// And whenever it has stopped or is missing, opens one again.
    void openDevice();

private:
    void onFrame();
    bool isDeviceStopped() const;
    void closeDevice();

    std::mutex mutex_;
    std::vector<std::shared_ptr<AudioVoice>> voices_;
    double time_ = 0; // frames that go by unheard without a device
    float gain_ = 1;  // lower for a moment after more than full scale
    uint32_t device_ = 0;
    double nextLook_ = INFINITY; // for a device, in real time
};
