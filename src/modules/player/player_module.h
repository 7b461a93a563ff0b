#pragma once
#include "config/rewards.h"
#include "modules/icon/icon_data.h"
#include "modules/player/player_facade.h"
#include "net/auto_reg_net.h"

namespace TQ {

namespace UI {

enum class PackType : int32_t;

/// An entry of the bag on the player's screen.
struct PackItem {
    IconDataPtr iconData;
    REFLECT(PackItem, iconData)
};

} // namespace UI

/// The player: who it is, its level, and what all that grows adds up to.
class PlayerModule : public PlayerFacade {
public:
    using AttributeMap = Config::AttributeMap;
    using Sex = NetProto::Sex;

    static inline Shared<PlayerModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;
    void OnStart(const Any& data) override;

    void SendUpdateNotice(const std::string& notice, Action onDone);
    /// Shows the other player's profile.
    void SendViewOther(int64_t otherId);
    /// The rewards reach their modules as those of a reply do.
    void onRec_pushLevelRewards(const std::vector<NetProto::RewardResult>& rewards);

    // Before the login these answer empty values, and MALE:
    std::string GetName() const;
    int64_t GetShortId() const;
    int64_t GetLongId() const;
    Sex GetSex() const;
    int32_t GetLevel() const;
    int64_t GetExp() const;
    int64_t GetMaxExp() const; // to the next level
    std::string GetNotice() const;
    int32_t GetFight() const; // combat power
    bool IsSelf(int64_t id) const;

    static int32_t GetRoleSkinID(Sex sex);
    static std::string GetIcon(Sex sex);
    static std::string GetIconEx(Sex sex); // the portrait

    /// What a hero begins a battle with.
    AttributeMap GetTotalAttrDict() const;
    /// What counts as combat power.
    AttributeMap PlayerMergeAttributesDic() const;
    /// Those of the bare hands.
    const AttributeMap& DefaultAttrDict() const;
    float GetAttrValue(std::string_view name) const; // of the level alone
    float GetSumAttrValue(std::string_view name) const;
    void UpdateAttribute();

    std::vector<UI::PackItem> GetPackItems(UI::PackType type) const;

    Shared<NetProto::PlayerVo> playerVo; // none before the login
    AttributeMap AttrDict;               // of the level
    bool OnlyAcceptTeamInviteFromFriend = true;

    static constexpr std::tuple outlives{&PlayerModule::OnlyAcceptTeamInviteFromFriend};

    static constexpr std::tuple pushes{
        NetCmd{PUSH_LEVEL_REWARDS, &PlayerModule::onRec_pushLevelRewards}};

private:
    const NetProto::PlayerVo& record() const;
    void OnExp(const NetProto::RewardResult& reward);

    REFLECT_DERIVED(PlayerModule, PlayerFacade, instance, playerVo, AttrDict,
                    OnlyAcceptTeamInviteFromFriend)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::PlayerModule);
