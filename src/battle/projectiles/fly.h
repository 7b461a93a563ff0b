#pragma once
#include "battle/projectiles/explode.h"
#include "battle/projectiles/fly_route.h"
#include "battle/projectiles/hit_effect.h"
#include "battle/skills/ihit.h"

namespace TQ {
class SkillBase;
}
namespace TQ::Battle {

/// A projectile: it follows its route, hits, bounces off walls, comes back or passes through, as
/// its row and its firer's attributes say. Objects and their projectiles are used again and again.
///
/// Whoever acts on one later asks for its flight first, for it may be another one by then:
///
///     [fly, flight = Ref(&fly->flight)] { if (flight) fly->End(); }
class Fly final : public Component, public IHit {
public:
    using Row = Config::FlyEffectConfigLO;

    /// Prepares a new flight.
    void Reset();
    void setConfig(Ptr<const Row> config);
    /// `skill` may be none.
    void PlayDir(Shared<SkillBase> skill, Shared<SkillTarget> fire, Vector2 dir);
    void PlayTarget(Shared<SkillBase> skill, Shared<SkillTarget> fire, Vector2 target);
    void End();
    /// Destroys the object.
    void Release();

    void SetPause(bool value);
    /// Of the animations and particles of any object.
    static void SetPause(SceneObject& object, bool value);

    bool isIgnore(Ptr<const IObject> obj) const;
    void AddIgnore(Ptr<IObject> obj);
    /// What stands in a direction or, if nothing does, under the point.
    std::optional<BlockTarget> Check(Vector2 position, float distance, Vector2 dir) const;
    static std::optional<BlockTarget> FindTarget(const SkillTarget& fire, BlockType through,
                                                 Vector2 position, float distance, Vector2 dir);
    /// What a ray has met, if it counts for what `fire` shoots. `through`: kinds that let it pass.
    static std::optional<BlockTarget> GetTargetByHitInfo(const SkillTarget& fire, BlockType through,
                                                         const RayHit& hit);
    void Damage(Ptr<IObject> target, Ptr<IHit> hitter, DamageResult& result) override;

    /// Faces a direction, if its row wants that.
    void turn(Vector2 dir);
    Vector2 position() const { return object().position().xy(); }
    /// Whether others of its row can fly straight on. The `speed` of flames is a time.
    bool isSwift() const;
    /// Of the firer, also after its death; null for what nobody has fired.
    Ptr<AttSet> fireAtts() const;

    void onUpdate() override;
    void onDisabled() override;

    Run flight;           // the present one, until its end
    int32_t instance = 0; // its number, for scripts; 0 once it has ended
    Ptr<const Row> config;
    Shared<SkillBase> skill;  // may be none
    Shared<SkillTarget> fire; // the firer
    Shared<IFlyRoute> fly;
    Shared<Explode> explode;    // that has sent it; none in most cases
    int32_t ballistictType = 0; // its place in a volley, for the damage rules
    bool isBegin = true;        // false: it waits at its start
    bool isSentOn = false; // does not come from its firer, and flies straight on whatever the skill
    bool isApart = false;  // nor does this one: whoever stands between the two is not in its way
    bool isFresh = true;   // no step yet: whoever stands where it starts is in its way
    std::vector<Ref<IObject>> spared;      // by one that is apart, where it starts
    std::vector<Ptr<const Row>> splitFrom; // the rows of those that it is a part of
    std::function<void()> endAction;
    Vector2 dir; // without the turns that the route has made by itself
    int32_t currentReflexCount = 0;

private:
    enum class State : uint8_t { Idle, Waiting, Flying };

    void play(Shared<SkillBase> skill, Shared<SkillTarget> fire, Vector2 dir, FlyRoute kind);
    void OnUpdate(float time);
    void move(Vector2 to);
    bool isCaught(Vector2 from, Vector2 to) const;
    bool meet(const std::vector<BlockTarget>& all);
    void reflect(Vector2 normal);
    bool strike(const BlockTarget& met, bool isOver);
    void OnHit(Ptr<IObject> obj);
    void finish(Vector2 at);
    void fireCollideSkills(Vector2 at);
    bool isPenetrate() const;
    int32_t reflexCount() const;

    static inline int32_t sInstance = 0;

    State state = State::Idle;
    int32_t startFrame = 0;
    float delay = 0; // seconds until the first step
    int32_t reboundCount = 0;
    bool isPause = false;
    bool isCollideSkills = false; // fired
    bool isEnd = false;
    HitEffect hitEffect;
    std::vector<Ref<IObject>> struck;     // they may have evaded it
    std::vector<Ref<IObject>> ignoreObjs; // not to be hit again

    REFLECT_DERIVED(Fly, Component, instance, config, skill, fire, fly, ballistictType, isBegin,
                    dir, currentReflexCount, Reset, End, Release, isIgnore, AddIgnore)
};
using IFly = Fly;

} // namespace TQ::Battle

DESCRIBED_ONCE(TQ::Battle::Fly);
