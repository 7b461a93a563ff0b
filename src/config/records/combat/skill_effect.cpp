/*
 * Follows a skill to the assets of its frame events, and from there to the projectiles and
 * split-off monsters they name. The same sets go down the whole chain, which can lead through a
 * monster back to skills.
 */
#include "config/records/combat/skill_effect.h"

#include "config/records/combat/monster.h"
#include "engine/reflection/hotfix.h"
#include "resources/assets/asset_pools.h"

namespace Config {

std::optional<TimeEvent> TimeEvent::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    return parseOrLog("TimeEvent.ReaderBinary {0}", text, readFields<TimeEvent, ';'>);
}

void SkillFrameEventConfigLO::Preload(TQ::AssetCache& cache, Set& sets) const
{
    HOTFIX(Preload, cache, sets);
    cache.Preload(effect);
    if (splite_monsterid != 0)
        cache.Preload(MonsterConfigLO::Get(splite_monsterid), sets);
    // An id of 0 means no projectile and is not looked up; an id without a row is passed over.
    if (auto fly = flyId == 0 ? nullptr : FlyEffectConfigLO::Get(flyId))
        fly->Preload(cache, sets);
}

const std::vector<std::optional<BulletInfo>>&
SkillEffectConfigLO::GetBulletInfo(const SkillFrameEventConfigLO& event) const
{
    HOTFIX(GetBulletInfo, event);
    // Returns a reference into one of the two rows, so it must not outlive them.
    return event.bulletInfos.empty() ? bulletInfos : event.bulletInfos;
}

void SkillEffectConfigLO::Preload(TQ::AssetCache& cache, Set& sets) const
{
    HOTFIX(Preload, cache, sets);
    // An entry without a value is skipped, and the others still load.
    for (auto& event : frameEvents)
        if (event)
            cache.Preload(SkillFrameEventConfigLO::Get(event->sfeid), sets);
}

} // namespace Config
