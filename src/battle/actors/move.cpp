/*
 * Moves an actor one step per frame the way it faces. OnUpdate turns the owner's angle into a
 * direction; UpdateDetla1 casts ahead, slides along a blocker if it meets one, and hands the end
 * point to StepTo, where the position is written. UpdateDetla ends in StepTo too, but halts at the
 * blocker's edge instead of sliding. LocalMove adds footsteps, an effect and the choice of a
 * target; what its OnEnter opens, its OnLeave gives back.
 */
#include "battle/actors/move.h"

#include "app/app.h"
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "battle/scene/layer.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_set.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"

namespace TQ {

void Move::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    isCanMove = true;
    owner().model->SetAnimInteger("StateID", 20);
}

bool Move::CanMove() const
{
    HOTFIX(CanMove);
    return isCanMove && owner().isCanMove();
}

void Move::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (!CanMove())
        return;
    currentDir = XTools::Utility::ToDir(owner().angle());
    UpdateDetla1(currentDir, FightTime::deltaTime);
}

bool Move::UpdateDetla1(Vector2 dir, float dt)
{
    HOTFIX(UpdateDetla1, dir, dt);
    Vector2 pos = owner().position();
    float way = owner().speed * dt;
    Vector2 target = pos + dir * (way * BattleMgr::instance->fixRatio());
    if (auto hit = Linecast(pos, target)) {
        float m = DirToAngle(dir), n = DirToAngle(hit->normal.xy());
        if (std::abs(deltaAngle(n, m)) <= 2)
            return false;
        // Of the two directions along the wall, the one nearer to the heading wins. Heading 30
        // against a normal of 180 gives 90 and 270; 90 is only 60 off, so the actor slides that
        // way, and the dot product of 0.5 turns a way of 0.1 into 0.05. Head-on the product is
        // about 0 and the actor hardly moves.
        bool right = std::abs(deltaAngle(n - 90, m)) < std::abs(deltaAngle(n + 90, m));
        Vector2 along = AngleToDir(right ? n - 90 : n + 90);
        target = pos + along * (way * dot(along, dir));
        Ray onto({target, 100}, {0, 0, -1});
        // The ray runs straight down onto the end point, so a blocker lying there stops the slide
        // just like one met on the way.
        if (Linecast(pos, target) || castRay(onto, INFINITY, Layer::blockMask, passes()))
            return false;
    }
    return StepTo(target);
}

/// Held within the room, it may meet something else.
bool Move::StepTo(Vector2 target)
{
    HOTFIX(StepTo, target);
    // The callers have already tested the target they pass; a new cast is due only when
    // CheckPosition returns true.
    if (TerrainLoad::currentTerran->CheckPosition(target) && Linecast(owner().position(), target))
        return false;
    owner().setPosition(target);
    return true;
}

bool Move::UpdateDetla(Vector2 dir, float dt)
{
    HOTFIX(UpdateDetla, dir, dt);
    constexpr float gap = 0.01f;
    Vector2 pos = owner().position(), target = pos + dir * (owner().speed * dt);
    if (auto block = TerrainLoad::Raycast(target)) {
        Bounds bounds = block->hit->collider->bounds();
        auto hold = [](float from, float& to, float low, float high) {
            // Each axis is held by itself, and only if the step enters the span from outside: from
            // 1 to 2.5 against a span of 2 to 4 ends at 1.99. An axis that starts within the span
            // stays free.
            if (from < low && to > low)
                to = low - gap;
            else if (from > high && to < high)
                to = high + gap;
        };
        Vector3 low = bounds.center - bounds.size / 2, high = bounds.center + bounds.size / 2;
        hold(pos.x, target.x, low.x, high.x);
        hold(pos.y, target.y, low.y, high.y);
        // The held point may still lie in a blocker, so it is tested once more.
        if (TerrainLoad::Raycast(target))
            return false;
    }
    return StepTo(target);
}

std::optional<RayHit> Move::Linecast(Vector2 start, Vector2 end) const
{
    HOTFIX(Linecast, start, end);
    const Vector3 halfExtents(0.15f, 0.15f, 0.1f);
    Vector2 way = end - start;
    // Zero extents shrink the box to a line; otherwise it is 0.3 wide.
    return castBox(start, isBoxCheck ? halfExtents : Vector3(), way, length(way), Layer::blockMask,
                   passes());
}

/// Past what the actor can walk over.
GoesPast Move::passes() const
{
    // The predicate keeps `this`, so it must not outlive the state.
    return [this](const RayHit& hit) {
        auto type = blockTypeOf(hit);
        return (type == BlockType::Water && owner().attSet->WALK_WATER > 0) ||
               (type == BlockType::Stone && owner().attSet->WALK_WALL > 0);
    };
}

float Move::DirToAngle(Vector2 dir)
{
    HOTFIX_STATIC(DirToAngle, dir);
    return CheckAngle(std::atan2(dir.y, dir.x) / degrees);
}

float Move::CheckAngle(float angle)
{
    HOTFIX_STATIC(CheckAngle, angle);
    // fmod keeps the sign: -450 becomes -90, and then 270.
    angle = std::fmod(angle, 360.0f);
    return angle < 0 ? angle + 360 : angle;
}

Vector2 Move::AngleToDir(float angle)
{
    HOTFIX_STATIC(AngleToDir, angle);
    return {std::cos(angle * degrees), std::sin(angle * degrees)};
}

/// Nobody hears steps in a pause.
void LocalMove::OnCreate()
{
    HOTFIX(OnCreate);
    owner().Event.Subscribe(EventID::OnPauseFight, [self = Ref(this)] {
        if (self->audioFoot)
            self->audioFoot->mute = FightTime::isPause;
    });
}

void LocalMove::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    Move::OnEnter(p);
    qiang_yanwu.Open(*this, "qiang_yanwu");
    audioFoot = App::my ? App::my->soundMgr.PlayLoop("脚步") : nullptr;
}

void LocalMove::OnUpdate()
{
    HOTFIX(OnUpdate);
    Move::OnUpdate();
    // Comes after the step, so the search starts from the new place.
    setTargetObj(BattleMgr::instance->logic()->GetDis(owner().position()));
}

Ptr<IObject> LocalMove::targetObj() const
{
    HOTFIX(targetObj);
    return LocalPlayer::instance->targetObj();
}

void LocalMove::setTargetObj(Ptr<IObject> target)
{
    HOTFIX(setTargetObj, target);
    LocalPlayer::instance->setTargetObj(target);
}

void LocalMove::OnLeave()
{
    HOTFIX(OnLeave);
    qiang_yanwu.Close();
    if (audioFoot) {
        audioFoot->setEnabled(false);
        audioFoot->mute = false; // for whoever takes it next
    }
    // With none here, the pause handler leaves alone a source that may by then play for somebody
    // else.
    audioFoot = nullptr;
}

} // namespace TQ
