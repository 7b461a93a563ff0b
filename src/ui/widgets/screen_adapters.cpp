/*
 * Small components that fit rectangles to a parent, the screen, a fixed size or another rectangle,
 * and two that copy values out for display. AutoScaling works once after its start and again
 * whenever OnScreenResize is called, while the others that set a size do so every frame. Those
 * running in the late update have the last word over sizes set in that frame's onUpdate.
 */
#include "ui/widgets/screen_adapters.h"

#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"

// Pictures

Routine AutoScaling::adaptLater()
{
    co_await nextFrame; // the parent has its size then
    OnScreenResize();
}

void AutoScaling::OnScreenResize()
{
    HOTFIX(OnScreenResize);
    auto image = get<Image>();
    auto parent = object().parent() ? object().parent()->rect() : nullptr;
    if (!image || !image->sprite() || !parent)
        return;
    // Starts from the sprite's size, not the present one, so repeated calls don't add up. A sprite
    // of 400 x 200 in a room of 800 x 600 first becomes 800 x 400, then 1200 x 600.
    Vector2 size = image->sprite()->size(), room = parent->size();
    float ratio = size.x / size.y;
    if (size.x < room.x) {
        size.x = std::trunc(room.x);
        size.y = std::trunc(size.x / ratio);
    }
    if (size.y < room.y) {
        size.y = std::trunc(room.y);
        size.x = std::trunc(size.y * ratio);
    }
    image->rect().setSize(size);
}

namespace TQ {
namespace UI {

void ScreenFull::onUpdate()
{
    HOTFIX(onUpdate);
    auto canvas = image ? image->canvas() : nullptr;
    auto picture = cast<Image>(image.get());
    auto raw = cast<RawImage>(image.get());
    if (!canvas || (!picture && !raw))
        return;
    // Without a sprite or texture the content counts as large as the screen, which gives a scale
    // of 1.
    Vector2 room = screen::size() / canvas->scaleFactor(), content = room;
    if (picture && picture->sprite())
        content = picture->sprite()->size();
    if (raw && raw->texture())
        content = raw->texture()->size();
    // The larger ratio covers both axes: 1000 x 1000 on 1334 x 750 gives 1.334, and the height
    // sticks out. Larger content is shrunk, unlike in AutoScaling.
    float scale = std::max(room.x / content.x, room.y / content.y);
    image->rect().setSizeDelta(content * scale);
}

// Sizes

void ScreenAdaptive::Set()
{
    HOTFIX(Set);
    RectTransform& rect = object().addRect();
    rect.setPivot({0.5f, 0.5f});
    rect.setSize(size);
}

} // namespace UI
} // namespace TQ

void uAnchor::onStart()
{
    HOTFIX(onStart);
    if (!rect)
        return;
    // An axis that the type doesn't name gets no offset. The rest is added to the present
    // position, so running this twice would move it twice.
    Vector2 offset = posOffset;
    if (offsetType == OffsetType::Null || offsetType == OffsetType::Y)
        offset.x = 0;
    if (offsetType == OffsetType::Null || offsetType == OffsetType::X)
        offset.y = 0;
    RectTransform& own = object().addRect();
    own.setAnchoredPosition(own.anchoredPosition() + offset);
}

void uAnchor::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    if (!rect || !rect->rect())
        return;
    // The size is computed afresh from the followed rectangle, so `sizeOffset` doesn't pile up
    // over the frames.
    Vector2 size = rect->rect()->size() + sizeOffset;
    if (sizeType == SizeType::WithAndHeight || sizeType == SizeType::Width)
        object().rect()->setWidth(size.x);
    if (sizeType == SizeType::WithAndHeight || sizeType == SizeType::Height)
        object().rect()->setHeight(size.y);
}

// For whoever looks

void CameraInfo::onUpdate()
{
    if (auto camera = get<Camera>())
        aspect = camera->aspect();
}

void TQ::RectInfo::onUpdate()
{
    // The copying goes one way: a value written into these members is overwritten here and doesn't
    // reach the rectangle.
    RectTransform& rect = object().addRect();
    anchorMax = rect.anchorMax();
    anchorMin = rect.anchorMin();
    offsetMax = rect.offsetMax();
    offsetMin = rect.offsetMin();
    anchoredPosition = anchoredPosition3D = rect.anchoredPosition();
}
