/*
 * Sends a typed gift code to the server and, through onSuccess, hands the rewards in the reply to
 * CommonModule to be shown as tips; nothing is kept here.
 */
#include "modules/gift/gift_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"

namespace TQ {

void GiftFacade::send_draw(const std::string& code,
                           OnReply<std::vector<NetProto::RewardResult>> onReply)
{
    HOTFIX(send_draw, code, onReply);
    Send(DRAW, Params{{"code", code}}, std::move(onReply));
}

void GiftModule::SendDraw(const std::string& code)
{
    HOTFIX(SendDraw, code);
    send_draw(code, onSuccess([](const CommonModule::RewardResults& rewards) {
                  CommonModule::ShowRewardTips(rewards);
              }));
}

} // namespace TQ
