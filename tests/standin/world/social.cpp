#include "standin/world/survivors.h"

#include "config/rewards.h"
#include "net/messages/chat.h"
#include "net/messages/email.h"
#include "net/messages/post.h"
#include "net/messages/ranking.h"
#include "net/messages/result_codes.h"
#include "net/messages/task.h"

namespace StandIn {
namespace {

int64_t minutesAgo(int64_t minutes)
{
    return now() - minutes * MINUTE;
}

ContentVo said(const PlayerBaseVo& by, int32_t channel, std::string text, int64_t age = 0)
{
    return {by.name, by.level, by.sex,
            std::make_shared<ChatContent>(ChatContent{.channel = channel,
                                                      .id = by.id,
                                                      .message = std::move(text),
                                                      .sendTime = minutesAgo(age)})};
}

/// Mails by their ids, and what is attached to each.
const std::map<int64_t, std::string_view> attachments = {
    {1, "0_0_5000,2_1001_3"}, {2, "0_1_150,2_1202_3"}, {3, "0_1_100,0_0_2000,2_1012_2"}, {4, ""}};

// Marks the mail as drawn and checks its former state in one step, so a second draw is refused
// before anything is given. The mail's id must be in `attachments`, because at() would throw
// something other than a Refusal.
std::vector<RewardResult> draw(World& world, SystemEmailVo& mail)
{
    if (std::exchange(mail.emailState, EmailState::RECEIVER_DREW) == EmailState::RECEIVER_DREW)
        throw Refusal{EmailResultCode::NOT_REWARD_TO_DRAW};
    return world.give(attachments.at(mail.emailId));
}

int64_t rankedValue(RankingType type, const PlayerBaseVo& other, int32_t place)
{
    switch (type) {
    case RankingType::PLAYER_LEVEL:
        return other.level;
    case RankingType::DUNGEON_EASY:
    case RankingType::DUNGEON_ELITE:
    case RankingType::DUNGEON_EPIC:
        // The thousands come from the type's number, the hundreds fall every four places and the
        // units at each place between: place 0 ends in 304, place 5 in 200 + 4 - 1 = 203, place 11
        // in 101. From place 12 on the value is 0.
        return place < 12 ? 1000 * (int32_t(type) - 1) + 100 * (3 - place / 4) + 4 - place % 4 : 0;
    case RankingType::TRAIN_LEVEL:
        return 32 - 2 * place;
    case RankingType::PLAYER_FIGHT:
        return other.fight;
    case RankingType::CRUSADE:
        return other.fight * 17;
    default:
        return 30 - 2 * place;
    }
}

/// The player's tasks, and how far things have come that they ask for.
struct Feats {
    using Task = Shared<TaskVo>;

    explicit Feats(World& world) : world(world)
    {
        // The members are initialised before this body runs, so begin() can already read
        // `reached`. A task whose goal is met starts out completed.
        for (int32_t id : {803, 811, 812, 813, 821, 823, 824, 825, 826})
            info->currents.push_back(begin(id));
        // Index 5 is task 823, the one about friends. As reach() only touches tasks in progress,
        // the state stays until the task is claimed.
        info->currents[5]->state = TaskState::SELF_COMPLETED;
    }
    // Names the count in `reached` that a task looks at. Tasks that claim() begins as follow-ups
    // need an entry here too, or at() throws.
    static const std::string& asked(int32_t task)
    {
        static const std::map<int32_t, std::string> all = {
            {803, "level"},     {804, "level"},  {805, "level"},    {811, "training"},
            {812, "enhancing"}, {813, "armour"}, {821, "kills"},    {822, "kills"},
            {823, "friends"},   {824, "days"},   {825, "chapter2"}, {826, "boss"}};
        return all.at(task);
    }
    Task begin(int32_t id)
    {
        auto task = std::make_shared<TaskVo>(id, 0, TaskState::IN_PROGRESS);
        update(*task);
        return task;
    }
    // Progress stops at the total: 100 kills against a total of 60 become 60 and complete the
    // task.
    void update(TaskVo& task)
    {
        auto total = World::row("TaskConfigLO", task.taskId)["totalProgress"].number<int32_t>();
        task.progress = std::min(reached[asked(task.taskId)], total);
        if (task.progress == total)
            task.state = TaskState::COMPLETED;
    }
    // `value` is the new standing, not an increase. An unchanged one returns early, so the client
    // gets no needless refresh; otherwise the tasks in progress that ask for it are updated and
    // pushed.
    void reach(const std::string& what, int32_t value)
    {
        if (std::exchange(reached[what], value) == value)
            return;
        for (auto& task : info->currents)
            if (task->state == TaskState::IN_PROGRESS && asked(task->taskId) == what) {
                update(*task);
                world.server.push(
                    14, -1,
                    TaskRefreshVo{world.player.id, task->taskId, task->progress, task->state});
            }
    }
    // Any current task that is not in progress can be claimed, SELF_COMPLETED included. One still
    // in progress and one that is not current get the same code.
    int32_t claim(const Params& p)
    {
        auto id = p["taskId"].number<int32_t>();
        auto isDue = [id](auto& task) {
            return task->taskId == id && task->state != TaskState::IN_PROGRESS;
        };
        if (std::erase_if(info->currents, isDue) == 0)
            return TaskResult::TASK_IS_NOT_COMPLETED;
        info->finisheds.push_back(id);
        // The rewards come before the follow-ups begin: experience may raise the level through
        // reach(), and a follow-up that asks for it then starts from the new level.
        auto rewards = world.give(World::row("TaskConfigLO", id)["finishFixedRewards"].text());
        world.server.push(14, -3, TaskRewardVo{world.player.id, id, rewards});
        for (auto& next : World::rows("TaskConfigLO"))
            if (next["preTaskId"].number<int32_t>() == id) {
                info->currents.push_back(begin(next["id"].number<int32_t>()));
                world.server.push(14, -2, *info->currents.back());
            }
        return 0;
    }

