#pragma once
#include "battle/projectiles/fly_route.h"

namespace TQ::Battle {

/// Comes down on a point and strikes who is near it, again with each step until it ends.
class LandingRoute : public IFlyRoute {
public:
    using IFlyRoute::IFlyRoute;

    void FlyDir(Vector2 dir) override; // refuses, as do the next two
    void Reflex(Vector2 dir) override;
    void Bounce(Vector2 dir) override;
    void FlyTarget(Vector2 target) override;

    Vector2 target;
    float currentTime = 0;

protected:
    virtual void OnBegin() = 0;
    void land(Vector2& position, std::vector<BlockTarget>& met);
    /// Ends the flight.
    void refuse(const char* what);

    REFLECT_DERIVED(LandingRoute, IFlyRoute, target, currentTime)
};

/// The curve of a throw, as a row of points.
struct Bezier {
    /// Answers its length.
    float ResetPoint(Vector2 start, Vector2 end);
    /// False behind its end.
    bool GetPoint(float distance, Vector2& point, Vector2& dir) const;
    static Vector2 CalculateCubicBezierPoint(float t, Vector2 start, Vector2 end, Vector2 control);
    void Release();

    std::vector<Vector2> targetPosList;
    std::vector<float> lengths; // between them
};

/// Thrown in an arc.
class ParabolaFly final : public LandingRoute {
public:
    using LandingRoute::LandingRoute;
    FlyRoute flyRoute() const override { return FlyRoute::Parabola; }
    void Update(float time, Vector2& position, std::vector<BlockTarget>& met) override;
    void Release() override { bezier.Release(); }

    /// The enemies within a row's `damageRound`, or else what lies at the point.
    static void OnFindHit(const Config::FlyEffectConfigLO& row, const SkillTarget& fire,
                          Vector2 point, std::vector<BlockTarget>& met);

private:
    void OnBegin() override;

    Bezier bezier;
    float maxDis = 0;
    REFLECT_DERIVED(ParabolaFly, LandingRoute)
};

/// Waits at the point for its row's delay.
class PointFly final : public LandingRoute {
public:
    using LandingRoute::LandingRoute;
    FlyRoute flyRoute() const override { return FlyRoute::Point; }
    void Update(float time, Vector2& position, std::vector<BlockTarget>& met) override;

private:
    void OnBegin() override;

    float startTime = 0; // battle time
    REFLECT_DERIVED(PointFly, LandingRoute)
};

/// Falls from above.
class VerticalDropFly final : public LandingRoute {
public:
    using LandingRoute::LandingRoute;
    FlyRoute flyRoute() const override { return FlyRoute::VerticalDrop; }
    void Track(Shared<SkillTarget> target) override; // refuses
    void Update(float time, Vector2& position, std::vector<BlockTarget>& met) override;

private:
    void OnBegin() override;
    REFLECT_DERIVED(VerticalDropFly, LandingRoute)
};

/// A cone before the firer, in which somebody is struck again and again.
class FixedPointFly final : public IFlyRoute {
public:
    using IFlyRoute::IFlyRoute;
    FlyRoute flyRoute() const override { return FlyRoute::FixedPoint; }
    void FlyDir(Vector2 dir) override;
    void FlyTarget(Vector2 target) override;
    void Update(float time, Vector2& position, std::vector<BlockTarget>& met) override;
    void Reflex(Vector2 dir) override;
    void Bounce(Vector2 dir) override;

private:
    Ptr<IObject> findInCone() const;

    float currentTime = 0;
    int32_t hitCount = 0;
    REFLECT_DERIVED(FixedPointFly, IFlyRoute, currentTime, hitCount)
};

} // namespace TQ::Battle
