/*
 * Turns each friend request into one Send with its command number, its named parameters and the
 * callback for the reply. No state is kept here and no reply is looked at: FriendModule does both.
 * The order inside the methods matters: HOTFIX gets the arguments first, because std::move gives
 * the callback away on the next line.
 */
#include "modules/friend/friend_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void FriendFacade::send_apply(const Ids& targets, OnCode onReply)
{
    HOTFIX(send_apply, targets, onReply);
    // The string is the name of the field in the message and belongs to the protocol, so renaming
    // the C++ parameter must not change it.
    Send(APPLY, Params{{"targets", targets}}, std::move(onReply));
}

void FriendFacade::send_agree(int64_t target, OnFriend onReply)
{
    HOTFIX(send_agree, target, onReply);
    // The reply carries the new friend's record rather than a bare code, so the caller can add it
    // without asking for the whole list.
    Send(AGREE, Params{{"target", target}}, std::move(onReply));
}

void FriendFacade::send_deleteFriend(int64_t target, OnCode onReply)
{
    HOTFIX(send_deleteFriend, target, onReply);
    Send(DELETE_FRIEND, Params{{"target", target}}, std::move(onReply));
}

void FriendFacade::send_black(int64_t target, OnFriend onReply)
{
    HOTFIX(send_black, target, onReply);
    Send(BLACK, Params{{"target", target}}, std::move(onReply));
}

void FriendFacade::send_deleteBlack(int64_t target, OnCode onReply)
{
    HOTFIX(send_deleteBlack, target, onReply);
    Send(DELETE_BLACK, Params{{"target", target}}, std::move(onReply));
}

void FriendFacade::send_find(const std::string& name, OnFriend onReply)
{
    HOTFIX(send_find, name, onReply);
    Send(FIND, Params{{"name", name}}, std::move(onReply));
}

void FriendFacade::send_suggestFriend(OnFriends onReply)
{
    HOTFIX(send_suggestFriend, onReply);
    // Requests without arguments pass empty Params.
    Send(SUGGEST_FRIEND, {}, std::move(onReply));
}

void FriendFacade::send_draw(const Ids& targets, OnReply<NetProto::DrawVitalityVo> onReply)
{
    HOTFIX(send_draw, targets, onReply);
    Send(DRAW, Params{{"targets", targets}}, std::move(onReply));
}

void FriendFacade::send_present(const Ids& targets, OnReply<NetProto::PresentVo> onReply)
{
    HOTFIX(send_present, targets, onReply);
    Send(PRESENT, Params{{"targets", targets}}, std::move(onReply));
}

void FriendFacade::send_reject(int64_t target, OnCode onReply)
{
    HOTFIX(send_reject, target, onReply);
    Send(REJECT, Params{{"target", target}}, std::move(onReply));
}

void FriendFacade::send_updateFriendInfo(const Ids& friendIs, OnFriends onReply)
{
    HOTFIX(send_updateFriendInfo, friendIs, onReply);
    // The key is spelled "friendIs", like the parameter, and has to stay so as part of the
    // message.
    Send(UPDATE_FRIEND_INFO, Params{{"friendIs", friendIs}}, std::move(onReply));
}

void FriendFacade::send_getApplicantList(OnFriends onReply)
{
    HOTFIX(send_getApplicantList, onReply);
    Send(GET_APPLICANT_LIST, {}, std::move(onReply));
}

void FriendFacade::send_getVitalityList(OnFriends onReply)
{
    HOTFIX(send_getVitalityList, onReply);
    Send(GET_VITALITY_LIST, {}, std::move(onReply));
}

void FriendFacade::send_getBlackList(OnFriends onReply)
{
    HOTFIX(send_getBlackList, onReply);
    Send(GET_BLACK_LIST, {}, std::move(onReply));
}

void FriendFacade::send_getAllFriend(OnFriends onReply)
{
    HOTFIX(send_getAllFriend, onReply);
    Send(GET_ALL_FRIEND, {}, std::move(onReply));
}

void FriendFacade::send_agreeAllApply(OnFriends onReply)
{
    HOTFIX(send_agreeAllApply, onReply);
    Send(AGREE_ALL_APPLY, {}, std::move(onReply));
}

void FriendFacade::send_rejectAllApply(OnReply<Ids> onReply)
{
    HOTFIX(send_rejectAllApply, onReply);
    // The reply lists the player ids that were rejected, not friend records, so the caller removes
    // by id.
    Send(REJECT_ALL_APPLY, {}, std::move(onReply));
}

} // namespace TQ
