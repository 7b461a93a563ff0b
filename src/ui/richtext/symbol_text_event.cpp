#include "ui/richtext/symbol_text_event.h"

#include "engine/hotfix.h"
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

Ptr<NodeBase> SymbolTextEvent::nodeAt(const PointerEvent& event) const
{
    auto canvas = d_symbolText ? d_symbolText->canvas() : nullptr;
    if (!canvas)
        return nullptr;
    auto point = screenPoint::toLocal(d_symbolText->object(), event.position, canvas->camera());
    if (!point)
        return nullptr;
    float height = d_symbolText->rect().size().y;
    auto piece = d_symbolText->renderCache().Get({point->x, height - point->y});
    return piece ? piece->node : nullptr;
}

void SymbolTextEvent::onPointerDown(PointerEvent& event)
{
    HOTFIX(onPointerDown, event);
    pressed_ = nodeAt(event);
}

void SymbolTextEvent::onPointerUp(PointerEvent& event)
{
    HOTFIX(onPointerUp, event);
    Ptr<NodeBase> node = nodeAt(event);
    if (node && pressed_ == node)
        OnClick.fire(node);
}

} // namespace QEL
