#include "battle/actors/find_objects.h"

#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/projectiles/line_fly.h"
#include "battle/scene/scene_logic.h"
#include "engine/hotfix.h"

namespace TQ {

std::vector<IObject*>
FindObjects::GetTargetObjs(const IObject* fire, Vector2 center,
                           const std::unordered_set<const IObject*>* exception, int32_t count,
                           bool check, float maxDis)
{
    HOTFIX_STATIC(GetTargetObjs, fire, center, exception, count, check, maxDis);
    struct Data {
        IObject* obj;
        float sqrMagnitude;
    };
    static std::vector<Data> TempObjs;
    TempObjs.clear();
    auto* logic = BattleMgr::instance->logic();
    if (count == 0 || !logic)
        return {};
    logic->ForEach([&](IObject* obj) {
        auto* monster = dynamic_cast<Monster*>(obj);
        if (obj == fire || !fire->isEnemy(obj) || (exception && exception->contains(obj)) ||
            (monster && !monster->isCanSelect()) ||
            (check && Battle::LineFly::Linecast(center, obj->position())))
            return true;
        Vector2 way = obj->position() - center;
        TempObjs.push_back({obj, dot(way, way)});
        return true;
    });
    std::ranges::sort(TempObjs, {}, &Data::sqrMagnitude);
    std::vector<IObject*> nearest;
    for (auto& data : TempObjs) {
        if (count > 0 && nearest.size() == size_t(count))
            break;
        if (maxDis > 0 && data.sqrMagnitude > maxDis * maxDis)
            break;
        nearest.push_back(data.obj);
    }
    return nearest;
}

} // namespace TQ
