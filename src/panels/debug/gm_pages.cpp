/*
 * Builds the developers' pages: a set of tools, a form that sends a reward by three typed numbers,
 * and a browser that finds a reward through three lists. The first two are named by GMPage::All
 * and make their controls in OnInited with the helpers of GMPageBase. In the browser a selection
 * in one list fills the next, and the button of a reward's row sends it in the amount typed there.
 * Rewards and charges go out through GmModule.
 */
#include "panels/debug/gm_pages.h"

#include "app/app.h"
#include "app/device_info.h"
#include "app/hot/hot_mgr.h"
#include "config/csv_load_all.h"
#include "config/records/content/charge.h"
#include "engine/draw/screen.h"
#include "engine/platform/process.h"
#include "foundation/build_settings.h"
#include "foundation/ftp_upload.h"
#include "foundation/log/logger.h"
#include "foundation/scene/screen_info.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/player/player_module.h"
#include "net/cut_link.h"
#include "resources/assets/asset_manager.h"

namespace TQ::UI {

// The names stay untranslated here; CreatePageData puts them through Lang::To when it labels the
// tab.
std::vector<GMPage> GMPage::All()
{
    return {{"调试", typeOf<DebugPage>()}, {"奖励", typeOf<CurrencyPage>()}};
}

// Debugging

static bool beginGuide(const std::string& text)
{
    // Text that is no number starts nothing and answers false, so the input does not keep it for
    // the next time.
    auto id = parseNumber<int32_t>(text);
    if (id)
        App::my->guideMgr.BeginGuide(*id);
    return id.has_value();
}

static bool charge(const std::string& goodsId)
{
    // An unknown ID ends here, before anything is sent, and false keeps it out of the cache.
    if (!Config::ChargeGoodsConfigLO::Has(goodsId)) {
        toast("请输入正确的商品ID!");
        return false;
    }
    GmModule::instance->send_charge(goodsId, [](int32_t code) {
        if (code != 0)
            toast("充值失败!");
    });
    // True means only that the request went out. The typed ID is remembered even if the callback
    // later reports a failure.
    return true;
}

void DebugPage::OnInited()
{
    HOTFIX(OnInited);
    CreateButton(Lang::To("重载配置表"), ReloadConfig);
    CreateButton(Lang::To("上传日志"), UploadLogToServer);
    CreateButton(Lang::To("断开网络"), cutLink);
    CreateInputField(Lang::To("开始引导"), beginGuide);
    CreateInputField(Lang::To("充值"), charge, Lang::To("请输入商品ID"));
    // The reload is started on the app's main object and not on this page, so the page does not
    // own the running routine.
    CreateButton(Lang::To("重载热更脚本"),
                 [] { App::my->main.start(qel::hotMgr::Reload([] { App::my->RegHotNet(); })); });
    CreateButton(Lang::To("角色战力"),
                 [] { toast(Lang::To("角色战斗力为：{0}", PlayerModule::instance->GetFight())); });
    CreateLabel(Lang::To("版本号:") + Tovu::AssetManager::VersionInfo());
    // Stays empty until OnShow writes the current measures into it. It is null if the panel has no
    // template for a text, hence the test there.
    screenInfo = CreateLabel();
}

void DebugPage::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    if (screenInfo)
        screenInfo->setText(filled("{0}\nscreen:{1} {2}", ScreenInfo::toString(), screen::size().x,
                                   screen::size().y));
}

void DebugPage::ReloadConfig()
{
    HOTFIX_STATIC(ReloadConfig);
    // No way leads back out of a package that is a file.
    std::string folder =
        std::filesystem::weakly_canonical(ResourcesPath::projectPath() + "PlanConfig");
    process::run(folder + "/TableRead.exe", {"0"}, folder); // on developers' machines only
    // Loading comes first, because the language pass has to work on the new records. The default
    // language needs no such pass.
    Config::CsvLoadAll::InitBinary();
    if (!Lang::isDefault())
        Config::CsvLoadAll::LangTo();
}

// Pairs each log with its remote path, uploads them all and deletes the local files that arrived,
// except the log in use. A file whose upload failed stays on disk and is found again by the next
// call.
void DebugPage::UploadLogToServer()
{
    HOTFIX_STATIC(UploadLogToServer);
    std::filesystem::path folder = Logger::RootPath();
    Uploads logs;
    // Only logs directly in the folder count: "a.log" is taken, while "old/a.log" is left out for
    // its slash.
    for (auto& name : files::list(folder))
        if (name.ends_with(".log") && name.find('/') == name.npos)
            logs.emplace_back(filled("gamelog/{0}/{1}", FtpUpload::PathPart(DeviceInfo::model),
                                     FtpUpload::PathPart(name)),
                              folder / name);
    if (logs.empty() || buildSettings.logServer.empty())
        return;
    auto logger = Logger::Instance();
    // With this argument a comparison that fails answers false instead of throwing, so the loop
    // goes on to the next file.
    std::error_code skipped;
    for (auto& file : UploadFtpServer(logs, buildSettings.logServer, "Anonymous", ""))
        if (!logger || !std::filesystem::equivalent(file, logger->logfile(), skipped))
            Log::Guard([&] { files::remove(file); });
}

