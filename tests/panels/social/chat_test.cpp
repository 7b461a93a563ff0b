/*
 * Plays the chat panel, the chat strip of the main screen and the marquee against a simulated game
 * server. The fixture signs in and opens the panel; a test then taps, types or pushes server
 * messages, and compares what is shown with the requests that asked() has collected. The world
 * starts with three messages and the conversation with player 803 with one, and many of the
 * expected counts and indices build on that. Pushed messages arrive later, so a test has to wait
 * for their effect before it checks anything.
 */
#include "client/screen_test.h"

#include "engine/scene/scene.h"
#include "modules/activity/activity_module.h"
#include "modules/barrack/barrack_module.h"
#include "modules/equip/equip_module.h"
#include "net/messages/post.h"
#include "net/needs.h"
#include "panels/main/main_panel.h"
#include "panels/player/player_info_panel.h"
#include "panels/social/chat_panel.h"
#include "panels/social/chat_rows.h"
#include "panels/social/chat_ui_data.h"
#include "panels/social/main_chat_area.h"

using namespace TQ;
using namespace TQ::UI;
using NetProto::PostVo;

namespace {

struct Chat : ScreenTest {
    // Both requests still turn up in asked(), 11/2 for a tapped portrait and 21/11 for a tapped
    // equipment link. Only their answers are refusals.
    Chat()
    {
        // What their replies show is the matter of other screens:
        for (auto [module, command] : {std::pair<int16_t, int16_t>{11, 2}, {21, 11}})
            world.answer(module, command, [](auto&) -> Any { throw StandIn::Refusal{-2}; });
        enter();
        panel = &open<ChatPanel>();
    }
    // Delivers a chat message as the server would, by the push 23/-1, and returns once
    // UpdateChatMessage has fired. Channel 3 is the world, and -1 a private message from the
    // sender. The subscription precedes the push so that the event cannot be missed. A failed
    // ASSERT_TRUE leaves only this function, and the test goes on.
    void hear(int64_t sender, int32_t channel, const std::string& text,
              const std::string& name = "路人")
    {
        auto content = std::make_shared<NetProto::ChatContent>(
            NetProto::ChatContent{channel, sender, nullptr, text});
        bool isHeard = false;
        EventAgent agent;
        agent.Subscribe(EventID::UpdateChatMessage, [&] { isHeard = true; });
        client.game.push(23, -1, NetProto::ContentVo{name, 7, NetProto::Sex::MALE, content});
        ASSERT_TRUE(client.until([&] { return isHeard; }));
    }
    int32_t unread(int64_t id) { return ChatModule::instance->GetChatMessageCount(id); }
    int32_t messages() { return panel->chatMessageList->items().size(); }
    ChatMessageItemComponent& message(int32_t index)
    {
        return row<ChatMessageItemComponent>(panel->chatMessageList, index);
    }
    template <class Node>
    static size_t count(const QEL::SymbolText& text)
    {
        return size_t(std::ranges::count_if(
            text.nodes(), [](auto& node) { return cast<Node>(node.get()) != nullptr; }));
    }

    // Opened by the constructor. A test that closes the panel and opens it anew sets this again
    // before it goes on.
    ChatPanel* panel;
};

} // namespace

TEST_F(Chat, SendsWordsAndEmojiToTheWorld)
{
    EXPECT_EQ(panel->channelNameTxt->text(), "世界频道");
    // The client itself refuses this text: a hint appears and no request goes out.
    panel->messageIpt->setText("示例坏词");
    tap(panel->sendBtn);
    EXPECT_TRUE(reads("文本中包含敏感字符"));
    EXPECT_EQ(asked(), "");

    pass(4);
    panel->messageIpt->setText("我也去");
    tap(panel->moreBtn);
    tap(row<ChatEmojiItemComponent>(panel->moreArea->emojiList, 1).btn);
    // Rows count from 0 and emoji codes from 1, so row 1 adds #2 behind what was typed.
    EXPECT_EQ(panel->messageIpt->text(), "我也去#2");
    tap(panel->sendBtn);
    EXPECT_EQ(panel->messageIpt->text(), "");
    // Three messages were there before, so the player's own has index 3.
    ASSERT_EQ(messages(), 4);
    EXPECT_TRUE(isReachable(panel->chatMessageList->GetComponent(3)->object()));
    auto& own = *message(3).self;
    // The code #2 has become one animated node in the text.
    EXPECT_EQ(count<QEL::CartoonNode>(*own.message), 1u);
    picture("chat");

    tap(panel->moreArea->closeBtn);
    // Drops the requests made so far, so that the next asked() holds only what the portraits
    // cause.
    asked();
    tap(own.icon);
    EXPECT_TRUE(reads("这是你自己"));
    EXPECT_EQ(asked(), "");
    tap(message(0).other->icon);
    EXPECT_EQ(asked(), R"(11/2 {"otherId":802})");
}

