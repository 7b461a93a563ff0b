/*
 * Short wrappers that let the screens open panels, show toasts, bind clicks and format times
 * without naming UISystem or Helper.
 */
#include "panels/screen.h"

#include "ui/panels/ui_system.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

void showPanel(std::string_view name, const Any& args)
{
    UISystem::instance->ShowPanel(name, args);
}

void hidePanel(std::string_view name)
{
    UISystem::instance->HidePanel(name);
}

void toast(std::string_view text)
{
    UISystem::instance->NotifyList->AddText(Lang::To(std::string(text)));
}

void setSprite(const Ref<Image>& image, const std::string& name)
{
    Helper::SetSprite(&*image, name);
}

void onClick(const Ref<Button>& button, std::function<void()> action)
{
    // Tiles are filled again and again; without this, one click would also run the actions of
    // earlier items.
    button->onClick.removeAll();
    button->onClick.add(std::move(action));
}

Routine repeated(float interval, std::function<bool()> pass)
{
    while (pass())
        co_await realSeconds(interval);
}

std::string clockText(int64_t seconds)
{
    seconds = std::max<int64_t>(seconds, 0);
    // Whole days drop out of the hours: 90061 seconds give 25 hours, so the text is "01:01:01".
    return filled("{0:D2}:{1:D2}:{2:D2}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

} // namespace TQ::UI
