#include "app/live_modules.h"
#include "app/markers/badge_manager.h"
#include "app/markers/module_open.h"
#include "app/markers/red_manager.h"
#include "app/tables.h"
#include "log_guard.h"
#include "net/messages/pet.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace {

std::string activeOnes(std::initializer_list<SceneObject*> objects)
{
    std::string all;
    for (auto object : objects)
        all += object->activeSelf() ? "1" : "0";
    return all;
}

SceneObject& object(SceneObject* parent = nullptr)
{
    return SceneObject::create("part", parent);
}

} // namespace

TEST(FeatureOpening, FollowsThePlayersLevel)
{
    ClientWithTables client;
    client.load({{"ConditionSettingLO", R"([{"id": "TRAIN", "onlyPlayerLevel": 10},
                                            {"id": "FASHION", "onlyPlayerLevel": 20}])"}});
    int32_t level = 0;
    needs::player = [&] { return needs::Player{.level = level}; };
    MoudleOpenMgr opening;
    std::string news;
    auto& events = EventSet::Global();
    for (std::string id : {"TRAIN", "FASHION"})
        events.Subscribe(id, [&news, id](const Config::ConditionSettingLO* row) {
            EXPECT_EQ(row->id, id);
            news += id + (row->isCurrentOpen() ? "+" : "-");
        });

    auto& plain = object().add<ModuleOpen>();
    auto& locked = object().add<ModuleOpenWithLock>();
    plain.configid = locked.configid = "TRAIN";
    locked.grayObj = &object().add<Component>();
    locked.lockImg = &object();
    locked.funcObj = &object();
    std::vector<Ref<ModuleOpen>> controls = {&plain, &locked};
    auto shown = [&] {
        return activeOnes({&plain.object(), &locked.object(), locked.lockImg.get(),
                           locked.funcObj.get()}) +
               (locked.grayObj->isEnabled() ? "g" : "");
    };
    opening.AddTypes(controls);
    EXPECT_EQ(shown(), "0110g") << "not checked yet";

    enum { Level, Login };
    struct {
        int event;
        int32_t level;
        const char *news, *shown;
    } cases[] = {
        {Level, 9, "TRAIN-FASHION-", "0110g"},
        {Level, 10, "TRAIN+", "1101"},
        {Level, 19, "", "1101"},
        {Login, 19, "TRAIN+FASHION-", "1101"},
        {Login, 5, "TRAIN-FASHION-", "0110g"},
        {Level, 20, "TRAIN+FASHION+", "1101"},
    };
    for (auto& [event, reached, expected, state] : cases) {
        news.clear();
        level = reached;
        if (event == Level)
            events.fireEvent(EventID::PlayerLevelChange);
        else
            events.FireEvent(StateEvent::Begin, AppStateType::GameIn, 0);
        EXPECT_EQ(news, expected) << level;
        EXPECT_EQ(shown(), state) << level;
    }

    opening.Removes(controls);
    EXPECT_TRUE(controls.empty());
    level = 1;
    opening.CheckConfig(false);
    EXPECT_EQ(shown(), "1101") << "the screen is gone";
    plain.configid = "NOTHING";
    expectError("ConditionSettingLO 不存在id:NOTHING");
    EXPECT_FALSE(plain.isCanOpen());
}

TEST(FeatureOpening, AClosedControlHidesEachTimeItIsShown)
{
    TestEngine engine;
    auto& control = object().add<ModuleOpen>();
    for (int i = 0; i < 2; ++i) {
        control.Set(false);
        EXPECT_FALSE(control.object().activeSelf());
        control.object().setActive(true); // the screen shows it again
    }
}

TEST(RedDots, ShowWhatIsNew)
{
    TestEngine engine;
    RedManager dots;
    auto& text = object().add<Text>();
    auto& prompt = object().add<RedPrompt>();
    auto& button = object().add<Button>();
    prompt.root = &object();
    prompt.count = &text;
    prompt.button = &button;
    prompt.Init();
    prompt.Init(); // a screen that is shown twice

    auto add = [&dots](RedType type, int32_t count) { dots.AddNum(type, count); };
    auto set = [&dots](RedType type, int32_t count) { dots.SetNum(type, count); };
    auto click = [&button](RedType, int32_t) { button.click(); };
    using enum RedType;
    struct {
        const char* what;
        RedType type;
        std::function<void(RedType, int32_t)> act;
        int32_t count;
        const char* shown;
    } cases[] = {
        {"mail", YouJian, set, 3, "3"},
        {"less of it", YouJian, add, -1, "2"},
        {"below none", YouJian, add, -5, "hidden"},
        {"back again", YouJian, add, 4, "1"},
        {"a click", YouJian, click, 0, "hidden"},
        {"more than a number holds", YouJian, set, INT32_MAX, "2147483647"},
        {"and one more", YouJian, add, 1, "2147483647"},
        {"without a number", Activity, set, 3, ""},
        {"none", Activity, set, 0, "hidden"},
        {"a test", TestClick, set, 7, "1"},
        {"a test is not counted", TestClick, add, -7, "1"},
        {"its click", TestClick, click, 0, "hidden"},
        {"for good", TestClick, set, 7, "hidden"},
        {"nobody's", HuiHuaItem, set, 7, "hidden"},
    };
    for (auto& [what, type, act, count, shown] : cases) {
        prompt.type = type;
        std::vector<Ref<RedPrompt>> prompts = {&prompt};
        dots.AddTypes(prompts);
        act(type, count);
        EXPECT_EQ(prompt.root->activeSelf() ? text.text() : "hidden", shown) << what;
        dots.Removes(prompts);
        EXPECT_TRUE(prompts.empty());
    }

    std::vector<Ref<RedPrompt>> prompts = {&prompt};
    prompt.type = YouJian;
    dots.AddTypes(prompts);
    prompt.object().destroyNow();
    dots.SetNum(YouJian, 3);
}

namespace Counted {

class FriendModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 20;
    std::vector<int32_t> Applies, Presents;
    REFLECT_DERIVED(FriendModule, ModuleBase, Applies, Presents)
};

class ChatModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 23;
    int32_t GetChatMessageCount(int64_t chat) const { return int32_t(unread[chat]); }
    bool HasChatMessage(bool onlySingle) const { return unread[7] || (!onlySingle && unread[0]); }
    mutable std::map<int64_t, int32_t> unread;
    REFLECT_DERIVED(ChatModule, ModuleBase, GetChatMessageCount, HasChatMessage)
};

class SectModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 27;
    bool HasNoSect() const { return !sect; }
    bool SectTaskBadgeCount() const { return task; }
    bool sect = false, task = false;
    REFLECT_DERIVED(SectModule, ModuleBase, HasNoSect, SectTaskBadgeCount)
};

class TaskModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 14;
    bool GetCompleteedAchievementCountByType(UI::AchievementType type) const
    {
        return type == UI::AchievementType::Personal;
    }
    REFLECT_DERIVED(TaskModule, ModuleBase, GetCompleteedAchievementCountByType)
};

class PetModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 36;
    bool Pet2UpgradeBadge(Shared<NetProto::PetVo> pet) const { return pet->level < 5; }
    REFLECT_DERIVED(PetModule, ModuleBase, Pet2UpgradeBadge)
};

} // namespace Counted

using namespace Counted;

namespace {

struct Badges : testing::Test, TestEngine, LiveModules {
    Badges()
        : LiveModules({module<FriendModule>(), module<ChatModule>(), module<SectModule>(),
                       module<TaskModule>(), module<PetModule>()})
    {
        start();
    }
    static int32_t count(BadgeType type)
    {
        return BadgeFactory::CreateBadge(type)->GetBadgeCount();
    }
    template <class T, class Value>
    static int32_t count(BadgeType type, Value T::*setting, Value value)
    {
        auto badge = BadgeFactory::CreateBadge(type);
        dynamic_cast<T&>(*badge).*setting = value;
        return badge->GetBadgeCount();
    }
};

} // namespace

TEST_F(Badges, OneThatFailsKeepsNoOtherFromCounting)
{
    for (int i = 0; i < 2; ++i) {
        auto& marker = object().add<UI::BadgeComponent>();
        marker.Badge() = std::make_shared<Badge>(BadgeType());
        marker.rootObj = &object();
    }
    frames(1);
    int asked = 0;
    auto slot = hotfix::find("TQ.Badge", "__Hotfix_GetBadgeCount");
    slot->fill([&](auto) -> Any { throw std::runtime_error(filled("mistake {0}", ++asked)); });
    expectError("mistake 1");
    expectError("mistake 2");
    BadgeManager::UpdateAllBadges();
    slot->clear();
    EXPECT_EQ(asked, 2);
}

