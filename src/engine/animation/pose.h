#pragma once
#include "engine/animation/animator_controller.h"
#include "engine/scene/object.h"

struct ClipMoment {
    const AnimationClip* clip = nullptr; // none: the values from before
    float time = 0;
};

/// Everything that the clips of a controller write on one tree, with the values from before.
class AnimationPose {
public:
    AnimationPose(SceneObject& root, const AnimatorController& controller);

    /// Shows `now`, mixed with what fades out; `weight` is that of the former.
    void show(const ClipMoment& now, const ClipMoment& before = {}, float weight = 1);
    /// Writes the values from before, whatever was written since.
    void restore();

private:
    using Values = std::array<float, 4>;
    /// One value on one object.
    struct Target {
        enum What : uint8_t {
            Active,
            Position,
            Rotation,
            Scale,
            RectPosition,
            RectSizeDelta,
            RectAnchorMin,
            RectAnchorMax,
            RectPivot,
            Number, // a flag, an integer or floats in a component
            Picture
        };
        std::string node, name;
        What what;
        Ref<SceneObject> object;
        Ref<Component> component;
        std::string_view field;
        void* address = nullptr; // in the component
        Kind kind = Kind::Float;
        size_t count = 0;
        Values first{}, shown{};
        Ref<Sprite> firstPicture, shownPicture;
    };

    int findTarget(SceneObject& root, const ClipTrack& track);
    static bool connect(Target& target);
    static bool connectField(Target& target);
    static void read(Target& target);
    static void write(Target& target, const Values& values, Sprite* picture);
    void sample(const ClipMoment& moment, std::vector<Values>& values,
                std::vector<Sprite*>& pictures) const;

    std::vector<Target> targets_;
    std::unordered_map<const AnimationClip*, std::vector<int>> tracks_; // to places in targets_
    std::vector<Values> values_, fading_;
    std::vector<Sprite*> pictures_, fadingPictures_;
};
