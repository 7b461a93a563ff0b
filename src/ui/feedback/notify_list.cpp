/*
 * Queues texts and shows them as toasts, at most one new toast per late update. Each update first
 * retires old toasts, which may free a place, then shows the next text if there is room, and
 * finally pushes overlapping toasts apart. Retired toasts go to Pools and are used again before
 * another copy is made.
 */
#include "ui/feedback/notify_list.h"

#include "engine/content/clone.h"
#include "engine/reflection/hotfix.h"

namespace TQ::UI {

void NotifyList::Init()
{
    HOTFIX(Init);
    m_HintTextQue.clear();
    templateItem->object().setActive(false);
    startY = templateItem->targetY();
    height = templateItem->object().rect()->size().y;
}

void NotifyList::AddText(const std::string& text)
{
    HOTFIX(AddText, text);
    constexpr size_t mostWaiting = 50; // others' doings may cause them faster than they show
    // Only waiting texts are compared; one already on screen can be queued again.
    if (std::ranges::find(m_HintTextQue, text) != m_HintTextQue.end())
        return;
    if (m_HintTextQue.size() >= mostWaiting)
        m_HintTextQue.pop_front();
    m_HintTextQue.push_back(text);
}

void NotifyList::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    removeExpired();
    if (!m_HintTextQue.empty() && hasRoom()) {
        std::string text = std::move(m_HintTextQue.front());
        m_HintTextQue.pop_front();
        ShowHintGo(text);
    }
    pushApart();
}

void NotifyList::removeExpired()
{
    HOTFIX(removeExpired);
    // Runs backwards, so that erasing moves only entries already checked.
    for (size_t i = Currents.size(); i-- > 0;) {
        NotifyItem& item = *Currents[i];
        if (Clock::time() - item.StartTime() < totalTime && item.alpha() > 0)
            continue;
        item.Release();
        Pools.push_back(&item);
        Currents.erase(Currents.begin() + ptrdiff_t(i));
    }
}

bool NotifyList::hasRoom() const
{
    HOTFIX(hasRoom);
    if (Currents.empty())
        return true;
    const NotifyItem& newest = *Currents.back();
    // With a height of 40 and a newest toast 20 taller than one line, that toast must have risen
    // 50 before the next may start.
    return int32_t(Currents.size()) < ShowMaxCount &&
           newest.targetY() - startY >= height + newest.extraHeight() / 2;
}

void NotifyList::ShowHintGo(const std::string& text)
{
    HOTFIX(ShowHintGo, text);
    NotifyItem& item = take();
    Currents.push_back(&item);
    // The fade starts at totalTime - alphaTime, so 1.5 and 0.5 make it run from second 1 to the
    // end.
    item.OnShow(text, endY, endYTime, totalTime - alphaTime, 0, alphaTime);
}

NotifyItem& NotifyList::take()
{
    HOTFIX(take);
    if (Pools.empty()) {
        SceneObject& made = clone(templateItem->object(), &object());
        made.setActive(true);
        made.get<NotifyItem>()->Init();
        return *made.get<NotifyItem>();
    }
    NotifyItem& item = *Pools.front();
    Pools.pop_front();
    item.object().setActive(true);
    return item;
}

/// Newer toasts push the older ones up.
void NotifyList::pushApart()
{
    HOTFIX(pushApart);
    // Goes from the newest to the oldest so that a push carries on upwards: one-line toasts of
    // height 40 at 30, 50 and 60 end at 30, 70 and 110.
    for (size_t i = Currents.size(); i-- > 1;) {
        NotifyItem& older = *Currents[i - 1];
        NotifyItem& newer = *Currents[i];
        float lowest = newer.targetY() + height + (newer.extraHeight() + older.extraHeight()) / 2;
        if (older.targetY() >= lowest)
            continue;
        older.setTargetY(lowest);
        // Otherwise its own rise would go on and set it back to targetEndY.
        older.isSetY = false;
    }
}

} // namespace TQ::UI
