/*
 * Plays the client as a person with one finger would: it signs in, opens panels, taps what can be
 * reached, and compares what is shown and what was asked of the server. Most actions end in
 * `settle`, which runs frames until nothing is loading, moving or awaiting an answer, so a test
 * can look at the result right away. Conditions go through `require`, whose exception ends the
 * test. Once `pass` has been called, the clock is moved by hand, and `settle` moves it too.
 */
#include "client/screen_test.h"

#include "app/app.h"
#include "config/lang.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/platform/input.h"
#include "engine/scene/scene.h"
#include "engine/time/calendar.h"
#include "engine/ui/screen_points.h"
#include "engine/ui/text.h"
#include "modules/account/account_module.h"
#include "modules/system/system_module.h"
#include "net/packet.h"
#include "panels/main/main_panel.h"
#include "resources/assets/asset_manager.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/input/input_module.h"

using TQ::App;
using TQ::UI::MainPanel;
using TQ::UI::UIPanelBase;
using TQ::UI::UISystem;

// The message is put together before the check, so whatever it mentions must be valid even if the
// check succeeds.
static void require(bool isSo, const std::string& otherwise)
{
    if (!isSo)
        throw std::runtime_error(otherwise);
}

ScreenTest::ScreenTest(const StandIn::Operators::Change& change) : client(change)
{
    calendar::set(StandIn::serverClock(), calendar::baseOffset()); // so that it goes on with `pass`
}

ScreenTest::~ScreenTest()
{
    client.quit();
}

void ScreenTest::enter()
{
    client.start();
    require(client.signsIn(), "the client does not come to its login");
    client.press("进入游戏");
    require(client.until([&] { return shows("MainPanel"); }, 30),
            "the player does not get into the game");
    settle();
    // The answer is dropped: this only moves `told_` past the requests of the login, so that the
    // test's first `asked` starts after them.
    asked();
}

bool ScreenTest::isBusy() const
{
    using enum UIPanelBase::State;
    // Before the panels' system exists there is nothing to wait for.
    auto ui = UISystem::instance.get();
    if (!ui)
        return false;
    auto main = UISystem::Get<MainPanel>();
    bool isBusy =
        ui->IsLoading() || App::my->netMgr.IsAwaitingReply() || (main && main->tweenScroll);
    // A panel in any state but these two is still on its way in or out.
    ui->ForEach([&](auto& panel) { isBusy |= panel.state != Show && panel.state != Hide; });
    return isBusy;
}

bool ScreenTest::isAsking()
{
    using enum TQ::LoginSocket::State;
    // Without an app or a connection nothing is being asked. A connection that is still being made
    // counts as asking, since answers can't have come yet.
    auto line = App::my ? App::my->socket.get() : nullptr;
    return line && (line->state == Connecting || line->state == SyncProto ||
                    App::my->netMgr.IsAwaitingReply());
}

void ScreenTest::awaitOthers()
{
    // Running into the limit is not reported here; `settle` has a limit of its own and throws.
    client.until([] { return !isAsking() && Tovu::AssetManager::LoadingCount() == 0; }, 30, 0);
}

void ScreenTest::settle()
{
    constexpr int animationFrames = 7; // of a dialog
    int quiet = 0;
    // Asked once per turn. A single busy turn sets the count back to 0, so it takes eight calm
    // ones in a row: a dialog that is about to open may look calm for a few frames.
    auto isCalm = [&] {
        awaitOthers();
        if (isTimeByHand_)
            Clock::setRealTime(Clock::realTime() + frame);
        quiet = isBusy() ? 0 : quiet + 1;
        return quiet > animationFrames;
    };
    require(client.until(isCalm, 30), "the client does not come to rest");
}

void ScreenTest::push(int16_t module, int16_t command, const Any& body)
{
    // `settle` waits for replies, and nobody awaits a message that comes unasked. The request for
    // the time supplies a reply to wait for, and once that is here, so is the message.
    client.game.push(module, command, body);
    TQ::SystemModule::instance->send_getSystemTime({}); // whose answer comes after it
}

void ScreenTest::pass(double seconds)
{
    isTimeByHand_ = true;
    // Rounds up to whole frames: 0.05 seconds at 1/30 takes two. Zero runs none, but still leaves
    // the clock to be moved by hand.
    for (; seconds > 0; seconds -= frame) {
        Clock::setRealTime(Clock::realTime() + frame);
        client.frames(1, frame);
    }
}

UIPanelBase& ScreenTest::open(std::string_view panel, const Any& args)
{
    UISystem::instance->ShowPanel(panel, args);
    settle();
    return shown(panel);
}

UIPanelBase& ScreenTest::shown(std::string_view panel)
{
    require(shows(panel), filled("{0} is not on the screen", panel));
    return *UISystem::Get(panel);
}

std::vector<std::string_view> ScreenTest::panelNames()
{
    std::vector<std::string_view> all;
    for (auto type : registeredTypes()) {
        // A type also `is` itself, so without the first condition no panel would be left. If B
        // derives from A and both are registered, only B is listed.
        auto isDerived = [&](auto other) { return other != type && other->is(*type); };
        if (type->is(typeOf<UIPanelBase>()) && type->shortName() != "HotTablePanel" &&
            std::ranges::none_of(registeredTypes(), isDerived))
            all.push_back(type->shortName());
    }
    return all;
}

TQ::UI::SubPanel& ScreenTest::page(const Type& type)
{
    auto& main = shown<MainPanel>();
    auto at = std::ranges::find_if(main.subPanels, [&](auto& one) { return one->type().is(type); });
    require(at != main.subPanels.end(), filled("the main screen has no {0}", type.name));
    // Tabs and pages lie in the same order, so the place of a page is also that of its tab.
    tap(main.toggle->list[size_t(at - main.subPanels.begin())]);
    require((*at)->isShow(), filled("{0} is locked", type.name));
    return **at;
}

