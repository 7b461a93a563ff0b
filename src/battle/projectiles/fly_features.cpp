#include "battle/projectiles/fly_features.h"

#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/projectiles/line_fly.h"
#include "battle/skills/skill_base.h"
#include "engine/hotfix.h"
#include "engine/random.h"
#include "foundation/log.h"
#include "foundation/utility/direction.h"

namespace TQ {

using XTools::Utility::ToDir;

namespace Battle {

using Row = Config::FlyFeatureConfigLO;

static float between(float min, float max)
{
    return min == max ? min : chance::between(std::min(min, max), std::max(min, max));
}

static void turn(const Row& row, Ptr<Fly> fly)
{
    FlyHelp::ChangeDir(fly, between(row.minAngle, row.maxAngle), row.restoreTime);
}

static void split(const Row& row, Ptr<Fly> fly)
{
    for (auto& one : row.splits)
        if (one)
            FlyHelp::Create(fly, one->flyId ? one->flyId : fly->config->id,
                            between(one->minAngle, one->maxAngle));
    fly->End();
}

static std::map<int32_t, Feature>& features()
{
    static std::map<int32_t, Feature> all{{1, turn}, {2, split}};
    return all;
}

void RegFeature(int32_t type, Feature feature)
{
    if (feature)
        features()[type] = std::move(feature);
    else
        features().erase(type);
}

void BeginFeatures(Ptr<Fly> fly, const std::vector<int32_t>& featureid)
{
    for (int32_t id : featureid) {
        auto row = Row::Get(id);
        if (!row)
            return;
        if (!features().contains(row->type))
            return Log::Error("Begin type:{0} action == null", row->type);
        if (row->probability <= chance::between(0, 10000))
            continue;
        float delay = row->maxTime > row->minTime ? chance::between(row->minTime, row->maxTime)
                                                  : row->minTime;
        if (delay > 0)
            FightTime::mgr()->Register(delay, 1, [row, fly = Ref(fly), flight = fly->instance] {
                auto feature = features().find(row->type);
                if (fly && fly->instance == flight && feature != features().end())
                    feature->second(*row, fly.get());
            });
    }
}

} // namespace Battle

void FlyHelp::ChangeDir(Ptr<Battle::Fly> fly, float angle, float restoreTime)
{
    HOTFIX_STATIC(ChangeDir, fly, angle, restoreTime);
    auto line = cast<Battle::LineFly>(fly->fly.get());
    if (!line)
        return Log::Error("ChangeDir {0} not supper!", fly->fly->flyRoute());
    Vector2 before = line->currentDir;
    line->ChangeDir(ToDir(before, angle));
    if (restoreTime > 0)
        FightTime::mgr()->Register(
            restoreTime, 1, [fly = Ref(fly), line = Ref(line), before, flight = fly->instance] {
                if (fly && fly->instance == flight && line)
                    line->ChangeDir(before);
            });
}

void FlyHelp::AddChangeDir(Ptr<Battle::Fly> fly, float time, float angle)
{
    HOTFIX_STATIC(AddChangeDir, fly, time, angle);
    FightTime::mgr()->Register(time, 1, [fly = Ref(fly), flight = fly->instance, angle] {
        if (fly && fly->instance == flight)
            ChangeDir(fly.get(), angle, 0);
    });
}

void FlyHelp::Create(Ptr<Battle::Fly> fly, int32_t flyid, float angle)
{
    HOTFIX_STATIC(Create, fly, flyid, angle);
    auto row = Config::FlyEffectConfigLO::Get(flyid);
    if (!row)
        return;
    Vector3 place(fly->position(), -50);
    BattleMgr::instance->flyMgr->FireFlyDir(
        nullptr, row, fly->skill, fly->fire, ToDir(-(fly->object().eulerAngles().z + angle)),
        [place](Ptr<Battle::Fly> part) { part->object().setPosition(place); });
}

} // namespace TQ
