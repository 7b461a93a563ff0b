#pragma once
#include "engine/ui/list_view.h"
#include "engine/ui/text.h"

struct DropdownOption {
    std::string text;
    Ref<Sprite> image;

    bool operator==(const DropdownOption&) const = default;
    REFLECT(DropdownOption, text, image)
};

/// Shows options in the first text and the first picture below each row. Other items show as text.
class OptionList : public ListView {
public:
    std::vector<DropdownOption> options; // at the start

    void onStart() override;

protected:
    void SetData(ListRow& row, const Any& item) override;

    REFLECT_DERIVED(OptionList, ListView, options)
};

/// Chooses one of some options from a list that a click opens.
class Dropdown : public Control, public PointerClickHandler {
public:
    UiEvent<int32_t> onValueChanged;

    const std::vector<DropdownOption>& options() const { return options_; }
    void setOptions(std::vector<DropdownOption> options);
    int32_t value() const { return value_; }
    void setValue(int32_t value) { set(value, true); }
    void setSilently(int32_t value) { set(value, false); }

    bool isOpen() const { return open_; }
    void showList();
    void hideList();

    void onPointerClick(PointerEvent& event) override;
    void onDeselect(EventData& event) override;
    void onEnabled() override;
    void onDisabled() override;
    void onFieldChanged(std::string_view name) override;

private:
    void set(int32_t value, bool notify);
    void refresh();

    std::vector<DropdownOption> options_;
    int32_t value_ = 0;
    Ref<Text> captionText_;
    Ref<Image> captionImage_;
    Ref<OptionList> list_; // below the dropdown; hidden while it is closed
    Shared<UiListener> choosing_;
    bool open_ = false;

public:
    REFLECT_DERIVED(Dropdown, Control, options_, value_, captionText_, captionImage_, list_,
                    onValueChanged)
};
