#pragma once
#include "engine/ui/text.h"

namespace TQ::UI {

/// Announcements that scroll from right to left over a band, one after the other. It is hidden
/// while there are none.
class MarqueeList : public Component {
public:
    void Init();
    /// Scrolls it at once, or after those that were there before.
    void AddText(const std::string& text);
    void onDisabled() override;

    Ref<Text> text;
    float startX = 0, endX = 0; // the right and the left end of the band
    float speed = 100;          // units a second of game time
    std::deque<std::string> notify;
    bool isUpdateing = false;

private:
    Routine scroll(std::string first);

    REFLECT_DERIVED(MarqueeList, Component, text, startX, endX, speed, isUpdateing, Init, AddText)
};

} // namespace TQ::UI
