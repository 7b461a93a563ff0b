/*
 * Makes a buff's effect follow a projectile. AddEffect finds the row and starts the load,
 * OnLoadEnd checks that the projectile is still on the same flight, and AppentMono copies position
 * and rotation on each update until the flight ends, then hides the object.
 */
#include "battle/skills/appent_effect.h"

#include "battle/battle_mgr.h"
#include "battle/projectiles/fly.h"
#include "battle/skills/skill_base.h"
#include "config/records/combat/buff_effects.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

void Config::AppentBuffEffectLO::AddEffect(int32_t id, Ptr<TQ::Battle::Fly> fly)
{
    HOTFIX_STATIC(AddEffect, id, fly);
    auto config = id == 0 ? nullptr : Get(id);
    if (!config)
        return;
    if (fly->instance == 0)
        return Log::Error("instanceid == 0");
    TQ::BattleMgr::instance->assetCache.LoadTemplate(
        config->resPath,
        [config, fly = Ref(fly), instance = fly->instance](Ptr<SceneObject> object) {
            OnLoadEnd(config, fly.get(), object, instance);
        });
}

void Config::AppentBuffEffectLO::OnLoadEnd(Ptr<const AppentBuffEffectLO> config,
                                           Ptr<TQ::Battle::Fly> fly, Ptr<SceneObject> object,
                                           int32_t instance)
{
    HOTFIX_STATIC(OnLoadEnd, config, fly, object, instance);
    if (!object)
        return;
    // The Fly may be gone or on another flight by now, so the number noted before the load
    // decides.
    if (fly && fly->instance == instance)
        object->getOrAdd<TQ::AppentMono>().Set(*config, fly);
    else
        object->setActive(false);
}

namespace TQ {

void AppentMono::Set(const Config::AppentBuffEffectLO& config, Ptr<Battle::Fly> fly)
{
    HOTFIX(Set, config, fly);
    flight = &fly->flight;
    // An empty bindName, or one that is not found, falls back to the projectile's own object.
    auto bound = config.bindName.empty() ? nullptr : fly->object().find(config.bindName);
    parent = bound ? bound : Ptr(&fly->object());
    // A reused object was disabled by onUpdate when its last flight ended; the call below then
    // places it without waiting for an update.
    setEnabled(true);
    onUpdate();
}

void AppentMono::onUpdate()
{
    HOTFIX(onUpdate);
    if (flight && parent && parent->activeInHierarchy()) {
        transform().setLocalPosition(parent->position());
        transform().setLocalEulerAngles(parent->eulerAngles());
        return;
    }
    setEnabled(false); // others may use the object next
    object().setActive(false);
}

} // namespace TQ
