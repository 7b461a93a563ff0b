/*
 * Parses what a projectile splits into, names its assets for preloading, and corrects its landing
 * values once the row is loaded.
 */
#include "config/records/combat/fly.h"

#include "config/text_fields.h"
#include "engine/reflection/hotfix.h"
#include "resources/assets/asset_pools.h"

namespace Config {

std::optional<FlySplit> FlySplit::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    auto split = readFields<FlySplit, ';', 2>(text);
    // "7;15" has one separator, so 15 becomes both limits, while "7;-30;30" keeps its own two.
    if (split && std::ranges::count(text, ';') == 1)
        split->maxAngle = split->minAngle;
    return split;
}

bool FlyEffectConfigLO::isHasFeature() const
{
    HOTFIX(isHasFeature);
    return !flyFeatureIds.empty();
}

void FlyEffectConfigLO::Preload(TQ::AssetCache& cache, Set& sets) const
{
    HOTFIX(Preload, cache, sets);
    for (auto name : {&resName, &hitEffect, &colliderHitEffect})
        cache.Preload(*name);
}

void FlyEffectConfigLO::OnMade()
{
    HOTFIX(OnMade);
    // Negated so that NaN, for which every comparison is false, is replaced as well.
    if (!(damageRound > 0)) // or no number
        damageRound = 1;
    damageMaxCount = std::max(damageMaxCount, 1);
}

} // namespace Config
