#pragma once
#include "config/rewards.h"
#include "net/messages/reward.h"

namespace TQ {

/// What all features do with costs and rewards.
class CommonModule {
public:
    /// Tells the player of each gain.
    static void Notify(const std::vector<NetProto::RewardResult>& rewards);

    /// Whether the player has as much as a cost takes. With `notify` the player reads what is
    /// missing: the notice, or the name of the thing.
    static bool Enough(const Config::CostSO& cost, bool notify, std::string_view notice = {});
    /// Each cost by itself, up to the first that is missing.
    static bool Enough(const std::vector<Config::CostSO>& costs, bool notify);
};

} // namespace TQ
