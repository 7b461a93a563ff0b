/*
 * Works the debug panel as a tester would: granting rewards, filling in inputs, uploading logs,
 * converting tables and cutting the connection. Most tests enter, open a tab by its label and tap
 * buttons by theirs, then check the requests, the files or the texts that result. Pages build
 * their controls from a table of labels and method names, which the small Tools page exercises
 * directly. Server, log folder and converter are local substitutes, so nothing outside the test is
 * needed.
 */
#include "client/screen_test.h"
#include "standin/ftp_server.h"

#include "app/device_info.h"
#include "foundation/build_settings.h"
#include "foundation/log/logger.h"
#include "modules/item/item_module.h"
#include "panels/debug/gm_pages.h"

using namespace TQ;
using namespace TQ::UI;

namespace {

struct Gm : ScreenTest {
    // The tab is found by its visible label, so the panel must be open before the tap. Call
    // enter() first.
    GMPanel& at(std::string_view tab)
    {
        auto& panel = open<GMPanel>();
        tap(tab);
        return panel;
    }
    // Covers just the page being shown, in the order of its object tree. Tests address inputs by
    // index, so adding one in front shifts the others.
    static std::vector<InputField*> inputsOf(GMPanel& panel)
    {
        return panel.GetShowPage()->object().allInChildren<InputField>();
    }
};

// Its methods take none, one and two parameters: a bare button, a button with an input, and a case
// that is refused with an error. The names in buttons must match those given to REFLECT_DERIVED,
// as they are looked up by text.
struct Tools : GMPageBase {
    static constexpr ButtonMethod buttons[] = {{"敲门", "Knock"}, {"说话", "Say"}, {"加法", "Add"}};
    std::span<const ButtonMethod> buttonMethods() const override { return buttons; }

    void Knock() { done += "knock "; }
    void Say(const std::string& text) { done += text; }
    void Add(int32_t, int32_t) {}
    std::string done;
    REFLECT_DERIVED(Tools, GMPageBase, Knock, Say, Add)
};

} // namespace

TEST_F(Gm, TheBrowserGrantsInTheServersNumbering)
{
    enter();
    auto& browser = *open<GMPanel>().Get<UIGmRewardTwo>();
    picture("gm_browser");
    tap(row<GmRewardTwoItem>(browser.selectTitleView, 3));
    EXPECT_EQ(browser.rewardTypeTitleView->items().size(), 8);
    tap(row<GmRewardTwoItem>(browser.rewardTypeTitleView, 1));
    auto& jade = row<GmShowRewardTwoItem>(browser.rewardSoTitleView, 0);
    // An empty amount must send nothing, so the single request below comes from the second tap,
    // with 70.
    jade.field->setText("");
    tap(jade.button);
    jade.field->setText("70");
    tap(jade.button);
    EXPECT_EQ(asked(), R"(-999/1 {"rewardType":0,"code":1,"num":70})");

    auto& gm = *GmModule::instance;
    auto parts = gm.GetCodeType(gm.GetRewardType()[2]).value();
    ASSERT_EQ(parts.size(), 6u);
    EXPECT_EQ(parts[1].strType, "CLOTHES");
    EXPECT_EQ(gm.GetRewardSOList(parts[1])->at(0).code, 10002);
    EXPECT_FALSE(gm.GetCodeType({.strType = "FASHION"}));
}

TEST_F(Gm, ThreeNumbersMakeAReward)
{
    enter();
    auto inputs = inputsOf(at("奖励"));
    ASSERT_EQ(inputs.size(), 3u);
    inputs[0]->setText("2");
    inputs[1]->setText("1101");
    tap("发送奖励");
    EXPECT_EQ(asked(), "");
    inputs[2]->setText("4");
    tap("发送奖励");
    picture("gm_reward");
    EXPECT_EQ(ItemModule::instance->GetItemAmount(1101), 4);
}

