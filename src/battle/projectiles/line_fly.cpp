#include "battle/projectiles/line_fly.h"

#include "battle/projectiles/block.h"
#include "battle/scene/layer.h"
#include "engine/hotfix.h"

namespace TQ::Battle {

bool LineFly::Linecast(Vector2 start, Vector2 end)
{
    HOTFIX_STATIC(Linecast, start, end);
    static std::vector<RayHit> hits;
    castRay({start, end - start}, distance(start, end), hits, Layer::blockMask);
    return std::ranges::any_of(hits,
                               [](auto& hit) { return blockTypeOf(hit) != BlockType::Water; });
}

} // namespace TQ::Battle
