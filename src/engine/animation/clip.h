#pragma once
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"

class AnimationClip;

/// Something that happens at a moment of a clip: the operation of that name is called on the
/// components beside the animator.
struct ClipEvent {
    float time = 0; // seconds
    int32_t intParameter = 0;
    std::string stringParameter;
    Ref<Component> objectParameter;
    std::string operation;
    Ref<AnimationClip> clip; // that raised it; filled in by the animator

    REFLECT(ClipEvent, time, intParameter, stringParameter, objectParameter, operation, clip)
};

/// How a value goes on to the next key.
enum class Easing : uint8_t { Linear, Smooth, Step };

struct ClipKey {
    float time = 0;
    std::vector<float> value; // as many as the target has
    Ref<Sprite> sprite;       // of a sprite's track
    Easing easing = Easing::Linear;

    REFLECT(ClipKey, time, value, sprite, easing)
};

/// The values of one target over time.
struct ClipTrack {
    std::string node; // the path from the animator's object; empty: itself
    /// "active", "position", "rotation" (degrees), "scale"; of the rectangle "rect.position",
    /// "rect.sizeDelta", "rect.anchorMin", "rect.anchorMax", "rect.pivot"; or a component's field:
    /// "Image.color", "Image.sprite", "CanvasGroup.alpha".
    std::string target;
    std::vector<ClipKey> keys; // by time

    REFLECT(ClipTrack, node, target, keys)
};

/// A movement that animators play. All who play it share it.
///
///     {"length": 0.3, "tracks": [{"node": "Window", "target": "scale", "keys": [
///         {"time": 0, "value": [0.5, 0.5, 1], "easing": "Smooth"}, {"time": 0.3, "value": [1, 1,
///         1]}]}]}
class AnimationClip : public Asset {
public:
    float length = 0; // seconds
    bool loops = false;
    std::vector<ClipTrack> tracks;
    std::vector<ClipEvent> events; // in any order

    /// Reads a ".anim" file. Throws BadContent.
    static std::unique_ptr<Asset> load(ByteView file, const std::string& path);

    REFLECT_DERIVED(AnimationClip, Asset, length, loops, tracks, events)
};

DESCRIBED_ONCE(AnimationClip);
