#pragma once
#include "app/module/module_base.h"
#include "config/rewards.h"
#include "modules/reply.h"
#include "net/messages/gm.h"
#include "net/messages/reward.h"

namespace TQ {

namespace UI {

/// A kind of reward in the operators' browser, or one of its sub-kinds.
struct GmRewardTypeData {
    std::string chinaName; // as it is shown
    std::string strType;   // the name of the RewardType; of a sub-kind, its key
    std::string itemType;  // "rewardType"; of a sub-kind, the name of the RewardType
    int32_t intType = 0;   // the RCVEnum of a kind
    int32_t code = 0;      // of a currency
    REFLECT(GmRewardTypeData, chinaName, strType, itemType, intType, code)
};

} // namespace UI

/// The commands of the operators. Who may give them is the server's matter.
class GmFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = -999;
    enum : int16_t {
        GM_SEND_REWARD = 1,
        COMMAND_QUERY_ATTRIBUTES,
        COMMAND_FINISH_TASK,
        GET_ONLINE_COUNT,
        COMMAND_PVE,
        COMMAND_FAKE_PVE,
        COMMAND_EVE,
        COPY_ACCOUNT,
        POST,
        CHARGE,
        GET_PROPERTY
    };

    void send_sendReward(int32_t rewardType, int32_t code, int32_t num,
                         OnReply<std::vector<NetProto::RewardResult>> onReply);
    void send_getOnlineCount(OnCode onReply);
    void send_copyAccount(const std::string& playerName,
                          std::function<void(const NetProto::ResultStr&)> onReply);
    void send_post(int32_t postId, const OrderedMap<std::string, std::string>& content,
                   OnCode onReply);
    void send_charge(const std::string& chargeId, OnCode onReply);
    void send_getPlayerProperty(OnReply<NetProto::PlayerProperty> onReply);

    REFLECT_DERIVED(GmFacade, ModuleBase)
};

/// Grants rewards, and lists those that there are in three levels.
class GmModule : public GmFacade {
public:
    using Row = UI::GmRewardTypeData;

    static inline Shared<GmModule> instance;

    /// The kind is an RCVEnum.
    void SendReward(int32_t kind, int32_t code, int32_t amount, Action onDone);

    std::vector<Row> GetRewardType() const;
    // None for a row of an unknown kind:
    std::optional<std::vector<Row>> GetCodeType(const Row& kind) const;
    std::optional<std::vector<Config::RewardSO>> GetRewardSOList(const Row& subKind) const;

    REFLECT_DERIVED(GmModule, GmFacade, instance)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::GmModule);
