/*
 * Checks the task, mail, friend and chat modules against scripted server traffic, and the text
 * helpers that make players' words fit to show. Each fixture logs in with a small known state; the
 * tests then mix requests, replies and unasked pushes and compare the resulting lists as short
 * strings. Calling asked() or said() takes what has gathered since the last call, so their place
 * among the steps matters. Much of the input is odd: null entries, repeated ids, records without
 * content and floods of senders.
 */
#include "modules/feature_test.h"

#include "config/player_text.h"
#include "modules/chat/chat_module.h"
#include "modules/friend/friend_module.h"
#include "modules/mail/email_module.h"
#include "modules/player/player_module.h"
#include "modules/system/system_module.h"
#include "modules/task/task_module.h"
#include "net/messages/help.h"
#include "net/messages/result_codes.h"
#include "net/needs.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

// Goes through std::invoke, so nameOf may be a lambda or a pointer to a member such as
// &SystemEmailVo::emailId, even when the entries are shared pointers.
template <class List, class Name>
std::string joined(const List& list, Name nameOf)
{
    std::string all;
    for (auto& entry : list)
        all += filled("{0}{1}", all.empty() ? "" : " ", std::invoke(nameOf, entry));
    return all;
}

struct Tasks : FeatureTest {
    Tasks() : FeatureTest({module<TaskModule>()})
    {
        // Tasks 1, 2 and 4 form a chain through preTaskId, task 3 stands alone and task 5 is of
        // another type.
        loadRows({{"TaskConfigLO", R"([
            {"id":1,"type":"Level","totalProgress":5},
            {"id":2,"type":"Level","preTaskId":1,"totalProgress":9,"finishFixedRewards":"0_0_5"},
            {"id":3,"type":"Level"}, {"id":4,"type":"Level","preTaskId":2}, {"id":5,"type":"Personal"}])"}});
        // The server sends task 2 in full but task 1 only as a finished id, so the module has to
        // fill in the rest of task 1 from its row.
        login({{14, TaskInfoVo{{std::make_shared<TaskVo>(TaskVo{2, 6, TaskState::IN_PROGRESS})},
                               {1}}}});
    }
    std::string levels()
    {
        return joined(tasks.GetTasks(UI::AchievementType::Level), [](auto& task) {
            return filled("{0}:{1}:{2}", task.taskId, task.state, task.progress);
        });
    }
    TaskModule& tasks = *TaskModule::instance;
};

struct Mails : FeatureTest {
    Mails() : FeatureTest({module<EmailModule>()})
    {
        // The null entry has to be passed over, and the times are out of order so that sorting
        // shows.
        login({{24, EmailInfoVo{{mail(1, 300, EmailState::NEW), nullptr,
                                 mail(2, 100, EmailState::READED),
                                 mail(3, 200, EmailState::RECEIVER_DREW)}}}});
    }
    static EmailModule::Mail mail(int64_t id, int64_t time, EmailState state)
    {
        return std::make_shared<SystemEmailVo>(SystemEmailVo{time, -1, id, state});
    }
    EmailModule& box = *EmailModule::instance;
};

struct Friendships : FeatureTest {
    using Friends = FriendModule::Friends;

    Friendships() : FeatureTest({module<FriendModule>()})
    {
        loadRows({{"FriendConfigValueLO", R"([{"id":"FRIEND_MAX_AMOUNT","content":"50"},
            {"id":"PRESENT_MAX_TIMES","content":"1"}, {"id":"DRAW_MAX_TIMES","content":"5"}])"}});
        // In order: applicants, friends already given vitality, draws used today, vitality waiting
        // to be drawn, and the blacklist. Player 2 waits twice, which counts as two gifts.
        login({{20, FriendLoginInfoVo{players({7, 8}), {1}, 1, players({2, 2, 3}), players({9})}}});
    }
    static Friends players(std::initializer_list<int64_t> ids)
    {
        Friends all;
        for (int64_t id : ids)
            all.push_back(std::make_shared<BaseFriendInfoVo>(
                BaseFriendInfoVo{std::make_shared<PlayerBaseVo>(PlayerBaseVo{id})}));
        return all;
    }
    /// Somebody whose name the server has not looked at.
    static Friends::value_type raw(int64_t id, const std::string& name)
    {
        auto other = players({id})[0];
        // Writes through a plain string reference, so the markup stays in the name until the
        // module receives it.
        static_cast<std::string&>(other->playInfo->name) = name;
        return other;
    }
    static std::string ids(const Friends& list)
    {
        return joined(list, [](auto& entry) { return entry->playInfo->id; });
    }
    FriendModule& friends = *FriendModule::instance;
};

struct Conversations : FeatureTest {
    static constexpr int64_t me = 99;

