/*
 * Fills three panels and one list item from module state and passes the player's changes back. The
 * sound controls of SettingPanel act on GameQuality as soon as they change, while
 * GameQuality::Save is called once, on hide. A new signature goes from the dialog through the
 * shield check to PlayerModule, with a callback that redraws the card. The language list gives one
 * LangData to each item, and a tap leads through a confirmation to the switch. The help panel
 * merely translates the text it is shown with.
 */
#include "panels/main/settings.h"

#include "app/app.h"
#include "app/game_quality.h"
#include "app/sdk/unite_sdk.h"
#include "config/shield_config.h"
#include "modules/account/account_module.h"
#include "modules/common/common_module.h"
#include "modules/player/player_module.h"
#include "panels/widgets/fight_tips.h"
#include "ui/dialogs/dialog_panel.h"

namespace TQ::UI {

// The settings

void SettingPanel::OnInit()
{
    HOTFIX(OnInit);
    commonPlayerInfo->Init();
    BindSound();
    // The flag is the opposite of the toggle: on stores false, and OnRefresh negates it again to
    // show it.
    teamInviteTog->onValueChanged.add(
        [](bool isOn) { PlayerModule::instance->OnlyAcceptTeamInviteFromFriend = !isOn; });
    onClick(exchangeBtn, [] { showPanel("GiftTips"); });
    onClick(signoutBtn, [] { UniteSDK::current->Logout({}); });
}

void SettingPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    onPowerChange(Event, [self = Ref(this)] { self->ShowPlayer(); });
    OnRefresh(args);
}

void SettingPanel::BindSound()
{
    HOTFIX(BindSound);
    // Wraps a setter so that UpdateBackage follows each change, after the new value has been
    // passed on. The generic parameter lets one wrapper serve both the toggles and the sliders.
    auto storing = [](auto set) {
        return [set](auto value) {
            set(value);
            App::my->soundMgr.UpdateBackage();
        };
    };
    // The range is set before the listeners are added, so a value moved by the new limits cannot
    // reach the setters.
    for (auto& volume : {musicVolSld, soundVolSld}) {
        volume->setMinValue(0);
        volume->setMaxValue(1);
    }
    musicMuteTog->onValueChanged.add(storing(GameQuality::SetMusicEnable));
    musicVolSld->onValueChanged.add(storing(GameQuality::SetMusicVolume));
    soundMuteTog->onValueChanged.add(storing(GameQuality::SetMusicEffectEnable));
    soundVolSld->onValueChanged.add(storing(GameQuality::SetMusicEffectVolume));
}

void SettingPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    ShowPlayer();
    musicMuteTog->setSilently(GameQuality::GetMusicEnable());
    musicVolSld->setSilently(GameQuality::GetMusicVoume());
    soundMuteTog->setSilently(GameQuality::GetMusicEffectEnable());
    soundVolSld->setSilently(GameQuality::GetMusicEffectVolume());
    teamInviteTog->setSilently(!PlayerModule::instance->OnlyAcceptTeamInviteFromFriend);
}

void SettingPanel::OnHide()
{
    HOTFIX(OnHide);
    GameQuality::Save();
}

void SettingPanel::ShowPlayer()
{
    HOTFIX(ShowPlayer);
    commonPlayerInfo->SetData(CommonModule::PlayerInfo(*PlayerModule::instance),
                              [self = Ref(this)] { self->AskForSignature(); });
}

void SettingPanel::AskForSignature()
{
    HOTFIX(AskForSignature);
    DialogPanel::instance->ShowInputDialog(Lang::To("设置<size=45>留言</size>"), "",
                                           {.placeholderText = Lang::To("点击输入内容...")},
                                           [self = Ref(this)](auto text) { self->Sign(text); }, {});
}

void SettingPanel::Sign(const std::string& text)
{
    HOTFIX(Sign, text);
    // Matching text stops here: nothing is sent and the card stays as it is.
    if (ShieldConfig::isMatch(text))
        return toast("文本中包含敏感字符");
    PlayerModule::instance->SendUpdateNotice(text, [self = Ref(this)] { self->ShowPlayer(); });
}

// The language

static void switchTo(int32_t language)
{
    // Only a real change reaches SwitchLang; choosing the language in use just gives a toast.
    if (language == Lang::current->systemLanguage)
        return toast("与当前语言一致");
    Lang::SwitchLang(language);
}

void SwitchLangCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto entry = item.as<LangData>();
    // An item that is not LangData leaves the row as it was.
    if (!entry)
        return;
    txt_Name->setText(entry->langName);
    // The language is copied, so the answer to the dialog does not depend on the item any more.
    onClick(button, [language = entry->systemLanguage] {
        DialogPanel::instance->ShowDoubleBtn2(Lang::To("语言设置"),
                                              Lang::To("您确定要更改语言设置吗？"),
                                              [language] { switchTo(language); }, {});
    });
}

void SwitchLangTips::OnInit()
{
    HOTFIX(OnInit);
    lang_TileView->Init();
}

void SwitchLangTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    lang_TileView->SetDatas(AccountModule::instance->LangDataList());
}

// Help

void HelpPanel::OnInit()
{
    HOTFIX(OnInit);
}

void HelpPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    OnRefresh(args);
}

void HelpPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    // Arguments without a string empty the text, so that an earlier help text does not linger.
    auto help = args.get<std::string>();
    text->setText(help ? Lang::To(*help) : "");
}

} // namespace TQ::UI
