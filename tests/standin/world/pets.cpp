/*
 * Answers the pet requests 36/1 to 36/4 from one pet list, obtained from world.keep and shared by
 * the handlers. Resetting, upgrading and devouring find the pet, look up the config row for its
 * current step, change the shared pet and reply with a rated copy. Refusals are thrown, so lookups
 * and payments come before the changes they guard.
 */
#include "standin/world/world.h"

#include "net/messages/pet.h"
#include "net/messages/result_codes.h"

namespace StandIn {

using Pet = Shared<PetVo>;

// Takes the first row with this pet's base id and the given step in the column. A missing row is
// refused, so callers need no check of their own.
static const Params& stepOf(const PetVo& pet, const std::string& table, std::string_view column,
                            int32_t step)
{
    for (auto& row : World::rows(table))
        if (row["petId"].number<int32_t>() == pet.baseId && row[column].number<int32_t>() == step)
            return row;
    throw Refusal{PetResultCode::CONFIG_EXCEPTION};
}

static const Params& levelOf(const PetVo& pet)
{
    return stepOf(pet, "PetLevelConfigLO", "level", pet.level);
}

// Reads the row of the pet's current quality, so the result follows qualityId at once; the loop in
// devour relies on that.
static int32_t ofQuality(const PetVo& pet, std::string_view column)
{
    return stepOf(pet, "PetQualityConfigLO", "quality", pet.qualityId)[column].number<int32_t>();
}

/// With its combat power; a copy, for the reply is coded while other answers run.
static Pet rated(PetVo& pet)
{
    // Written into the caller's pet as well as the copy. Level 3 at quality 3 gives 60 * 3 * 4 =
    // 720.
    pet.fight = 60 * pet.level * (pet.qualityId + 1);
    return std::make_shared<PetVo>(pet);
}

// Returns the shared pointer, so changes reach the listed pet, and the pet outlives its removal
// from the list.
static Pet find(const PetLoginInfoVo& info, const Any& id)
{
    auto pet = std::ranges::find(info.petVos, id.number<int64_t>(), &PetVo::id);
    if (pet == info.petVos.end())
        throw Refusal{-2};
    return *pet;
}

static Any devour(PetLoginInfoVo& info, const Params& p)
{
    auto pet = find(info, p["petId"]);
    if (ofQuality(*pet, "nextId") == 0)
        throw Refusal{PetResultCode::PET_QUALITY_MAX};
    // Every id is resolved before anything changes, so one unknown id refuses the request with the
    // list intact.
    std::vector<Pet> eaten;
    for (auto& id : p["petIds"].to<AnyList>())
        eaten.push_back(find(info, id));
    UpgradeQualityVo grown;
    for (auto& other : eaten) {
        // Integer division rounds down: 20 or 21 points of qualityExp both pass on 16.
        pet->qualityExp += ofQuality(*other, "devourExp") + other->qualityExp * 4 / 5;
        grown.costItemResults.push_back({CostType::PET, other->baseId, 1, *other});
        std::erase(info.petVos, other);
    }
    // Surplus carries over and can lift several qualities: 270 points against needs of 100 and 150
    // leave 20 after two steps. A nextId of 0 ends the climb.
    for (; ofQuality(*pet, "nextId") && pet->qualityExp >= ofQuality(*pet, "upgradeQualityExp");
         ++pet->qualityId)
        pet->qualityExp -= ofQuality(*pet, "upgradeQualityExp");
    grown.petVo = rated(*pet);
    return success(grown);
}

void addPets(World& world)
{
    using enum PetPosition;
    auto info = world.keep<PetLoginInfoVo>(36);
    for (PetVo pet : std::vector<PetVo>{{1, 701, 3, 3, LEFT, 20},
                                        {2, 702, 2, 2, PACK},
                                        {3, 703, 1, 4, PACK},
                                        {4, 701, 1, 1, PACK},
                                        {5, 702, 1, 2, PACK},
                                        {6, 703, 1, 1, PACK},
                                        {7, 701, 1, 1, PACK}})
        info->petVos.push_back(rated(pet));
    world.onGive[RewardType::PET] = [&world, info](auto& reward) {
        PetVo pet{world.newId(), reward.code, 1, 1, PACK};
        // Must precede the copy into reward.contents, which then carries the combat power too.
        info->petVos.push_back(rated(pet));
        reward.contents = pet;
    };
    world.give("2_1501_30");

    world.answer(36, 1, [&world, info](const Params& p) {
        auto pet = find(*info, p["petId"]);
        if (pet->level < 2)
            throw Refusal{PetResultCode::NOT_NEED_RESET};
        // Looked up before the level falls to 1, so the refund matches the level reached.
        auto rewards = world.give(levelOf(*pet)["resetRewardStr"].text());
        pet->level = 1;
        return success(PetResetVo{rewards, rated(*pet)});
    });
    world.answer(36, 2, [&world, info](const Params& p) {
        auto pet = find(*info, p["petId"]);
        auto& price = levelOf(*pet)["upgradeItemStr"];
        if (price.isNone())
            throw Refusal{PetResultCode::PET_LEVEL_MAX};
        // Paid first, so a refused payment leaves the level alone.
        auto costs = world.take(price.text());
        ++pet->level;
        return success(UpgradeLevelVo{rated(*pet), costs});
    });
    world.answer(36, 3, [info](const Params& p) { return devour(*info, p); });
    world.answer(36, 4, [info](const Params& p) {
        auto pet = find(*info, p["petId"]);
        auto position = p["position"].to<PetPosition>();
        // Clears the position so no two pets share it. The chosen pet may be cleared here too,
        // hence its own position is set last.
        for (auto& other : info->petVos)
            if (other->position == position)
                other->position = PACK;
        pet->position = position;
        return success(0);
    });
}

} // namespace StandIn
