/*
 * Switches the camera, canvas, effect, hit tester and backdrop of the blur together, so that the
 * state of the one camera can stand for all of them. Parts that are absent are passed over.
 */
#include "ui/panels/ui_blur_control.h"

#include "engine/reflection/hotfix.h"
#include "engine/scene/layers.h"
#include "ui/panels/u_blur.h"

namespace TQ::UI {

void UIBlurControl::onCreated()
{
    HOTFIX(onCreated);
    effect_ = uiCamera ? uiCamera->get<uBlur>() : nullptr;
    if (blurCamera)
        blurCamera->cullingMask |= 1 << layerNumber("UI");
    // The template may have left some parts on; this brings them to one state.
    setBlur(false);
}

void UIBlurControl::setBlur(bool on)
{
    HOTFIX(setBlur, on);
    Ptr<Component> together[] = {blurCamera.get(), get<Canvas>(), get<CanvasScaler>(),
                                 effect_.get(), hitTester.get()};
    for (Ptr<Component> component : together)
        if (component)
            component->setEnabled(on);
    if (backdrop)
        backdrop->setActive(on);
}

} // namespace TQ::UI
