/*
 * Fills the bag at the start and answers requests 19/1, 19/2 and 19/4 to use items. The handlers
 * differ in how they name the item and find its contents; all end in use, which takes the items
 * and gives the contents for the same amount.
 */
#include "standin/world/world.h"

#include "engine/text/parse.h"
#include "engine/text/text.h"
#include "net/messages/result_codes.h"

namespace StandIn {

/// What one of them holds.
static std::string contentsOf(int32_t item)
{
    static const std::map<int32_t, std::string> all = {{1001, "7_0_3"},
                                                       {1010, "0_0_5000"},
                                                       {1011, "1_0_300"},
                                                       {1012, "7_0_10"},
                                                       {1013, "3_10028_1"}};
    // Only the items listed above can be opened this way. Callers ask for the contents before use
    // runs, so a refusal here costs no item.
    if (!all.contains(item))
        throw Refusal{ItemResultCode::ITEM_NOT_USE};
    return all.at(item);
}

static Any use(World& world, int32_t item, int32_t amount, const std::string& contents)
{
    // Taken before anything is given, so too few items means no contents.
    auto costs = world.take(filled("2_{0}_1", item), amount);
    return success(ItemUseVo{costs, world.give(contents, amount)});
}

static std::string choiceOf(int32_t box, size_t index)
{
    std::string text = World::row("ItemConfigLO", box)["selectReward"].text();
    auto choices = split(text, ",");
    // The index counts from zero: with three choices, 0 to 2 are valid and 3 is refused.
    if (index >= choices.size())
        throw Refusal{ItemResultCode::NOT_SELECT_REWARD};
    return std::string(choices[index]);
}

void addItems(World& world)
{
    // 1051 is listed four times with amount 1 because synthesizing in equipment.cpp counts entries
    // in the bag and needs three of a kind.
    world.give("2_1002_600,2_1003_40,2_1004_30,2_1005_12,2_1006_12,2_1007_12,2_1008_15,"
               "2_1010_3,2_1011_1,2_1012_2,2_1013_1,2_1014_2,2_1015_1,"
               "2_1051_1,2_1051_1,2_1051_1,2_1051_1,2_1053_1,2_1031_1,2_1031_1,2_1042_1");

    world.answer(19, 1, [&world](const Params& p) {
        // Here itemId names the entry in the bag, while the other two requests send the baseId of
        // the kind.
        auto stack = std::ranges::find(world.items, p["itemId"].number<int64_t>(), &ItemVo::id);
        if (stack == world.items.end())
            throw Refusal{ItemResultCode::NOT_EXIST_ITEM};
        // The baseId is passed by value, so use no longer depends on the entry once take changes
        // the bag.
        return use(world, stack->baseId, 1, contentsOf(stack->baseId));
    });
    world.answer(19, 2, [&world](const Params& p) {
        auto item = p["baseId"].number<int32_t>();
        return use(world, item, p["amount"].number<int32_t>(), contentsOf(item));
    });
    world.answer(19, 4, [&world](const Params& p) {
        auto box = p["baseId"].number<int32_t>();
        return use(world, box, p["amount"].number<int32_t>(),
                   choiceOf(box, size_t(p["index"].number<int32_t>())));
    });
}

} // namespace StandIn
