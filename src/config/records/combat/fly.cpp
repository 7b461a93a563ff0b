#include "config/records/combat/fly.h"

#include "config/text_fields.h"
#include "resources/asset_pools.h"

namespace Config {

std::optional<FlySplit> FlySplit::ReaderBinary(std::string_view text)
{
    auto split = readFields<FlySplit, ';', 2>(text);
    if (split && std::ranges::count(text, ';') == 1)
        split->maxAngle = split->minAngle;
    return split;
}

void FlyEffectConfigLO::Preload(TQ::AssetCache& cache, Set&) const
{
    for (auto* name : {&resName, &hitEffect, &colliderHitEffect})
        cache.Preload(*name);
}

void FlyEffectConfigLO::OnAllLoadEnd()
{
    eachRow([](FlyEffectConfigLO& row) {
        if (!(row.damageRound > 0)) // or no number
            row.damageRound = 1;
        row.damageMaxCount = std::max(row.damageMaxCount, 1);
    });
}

} // namespace Config
