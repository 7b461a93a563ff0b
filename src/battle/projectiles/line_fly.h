#pragma once
#include "battle/projectiles/fly_route.h"

namespace TQ::Battle {

/// Straight on, faster and faster, until something is in the way.
class LineFly : public IFlyRoute {
public:
    using IFlyRoute::IFlyRoute;

    /// Whether there is more than water between two points.
    static bool Linecast(Vector2 start, Vector2 end);
    /// The same for somebody, who sees past his own shields.
    static bool IsHidden(Vector2 from, Vector2 point, Ptr<const IObject> viewer);

    FlyRoute flyRoute() const override { return FlyRoute::Line; }
    void FlyDir(Vector2 dir) override;
    void FlyTarget(Vector2 target) override;
    void Update(float time, Vector2& position, std::vector<BlockTarget>& met) override;
    void Reflex(Vector2 dir) override;
    void Bounce(Vector2 dir) override;
    /// Its trails begin anew.
    void ChangeDir(Vector2 dir);

    Vector2 currentDir;
    float currentSpeed = 0; // units a second
    int32_t reflexCount = 0, bounceCount = 0;
    float totalTime = 0;

protected:
    virtual void OnUpdate(float) {}

private:
    float maxSpeed() const;
    std::optional<BlockTarget> classify(const RayHit& hit) const;
    std::optional<BlockTarget> Check(Vector2 position) const;
    std::optional<BlockTarget> findOnWay(Vector2 from, Vector2 to);
    bool startedIn(const Collider& body) const;
    bool isTowards(const IObject& actor) const;
    std::optional<BlockTarget> findAtStart(Vector2 from) const;
    std::optional<BlockTarget> findFirst(Vector2 to);
    bool isLeaving(const BlockTarget& met) const;
    bool isHidden(const BlockTarget& met) const;
    std::optional<BlockTarget> startBlock(Vector2 to);

    Vector2 startPosition, fireStartPosition;    // where it and the firer were when it began
    std::optional<BlockTarget> startBlockTarget; // what it started over
    bool isInTopWall = false;                    // started over one, and passes them all
    bool isFirstCheck = false; // the way from the firer to the start needs no look (any more)
    bool isCheck = false;      // whether the block that it started over was in the way

    REFLECT_DERIVED(LineFly, IFlyRoute, currentDir, currentSpeed, reflexCount, bounceCount,
                    totalTime, ChangeDir)
};

/// Homes in on its target. Until it has one, it flies straight on.
class TrackTargetFly final : public LineFly {
public:
    using LineFly::LineFly;

    void Track(Shared<SkillTarget> target) override;

    Shared<SkillTarget> skillTarget;

private:
    void OnUpdate(float time) override;

    REFLECT_DERIVED(TrackTargetFly, LineFly, skillTarget)
};

} // namespace TQ::Battle
