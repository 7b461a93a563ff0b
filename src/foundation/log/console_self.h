#pragma once
#include "engine/draw/gui.h"
#include "engine/ordered_map.h"
#include "engine/text/text.h"
#include "foundation/scene/singleton_behaviour.h"

#include <deque>

/// A console drawn over the game: the last texts, and one current text a key. Any thread may add to
/// it; without a console the texts are dropped.
class ConsoleSelf : public SingletonBehaviour<ConsoleSelf>, public gui::User {
public:
    using KeyTexts = OrderedMap<std::string, std::string>;

    static bool GetEnabled();
    static void SetEnabled(bool enabled);

    template <class... Args>
    static void AddText(std::string_view format, const Args&... args)
    {
        if (isCreate())
            add(filled(format, args...));
    }
    template <class... Args>
    static void AddKeyText(const std::string& key, std::string_view format, const Args&... args)
    {
        if (isCreate())
            change(key, filled(format, args...));
    }
    static void RemoveKeyText(const std::string& key);

    /// Moves the waiting texts into the list.
    static void GetText(std::vector<std::string>& list);
    /// Applies the waiting changes to the map.
    static void GetText(KeyTexts& map);

    void onUpdate() override;
    void onDestroyed() override;
    void onGui() override;

    const std::deque<std::string>& texts() const { return AllTextList; }
    const KeyTexts& keyTexts() const { return AllKeyToValue; }

private:
    static constexpr size_t mostTexts = 60;

    void showTexts();
    void showKeyTexts();
    static void add(std::string text);
    static void change(const std::string& key, std::optional<std::string> text);

    std::deque<std::string> AllTextList;
    KeyTexts AllKeyToValue;
    Vector2 ScrollPosition;
    bool IsShow = false, IsKeyTextShow = false;

    REFLECT_DERIVED(ConsoleSelf, Component)
};
