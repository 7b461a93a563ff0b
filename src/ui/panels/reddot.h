#pragma once
#include "app/markers/badge.h"
#include "engine/scene/object.h"

namespace TQ::UI {

enum class ReddotType : int32_t {
    FriendApply,
    FriendGift,
    ChatMessage, // of one chat
    TotalCahtMessage,
    SingleChatMessage, // private ones
    MainUIBarrack,     // these two show nothing
    PanterUIAdventure
};

/// A red dot that looks by itself whether there is something new.
class Reddot : public Component {
public:
    using GetCount = std::function<int32_t(int64_t chatId)>;

    void SetChatReddot(int64_t chatId, GetCount getReddotCount);
    void UpdateByType();

    void onCreated() override;
    void onLateUpdate() override { UpdateByType(); }

    ReddotType type{};
    Ref<SceneObject> icon;
    int64_t ChatId = 0;
    GetCount GetReddotCount;

private:
    Shared<IBadge> badge_; // asks the modules

public:
    REFLECT_DERIVED(Reddot, Component, type, icon, ChatId, UpdateByType)
};

} // namespace TQ::UI
