/*
 * Answers where in a room things can be, and runs its traps, signs and picture order. When
 * created, it fills the references that the template left empty, collects the traps and renumbers
 * its pictures. CheckPosition knows only the margins and IsCanMove adds a ray against blocking
 * layers; the random points near a centre use one or the other. UpdateLogic has to be called
 * regularly to move the traps, while SetLogicConfig and SetLogicEnd switch the room between fought
 * for and cleared.
 */
#include "battle/scene/terrain2d.h"

#include "battle/actors/local_player.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/trap_base.h"
#include "battle/scene/layer.h"
#include "battle/scene/path_finder.h"
#include "config/records/combat/dungeon.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/text_renderer.h"
#include "engine/physics/casts.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "ui/state/state_root.h"

using TQ::LocalPlayer;
using TQ::TrapBase;
using TQ::UI::StateRoot;

static constexpr float unit = 0.01f; // one of the template's lengths

void Terrain2D::onCreated()
{
    HOTFIX(onCreated);
    if (!logicSR)
        logicSR = object().inChildren<StateRoot>(true);
    if (auto mark = object().inChildren<TQ::LogicPortal>(true); mark && !portal)
        portal = &mark->object();
    if (!level)
        level = object().inChildren<TextRenderer>(true);
    // Lower z is nearer to the camera, so the portal lies just in front of depth 0.
    if (portal)
        portal->setPosition({portal->position().xy(), -0.1f});
    for (auto trap : object().allInChildren<TrapBase>())
        traps.emplace_back(trap);
    CheckLayer();
}

void Terrain2D::CheckLayer()
{
    HOTFIX(CheckLayer);
    auto pictures = object().allInChildren<SpriteRenderer>(true);
    if (pictures.empty())
        return;
    std::ranges::sort(pictures, {}, [](auto picture) { return picture->sortingOrder; });
    // The first pass shows how many distinct orders there are. Twelve run from -10 to 1, so the
    // second pass starts at -1 - 11 = -12 and ends at -1.
    ResetSortingOrder(pictures, -10);
    if (int32_t last = pictures.back()->sortingOrder; last > 0)
        ResetSortingOrder(pictures, -last - 11);
}

void Terrain2D::ResetSortingOrder(const std::vector<SpriteRenderer*>& srs, int32_t startSorted)
{
    HOTFIX(ResetSortingOrder, srs, startSorted);
    std::optional<int32_t> current;
    for (auto picture : srs) {
        // Read before it is overwritten, as the next picture is compared with it. Equal orders
        // stay equal: 3, 3, 7 from -10 become -10, -10, -9. The list must be sorted, or equal
        // orders lying apart would get different numbers.
        int32_t order = picture->sortingOrder;
        if (order != std::exchange(current, order).value_or(order))
            ++startSorted;
        picture->sortingOrder = startSorted;
    }
}

std::string Terrain2D::GetPathfindPath(std::string assetPath)
{
    HOTFIX_STATIC(GetPathfindPath, assetPath);
    std::ranges::replace(assetPath, '\\', '/');
    auto folder = assetPath.find("/Tovu/");
    // Skips "/Tovu/", 6 characters, and drops the last 7, the length of ".object". The limits keep
    // both ends within the text and in order, so that a short path makes substr neither throw nor
    // get a wrapped length.
    size_t start = folder == assetPath.npos ? std::min<size_t>(5, assetPath.size()) : folder + 6;
    size_t end = std::max(start, assetPath.size() - std::min<size_t>(7, assetPath.size()));
    return assetPath.substr(start, end - start);
}

int32_t Terrain2D::next_p2(int32_t value)
{
    HOTFIX_STATIC(next_p2, value);
    // Anything below 1 counts as 1, and the upper limit keeps the result within int32_t. 76 gives
    // 128.
    return int32_t(std::bit_ceil(uint32_t(std::clamp(value, 1, 1 << 30))));
}

Shared<PathFinder> Terrain2D::GenFindPath(float scene_width, float scene_height, bool isNot2)
{
    HOTFIX_STATIC(GenFindPath, scene_width, scene_height, isNot2);
    // One more than the whole steps, to probe both edges: 7.5 by 13.34 gives 76 by 134 cells, or a
    // square of 256. Even then only the 76 by 134 are probed; the rest stay as PathFinder makes
    // them.
    int32_t nx = int32_t(scene_width / grid_size) + 1, ny = int32_t(scene_height / grid_size) + 1;
    int32_t side = isNot2 ? std::max(next_p2(nx), next_p2(ny)) : 0;
    auto grid = std::make_shared<PathFinder>(std::max(nx, side), std::max(ny, side));
    for (int32_t Y = 0; Y < ny; ++Y)
        for (int32_t X = 0; X < nx; ++X)
            if (castRay({{X * grid_size, Y * grid_size, 100}, {0, 0, -1}}))
                grid->setWalkable({X, Y}, true);
    return grid;
}