TEST_F(Chat, LinksLeadToTheirEquipment)
{
    auto& bag = EquipModule::instance->allEquips;
    // Put in front of the others, the new equipment becomes row 0 of the list that is tapped
    // below.
    bag.insert(bag.begin(), std::make_shared<EquipData>(std::make_shared<NetProto::EquipVo>(
                                NetProto::EquipVo{.id = 77, .baseId = 10037})));
    tap(panel->moreBtn);
    tap(panel->moreArea->equipBtn);
    picture("chat_equipment");
    // Choosing the equipment sends its link at once, without the send button. It becomes message
    // 3, and the one heard below message 4.
    tap(row<ChatEquipItemComponent>(panel->moreArea->equipList, 0).btn);
    tap(panel->moreArea->closeBtn);
    // Written like a link, but 12x is no number, so a tap on it must not ask for anything.
    hear(5, 3, "#h不是装备{12x}#h");
    asked();
    tap(message(4).other->message);
    EXPECT_EQ(asked(), "");
    tap(message(3).self->message);
    EXPECT_EQ(asked(), R"(21/11 {"equipId":77})");
}

TEST_F(Chat, KeepsConversationsApart)
{
    // A private message counts for its own conversation and leaves the three of the world as they
    // are.
    hear(803, -1, "在吗");
    EXPECT_EQ(messages(), 3) << "the world is shown";
    tap(panel->menuBtn);
    EXPECT_FALSE(row<ChatItemComponent>(panel->chatList, 0).badge->rootObj->activeInHierarchy());
    auto& conversation = row<ChatItemComponent>(panel->chatList, 1);
    EXPECT_TRUE(conversation.badge->rootObj->activeInHierarchy());
    picture("chat_conversations");

    tap(conversation.btn);
    // The title is not the name that came with the message, which was 路人.
    EXPECT_EQ(panel->channelNameTxt->text(), "铁锤老张");
    EXPECT_EQ(unread(803), 0);
    // This one belongs to the world and must stay out of the open conversation. That holds 3
    // messages in the end: the one it began with, the one heard above and the player's answer.
    hear(5, 3, "与你无关");
    panel->messageIpt->setText("在");
    tap(panel->sendBtn);
    EXPECT_TRUE(asked().starts_with(R"(23/2 {"target":803,)"));
    EXPECT_EQ(messages(), 3);
}

TEST_F(Chat, OnlyWhatThePlayerHasNotSeenIsUnread)
{
    hidePanel("ChatPanel");
    settle();
    // The badge on the social page, which stands for the chat while its panel is closed.
    auto& door = *page<SocialPage>().object().find("Places/Chat/Open/Badge")->get<BadgeComponent>();
    auto isLit = [&] { return door.rootObj->activeSelf(); };
    panel = &open<ChatPanel>(ChatUIData{803, "铁锤老张"}); // as from a profile
    // It arrives while its conversation is open, so it counts as read and the badge stays dark.
    hear(803, -1, "在吗");
    panel->messageIpt->setText("在");
    tap(panel->sendBtn);
    ASSERT_EQ(messages(), 3);
    EXPECT_EQ(unread(803), 0);
    EXPECT_FALSE(isLit());

    hidePanel("ChatPanel");
    settle();
    hear(5, 3, "与你无关");
    EXPECT_FALSE(isLit()) << "the world has no dot";
    hear(803, -1, "还在吗");
    EXPECT_TRUE(isLit());
}

