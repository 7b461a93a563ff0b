#pragma once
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

/// What battles ask the player on the screens over them. Each question is answered once.
namespace needs {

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
