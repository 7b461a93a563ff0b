#include "engine/platform/audio_mixer.h"

#include "engine/console.h"
#include "engine/engine.h"
#include "engine/time/clock.h"

#include <SDL.h>

namespace {

/// The sound between two of its frames.
float sampleAt(const AudioSamples& sound, double position, int side, bool loop)
{
    size_t frame = size_t(position), next = frame + 1;
    if (next >= sound.frames())
        next = loop ? 0 : frame;
    size_t channels = size_t(sound.channels), offset = channels == 2 ? size_t(side) : 0;
    float a = sound.values[frame * channels + offset], b = sound.values[next * channels + offset];
    return (a + (b - a) * float(position - double(frame))) / 32768;
}

/// Changes of the volume are spread over the piece, so that they don't click.
void addVoice(AudioVoice& voice, std::span<float> out)
{
    const AudioSamples& sound = *voice.samples;
    bool loop = voice.loop, stopped = voice.stopped;
    double step = double(sound.rate) / AudioMixer::rate, end = double(sound.frames());
    float target = stopped ? 0 : voice.volume.load();
    float volume = voice.heard < 0 ? target : voice.heard;
    float change = (target - volume) / (float(out.size()) / 2);
    for (size_t i = 0; i + 1 < out.size(); i += 2) {
        if (voice.position >= end && loop && end > 0)
            voice.position = std::fmod(voice.position, end);
        if (voice.position >= end) {
            voice.ended = true;
            return;
        }
        volume += change;
        out[i] += volume * sampleAt(sound, voice.position, 0, loop);
        out[i + 1] += volume * sampleAt(sound, voice.position, 1, loop);
        voice.position += step;
    }
    voice.heard = target;
    if (stopped)
        voice.ended = true;
}

/// Time goes by for it, too, when nobody hears it.
void skip(AudioVoice& voice, double frames)
{
    double end = double(voice.samples->frames());
    voice.position += frames * voice.samples->rate / AudioMixer::rate;
    if (voice.loop && end > 0)
        voice.position = std::fmod(voice.position, end);
    voice.heard = voice.volume;
    voice.ended = voice.stopped || voice.position > end;
}

} // namespace

std::shared_ptr<AudioMixer> AudioMixer::current()
{
    static std::weak_ptr<AudioMixer> present;
    auto mixer = present.lock();
    if (!mixer) {
        present = mixer = std::make_shared<AudioMixer>();
        Engine::current().join(Engine::Phase::Update, "audio", [mixer] { mixer->onFrame(); });
    }
    return mixer;
}

AudioMixer::~AudioMixer()
{
    closeDevice();
}

void AudioMixer::add(std::shared_ptr<AudioVoice> voice)
{
    std::lock_guard lock(mutex_);
    voices_.push_back(std::move(voice));
}

void AudioMixer::mix(std::span<float> out)
{
    std::fill(out.begin(), out.end(), 0.0f);
    std::lock_guard lock(mutex_);
    for (auto& voice : voices_)
        if (!voice->ended)
            addVoice(*voice, out);
    constexpr float recovery = 2.0f / rate; // for each frame: back within half a second
    for (size_t i = 0; i + 1 < out.size(); i += 2) {
        float peak = std::max(std::abs(out[i]), std::abs(out[i + 1]));
        gain_ = std::min(gain_ + recovery, 1 / std::max(peak, 1.0f));
        out[i] *= gain_;
        out[i + 1] *= gain_;
    }
}

void AudioMixer::onFrame()
{
    if (Clock::realTime() > nextLook_ && isDeviceStopped())
        openDevice();
    std::lock_guard lock(mutex_);
    if (!device_) {
        time_ += double(Clock::deltaTime()) * rate;
        double frames = std::floor(time_);
        time_ -= frames;
        for (auto& voice : voices_)
            skip(*voice, frames);
    }
    // Memory is given back here, not on the audio thread.
    std::erase_if(voices_, [](auto& voice) { return voice->ended.load(); });
}

bool AudioMixer::isDeviceStopped() const
{
    return !device_ || SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED;
}

void AudioMixer::closeDevice()
{
    if (!device_)
        return;
    SDL_CloseAudioDevice(std::exchange(device_, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

/// Begins with the search for a sound server, which may have come or gone since.
void AudioMixer::openDevice()
{
    if (!isDeviceStopped())
        return;
    closeDevice();
    bool first = std::exchange(nextLook_, Clock::realTime() + 3) == INFINITY;
    SDL_AudioSpec wanted{}, got;
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.userdata = this;
    wanted.callback = [](void* mixer, Uint8* bytes, int size) {
        static_cast<AudioMixer*>(mixer)->mix(
            {reinterpret_cast<float*>(bytes), size_t(size) / sizeof(float)});
    };
    bool found = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (found && (first || SDL_GetNumAudioDevices(0) != 0)) // drivers complain to the console
        device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, 0);
    if (device_)
        return SDL_PauseAudioDevice(device_, 0);
    if (first)
        console::warning("no sound: {0}", SDL_GetError());
    if (found)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void audio::openDevice()
{
    AudioMixer::current()->openDevice();
}
