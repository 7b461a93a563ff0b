#pragma once
#include "modules/friend/friend_facade.h"
#include "net/auto_reg_net.h"

namespace TQ {

/// The player's friends, those who want to be, the blacklist, and the vitality that friends give
/// each other. The server keeps the limits.
class FriendModule : public FriendFacade {
public:
    /// Of applications, and of presents: the oldest ones are forgotten until the next login.
    static constexpr size_t MOST_WAITING = 500;

    static inline Shared<FriendModule> instance;

    void OnServerSync(const Any& data) override;

    void SendApply(int64_t playerId);
    void SendAgree(int64_t playerId);
    void SendAgreeAllApply();
    void SendReject(int64_t playerId);
    void SendRejectAllApply();
    void SendDeleteFriend(int64_t playerId);
    void SendBlack(int64_t playerId, Action endAct);
    void SendDeleteBlack(int64_t playerId);
    void SendFind(const std::string& name, std::function<void(const Friends&)> endAct);
    void SendGetBlacklist(Action endAct);
    // These two ask only for what they don't have:
    void SendGetAllFriend(Action endAct);
    void SendSuggestFriend(Action endAct);
    // Vitality, for all or for one:
    void SendPresent();
    void SendPresent(int64_t playerId);
    void SendDraw();
    void SendDraw(int64_t playerId);

    bool IsFriend(int64_t playerId) const;
    bool IsBlacklist(int64_t playerId) const;
    bool HasPresented(int64_t playerId) const;
    std::string GetFriendsCount() const; // "3/50"
    std::string GetBlacklistsCount() const;
    int32_t GetRemainSendCount() const;
    int32_t GetMaxGetCount() const;
    int32_t GetRemainGetCount() const;

    void onRec_pushOtherAgree(const Friend& other);
    void onRec_pushApply(const Friend& other);
    void onRec_pushReject(const PlayerName& name);
    void onRec_pushPresent(const Friend& other);

    // Each entry has its playInfo:
    Friends AllFriends, Recommends, Applies, Blacklists;
    Friends Presents;  // one entry for each that waits
    Ids PresentRecord; // who has got one today
    int32_t DrawTimes = 0;

    static constexpr std::tuple outlives{&FriendModule::Recommends};
    static constexpr std::tuple pushes{NetCmd{PUSH_AGREE, &FriendModule::onRec_pushOtherAgree},
                                       NetCmd{PUSH_APPLY, &FriendModule::onRec_pushApply},
                                       NetCmd{PUSH_REJECT, &FriendModule::onRec_pushReject},
                                       NetCmd{PUSH_PRESENT, &FriendModule::onRec_pushPresent}};

private:
    void Present(const Ids& ids);
    void Draw(const Ids& ids);
    void OnAgreed(const Friends& newFriends);
    void OnRejected(const Ids& ids);

    bool hasAllFriends = false; // a push may bring one before the list was ever fetched

    REFLECT_DERIVED(FriendModule, FriendFacade, instance, AllFriends, Recommends, Applies,
                    Blacklists, Presents, PresentRecord, DrawTimes, MOST_WAITING)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::FriendModule);
