#include "panels/widgets/cells.h"

#include "engine/content/clone.h"
#include "engine/ui/layout.h"

namespace TQ::UI {

/// Whether its parent holds it, on that axis.
static bool isHeld(const SceneObject& cell, float Vector2::*axis)
{
    constexpr float tolerance = 0.5f;
    float at = cell.localPosition().xy().*axis;
    Rect taken = cell.rect()->rect(), room = cell.parent()->rect()->rect();
    return at + taken.min().*axis > room.min().*axis - tolerance &&
           at + taken.max().*axis < room.max().*axis + tolerance;
}

/// A group widens a row that needs more than there is, so the row must have room as well.
static bool fitsAcross(const SceneObject& cell)
{
    auto around = cell.parent();
    return !around || !around->get<LayoutGroup>() ||
           (isHeld(cell, &Vector2::x) && fitsAcross(*around));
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
    if (fitsAcross(more) && isHeld(more, &Vector2::y))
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
