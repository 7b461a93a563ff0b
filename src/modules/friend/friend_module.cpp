/*
 * Keeps the player's friends, applications, blacklist and vitality gifts in step with the server.
 * OnServerSync fills the lists except the friends and the recommendations, which are fetched on
 * demand. After that, replies and pushes edit the lists in place and fire UpdateFriends or
 * UpdateFriendApplies for the views. One rule carries the whole code: an entry without playInfo
 * must not get into a list, since the searches read the id of each entry unchecked. Incoming
 * entries therefore pass withoutNobodies, put or an isSomebody test first.
 */
#include "modules/friend/friend_module.h"

#include "config/lang.h"
#include "config/needs.h"
#include "config/records/content/friend.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "modules/rows.h"
#include "net/messages/result_codes.h"

namespace TQ {
namespace {

using Friend = FriendFacade::Friend;
using Friends = FriendFacade::Friends;
using FriendReply = NetProto::Result<NetProto::BaseFriendInfoVo>;
using NetProto::FriendResultCode;

bool isSomebody(const Friend& entry)
{
    return entry && entry->playInfo;
}

int64_t idOf(const Friend& entry)
{
    // Needs an entry that isSomebody accepts, as it follows both pointers without a test.
    return entry->playInfo->id;
}

Friends withoutNobodies(Friends list)
{
    std::erase_if(list, std::not_fn(isSomebody));
    return list;
}

bool holds(const Friends& list, int64_t id)
{
    return std::ranges::find(list, id, idOf) != list.end();
}

/// In place of the entry of that player, else at the end.
void put(Friends& list, const Friend& entry)
{
    if (!isSomebody(entry))
        return;
    // Replacing instead of appending keeps one entry per player and takes over the newer record,
    // while the place in the list stays the same.
    if (auto known = std::ranges::find(list, idOf(entry), idOf); known != list.end())
        *known = entry;
    else
        list.push_back(entry);
}

bool removeFirst(Friends& list, int64_t id)
{
    // Takes out one entry at a time. Presents can hold several gifts of the same player, and each
    // id that was drawn must remove just one of them.
    auto found = std::ranges::find(list, id, idOf);
    if (found == list.end())
        return false;
    list.erase(found);
    return true;
}

void enqueue(Friends& waiting, const Friend& entry)
{
    // A list that has reached MOST_WAITING loses its front entry, the one waiting longest, before
    // the new one goes to the end, so its size stays the same.
    if (waiting.size() >= FriendModule::MOST_WAITING)
        waiting.erase(waiting.begin());
    waiting.push_back(entry);
}

/// There is no application any more, though the player's list has it.
bool isMoot(int32_t code)
{
    return code == FriendResultCode::APPLICANT_NOT_EXIST ||
           code == FriendResultCode::OTHER_IS_FRIEND;
}

int32_t limit(std::string_view key)
{
    return numberIn(Config::FriendConfigValueLO::TryGetValue(key));
}

} // namespace

void FriendModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<NetProto::FriendLoginInfoVo>(data);
    // Unlike a sync of empty lists, data without a record leaves the present state untouched.
    if (!info)
        return;
    Presents = withoutNobodies(info->acceptList);
    PresentRecord = info->presentList;
    DrawTimes = info->drawTimes;
    Applies = withoutNobodies(info->applicants);
    Blacklists = withoutNobodies(info->blackList);
}

// Applications

void FriendModule::SendApply(int64_t playerId)
{
    HOTFIX(SendApply, playerId);
    send_apply({playerId}, onSuccess([] { needs::toast(Lang::To("好友申请发送成功")); }));
}

void FriendModule::SendAgree(int64_t playerId)
{
    HOTFIX(SendAgree, playerId);
    send_agree(playerId, [self = Ref(this), playerId](const FriendReply& reply) {
        // If the application no longer exists on the server, the local entry is stale and goes
        // away, although the request itself did not succeed.
        if (isMoot(reply.code))
            self->OnRejected({playerId});
        if (reply.isError())
            return;
        // Removed by the id that was asked for, because OnAgreed drops a reply without a player
        // and would then leave the application in the list.
        removeFirst(self->Applies, playerId);
        self->OnAgreed({reply.content});
    });
}

void FriendModule::SendAgreeAllApply()
{
    HOTFIX(SendAgreeAllApply);
    send_agreeAllApply(onSuccess([self = Ref(this)](const Friends& all) { self->OnAgreed(all); }));
}

void FriendModule::OnAgreed(const Friends& newFriends)
{
    HOTFIX(OnAgreed, newFriends);
    // Agreeing does both halves at once: the player enters the friends and leaves the
    // applications. A player who had no application here is simply added, as after a push that the
    // other side agreed.
    for (auto& other : withoutNobodies(newFriends)) {
        put(AllFriends, other);
        removeFirst(Applies, idOf(other));
    }
    Event.fireEvent(EventID::UpdateFriends);
    Event.fireEvent(EventID::UpdateFriendApplies);
}

