#pragma once
#include "modules/gm/gm_module.h"
#include "panels/debug/gm_panel.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// Tables, logs, the connection, guides, payments and scripts.
class DebugPage : public GMPageBase {
public:
    /// Remote paths, each with its local file.
    using Uploads = std::vector<std::pair<std::string, std::string>>;

    // These stand still until they are done.
    static void ReloadConfig();
    static void UploadLogToServer();
    /// Answers the local files that have arrived.
    static std::vector<std::string> UploadFtpServer(const Uploads& uploads, std::string url,
                                                    const std::string& user,
                                                    const std::string& password);

    Ref<Text> screenInfo;

protected:
    void OnInited() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(DebugPage, GMPageBase, ReloadConfig, UploadLogToServer)
};

/// Any reward by its three numbers.
class CurrencyPage : public GMPageBase {
protected:
    void OnInited() override;

    REFLECT_DERIVED(CurrencyPage, GMPageBase)
};

/// Its items are GmRewardTypeData.
class GmRewardTwoItem : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> txtName;
    GmRewardTypeData _data;
    REFLECT_DERIVED(GmRewardTwoItem, ItemComponentBase, txtName)
};

/// A reward, and how many of it the player wants.
class GmShowRewardTwoItem : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void OnBtnGetReward();

    Ref<CommonIcon> commonIcon;
    Ref<Text> name;
    Ref<InputField> field;
    Ref<Button> button;
    Config::RewardSO so;
    REFLECT_DERIVED(GmShowRewardTwoItem, ItemComponentBase, commonIcon, name, field, button,
                    OnBtnGetReward)
};

/// All rewards, by kind and sub-kind.
class UIGmRewardTwo : public GMPageBase {
public:
    void RefreshRewardList();
    void OnSelectTitleView(int32_t index, Ptr<ListRow> row);
    void OnRewardTypeTitleView(int32_t index, Ptr<ListRow> row);
    void OnRewardSoTitleView(int32_t index, Ptr<ListRow> row);

    Ref<ItemTileView> selectTitleView, rewardTypeTitleView, rewardSoTitleView;

protected:
    Routine OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(UIGmRewardTwo, GMPageBase, selectTitleView, rewardTypeTitleView,
                    rewardSoTitleView, RefreshRewardList, OnSelectTitleView, OnRewardTypeTitleView,
                    OnRewardSoTitleView)
};

} // namespace TQ::UI
