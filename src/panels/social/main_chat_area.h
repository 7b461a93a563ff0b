#pragma once
#include "panels/widgets/role_widgets.h"

namespace TQ::NetProto {
struct ContentVo;
}

namespace TQ::UI {

/// The latest message of the chat, in one line. Its template is Kit/ChatStrip.
class MainChatArea : public Component {
public:
    void OnInit();
    /// It goes on listening while its screen is hidden.
    void OnShow();

    Ref<StateRoot> channel; // 0: nothing yet, 1: the world, 2: any other
    Ref<CommonName> commonName;
    Ref<Text> contentTxt;
    EventAgent Event;

private:
    void Clear();
    void Show(const NetProto::ContentVo& message);

    std::weak_ptr<const void> session; // whose messages it shows

    REFLECT_DERIVED(MainChatArea, Component, channel, commonName, contentTxt, OnInit, OnShow, Event)
};

} // namespace TQ::UI
