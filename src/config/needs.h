#pragma once
#include "engine/reflection/any.h"
#include "engine/reflection/need.h"

namespace Config {
struct RewardSO;
struct SkillLevelConfigLO;
} // namespace Config

/// What the tables and the translation ask of the floors above.
namespace needs {

/// Calls a static method of the scripts; a type or method that is not there is passed over.
inline Need<void(std::string_view type, std::string_view method)> callHot{[](auto, auto) {}};

// the interface
/// Blocks the screen, with a spinner if it takes long, until whoever waits gives the answer back.
inline Need<Lease()> waiting;
inline Need<void(std::string_view text)> toast;
inline Need<void(std::string_view name, const AnyList& args, bool animated)> showPanel;
inline Need<void(std::string_view name, bool animated)> hidePanel;
/// The screen that stands below all others: the main one, or before the login that one. Empty while
/// the screens must stay as they are: in a battle, and on the way back into the game after a loss.
inline Need<std::string()> homePanel{[] { return "MainPanel"; }};
/// Hides what is visible, without animation, and destroys every panel.
inline Need<void()> destroyAllPanels;

// the feature modules
struct Player {
    int64_t shortId = 0;
    int64_t longId = 0;
    std::string name;
    int32_t level = 0;
    int64_t fight = 0; // combat power
};
/// None before the login.
inline Need<std::optional<Player>()> player{[] { return std::nullopt; }};

/// The player's level in a skill; null before it is learnt.
inline Need<Ptr<const Config::SkillLevelConfigLO>(int32_t skillId)> learntSkill;
/// How many buffs with that id the local hero has.
inline Need<int32_t(int32_t buffId)> heroBuffCount;
/// What the player reads as the name of a reward; none for a kind without one.
inline Need<std::optional<std::string>(const Config::RewardSO& reward)> rewardName;

} // namespace needs
