/*
 * Turns a press and a release on the same piece of a rich text into a click that carries the
 * piece's node. Both handlers look the piece up in the text's render cache.
 */
#include "ui/richtext/symbol_text_event.h"

#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"
#include "ui/richtext/symbol_text.h"

namespace QEL {

void SymbolTextEvent::onEnabled()
{
    HOTFIX(onEnabled);
    if (!d_symbolText)
        d_symbolText = get<SymbolText>();
}

SymbolTextEvent::Piece SymbolTextEvent::pieceAt(const PointerEvent& event) const
{
    auto canvas = d_symbolText ? d_symbolText->canvas() : nullptr;
    if (!canvas)
        return {};
    auto point = screenPoint::toLocal(d_symbolText->object(), event.position, canvas->camera());
    if (!point)
        return {};
    float height = d_symbolText->rect().size().y;
    // The cache counts y down from the top, so the local y is turned over: in a height of 100, a y
    // of 80 becomes 20.
    auto piece = d_symbolText->renderCache().Get({point->x, height - point->y});
    return piece ? Piece{piece->node, piece->m_Rect} : Piece();
}

void SymbolTextEvent::onPointerDown(PointerEvent& event)
{
    HOTFIX(onPointerDown, event);
    pressed_ = pieceAt(event);
}

void SymbolTextEvent::onPointerUp(PointerEvent& event)
{
    HOTFIX(onPointerUp, event);
    if (event.dragging) // the press has become a drag, maybe on the same piece
        return;
    Piece piece = pieceAt(event);
    // The place must match as well as the node: pressing one line of a long link and releasing on
    // another is no click. The test of the node keeps two misses from counting as a match.
    if (piece.node && piece == pressed_)
        OnClick.fire(piece.node);
}

} // namespace QEL
