#pragma once
#include "engine/draw/camera.h"
#include "engine/ui/hit_tester.h"

namespace TQ::UI {

class uBlur;

/// Switches the blur of the interface. What stays sharp stands below it and is drawn by a camera of
/// its own.
class UIBlurControl : public Component {
public:
    bool isBlur() const { return blurCamera && blurCamera->isEnabled(); }
    void setBlur(bool on);
    SceneObject& blurRect() const { return object(); }

    // Of the template:
    Ref<Camera> uiCamera;      // draws what becomes blurred
    Ref<Camera> blurCamera;    // draws what stays sharp
    Ref<SceneObject> backdrop; // between the two
    Ref<HitTester> hitTester;
    Ref<SceneObject> dialogRoot; // of dialogs that stay sharp

    void onCreated() override;

private:
    Ref<uBlur> effect_;

public:
    REFLECT_DERIVED(UIBlurControl, Component, uiCamera, blurCamera, backdrop, hitTester, dialogRoot,
                    isBlur, setBlur, blurRect)
};

} // namespace TQ::UI
