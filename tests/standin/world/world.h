#pragma once
#include "net/messages/cost.h"
#include "net/messages/fight.h"
#include "net/messages/item.h"
#include "net/messages/player.h"
#include "net/messages/result.h"
#include "standin/game_server.h"

namespace StandIn {

using namespace TQ::NetProto;

/// Thrown by an answer: the player gets this code and nothing else.
struct Refusal {
    int32_t code;
};

/// Refuses the request where the condition does not hold.
void require(bool condition, int32_t code);

inline constexpr int64_t MINUTE = 60'000, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
/// As messages tell the time, in milliseconds.
int64_t now();

/// The one player of the stand-in, and enough of a game around it that every screen can be tried.
/// Each area keeps its own state, in a file of its own:
///
///     void addSign(World& world)
///     {
///         auto info = world.keep<SignLoginInfo>(33);
///         world.answer(33, 1, [&world, info](const Params& p) {
///             info->signRewardDraw.push_back(p["day"].number<int32_t>());
///             return success(world.give("0_0_100"));
///         });
///     }
///
/// Answers run one at a time on the server's threads, so they never touch the client's tables.
class World : public std::enable_shared_from_this<World> {
public:
    /// With all areas.
    static Shared<World> open(GameServer& server);

    void answer(int16_t module, int16_t command, GameServer::Answer answer)
    {
        answerOrRefuse(module, command, std::move(answer),
                       [](int32_t code) { return Result<>{{code}}; });
    }
    /// Where the reply is a code and nothing else, so is a refusal.
    template <class F>
    requires std::same_as<std::invoke_result_t<F, const Params&>, int32_t>
    void answer(int16_t module, int16_t command, F code)
    {
        answerOrRefuse(module, command, code, [](int32_t refusal) { return refusal; });
    }
    /// What the module gets at each login.
    void share(int16_t module, std::function<Any()> part);
    /// The same for a record that answers change.
    template <class T>
    Shared<T> keep(int16_t module, T record = {})
    {
        auto kept = std::make_shared<T>(std::move(record));
        share(module, [kept] { return Any(*kept); });
        kept_[module] = kept;
        return kept;
    }
    /// That record, for other areas and for tests that prepare the login; null if there is none.
    template <class T>
    Shared<T> kept(int16_t module) const
    {
        auto at = kept_.find(module);
        return at == kept_.end() ? nullptr : at->second.to<Shared<T>>();
    }

    // As the tables write them: "0_0_100,2_1001_5".
    /// All or, with a Refusal, nothing.
    std::vector<CostItemResult> take(std::string_view costs, int32_t times = 1);
    std::vector<RewardResult> give(std::string_view rewards, int32_t times = 1);
    /// Each reward in the amount that becomes of the written one.
    std::vector<RewardResult> give(std::string_view rewards,
                                   const std::function<int64_t(int64_t)>& amountOf);
    /// What does not stack comes one by one, each with a result and an entry of its own.
    void give(RewardResult reward, std::vector<RewardResult>& given);
    /// What an area does when a thing of its kind is given; it may set the contents.
    std::map<RewardType, std::function<void(RewardResult&)>> onGive;
    /// The same when one is taken.
    std::map<CostType, std::function<void(const CostItemResult&)>> onTake;
    /// Who counts what the player spends.
    std::vector<std::function<void(const CostItemResult&)>> onSpent;
    /// Tells the client to begin a chapter, a level of the adventure or a crusade (fight.cpp).
    void startFight(FightType type, Any moduleInfo);
    /// What an area does when such a fight has ended. The result has the drops already.
    std::map<FightType, std::function<void(const FightEndVo&, FightResultVo&)>> onFightEnd;
    /// By their ids. A player may end an older one, which has broken off.
    std::map<int64_t, FightType> fights{{0, {}}};
    bool isFighting = false; // in one that has begun since the login

    /// What areas do at the first login of a day: the client learns of its counts there alone.
    std::vector<std::function<void()>> onNewDay;
    int64_t dayEnd = nextDayEnd();

    /// How far the player has come in "level", "kills" ... ; feats count it (social.cpp).
    std::function<void(const std::string& what, int32_t reached)> onProgress = [](auto&, auto) {};

    /// What the features get at a login, by their ids.
    OrderedMap<int16_t, Any> content() const;
    /// The player's combat power. Nobody tells it to a server, and this one has no rules for it.
    std::function<int32_t()> power = [this] { return player.fight; };
    /// An amount with what the player's pass adds to such incomes, as the client reckons it.
    std::function<int64_t(int64_t amount, std::string_view income)> raised =
        [](int64_t amount, auto) { return amount; };

    int64_t newId() { return ++lastId_; }

    /// The rows of content/Tables.
    static const std::vector<Params>& rows(const std::string& table);
    /// A Refusal if there is none.
    static const Params& row(const std::string& table, const Any& id);

    GameServer& server;
    PlayerVo player;
    OrderedMap<CurrencyType, int32_t> wallet;
    std::vector<ItemVo> items;

private:
    explicit World(GameServer& server);
    void answerOrRefuse(int16_t module, int16_t command, GameServer::Answer answer,
                        std::function<Any(int32_t)> refuse);
    static int64_t nextDayEnd();
    DateTime tellTime();
    Any snapshot();
    int32_t* stockOf(CostType type, int32_t code);
    void giveItem(RewardResult& reward);
    void giveExp(RewardResult& reward);

    std::mutex mutex_;
    OrderedMap<int16_t, std::function<Any()>> shares_;
    std::map<int16_t, Any> kept_;
    int64_t lastId_ = 10'000;
};

/// A reply with its content.
template <class T>
Any success(T content)
{
    if constexpr (reflection::Described<T>)
        return Result<T>{{0}, std::make_shared<T>(std::move(content))};
    else
        return Result<T>{{0}, std::move(content)};
}

} // namespace StandIn
