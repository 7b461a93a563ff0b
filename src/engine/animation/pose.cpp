/*
 * Connects the tracks of a controller's clips with what they move, and writes the values of a
 * moment there. The constructor finds each target once and reads its present value as the default,
 * so the objects must stand in their default state by then. show() samples one or two clips into
 * arrays parallel to targets_, blends them and writes what has changed; restore() puts the
 * defaults back.
 */
#include "engine/animation/pose.h"

#include "engine/console.h"

// The order is that of Target::What: connect() turns the place in this list into the value of
// `what`.
static constexpr std::string_view ownTargets[] = {
    "active",         "position",       "rotation",       "scale",      "rect.position",
    "rect.sizeDelta", "rect.anchorMin", "rect.anchorMax", "rect.pivot",
};

AnimationPose::AnimationPose(SceneObject& root, const AnimatorController& controller)
{
    // A clip's list runs parallel to its tracks and holds places in targets_, or -1 for a track
    // that found nothing, so sample() can use the same index for both.
    for (auto clip : controller.clips())
        for (auto& track : clip->tracks)
            tracks_[clip].push_back(findTarget(root, track));
    for (auto& target : targets_)
        read(target);
}

int AnimationPose::findTarget(SceneObject& root, const ClipTrack& track)
{
    // Tracks of different clips that move the same thing share one target, which lets a fade blend
    // them.
    for (size_t i = 0; i < targets_.size(); ++i)
        if (targets_[i].node == track.node && targets_[i].name == track.target)
            return int(i);
    Target target;
    target.node = track.node;
    target.name = track.target;
    target.object = track.node.empty() ? Ptr(&root) : root.find(track.node);
    if (!target.object || !connect(target)) {
        console::warning("a clip moves {0} of \"{1}\", which {2} doesn't have", track.target,
                         track.node, root.name());
        return -1;
    }
    targets_.push_back(target);
    return int(targets_.size()) - 1;
}

bool AnimationPose::connect(Target& target)
{
    auto own = std::ranges::find(ownTargets, target.name);
    if (own == std::end(ownTargets))
        return connectField(target);
    target.what = Target::What(own - ownTargets);
    // One number for active, three for position, rotation and scale, two for the rectangle, which
    // the object must have.
    target.count = target.what == Target::Active ? 1 : target.what < Target::RectPosition ? 3 : 2;
    return target.what < Target::RectPosition || target.object->rect();
}

static Component* componentOf(SceneObject& object, std::string_view className)
{
    for (auto component : object.components())
        for (auto type = &component->type(); type; type = type->base())
            if (type->name == className || type->shortName() == className)
                return component;
    return nullptr;
}

/// "Image.color", or "Image.color.a" for a part of it.
bool AnimationPose::connectField(Target& target)
{
    std::string_view name = target.name;
    size_t dot = name.find('.');
    Component* component =
        dot == name.npos ? nullptr : componentOf(*target.object, name.substr(0, dot));
    if (!component)
        return false;
    const Type* type = &component->type();
    // Gives the address of the whole object, which is what the dynamic type() describes.
    void* address = dynamic_cast<void*>(component);
    for (name = name.substr(dot + 1); !name.empty();) {
        // For "Image.color.a" the first round steps into color and the second into its a, moving
        // address and type along. `field` keeps the outermost name, color, for onFieldChanged().
        dot = std::min(name.find('.'), name.size());
        auto field = type->field(name.substr(0, dot));
        if (!field || field->fixed)
            return false;
        if (target.field.empty())
            target.field = field->name;
        address = field->at(castObject(address, *type, *field->owner));
        type = &field->type();
        name.remove_prefix(std::min(dot + 1, name.size()));
    }
    target.component = component;
    target.address = address;
    target.kind = type->kind;
    target.what = type == &typeOf<Ref<Sprite>>() ? Target::Picture : Target::Number;
    target.count = 1;
    if (type->kind == Kind::Object) { // a vector, a colour
        target.count = type->size / sizeof(float);
        // The value arrays hold four floats, so larger objects and those with other parts are
        // refused.
        bool floats = target.count <= 4;
        type->eachField([&](auto& part) { floats &= part.type().kind == Kind::Float; });
        return floats;
    }
    return target.what == Target::Picture || type->kind == Kind::Float ||
           type->kind == Kind::Bool || type->kind == Kind::Int32;
}

static void put(std::array<float, 4>& values, const Vector3& v)
{
    values = {v.x, v.y, v.z, 0};
}

void AnimationPose::read(Target& target)
{
    auto& object = *target.object;
    auto rect = object.rect();
    switch (target.what) {
    case Target::Active:
        target.first = {object.activeSelf() ? 1.0f : 0.0f};
        break;
    case Target::Position:
        put(target.first, object.localPosition());
        break;
    case Target::Rotation:
        put(target.first, object.localEulerAngles());
        break;
    case Target::Scale:
        put(target.first, object.localScale());
        break;
    case Target::RectPosition:
        put(target.first, rect->anchoredPosition());
        break;
    case Target::RectSizeDelta:
        put(target.first, rect->sizeDelta());
        break;
    case Target::RectAnchorMin:
        put(target.first, rect->anchorMin());
        break;
    case Target::RectAnchorMax:
        put(target.first, rect->anchorMax());
        break;
    case Target::RectPivot:
        put(target.first, rect->pivot());
        break;
    case Target::Picture:
        target.firstPicture = *static_cast<Ref<Sprite>*>(target.address);
        break;
    case Target::Number:
        if (target.kind == Kind::Bool)
            target.first[0] = *static_cast<bool*>(target.address);
        else if (target.kind == Kind::Int32)
            target.first[0] = float(*static_cast<int32_t*>(target.address));
        else
            std::memcpy(&target.first, target.address, target.count * sizeof(float));
    }
    // The objects show these values already, so show() needn't write them again.
    target.shown = target.first;
    target.shownPicture = target.firstPicture;
}

