/*
 * Pairs each kind of element with two functions, one reading a property of its target into
 * ElementStateData and one writing it back. An Element's type() picks the agent from one table by
 * number. The agents' closures look the target up on each call, so one instance can serve all
 * elements of its kind. The builders of, plain, object and smooth make such agents from getters
 * and setters, with small adapters where a class has no fitting pair. findObjects turns paths in
 * the data into the assets or cartoons that the object kinds write, so it has to run before those
 * are set.
 */
#include "app/app.h"
#include "engine/animation/animator.h"
#include "engine/content/asset_archive.h"
#include "engine/content/references.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "foundation/values/str2enum.h"
#include "ui/state/element_agent.h"
#include "ui/state/state_root.h"
#include "ui/widgets/anim_sprites.h"
#include "ui/widgets/gradient.h"

namespace TQ::UI::State {

// Stays silent while App::my is null, so states can be set without a running app. The member is
// static: assigning another function replaces this one for all elements.
std::function<void(const std::string&)> PlaySound::PlaySoundAction = [](auto& name) {
    if (App::my)
        App::my->soundMgr.PlayOnceSound(name);
};

namespace {

using Data = ElementStateData;

/// For a T among the targets: `read(T&, Data&)` and `write(T&, const Data&)`.
template <class T, class Read, class Write>
ElementAgent of(Read read, Write write, bool isSmooth = false)
{
    // `use` runs only with a target in hand, so the functions given to `of` can take it by
    // reference and need no null check of their own.
    auto with = [](const Element& element, auto& use, auto& data) {
        T* target = element.GetTarget<T>();
        if (target)
            use(*target, data);
        return target != nullptr;
    };
    // Both closures copy `with` and their function, so they refer to nothing of this call after it
    // has returned.
    return {[=](auto& element, auto& data) { return with(element, read, data); },
            [=](auto& element, auto& data) { return with(element, write, data); }, isSmooth};
}

/// Where one value of the data belongs to one property.
template <class T, class Value, class Get, class Set>
ElementAgent plain(Value value, Get get, Set set, bool isSmooth = false)
{
    // std::invoke takes a pointer to a data member as well as a lambda such as x. Value has to
    // yield a reference into the data, because the read assigns through it.
    return of<T>(
        [=](T& target, Data& data) { std::invoke(value, data) = std::invoke(get, target); },
        [=](T& target, const Data& data) { std::invoke(set, target, std::invoke(value, data)); },
        isSmooth);
}

/// The same for what the data point at, if that is a V.
template <class T, class V, class Get, class Set>
ElementAgent object(Get get, Set set)
{
    // Storing a Ref<V> fixes the type, so what is read here can be found again by as<V>() in the
    // write.
    return of<T>([=](T& target, Data& data) { data.obj = Ref<V>(std::invoke(get, target)); },
                 [=](T& target, const Data& data) { std::invoke(set, target, data.obj.as<V>()); });
}

/// The same for values that can be approached.
template <class T, class Value, class Get, class Set>
ElementAgent smooth(Value value, Get get, Set set)
{
    return plain<T>(value, get, set, true);
}

// Kinds with a single number keep it in vector3.x and leave y and z alone: a width of 120 is x =
// 120. `auto&` takes const data too, so reading and writing share it.
constexpr auto x = [](auto& data) -> auto&
{
    return data.vector3.x;
};

// Properties that the classes don't have in this form:

float alpha(const ::Graphic& graphic)
{
    return graphic.color().a;
}
void setAlpha(::Graphic& graphic, float alpha)
{
    // The colour can only be set as a whole here, so the current one is read first to keep red,
    // green and blue.
    Color color = graphic.color();
    color.a = alpha;
    graphic.setColor(color);
}

float width(const RectTransform& rect)
{
    return rect.size().x;
}
float height(const RectTransform& rect)
{
    return rect.size().y;
}

float y(const Transform& place)
{
    return place.localPosition().y;
}
// With the target at (3, 5, 1) and y = 8 the new position is (3, 8, 1).
void setY(Transform& place, float y)
{
    auto& now = place.localPosition();
    place.setLocalPosition({now.x, y, now.z});
}

// The data hold three numbers, an anchored position two, so z is dropped.
void setAnchored(RectTransform& rect, const Vector3& position)
{
    rect.setAnchoredPosition(position.xy());
}
float anchoredY(const RectTransform& rect)
{
    return rect.anchoredPosition().y;
}
void setAnchoredY(RectTransform& rect, float y)
{
    rect.setAnchoredPosition({rect.anchoredPosition().x, y});
}

// In the order left, right, top, bottom, with the signs of offsetMax turned round: offsetMin (10,
// 20) and offsetMax (-30, -40) give (10, 30, 40, 20), which setInsets turns back into the same
// offsets.
Vector4 insets(const RectTransform& rect)
{
    Vector2 min = rect.offsetMin(), max = rect.offsetMax();
    return {min.x, -max.x, -max.y, min.y};
}
void setInsets(RectTransform& rect, const Vector4& insets)
{
    // The names are bound by position, so their order has to match what insets returns.
    auto& [left, right, top, bottom] = insets;
    rect.setOffsetMin({left, bottom});
    rect.setOffsetMax({-right, -top});
}

void setClip(AudioSource& source, Ptr<AudioClip> clip)
{
    // The clip goes in before play() starts it. Setting the clip that is there already calls
    // play() again, and null stops the source.
    source.clip = clip;
    if (clip)
        source.play();
    else
        source.stop();
}

// Leaves isEnable as it was, since writeImage uses it as an instruction and not as a property of
// the image.
void readImage(const Image& image, Data& data)
{
    data.obj = Ref(image.sprite());
}
void writeImage(Image& image, const Data& data)
{
    image.setSprite(data.obj.as<Sprite>());
    // For this kind isEnable asks for the sprite's own size instead of switching something on. It
    // has to follow setSprite, as the size comes from the sprite that is set.
    if (data.isEnable)
        image.setNativeSize();
}

void readGradient(const Gradient& gradient, Data& data)
{
    data.topColor = gradient.gradientTop;
    data.bottomColor = gradient.gradientBottom;
}
void writeGradient(Gradient& gradient, const Data& data)
{
    gradient.gradientTop = data.topColor;
    gradient.gradientBottom = data.bottomColor;
    // The colours are written straight into the fields, so the change is announced by hand, once
    // after both.
    gradient.onFieldChanged({});
}

// CurrentState names both a getter and a setter, so plain could not deduce which one is meant by
// its address; this function and setState settle that.
int32_t state(const StateRoot& root)
{
    return root.CurrentState();
}
void setState(StateRoot& root, int32_t state)
{
    // An element can drive another root this way; nothing happens there if it is in that state
    // already.
    root.CurrentState(state);
}

// plain needs a getter, but the animator isn't asked what it plays: reading just empties strValue.
std::string noName(const Animator&)
{
    return {};
}

// Answers true without looking at the element, since a sound needs no target and false would say
// that one is absent.
bool forgetName(const Element&, Data& data)
{
    data.strValue.clear();
    return true;
}
bool playByName(const Element&, const Data& data)
{
    // Anyone may have emptied the function, and calling an empty std::function throws.
    if (PlaySound::PlaySoundAction)
        PlaySound::PlaySoundAction(data.strValue);
    return true;
}

/// One for each kind, in their order.
const std::array<Ptr<const ElementAgent>, size_t(Type::Max)>& factorys()
{
    // Built once, on the first call, and kept until the program ends, so the pointers in the table
    // below stay valid.
    static const ElementAgent
        GoEA =
            plain<SceneObject>(&Data::isEnable, &SceneObject::activeSelf, &SceneObject::setActive),
        UImageEA = of<Image>(readImage, writeImage),
        UTextEA = plain<Text>(&Data::strValue, &Text::text, &Text::setText),
        UTextFontEA = object<Text, Font>(&Text::font, &Text::setFont),
        UAlphaEA = smooth<::Graphic>(x, alpha, setAlpha),
        UWidthEA = smooth<RectTransform>(x, width, &RectTransform::setWidth),
        UHeightEA = smooth<RectTransform>(x, height, &RectTransform::setHeight),
        UColorEA = smooth<::Graphic>(&Data::color32, &::Graphic::color, &::Graphic::setColor),
        UMaterialEA = object<::Graphic, Material>(&::Graphic::material, &::Graphic::setMaterial),
        UGradientEA = of<Gradient>(readGradient, writeGradient),
        GroupAlphaEA = smooth<CanvasGroup>(x, &CanvasGroup::alpha, &CanvasGroup::setAlpha),
        EABehaviour =
            plain<Component>(&Data::isEnable, &Component::isEnabled, &Component::setEnabled),
        UGraphicEA =
            plain<::Graphic>(&Data::isEnable, &::Graphic::isHitTarget, &::Graphic::setHitTarget),
        PlayCartoon =
            object<AnimSprites, Cartoon>(&AnimSprites::GetCurrent, &AnimSprites::SetCurrent),
        PositionEA = smooth<Transform>(&Data::vector3, &Transform::localPosition,
                                       &Transform::setLocalPosition),
        PositionYEA = smooth<Transform>(x, y, setY),
        RPositionEA =
            smooth<RectTransform>(&Data::vector3, &RectTransform::anchoredPosition, setAnchored),
        RRectEA = smooth<RectTransform>(&Data::vector4, insets, setInsets),
        RPositionYEA = smooth<RectTransform>(x, anchoredY, setAnchoredY),
        RotateEA = smooth<Transform>(&Data::vector3, &Transform::localEulerAngles,
                                     &Transform::setLocalEulerAngles),
        ScaleEA =
            smooth<Transform>(&Data::vector3, &Transform::localScale, &Transform::setLocalScale),
        StateRootEA = plain<StateRoot>(&Data::intValue, state, setState),
        PlayAnim = plain<Animator>(&Data::strValue, noName, &Animator::play),
        PlaySound = {forgetName, playByName, false},
        PlayAudioSound = object<AudioSource, AudioClip>(&AudioSource::clip, setClip),
        Sprite2DEA =
            object<SpriteRenderer, Sprite>(&SpriteRenderer::sprite, &SpriteRenderer::setSprite);
    // The position is the number of the kind in Type: GoEA stands at 0, the null at 25, Sprite2DEA
    // at 26. A new kind needs its entry at its own number, or the later ones are given the wrong
    // agent. The compiler reports too many entries but not too few.
    static const std::array<Ptr<const ElementAgent>, size_t(Type::Max)> all = {
        &GoEA,           &UImageEA,    &UTextEA,     &UTextFontEA, &UAlphaEA,     &UWidthEA,
        &UHeightEA,      &UColorEA,    &UMaterialEA, &UGradientEA, &GroupAlphaEA, &EABehaviour,
        &UGraphicEA,     &PlayCartoon, &PositionEA,  &PositionYEA, &RPositionEA,  &RRectEA,
        &RPositionYEA,   &RotateEA,    &ScaleEA,     &StateRootEA, &PlayAnim,     &PlaySound,
        &PlayAudioSound, nullptr,      &Sprite2DEA};
    return all;
}

} // namespace

Ptr<Component> Element::namedComponent() const
{
    // Without a name the search is for the base class, so any component will do; a name that has
    // no type gives null.
    auto type = component.empty() ? &typeOf<Component>() : findType(component);
    return type ? target->get(*type) : nullptr;
}

Type Element::type() const
{
    HOTFIX(type);
    return Str2Enum::To(type_, Type::Go);
}

Ptr<const ElementAgent> Element::Agent() const
{
    HOTFIX(Agent);
    return Factory::GetAgent(*this);
}

Ptr<const ElementAgent> Factory::GetAgent(const Element& element)
{
    HOTFIX_STATIC(GetAgent, element);
    // As size_t a negative number is a huge one, so the single comparison guards both ends of the
    // table.
    auto kind = size_t(element.type());
    return kind < factorys().size() ? factorys()[kind] : nullptr;
}

// Tries the path as an asset first, in the order sprite, font, material, sound, and the first hit
// wins. Cartoons in the scene are searched only after that.
static Any named(SceneObject& root, const std::string& path)
{
    for (auto type :
         {&typeOf<Sprite>(), &typeOf<Font>(), &typeOf<Material>(), &typeOf<AudioClip>()})
        if (Ptr<Asset> asset = findAsset(path, *type))
            return Ref(asset);
    // Goes outwards: the root's own subtree, then its parent's and so on to the top, so a cartoon
    // close by wins over one with the same path further away. The lookup asks for Cartoon, hence
    // the plain static_cast.
    for (Ptr around = &root; around; around = around->parent())
        if (auto film = findBelow(*around, path, typeOf<Cartoon>()))
            return Ref(static_cast<Cartoon*>(film));
    Log::Error("{0}: there is no {1} to show", root.name(), path);
    return {};
}

void Element::findObjects(SceneObject& root)
{
    HOTFIX(findObjects, root);
    // Data without a path are left alone. The result takes the path's place even if nothing was
    // found, so a further call neither searches nor logs again.
    for (auto& data : stateData)
        if (auto path = data.obj.get<std::string>())
            data.obj = named(root, std::string(*path));
}

} // namespace TQ::UI::State
