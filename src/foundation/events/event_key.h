#pragma once
#include "foundation/values/netenums.h"

#include <cstdint>
#include <string_view>

namespace TQ {

/// The game events. Those with a remark are fired with that argument, all others without.
enum class EventID : int32_t {
    Null,
    FinishAppInit,
    PlayerLevelChange,
    OnGuideBegin, // the UI::GuideComponent that begins
    UpdatePackItem,
    UpdateEmails,
    UpdateAchievements,
    UpdateFriends,
    UpdateFriendApplies,
    UpdateChatMessage, // NetProto::ContentVo
    UpdateChatList,
    UpdateBarrackSuits,
    UpdateBarrackLog,
    UpdateTeamInvites,
    UpdateTeamInfo,
    UpdateFirstChargeInfo,
    UpdateActivities,
    UpdateLotteryLog,
    OnRefreshVitality,
    OnRefreshSect,
    OnRefreshSectTask,
    OnRefreshSectExerciseData,
    OnRefreshSectJob,
    OnRefreshSectSkill,
    OnRefreshSkll,
    OnRefreshStore, // StoreRefreshType; none after a payment
    OnRefreshPartner,
    OnRefreshPet,
    OnRefreshPetVar,
    OnRefreshTrain,
    OnRefreshFashionView,
    OnRefreshFashion,
    OnRefreshSign,
    OnRefreshWelfareCard,
    OnLevelUpInBattle,
    OnSceneExpChange,
    OnSceneRewardChange,
    OnSceneBoss, // the Monster, or an empty one
    OnMonsterBatchTimeUpdate,
    OnSelectedBuff, // Config::BuffEffectConfigLO
    OnChapterLevelChange,
    OnChapterRecordChange,
    OnRefreshTravel,
    OnRefreshSweep, // the list of UI::SweepPanel::SweepRewardData
    OnPauseFight,
    OnArmorUpStar,
    OnArmorEnhance,
    OnArmorTakeOff,
    OnArmorWear,
    OnArmorLevelUp,
    OnArmorModelShow, // NetProto::ArmorInfo
    OnAdventureChallengeTimeBuy,
    CheckGA, // GAType
    StorescoreRefresh,
    StorescoreOpen,
    LocalPlayerInitAtt, // the LocalPlayer
    OnCrusadeGetInfo,
    OnReRandomSkill,
    OnSendBuyTimes,
    OnSendContinueChallenge,
};

enum class AppStateType : int32_t { Null, PlayCG, BeginLogin, CreateCharacter, GameIn };
enum class StateEvent : int32_t { Begin, End };
enum class PanelEvent : int32_t { Open, Close };
enum class GuideEvent : int32_t { ComponentEnable, ComponentDisable };

/// The 64-bit keys of the global events: what they are about in the upper half, which one in the
/// lower half.
namespace EventKey {

uint64_t Create(EventID eid);
uint64_t Create(AppStateType stateType);
uint64_t Create(StateEvent se, AppStateType stateType);
uint64_t Create(NetProto::CostType eid);
uint64_t Create(NetProto::RewardType eid);
uint64_t Create(NetProto::CurrencyType eid);
uint64_t Create(PanelEvent pe, std::string_view panelType);
uint64_t Create(GuideEvent ge, std::string_view gcname);
uint64_t CreateModuleOpen(std::string_view funcid);

} // namespace EventKey

enum class ObjEvent : int32_t { Death, InitAttEnd, InitEnd };

/// The keys of one actor's events.
namespace ObjEventKey {

uint64_t Create(ObjEvent eid);
uint64_t CreateAtt(std::string_view attid);

} // namespace ObjEventKey
} // namespace TQ
