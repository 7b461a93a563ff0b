#include "app/app.h"
#include "engine/animation/animator.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "ui/state/element_agent.h"
#include "ui/state/state_root.h"
#include "ui/widgets/anim_sprites.h"
#include "ui/widgets/gradient.h"

namespace TQ::UI::State {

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
    auto with = [](const Element& element, auto& use, auto& data) {
        T* target = element.GetTarget<T>();
        if (target)
            use(*target, data);
        return target != nullptr;
    };
    return {[=](auto& element, auto& data) { return with(element, read, data); },
            [=](auto& element, auto& data) { return with(element, write, data); }, isSmooth};
}

template <class V>
const V& given(const V& value)
{
    return value;
}
template <class V>
Ptr<V> given(const Ref<V>& value)
{
    return value.get();
}

/// Where one value of the data belongs to one property.
template <class T, class Value, class Get, class Set>
ElementAgent plain(Value value, Get get, Set set, bool isSmooth = false)
{
    return of<T>(
        [=](T& target, Data& data) { std::invoke(value, data) = std::invoke(get, target); },
        [=](T& target, const Data& data) {
            std::invoke(set, target, given(std::invoke(value, data)));
        },
        isSmooth);
}

/// The same for values that can be approached.
template <class T, class Value, class Get, class Set>
ElementAgent smooth(Value value, Get get, Set set)
{
    return plain<T>(value, get, set, true);
}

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
void setY(Transform& place, float y)
{
    auto& now = place.localPosition();
    place.setLocalPosition({now.x, y, now.z});
}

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

Vector4 insets(const RectTransform& rect)
{
    Vector2 min = rect.offsetMin(), max = rect.offsetMax();
    return {min.x, -max.x, -max.y, min.y};
}
void setInsets(RectTransform& rect, const Vector4& insets)
{
    auto& [left, right, top, bottom] = insets;
    rect.setOffsetMin({left, bottom});
    rect.setOffsetMax({-right, -top});
}

void setClip(AudioSource& source, Ptr<AudioClip> clip)
{
    source.clip = clip;
    if (clip)
        source.play();
    else
        source.stop();
}

void readImage(const Image& image, Data& data)
{
    data.sprite = image.sprite();
}
void writeImage(Image& image, const Data& data)
{
    image.setSprite(data.sprite.get());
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
    gradient.onFieldChanged({});
}

int32_t state(const StateRoot& root)
{
    return root.CurrentState();
}
void setState(StateRoot& root, int32_t state)
{
    root.CurrentState(state);
}

std::string noName(const Animator&)
{
    return {};
}

bool forgetName(const Element&, Data& data)
{
    data.strValue.clear();
    return true;
}
bool playByName(const Element&, const Data& data)
{
    if (PlaySound::PlaySoundAction)
        PlaySound::PlaySoundAction(data.strValue);
    return true;
}

const std::map<Type, ElementAgent>& agents()
{
    static const std::map<Type, ElementAgent> all = {
        {Type::Go,
         plain<SceneObject>(&Data::isEnable, &SceneObject::activeSelf, &SceneObject::setActive)},
        {Type::UImage, of<Image>(readImage, writeImage)},
        {Type::UText, plain<Text>(&Data::strValue, &Text::text, &Text::setText)},
        {Type::UTextFont, plain<Text>(&Data::font, &Text::font, &Text::setFont)},
        {Type::UAlpha, smooth<::Graphic>(x, alpha, setAlpha)},
        {Type::UWidth, smooth<RectTransform>(x, width, &RectTransform::setWidth)},
        {Type::UHeight, smooth<RectTransform>(x, height, &RectTransform::setHeight)},
        {Type::UColor, smooth<::Graphic>(&Data::color32, &::Graphic::color, &::Graphic::setColor)},
        {Type::UMaterial,
         plain<::Graphic>(&Data::material, &::Graphic::material, &::Graphic::setMaterial)},
        {Type::UGradient, of<Gradient>(readGradient, writeGradient)},
        {Type::GroupAlpha, smooth<CanvasGroup>(x, &CanvasGroup::alpha, &CanvasGroup::setAlpha)},
        {Type::Behaviour,
         plain<Component>(&Data::isEnable, &Component::isEnabled, &Component::setEnabled)},
        {Type::Graphic,
         plain<::Graphic>(&Data::isEnable, &::Graphic::isHitTarget, &::Graphic::setHitTarget)},
        {Type::PlayCartoon,
         plain<AnimSprites>(&Data::cartoon, &AnimSprites::GetCurrent, &AnimSprites::SetCurrent)},
        {Type::Pos, smooth<Transform>(&Data::vector3, &Transform::localPosition,
                                      &Transform::setLocalPosition)},
        {Type::PosY, smooth<Transform>(x, y, setY)},
        {Type::AnchoredPos,
         smooth<RectTransform>(&Data::vector3, &RectTransform::anchoredPosition, setAnchored)},
        {Type::Rect, smooth<RectTransform>(&Data::vector4, insets, setInsets)},
        {Type::AnchoredPosY, smooth<RectTransform>(x, anchoredY, setAnchoredY)},
        {Type::Rotate, smooth<Transform>(&Data::vector3, &Transform::localEulerAngles,
                                         &Transform::setLocalEulerAngles)},
        {Type::Scale,
         smooth<Transform>(&Data::vector3, &Transform::localScale, &Transform::setLocalScale)},
        {Type::StateRoot, plain<StateRoot>(&Data::intValue, state, setState)},
        {Type::PlayAnim, plain<Animator>(&Data::strValue, noName, &Animator::play)},
        {Type::SoundByName, {forgetName, playByName, false}},
        {Type::SoundByRes, plain<AudioSource>(&Data::clip, &AudioSource::clip, setClip)},
        {Type::Sprite2D,
         plain<SpriteRenderer>(&Data::sprite, &SpriteRenderer::sprite, &SpriteRenderer::setSprite)},
    };
    return all;
}

} // namespace

Ptr<Component> Element::namedComponent() const
{
    auto type = component.empty() ? &typeOf<Component>() : findType(component);
    return type ? target->get(*type) : nullptr;
}

Ptr<const ElementAgent> Element::Agent() const
{
    auto found = agents().find(type);
    return found == agents().end() ? nullptr : &found->second;
}

} // namespace TQ::UI::State
