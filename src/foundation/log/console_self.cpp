/*
 * Collects texts from any thread and draws them on the screen. Callers only touch the waiting
 * store, under its mutex; once a frame onUpdate moves its content into the console's own lists,
 * which onGui then reads without a lock. Plain texts are kept up to a limit, and keyed texts
 * replace one another.
 */
#include "foundation/log/console_self.h"

#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"

namespace {

/// What threads have added and no frame has taken over yet.
struct Waiting {
    std::mutex mutex;
    std::vector<std::string> texts;
    OrderedMap<std::string, std::optional<std::string>> keyTexts; // none: to be removed
} waiting;

} // namespace

bool ConsoleSelf::GetEnabled()
{
    HOTFIX_STATIC(GetEnabled);
    return Instance() && Instance()->isEnabled();
}

void ConsoleSelf::SetEnabled(bool enabled)
{
    HOTFIX_STATIC(SetEnabled, enabled);
    if (Instance())
        Instance()->setEnabled(enabled);
}

void ConsoleSelf::add(std::string text)
{
    std::lock_guard lock(waiting.mutex);
    // With a limit of 60, the 120th waiting text triggers a cut to the newest 60 before the next
    // is added, so the costly erase at the front happens once in 60 calls.
    if (waiting.texts.size() >= 2 * mostTexts) // nobody takes them while it is disabled
        waiting.texts.erase(waiting.texts.begin(), waiting.texts.end() - mostTexts);
    waiting.texts.push_back(std::move(text));
}

void ConsoleSelf::change(const std::string& key, std::optional<std::string> text)
{
    std::lock_guard lock(waiting.mutex);
    // Only the last change of a key counts. A removal must be stored too, since the key may
    // already be in the console's map.
    waiting.keyTexts[key] = std::move(text);
}

void ConsoleSelf::RemoveKeyText(const std::string& key)
{
    HOTFIX_STATIC(RemoveKeyText, key);
    if (isCreate())
        change(key, {});
}

void ConsoleSelf::GetText(std::vector<std::string>& list)
{
    HOTFIX_STATIC(GetText, list);
    std::lock_guard lock(waiting.mutex);
    std::ranges::move(waiting.texts, std::back_inserter(list));
    // Moving leaves the strings behind in an unspecified state, so they must go before the lock
    // does.
    waiting.texts.clear();
}

void ConsoleSelf::GetText(KeyTexts& map)
{
    HOTFIX_STATIC(GetText, map);
    std::lock_guard lock(waiting.mutex);
    for (auto& [key, text] : waiting.keyTexts) {
        if (text)
            map[key] = *text;
        else
            map.erase(key);
    }
    waiting.keyTexts.clear();
}

void ConsoleSelf::onUpdate()
{
    // GetText fills a vector while the console keeps a deque, hence the step between; the trimming
    // below drops the oldest texts first.
    std::vector<std::string> added;
    GetText(added);
    std::ranges::move(added, std::back_inserter(AllTextList));
    while (AllTextList.size() > mostTexts)
        AllTextList.pop_front();
    GetText(AllKeyToValue);
}

void ConsoleSelf::onDestroyed()
{
    // This comes first, so that the question below is about another console and no longer about
    // this one.
    SingletonBehaviour::onDestroyed();
    if (isCreate()) // the texts belong to another one
        return;
    std::lock_guard lock(waiting.mutex);
    waiting.texts.clear();
    waiting.keyTexts.clear();
}

/// Places are made for a screen of that width.
static Rect scaled(float x, float y, float width, float height)
{
    // Height follows the width as well, which keeps the proportions: on a screen 1920 wide the
    // factor is 1.5, and a button of 120 by 60 becomes 180 by 90.
    float scale = screen::size().x / 1280;
    return {x * scale, y * scale, width * scale, height * scale};
}

void ConsoleSelf::onGui()
{
    if (gui::button(scaled(800, 40, 120, 60), IsShow ? "隐藏内容" : "显示内容"))
        IsShow = !IsShow;
    if (gui::button(scaled(800, 110, 120, 60), "清除全部")) {
        // Only what has been taken over is cleared; texts still waiting appear with the next
        // update.
        AllTextList.clear();
        AllKeyToValue.clear();
    }
    if (IsShow)
        showTexts();
    if (gui::button(scaled(930, 40, 150, 60), IsKeyTextShow ? "隐藏Key内容" : "显示Key内容"))
        IsKeyTextShow = !IsKeyTextShow;
    if (IsKeyTextShow && !AllKeyToValue.empty())
        showKeyTexts();
}

static const Color yellow{1, 0.92f, 0.016f};

void ConsoleSelf::showTexts()
{
    Vector2 size = screen::size();
    gui::setColor(yellow);
    // The position goes in and comes back on each call, so scrolling lasts from one drawing to the
    // next.
    ScrollPosition = gui::beginScroll({0, 0, size.x, size.y}, ScrollPosition);
    for (auto& text : AllTextList)
        gui::label(text, size.x - 20);
    gui::endScroll();
}

void ConsoleSelf::showKeyTexts()
{
    Vector2 size = screen::size();
    gui::setColor(yellow);
    ScrollPosition = gui::beginScroll({0, 0, size.x, size.y}, ScrollPosition);
    for (auto& [key, text] : AllKeyToValue)
        gui::label(filled("{0}:{1}", key, text), size.x - 20);
    gui::endScroll();
}
