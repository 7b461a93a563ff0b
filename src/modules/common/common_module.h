#pragma once
#include "config/rewards.h"
#include "modules/common/player_data.h"
#include "modules/reply.h"
#include "net/messages/player.h"
#include "net/messages/reward.h"

namespace TQ {

class PlayerModule;

/// What all features do with costs and rewards.
class CommonModule {
public:
    using RewardResults = std::vector<NetProto::RewardResult>;
    using Rewards = std::vector<Config::RewardSO>;
    using Costs = std::vector<Config::CostSO>;

    /// Runs the action, then shows what the player has got, if it is anything.
    static void ShowRewardTips(const RewardResults& rewards, const Action& action = {});
    static void ShowRewardTips(const Rewards& rewards, const Action& action = {});
    /// The same for what the player may get.
    static void ShowRewardPreviewTips(const RewardResults& rewards, const Action& action = {});
    static void ShowRewardPreviewTips(const Rewards& rewards, const Action& action = {});
    /// Tells the player of each gain; what reads the same is added up.
    static void Notify(const RewardResults& rewards);
    static void Notify(const NetProto::RewardResult& reward);

    /// Whether the player has as much as a cost takes. With `notify` the player reads what is
    /// missing: the notice, or the name of the thing.
    static bool Enough(const Config::CostSO& cost, bool notify, std::string_view notice = {});
    /// Each cost by itself, up to the first that is missing.
    static bool Enough(const Costs& costs, bool notify);

    /// Of "2_1001_5"; none for fewer parts.
    static std::optional<Config::CostSO> CreateCostSO(std::string_view text);
    /// Of a formula of the player's level; 0 without one.
    static int64_t GetValue(std::string_view formula);

    /// In red while there is less than needed.
    static std::string ChangeColor(const std::string& text, int64_t current, int64_t needed);
    /// In red while the player has less than that.
    static std::string ChangeColor(const std::string& text, const IIconData& data);
    /// In green once there is as much as needed.
    static std::string ChangePetSkillColor(const std::string& text, int32_t current,
                                           int32_t needed);

    /// One entry for each thing, in the order of their first ones.
    static Rewards MergeDuplicates(const Rewards& rewards);
    static Costs MergeDuplicates(const Costs& costs);
    static Config::AttributeMap MergeDuplicates(const std::vector<Config::AttributeMap>& maps);

    static UI::PlayerInfoData PlayerInfo(const PlayerModule& player);
    static UI::PlayerInfoData PlayerInfo(const NetProto::PlayerBaseVo& other);
    static UI::PlayerEquipData PlayerEquip(const PlayerModule& player);
    /// Marks the other player's equipment as worn.
    static UI::PlayerEquipData PlayerEquip(const NetProto::OtherPlayerVo& other);
};

} // namespace TQ
