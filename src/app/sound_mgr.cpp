/*
 * Plays sounds by name through audio sources that all sit on one kept object. A request loads its
 * clip first, and the callback then takes a source and starts it. Effects move between `Sources`
 * and `Pools`: `Update` has to run regularly, as it alone brings finished sources back for
 * `GetOrCreate`. The music has a source of its own outside both, so it is never recycled.
 */
#include "app/sound_mgr.h"

#include "app/game_quality.h"
#include "app/needs.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/event_kinds.h"
#include "resources/assets/auto_release.h"

namespace TQ {

using Tovu::AutoAudioClip;

SoundMgr::SoundMgr(qTimer::ITimerMgr& mainTimer)
    : go(&SceneObject::create("AudioListener")), mainTimer_(&mainTimer)
{
    go->add<AudioListener>();
    go->keep();
    clicks_ = needs::interceptClicks(
        [self = Ref(this)](Ptr<SceneObject> clicked) {
            self->onClick(clicked);
            return true;
        },
        -1);
    HOTFIX_CTOR(mainTimer);
}

void SoundMgr::Release()
{
    HOTFIX(Release);
    clicks_ = nullptr;
}

void SoundMgr::onClick(Ptr<SceneObject> clicked)
{
    HOTFIX(onClick, clicked);
    if (!clicked)
        return;
    // The object's own sound goes first. An `OnClickSound` with an empty name thus silences a
    // button, as `PlayOnceSound` ignores empty names.
    if (auto own = clicked->get<OnClickSound>())
        PlayOnceSound(own->soundName);
    else if (handles(*clicked, EventKind::PointerClick))
        PlayOnceSound("点击");
}

void SoundMgr::Update()
{
    HOTFIX(Update);
    // A source counts as finished when it has stopped or somebody has disabled it; disabling is
    // how loops end. References that have become null are dropped without being pooled.
    std::erase_if(Sources, [this](auto& source) {
        if (source && source->isPlaying() && source->isEnabled())
            return false;
        if (source) {
            source->setEnabled(false);
            Pools.push(source);
        }
        return true;
    });
}

AudioSource& SoundMgr::GetOrCreate()
{
    HOTFIX(GetOrCreate);
    Ref<AudioSource> source;
    if (!Pools.empty()) {
        source = Pools.front();
        Pools.pop();
    }
    // Also reached when the pooled source has died meanwhile.
    if (!source)
        source = &go->add<AudioSource>();
    Sources.push_back(source);
    return *source;
}

void SoundMgr::play(AudioSource& source, Ptr<AudioClip> clip, bool loop, float volume)
{
    // Pooled sources are disabled, and `Update` would take a disabled one straight back.
    source.setEnabled(true);
    source.loop = loop;
    source.volume = volume;
    source.clip = clip;
    source.play();
}

void SoundMgr::PlayOnceSound(const std::string& name)
{
    HOTFIX(PlayOnceSound, name);
    if (!GameQuality::GetMusicEffectEnable() || name.empty())
        return;
    AutoAudioClip::Set(name, [self = Ref(this)](Ptr<AudioClip> clip) {
        AudioSource& source = self->GetOrCreate();
        self->play(source, clip, false, GameQuality::GetMusicEffectVolume());
        return &source;
    });
}

Ptr<AudioSource> SoundMgr::PlayLoop(const std::string& name)
{
    HOTFIX(PlayLoop, name);
    if (!GameQuality::GetMusicEffectEnable())
        return nullptr;
    AudioSource& source = GetOrCreate();
    Sources.pop_back(); // while the clip loads, nobody else may take it
    source.clip = nullptr;
    source.setEnabled(true);
    // The caller may disable the source before the clip arrives. Then nothing plays, but the
    // source still enters `Sources`, so that the next `Update` can pool it.
    AutoAudioClip::Set(&source, name, [self = Ref(this)](AudioSource& source, Ptr<AudioClip> clip) {
        if (source.isEnabled()) // its caller still wants the sound
            self->play(source, clip, true, GameQuality::GetMusicEffectVolume());
        self->Sources.push_back(&source);
    });
    return &source;
}

void SoundMgr::PlayLoop(const std::string& name, float time)
{
    HOTFIX(PlayLoop, name, time);
    if (name.empty())
        return;
    AutoAudioClip::Set(name, [self = Ref(this), time](Ptr<AudioClip> clip) {
        AudioSource& source = self->GetOrCreate();
        self->play(source, clip, true, GameQuality::GetMusicEffectVolume());
        // A new login drops the timer, too: the sound ends with it.
        std::shared_ptr<void> end(nullptr, [source = Ref(&source)](void*) {
            if (source)
                source->setEnabled(false);
        });
        // The timer's function is empty; it matters only that it owns `end`. When the last copy
        // goes, the deleter runs, even for a null pointer, and disables the source.
        self->mainTimer_->Register(time, 1, [end] {});
        return &source;
    });
}

void SoundMgr::PlayBackage(const std::string& name)
{
    HOTFIX(PlayBackage, name);
    if (name.empty())
        return;
    if (!backage)
        backage = &go->add<AudioSource>();
    if (name == lastbackage)
        return;
    // Set before loading: if A is asked for and then B, A's late clip no longer matches and is
    // refused.
    lastbackage = name;
    AutoAudioClip::Set(name, [self = Ref(this), name](Ptr<AudioClip> clip) -> Ptr<AudioSource> {
        if (name != self->lastbackage) // another one has been asked for since
            return nullptr;
        if (self->backage) {
            // With music off the track still runs, muted, so switching it on needs no new load.
            self->UpdateBackage();
            self->play(*self->backage, clip, true, GameQuality::GetMusicVoume());
        } else {
            Log::Error("backage == null");
        }
        return self->backage.get();
    });
}

void SoundMgr::UpdateBackage()
{
    HOTFIX(UpdateBackage);
    if (!backage)
        return;
    backage->mute = !GameQuality::GetMusicEnable();
    backage->volume = GameQuality::GetMusicVoume();
}

} // namespace TQ
