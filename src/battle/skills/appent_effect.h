#pragma once
#include "engine/object.h"

namespace Config {
struct AppentBuffEffectLO;
}
namespace TQ {
namespace Battle {
class Fly;
}

/// An effect of a buff that follows one flight of a projectile.
class AppentMono : public Component {
public:
    /// Nothing for the id 0.
    static void AddEffect(int32_t id, Ptr<Battle::Fly> fly);

    void onUpdate() override;

private:
    void Set(const Config::AppentBuffEffectLO& config, Ptr<Battle::Fly> fly);

    Ref<Battle::Fly> fly;
    int32_t instance = 0; // of that flight
    Ref<SceneObject> parent;
    REFLECT_DERIVED(AppentMono, Component)
};

} // namespace TQ
