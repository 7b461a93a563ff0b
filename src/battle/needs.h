#pragma once
#include "config/records/combat/role.h"
#include "engine/reflection/need.h"

#include <cstdint>
#include <vector>

namespace Config {
struct BuffEffectConfigLO;
}
namespace TQ {
struct RevivalConfig;
namespace UI {
enum class ShowState : int32_t;
}
} // namespace TQ
namespace TQ::NetProto {
struct ContinueChallengeVo;
struct CrusadeFightEndVo;
struct FightEndVo;
struct FightResultVo;
struct PlayerFightModelVo;
template <class T>
struct Result;
} // namespace TQ::NetProto

/// What battles ask of the feature modules.
namespace needs {

/// A pet that fights beside the hero.
struct BattlePet {
    int64_t id = 0;
    int32_t baseId = 0; // of PetConfigLO
};
inline Need<std::vector<BattlePet>()> battlePets{[] { return std::vector<BattlePet>(); }};
/// The sub-type of the player's weapon; 0 without one.
inline Need<int32_t()> weaponSubType{[] { return 0; }};
/// What the pet brings from its quality and level.
inline Need<Config::AttributeMap(int64_t id)> petAttributes{
    [](int64_t) { return Config::AttributeMap(); }};
/// Of SkillEffectConfigLO; 0 for none.
inline Need<int32_t(int32_t baseId, int32_t quality)> petSkill{[](auto, auto) { return 0; }};
/// Of ArmorConfigLO; 0 for none.
inline Need<int32_t()> wornArmor{[] { return 0; }};

/// What a player looks like, in clothes and with a weapon.
struct HeroLook {
    int32_t skinId = 1; // of RoleSkinLO
    std::vector<TQ::ModelPart> parts;
};
/// The hero as it is dressed, and in other fashions; any player.
inline Need<HeroLook()> heroLook{[] { return HeroLook(); }};
inline Need<HeroLook(int32_t clothes, int32_t arms)> heroLookIn{
    [](auto, auto) { return HeroLook(); }};
inline Need<HeroLook(const TQ::NetProto::PlayerFightModelVo&)> playerLook{
    [](auto&) { return HeroLook(); }};

using FightReply = std::function<void(const TQ::NetProto::Result<TQ::NetProto::FightResultVo>&)>;
inline Need<void(const TQ::NetProto::FightEndVo& report, FightReply onReply)> reportFight;
/// 0 once the server has taken the price.
inline Need<void(std::function<void(int32_t code)> onReply)> payRevival;
inline Need<void()> reportNewbieChapter;

inline Need<int32_t(int32_t chapter)> chapterProgress{[](int32_t) { return 0; }};
inline Need<void(int32_t chapter, int32_t level)> setChapterProgress{[](auto, auto) {}};
inline Need<void(int32_t level)> adventureReached{[](int32_t) {}};
/// Answers with the next boss; none if the server refuses.
inline Need<void(const TQ::NetProto::CrusadeFightEndVo& wounds,
                 std::function<void(Ptr<const TQ::NetProto::ContinueChallengeVo> next)> onReply)>
    continueCrusade;
inline Need<int64_t()> crusadeDamage{[] { return 0; }}; // of this day, before the battle
inline Need<bool()> isRatingDue{[] { return false; }};

// What the player is asked over a battle. Each question is answered once.
/// For so many seconds: whether the player pays for a revival.
inline Need<void(float limitTime, Shared<TQ::RevivalConfig> config,
                 std::function<void(bool isPaying)> onEnd)>
    offerRevival;
/// One of the buffs.
using OnBuff = std::function<void(Ptr<const Config::BuffEffectConfigLO> chosen)>;
inline Need<void(TQ::UI::ShowState state,
                 const std::vector<Ptr<const Config::BuffEffectConfigLO>>& buffs, OnBuff onEnd,
                 float delay, bool rolls)>
    offerBuffs;
inline Need<void()> offerRandomSkills; // before an adventure
/// The banner over a cleared level of an adventure.
inline Need<void(int32_t level)> showSuccess;
inline Need<void()> hideSuccess;

} // namespace needs
