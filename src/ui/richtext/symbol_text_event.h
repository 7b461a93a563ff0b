#pragma once
#include "engine/ui/event_kinds.h"
#include "engine/ui/ui_event.h"
#include "ui/richtext/nodes.h"

namespace QEL {

class SymbolText;

/// Tells which piece of a rich text was clicked: pressed and released.
class SymbolTextEvent : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    Ref<SymbolText> d_symbolText;   // none: the one beside it
    UiEvent<Ref<NodeBase>> OnClick; // none: a listener before has let the text go

    void onEnabled() override;
    void onDisabled() override { pressed_ = {}; }
    void onPointerDown(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;

private:
    /// One place of a node: a long one has several.
    struct Piece {
        Ref<NodeBase> node;
        Rect place;
        bool operator==(const Piece&) const = default;
    };
    Piece pieceAt(const PointerEvent& event) const;

    Piece pressed_;

    REFLECT_DERIVED(SymbolTextEvent, Component, d_symbolText, OnClick)
};

} // namespace QEL