void FriendModule::SendReject(int64_t playerId)
{
    HOTFIX(SendReject, playerId);
    send_reject(playerId, [self = Ref(this), playerId](int32_t code) {
        // Success and a moot application end alike, with the entry gone. After other codes it
        // stays, so the player can try again.
        if (code == 0 || isMoot(code))
            self->OnRejected({playerId});
    });
}

void FriendModule::SendRejectAllApply()
{
    HOTFIX(SendRejectAllApply);
    send_rejectAllApply(onSuccess([self = Ref(this)](const Ids& ids) { self->OnRejected(ids); }));
}

void FriendModule::OnRejected(const Ids& ids)
{
    HOTFIX(OnRejected, ids);
    // Ids that are not in the list are passed over, so a repeated reply does no harm.
    for (int64_t id : ids)
        removeFirst(Applies, id);
    Event.fireEvent(EventID::UpdateFriendApplies);
}

void FriendModule::onRec_pushOtherAgree(const Friend& other)
{
    HOTFIX(onRec_pushOtherAgree, other);
    // Tested before the toast below, which reads the name from playInfo.
    if (!isSomebody(other))
        return;
    OnAgreed({other});
    needs::toast(Lang::To("{0}同意了你的好友请求", other->playInfo->name));
}

void FriendModule::onRec_pushApply(const Friend& other)
{
    HOTFIX(onRec_pushApply, other);
    // A player who applies twice is listed once, and the first entry keeps its place in the queue.
    if (isSomebody(other) && !holds(Applies, idOf(other)))
        enqueue(Applies, other);
    Event.fireEvent(EventID::UpdateFriendApplies);
}

void FriendModule::onRec_pushReject(const PlayerName& name)
{
    HOTFIX(onRec_pushReject, name);
    needs::toast(Lang::To("{0}拒绝了你的好友请求", name));
}

// Lists

void FriendModule::SendDeleteFriend(int64_t playerId)
{
    HOTFIX(SendDeleteFriend, playerId);
    send_deleteFriend(playerId, onSuccess([self = Ref(this), playerId] {
                          removeFirst(self->AllFriends, playerId);
                          self->Event.fireEvent(EventID::UpdateFriends);
                      }));
}

void FriendModule::SendBlack(int64_t playerId, Action endAct)
{
    HOTFIX(SendBlack, playerId, endAct);
    send_black(playerId, [self = Ref(this), playerId, endAct](const FriendReply& reply) {
        if (reply.isError())
            return;
        // The player leaves the friends even if the reply has no record, in which case put adds
        // nothing to the blacklist. Both lists are final before the event and endAct.
        removeFirst(self->AllFriends, playerId);
        put(self->Blacklists, reply.content);
        self->Event.fireEvent(EventID::UpdateFriends);
        run(endAct);
    });
}

void FriendModule::SendDeleteBlack(int64_t playerId)
{
    HOTFIX(SendDeleteBlack, playerId);
    send_deleteBlack(playerId, onSuccess([self = Ref(this), playerId] {
                         // The views are told only if an entry was really removed.
                         if (removeFirst(self->Blacklists, playerId))
                             self->Event.fireEvent(EventID::UpdateFriends);
                     }));
}

void FriendModule::SendFind(const std::string& name, std::function<void(const Friends&)> endAct)
{
    HOTFIX(SendFind, name, endAct);
    send_find(name, [endAct](const FriendReply& reply) {
        // endAct runs just for a player who was found. On an error or an empty record the caller
        // hears nothing.
        if (reply.isSucc() && isSomebody(reply.content) && endAct)
            endAct({reply.content});
    });
}

void FriendModule::SendGetBlacklist(Action endAct)
{
    HOTFIX(SendGetBlacklist, endAct);
    send_getBlackList(onSuccess([self = Ref(this), endAct](const Friends& all) {
        self->Blacklists = withoutNobodies(all);
        run(endAct);
    }));
}

void FriendModule::SendGetAllFriend(Action endAct)
{
    HOTFIX(SendGetAllFriend, endAct);
    // The flag is needed beside the list: an agreed application can put one friend into AllFriends
    // before the full list was fetched, and that one must not pass for the whole. An empty list is
    // asked for again.
    if (hasAllFriends && !AllFriends.empty())
        return run(endAct);
    send_getAllFriend(onSuccess([self = Ref(this), endAct](const Friends& all) {
        self->AllFriends = withoutNobodies(all);
        self->hasAllFriends = true;
        run(endAct);
    }));
}

void FriendModule::SendSuggestFriend(Action endAct)
{
    HOTFIX(SendSuggestFriend, endAct);
    // The first recommendations that are not empty are kept, and later calls answer from them
    // without a request.
    if (!Recommends.empty())
        return run(endAct);
    send_suggestFriend(onSuccess([self = Ref(this), endAct](const Friends& all) {
        self->Recommends = withoutNobodies(all);
        run(endAct);
    }));
}

// Vitality

