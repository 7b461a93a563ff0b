/*
 * Turns presses, drags and move events into a number and lays out the handle from it by its
 * anchors. Pointer input runs through placeUnder(), setPlace() and set(), which limits the value,
 * stores it, lays the parts out and tells the listeners. Direction is dealt with where a place
 * meets the screen or a move, so values know nothing of it.
 */
#include "engine/ui/slider.h"

#include "engine/ui/screen_points.h"

void SlidingControl::cover(SceneObject* part, float from, float to) const
{
    if (!part || !part->rect())
        return;
    if (isReversed())
        std::tie(from, to) = std::pair(1 - to, 1 - from);
    auto& rect = *part->rect();
    Vector2 min = rect.anchorMin(), max = rect.anchorMax();
    (isVertical() ? min.y : min.x) = from;
    (isVertical() ? max.y : max.x) = to;
    rect.setAnchors(min, max);
}

/// The pointer's place along the way that the handle's middle can take.
std::optional<float> SlidingControl::placeUnder(const PointerEvent& event) const
{
    auto way = handle_ ? handle_->parent() : Ptr(&object());
    auto local = way && way->rect()
                     ? screenPoint::toLocal(*way, event.position, event.pressCamera())
                     : std::nullopt;
    if (!local)
        return {};
    Rect area = way->rect()->rect();
    float length = isVertical() ? area.height : area.width;
    float at = isVertical() ? local->y - area.y : local->x - area.x;
    // The handle's middle stays half a handle away from both ends. With a length of 200 and a size
    // of 0.2 it has 160 to go, so a pointer at 100 gives (100 - 20) / 160 = 0.5. The result may
    // lie outside 0 to 1; the value is limited later.
    float room = length * (1 - handleSize());
    if (room <= 0)
        return {};
    float place = (at - length * handleSize() / 2) / room;
    return isReversed() ? 1 - place : place;
}

void SlidingControl::onPointerDown(PointerEvent& event)
{
    Control::onPointerDown(event);
    auto under = isPressed() ? placeUnder(event) : std::nullopt;
    if (!under)
        return;
    bool onHandle = handle_ && screenPoint::isInside(*handle_, event.position, event.pressCamera());
    grip_ = onHandle ? place() - *under : 0; // the handle doesn't jump when it is taken
    if (!onHandle)
        setPlace(*under);
}

void SlidingControl::onDrag(PointerEvent& event)
{
    if (!isPrimary(event) || !isUsable())
        return;
    if (auto under = placeUnder(event))
        setPlace(*under + grip_);
}

void SlidingControl::onMove(AxisEvent& event)
{
    float step = isVertical() ? event.move.y : event.move.x;
    if (step == 0 || !isUsable())
        return;
    setPlace(place() + (isReversed() ? -step : step) * 0.1f);
    event.used = true;
}

void SlidingControl::onEnabled()
{
    Control::onEnabled();
    show();
}

void SlidingControl::onFieldChanged(std::string_view name)
{
    Control::onFieldChanged(name);
    show();
}

void SlidingControl::set(float value, bool notify)
{
    value = allowed(value);
    // NaN passes through the limits and equals nothing, not even itself, so it needs its own test.
    // An equal value stops here, which also ends the loop when a listener sets it again.
    if (value_ == value || std::isnan(value))
        return;
    value_ = value;
    show();
    if (notify)
        onValueChanged.fire(value);
}

float Slider::allowed(float value) const
{
    if (wholeNumbers_)
        value = std::round(value);
    // The lower limit is applied last and wins if the two are crossed; std::clamp() would be
    // undefined then.
    return std::max(std::min(value, maxValue_), minValue_);
}

void Slider::setMinValue(float value)
{
    minValue_ = value;
    set(value_, true);
    // The place changes even if the value doesn't: 5 moves from 0.5 to 1/6 when 0 to 10 becomes 4
    // to 10.
    show();
}

void Slider::setMaxValue(float value)
{
    maxValue_ = value;
    set(value_, true);
    show();
}

float Slider::place() const
{
    return maxValue_ > minValue_ ? (value_ - minValue_) / (maxValue_ - minValue_) : 0;
}

void Slider::setPlace(float place)
{
    setValue(minValue_ + (maxValue_ - minValue_) * std::clamp(place, 0.0f, 1.0f));
}

void Slider::show()
{
    float at = std::clamp(place(), 0.0f, 1.0f);
    cover(fill_.get(), 0, at);
    cover(handle_.get(), at, at);
}

void Scrollbar::setSize(float size)
{
    size_ = std::clamp(size, 0.0f, 1.0f);
    show();
}

void Scrollbar::show()
{
    // The start can only take what the handle leaves free: value 1 and size 0.2 give 0.8 to 1.
    float start = value_ * (1 - size_);
    cover(handle_.get(), start, start + size_);
}

DESCRIBE(Slider);
DESCRIBE(Ref<Slider>);
DESCRIBE(Scrollbar);