TEST_F(Chat, NothingThatOthersSendBreaksIt)
{
    // More than the list may hold. It must stop at MOST_MESSAGES however many arrive.
    for (int n = 0; n < 210; ++n)
        hear(5, 3, "spam");
    EXPECT_EQ(size_t(messages()), ChatModule::MOST_MESSAGES);

    std::string faces;
    for (int n = 0; n < 500; ++n)
        faces += "#3";
    // In turn: a word without a place to break, 500 emoji, nothing but line breaks, an empty text,
    // markup with absurd values, and codes with numbers out of range or without an end. Each comes
    // from a sender whose name is 999 letters behind a size tag.
    for (std::string text :
         {std::string(100'000, 'W'), faces, std::string(90, '\n'), std::string(),
          std::string("<size=9999>大</size><sprite n=none><pos v=-900><external a=1>"),
          std::string("#y999#z999#x999#&99999#s99大#h#s999大{1}#h#h#[#c")}) {
        hear(5, 3, text, "<size=99>" + std::string(999, 'N'));
        // The list is full by now and no longer grows, so the newest message is found by the
        // current count and not by a fixed index.
        auto& last = message(messages() - 1);
        EXPECT_LT(last.Height(), 900) << text.substr(0, 20);
        EXPECT_LE(last.other->message->rect().size().x, last.other->widest);
    }
    picture("chat_abuse");
}

TEST_F(Chat, TheWayBackIsAlwaysInReach)
{
    auto profile = NetProto::OtherPlayerVo{
        .baseInfo = std::make_shared<NetProto::PlayerBaseVo>(NetProto::PlayerBaseVo{.id = 802})};
    auto& info = open<PlayerInfoPanel>(profile); // by a portrait
    tap(info.chatBtn);
    // The profile has an id but no name, which leaves the title empty.
    EXPECT_EQ(panel->channelNameTxt->text(), "");
    open<PlayerInfoPanel>(profile);
    // The profile was opened over the chat, so the same back button must close the profile first
    // and the chat second.
    for (auto left : {"PlayerInfoPanel", "ChatPanel"}) {
        ASSERT_TRUE(shows(left));
        tap(*UISystem::instance->PanelHeader->object().find("Bar/Back"));
        EXPECT_FALSE(shows(left)) << left;
    }
}

TEST_F(Chat, TheMainScreenShowsTheLatestMessage)
{
    // A draft that is never sent. After the connection was lost, it must be gone from the input.
    panel->messageIpt->setText("还没写完");
    panel->Hide(false);
    settle();
    // Looked up once and used to the end, so the same strip has to follow the reconnect and the
    // second sign-in.
    auto& strip = *Scene::current().findAll<MainChatArea>().at(0);
    hear(803, -1, "这句话很长很长，长得一行怎么也放不下#1，只好把后面的都藏起来");
    EXPECT_EQ(strip.channel->CurrentState(), 2);
    EXPECT_EQ(strip.commonName->nameTxt->text(), "路人:");
    picture("chat_strip");
    tap(strip);
    EXPECT_TRUE(shows("ChatPanel"));

    // The strip keeps its message over a reconnect, as the player is still the same.
    client.game.hangUp();
    ASSERT_TRUE(client.until([&] { return reads("网络重连成功!"); }, 30));
    settle();
    EXPECT_EQ(strip.channel->CurrentState(), 2);
    EXPECT_EQ(open<ChatPanel>().messageIpt->text(), "") << "meant for somebody else, perhaps";

    needs::toLogin(); // for another account
    ASSERT_TRUE(client.signsIn() && client.press("进入游戏"));
    ASSERT_TRUE(client.until([&] { return shows("MainPanel"); }, 30));
    // Another account must not see the private message of the one before: the strip is back in
    // state 0 and without text.
    EXPECT_EQ(strip.channel->CurrentState(), 0);
    EXPECT_EQ(strip.contentTxt->text(), "");
}

TEST_F(Chat, PostsRunOverTheScreenAndIntoTheirLogs)
{
    auto& marquee = *UISystem::instance->MarqueeList;
    // The logs may hold entries already, so the test compares their growth.
    size_t hired = BarrackModule::instance->LogList.size();
    size_t won = ActivityModule::instance->LogList.size();
    client.game.push(23, -2,
                     PostVo{801, 5, {{"PLAYER", AnyList{NetProto::TermPlayerVo{1, "#s99"}}}}});
    client.game.push(23, -2, PostVo{-7, 4}); // has no text
    for (int n = 1; n <= 100; ++n)
        client.game.push(23, -2,
                         PostVo{.postContent = filled("<sprite n=currency_gold w=30 h=30>{0}", n)});
    // Waits for the last of the hundred posts. That it is at the end of the queue, which holds 50
    // at most, shows that newer posts are not the ones dropped.
    ASSERT_TRUE(client.until(
        [&] { return !marquee.notify.empty() && marquee.notify.back().ends_with(">100"); }));
    EXPECT_LE(marquee.notify.size(), 50u);
    EXPECT_EQ(ActivityModule::instance->LogList.size(), won + 1);
    EXPECT_EQ(BarrackModule::instance->LogList.size(), hired + 1);
    // The # in the player's name comes out as the full-width ＃, so the name cannot pass for the
    // code #s99.
    EXPECT_EQ(marquee.text->text(), "＃s99回到了避难所，欢迎！");

    auto& text = dynamic_cast<QEL::SymbolText&>(*marquee.text);
    // The cast to a reference throws if the marquee has another kind of text. After 12 seconds a
    // post with the gold sprite has its turn, and its tag must have become one sprite node.
    pass(12);
    EXPECT_EQ(count<QEL::SpriteNode>(text), 1u);
    picture("marquee");
}
