#pragma once
#include "app/hot/il_behaviour.h"
#include "battle/projectiles/fly_route.h"
#include "battle/projectiles/trap_base.h"

namespace TQ {
namespace Battle {

/// A route that a class of the hot-fix assembly writes. That sets `flyRoute` itself.
class HotFlyRoute final : public IFlyRoute {
public:
    HotFlyRoute(Fly& fly, const std::string& typeName);

    FlyRoute flyRoute() const override { return kind; }
    void FlyDir(Vector2 dir) override;
    void FlyTarget(Vector2 target) override;
    void Track(Shared<SkillTarget> target) override;
    /// The class writes the position into the box that it gets. It answers none, or a list of the
    /// actors and the points on the ground that were met.
    void Update(float time, Vector2& position, std::vector<BlockTarget>& met) override;
    void Reflex(Vector2 dir) override;
    void Bounce(Vector2 dir) override;
    void Release() override;

    FlyRoute kind{};
    const qel::RefType refType;

private:
    REFLECT_DERIVED(HotFlyRoute, IFlyRoute, kind, refType)
};

} // namespace Battle

/// A trap whose effect a class of the hot-fix assembly writes.
class HotTrapBase final : public TrapBase {
public:
    void onAfterLoad() override;

    qel::CustomizeData customizeData;

private:
    void OnTrapDamage(Ptr<ObjectBase> obj) override;
    REFLECT_DERIVED(HotTrapBase, TrapBase, customizeData)
};

} // namespace TQ
