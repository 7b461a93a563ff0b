/*
 * These tests work on the settings: switches, signature, language, help and sign-out. reach()
 * enters the game and opens the panel by its button. Settings and language are shared by the whole
 * process, so tests that change them put them back. A change of language builds the interface
 * anew, and comesTo() waits for a text that only the new one has.
 */
#include "client/screen_test.h"

#include "app/game_quality.h"
#include "engine/platform/audio.h"
#include "engine/platform/device.h"
#include "engine/scene/scene.h"
#include "engine/ui/input_field.h"
#include "modules/player/player_module.h"
#include "panels/main/main_panel.h"
#include "panels/main/settings.h"
#include "panels/shop/shop_panel.h"
#include "ui/input/click_areas.h"

using namespace TQ;
using namespace TQ::UI;

namespace {

struct Settings : ScreenTest {
    // The language outlives the test. Without this, later tests would look for Chinese captions in
    // another language.
    ~Settings() override { Lang::SetLang(Lang::defaultLang); }

    SettingPanel& reach()
    {
        enter();
        tap("设置");
        return shown<SettingPanel>();
    }
    /// The interface is built anew, with this text in it.
    void comesTo(std::string_view text)
    {
        EXPECT_TRUE(client.until([&] { return reads(text); }));
        settle();
    }
};

} // namespace

TEST_F(Settings, SwitchesActAtOnceAndAreKeptAtTheEnd)
{
    auto& panel = reach();
    picture("settings");
    EXPECT_FALSE(panel.teamInviteTog->isOn());
    tap(panel.teamInviteTog);
    tap(panel.musicMuteTog);
    // A tap hits the middle of the slider, hence the volume of about 0.5 expected below.
    tap(panel.soundVolSld);
    EXPECT_FALSE(PlayerModule::instance->OnlyAcceptTeamInviteFromFriend);
    for (auto source : Scene::current().findAll<AudioSource>())
        EXPECT_TRUE(!source->loop || source->mute);
    tap(panel.closeUbutton);
    // Memory is cleared before loading, so the values below can only come from what closing the
    // panel has stored.
    GameQuality::current = {};
    GameQuality::Load();
    EXPECT_FALSE(GameQuality::current.isOpenMusic);
    EXPECT_NEAR(GameQuality::current.musicEffectVolume, 0.5, 0.02);
    GameQuality::current = {};
}

TEST_F(Settings, ASignatureWithoutBannedWordsIsSent)
{
    auto& card = *reach().commonPlayerInfo;
    // The first text holds a banned word and is stopped in the client, so the log below has one
    // request, for the second.
    for (auto text : {"有示例坏词", "天快亮了"}) {
        tap(card.signBtn);
        Scene::current().findAny<InputField>()->setText(text);
        tap("确定");
    }
    EXPECT_TRUE(reads("文本中包含敏感字符"));
    EXPECT_EQ(asked(), R"(11/1 {"notice":"天快亮了"})");
    EXPECT_EQ(card.signTxt->text(), "天快亮了");
}

TEST_F(Settings, AnotherLanguageBuildsTheInterfaceAnew)
{
    reach();
    tap("语言 Language");
    picture("languages");
    // Choosing the language in use is refused with a message, and the question stays open until it
    // is cancelled.
    tap("简体中文");
    tap("确定");
    EXPECT_TRUE(reads("与当前语言一致"));
    tap("取消");
    tap("English");
    tap("确定");
    comesTo("Shop");
    EXPECT_FALSE(shows("SettingPanel"));
    picture("en_main");
    page<SocialPage>();
    picture("en_social");
    EXPECT_EQ(page<ShopPanel>().treasure->normalTreasureBox->boxNameTxt->text(), "Supply chest");
    picture("en_shop");
    for (auto mode : {ShowMode::Player, ShowMode::Skill, ShowMode::Sect}) {
        hidePanel("MainPanel");
        open<MainPanel>(mode);
        picture(filled("en_{0}", mode));
    }
    open("StorePanel");
    picture("en_store");
    EXPECT_TRUE(reads("Market"));

    open<SettingPanel>();
    picture("en_settings");
    for (auto caption : {"Language", "繁體中文", "OK"})
        tap(caption);
    comesTo("設定");
    tap("設定");
    tap("退出登入");
    picture("tr_login");
    EXPECT_TRUE(reads("餘燼之路"));
}

TEST_F(Settings, JapaneseAndKoreanDevicesReadEnglish)
{
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    for (auto language : {device::Japanese, device::Korean}) {
        // The setting keeps the device's language, and the new start reads it from storage. Only
        // the texts fall back to English.
        GameQuality::current.lang = language; // as their first run notes it
        GameQuality::Save();
        client.start();
        ASSERT_TRUE(client.reachesLogin());
        EXPECT_EQ(Lang::current->systemLanguage, language);
        EXPECT_EQ(Lang::To("商店"), "Shop");
    }
}

TEST_F(Settings, HelpShowsItsText)
{
    enter();
    tap(*open("StorePanel").object().find("Body/Help"));
    picture("help");
    EXPECT_NE(shown<HelpPanel>().text->text().find("库存"), std::string::npos);
    // A help number without text gives an empty panel.
    EXPECT_EQ(open<HelpPanel>(5).text->text(), "");
}

/// The second finger lifts from what is still closing.
TEST_F(Settings, NothingOpensBesideTheSignOut)
{
    auto& panel = reach();
    auto others = panel.object().allInChildren<OpenPanel>();
    // The button is found by the panel it opens.
    auto language = std::ranges::find(others, "SwitchLangTips", &OpenPanel::panelName);
    ASSERT_NE(language, others.end());
    Vector2 points[] = {pointOf(panel.signoutBtn->object()), pointOf((*language)->object())};
    // Both fingers go down within one frame and lift within the next, so the sign-out and the
    // other button are released together.
    for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
        for (int32_t finger : {0, 1})
            input::setTouch(finger, phase, points[finger]);
        client.frames(1);
    }
    EXPECT_TRUE(client.until([this] { return shows("LoginPanel"); }));
    // Leaves time for a panel that would open late.
    client.frames(30);
    EXPECT_FALSE(shows("SwitchLangTips"));
}
