/*
 * The scale is not stored: it is the present width divided by the width at scale 1, which is
 * measured at creation and again after the screen has changed.
 */
#include "ui/widgets/size_scale.h"

#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"

namespace UI {

void SizeScale::onCreated()
{
    HOTFIX(onCreated);
    RectTransform& rect = object().addRect();
    startSize = rect.size();
    offsetMin = rect.offsetMin();
    offsetMax = rect.offsetMax();
    screenSize = screen::size();
}

float SizeScale::value()
{
    HOTFIX(value);
    // From a starting width of 200, setValue(1.5) makes 300, and this gives 1.5 back. A starting
    // width of zero counts as unscaled.
    return startSize.x > 0 ? object().rect()->size().x / startSize.x : 1;
}

void SizeScale::setValue(float scale)
{
    HOTFIX(setValue, scale);
    object().rect()->setSize(startSize * scale);
}

/// On another screen its size at the scale 1 is another one.
void SizeScale::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    if (std::exchange(screenSize, screen::size()) == screenSize)
        return;
    // The canvas must take the new screen size first, or the measuring below would use old sizes.
    if (auto canvas = object().inParents<Canvas>())
        canvas->root().fit();
    RectTransform& rect = *object().rect();
    Vector2 position = rect.anchoredPosition(), size = rect.sizeDelta();
    // Puts the original offsets back just long enough to read the new unscaled size, then restores
    // the saved size and position.
    rect.setOffsetMin(offsetMin);
    rect.setOffsetMax(offsetMax);
    startSize = rect.size();
    rect.setSizeDelta(size);
    rect.setAnchoredPosition(position);
}

} // namespace UI