bool Terrain2D::CheckPosition(Vector2& pos) const
{
    HOTFIX(CheckPosition, pos);
    constexpr float wall = 0.5f;
    // Unlike std::clamp, this allows `low` above `high`, which wide margins can cause.
    auto hold = [](float at, float low, float high) {
        return at < low ? low : at > high ? high : at;
    };
    // Without margins and with a Height of 1334, x stays within 0.5 to 7 and y within 0.5 to
    // 12.84.
    Vector2 held(hold(pos.x, walkLeft * unit + wall, default_width - walkRight * unit - wall),
                 hold(pos.y, walkBottom * unit + wall, (Height - walkTop) * unit - wall));
    return std::exchange(pos, held) != held;
}

bool Terrain2D::IsCanMove(Vector2 pos) const
{
    HOTFIX(IsCanMove, pos);
    // A copy, because CheckPosition moves the point it is given.
    Vector2 held = pos;
    return !CheckPosition(held) && !castRay({{pos, 100}, {0, 0, -1}}, INFINITY, Layer::blockMask);
}

Vector2 Terrain2D::RandomPoint() const
{
    HOTFIX(RandomPoint);
    return {chance::between(0.0f, default_width), chance::between(0.0f, Height * unit)};
}

Vector2 Terrain2D::RandomPoint(Vector2 center, float radius) const
{
    HOTFIX(RandomPoint, center, radius);
    // After ten blocked tries the centre is the answer, without being tested itself.
    for (int i = 0; i < 10; ++i) {
        Vector2 way(chance::between(0.0f, radius), chance::between(0.0f, radius));
        if (IsCanMove(center + way))
            return center + way;
    }
    return center;
}

Vector2 Terrain2D::PointRandom(Vector2 center, float radius) const
{
    HOTFIX(PointRandom, center, radius);
    Vector2 point =
        center + Vector2(chance::between(-radius, radius), chance::between(-radius, radius));
    // Applies only the margins: the point may still lie on an obstacle.
    CheckPosition(point);
    return point;
}

void Terrain2D::UpdateLogic()
{
    HOTFIX(UpdateLogic);
    std::erase(traps, nullptr);
    auto hero = LocalPlayer::instance.get();
    if (traps.empty() || TQ::FightTime::isPause || !hero || !hero->model || !hero->model->collider)
        return;
    Rect footprint = TrapBase::ToRect(hero->model->collider->bounds());
    // One footprint serves all traps of this step. Each reference is tested again, as it may have
    // become null since the clean-up above.
    for (size_t i = traps.size(); i-- > 0;)
        if (traps[i])
            traps[i]->UpdateLogic(TQ::FightTime::deltaTime, footprint);
}

void Terrain2D::SetLogicConfig(Ptr<const Config::DungeonMapConfigLO> config)
{
    HOTFIX(SetLogicConfig, config);
    if (level && config) {
        // Levels count from 0 and are shown from 1: level 4 reads "5", and the chapter's last one
        // "End".
        bool isLast = config->level == config->chapter->last()->level;
        level->setText(isLast ? "End" : filled("{0}", plus(config->level, 1)));
    }
    if (logicSR)
        logicSR->CurrentState(0);
}

void Terrain2D::SetLogicConfig(int32_t num, bool isEmptyRoom)
{
    HOTFIX(SetLogicConfig, num, isEmptyRoom);
    if (level)
        level->setText(isEmptyRoom ? "" : filled("{0}", num));
    if (logicSR)
        logicSR->CurrentState(0);
}

void Terrain2D::SetLogicEnd(Ptr<const Config::DungeonMapConfigLO> config)
{
    HOTFIX(SetLogicEnd, config);
    if (logicSR)
        logicSR->CurrentState(1);
    auto flag = config && portal ? portal->get<StateRoot>() : nullptr;
    // With 20 maps, level 18 shows the flag of map 19; level 19 has no next map, and the portal
    // keeps its state.
    if (flag && size_t(config->level) + 1 < config->chapter->maps.size())
        flag->CurrentState(config->chapter->maps[config->level + 1]->flagType);
}

void Terrain2D::SetLogicEnd(int32_t num)
{
    HOTFIX(SetLogicEnd, num);
    if (logicSR)
        logicSR->CurrentState(1);
}

DESCRIBE(Terrain2D);
