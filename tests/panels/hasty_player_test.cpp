/*
 * Taps screens in haste and checks that no second tap asks for more. HastyPlayer makes random
 * moves from a seed: a hook on the sending of requests stamps each with the number of the click
 * that caused it, and excess() names those that came from a later click than the first. DoubleTap
 * plays fixed cases instead, touching one point again while panels open, close or change, and
 * reads with asked() what was sent since the last call.
 */
#include "panels/random_player.h"

#include "engine/draw/screen.h"
#include "modules/icon/item_data.h"
#include "modules/item/item_module.h"
#include "net/messages/fashion.h"
#include "panels/equip/item_tips.h"
#include "panels/player/fashion_panel.h"
#include "panels/shop/quick_purchases.h"
#include "panels/skill/skill_panel.h"
#include "ui/input/event_handler.h"

namespace {

/// Taps everything with two fingers at once, again before the server has answered, and again while
/// the screen closes. What one tap asks for must be all that the server hears.
class HastyPlayer : public RandomPlayer {
protected:
    HastyPlayer()
    {
        // Odd seeds play at level 30 and even ones at 60, both with plenty of money and items to
        // spend.
        world.player.level = GetParam() % 2 ? 30 : 60;
        for (int kind = 0; kind <= int(NetProto::CurrencyType::CRUSADE_MEDAL); ++kind)
            world.wallet[NetProto::CurrencyType(kind)] = 1'000'000'000;
        for (auto& stack : world.items)
            stack.amount += 500;
        // Click and request are taken before the original runs, but they are kept only afterwards,
        // when IsAwaitingReply tells whether the request went out.
        sending_->fill([this](std::span<Any> args) {
            auto request = filled("{0}/{1}", args[1], args[2]);
            int click = clicks_;
            bool isAsked = isInClick_ && request != "38/1"; // which comes with the main screen
            Any nothing = sending_->callOriginal(args);
            if (isAsked && App::my->netMgr.IsAwaitingReply()) // else the line is down
                asked_.push_back({click, request});
            return nothing;
        });
        auto& handler = EventHandler::pointerClickHandler;
        // The priorities put these around the other click handlers, so only what is sent within a
        // click counts. Both return true: the second negates the false that it assigns.
        hearing_ = {handler.Add(
                        [this](SceneObject*, EventData*) {
                            ++clicks_;
                            return isInClick_ = true;
                        },
                        -1000),
                    handler.AddEnd(
                        [this](SceneObject*, EventData*) { return !(isInClick_ = false); }, 1000)};
    }
    ~HastyPlayer() override
    {
        // The hook and the handlers hold this, so they must go before the object does.
        sending_->clear();
        for (int32_t id : hearing_)
            EventHandler::pointerClickHandler.Remove(id);
    }

    void move()
    {
        // The comma makes both calls run before the return. About one battle move in ten falls
        // through to the taps below.
        if (BattleMgr::instance->isBeginBattle() && !FightTime::isPause && below(10) != 0)
            return below(8) == 0 ? killHero() : fightOn(), frames(20);
        if (below(60) == 0)
            return goHome(), frames(9);
        tapTwice();
        frames(below(3) == 0 ? below(3) : 9); // else the next ones come while a screen opens
    }

    void tapTwice()
    {
        auto one = choose(EventKind::PointerClick);
        auto other = below(3) ? one : choose(EventKind::PointerClick);
        if (!one)
            return frames(9);
        asked_.clear();
        // Replies are held back until both fingers and a repeated touch are through, so no answer
        // can tell the client that its request is done. Then up to 15 frames wait for the screen
        // to begin closing, for a last touch in that state.
        holdServer(true);
        touchBoth(*one, *other);
        frames(below(9));
        touch(*one);
        holdServer(false);
        for (int i = 0; i < 15 && !isClosing(*one); ++i)
            frames(1);
        if (isClosing(*one))
            touch(*one);
    }

    void touchBoth(const Target& one, const Target& other)
    {
        note(filled("tap {0} and {1}", one.path, other.path));
        for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
            input::setTouch(0, phase, one.point);
            // Both fingers go down in one frame and up in the next; the small offset keeps them
            // apart when they share a target.
            input::setTouch(1, phase, other.point + Vector2(2, 2));
            frames(1);
        }
    }

    static bool isClosing(const Target& target)
    {
        auto panel = UISystem::Get(target.path.substr(0, target.path.find('/')));
        return panel && panel->state == UIPanelBase::State::Hiding;
    }

    /// What a second tap has asked for.
    std::string excess() const
    {
        std::string all;
        // Clicks 7, 7 and 8 give only the request of 8, as one tap may ask for several things. An
        // empty list never reaches front().
        for (auto& [click, request] : asked_)
            if (click != asked_.front().click)
                all += " " + request;
        return all;
    }

private:
    struct Asked {
        int click;
        std::string request;
    };

    hotfix::Slot* sending_ = hotfix::find("TQ.LoginSocket", "__Hotfix_SendRequestTo");
    std::array<int32_t, 2> hearing_{};
    std::vector<Asked> asked_; // by clicks since the last move
    int clicks_ = 0;
    bool isInClick_ = false;
};

} // namespace

