#pragma once
#include "engine/ui/event_kinds.h"
#include "engine/ui/ui_event.h"
#include "ui/richtext/nodes.h"

namespace QEL {

class SymbolText;

/// Tells which piece of a rich text was clicked: pressed and released.
class SymbolTextEvent : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    Ref<SymbolText> d_symbolText; // none: the one beside it
    UiEvent<Ptr<NodeBase>> OnClick;

    void onEnabled() override;
    void onDisabled() override { pressed_ = nullptr; }
    void onPointerDown(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;

private:
    Ptr<NodeBase> nodeAt(const PointerEvent& event) const;

    Ref<NodeBase> pressed_;

    REFLECT_DERIVED(SymbolTextEvent, Component, d_symbolText, OnClick)
};

} // namespace QEL
