/*
 * Turns a scrollbar's value into a position in steps, moves the marker there and calls back when
 * it is close enough to a whole step.
 */
#include "ui/widgets/scroll_bar_bind_obj.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

ScrollBarBindObj::ScrollBarBindObj(Scrollbar& scrollbar, SceneObject& target, int32_t maxindex,
                                   std::function<void(int32_t)> onArriveIndex)
    : target(&target), scrollBar(&scrollbar), maxIndex(maxindex),
      onArriveIndex(std::move(onArriveIndex))
{
    listener = scrollbar.onValueChanged.add(
        [self = Ref(this)](float value) { self->OnValueChanged(value); });
    // The parameter was moved into the member, so the member is passed.
    HOTFIX_CTOR(scrollbar, target, maxindex, this->onArriveIndex);
}

float ScrollBarBindObj::GetCurCellWidth(float index) const
{
    HOTFIX(GetCurCellWidth, index);
    return scallOffset + midWidth * index + midWidth / 2;
}

void ScrollBarBindObj::OnValueChanged(float value)
{
    HOTFIX(OnValueChanged, value);
    // With maxIndex 4, a value of 0.5 is step 2 and puts the marker at 15 + 240 + 60 = 315. At
    // 0.51 it is 2.04, too far from 2 to be reported.
    float at = std::clamp(value, 0.0f, 1.0f) * maxIndex, step = std::round(at);
    temp = {GetCurCellWidth(at), 0};
    if (target && target->rect())
        target->rect()->setAnchoredPosition(temp.xy());
    if (onArriveIndex && std::abs(at - step) < dis)
        onArriveIndex(int32_t(step));
}

void ScrollBarBindObj::Dispose()
{
    HOTFIX(Dispose);
    // Ends the listening before the references are dropped. The destructor calls this too.
    if (listener)
        listener->end();
    onArriveIndex = nullptr;
    target = nullptr;
    scrollBar = nullptr;
}

} // namespace TQ::UI