Vector2 ScreenTest::pointOf(SceneObject& object) const
{
    return screenPoint::of(object, object.rect()->rect().center());
}

/// What a finger meets there; null: nothing.
static Ptr<SceneObject> objectAt(Vector2 point)
{
    PointerEvent pointer;
    pointer.position = point;
    auto hits = EventSystem::current()->hitTest(pointer);
    return hits.empty() ? nullptr : hits[0].object.get();
}

bool ScreenTest::isReachable(SceneObject& object) const
{
    // The object met is often only a part, such as the label of a button, so either may lie below
    // the other.
    auto met = objectAt(pointOf(object));
    return met && object.activeInHierarchy() && (met->isBelow(object) || object.isBelow(*met));
}

void ScreenTest::touch(Vector2 point)
{
    // Each phase has a frame of its own, so that the press is handled before the release. Unlike
    // `tap`, this neither checks what lies there nor settles.
    for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
        input::setTouch(0, phase, point);
        client.frames(1);
    }
}

void ScreenTest::tap(SceneObject& object)
{
    require(isReachable(object), filled("the finger does not reach {0}", object.name()));
    Vector2 point = pointOf(object);
    // Waits until the input module would accept the click, as a tap that comes too early would be
    // lost. If nothing there takes clicks, or another module is in charge, there is nothing to
    // wait for.
    auto isMeant = [&] { // by somebody who looks first
        auto clicked = handlerOf(objectAt(point).get(), EventKind::PointerClick);
        auto input = cast<TQ::UI::InputModule>(EventSystem::current()->module());
        return !clicked || !input || input->IsMeant(*clicked, point, float(Clock::time()));
    };
    require(client.until(isMeant), filled("a tap on {0} does not count", object.name()));
    // A drag by nothing is a press and a release at the same point, followed by `settle`.
    drag(object, {});
}

void ScreenTest::tap(std::string_view caption)
{
    std::string translated = Lang::To(caption);
    // The text itself need not take clicks, but something above it must; otherwise a mere heading
    // with the same words could be chosen.
    for (Text* text : Scene::current().findAll<Text>())
        if (text->text() == translated && text->object().inParents<PointerClickHandler>() &&
            isReachable(text->object()))
            return tap(text->object());
    require(false, filled("the finger does not reach \"{0}\"", caption));
}

bool ScreenTest::agree()
{
    // Only a button whose own text is the translated confirmation and which can be reached is
    // tapped; hidden ones are passed over.
    for (auto button : TQ::UI::DialogPanel::instance->object().allInChildren<Button>())
        if (auto text = button->object().inChildren<Text>();
            text && text->text() == Lang::To("确定") && isReachable(button->object()))
            return tap(button->object()), true;
    return false;
}

void ScreenTest::drag(SceneObject& object, Vector2 by)
{
    Vector2 from = pointOf(object);
    auto touch = [&](auto phase, Vector2 point) {
        input::setTouch(0, phase, point);
        client.frames(1);
    };
    touch(input::Touch::Began, from);
    // Ten even steps, one per frame: by 100 pixels, the finger is at 10, 20 and so on up to 100,
    // and is lifted there. Without a distance there is no move at all, which keeps a tap a tap.
    for (int step = 1; step <= 10 && by != Vector2(); ++step)
        touch(input::Touch::Moved, from + by * (float(step) / 10));
    touch(input::Touch::Ended, from + by);
    settle();
}

bool ScreenTest::reads(std::string_view text) const
{
    return client.said(Lang::To(text));
}

std::string ScreenTest::asked()
{
    std::string all;
    auto requests = client.game.requests();
    // `exchange` gives the old count as the start and stores the new one, so a request is looked
    // at once. With 3 told and 5 there, this looks at the fourth and fifth.
    for (size_t i = std::exchange(told_, requests.size()); i < requests.size(); ++i)
        if (auto& one = requests[i]; one.module != 0 && !(one.module == 38 && one.command == 1))
            all += filled("{0}{1}/{2} {3}", all.empty() ? "" : "; ", one.module, one.command,
                          Network::Packet::ToString(one.body));
    return all;
}

/// "1536x2048"
static Vector2 vectorOf(const std::string& shape)
{
    // Stays in force for what can't be read: "1080" alone gives 1080x1334.
    Vector2 size{750, 1334};
    std::sscanf(shape.c_str(), "%fx%f", &size.x, &size.y);
    return size;
}

void ScreenTest::picture(std::string_view name)
{
    const char *folder = std::getenv("PICTURES"), *shapes = std::getenv("SHAPES_OF_PICTURES");
    if (!folder)
        return;
    // The 0 keeps a driver that is already set.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    std::filesystem::create_directories(folder);
    std::string_view suite =
        testing::UnitTest::GetInstance()->current_test_info()->test_suite_name();
    auto write = [&](std::string_view shape) {
        // The window lasts only as long as this call, and the frames are drawn before its picture
        // is taken. Suite Mail, name mail and shape _1080x2340 give Mail_mail_1080x2340.png.
        Window window;
        client.frames(2);
        files::write(filled("{0}/{1}_{2}{3}.png", folder, suite, name, shape),
                     ByteView(encodePng(window.picture())));
    };
    write("");
    if (!shapes)
        return;
    // Put back at the end, so that the later steps of the test find the screen as it was.
    const Vector2 present = screen::size();
    std::istringstream sizes(shapes);
    for (std::string shape; sizes >> shape;) {
        screen::setSize(vectorOf(shape));
        client.frames(3);
        write("_" + shape);
    }
    screen::setSize(present);
    client.frames(3);
}
