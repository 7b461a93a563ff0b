/*
 * Enabling forgets the old point and starts a routine that parks the popup off the screen, waits a
 * frame and then computes its place from its size. A later change of size runs the same routine
 * again with the point it already has. LastBorder is shared by all instances and is written when a
 * popup is placed beside a point, not when it is placed beside another popup.
 */
#include "ui/widgets/match_position.h"

#include "engine/draw/screen.h"
#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"

namespace Movra::UI {

using Border = MatchPosition::Border;

// Works with centres in canvas units. With half.x 667, a point at 500, a gap of 20 and a width of
// 200, the right edge would reach 720, so the centre goes left to 500 - 120 = 380.
static Vector2 besidePoint(Vector2 point, const Vector3& offset, Vector2 size, Vector2 half)
{
    bool fits = point.x + offset.x + size.x < half.x;
    float way = offset.x + size.x / 2, top = point.y + offset.y;
    Vector2 place{fits ? point.x + way : point.x - way, top - size.y / 2};
    if (top - size.y <= -half.y)
        place.y = -half.y + size.y / 2;
    else if (top >= half.y)
        place.y = half.y - size.y / 2;
    return place;
}

static Vector2 besideLast(const Border& last, Vector2 size, Vector2 half)
{
    bool fits = last.Right() + size.x < half.x;
    float higher = (size.y - last.Size.y) / 2;
    Vector2 place{fits ? last.Right() + size.x / 2 : last.Left() - size.x / 2, last.Center.y};
    // The left side is the new popup's lower edge while both centres are level. For heights of 300
    // and 200 `higher` is 50, and raising by it brings the lower edges level.
    if (last.Bottom() - higher <= -half.y)
        place.y += higher;
    else if (last.Top() + higher >= half.y)
        place.y -= higher;
    return place;
}

RectTransform& MatchPosition::TargeTrans()
{
    HOTFIX(TargeTrans);
    if (!m_TargeTrans) {
        m_TargeTrans = &object();
        auto& rect = object().addRect();
        rect.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        rect.setPivot({0.5f, 0.5f});
    }
    return m_TargeTrans->addRect();
}

void MatchPosition::MatchLocalPosition()
{
    HOTFIX(MatchLocalPosition);
    auto canvas = object().inParents<Canvas>();
    float scale = canvas ? canvas->scaleFactor() : 1;
    Vector2 half = screen::size() / 2 / scale;
    auto& target = TargeTrans();
    if (!InputPos)
        InputPos = input::pointerPosition();
    if (basedOnLast || nextOneTimeBasedOnLast) {
        target.setAnchoredPosition(besideLast(LastBorder, target.size(), half));
        return;
    }
    Vector2 point = *InputPos / scale - half;
    target.setAnchoredPosition(besidePoint(point, m_offset, target.size(), half));
    LastBorder = {target.size(), target.anchoredPosition()};
}

Routine MatchPosition::MatchLocalPositionSync()
{
    HOTFIX(MatchLocalPositionSync);
    return placeInNextFrame();
}

Routine MatchPosition::placeInNextFrame()
{
    TargeTrans().setAnchoredPosition({10000, 0}); // out of sight
    co_await nextFrame;
    MatchLocalPosition();
}

void MatchPosition::startPlacing()
{
    stopAll("MatchLocalPositionSync");
    start(MatchLocalPositionSync(), "MatchLocalPositionSync");
}

void MatchPosition::onEnabled()
{
    InputPos.reset();
    startPlacing();
}

void MatchPosition::onRectChanged()
{
    // No point is known before the first placing has run, so earlier size changes don't restart
    // the wait.
    if (InputPos && isActiveAndEnabled())
        startPlacing();
}

} // namespace Movra::UI
