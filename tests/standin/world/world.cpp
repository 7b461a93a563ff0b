#include "standin/world/world.h"

#include "config/rewards.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/time/calendar.h"
#include "engine/time/cron.h"
#include "foundation/utility/time.h"
#include "net/messages/account.h"
#include "standin/world/areas.h"

namespace StandIn {

void require(bool condition, int32_t code)
{
    if (!condition)
        throw Refusal{code};
}

int64_t now()
{
    return XTools::Utility::ToTimeStamp(serverClock());
}

// EACH_AREA applies a macro to the name of each area's function: here to declare it, in open() to
// call it.
#define DECLARE(add) void add(World& world);
EACH_AREA(DECLARE)

static constexpr Refusal BAD_ARGUMENT{-2}, NOT_ENOUGH{-3};

World::World(GameServer& server) : server(server)
{
    onGive[RewardType::CURRENCY] = [this](auto& reward) {
        wallet[CurrencyType(reward.code)] += reward.amount;
    };
    onGive[RewardType::ITEM] = [this](auto& reward) { giveItem(reward); };
    onGive[RewardType::EXP] = [this](auto& reward) { giveExp(reward); };
}

Shared<World> World::open(GameServer& server)
{
    // The areas register only after construction, since answerOrRefuse() calls shared_from_this(),
    // which throws until a shared pointer owns the world.
    Shared<World> world(new World(server));
    // Registered without answerOrRefuse(), because tellTime() locks the same mutex itself and one
    // thread must not lock a std::mutex twice.
    server.answer(0, 2, [world](auto&) { return world->tellTime(); });
    world->answer(12, 7, [&world = *world](auto&) { return world.snapshot(); });
#define ADD(add) add(*world);
    EACH_AREA(ADD)
    return world;
}

void World::answerOrRefuse(int16_t module, int16_t command, GameServer::Answer answer,
                           std::function<Any(int32_t)> refuse)
{
    // The handler owns the world, so the answers inside it may capture it by plain reference.
    // Exceptions other than Refusal pass through.
    server.answer(module, command, [self = shared_from_this(), answer, refuse](auto& params) {
        std::lock_guard lock(self->mutex_);
        try {
            return params.refusal ? refuse(params.refusal) : answer(params);
        } catch (const Refusal& refusal) {
            return refuse(refusal.code);
        }
    });
}

void World::share(int16_t module, std::function<Any()> part)
{
    shares_[module] = std::move(part);
}

/// Not within the hour: who has just come to the game has used nothing up.
int64_t World::nextDayEnd()
{
    auto schedule = row("ConfigValueLO", "SYSTEM:DAILY_RESET_CORN")["content"].text();
    // With a reset at 05:00, a world opened at 04:30 searches from 05:30, so its day ends at 05:00
    // tomorrow.
    auto inAnHour = calendar::later(serverClock(), 3600 * calendar::ticksPerSecond);
    return XTools::Utility::ToTimeStamp(nextCronTime(schedule, inAnHour).value());
}

/// The client asks after half a minute without another request. On a new day it has to log in
/// again, which it does by itself once the line is lost.
DateTime World::tellTime()
{
    std::lock_guard lock(mutex_);
    if (now() >= dayEnd && !isFighting)
        server.hangUp();
    return serverClock();
}

Any World::snapshot()
{
    isFighting = false;
    if (now() >= dayEnd) {
        // Counted from now, so several missed days still run the callbacks just once. They run
        // before content(), which then shows their changes.
        dayEnd = nextDayEnd();
        for (auto& begin : onNewDay)
            begin();
    }
    LoginInfoVo info;
    info.wallet = std::make_shared<WalletVo>(WalletVo{wallet});
    info.openServer = serverClock();
    info.worldLevel = 1;
    info.content = content();
    return success(std::move(info));
}

OrderedMap<int16_t, Any> World::content() const
{
    OrderedMap<int16_t, Any> all;
    for (auto& [module, part] : shares_)
        all[module] = part();
    return all;
}

/// Null for what the areas count themselves.
int32_t* World::stockOf(CostType type, int32_t code)
{
    if (type == CostType::CURRENCY)
        return &wallet[CurrencyType(code)];
    if (type != CostType::ITEM)
        return nullptr;
    auto stack = std::ranges::find(items, code, &ItemVo::baseId);
    if (stack == items.end())
        throw NOT_ENOUGH;
    return &stack->amount;
}

std::vector<CostItemResult> World::take(std::string_view costs, int32_t times)
{
    std::vector<CostItemResult> taken;
    // This pass only checks and throws before anything is taken; the next one takes.
    for (auto& cost : Config::CostSO::ReadCostSOs(costs)) {
        taken.push_back({cost.type, cost.code, saturate<int32_t>(cost.amount * times)});
        if (auto stock = stockOf(cost.type, cost.code); stock && *stock < taken.back().amount)
            throw NOT_ENOUGH;
    }
    for (auto& cost : taken) {
        if (auto stock = stockOf(cost.type, cost.code))
            *stock -= cost.amount;
        else if (onTake.contains(cost.type))
            onTake[cost.type](cost);
        if (auto kind = CurrencyType(cost.code); cost.type == CostType::CURRENCY)
            cost.contents = AnyList{Currency{kind, -cost.amount, wallet[kind]}};
    }
    std::erase_if(items, [](auto& stack) { return stack.amount <= 0; });
    for (auto& count : onSpent)
        std::ranges::for_each(taken, count);
    return taken;
}

// An item stacks unless its row says false, so one that is not in the table stacks too.
static bool isStacked(int32_t item)
{
    return std::ranges::none_of(World::rows("ItemConfigLO"), [item](const Params& row) {
        return row["id"].number<int32_t>() == item && row["stack"] == Any(false);
    });
}

std::vector<RewardResult> World::give(std::string_view rewards, int32_t times)
{
    return give(rewards, [times](int64_t amount) { return amount * times; });
}

std::vector<RewardResult> World::give(std::string_view rewards,
                                      const std::function<int64_t(int64_t)>& amountOf)
{
    std::vector<RewardResult> given;
    for (auto& reward : Config::RewardSO::ReadRewardSOs(rewards))
        give({reward.type, reward.code, saturate<int32_t>(amountOf(reward.amount))}, given);
    return given;
}

void World::give(RewardResult reward, std::vector<RewardResult>& given)
{
    bool isSingle = reward.type == RewardType::PET || reward.type == RewardType::EQUIP ||
                    (reward.type == RewardType::ITEM && !isStacked(reward.code));
    // Three of a thing that does not stack become three results of amount 1, while three of one
    // that does are a single result of amount 3.
    for (int32_t left = isSingle ? std::exchange(reward.amount, 1) : 1; left > 0; --left) {
        given.push_back(reward);
        if (onGive.contains(reward.type))
            onGive[reward.type](given.back());
    }
}

void World::giveItem(RewardResult& reward)
{
    auto stack = isStacked(reward.code) ? std::ranges::find(items, reward.code, &ItemVo::baseId)
                                        : items.end();
    // What does not stack always gets here. The insertion invalidates the old iterator, so the
    // returned one replaces it.
    if (stack == items.end())
        stack = items.insert(stack, {newId(), reward.code, 0});
    stack->amount += reward.amount;
    reward.contents = stack->id;
}

void World::giveExp(RewardResult& reward)
{
    auto needed = [&] { return row("LevelSettingLO", player.level)["exp"].number<int64_t>(); };
    int32_t before = player.level;
    player.exp += reward.amount;
    // Levels are paid one by one: with 100 needed at level 30, 90 held and 30 given leave 20 at
    // level 31. The table's row count is the highest level, where experience just gathers.
    while (size_t(player.level) < rows("LevelSettingLO").size() && player.exp >= needed()) {
        player.exp -= needed();
        ++player.level;
    }
    onProgress("level", player.level);
    reward.contents = CurrentInfo{reward.amount, before, player.level};
}

const std::vector<Params>& World::rows(const std::string& table)
{
    // A mutex of its own, as this static function can run outside a world's lock. Entries of a
    // std::map do not move when others are added, so the returned reference stays valid.
    static std::mutex mutex;
    static std::map<std::string, std::vector<Params>> tables;
    std::lock_guard lock(mutex);
    auto [at, isNew] = tables.try_emplace(table);
    if (isNew) {
        auto text = files::readText(CONTENT_FOLDER "/Tables/" + table + ".json").value();
        for (auto& row : fromJson<AnyList>(text))
            at->second.push_back({row});
    }
    return at->second;
}

// Ids are compared as text, so a number matches its written form. Within an answer, an unknown id
// ends as a refusal.
const Params& World::row(const std::string& table, const Any& id)
{
    for (auto& row : rows(table))
        if (row["id"].text() == id.text())
            return row;
    throw BAD_ARGUMENT;
}

} // namespace StandIn
