/*
 * Declares the friend requests, their command numbers and the reply types that they share.
 * FriendModule builds on it and keeps the lists that the replies change.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/friend.h"

namespace TQ {

/// The requests about friends.
class FriendFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 20;
    // The numbers count up from APPLY = 1 to REJECT_ALL_APPLY = 17 and are what Send puts on the
    // wire. A name inserted before DRAW would move DRAW from 8 to 9 and shift those after it, so
    // new requests go at the end.
    enum : int16_t {
        APPLY = 1,
        AGREE,
        DELETE_FRIEND,
        BLACK,
        DELETE_BLACK,
        FIND,
        SUGGEST_FRIEND,
        DRAW,
        PRESENT,
        REJECT,
        UPDATE_FRIEND_INFO,
        GET_APPLICANT_LIST,
        GET_VITALITY_LIST,
        GET_BLACK_LIST,
        GET_ALL_FRIEND,
        AGREE_ALL_APPLY,
        REJECT_ALL_APPLY
    };
    // Pushes from the server have negative numbers, which keeps them apart from the requests
    // above.
    enum : int16_t { PUSH_AGREE = -1, PUSH_APPLY = -2, PUSH_REJECT = -3, PUSH_PRESENT = -4 };
    using Ids = std::vector<int64_t>;
    using Friend = Shared<NetProto::BaseFriendInfoVo>;
    using Friends = std::vector<Friend>;
    using OnFriend = OnReply<NetProto::BaseFriendInfoVo>;
    using OnFriends = OnReply<Friends>;

    void send_apply(const Ids& targets, OnCode onReply);
    void send_agree(int64_t target, OnFriend onReply);
    void send_deleteFriend(int64_t target, OnCode onReply);
    void send_black(int64_t target, OnFriend onReply);
    void send_deleteBlack(int64_t target, OnCode onReply);
    void send_find(const std::string& name, OnFriend onReply);
    void send_suggestFriend(OnFriends onReply);
    void send_draw(const Ids& targets, OnReply<NetProto::DrawVitalityVo> onReply);
    void send_present(const Ids& targets, OnReply<NetProto::PresentVo> onReply);
    void send_reject(int64_t target, OnCode onReply);
    void send_updateFriendInfo(const Ids& friendIs, OnFriends onReply);
    void send_getApplicantList(OnFriends onReply);
    void send_getVitalityList(OnFriends onReply);
    void send_getBlackList(OnFriends onReply);
    void send_getAllFriend(OnFriends onReply);
    void send_agreeAllApply(OnFriends onReply);
    void send_rejectAllApply(OnReply<Ids> onReply);

    REFLECT_DERIVED(FriendFacade, ModuleBase)
};

} // namespace TQ
