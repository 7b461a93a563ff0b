#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// The rewards drawn from one mail.
struct DrawEmailRewardVo {
    int64_t emailId = 0;
    std::vector<RewardResult> rewardResults;
    EmailState state{};
    REFLECT(DrawEmailRewardVo, emailId, rewardResults, state)
};

/// The rewards drawn from several mails.
struct DrawEmailVo {
    std::vector<DrawEmailRewardVo> drawEmailRewardVos;
    bool drawFinish = false;
    REFLECT(DrawEmailVo, drawEmailRewardVos, drawFinish)
};

/// A mail with its rewards.
struct SystemEmailVo {
    int64_t sendTime = 0;
    int32_t template_ = 0;
    int64_t emailId = 0;
    EmailState emailState{};
    std::string emailTitle;
    std::string emailContent;
    OrderedMap<std::string, Any> content;
    std::vector<Reward> rewards;
    int64_t expireTime = 0;
    REFLECT(SystemEmailVo, sendTime, template_, emailId, emailState, emailTitle, emailContent,
            content, rewards, expireTime)
};

/// The player's mails.
struct EmailInfoVo {
    std::vector<Shared<SystemEmailVo>> mailVos;
    REFLECT(EmailInfoVo, mailVos)
};

/// A mail has been read.
struct EmailReadVo {
    int64_t emailId = 0;
    EmailState state{};
    REFLECT(EmailReadVo, emailId, state)
};

} // namespace TQ::NetProto
