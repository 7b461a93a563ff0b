#pragma once
#include "engine/ui/scroll_view.h"

/// A scroll view inside of another one that scrolls the other way. Where a drag begins decides
/// which of the two it moves. The wheel moves the outer one where the inner one has no way to go.
class VHScroller : public ScrollView {
public:
    Ref<ScrollView> parentScroll; // the nearest one above it where none is set
    bool isVertical = false;
    std::function<void()> ParentOnEndDragFunction, ThisOnEndDragFunction;

    void onStart() override;
    void onDisabled() override;
    void onPotentialDrag(PointerEvent& event) override;
    void onBeginDrag(PointerEvent& event) override;
    void onDrag(PointerEvent& event) override;
    void onEndDrag(PointerEvent& event) override;
    void onScroll(PointerEvent& event) override;

private:
    bool wants(Vector2 delta) const;

    bool isSelf = false;           // it moves itself now
    std::optional<int32_t> finger; // whose drag that is

public:
    REFLECT_DERIVED(VHScroller, ScrollView, parentScroll, isVertical, ParentOnEndDragFunction,
                    ThisOnEndDragFunction)
};

/// A scroll view that tells its owner of drags.
class ScrollOnBeginEndDrag : public ScrollView {
public:
    std::function<void()> onBegonDrag, onEndDrag_;

    void onBeginDrag(PointerEvent& event) override;
    void onEndDrag(PointerEvent& event) override;
    void onDisabled() override;

private:
    std::optional<int32_t> finger; // whose drag that is

public:
    REFLECT_DERIVED(ScrollOnBeginEndDrag, ScrollView, onBegonDrag, onEndDrag_)
};
