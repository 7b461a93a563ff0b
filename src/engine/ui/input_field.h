/*
 * Holds the state of a text field and declares the events it answers. The string lives here, while
 * a `Text` shows it and a placeholder stands in while it is empty; the code copes without either.
 * Caret, selection and composition are turned into positions with `edges_` and `firstShown_`,
 * which a redraw fills anew.
 */
#pragma once
#include "engine/platform/input.h"
#include "engine/ui/control.h"
#include "engine/ui/text.h"

/// One line of text that the player types.
class InputField : public Control, public UpdateSelectedHandler, public DragHandler {
public:
    const std::string& text() const { return text_; }
    void setText(std::string_view text) { set(text, true); }
    void setSilently(std::string_view text) { set(text, false); }
    bool integersOnly() const { return integersOnly_; }
    // Filters what comes in later; a text that is already there stays.
    void setIntegersOnly(bool on) { integersOnly_ = on; }
    Ptr<Text> textComponent() const { return textComponent_.get(); }
    Ptr<Graphic> placeholder() const { return placeholder_.get(); }

    UiEvent<std::string> onValueChanged;
    UiEvent<> onSelected, onDeselected;

    void onPointerDown(PointerEvent& event) override;
    void onDrag(PointerEvent& event) override;
    void onSelect(EventData& event) override;
    void onDeselect(EventData& event) override;
    void onUpdateSelected(EventData& event) override;
    void onApplicationFocus(bool hasFocus) override;
    void onEnabled() override;
    void onUpdate() override;
    void onDisabled() override;
    void onFieldChanged(std::string_view name) override;

private:
    void set(std::string_view text, bool notify);
    // `at` is the place the text goes to, which decides whether a minus may lead it.
    std::string accepted(std::string_view typed, size_t at) const;
    void insert(std::string_view typed); // instead of what is selected
    void press(const input::Typed& key);
    void moveCaret(size_t place, bool select);
    void copySelection() const;
    size_t step(size_t from, int characters) const;
    size_t placeUnder(const PointerEvent& event) const;
    void endTyping();
    void keepComposed();
    // What is seen
    void show();
    Vector2 room() const;
    size_t firstToShow() const;
    void showCaret();
    size_t shownPlace(size_t place) const;
    size_t shownCaret() const;
    void showTypingArea() const;
    float xOf(size_t shown) const;
    Image& mark(Ref<Image>& image, std::string_view name, const Color& color);

    std::string text_;
    bool integersOnly_ = false;
    Ref<Text> textComponent_;
    Ref<Graphic> placeholder_;
    Color selectionColor_{0.4f, 0.6f, 1, 0.5f};

    bool focused_ = false;
    size_t caret_ = 0, anchor_ = 0;  // bytes; the selection lies between them, the caret in sight
    input::Composition composition_; // stands at the caret
    // Indexed by byte place, the end included. It starts with a 0 so that `size() - 1` is a valid
    // index before the first redraw.
    std::vector<float> edges_{0};    // of the text with the composition
    size_t firstShown_ = 0;          // in there; what is left of it doesn't fit
    // What the last `show` measured with; `onUpdate` redraws when it differs.
    Vector2 shownRoom_;
    // Null until a focus or a selection first needs them.
    Ref<Image> caretMark_, selectionMark_;

public:
    REFLECT_DERIVED(InputField, Control, text_, integersOnly_, textComponent_, placeholder_,
                    selectionColor_, onValueChanged, onSelected, onDeselected)
};

DESCRIBED_ONCE(InputField);
DESCRIBED_ONCE(Ref<InputField>);
