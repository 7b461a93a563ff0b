#pragma once
#include "engine/scene/object.h"
#include "resources/assets/asset_manager.h"

class Animator;
class AnimatorController;
class AudioClip;
class AudioSource;
class Image;
class SpriteRenderer;

namespace Tovu {

/// Keeps loaded what a component shows: the present asset, and the last one until that is there.
///
/// Whoever shows something names the path and the component and counts nothing. The last call for
/// a component wins. What is loaded already is shown inside the call. An empty path clears.
class AutoRelease : public Component {
public:
    using Loader = std::function<AssetRef(const std::string& path, IAsset::OnEnd onEnd)>;

    static void Set(Ptr<Component> component, const std::string& assetPath,
                    std::function<void(Ptr<Asset>)> onEnd, Loader load);
    /// The callback gets the asset first and names the component that shows it, or none. Without a
    /// callback nothing happens.
    static void Set(const std::string& assetPath, std::function<Ptr<Component>(Ptr<Asset>)> onEnd,
                    Loader load);

    template <class T>
    static AssetRef loadAs(const std::string& path, IAsset::OnEnd onEnd)
    {
        return AssetManager::Load<T>(path, std::move(onEnd));
    }

private:
    static Ptr<AutoRelease> find(Component& component);
    static AutoRelease& findOrAdd(Component& component);
    void show(const std::string& assetPath, std::function<void(Ptr<Asset>)> onEnd, Loader load);

    Ref<Component> target; // an object may have several, such as its sound sources
    AssetRef request, last_request;

public:
    REFLECT_DERIVED(AutoRelease, Component)
};

/// Shows sprites on images: by their paths, their names or their web addresses.
class AutoImage {
public:
    using OnEnd = std::function<void(Image&, Ptr<Sprite>)>;

    static void Set(Ptr<Image> image, const std::string& assetPath)
    {
        Set(image, assetPath, false);
    }
    static void Set(Ptr<Image> image, const std::string& assetPath,
                    std::same_as<bool> auto isSetSize)
    {
        Set(image, assetPath, showOn(isSetSize));
    }
    static void Set(Ptr<Image> image, const std::string& assetPath, OnEnd onEnd);
    /// Ends when the image has its sprite; without one, or after a newer call, never.
    static Routine SetAsync(Ptr<Image> image, const std::string& assetPath, bool isSetSize = false);
    /// What loads it: from the web, or by its path, which takes the place of a sprite's name.
    static AutoRelease::Loader GetLoadFun(std::string& assetPath);

private:
    static OnEnd showOn(bool isSetSize);
};

/// The same in the scene.
class AutoSpriteRenderer {
public:
    using OnEnd = std::function<void(SpriteRenderer&, Ptr<Sprite>)>;

    static void Set(Ptr<SpriteRenderer> image, const std::string& name);
    static void Set(Ptr<SpriteRenderer> image, const std::string& name, OnEnd onEnd);
    static Routine SetAsync(Ptr<SpriteRenderer> image, const std::string& name);
    static AutoRelease::Loader GetLoadFun(std::string& assetPath)
    {
        return AutoImage::GetLoadFun(assetPath);
    }
};

/// Gives sounds to their sources by the names of their files, without ".wav".
class AutoAudioClip {
public:
    using OnEnd = std::function<void(AudioSource&, Ptr<AudioClip>)>;

    static void Set(Ptr<AudioSource> audio, const std::string& name);
    static void Set(Ptr<AudioSource> audio, const std::string& name, OnEnd onEnd);
    /// The callback gets the clip first and names the source that plays it, or none.
    static void Set(const std::string& name, std::function<Ptr<AudioSource>(Ptr<AudioClip>)> onEnd);
    static Routine SetAsync(Ptr<AudioSource> audio, const std::string& name);

private:
    static bool GetAssetPath(std::string& name);
};

/// Gives animators their controllers by the paths.
class AutoAnimatorRAT {
public:
    using OnEnd = std::function<void(Animator&, Ptr<AnimatorController>)>;

    static void Set(Ptr<Animator> animator, const std::string& assetPath);
    static void Set(Ptr<Animator> animator, const std::string& assetPath, OnEnd onEnd);
    static Routine SetAsync(Ptr<Animator> animator, const std::string& assetPath, OnEnd onEnd);
};

} // namespace Tovu
