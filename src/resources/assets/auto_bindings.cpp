/*
 * Gives sprites, sounds and animator controllers to the components that use them. The Set methods
 * settle the path and the loader and pass a typed callback on to AutoRelease, mostly through
 * bindAsset; AutoRelease keeps the asset loaded and drops answers that are out of date. The
 * SetAsync methods go through the same Set inside a coroutine that waits for the callback.
 */
#include "engine/animation/animator.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/platform/audio.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/answer.h"
#include "engine/ui/image.h"
#include "foundation/utility/scene.h"
#include "resources/assets/auto_release.h"
#include "resources/assets/sprites_load.h"
#include "resources/frames.h"
#include "resources/packs/int_group.h"

namespace Tovu {
namespace {

// The typed callback gets null when the load failed or the asset is of another type. component is
// dereferenced unchecked, for AutoRelease calls back only while it exists.
template <class A, class C>
void bindAsset(Ptr<C> component, const std::string& path, std::function<void(C&, Ptr<A>)> onEnd,
               AutoRelease::Loader load = &AutoRelease::loadAs<A>)
{
    AutoRelease::Set(
        component, path,
        [component = Ref(component), onEnd = std::move(onEnd)](Ptr<Asset> asset) {
            onEnd(*component, cast<A>(asset));
        },
        load);
}

template <class C>
void bindSprite(Ptr<C> target, std::string path, std::function<void(C&, Ptr<Sprite>)> onEnd)
{
    // The empty sprite only fills a gap: a target that shows something keeps it until the new
    // sprite arrives.
    if (target && !target->sprite())
        target->setSprite(&XTools::Utility::GetEmptySprite());
    // Must come before the binding, for it may replace a sprite's name in path with the asset
    // path.
    auto load = AutoImage::GetLoadFun(path);
    bindAsset<Sprite>(target, path, std::move(onEnd), load);
}

template <class C, class A>
using Shown = std::function<void(C&, Ptr<A>)>;

/// Binds in its first step and waits until the component has its asset.
template <class C, class A>
Routine bindAndWait(void (*set)(Ptr<C>, const std::string&, Shown<C, A>), Ref<C> target,
                    std::string path, Shown<C, A> onEnd)
{
    Answer<> done;
    Shown<C, A> onShown = [done, onEnd](C& component, Ptr<A> asset) {
        done();
        onEnd(component, asset);
    };
    set(target.get(), path, onShown);
    // AutoRelease drops the callback if the target is null or a newer call asks for another asset,
    // and then this wait does not end.
    co_await done;
}

void showOnRenderer(SpriteRenderer& renderer, Ptr<Sprite> sprite)
{
    renderer.setSprite(sprite);
}

void playOn(AudioSource& source, Ptr<AudioClip> clip)
{
    source.clip = clip;
}

void moveBy(Animator& animator, Ptr<AnimatorController> controller)
{
    animator.setController(controller);
}

} // namespace

// May rewrite its argument. Web addresses and paths that start with "Assets/" stay as they are;
// anything else, such as "gold", is looked up as a sprite's name and replaced if it is known. An
// empty path gets the sprite loader too, but AutoRelease::Set then clears the binding without
// calling it.
AutoRelease::Loader AutoImage::GetLoadFun(std::string& assetPath)
{
    HOTFIX_STATIC(GetLoadFun, assetPath);
    if (assetPath.starts_with("http://") || assetPath.starts_with("https://"))
        return &AssetManager::LoadHttp;
    if (!assetPath.empty() && !assetPath.starts_with("Assets/"))
        if (auto named = TQ::SpritesLoad::GetAssetPathByName(assetPath); !named.empty())
            assetPath = named;
    return &AutoRelease::loadAs<Sprite>;
}

AutoImage::OnEnd AutoImage::showOn(bool isSetSize)
{
    // The sprite has to be set first, as the native size is taken from it.
    return [isSetSize](Image& image, Ptr<Sprite> sprite) {
        image.setSprite(sprite);
        if (isSetSize)
            image.setNativeSize();
    };
}

void AutoImage::Set(Ptr<Image> image, const std::string& assetPath, OnEnd onEnd)
{
    HOTFIX_STATIC(Set, image, assetPath, onEnd);
    bindSprite(image, assetPath, std::move(onEnd));
}

Routine AutoImage::SetAsync(Ptr<Image> image, const std::string& assetPath, bool isSetSize)
{
    HOTFIX_STATIC(SetAsync, image, assetPath, isSetSize);
    // Set is overloaded; the parameter type of bindAndWait picks the one that takes a callback.
    return bindAndWait<Image, Sprite>(&Set, image, assetPath, showOn(isSetSize));
}

void AutoSpriteRenderer::Set(Ptr<SpriteRenderer> image, const std::string& name)
{
    HOTFIX_STATIC(Set, image, name);
    Set(image, name, showOnRenderer);
}

void AutoSpriteRenderer::Set(Ptr<SpriteRenderer> image, const std::string& name, OnEnd onEnd)
{
    HOTFIX_STATIC(Set, image, name, onEnd);
    bindSprite(image, name, std::move(onEnd));
}

Routine AutoSpriteRenderer::SetAsync(Ptr<SpriteRenderer> image, const std::string& name)
{
    HOTFIX_STATIC(SetAsync, image, name);
    return bindAndWait<SpriteRenderer, Sprite>(&Set, image, name, showOnRenderer);
}

// Works on its argument in place: "click" becomes "click.wav" and then the path listed for it,
// while "theme.ogg" has a dot and is looked up as it is. Since ".wav" stays appended even if the
// lookup fails, callers pass a copy.
bool AutoAudioClip::GetAssetPath(std::string& name)
{
    HOTFIX_STATIC(GetAssetPath, name);
    if (name.find('.') == name.npos)
        name += ".wav";
    return IntGroup::TryGetValue(IntGroup::Tovu, name, name);
}

void AutoAudioClip::Set(Ptr<AudioSource> audio, const std::string& name)
{
    HOTFIX_STATIC(Set, audio, name);
    if (std::string path = name; GetAssetPath(path))
        bindAsset<AudioClip, AudioSource>(audio, path, playOn);
}

void AutoAudioClip::Set(Ptr<AudioSource> audio, const std::string& name, OnEnd onEnd)
{
    HOTFIX_STATIC(Set, audio, name, onEnd);
    if (std::string path = name; GetAssetPath(path))
        return bindAsset<AudioClip>(audio, path, std::move(onEnd));
    runNextFrame([audio = Ref(audio), onEnd = std::move(onEnd)] { onEnd(*audio, nullptr); });
}

void AutoAudioClip::Set(const std::string& name,
                        std::function<Ptr<AudioSource>(Ptr<AudioClip>)> onEnd)
{
    HOTFIX_STATIC(Set, name, onEnd);
    if (!onEnd)
        return;
    if (std::string path = name; GetAssetPath(path))
        return AutoRelease::Set(
            path, [onEnd](Ptr<Asset> clip) { return onEnd(cast<AudioClip>(clip)); },
            &AutoRelease::loadAs<AudioClip>);
    // An unknown name is answered too, with null, but in a later frame and not inside this call.
    runNextFrame([onEnd = std::move(onEnd)] { onEnd(nullptr); });
}

Routine AutoAudioClip::SetAsync(Ptr<AudioSource> audio, const std::string& name)
{
    HOTFIX_STATIC(SetAsync, audio, name);
    // An unknown name gives an empty routine and leaves the source alone. path serves only this
    // test: Set gets the plain name and resolves it itself.
    if (std::string path = name; !GetAssetPath(path))
        return {};
    return bindAndWait<AudioSource, AudioClip>(&Set, audio, name, playOn);
}

void AutoAnimatorRAT::Set(Ptr<Animator> animator, const std::string& assetPath)
{
    HOTFIX_STATIC(Set, animator, assetPath);
    Set(animator, assetPath, moveBy);
}

void AutoAnimatorRAT::Set(Ptr<Animator> animator, const std::string& assetPath, OnEnd onEnd)
{
    HOTFIX_STATIC(Set, animator, assetPath, onEnd);
    bindAsset<AnimatorController>(animator, assetPath, std::move(onEnd));
}

Routine AutoAnimatorRAT::SetAsync(Ptr<Animator> animator, const std::string& assetPath, OnEnd onEnd)
{
    HOTFIX_STATIC(SetAsync, animator, assetPath, onEnd);
    // moveBy is not used here, so onEnd itself has to give the animator its controller.
    return bindAndWait<Animator, AnimatorController>(&Set, animator, assetPath, std::move(onEnd));
}

} // namespace Tovu