TEST_F(Gm, ItRemembersThePageAndWhatWasAccepted)
{
    enter();
    auto inputs = inputsOf(at("调试"));
    picture("gm_debug");
    tap("开始引导");
    EXPECT_TRUE(reads("请输入开始引导"));
    // The accepted id comes first and the refused one second. If refused input were remembered as
    // well, the reopened panel would show "nothing".
    for (auto goods : {"jade_60", "nothing"}) {
        inputs[1]->setText(goods);
        tap("充值");
    }
    EXPECT_TRUE(reads("请输入正确的商品ID!"));
    EXPECT_EQ(asked(), R"(-999/10 {"chargeId":"jade_60"})");

    // Destroyed, not just hidden, so page and text can't survive in the old objects and must come
    // from what was stored.
    UISystem::instance->DestroyPanel("GMPanel");
    auto& again = open<GMPanel>();
    EXPECT_EQ(again.CurrentPage, "调试");
    EXPECT_EQ(inputsOf(again)[1]->text(), "jade_60");
    EXPECT_FALSE(again.GetCacheValue<int32_t>("充值").value());
    EXPECT_FALSE(again.GetCacheValue<std::string>("充值").value());
}

TEST_F(Gm, MethodsGetTheirControls)
{
    expectError("method:Add 不支持多个参数!");
    enter();
    auto& panel = open<GMPanel>();
    auto& tools = dynamic_cast<Tools&>(panel.CreatePageData("工具", typeOf<Tools>()));
    panel.start(tools.Init(panel));
    panel.PageList.push_back({&tools});
    panel.Show("工具", {});
    settle();
    tap("敲门");
    inputsOf(panel).at(0)->setText("hello");
    tap("说话");
    EXPECT_EQ(tools.done, "knock hello");
}

TEST_F(Gm, LogsGoOnceTheServerHasThem)
{
    StandIn::FtpServer ftp;
    enter();
    buildSettings.logServer = ftp.url("logs/");
    DeviceInfo::model = "phone";
    for (auto name : {"/A.log", "/B.log"})
        files::write(Logger::RootPath() + name, "old");
    expectError("452");
    // The refusal hits A.log, which therefore stays on the device, while B.log still goes out and
    // is deleted. The log being written must stay as well.
    ftp.failNextUpload("452 disk full");
    at("调试");
    tap("上传日志");
    EXPECT_EQ(ftp.files().size(), 2u);
    EXPECT_EQ(ftp.files()["logs/gamelog/phone/B.log"], "old");
    EXPECT_TRUE(files::isFile(Logger::RootPath() + "/A.log"));
    EXPECT_FALSE(files::isFile(Logger::RootPath() + "/B.log"));
    EXPECT_TRUE(files::isFile(Logger::Instance()->logfile()));
}

TEST_F(Gm, TheToolBesideThePackageConvertsTheTables)
{
    std::string folder = client.folder / "PlanConfig", tool = folder + "/TableRead.exe";
    // A shell script stands in for the converter and writes its first argument to a relative path.
    // Finding "ran" beside it proves that it was started in its own folder, with 0 as argument.
    files::write(tool, "#!/bin/sh\necho $1 > ran");
    std::filesystem::permissions(tool, std::filesystem::perms::owner_all);
    enter();
    at("调试");
    tap("重载配置表");
    EXPECT_EQ(files::readText(folder + "/ran"), "0\n");
}

TEST_F(Gm, ACutLinkIsFoundAgain)
{
    enter();
    at("调试");
    client.press("断开网络");
    EXPECT_TRUE(client.until([&] { return reads("网络重连成功!"); }, 30));
    settle();
    EXPECT_TRUE(shows("MainPanel"));
}

TEST_F(Gm, TheFrameRateOutlivesANewInterface)
{
    enter();
    // Held as a Ref so that the test can ask after the language switch whether the panel still
    // exists.
    Ref overlay = &open<GMShowPanel>();
    pass(2.5);
    EXPECT_TRUE(overlay->text->text().ends_with("/30")) << overlay->text->text();
    Lang::SwitchLang(Lang::current->systemLanguage);
    settle();
    ASSERT_TRUE(overlay);
    EXPECT_TRUE(shows("MainPanel"));
    // Emptied so that the old text can't pass for a new one: the counter has to write again.
    overlay->text->setText("");
    open<GMShowPanel>();
    pass(2.5);
    EXPECT_TRUE(overlay->text->text().ends_with("/30")) << "it counts on";
}
