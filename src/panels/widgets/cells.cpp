#include "panels/widgets/cells.h"

#include "engine/content/clone.h"
#include "engine/ui/layout.h"

namespace TQ::UI {

/// As groups place it, seen from the upper left corner.
static bool isWithin(const RectTransform& cell, Vector2 room)
{
    constexpr float tolerance = 0.5f;
    Vector2 lower = cell.offsetMin(), upper = cell.offsetMax();
    return lower.x > -tolerance && upper.x < room.x + tolerance && lower.y > -room.y - tolerance &&
           upper.y < tolerance;
}

Ptr<SceneObject> placeBehind(const SceneObject& last)
{
    auto around = last.parent();
    auto group = around && around->activeInHierarchy() ? around->get<LayoutGroup>() : nullptr;
    if (!group)
        return nullptr;
    SceneObject& more = clone(last, around);
    more.setSiblingIndex(last.siblingIndex() + 1);
    group->mark();
    rebuilding::settle(*around);
    if (isWithin(*more.rect(), around->rect()->size()))
        return &more;
    more.destroyNow();
    return nullptr;
}

void tellUnseen(const SceneObject& last, const std::string& row)
{
    static std::set<std::string> told;
    if (told.insert(last.path() + row).second)
        Log::Warning("{0} is the last place, there is none for {1}", last.path(), row);
}

} // namespace TQ::UI
