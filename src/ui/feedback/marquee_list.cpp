/*
 * Scrolls one text at a time across the band and keeps later ones in a queue. AddText() starts the
 * routine when it is idle; the routine then empties the queue itself and hides the object at the
 * end. isUpdateing tells the two apart.
 */
#include "ui/feedback/marquee_list.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

void MarqueeList::Init()
{
    HOTFIX(Init);
    text->setText("");
    object().setActive(false);
}

void MarqueeList::AddText(const std::string& text)
{
    HOTFIX(AddText, text);
    constexpr size_t mostWaiting = 50; // they may come faster than they scroll by
    if (isUpdateing) {
        // When 50 are waiting, the oldest makes way for the new one.
        if (notify.size() >= mostWaiting)
            notify.pop_front();
        return notify.push_back(text);
    }
    isUpdateing = true;
    this->text->setText("");
    object().setActive(true);
    start(scroll(text));
}

// Takes the text by value, as the routine outlives the caller's reference.
Routine MarqueeList::scroll(std::string first)
{
    for (std::string shown = std::move(first);;) {
        text->setText(shown);
        RectTransform& place = text->rect();
        float width = text->preferredWidth() + 10;
        place.setWidth(width);
        float y = place.anchoredPosition().y;
        place.setAnchoredPosition({startX, y});
        co_await nextFrame;

        // The text has to leave the band completely: with startX 500, endX -500 and a width of 210
        // it runs to -710, which takes 12.1 seconds at speed 100.
        float end = endX - width;
        for (float x = startX; x > end; co_await nextFrame) {
            x = std::max(end, x - Clock::deltaTime() * speed);
            place.setAnchoredPosition({x, y});
        }
        text->setText("");
        if (notify.empty())
            break;
        shown = std::move(notify.front());
        notify.pop_front();
    }
    isUpdateing = false;
    object().setActive(false);
}

/// That ended the routine.
void MarqueeList::onDisabled()
{
    HOTFIX(onDisabled);
    isUpdateing = false;
}

} // namespace TQ::UI