TEST_F(Badges, ThereIsOneForEachType)
{
    for (int32_t type = -1; type < 70; ++type) {
        bool isType = type > 0 && type < 59 && type != 53 && type != 55 && type != 57;
        EXPECT_EQ(BadgeFactory::CreateBadge(BadgeType(type)) != nullptr, isType) << type;
    }
}

TEST_F(Badges, AddUpWhatTheModulesAnswer)
{
    using enum BadgeType;
    auto& friends = *modules.GetModule<FriendModule>();
    auto& chat = *modules.GetModule<ChatModule>();
    auto& sect = *modules.GetModule<SectModule>();
    EXPECT_EQ(count(MainUIBarrackFriend), 0);
    EXPECT_EQ(count(SignRewards), 0) << "a module that is not there";
    friends.Applies = {1, 2};
    friends.Presents = {3};
    chat.unread = {{0, 5}};

    auto page = [](BadgeType type, UI::ShowMode mode) {
        return count(type, &MainMenuBadge::Mode, mode);
    };
    auto tab = [](BadgeType type, UI::AchievementType tab) {
        return count(type, &AchievementTabBadge::Type, tab);
    };
    using UI::AchievementType, UI::ShowMode;
    Shared pet = std::make_shared<NetProto::PetVo>();
    struct {
        const char* what;
        int32_t count, expected;
    } cases[] = {
        {"applications", count(FriendUIApply), 2},
        {"friends", count(MainUIBarrackFriend), 3},
        {"the page of friends", page(MainUIBarrack, ShowMode::Shop), 3},
        {"that is shown", page(MainUIBarrack, ShowMode::SocialContact), 0},
        {"no sect", page(MainUISect, ShowMode::Shop), 1},
        {"while its page is shown", page(MainUISect, ShowMode::Sect), 0},
        {"the world's messages", count(ChatUITotalMessage), 1},
        {"do not count among friends", count(MainUISingleMessage), 0},
        {"nor in a row without a chat", count(BadgeType::ChatUIChat), 0},
        {"a free box",
         count(BadgeType::ShopUITreasureBoxFree, &TQ::ShopUITreasureBoxFree::IsFree, true), 1},
        {"a tab", tab(PersonalAchievementBadge, AchievementType::Level), 1},
        {"that is shown", tab(PersonalAchievementBadge, AchievementType::Personal), 0},
        {"the other tab", tab(LevelAchievementBadge, AchievementType::Personal), 0},
        {"no pet", count(BadgeType::PetUpgradeBadge), 0},
        {"a pet", count(BadgeType::PetUpgradeBadge, &TQ::PetUpgradeBadge::petVo, pet), 1},
        {"never", count(FashionBadge) + count(BarrackUICanGetFreeCard), 0},
    };
    for (auto& [what, count, expected] : cases)
        EXPECT_EQ(count, expected) << what;
    chat.unread = {{7, 5}};
    EXPECT_EQ(count(BadgeType::ChatUIChat, &TQ::ChatUIChat::ChatId, int64_t(7)), 5);
    sect.sect = sect.task = true;
    EXPECT_EQ(page(MainUISect, ShowMode::Shop), 1);
}

TEST_F(Badges, MarkersLookAgainWhenTheyAreTold)
{
    auto marker = [](BadgeType type) -> UI::BadgeComponent& {
        auto& made = object().add<UI::BadgeComponent>();
        typeOf<UI::BadgeComponent>().field("type")->set(&made, type);
        made.rootObj = &object();
        made.setEnabled(false);
        made.setEnabled(true);
        return made;
    };
    auto& first = marker(BadgeType::FriendUIApply);
    auto& second = marker(BadgeType::FriendUIApply);
    auto& none = marker(BadgeType::None);
    second.object().setParent(first.rootObj.get()); // showing one enables the other
    auto shown = [&] {
        return activeOnes({first.rootObj.get(), second.rootObj.get(), none.rootObj.get()});
    };
    EXPECT_EQ(shown(), "000");

    modules.GetModule<FriendModule>()->Applies = {1};
    BadgeManager::UpdateBadge(BadgeType::FriendUIGift);
    EXPECT_EQ(shown(), "000");
    BadgeManager::UpdateBadge(BadgeType::FriendUIApply);
    EXPECT_EQ(shown(), "110");
    EXPECT_EQ(BadgeManager::Badges.Count(), 3u);

    modules.ReleaseAll();
    modules.Start();
    BadgeManager::UpdateAllBadges();
    EXPECT_EQ(shown().substr(0, 1), "0") << "the new modules count";
    first.object().destroyNow();
    BadgeManager::UpdateAllBadges();
}
