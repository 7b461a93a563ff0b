/*
 * Gathers and ranks the targets of an attack. GetTargetObjs has GetEnemyObjs collect the eligible
 * enemies with their squared distances, puts them in order by SortedData, then cuts the list by
 * number and range. Only GetTargetObjs checks that the battle has a scene logic, so a direct
 * caller of GetEnemyObjs must be sure of one.
 */
#include "battle/actors/find_objects.h"

#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/projectiles/line_fly.h"
#include "battle/scene/scene_logic.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/collections.h"

namespace TQ {

void FindObjects::GetEnemyObjs(Ptr<const IObject> fire, Vector2 center, std::vector<Data>& objs,
                               const std::unordered_set<Ptr<const IObject>>* exception, bool check)
{
    HOTFIX_STATIC(GetEnemyObjs, fire, center, objs, exception, check);
    BattleMgr::instance->logic()->ForEach([&](Ptr<IObject> obj) {
        auto monster = cast<Monster>(obj);
        // `fire` is left out by itself because isEnemy need not do it: LocalPlayer's version rules
        // out only friendly objects and its own pets.
        if (obj == fire || !fire->isEnemy(obj) || obj->isDeath() ||
            (exception && exception->contains(obj)) || (monster && !monster->isCanSelect()) ||
            (check && Battle::LineFly::IsHidden(center, obj->position(), fire)))
            return true;
        Vector2 way = obj->position() - center;
        // Squares keep the order without a root: an offset of (3, 4) is stored as 25.
        objs.push_back({obj, dot(way, way)});
        return true;
    });
}

int32_t FindObjects::SortedData(const Data& a, const Data& b)
{
    HOTFIX_STATIC(SortedData, a, b);
    return (a.sqrMagnitude > b.sqrMagnitude) - (a.sqrMagnitude < b.sqrMagnitude);
}

std::vector<Ptr<IObject>>
FindObjects::GetTargetObjs(Ptr<const IObject> fire, Vector2 center,
                           const std::unordered_set<Ptr<const IObject>>* exception, int32_t count,
                           bool check, float maxDis)
{
    HOTFIX_STATIC(GetTargetObjs, fire, center, exception, count, check, maxDis);
    if (count == 0 || !BattleMgr::instance->logic())
        return {};
    std::vector<Data> found;
    GetEnemyObjs(fire, center, found, exception, check);
    XTools::Utility::settle(found, [](auto& a, auto& b) { return SortedData(a, b) < 0; });
    std::vector<Ptr<IObject>> nearest;
    for (auto& data : found) {
        if (count > 0 && nearest.size() == size_t(count))
            break;
        // The list is sorted, so the first one out of range ends the search. With maxDis 5 the
        // limit is 25, and exactly 25 is still in.
        if (maxDis > 0 && data.sqrMagnitude > maxDis * maxDis)
            break;
        nearest.push_back(data.obj);
    }
    return nearest;
}

} // namespace TQ
