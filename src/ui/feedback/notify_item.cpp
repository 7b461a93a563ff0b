/*
 * Animates one toast and sizes its background. OnShow() sets the goals and speeds of a rise and a
 * fade, late updates carry both out by the toast's age, and Release() restores the state from
 * which the next OnShow() starts. Init() must come first, as it records the start position and the
 * height of one line.
 */
#include "ui/feedback/notify_item.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

void NotifyItem::setTargetY(float y)
{
    HOTFIX(setTargetY, y);
    ownRect().setAnchoredPosition({ownRect().anchoredPosition().x, y});
}

void NotifyItem::Init()
{
    HOTFIX(Init);
    object().setLocalScale({1, 1, 1});
    startPos = ownRect().anchoredPosition();
    minHeight = rect->rect()->size().y;
}

void NotifyItem::OnShow(const std::string& text, float endY, float endYTime, float alphaDelay,
                        float alpha, float alphaTime)
{
    HOTFIX(OnShow, text, endY, endYTime, alphaDelay, alpha, alphaTime);
    content->setText(text);
    startTime = Clock::time();

    isSetAlpha = true;
    targetAlpha = alpha;
    targetAlphaTotaltime = alphaTime;
    targetAlphaDelay = alphaDelay;
    // From alpha 1 to 0 in 0.5 seconds gives -2 a second.
    targetAlphaSpeed = (alpha - this->alpha()) / alphaTime;

    isSetY = true;
    targetEndY = endY;
    targetEndYTotaltime = endYTime;
    targetEndYSpeed = (endY - startPos.y) / endYTime;

    fitBackground();
}

/// A text that is too long for one line wraps, and its background grows with it.
void NotifyItem::fitBackground()
{
    HOTFIX(fitBackground);
    float width = content->preferredWidth();
    if (!content->horizontalOverflow())
        width = std::min(width, content->rect().size().x);
    // With 40 of margin, a text 200 wide would need 240 and gets the minWidth of 300; one of 400
    // gets 440, unless it wraps at its own box.
    rect->rect()->setWidth(std::max(width + 40, minWidth));
    rect->rect()->setHeight(std::max(content->preferredHeight() + 16, minHeight));
}

void NotifyItem::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    float age = float(Clock::time() - startTime);
    if (isSetY)
        rise(age);
    if (isSetAlpha)
        fade(age);
}

void NotifyItem::rise(float age)
{
    HOTFIX(rise, age);
    // The last step sets the exact goal, so uneven frames leave no error. NotifyList clears isSetY
    // to end a rise early.
    isSetY = age < targetEndYTotaltime;
    setTargetY(isSetY ? targetY() + Clock::deltaTime() * targetEndYSpeed : targetEndY);
}

void NotifyItem::fade(float age)
{
    HOTFIX(fade, age);
    if (age < targetAlphaDelay)
        return;
    isSetAlpha = age - targetAlphaDelay < targetAlphaTotaltime;
    fadeGroup->setAlpha(isSetAlpha ? alpha() + Clock::deltaTime() * targetAlphaSpeed : targetAlpha);
}

void NotifyItem::Release()
{
    HOTFIX(Release);
    object().setActive(false);
    ownRect().setAnchoredPosition(startPos);
    // Needed before reuse: OnShow() derives the fade's speed from the current alpha, which is 0
    // after a full fade.
    fadeGroup->setAlpha(1);
    content->setText("");
    isSetY = isSetAlpha = false;
    targetEndY = targetEndYTotaltime = targetEndYSpeed = 0;
    targetAlpha = targetAlphaTotaltime = targetAlphaDelay = targetAlphaSpeed = 0;
}

} // namespace TQ::UI