void FriendModule::SendPresent()
{
    HOTFIX(SendPresent);
    Ids ids;
    // Goes by the friends known here, so those not fetched yet are left out. With friends 1, 2, 3
    // and a record of 2, the request names 1 and 3.
    for (auto& other : AllFriends)
        if (!HasPresented(idOf(other)))
            ids.push_back(idOf(other));
    if (ids.empty())
        return needs::toast(Lang::To("当前没有好友可以赠送"));
    Present(ids);
}

void FriendModule::SendPresent(int64_t playerId)
{
    HOTFIX(SendPresent, playerId);
    if (HasPresented(playerId))
        return needs::toast(Lang::To("已赠送过该好友体力"));
    Present({playerId});
}

void FriendModule::Present(const Ids& ids)
{
    HOTFIX(Present, ids);
    send_present(ids, [self = Ref(this)](const NetProto::Result<NetProto::PresentVo>& reply) {
        if (reply.isError())
            return;
        // The server's record replaces the local one instead of being added to. A success without
        // content keeps the old record.
        if (reply.content)
            self->PresentRecord = reply.content->presentRecord;
        needs::toast(Lang::To("赠送体力成功"));
        self->Event.fireEvent(EventID::UpdateFriends);
    });
}

void FriendModule::SendDraw()
{
    HOTFIX(SendDraw);
    Ids ids;
    // One id per gift, not per player: two gifts from player 5 give {5, 5}, and Draw then removes
    // both entries.
    std::ranges::transform(Presents, std::back_inserter(ids), idOf);
    if (ids.empty())
        return needs::toast(Lang::To("当前没有体力可以领取"));
    Draw(ids);
}

void FriendModule::SendDraw(int64_t playerId)
{
    HOTFIX(SendDraw, playerId);
    Draw({playerId});
}

void FriendModule::Draw(const Ids& ids)
{
    HOTFIX(Draw, ids);
    send_draw(ids, [self = Ref(this), ids](const NetProto::Result<NetProto::DrawVitalityVo>& got) {
        // With this code there is nothing left to draw on the server, so the gifts leave the list
        // as they do on success, but neither the counter nor the toast follows.
        bool isGone = got.code == FriendResultCode::NOT_VITALITY_DRAW;
        if (got.isError() && !isGone)
            return;
        for (int64_t id : ids)
            removeFirst(self->Presents, id);
        if (!isGone) {
            // One draw is counted per id: 4 draws and 3 ids give 7. The sum is made in 64 bits and
            // then brought into int32_t.
            self->DrawTimes = saturate<int32_t>(self->DrawTimes + std::ssize(ids));
            needs::toast(Lang::To("领取体力成功"));
        }
        self->Event.fireEvent(EventID::UpdateFriends);
    });
}

void FriendModule::onRec_pushPresent(const Friend& other)
{
    HOTFIX(onRec_pushPresent, other);
    // Not checked for a known player, unlike an application, because a second gift from the same
    // friend is a gift of its own.
    if (isSomebody(other))
        enqueue(Presents, other);
    Event.fireEvent(EventID::UpdateFriends);
}

// Questions

bool FriendModule::IsFriend(int64_t playerId) const
{
    HOTFIX(IsFriend, playerId);
    return holds(AllFriends, playerId);
}

bool FriendModule::IsBlacklist(int64_t playerId) const
{
    HOTFIX(IsBlacklist, playerId);
    return holds(Blacklists, playerId);
}

bool FriendModule::HasPresented(int64_t playerId) const
{
    HOTFIX(HasPresented, playerId);
    return std::ranges::count(PresentRecord, playerId) > 0;
}

std::string FriendModule::GetFriendsCount() const
{
    HOTFIX(GetFriendsCount);
    // Counts the friends known here, which can be fewer than the server has until SendGetAllFriend
    // was answered.
    return filled("{0}/{1}", AllFriends.size(), limit("FRIEND_MAX_AMOUNT"));
}

std::string FriendModule::GetBlacklistsCount() const
{
    HOTFIX(GetBlacklistsCount);
    return filled("{0}/{1}", Blacklists.size(), limit("BLACK_MAX_AMOUNT"));
}

int32_t FriendModule::GetRemainSendCount() const
{
    HOTFIX(GetRemainSendCount);
    // Each id in the record uses up one time: a limit of 30 with 12 ids leaves 18. There is no
    // floor at 0, so a record longer than the limit gives a negative number.
    return saturate<int32_t>(limit("PRESENT_MAX_TIMES") - std::ssize(PresentRecord));
}

int32_t FriendModule::GetMaxGetCount() const
{
    HOTFIX(GetMaxGetCount);
    return limit("DRAW_MAX_TIMES");
}

int32_t FriendModule::GetRemainGetCount() const
{
    HOTFIX(GetRemainGetCount);
    // Widened before the subtraction, so extreme values cannot overflow int32_t on the way. As
    // above, the result can fall below 0.
    return saturate<int32_t>(int64_t(GetMaxGetCount()) - DrawTimes);
}

} // namespace TQ

DESCRIBE(TQ::FriendModule);
