#pragma once
#include "app/markers/module_open.h"
#include "panels/social/main_chat_area.h"

namespace TQ::UI {

/// The player's card and the doors around the edge of a page. That page calls its steps.
class CommonMain : public Component {
public:
    void OnInit();
    void OnShow();
    void UpdateInfo();
    bool ShowGoogleAchievement() const;

    Ref<RoleInfo> roleInfo;
    Ref<Image> chatChannel;
    Ref<MainChatArea> chatArea;
    Ref<SceneObject> firstCharge, firstChargeEffect, activity, happyLottery;
    Ref<ModuleOpen> moduleOpen_WelfareCard;
    Ref<Button> googleAchievementBtn, rankingBtn;

    REFLECT_DERIVED(CommonMain, Component, roleInfo, chatChannel, chatArea, firstCharge,
                    firstChargeEffect, activity, happyLottery, moduleOpen_WelfareCard,
                    googleAchievementBtn, rankingBtn, OnInit, OnShow, UpdateInfo,
                    ShowGoogleAchievement)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::CommonMain);