void AnimationPose::write(Target& target, const Values& v, Sprite* picture)
{
    if (!target.object)
        return;
    target.shown = v;
    target.shownPicture = picture;
    auto& object = *target.object;
    auto rect = object.rect();
    Vector3 place{v[0], v[1], v[2]};
    switch (target.what) {
    case Target::Active:
        // In a fade from off to on, the object appears once the weight passes one half.
        return object.setActive(v[0] > 0.5f);
    case Target::Position:
        return object.setLocalPosition(place);
    case Target::Rotation:
        return object.setLocalEulerAngles(place);
    case Target::Scale:
        return object.setLocalScale(place);
    case Target::RectPosition:
        return rect->setAnchoredPosition(place.xy());
    case Target::RectSizeDelta:
        return rect->setSizeDelta(place.xy());
    case Target::RectAnchorMin:
        return rect->setAnchorMin(place.xy());
    case Target::RectAnchorMax:
        return rect->setAnchorMax(place.xy());
    case Target::RectPivot:
        return rect->setPivot(place.xy());
    case Target::Picture:
    case Target::Number:
        break;
    }
    // The address lies within the component and mustn't be written to once that is gone.
    if (!target.component)
        return;
    if (target.what == Target::Picture)
        *static_cast<Ref<Sprite>*>(target.address) = picture;
    else if (target.kind == Kind::Bool)
        *static_cast<bool*>(target.address) = v[0] > 0.5f;
    else if (target.kind == Kind::Int32)
        *static_cast<int32_t*>(target.address) = saturate<int32_t>(std::round(v[0]));
    else
        std::memcpy(target.address, &v, target.count * sizeof(float));
    // The value was written past any setter, so the component has to be told.
    target.component->onFieldChanged(target.field);
}

void AnimationPose::restore()
{
    // Writes without comparing, so changes that others made to these targets are undone too.
    for (auto& target : targets_)
        write(target, target.first, target.firstPicture.get());
}

void AnimationPose::sample(const ClipMoment& moment, std::vector<Values>& values,
                           std::vector<Sprite*>& pictures) const
{
    values.resize(targets_.size());
    pictures.resize(targets_.size());
    for (size_t i = 0; i < targets_.size(); ++i) {
        // Targets that the clip doesn't move get their defaults; without a clip that holds for all
        // of them.
        values[i] = targets_[i].first;
        pictures[i] = targets_[i].firstPicture.get();
    }
    auto tracks = tracks_.find(moment.clip);
    if (tracks == tracks_.end())
        return;
    for (size_t i = 0; i < tracks->second.size(); ++i) {
        int place = tracks->second[i];
        auto& keys = moment.clip->tracks[i].keys;
        if (place < 0 || keys.empty())
            continue;
        // `from` is the last key at or before the moment, `to` the one after it. Before the first
        // key and behind the last both are the same key, so the span is 0 and its value stays.
        // Between keys at 0.2 and 0.6 the moment 0.3 gives k = 0.25, or about 0.16 when Smooth.
        auto next = std::ranges::upper_bound(keys, moment.time, {}, &ClipKey::time);
        auto& from = next == keys.begin() ? *next : next[-1];
        auto& to = next == keys.end() ? from : *next;
        float span = to.time - from.time;
        float k = span > 0 ? std::clamp((moment.time - from.time) / span, 0.0f, 1.0f) : 0;
        if (from.easing == Easing::Step)
            k = 0;
        else if (from.easing == Easing::Smooth)
            k = k * k * (3 - 2 * k);
        // Numbers that this key lacks keep the default; those that just the next key lacks stay as
        // they are in this one.
        for (size_t j = 0; j < std::min(from.value.size(), targets_[place].count); ++j) {
            float end = j < to.value.size() ? to.value[j] : from.value[j];
            values[place][j] = k == 1 ? end : from.value[j] + (end - from.value[j]) * k;
        }
        pictures[place] = from.sprite.get();
    }
}

void AnimationPose::show(const ClipMoment& now, const ClipMoment& before, float weight)
{
    sample(now, values_, pictures_);
    if (weight < 1) {
        sample(before, fading_, fadingPictures_);
        for (size_t i = 0; i < targets_.size(); ++i)
            for (size_t j = 0; j < 4; ++j) {
                float from = fading_[i][j], to = values_[i][j];
                // Blended plainly, a turn from 350 to 10 degrees would run back through 340
                // degrees, so the target angle is set by deltaAngle() instead.
                if (targets_[i].what == Target::Rotation)
                    to = from + deltaAngle(from, to);
                values_[i][j] = from + (to - from) * weight;
            }
    }
    // Compares with what was last written here, not with the object, so a value changed elsewhere
    // stays until the animated one changes. Pictures aren't blended: the new clip's shows from the
    // start of a fade.
    for (size_t i = 0; i < targets_.size(); ++i)
        if (values_[i] != targets_[i].shown || targets_[i].shownPicture != pictures_[i])
            write(targets_[i], values_[i], pictures_[i]);
}
