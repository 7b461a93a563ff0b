/*
 * Shows where an attack will land, either with an effect on the target or with lines along the
 * ways of the projectiles. Begin() stores the attack and calls OnBegin(); End() calls OnEnd()
 * while those fields are still set, then clears them and switches the object off. The lines come
 * from a pool and are traced by casting rays from wall to wall.
 */
#include "battle/projectiles/early_warn.h"

#include "battle/actors/object_base.h"
#include "battle/fight_time.h"
#include "battle/projectiles/fly.h"
#include "battle/scene/layer.h"
#include "engine/draw/line_renderer.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"
#include "foundation/values/counts.h"

namespace TQ {

using Config::SkillEffectConfigLO;

void EarlyWarnBase::Begin(Ptr<const SkillEffectConfigLO> config, Shared<SkillTarget> fire,
                          Shared<SkillTarget> target)
{
    HOTFIX(Begin, config, fire, target);
    this->config = config;
    this->fire = fire;
    // Sharing the pointer also marks the case: UpdateData() compares target with fire and then
    // uses the caster's own direction.
    this->target = target ? target : fire;
    OnBegin();
}

void EarlyWarnBase::End()
{
    HOTFIX(End);
    OnEnd();
    fire = target = nullptr;
    object().setActive(false);
}

void EffectEarlyWarn::OnBegin()
{
    HOTFIX(OnBegin);
    auto& place = object();
    if (target->target && target->target->root) {
        place.setParent(target->target->root.get(), false);
        place.setLocalPosition({});
        place.setLocalRotation({});
    } else {
        place.setPosition(target->currentPosition());
        place.setRotation({});
    }
}

void EffectEarlyWarn::OnEnd()
{
    HOTFIX(OnEnd);
    // Without this the object would stay a child of the actor while it waits in its pool.
    object().setParent(nullptr, false);
}

// Lines

void LineEarlyWarn::OnBegin()
{
    HOTFIX(OnBegin);
    if (!pools)
        pools.emplace(lineEW->object());
    UpdateData();
}

void LineEarlyWarn::onUpdate()
{
    // End() clears target, which stops these updates.
    if (target && config->isewDir && !FightTime::isPause)
        UpdateData();
}

void LineEarlyWarn::UpdateData()
{
    HOTFIX(UpdateData);
    // All lines are handed back and taken afresh, one for dir and one for each extra angle: two
    // extra angles give three lines.
    pools->FreeAll();
    Vector2 dir = target == fire ? fire->GetDir()
                                 : normalized(target->currentPosition() - fire->currentPosition());
    pools->Get<LineEW>()->Set(*config, *fire, dir);
    for (float angle : config->extraDirs)
        pools->Get<LineEW>()->Set(*config, *fire, XTools::Utility::ToDir(dir, angle));
}

void LineEarlyWarn::OnEnd()
{
    HOTFIX(OnEnd);
    if (pools)
        pools->FreeAll();
}

/// How many walls the first projectile of the skill touches.
int32_t LineEW::GetRelexCount(const SkillEffectConfigLO& config)
{
    HOTFIX_STATIC(GetRelexCount, config);
    auto& events = config.frameEvents;
    auto event = events.empty() || !events[0]
                     ? nullptr
                     : Config::SkillFrameEventConfigLO::Get(events[0]->sfeid);
    auto fly = event ? Config::FlyEffectConfigLO::Get(event->flyId) : nullptr;
    return fly && fly->isReflex ? bounded(fly->reflexCount, 100, "reflections") : 1;
}

void LineEW::Set(const SkillEffectConfigLO& config, const SkillTarget& fire, Vector2 dir)
{
    HOTFIX(Set, config, fire, dir);
    // Shared by every LineEW, so its content holds only until the next cast.
    static std::vector<RayHit> hits; // kept for its memory
    Vector2 from = fire.currentPosition();
    std::vector<Vector3> points{from};
    for (int32_t left = GetRelexCount(config); left > 0; --left) {
        castRay({from, dir}, 100, hits, Layer::blockMask);
        auto wall = std::ranges::find_if(hits, [&](auto& hit) {
            return Battle::Fly::GetTargetByHitInfo(fire, BlockType::Water, hit).has_value();
        });
        if (wall == hits.end())
            break; // the next pass would find no more
        from = wall->point.xy();
        points.push_back(from);
        Vector2 normal = wall->normal.xy();
        // Mirrors the way at the wall: (0.6, 0.8) against the normal (-1, 0) has a dot of -0.6 and
        // becomes (-0.6, 0.8). With a unit normal the length stays the same.
        dir = dir - normal * (2 * dot(dir, normal));
    }
    lineRender->setPoints(std::move(points));
    lineRender->setWidth(width, width);
}

} // namespace TQ
