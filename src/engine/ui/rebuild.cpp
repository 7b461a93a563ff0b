/*
 * Queues layout groups and canvas elements that have changed, and works both queues off in the
 * frame's steps or sooner on request. A layout mark is moved up to the topmost group of its nest,
 * so one pass covers the whole of it. An element remembers its place in the queue, which makes a
 * second add a no-op and lets its destructor blank the slot.
 */
#include "engine/ui/rebuild.h"

#include "engine/guard.h"
#include "engine/scene/object.h"
#include "engine/ui/layout.h"

static RebuildPhase running = RebuildPhase::None;
static std::vector<Ref<SceneObject>> layouts;
static std::vector<CanvasElement*> elements;

namespace {

struct Running {
    explicit Running(RebuildPhase phase) : before(std::exchange(running, phase)) {}
    // Puts the former phase back instead of None, so a layout that is asked for during the
    // graphics step leaves PreRender standing.
    ~Running() { running = before; }
    RebuildPhase before;
};

} // namespace

CanvasElement::~CanvasElement()
{
    if (place_)
        elements[place_ - 1] = nullptr;
}

void rebuilding::add(CanvasElement& element)
{
    if (element.place_)
        return;
    elements.push_back(&element);
    element.place_ = elements.size();
}

void rebuilding::addLayout(SceneObject& object)
{
    SceneObject* top = &object;
    if (!isLaidOut(*top))
        top = top->parent();
    if (!top || !isLaidOut(*top))
        return;
    while (top->parent() && isLaidOut(*top->parent()))
        top = top->parent();
    if (std::ranges::find(layouts.rbegin(), layouts.rend(), top) == layouts.rend())
        layouts.push_back(top); // neighbours come one after the other
}

RebuildPhase rebuilding::phase()
{
    return running;
}

void rebuilding::layOut(SceneObject& object)
{
    Running now(RebuildPhase::Layout);
    for (int axis : {0, 1})
        layOutTree(object, axis);
    std::erase_if(layouts, [&](auto& one) { return !one || one->isBelow(object); });
}

void rebuilding::settle(SceneObject& object)
{
    LayoutGroup::findChanges();
    auto touches = [&](auto& one) { return one && (one->isBelow(object) || object.isBelow(*one)); };
    auto rest = std::ranges::stable_partition(layouts, std::not_fn(touches));
    // layOut() erases from this queue itself, so the entries that are due are copied out before
    // the first one runs.
    std::vector<Ref<SceneObject>> due(rest.begin(), rest.end());
    layouts.erase(rest.begin(), layouts.end());
    for (auto& one : due)
        if (one && one->activeInHierarchy())
            layOut(*one);
}

void rebuilding::runLayout()
{
    LayoutGroup::findChanges();
    for (auto& object : std::exchange(layouts, {}))
        if (object && object->activeInHierarchy())
            layOut(*object);
}

void rebuilding::runGraphics()
{
    auto present = std::exchange(elements, {});
    // Cleared before the first rebuild, so an element that marks itself meanwhile gets a place in
    // the new queue.
    for (auto element : present)
        if (element)
            element->place_ = 0;
    runGraphics(present);
}

void rebuilding::runGraphics(const std::vector<CanvasElement*>& some)
{
    Running now(RebuildPhase::PreRender);
    for (auto element : some) // scene objects keep their memory until the frame is over
        if (element)
            guarded([&] { element->rebuild(RebuildPhase::PreRender); });
}
