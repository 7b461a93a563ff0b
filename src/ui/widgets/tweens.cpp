#include "ui/widgets/tweens.h"

#include "engine/draw/light.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/platform/audio.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace UI {

// Looks

void TweenAlpha::find()
{
    if (std::exchange(found_, true))
        return;
    group_ = get<CanvasGroup>();
    if (!group_)
        graphic_ = get<Graphic>();
}

float TweenAlpha::value()
{
    HOTFIX(value);
    find();
    return group_ ? group_->alpha() : graphic_ ? graphic_->color().a : 0;
}

void TweenAlpha::setValue(float alpha)
{
    HOTFIX(setValue, alpha);
    find();
    if (group_)
        return group_->setAlpha(alpha);
    if (!graphic_)
        return;
    Color color = graphic_->color();
    color.a = alpha;
    graphic_->setColor(color);
}

void TweenColor::find()
{
    if (std::exchange(found_, true) || (graphic_ = get<Graphic>()) ||
        (sprite_ = get<SpriteRenderer>()) || (renderer_ = get<Renderer>()))
        return;
    light_ = get<Light>();
}

Color TweenColor::value()
{
    HOTFIX(value);
    find();
    if (graphic_)
        return graphic_->color();
    if (sprite_)
        return sprite_->color();
    if (renderer_ && renderer_->material())
        return renderer_->material()->color();
    return light_ ? light_->color : Color();
}

void TweenColor::setValue(Color color)
{
    HOTFIX(setValue, color);
    find();
    if (graphic_)
        graphic_->setColor(color);
    if (sprite_)
        sprite_->setColor(color);
    if (renderer_ && renderer_->material())
        renderer_->material()->setColor(color);
    if (light_) {
        light_->color = color;
        light_->setEnabled(color.r + color.g + color.b > 0.01f);
    }
}

float TweenFill::value()
{
    HOTFIX(value);
    auto image = get<Image>();
    return image ? image->fillAmount() : 0;
}

void TweenFill::setValue(float amount)
{
    HOTFIX(setValue, amount);
    if (auto image = get<Image>())
        image->setFillAmount(amount);
}

float TweenVolume::value()
{
    HOTFIX(value);
    auto source = get<AudioSource>();
    return source ? source->volume : 0;
}

void TweenVolume::setValue(float volume)
{
    HOTFIX(setValue, volume);
    if (auto source = get<AudioSource>())
        source->volume = volume;
}

// Place

Vector3 TweenAnchoredPosition::value()
{
    HOTFIX(value);
    return object().addRect().anchoredPosition3D();
}

void TweenAnchoredPosition::setValue(Vector3 position)
{
    HOTFIX(setValue, position);
    object().addRect().setAnchoredPosition3D(position);
}

Vector3 TweenPosition::value()
{
    HOTFIX(value);
    return object().localPosition();
}

void TweenPosition::setValue(Vector3 position)
{
    HOTFIX(setValue, position);
    object().setLocalPosition(position);
}

Vector3 TweenWorldPosition::value()
{
    HOTFIX(value);
    return object().position();
}

void TweenWorldPosition::setValue(Vector3 position)
{
    HOTFIX(setValue, position);
    object().setPosition(position);
}

Vector3 TweenRotation::value()
{
    HOTFIX(value);
    return object().localEulerAngles();
}

void TweenRotation::setValue(Vector3 angles)
{
    HOTFIX(setValue, angles);
    object().setLocalEulerAngles(angles);
}

/// A part of the shortest turn from one rotation to another.
static Quaternion turned(const Quaternion& from, const Quaternion& to, float part)
{
    Quaternion turn = to * from.inverse();
    float side = turn.w < 0 ? -1.0f : 1.0f;
    float angle = 2 * std::acos(std::min(1.0f, std::abs(turn.w))) / degrees;
    return Quaternion::around(Vector3(turn.x, turn.y, turn.z) * side, angle * part) * from;
}

void TweenRotation::OnUpdate(float factor, bool isFinished)
{
    HOTFIX(OnUpdate, factor, isFinished);
    factor = std::clamp(factor, 0.0f, 1.0f);
    if (quaternionLerp)
        object().setLocalRotation(turned(Quaternion::euler(from), Quaternion::euler(to), factor));
    else
        setValue(blend(from, to, factor));
}

Vector3 TweenScale::value()
{
    HOTFIX(value);
    return object().localScale();
}

void TweenScale::setValue(Vector3 scale)
{
    HOTFIX(setValue, scale);
    object().setLocalScale(scale);
}

// Size

int32_t TweenWidth::value()
{
    HOTFIX(value);
    return int32_t(roundEven(object().addRect().size().x));
}

void TweenWidth::setValue(int32_t width)
{
    HOTFIX(setValue, width);
    object().addRect().setWidth(float(width));
}

int32_t TweenHeight::value()
{
    HOTFIX(value);
    return int32_t(roundEven(object().addRect().size().y));
}

void TweenHeight::setValue(int32_t height)
{
    HOTFIX(setValue, height);
    object().addRect().setHeight(float(height));
}

float TweenSizeScale::value()
{
    HOTFIX(value);
    auto target = get<SizeScale>();
    return target ? target->value() : 1;
}

void TweenSizeScale::setValue(float scale)
{
    HOTFIX(setValue, scale);
    if (auto target = get<SizeScale>())
        target->setValue(scale);
}

} // namespace UI
