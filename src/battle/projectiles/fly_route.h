#pragma once
#include "battle/projectiles/block.h"
#include "battle/skills/skill_target.h"
#include "config/records/combat/skill_effect.h"

namespace TQ::Battle {

class Fly;

/// How a projectile moves, and what it meets on its way. What becomes of that is up to the
/// projectile.
class IFlyRoute : public Referable {
public:
    explicit IFlyRoute(Ptr<Fly> fly);
    IFlyRoute(const IFlyRoute&) = delete;
    virtual ~IFlyRoute() = default;

    virtual FlyRoute flyRoute() const = 0;
    // How it begins:
    virtual void FlyDir(Vector2 dir) = 0;
    virtual void FlyTarget(Vector2 target) = 0;
    virtual void Track(Shared<SkillTarget>) {}
    /// One step. Adds what it has met; without that the projectile goes on to `position`.
    virtual void Update(float time, Vector2& position, std::vector<BlockTarget>& met) = 0;
    // How it goes on after a wall, with and without turning the projectile's object:
    virtual void Reflex(Vector2 dir) = 0;
    virtual void Bounce(Vector2 dir) = 0;
    virtual void Release() {}

    Ref<Fly> fly;
    REFLECT(IFlyRoute, fly, flyRoute, FlyDir, FlyTarget, Track, Reflex, Bounce, Release)
};

struct FlyRouteFactory {
    /// None for a kind that neither the client nor a script knows.
    static Shared<IFlyRoute> Create(Ptr<Fly> fly, FlyRoute kind);
    /// A place for scripts.
    static Shared<IFlyRoute> CreateByHot(Ptr<Fly> fly, FlyRoute kind);
};

} // namespace TQ::Battle