    // A plain reference, as the world's onProgress holds these feats and a shared pointer back
    // would close a cycle.
    World& world;
    std::map<std::string, int32_t> reached{{"level", 30}, {"training", 3}, {"enhancing", 8},
                                           {"armour", 3}, {"kills", 100},  {"friends", 5},
                                           {"days", 8}};
    Shared<TaskInfoVo> info = std::make_shared<TaskInfoVo>(TaskInfoVo{.finisheds = {801, 802}});
};

} // namespace

void addChat(World& world)
{
    // Built once when the area is added, so the ages count from that moment and not from the
    // login.
    std::vector history{
        said(survivor(802), 3, "有人一起去迷雾森林吗？蛛后太难打了#4", 42),
        said(survivor(801), 3, "刚出的#h#cb06cff卓越的弩{900001}#h，先把它强化到十级再去#6", 37),
        said(survivor(803), -1, "体力送你了，记得回礼#1", 20),
        said(survivor(805), 3, "晚上八点讨伐#2#2", 6)};
    world.share(23, [history] { return history; });
    auto echo = [&world](const Params& p) {
        MessageVo message;
        adapt(typeOf<MessageVo>(), &message, p["message"]);
        // The cast gives both returns the same type. Returning int32_t also picks the overload of
        // World::answer whose whole reply is the code.
        if (message.content.empty())
            return int32_t(ChatResultCode::MESSAGE_EMPTY);
        auto& me = world.player;
        world.server.push(
            23, -1,
            said({me.id, me.shortId, me.name, me.sex, me.level}, message.channel, message.content));
        return 0;
    };
    world.answer(23, 1, echo);
    world.answer(23, 2, echo);
}

void addMail(World& world)
{
    auto box = world.keep<EmailInfoVo>(24);
    // Each mail is copied because the list's elements are const and the rewards are still to be
    // added. These are read from the same text that draw() gives, so the mail shows what it
    // brings.
    for (SystemEmailVo mail : std::initializer_list<SystemEmailVo>{
             {minutesAgo(3 * 1440),
              801,
              1,
              EmailState::RECEIVER_DREW,
              "",
              "",
              {{"PLAYER", AnyList{TermPlayerVo{world.player.id, world.player.name}}}}},
             {minutesAgo(310), 802, 2, EmailState::NEW, "", "", {{"RANK", AnyList{3}}}},
             {minutesAgo(95), 804, 3},
             {minutesAgo(5), 805, 4}}) {
        for (auto& reward : Config::RewardSO::ReadRewardSOs(attachments.at(mail.emailId)))
            mail.rewards.push_back({reward.type, reward.code, int32_t(reward.amount)});
        box->mailVos.push_back(std::make_shared<SystemEmailVo>(mail));
    }
    auto mailOf = [box](const Params& p) -> SystemEmailVo& {
        auto found = std::ranges::find(box->mailVos, p["emailId"].number<int64_t>(),
                                       &SystemEmailVo::emailId);
        if (found == box->mailVos.end())
            throw Refusal{EmailResultCode::EMAIL_NOT_EXIST};
        return **found;
    };
    world.answer(24, 4, [mailOf](auto& p) {
        auto& mail = mailOf(p);
        // Only a new mail changes. One without rewards counts as drawn once it is read, so command
        // 8 passes over it.
        if (mail.emailState == EmailState::NEW)
            mail.emailState = mail.rewards.empty() ? EmailState::RECEIVER_DREW : EmailState::READED;
        return success(EmailReadVo{mail.emailId, mail.emailState});
    });
    world.answer(24, 5, [&world, mailOf](auto& p) { return success(draw(world, mailOf(p))); });
    world.answer(24, 8, [&world, box](auto&) {
        DrawEmailVo all{.drawFinish = true};
        std::vector<RewardResult> rewards;
        for (auto& mail : box->mailVos) {
            if (mail->emailState == EmailState::RECEIVER_DREW)
                continue;
            // `drawn` refers into the vector, so it is used up before the next emplace_back can
            // move the elements.
            auto& drawn = all.drawEmailRewardVos.emplace_back(mail->emailId, draw(world, *mail))
                              .rewardResults;
            rewards.insert(rewards.end(), drawn.begin(), drawn.end());
        }
        world.server.push(47, -2, rewards); // the client only announces those of this reply
        return success(all);
    });
}

void addAchievements(World& world)
{
    auto feats = std::make_shared<Feats>(world);
    world.onProgress = [feats](auto& what, int32_t reached) { feats->reach(what, reached); };
    world.share(14, [feats] {
        // Brings the level count in line with the player before the tasks are copied, in case it
        // was set without onProgress being told.
        feats->reach("level", feats->world.player.level);
        return *feats->info;
    });
    world.answer(14, 2, [feats](const Params& p) { return feats->claim(p); });
}

void addRankings(World& world)
{
    world.answer(35, 1, [](const Params& p) {
        RankingVo ranking;
        adapt(typeOf<RankingType>(), &ranking.type, p["type"]);
        for (auto& other : survivors()) {
            auto place = int32_t(ranking.list.size());
            ranking.list.push_back(
                CommonRankItemVo{place, other.id, other.shortId, other.name, other.level,
                                 rankedValue(ranking.type, other, place), other.sex, other.sect});
        }
        ranking.rank = ranking.type == RankingType::DUNGEON_EPIC ? -1 : ownPlace;
        return success(ranking);
    });
}

} // namespace StandIn
