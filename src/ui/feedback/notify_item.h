#pragma once
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace TQ::UI {

/// One toast: rises from its start line, stays for a moment and fades out.
class NotifyItem : public Component {
public:
    void Init();
    void OnShow(const std::string& text, float endY, float endYTime, float alphaDelay, float alpha,
                float alphaTime);
    void Release();
    void onLateUpdate() override;

    float targetY() const { return ownRect().anchoredPosition().y; }
    void setTargetY(float y);
    float alpha() const { return fadeGroup->alpha(); }
    double StartTime() const { return startTime; }
    /// How much higher than one line's the background is.
    float extraHeight() const { return rect->rect()->size().y - minHeight; }

    Ref<Text> content;
    Ref<SceneObject> rect; // the background, as large as the text needs it
    Ref<CanvasGroup> fadeGroup;
    float minWidth = 300;
    float minHeight = 0; // the background's own height
    Vector2 startPos;
    double startTime = 0; // game time

    // The rise
    bool isSetY = false;
    float targetEndY = 0, targetEndYTotaltime = 0, targetEndYSpeed = 0;
    // The fade
    bool isSetAlpha = false;
    float targetAlpha = 0, targetAlphaTotaltime = 0, targetAlphaDelay = 0, targetAlphaSpeed = 0;

private:
    RectTransform& ownRect() const { return *object().rect(); }
    void rise(float age);
    void fade(float age);
    void fitBackground();

    REFLECT_DERIVED(NotifyItem, Component, content, rect, fadeGroup, minWidth, minHeight, startPos,
                    startTime, isSetY, targetEndY, targetEndYTotaltime, targetEndYSpeed, isSetAlpha,
                    targetAlpha, targetAlphaTotaltime, targetAlphaDelay, targetAlphaSpeed, Init,
                    OnShow, Release, targetY, setTargetY, alpha)
};

} // namespace TQ::UI
