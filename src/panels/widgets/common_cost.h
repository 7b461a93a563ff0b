#pragma once
#include "config/rewards.h"
#include "modules/icon/icon_data.h"
#include "net/messages/reward.h"
#include "panels/screen.h"

namespace TQ::UI {

/// A price or a gain: a small picture and a number. It hinders nothing.
class CommonCost : public Component {
public:
    void Init();
    void ShowTips();

    // These three keep up with what the player has:
    /// In red while that is less.
    void SetData(const Config::CostSO& cost, bool showX = false);
    /// "3/5", with the 5 in red.
    void SetHasData(const Config::CostSO& cost);
    /// How much it is.
    void SetOwned(NetProto::RCVEnum kind, int32_t code, bool showX = false);

    void SetData(const Config::RewardSO& reward, bool showX = false);
    void SetData(const NetProto::RewardResult& reward, bool showX = false);
    void SetData(NetProto::RCVEnum kind, int32_t code, int64_t amount, bool showX = false);
    void SetData(const IconDataPtr& data, bool showX);
    void SetData(const IconDataPtr& data, int64_t amount, bool showX);
    void SetDataWithAmount(const Config::CostSO& cost, int64_t amount, bool showX = false);
    void SetDataWithAmount(const Config::RewardSO& reward, int64_t amount, bool showX = false);

    bool needShowX = true; // allows the "x" before the number
    Ref<Image> icon;
    Ref<Text> num;
    IconDataPtr iconData; // shown last

private:
    void Show(const IconDataPtr& data, const std::string& text);
    void Follow(const IconDataPtr& data, const std::function<std::string()>& text);
    std::string Counted(int64_t amount, bool showX) const;

    EventAgent Event;

    REFLECT_DERIVED(CommonCost, Component, needShowX, icon, num, iconData, Init, ShowTips,
                    SetHasData, SetOwned)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::CommonCost);
DESCRIBED_ONCE(Ref<TQ::UI::CommonCost>);
