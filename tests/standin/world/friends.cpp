/*
 * Provides a fixed cast of other players and answers the requests of module 20 about friends,
 * applications, blocking and presents. The lists in one shared Circle hold only ids; asFriend
 * turns an id into the full reply when it is needed, through survivor, which refuses unknown ids.
 * The presents sent and the number drawn are cleared on a new day, while the other lists carry on.
 */
#include "standin/world/survivors.h"

#include "net/messages/friend.h"
#include "net/messages/result_codes.h"

namespace StandIn {
namespace {

using Ids = std::vector<int64_t>;
using Friends = std::vector<Shared<BaseFriendInfoVo>>;

BaseFriendInfoVo asFriend(int64_t id)
{
    // Whether somebody is online follows from the id, so it stays the same in every reply: 801 is
    // divisible by 3 and offline, 802 is online.
    return {.playInfo = std::make_shared<PlayerBaseVo>(survivor(id)), .online = id % 3 != 0};
}

Friends asFriends(const Ids& ids)
{
    Friends all;
    for (int64_t id : ids)
        all.push_back(std::make_shared<BaseFriendInfoVo>(asFriend(id)));
    return all;
}

int64_t targetOf(const Params& p)
{
    return p["target"].number<int64_t>();
}

Ids targetsOf(const Params& p)
{
    Ids ids;
    adapt(typeOf<Ids>(), &ids, p["targets"]);
    return ids;
}

/// Whom the player knows.
struct Circle {
    Ids friends{801, 802, 803, 804, 805}, applicants{806, 807}, blocked{808};
    Ids givers{801, 803, 804}, presented{802};
    int32_t draws = 0;
    size_t suggestions = 0;

