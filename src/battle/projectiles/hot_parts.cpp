/*
 * Picks a projectile's route by its kind, and lets classes of the hot-fix assembly supply routes
 * and trap effects. Create builds the kinds it knows and passes others to CreateByHot, which a
 * script can replace. HotFlyRoute forwards its calls to the object it made, and Update brings a
 * position and hits back from it. HotTrapBase forwards trap damage in the same way, once
 * onAfterLoad has prepared its data.
 */
#include "battle/projectiles/hot_parts.h"

#include "battle/actors/object_base.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/landing_routes.h"
#include "battle/projectiles/line_fly.h"
#include "battle/skills/skill_base.h"
#include "engine/reflection/hotfix.h"
#include "engine/script/script_domain.h"
#include "foundation/log/log.h"

namespace TQ {
namespace Battle {

IFlyRoute::IFlyRoute(Ptr<Fly> fly) : fly(fly) {}

Shared<IFlyRoute> FlyRouteFactory::Create(Ptr<Fly> fly, FlyRoute kind)
{
    HOTFIX_STATIC(Create, fly, kind);
    switch (kind) {
    case FlyRoute::Line:
        return std::make_shared<LineFly>(fly);
    case FlyRoute::Parabola:
        return std::make_shared<ParabolaFly>(fly);
    case FlyRoute::FixedPoint:
        return std::make_shared<FixedPointFly>(fly);
    case FlyRoute::TrackTarget:
        return std::make_shared<TrackTargetFly>(fly);
    case FlyRoute::Point:
        return std::make_shared<PointFly>(fly);
    case FlyRoute::VerticalDrop:
        return std::make_shared<VerticalDropFly>(fly);
    }
    // Reached by a kind without a case above. The result is null unless a script steps in, so
    // callers have to allow for that.
    return CreateByHot(fly, kind);
}

Shared<IFlyRoute> FlyRouteFactory::CreateByHot(Ptr<Fly> fly, FlyRoute kind)
{
    HOTFIX_STATIC(CreateByHot, fly, kind);
    return nullptr;
}

static qel::RefType made(const std::string& typeName, const Any& parent)
{
    return qel::RefType(typeName, &parent);
}

// The object of the class is made among the initialisers, while fly is still null. Its constructor
// therefore can't use the projectile; whoever creates the route assigns fly and flyRoute_
// afterwards.
HotFlyRoute::HotFlyRoute(const std::string& typeName)
    : IFlyRoute(nullptr), refType(made(typeName, Ref(this)))
{
    HOTFIX_CTOR(typeName);
}

void HotFlyRoute::FlyDir(Vector2 dir)
{
    HOTFIX(FlyDir, dir);
    refType.InvokeMethod("FlyDir", dir);
}

void HotFlyRoute::FlyTarget(Vector2 target)
{
    HOTFIX(FlyTarget, target);
    refType.InvokeMethod("FlyTarget", target);
}

void HotFlyRoute::Track(Shared<SkillTarget> target)
{
    HOTFIX(Track, target);
    refType.InvokeMethod("Track", target);
}

void HotFlyRoute::Update(float time, Vector2& position, std::vector<BlockTarget>& met)
{
    HOTFIX(Update, time, position, met);
    // One box serves all routes, so the position is put in before each call and read back right
    // after it.
    static auto Temptarget = std::make_shared<IL::RefOutParam<Vector2>>();
    Temptarget->value = position;
    bool flies = Log::Guard([&] {
        Any found = refType.Call("Update", time, Temptarget);
        found = fittedTo(typeOf<std::vector<BlockTarget>>(), found, "HotFlyRoute.Update");
        std::ranges::copy(*found.get<std::vector<BlockTarget>>(), std::back_inserter(met));
    });
    // Runs after a failed call too, so the position is then whatever the box holds.
    position = Temptarget->value;
    if (!flies && fly) // nobody leads the shot any more
        fly->End();
}

void HotFlyRoute::Reflex(Vector2 dir)
{
    HOTFIX(Reflex, dir);
    refType.InvokeMethod("Reflex", dir);
}

void HotFlyRoute::Bounce(Vector2 dir)
{
    HOTFIX(Bounce, dir);
    refType.InvokeMethod("Bounce", dir);
}

void HotFlyRoute::Release()
{
    HOTFIX(Release);
    refType.InvokeMethod("Release");
}

} // namespace Battle

void HotTrapBase::onAfterLoad()
{
    HOTFIX(onAfterLoad);
    customizeData.OnAfterDeserialize(*this);
}

void HotTrapBase::OnTrapDamage(Ptr<ObjectBase> obj)
{
    HOTFIX(OnTrapDamage, obj);
    if (!customizeData.refType_.instance.isNone())
        customizeData.refType_.InvokeMethod("TrapDamage", Ref(obj));
}

} // namespace TQ
