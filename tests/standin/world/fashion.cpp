/*
 * Keeps the player's wardrobe and what is worn from it, and answers requests 31/1 to put on and
 * 31/2 to take off.
 */
#include "standin/world/world.h"

#include "net/messages/fashion.h"
#include "net/messages/result_codes.h"

namespace StandIn {

void addFashion(World& world)
{
    auto info = world.keep<FashionLoginInfo>(31);
    world.onGive[RewardType::FASHION] = [info](auto& reward) { info->wardrobe[reward.code] = 1; };
    world.give("9_1_1,9_41_1");

    world.answer(31, 1, [info](const Params& p) {
        auto id = p["fashionId"].number<int32_t>();
        if (!info->wardrobe.contains(id))
            throw Refusal{FashionResultCode::NOT_HAD_FASHION};
        // The type in the table picks the slot, so a fashion replaces the one of its type that was
        // worn before. Only owned ones get this far.
        info->wear[fromText<FashionType>(World::row("FashionConfigLO", id)["type"].text())
                       .value()] = id;
        return 0;
    });
    world.answer(31, 2, [info](const Params& p) {
        info->wear.erase(FashionType(p["fashionType"].number<int32_t>()));
        return 0;
    });
}

} // namespace StandIn