    int64_t befriend(int64_t id)
    {
        // Removing the id from both lists first keeps it from standing twice among the friends and
        // settles an open application. A friend who is added again moves to the end. The id is
        // returned so that callers can pass it straight on.
        std::erase(applicants, id);
        std::erase(friends, id);
        friends.push_back(id);
        return id;
    }
    Ids suggest()
    {
        Ids strangers;
        // Even and odd ids take turns, so asking again shows other people. With the starting
        // lists, the first call yields 806, 810, 812 and 814, the second 807, 809, 811 and 813.
        // Applicants may be among them.
        for (auto& other : survivors())
            if (!std::ranges::count(friends, other.id) && !std::ranges::count(blocked, other.id) &&
                (size_t(other.id) + suggestions) % 2 == 0)
                strangers.push_back(other.id);
        ++suggestions;
        return strangers;
    }
};

void answerApplications(World& world, Shared<Circle> circle)
{
    world.answer(20, 1, [&world, circle](const Params& p) { // everybody agrees at once
        for (int64_t id : targetsOf(p)) {
            // The first id that is already a friend ends the request with its code; those before
            // it in the list have been befriended and pushed by then.
            if (std::ranges::count(circle->friends, id))
                return int32_t(FriendResultCode::OTHER_IS_FRIEND);
            // The inner survivor call refuses an unknown id before befriend touches the lists.
            world.server.push(20, -1, asFriend(circle->befriend(survivor(id).id)));
        }
        return 0;
    });
    world.answer(20, 2,
                 [circle](auto& p) { return success(asFriend(circle->befriend(targetOf(p)))); });
    world.answer(20, 10, [circle](auto& p) {
        std::erase(circle->applicants, targetOf(p));
        return 0;
    });
    world.answer(20, 16, [circle](auto&) {
        // A copy, because befriend erases from applicants while the loop runs.
        Ids agreed = circle->applicants;
        for (int64_t id : agreed)
            circle->befriend(id);
        return success(asFriends(agreed));
    });
    // Empties the list and answers with the ids that were in it.
    world.answer(20, 17,
                 [circle](auto&) { return success(std::exchange(circle->applicants, {})); });
}

void answerLists(World& world, Shared<Circle> circle)
{
    world.answer(20, 3, [circle](auto& p) {
        std::erase(circle->friends, targetOf(p));
        return 0;
    });
    world.answer(20, 4, [circle](auto& p) {
        // Built first, so that an unknown id is refused before either list changes.
        auto other = asFriend(targetOf(p));
        std::erase(circle->friends, targetOf(p));
        circle->blocked.push_back(targetOf(p));
        return success(other);
    });
    world.answer(20, 5, [circle](auto& p) {
        std::erase(circle->blocked, targetOf(p));
        return 0;
    });
    world.answer(20, 6, [](const Params& p) {
        auto found = std::ranges::find(survivors(), p["name"].text(), &PlayerBaseVo::name);
        if (found == survivors().end())
            throw Refusal{FriendResultCode::NOT_FIND_PLAYER};
        return success(asFriend(found->id));
    });
    world.answer(20, 7, [circle](auto&) { return success(asFriends(circle->suggest())); });
    world.answer(20, 14, [circle](auto&) { return success(asFriends(circle->blocked)); });
    world.answer(20, 15, [circle](auto&) { return success(asFriends(circle->friends)); });
}

void answerPresents(World& world, Shared<Circle> circle)
{
    world.answer(20, 8, [&world, circle](auto& p) {
        int32_t drawn = 0;
        // erase returns how many entries went, so an id that is not among the givers adds nothing,
        // and a present can't be drawn twice. Naming 801, 802 and 803 at the start counts two.
        for (int64_t id : targetsOf(p))
            drawn += int32_t(std::erase(circle->givers, id));
        if (drawn == 0)
            throw Refusal{FriendResultCode::NOT_VITALITY_DRAW};
        circle->draws += drawn;
        return success(DrawVitalityVo{world.give("7_0_2", drawn)});
    });
    world.answer(20, 9, [circle](auto& p) {
        // The reply carries the whole list for the day, not just the new ids.
        std::ranges::copy(targetsOf(p), std::back_inserter(circle->presented));
        return success(PresentVo{circle->presented});
    });
}

} // namespace

const std::vector<PlayerBaseVo>& survivors()
{
    // Built once and constant afterwards, which is why survivor can hand out references and
    // searches can compare iterators from separate calls.
    static const auto all = [] {
        std::vector<PlayerBaseVo> made;
        for (auto name : {"夜行者", "小满", "铁锤老张", "北方的狼", "阿橘", "最后一罐可乐", "青禾",
                          "卖金币的", "拾荒少女", "Raven", "南风", "不怕丧尸", "白鸽", "路灯"}) {
            auto n = int32_t(made.size());
            // Everything follows from the position: the first has id 801, level 48, strength 9860
            // and -1 at the end; the fourteenth has id 814, level 22, strength 2970 and 1 at the
            // end. Ids must stay in step with those used in Circle.
            made.push_back({801 + n, 801 + n, name, n % 3 == 1 ? Sex::FEMALE : Sex::MALE,
                            48 - 2 * n, 9860 - 530 * n, n % 4 ? n % 4 : -1});
        }
        return made;
    }();
    return all;
}

const PlayerBaseVo& survivor(int64_t id)
{
    auto found = std::ranges::find(survivors(), id, &PlayerBaseVo::id);
    if (found == survivors().end())
        throw Refusal{FriendResultCode::NOT_FIND_PLAYER};
    return *found;
}

void addFriends(World& world)
{
    auto circle = std::make_shared<Circle>();
    world.onNewDay.push_back([circle] {
        circle->presented.clear();
        circle->draws = 0;
    });
    // The lists are turned into full entries inside the function, so they reflect the circle at
    // the time it is called.
    world.share(20, [circle] {
        return FriendLoginInfoVo{asFriends(circle->applicants), circle->presented, circle->draws,
                                 asFriends(circle->givers), asFriends(circle->blocked)};
    });
    answerApplications(world, circle);
    answerLists(world, circle);
    answerPresents(world, circle);
}

} // namespace StandIn
