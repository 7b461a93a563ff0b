#include "engine/platform/audio.h"

#include "engine/files/binary.h"
#include "engine/platform/audio_mixer.h"

#include <SDL.h>

/// SDL would reserve whatever length a chunk claims to have.
static bool chunksFit(ByteView file)
{
    BinaryReader reader(file);
    try {
        reader.readBytes(12); // "RIFF", length, "WAVE"
        while (reader.left() >= 8) {
            reader.readBytes(4);
            auto length = reader.read<uint32_t>();
            reader.readBytes(length);
            reader.readBytes(std::min<int64_t>(length % 2, int64_t(reader.left())));
        }
        return true;
    } catch (const EndOfStream&) {
        return false;
    }
}

AudioSamples AudioClip::decode(ByteView file)
{
    if (!chunksFit(file))
        throw BadSound("the sound is cut short");
    SDL_AudioSpec spec{};
    Uint8* data = nullptr;
    Uint32 size = 0;
    SDL_RWops* source =
        SDL_RWFromConstMem(file.data(), int(std::min<size_t>(file.size(), INT_MAX)));
    if (!source || !SDL_LoadWAV_RW(source, 1, &spec, &data, &size))
        throw BadSound(SDL_GetError());
    std::unique_ptr<Uint8, decltype(&SDL_FreeWAV)> held(data, SDL_FreeWAV);

    AudioSamples samples;
    samples.rate = spec.freq;
    samples.channels = spec.channels == 1 ? 1 : 2;
    SDL_AudioCVT conversion;
    static std::mutex choosing; // the first call prepares all others, on whatever thread
    std::unique_lock lock(choosing);
    if (spec.freq < 1000 || spec.freq > 384'000 ||
        SDL_BuildAudioCVT(&conversion, spec.format, spec.channels, spec.freq, AUDIO_S16SYS,
                          Uint8(samples.channels), spec.freq) < 0)
        throw BadSound("the sound has an unusual format");
    lock.unlock();
    if (size > Uint32(INT_MAX / std::max(conversion.len_mult, 1)))
        throw BadSound("the sound is too long");
    Bytes buffer(size_t(size) * size_t(std::max(conversion.len_mult, 1)));
    std::copy_n(data, size, buffer.data());
    conversion.buf = buffer.data();
    conversion.len = conversion.len_cvt = int(size);
    if (conversion.needed && SDL_ConvertAudio(&conversion) != 0)
        throw BadSound(SDL_GetError());
    size_t frames = size_t(conversion.len_cvt) / sizeof(int16_t) / size_t(samples.channels);
    samples.values.resize(frames * size_t(samples.channels));
    std::memcpy(samples.values.data(), buffer.data(), samples.values.size() * sizeof(int16_t));
    return samples;
}

std::unique_ptr<Asset> AudioClip::load(ByteView file, const std::string&)
{
    return std::make_unique<AudioClip>(AudioClip::decode(file));
}

AudioSource::~AudioSource()
{
    stop();
}

void AudioSource::play()
{
    stop();
    if (!clip || !isActiveAndEnabled())
        return;
    voice_ = std::make_shared<AudioVoice>(clip->samples);
    onUpdate();
    AudioMixer::current()->add(voice_);
}

void AudioSource::stop()
{
    if (voice_)
        voice_->stopped = true;
    voice_.reset();
}

bool AudioSource::isPlaying() const
{
    return voice_ && !voice_->ended && clip && clip->samples == voice_->samples;
}

void AudioSource::onUpdate()
{
    if (voice_ && !isPlaying())
        stop();
    if (!voice_)
        return;
    voice_->volume = mute ? 0 : std::clamp(volume, 0.0f, 1.0f);
    voice_->loop = loop;
}

DESCRIBE(AudioClip);
