#pragma once
#include "engine/scene/object.h"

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
    void Set(const Config::AppentBuffEffectLO& config, Ptr<Battle::Fly> fly);

    void onUpdate() override;

private:
    Ref<Run> flight;
    Ref<SceneObject> parent;
    REFLECT_DERIVED(AppentMono, Component)
};

} // namespace TQ
