#include "engine/ui/toggle.h"

void Toggle::set(bool on, bool notify)
{
    if (isOn_ == on)
        return;
    bool grouped = group_ && group_->isActiveAndEnabled() && isActiveAndEnabled();
    if (grouped && !on && !group_->allowSwitchOff && group_->activeToggles().size() < 2)
        return;
    isOn_ = on;
    showMark();
    if (grouped && on)
        for (auto other : group_->toggles())
            if (other != this)
                other->set(false, notify);
    if (notify)
        onValueChanged.fire(on);
}

void Toggle::setGroup(ToggleGroup* group)
{
    if (group_)
        std::erase(group_->members_, this);
    group_ = group;
    if (group_ && isActiveAndEnabled())
        group_->members_.push_back(this);
}

void Toggle::showMark()
{
    if (mark_)
        mark_->renderer().setAlpha(isOn_ ? 1 : 0);
}

void Toggle::onPointerClick(PointerEvent& event)
{
    if (isPrimary(event) && isUsable())
        setIsOn(!isOn_);
}

void Toggle::onSubmit(EventData&)
{
    if (isUsable())
        setIsOn(!isOn_);
}

void Toggle::onEnabled()
{
    Control::onEnabled();
    setGroup(group_.get());
    showMark();
}

void Toggle::onDisabled()
{
    Control::onDisabled();
    if (group_)
        std::erase(group_->members_, this);
}

void Toggle::onFieldChanged(std::string_view name)
{
    Control::onFieldChanged(name);
    setGroup(group_.get());
    showMark();
}

std::vector<Toggle*> ToggleGroup::toggles() const
{
    std::vector<Toggle*> all;
    for (auto& member : members_)
        if (member && member->group() == this)
            all.push_back(member.get());
    std::ranges::sort(all, {}, [](Toggle* toggle) { return toggle->object().order(); });
    return all;
}

std::vector<Toggle*> ToggleGroup::activeToggles() const
{
    auto all = toggles();
    std::erase_if(all, [](Toggle* toggle) { return !toggle->isOn(); });
    return all;
}

DESCRIBE(Toggle);
DESCRIBE(Ref<Toggle>);