std::vector<std::string> DebugPage::UploadFtpServer(const Uploads& uploads, std::string url,
                                                    const std::string& user,
                                                    const std::string& password)
{
    HOTFIX_STATIC(UploadFtpServer, uploads, url, user, password);
    // The paths below bring their own slash, so one at the end of the address would be doubled.
    if (url.ends_with('/'))
        url.pop_back();
    // The base folder has to be there before its subfolders. What becomes of MakeDir is not looked
    // at; Upload alone decides whether a file counts as stored.
    FtpUpload(url, user, password).MakeDir();
    std::vector<std::string> stored;
    for (auto& [remote, local] : uploads) {
        // Makes the parent folders from the outside in. For "gamelog/model1/a.log" the slashes are
        // found at 7 and 14, which gives "gamelog" and then "gamelog/model1"; the file name itself
        // is never made a folder.
        for (size_t end = 0; (end = remote.find('/', end + 1)) != remote.npos;)
            FtpUpload(url + "/" + remote.substr(0, end), user, password).MakeDir();
        if (FtpUpload(url + "/" + remote, user, password).Upload(local))
            stored.push_back(local);
    }
    return stored;
}

// Rewards by number

void CurrencyPage::OnInited()
{
    HOTFIX(OnInited);
    std::array<Ref<InputField>, 3> inputs; // kind, code, amount
    for (auto& input : inputs)
        if ((input = CreateInputField()))
            input->setIntegersOnly(true);
    // The array is copied into the action, as the click comes after OnInited has returned.
    CreateButton(Lang::To("发送奖励"), [inputs] {
        auto number = [&](size_t i) { return parseNumber<int32_t>(inputs[i]->text()); };
        // One empty or malformed field is enough to send nothing.
        if (number(0) && number(1) && number(2))
            GmModule::instance->SendReward(*number(0), *number(1), *number(2), [] {
                // Fired from the callback and not right after sending, so that listeners do not
                // refresh before the request has been answered.
                EventSet::Global().fireEvent(EventID::UpdatePackItem);
            });
    });
}

// The browser

void GmRewardTwoItem::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    // An item of another type leaves the row as it was.
    auto kind = item.as<GmRewardTypeData>();
    if (!kind)
        return;
    _data = *kind;
    txtName->setText(kind->chinaName);
}

void GmShowRewardTwoItem::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto reward = item.as<Config::RewardSO>();
    // Without a reward, or an icon item for it, the row keeps its former content, since nothing is
    // assigned before the test.
    auto thing = reward ? ItemIconFactory::Create(*reward) : nullptr;
    if (!thing)
        return;
    so = *reward;
    commonIcon->SetData(thing);
    name->setText(thing->GetName());
    // The reward's own amount is only the starting value; the button reads the field again when it
    // is pressed.
    field->setText(filled("{0}", so.amount));
    onClick(button, this, &GmShowRewardTwoItem::OnBtnGetReward);
}

// Kind and code come from the stored reward, the amount from the field. Text that is no number
// sends nothing.
void GmShowRewardTwoItem::OnBtnGetReward()
{
    HOTFIX(OnBtnGetReward);
    if (auto amount = parseNumber<int32_t>(field->text()))
        GmModule::instance->SendReward(int32_t(NetProto::CodeToEnum::ToRCV(so.type)), so.code,
                                       *amount, {});
}

Routine UIGmRewardTwo::OnInit()
{
    HOTFIX(OnInit);
    for (auto& list : {selectTitleView, rewardTypeTitleView, rewardSoTitleView})
        list->Init();
    Ref self(this);
    selectTitleView->onSelect.add(
        [self](auto one) { self->OnSelectTitleView(one.index, one.row); });
    rewardTypeTitleView->onSelect.add(
        [self](auto one) { self->OnRewardTypeTitleView(one.index, one.row); });
    rewardSoTitleView->onSelect.add(
        [self](auto one) { self->OnRewardSoTitleView(one.index, one.row); });
    return {};
}

void UIGmRewardTwo::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    RefreshRewardList();
}

// Fills the first list only. The other two get their rows from the selection handlers.
void UIGmRewardTwo::RefreshRewardList()
{
    HOTFIX(RefreshRewardList);
    selectTitleView->SetDatas(GmModule::instance->GetRewardType());
}

void UIGmRewardTwo::OnSelectTitleView(int32_t index, Ptr<ListRow> row)
{
    HOTFIX(OnSelectTitleView, index, row);
    auto kinds = GmModule::instance->GetCodeType(selectTitleView->GetData<GmRewardTypeData>(index));
    // A type without kinds gives an empty list, which clears the rows left by the previous
    // selection.
    rewardTypeTitleView->SetDatas(kinds.value_or(std::vector<GmRewardTypeData>()));
}

void UIGmRewardTwo::OnRewardTypeTitleView(int32_t index, Ptr<ListRow> row)
{
    HOTFIX(OnRewardTypeTitleView, index, row);
    auto kind = rewardTypeTitleView->GetData<GmRewardTypeData>(index);
    if (auto rewards = GmModule::instance->GetRewardSOList(kind))
        rewardSoTitleView->SetDatas(*rewards);
}

void UIGmRewardTwo::OnRewardSoTitleView(int32_t index, Ptr<ListRow> row)
{
    HOTFIX(OnRewardSoTitleView, index, row);
}

} // namespace TQ::UI
