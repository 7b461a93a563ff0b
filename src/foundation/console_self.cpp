/*
 * Gathers texts and keyed texts from several threads behind one mutex until onUpdate moves them
 * into AllTextList and AllKeyToValue. The waiting data belongs to the file, not to an instance, so
 * it has to be cleared when the instance goes.
 */
#include "foundation/console_self.h"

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
    return Instance() && Instance()->isEnabled();
}

void ConsoleSelf::SetEnabled(bool enabled)
{
    if (Instance())
        Instance()->setEnabled(enabled);
}

void ConsoleSelf::add(std::string text)
{
    std::lock_guard lock(waiting.mutex);
    // Trims from 2 * mostTexts down to the newest mostTexts in one go, so that the costly erase at
    // the front does not happen on each call.
    if (waiting.texts.size() >= 2 * mostTexts) // nobody takes them while it is disabled
        waiting.texts.erase(waiting.texts.begin(), waiting.texts.end() - mostTexts);
    waiting.texts.push_back(std::move(text));
}

void ConsoleSelf::change(const std::string& key, std::optional<std::string> text)
{
    std::lock_guard lock(waiting.mutex);
    // A later change of the same key replaces the one still waiting; only the last reaches the
    // map.
    waiting.keyTexts[key] = std::move(text);
}

void ConsoleSelf::RemoveKeyText(const std::string& key)
{
    if (isCreate())
        change(key, {});
}

void ConsoleSelf::GetText(std::vector<std::string>& list)
{
    std::lock_guard lock(waiting.mutex);
    std::ranges::move(waiting.texts, std::back_inserter(list));
    waiting.texts.clear();
}

void ConsoleSelf::GetText(KeyTexts& map)
{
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
    std::vector<std::string> added;
    GetText(added);
    std::ranges::move(added, std::back_inserter(AllTextList));
    while (AllTextList.size() > mostTexts)
        AllTextList.pop_front();
    GetText(AllKeyToValue);
}

void ConsoleSelf::onDestroyed()
{
    // Otherwise the next instance would take over these leftovers in its first update.
    SingletonBehaviour::onDestroyed();
    std::lock_guard lock(waiting.mutex);
    waiting.texts.clear();
    waiting.keyTexts.clear();
}
