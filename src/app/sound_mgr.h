#pragma once
#include "engine/platform/audio.h"
#include "engine/scene/object.h"
#include "foundation/time/timer.h"

#include <list>
#include <queue>

namespace TQ {

/// Gives a part of the interface its own click sound.
class OnClickSound : public Component {
public:
    std::string soundName;
    REFLECT_DERIVED(OnClickSound, Component, soundName)
};

/// Plays the music, the effects and the clicks by their names, as loud as the player's settings
/// say. Sources that have stopped are used again.
class SoundMgr : public Referable {
public:
    explicit SoundMgr(qTimer::ITimerMgr& mainTimer);
    void Release(); // only clicks fall silent
    void Update();

    /// Goes on if it is the music that plays.
    void PlayBackage(const std::string& name);
    void UpdateBackage(); // after a change of the settings

    void PlayOnceSound(const std::string& name);
    /// Until the caller disables the answered source. None if effects are off.
    Ptr<AudioSource> PlayLoop(const std::string& name);
    void PlayLoop(const std::string& name, float time); // seconds
    AudioSource& GetOrCreate();

private:
    void onClick(Ptr<SceneObject> clicked);
    void play(AudioSource& source, Ptr<AudioClip> clip, bool loop, float volume);

    Ref<SceneObject> go;
    Ref<AudioSource> backage;
    std::string lastbackage;
    std::list<Ref<AudioSource>> Sources; // in use
    std::queue<Ref<AudioSource>> Pools;  // stopped and disabled
    std::shared_ptr<void> clicks_;
    Ref<qTimer::ITimerMgr> mainTimer_;

    REFLECT(SoundMgr, PlayBackage, UpdateBackage, PlayOnceSound)
};

} // namespace TQ
