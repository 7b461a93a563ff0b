#pragma once
#include "app/module/module_base.h"

namespace TQ {

/// Achievements have an id among the features, and no requests: the platform counts them.
class GoogleAchievementFacade : public ModuleBase {
    REFLECT_DERIVED(GoogleAchievementFacade, ModuleBase)
};

/// No feature: nobody makes one.
class GoogleAchievementModule {
public:
    static constexpr int16_t MODULE = 46;
    static inline Shared<GoogleAchievementModule> instance;

    REFLECT(GoogleAchievementModule, instance, MODULE)
};

} // namespace TQ
