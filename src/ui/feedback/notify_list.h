#pragma once
#include "ui/feedback/notify_item.h"

namespace TQ::UI {

/// The toasts: short texts that rise one above the other. Those that find no room wait.
class NotifyList : public Component {
public:
    void Init();
    /// Shown in one of the next late updates.
    void AddText(const std::string& text);
    void onLateUpdate() override;
    int updateOrder() const override { return 1; } // after the toasts have moved

    Ref<NotifyItem> templateItem; // hidden; each toast is a copy
    float endY = 0;               // where a toast stops rising
    float endYTime = 0.8f;        // seconds of the rise
    float totalTime = 1.5f;       // seconds of a toast's life
    float alphaTime = 0.5f;       // seconds of the fade at its end
    int32_t ShowMaxCount = 5;

    std::deque<std::string> m_HintTextQue;
    float startY = 0, height = 0; // of the template
    std::deque<Ref<NotifyItem>> Pools;
    std::vector<Ref<NotifyItem>> Currents; // the oldest first

private:
    void removeExpired();
    bool hasRoom() const;
    void ShowHintGo(const std::string& text);
    NotifyItem& take();
    void pushApart();

    REFLECT_DERIVED(NotifyList, Component, templateItem, endY, endYTime, totalTime, alphaTime,
                    ShowMaxCount, startY, height, Init, AddText)
};

} // namespace TQ::UI