    Conversations()
        : FeatureTest({module<SystemModule>(), module<PlayerModule>(), module<ChatModule>()})
    {
        // Own messages are told from those of others by this id, so it is set before the login
        // delivers any chat.
        PlayerModule::instance->playerVo = std::make_shared<PlayerVo>(PlayerVo{.id = me});
        // Only the first entry is a usable message; the string and the record without content must
        // be skipped.
        login({{23, AnyList{from(1, 3, "earlier"), "no message", ContentVo()}}});
    }
    // Carries the sender's id but no recipient, so for the player's own private messages the
    // module has to work out the conversation itself.
    static ContentVo from(int64_t id, int32_t channel, std::string text, int64_t time = 0)
    {
        return {filled("p{0}", id), 1, Sex::FEMALE,
                std::make_shared<ChatContent>(ChatContent{channel, id, nullptr, text, time})};
    }
    std::string conversations()
    {
        return joined(chat.ChatLst, [&](auto& one) {
            return filled("{0}:{1}:{2}", one.targetName, one.message,
                          chat.GetChatMessageCount(one.targetId));
        });
    }
    ChatModule& chat = *ChatModule::instance;
};

} // namespace

TEST_F(Tasks, FollowTheServerAlongTheirChain)
{
    // Task 1 shows its full 5 because it is finished, task 3 is shown without a server record, and
    // task 4 stays out until task 2 is finished. Finished tasks come last.
    EXPECT_EQ(levels(), "2:InProgress:6 3:Show:0 1:Finished:5");
    tasks.SendReceiveAllRewards();
    EXPECT_EQ(asked(), "");

    push(14, -1, TaskRefreshVo{0, 2, 8, TaskState::SELF_COMPLETED});
    // The refresh of an unlisted task has to be ignored: the claim below asks for task 2 alone.
    push(14, -1, TaskRefreshVo{0, 4, 1, TaskState::COMPLETED}); // not listed yet
    EXPECT_TRUE(tasks.GetCompleteedAchievementCountByType(UI::AchievementType::Level));
    EXPECT_FALSE(tasks.GetCompleteedAchievementCountByType(UI::AchievementType::Personal));
    tasks.SendReceiveAllRewards();
    EXPECT_EQ(asked(), R"(14/2 {"taskId":2})");
    reply(0);
    EXPECT_EQ(said(), "panel:RewardTips");

    // Ends task 2, which then shows its total of 9 and not the 8 last reported. The next push
    // brings its successor.
    push(14, -3, TaskRewardVo{0, 2});
    push(14, -2, TaskVo{4, 1, TaskState::IN_PROGRESS});
    // Has to be announced before the push that raises it.
    expectError("不存在id:77");
    push(14, -2, TaskVo{77});
    EXPECT_EQ(levels(), "4:InProgress:1 3:Show:0 1:Finished:5 2:Finished:9");
    EXPECT_FALSE(tasks.AchievementCount());
}

TEST_F(Tasks, ShowNoRewardThatWasRefused)
{
    // Puts a fixed text in place of the lookup of result codes, so the test doesn't depend on any
    // table.
    needs::resultText = [](auto...) { return "refused"; };
    tasks.SendRecevieRewards(tasks.tasks[0]);
    reply(-14006);
    EXPECT_EQ(said(), "refused");
}

TEST_F(Mails, CountUntilTheyAreDrawn)
{
    // Mail 1 is in the box already and must not appear twice. By time the order is 100, 150, 200,
    // 300.
    push(24, -3, std::vector{mail(4, 150, EmailState::NEW), mail(1, 300, EmailState::NEW)});
    EXPECT_EQ(joined(box.GetAll(), &SystemEmailVo::emailId), "2 4 3 1")
        << "the oldest first, each once";
    // New and read mails count, drawn ones don't, which leaves 1, 2 and 4.
    EXPECT_EQ(box.EmailBadgeCount(), 3);

    box.SendReadSystemEmail(4, {});
    reply(success(EmailReadVo{4, EmailState::RECEIVER_DREW}));
    box.SendDrawSystemEmails({});
    // The notice needs the item's name, so the row must be there before the reply arrives.
    loadRows({{"ItemConfigLO", R"([{"id":5,"name":"salve"}])"}});
    std::vector<RewardResult> gift{{RewardType::ITEM, 5, 1}};
    // Mail 55 isn't in the box, yet its gift is added to the notice: 1 + 1 gives x2. The false
    // makes the module say that the bag is full.
    reply(success(DrawEmailVo{{{2, gift}, {55, gift}}, false}));
    EXPECT_EQ(said(), "背包已满; 获得salve x2");
    EXPECT_EQ(box.EmailBadgeCount(), 1);

    box.SendDrawSystemEmail(1, {});
    reply(success(std::vector<RewardResult>()));
    EXPECT_EQ(asked(), R"(24/4 {"emailId":4}; 24/8 null; 24/5 {"emailId":1})");
    EXPECT_FALSE(box.HasEamailDraw());

    // A second login replaces the list instead of adding to it.
    login({{24, EmailInfoVo{{mail(9, 1, EmailState::NEW)}}}});
    EXPECT_EQ(joined(box.GetAll(), &SystemEmailVo::emailId), "9") << "the server has dropped them";
}

TEST_F(Mails, LeaveTheListOnceTheServerHasNone)
{
    Result<EmailReadVo> gone{{EmailResultCode::EMAIL_NOT_EXIST}};
    box.SendReadSystemEmail(1, [] { ADD_FAILURE() << "there is nothing to open"; });
    // The mail is gone on the server, so it leaves the box without being opened. Of mails 1 and 2,
    // only 2 still counts.
    reply(gone);
    EXPECT_EQ(box.EmailBadgeCount(), 1);
    box.SendDrawSystemEmail(2, {});
    // Having no reward to draw is another matter: the mail stays and is still counted.
    reply(Result<std::vector<RewardResult>>{{EmailResultCode::NOT_REWARD_TO_DRAW}});
    EXPECT_EQ(box.EmailBadgeCount(), 1);
    box.SendDrawSystemEmail(2, {});
    reply(Result<std::vector<RewardResult>>{{EmailResultCode::EMAIL_NOT_EXIST}});
    EXPECT_EQ(joined(box.GetAll(), &SystemEmailVo::emailId), "3");
}

TEST_F(Friendships, AreFetchedOnceEvenIfAPushComesFirst)
{
    // Adds friend 5 before the list was ever fetched. The list must not pass for complete because
    // of that, so the first SendGetAllFriend still asks.
    push(20, -1, raw(5, "<b>#x9"));
    push(20, -3, "<i>");
    EXPECT_EQ(said(), "＜b>＃x9同意了你的好友请求; ＜i>拒绝了你的好友请求");
    friends.SendGetAllFriend({});
    auto all = players({1, 5});
    // A record without playInfo, which must be dropped. With friend 5 already known, the count is
    // 2 and not 4.
    all.push_back(std::make_shared<BaseFriendInfoVo>());
    reply(success(all));
    friends.SendGetAllFriend({});
    EXPECT_EQ(asked(), "20/15 null");
    EXPECT_EQ(friends.GetFriendsCount(), "2/50");

    friends.SendAgreeAllApply();
    // Only 7 is new here. It moves from the applicants to the friends, while 5 must not be doubled
    // and 8 keeps waiting.
    reply(success(players({7, 5})));
    friends.SendBlack(1, {});
    // Blacklisting takes the player out of the friends as well.
    reply(success(*players({1})[0]));
    EXPECT_EQ(ids(friends.AllFriends), "5 7");
    EXPECT_EQ(ids(friends.Applies), "8");
    EXPECT_EQ(ids(friends.Blacklists), "9 1");
    EXPECT_EQ(friends.GetBlacklistsCount(), "2/0") << "the table has no limit";
}

TEST_F(Friendships, ExchangeVitality)
{
    // Sets the list directly, so no fetch shows up among the requests.
    friends.AllFriends = players({1, 2});
    // Friend 1 was given vitality before the login, so this is turned down without asking the
    // server.
    friends.SendPresent(1);
    friends.SendPresent();
    reply(success(PresentVo{{1, 2}}));
    friends.SendPresent();
    EXPECT_EQ(asked(), R"(20/9 {"targets":[2]})");
    EXPECT_EQ(said(), "已赠送过该好友体力; 赠送体力成功; 当前没有好友可以赠送");
    // One present is allowed and two players have been given one, 1 - 2 = -1; the result isn't
    // held at zero.
    EXPECT_EQ(friends.GetRemainSendCount(), -1);

    // Takes one of the two gifts from player 2, so the draw of everything still names 2 and 3.
    friends.SendDraw(2);
    reply(success(DrawVitalityVo()));
    friends.SendDraw();
    reply(success(DrawVitalityVo()));
    friends.SendDraw();
    EXPECT_EQ(asked(), R"(20/8 {"targets":[2]}; 20/8 {"targets":[2,3]})");
    EXPECT_EQ(said(), "领取体力成功; 领取体力成功; 当前没有体力可以领取");
    // Of 5 draws, 1 was used before the login, then 1 and 2 here, which leaves 1.
    EXPECT_EQ(friends.GetRemainGetCount(), 1);
}

TEST_F(Friendships, ForgetWhatTheServerNoLongerHas)
{
    login({{20, FriendLoginInfoVo{players({4, 5, 6, 7, 8}), {}, 0, players({2, 3})}}});
    // Player 4 accepted our request while also applying to us, so the application is settled too.
    push(20, -1, players({4})[0]);
    EXPECT_EQ(ids(friends.Applies), "5 6 7 8") << "the other way round";
    friends.SendAgree(5);
    reply(Result<BaseFriendInfoVo>{{FriendResultCode::APPLICANT_NOT_EXIST}});
    friends.SendReject(6);
    // A rejection is answered with a bare number instead of a Result, and adding 0 makes the
    // constant one.
    reply(FriendResultCode::APPLICANT_NOT_EXIST + 0);
    friends.SendAgree(7);
    // A full friend list doesn't make the application invalid, so 7 stays and can be tried again.
    reply(Result<BaseFriendInfoVo>{{FriendResultCode::FRIEND_MAX_AMOUNT}});
    EXPECT_EQ(ids(friends.Applies), "7 8");

    friends.SendDraw(2);
    // The limit says nothing about the gift itself, so 2 stays, whereas the next code means that
    // the gift of 3 is gone. Neither failure uses up a draw.
    reply(Result<DrawVitalityVo>{{FriendResultCode::DRAW_TIMES_LIMIT}});
    friends.SendDraw(3);
    reply(Result<DrawVitalityVo>{{FriendResultCode::NOT_VITALITY_DRAW}});
    EXPECT_EQ(ids(friends.Presents), "2");
    EXPECT_EQ(friends.DrawTimes, 0);
}

TEST_F(Friendships, OutlastAFloodOfApplications)
{
    // A repeated applicant and a record without playInfo both leave the list as it was.
    push(20, -2, players({7})[0]);
    push(20, -2, BaseFriendInfoVo());
    EXPECT_EQ(ids(friends.Applies), "7 8");
    // Without a limit there would be 602 applicants and 603 gifts. The last applicant has to
    // survive, so room is made by dropping others.
    for (int64_t id = 100; id < 700; ++id) {
        push(20, -2, players({id})[0]);
        push(20, -4, players({id})[0]);
    }
    EXPECT_EQ(friends.Applies.size(), FriendModule::MOST_WAITING);
    EXPECT_EQ(friends.Presents.size(), FriendModule::MOST_WAITING);
    EXPECT_EQ(friends.Applies.back()->playInfo->id, 699);
}

TEST_F(Conversations, GetTheirOwnMessages)
{
    EXPECT_EQ(conversations(), "世界频道:earlier:1");
    // With true the unread world message isn't counted, only private ones are.
    EXPECT_FALSE(chat.HasChatMessage(true));
    // Nobody was written to yet and no conversation is open, so there is no place for this message
    // and it is dropped.
    push(23, -1, from(me, -1, "to whom?"));
    EXPECT_EQ(chat.ChatLst.size(), 1u) << "it was not for the world";
    chat.SendChat("all", {});

    push(23, -1, from(2, -1, "psst"));
    EXPECT_TRUE(chat.HasChatMessage(true));
    chat.CurrentChatTarget = 2;
    chat.SendChat("yes", {});
    push(23, -1, from(me, 3, "all")); // comes back only now
    chat.CurrentChatTarget = 8;       // the player has turned to somebody else
    // Belongs to player 2, to whom it was sent, and not to 8, who is the target when it comes
    // back.
    push(23, -1, from(me, -1, "yes"));
    chat.CurrentChatTarget = 0;
    // With no target and nothing awaited it joins the conversation with player 2, the last one
    // written to.
    push(23, -1, from(me, -1, "soon")); // sent from another device
    EXPECT_EQ(conversations(), "世界频道:all:1 p2:soon:1") << "the player's own are read";
    EXPECT_EQ(chat.ChatLst[1].targetSex, Sex::FEMALE);
    chat.CurrentChatTarget = 7;
    // Nothing is awaited but 7 is the target, so a new conversation opens. Its sex is taken from
    // the player's own message, the only one there is.
    push(23, -1, from(me, -1, "hello"));
    EXPECT_EQ(chat.ChatLst[2].targetSex, Sex::FEMALE) << "as the player, until 7 answers";
    EXPECT_EQ(asked(), R"(23/1 {"message":{"channel":3,"voiceVo":null,"content":"all",)"
                       R"("showData":"","filter":false}}; )"
                       R"(23/2 {"target":2,"message":{"channel":-1,"voiceVo":null,"content":"yes",)"
                       R"("showData":"","filter":false}})");
}

TEST_F(Conversations, StayBoundedWhateverOthersSend)
{
    push(23, -1, from(2, -1, "first"));
    // The open conversation must not be pushed out, although it soon becomes the oldest private
    // one.
    chat.CurrentChatTarget = 2;
    for (int64_t n = 1000; n < 1300; ++n) {
        push(23, -1, from(n, -1, "spam", n));
        push(23, -1, from(n, 3, std::string(5000, 'x'), 1));
    }
    EXPECT_EQ(chat.ChatLst.size(), ChatModule::MOST_CONVERSATIONS);
    EXPECT_EQ(chat.ChatMessageDict.size(), ChatModule::MOST_CONVERSATIONS);
    EXPECT_EQ(chat.ChatMessageCountDict.size(), ChatModule::MOST_CONVERSATIONS);
    EXPECT_EQ(chat.ChatMessageDict[0].size(), ChatModule::MOST_MESSAGES);
    EXPECT_EQ(chat.ChatLst[0].message.size(), ChatModule::MOST_CHARACTERS);
    EXPECT_EQ(chat.ChatLst[1].message, "first") << "the player looks at it";
    // The world, player 2 and 300 senders would make 302 entries. With the oldest dropped first,
    // 1202 to 1299 are the 98 senders that stay, 100 entries in all.
    EXPECT_EQ(chat.ChatLst[2].targetId, 1202);
}

TEST(PlayerText, KeepsOnlyTheMarkupThatCannotHarm)
{
    // A doubled # shows as a plain one, and #< shows a bracket. So "###s9" is one finished pair
    // plus "#s9", whose # is doubled: "####s9".
    struct {
        const char *typed, *shown;
    } cases[] = {
        {"hi#12#Rred#n", "hi#12#Rred#n"},
        {"#h#cff0000bow{12}#h #h#Gbow{12}#h", "#h#cff0000bow{12}#h #h#Gbow{12}#h"},
        {"<size=999>a<b", "#<size=999>a#<b"},
        {"#s99#y999#&99999#r", "##s99##y999##&99999##r"},
        {"##s9", "##s9"},
        {"###s9", "####s9"},
        {"#<b>#", "###<b>##"},
        {"#help me #help", "##help me ##help"},
        {"#hbow{12}#hello #ubut #u不#u", "#hbow{12}#hello ##ubut #u不#u"},
        {"#R红#blue #début #d2", "#R红##blue ##début #d2"},
        {"#Good morning #Boss #cool #cafe #c", "##Good morning ##Boss ##cool ##cafe ##c"},
        {"#Good #nice", "##Good ##nice"},
        {"#G good #cff8000gold#c[red]red#[red]", "#G good #cff8000gold#c[red]red#[red]"},
    };
    for (auto& [typed, shown] : cases)
        EXPECT_EQ(playerText::asMessage(typed), shown);
    // The limit counts characters, not bytes. The line break becomes a space, the invalid byte
    // becomes U+FFFD, and the fourth character is the last one kept.
    EXPECT_EQ(playerText::clipped("一\n\xff三四", 4), "一 \uFFFD三");
}

TEST(PlayerText, IsEveryNameInARecordOfTheServer)
{
    // These two records are exempt. In the others a field called "name" must have the PlayerName
    // type, so a new record with a plain string there fails and is named in the message.
    const std::set<std::string_view> own = {"AccountVo", "PlayerVo"};
    for (auto& [record, proto] : Help::Types())
        proto.type->eachField([&](const Field& field) {
            if (field.name == "name" && !own.contains(record)) {
                EXPECT_EQ(&field.type(), &typeOf<PlayerName>()) << record;
            }
        });
}