TEST_P(HastyPlayer, AsksForEachThingOnce)
{
    enter();
    for (int i = 0, count = lengthBy("MOVES", 300); i < count; ++i) {
        move();
        ASSERT_EQ(excess(), "") << "move " << i << "\n" << story();
        if (auto found = obstacle(); !found.empty())
            FAIL() << "move " << i << ": " << found << "\n" << story();
    }
}

INSTANTIATE_TEST_SUITE_P(Seed, HastyPlayer, seeds(), testing::PrintToStringParamName());

struct DoubleTap : ScreenTest {
    /// The second tap comes when the panel has gone.
    void closeLazily(UIPanelBase& panel)
    {
        // Taken before the tap, as the button is gone afterwards.
        Vector2 point = pointOf(panel.closeUbutton->object());
        tap(panel.closeUbutton);
        touch(point);
        settle();
    }
};

TEST_F(DoubleTap, IsNotMeantForWhatItOpensOrCloses)
{
    enter();
    auto& tips = open<VitalityBuyTips>();
    Vector2 point = pointOf(tips.btn_Buy->object());
    // Reading empties the record, so this drops what opening the panel has sent.
    asked();
    tips.Hide(true);
    touch(point);
    EXPECT_EQ(tips.state, UIPanelBase::State::Hiding);
    settle();
    UISystem::instance->ShowPanel("VitalityBuyTips");
    touch(point);
    EXPECT_EQ(tips.state, UIPanelBase::State::ShowAnim);
    settle();
    EXPECT_EQ(asked(), "");
    touch(point);
    settle();
    EXPECT_EQ(asked(), "16/1 null");
}

TEST_F(DoubleTap, BuysOneOutfit)
{
    world.wallet[NetProto::CurrencyType::JADE] = 10'000;
    world.kept<NetProto::FashionLoginInfo>(31)->wardrobe.clear();
    enter();
    auto& outfits = *open<FashionPanel>().fashion_TileView;
    // Looked up at each call, since a purchase puts another outfit in that row.
    auto offer = [&] { return outfits.row(2)->get<FashionComponent>()->btn_Active; };
    Vector2 point = pointOf(offer()->object());
    asked();
    touch(point);
    settle();
    EXPECT_TRUE(isReachable(offer()->object())) << "the next one stands there now";
    touch(point);
    settle();
    EXPECT_EQ(asked(), R"(25/2 {"goodsId":601,"amount":1})");
    // The same touch that was ignored right after the change counts once half a second has passed.
    pass(0.5);
    touch(point);
    settle();
    EXPECT_EQ(asked(), R"(25/2 {"goodsId":602,"amount":1})");
}

TEST_F(DoubleTap, UsesNoWholeStackThroughTheWindowThatItOpens)
{
    enter();
    auto all = ItemModule::instance->GetAll(PackType::All);
    auto stack = *std::ranges::find(all, 1012, [](auto& one) { return one->code; });
    auto& tips = open<ItemTipsPanel>(ItemTipsData{stack, true, true});
    Vector2 point = pointOf(tips.currentItemTips->operates.back()->object());
    asked();
    touch(point);
    // The window stands open by now, and a touch at the old point must not confirm it; the one
    // after the longer pause does, and uses both items.
    pass(0.2);
    EXPECT_TRUE(shows("ItemBatchUsePanel"));
    touch(point);
    settle();
    EXPECT_EQ(asked(), "");
    pass(0.5);
    touch(point);
    settle();
    EXPECT_EQ(asked(), R"(19/2 {"baseId":1012,"amount":2})");
}

TEST_F(DoubleTap, IsNotMadeWithAKeyAtTheRewards)
{
    enter();
    auto& shop = open<VitalityBuyTips>();
    asked();
    touch(pointOf(shop.btn_Buy->object()));
    settle();
    pass(1);
    // If the key pressed the buy button again, the one check at the end would show a second
    // request.
    for (bool isDown : {true, false}) {
        input::setKey(input::Key::Return, isDown);
        client.frames(1);
    }
    settle();
    EXPECT_EQ(asked(), "16/1 null");
}

TEST_F(DoubleTap, OpensNoShopBehindTheWayBack)
{
    enter();
    open("EmailPanel");
    Vector2 point = pointOf(*UISystem::instance->PanelHeader->object().find("Bar/Back"));
    touch(point);
    settle();
    touch(point);
    settle();
    EXPECT_FALSE(shows("EmailPanel"));
    EXPECT_FALSE(shows("VitalityBuyTips"));
}

TEST_F(DoubleTap, BuysNothingBelowWhatItCloses)
{
    enter();
    // The size decides what lies under a close button, so the cases are repeated for each.
    for (Vector2 size : {Vector2(750, 1334), Vector2(1080, 2160), Vector2(1080, 2340)}) {
        screen::setSize(size);
        auto& offer = open<VitalityBuyTips>();
        tap(offer.itemIcon);
        asked();
        closeLazily(shown("ItemTipsPanel"));
        EXPECT_EQ(asked(), "") << size.y;
        offer.Hide(false);
        settle();
        page<SkillPanel>();
        for (auto panel : {"ShortcutBuyTips", "VitalityBuyTips", "SkillTips"}) {
            auto& tips = open(panel);
            asked();
            closeLazily(tips);
            EXPECT_EQ(asked(), "") << panel << " " << size.y;
        }
    }
}
