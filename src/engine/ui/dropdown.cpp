/*
 * Fills the rows of an option list and lets a dropdown choose from one. A click opens it:
 * showList() activates the list, fills it and listens for a choice, which closes the list and sets
 * the value. refresh() brings the caption, and the list while it is open, in line with options_
 * and value_.
 */
#include "engine/ui/dropdown.h"

static void show(const DropdownOption& option, Ptr<Text> text, Ptr<Image> image)
{
    if (text)
        text->setText(option.text);
    if (image)
        image->setSprite(option.image.get());
}

void OptionList::SetData(ListRow& row, const Any& item)
{
    auto option = item.as<DropdownOption>();
    Ptr<Image> image = nullptr; // the row's own one is its background
    for (auto below : row.object().allInChildren<Image>(true))
        if (&below->object() != &row.object() && !image)
            image = below;
    show(option ? *option : DropdownOption{item.text(), {}}, row.object().inChildren<Text>(true),
         image);
}

void OptionList::onStart()
{
    if (items().empty() && !options.empty())
        items().replace(ItemList::Items(options.begin(), options.end()));
    ListView::onStart();
}

void Dropdown::setOptions(std::vector<DropdownOption> options)
{
    options_ = std::move(options);
    // Going from five options to three moves 4 to 2, without onValueChanged. With no options the
    // upper end is max(0 - 1, 0) = 0, so the value is 0.
    value_ = std::clamp(value_, 0, std::max(int32_t(options_.size()) - 1, 0));
    refresh();
}

void Dropdown::set(int32_t value, bool notify)
{
    value = std::clamp(value, 0, std::max(int32_t(options_.size()) - 1, 0));
    if (std::exchange(value_, value) == value)
        return;
    refresh();
    if (notify)
        onValueChanged.fire(value);
}

void Dropdown::refresh()
{
    // The value is 0 even with no options, and one from a changed field isn't clamped, so the
    // caption is emptied where no option fits.
    bool any = value_ >= 0 && size_t(value_) < options_.size();
    show(any ? options_[value_] : DropdownOption(), captionText_.get(), captionImage_.get());
    if (open_ && list_)
        list_->items().replace(ItemList::Items(options_.begin(), options_.end()));
}

void Dropdown::showList()
{
    if (!list_ || std::exchange(open_, true))
        return;
    list_->object().setActive(true);
    list_->startView();
    refresh();
    list_->reveal(value_);
    // The list is closed before the value is set, so the refresh() in set() doesn't replace its
    // items in the middle of its own event.
    choosing_ = list_->onSelect.add([self = Ref(this)](const ListChoice& choice) {
        self->hideList();
        self->setValue(choice.index);
    });
}

void Dropdown::hideList()
{
    if (!std::exchange(open_, false))
        return;
    choosing_->end();
    if (list_)
        list_->object().setActive(false);
}

void Dropdown::onPointerClick(PointerEvent& event)
{
    if (isPrimary(event) && isUsable())
        open_ ? hideList() : showList();
}

void Dropdown::onDeselect(EventData& event)
{
    Control::onDeselect(event);
    hideList();
}

void Dropdown::onEnabled()
{
    Control::onEnabled();
    if (list_)
        list_->object().setActive(false);
    refresh();
}

void Dropdown::onDisabled()
{
    hideList();
    Control::onDisabled();
}

void Dropdown::onFieldChanged(std::string_view name)
{
    Control::onFieldChanged(name);
    refresh();
}
