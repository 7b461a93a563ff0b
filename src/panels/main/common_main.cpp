/*
 * Keeps the player's card, the chat area and the entry buttons around a page up to date. The
 * owning page calls OnInit, OnShow and UpdateInfo itself; the last reads the modules afresh each
 * time.
 */
#include "panels/main/common_main.h"

#include "app/sdk/unite_sdk.h"
#include "config/config_value.h"
#include "modules/activity/activity_module.h"
#include "modules/charge/first_charge_module.h"
#include "modules/welfare/welfare_card_module.h"

namespace TQ::UI {

void CommonMain::OnInit()
{
    HOTFIX(OnInit);
    chatArea->OnInit();
    onClick(rankingBtn, [] { showPanel("RankingPanel", NetProto::RankingType::PLAYER_LEVEL); });
    setShown(googleAchievementBtn, ShowGoogleAchievement());
    if (ShowGoogleAchievement())
        onClick(googleAchievementBtn, [] { UniteSDK::current->ShowAchievements(); });
}

bool CommonMain::ShowGoogleAchievement() const
{
    HOTFIX(ShowGoogleAchievement);
    return Config::ConfigValue::IsGAOpen();
}

void CommonMain::OnShow()
{
    HOTFIX(OnShow);
    chatArea->OnShow();
}

void CommonMain::UpdateInfo()
{
    HOTFIX(UpdateInfo);
    roleInfo->UpdateSelf();
    bool hasLottery = false;
    // HasActivity also writes hasLottery, so this call must come before the line that uses it.
    setShown(activity, ActivityModule::instance->HasActivity(hasLottery));
    setShown(happyLottery, hasLottery);
    setShown(firstCharge, FirstChargeModule::instance->HasGetCount());
    setShown(firstChargeEffect, !FirstChargeModule::instance->HasFirstCharged);
    // While the welfare card is locked, its data is not requested.
    if (!moduleOpen_WelfareCard->isCanOpen())
        return;
    // Turning the pages leads past here: the next tap must count.
    auto passing = letPass(WelfareCardModule::MODULE, WelfareCardModule::LOAD);
    // The pass above has a name so that it lives through this call; an unnamed temporary would be
    // gone before it.
    WelfareCardModule::instance->SendLoad({});
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::CommonMain);
