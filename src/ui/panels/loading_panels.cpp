/*
 * Covers a loading battle with a fading image, and counts seconds down before an action. ShowPanel
 * hands the same three callbacks to the panel and to a fallback, which runs them without a cover
 * if the panel never appears. In the panel they drive one sequence: fade in, breathe until the
 * test says it is over, fade out. Sequences may overlap, so running_ counts them and the last one
 * hides the panel.
 */
#include "ui/panels/loading_panels.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "ui/panels/ui_system.h"

namespace TQ::UI {

static bool hasEnded(const SceneLoadPanel::Data& data)
{
    // Starts as true so that a test that fails counts as ended; otherwise the screen would stay
    // covered for good.
    bool answer = true;
    Log::Guard([&] { answer = data.isEndFunc(); });
    return answer;
}

/// If the panel can't be opened, what it would have covered happens all the same.
static Routine goWithoutPanel(SceneLoadPanel::Data data)
{
    auto isThere = [] { return bool(UISystem::Get<SceneLoadPanel>()); };
    // Waits until the panel is there or nothing is loading any more. If it is there, its own
    // sequence runs the callbacks, and going on here would run them twice.
    co_await until([&] { return isThere() || !UISystem::instance->IsLoading(); });
    if (isThere())
        co_return;
    Log::Guard(data.onShow);
    co_await until([&] { return hasEnded(data); });
    Log::Guard(data.onEnd);
}

void SceneLoadPanel::ShowPanel(std::function<void()> done, std::function<bool()> isend,
                               std::function<void()> end)
{
    HOTFIX_STATIC(ShowPanel, done, isend, end);
    Data data{std::move(done), std::move(isend), std::move(end)};
    // The panel is asked for first, so that the fallback finds the loading already begun. It also
    // needs its copy of the data before the rest is moved away.
    UISystem::instance->ShowPanel<SceneLoadPanel>(data, true);
    UISystem::instance->start(goWithoutPanel(std::move(data)));
}

void SceneLoadPanel::OnInit()
{
    HOTFIX(OnInit);
    if (!image) { // the battle behind it begins all the same
        image = &object().getOrAdd<Image>();
        image->setColor({0, 0, 0, 0});
    }
    // Read once, before a fade changes the alpha, so that later sequences begin from the same
    // colour.
    startColor = image->color();
}

void SceneLoadPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    StartBegin(args.to<Data>());
}

void SceneLoadPanel::StartBegin(const Data& data)
{
    HOTFIX(StartBegin, data);
    // A refresh during a sequence raises this to 2; the first to finish leaves 1 and the panel
    // stays open for the second.
    ++running_;
    start(UpdateFade(data));
}

Routine SceneLoadPanel::UpdateFade(Data data)
{
    HOTFIX(UpdateFade, data);
    return fade(std::move(data));
}

/// Whatever fails, the player must see the screen again.
Routine SceneLoadPanel::fade(Data data)
{
    static constexpr float covered = 0.95f;
    image->setColor(startColor);
    // From a clear image at the default speed of 2, this takes 0.95 / 2, a little under half a
    // second.
    co_await SetAlpha(covered, inSpeed);
    Log::Guard(data.onShow);
    // The breathing has no end of its own. It is stepped by hand once a frame and dropped with the
    // loop as soon as the test answers true.
    for (Routine breath = LoopAlpha(covered, 1, loopSpeed); !hasEnded(data); co_await nextFrame)
        breath.resume();
    co_await SetAlpha(0, outSpeed);
    if (--running_ == 0)
        Hide(true);
    Log::Guard(data.onEnd);
}

Routine SceneLoadPanel::SetAlpha(float target, float speed)
{
    HOTFIX(SetAlpha, target, speed);
    return approach(target, speed);
}

Routine SceneLoadPanel::approach(float target, float speed)
{
    Color color = image->color();
    // The direction is fixed at the start, so overshooting is noticed and cut back: from 0.9
    // towards 0.95 at speed 2, a frame of 0.1 seconds gives 1.1, which becomes 0.95. The first
    // step comes before any wait.
    for (bool rises = color.a < target;; co_await nextFrame) {
        color.a += (rises ? speed : -speed) * Clock::deltaTime();
        bool isThere = rises ? color.a >= target : color.a <= target;
        if (isThere)
            color.a = target;
        image->setColor(color);
        if (isThere)
            co_return;
    }
}

Routine SceneLoadPanel::LoopAlpha(float begin, float end, float speed)
{
    HOTFIX(LoopAlpha, begin, end, speed);
    return breathe(begin, end, speed);
}

Routine SceneLoadPanel::breathe(float begin, float end, float speed)
{
    float now = image->color().a;
    // Goes to the nearer end first, so that the alpha does not jump. The loop then heads for
    // `end`, because isAtEnd starts as false.
    co_await SetAlpha(std::abs(now - begin) < std::abs(now - end) ? begin : end, speed);
    for (bool isAtEnd = false;; isAtEnd = !isAtEnd) {
        co_await nextFrame; // a slow frame may reach the goal at once
        co_await SetAlpha(isAtEnd ? begin : end, speed);
    }
}

void WaitNextPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto values = args.to<AnyList>();
    // Pads a short list with empty values, so that reading the second one is valid when no action
    // was given.
    values.resize(2);
    std::function<void()> action;
    adapt(typeOf<std::function<void()>>(), &action, values[1]);
    start(WaitEnd(values[0].number<float>(), std::move(action)));
}

Routine WaitNextPanel::WaitEnd(float seconds, std::function<void()> action)
{
    HOTFIX(WaitEnd, seconds, action);
    return count(seconds, std::move(action));
}

Routine WaitNextPanel::count(float seconds, std::function<void()> action)
{
    for (float left = seconds; left >= 0; left -= Clock::deltaTime()) {
        // Rounds up for the player: 2.5 seconds left shows 3, 1.9 shows 2 and 0.5 shows 1.
        waitTime->setText(std::to_string(int32_t(left + 1)));
        co_await nextFrame;
    }
    waitTime->setText("1");
    co_await nextFrame;
    Hide(true);
    if (action)
        action();
}

void SceneLoadPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    OnShow(args);
}

void SceneLoadPanel::OnHide()
{
    HOTFIX(OnHide);
    // A count left over from a showing that was cut short would keep the next one from reaching 0
    // and closing the panel.
    running_ = 0;
}

bool SceneLoadPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return true;
}

} // namespace TQ::UI
