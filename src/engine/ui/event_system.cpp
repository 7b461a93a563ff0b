/*
 * Runs the input of the event system that was enabled first, and keeps which object is selected.
 * On each update the modules beside it are updated, one is settled on, and that one processes the
 * input. hitTest() gathers what all testers find under a pointer and puts the foremost first.
 */
#include "engine/ui/event_system.h"

#include "engine/guard.h"
#include "engine/ui/hit_tester.h"

static std::vector<EventSystem*>& systems()
{
    static std::vector<EventSystem*> all;
    return all;
}

Ptr<EventSystem> EventSystem::current()
{
    // Systems stand in the order of enabling, so when the front one is disabled the next takes
    // over.
    return systems().empty() ? nullptr : systems().front();
}

void EventSystem::onEnabled()
{
    systems().push_back(this);
}

void EventSystem::onDisabled()
{
    std::erase(systems(), this);
    if (module_)
        module_->deactivate();
    module_ = nullptr;
}

void EventSystem::select(SceneObject* object, EventData* event)
{
    if (selected_ == object || selecting_)
        return;
    EventData none;
    selecting_ = true; // handlers can't change it halfway
    // Both deliveries get the same event by reference: a PointerEvent arrives whole, and if a
    // Deselect handler sets used, the Select handlers see it set.
    if (auto old = selected_.get())
        deliver(*old, EventKind::Deselect, event ? *event : none);
    selected_ = object;
    if (selected_)
        deliver(*selected_, EventKind::Select, event ? *event : none);
    selecting_ = false;
}

void EventSystem::chooseModule()
{
    auto modules = object().getAll<InputModule>();
    for (auto module : modules)
        if (module->isActiveAndEnabled())
            guarded([&] { module->updateModule(); });
    // The first willing module wins, so their order is their priority. If none is willing, the
    // present one stays as long as it is enabled.
    for (auto module : modules) {
        if (!module->isActiveAndEnabled() || !module->isSupported() || !module->shouldActivate())
            continue;
        if (module_ == module)
            return;
        if (module_)
            module_->deactivate();
        module_ = module;
        module_->activate();
        return;
    }
    if (module_ && !module_->isActiveAndEnabled())
        module_ = nullptr;
}

void EventSystem::onUpdate()
{
    if (current() != this)
        return;
    chooseModule();
    if (module_)
        guarded([&] { module_->process(); });
}

std::vector<Hit> EventSystem::hitTest(PointerEvent& pointer) const
{
    std::vector<Hit> hits;
    auto testers = HitTester::all();
    for (auto tester : testers)
        guarded([&] { tester->hitTest(pointer, hits); });
    auto rank = [](const Hit& hit) {
        // Needs each hit to have its tester set.
        auto& tester = *hit.tester;
        Camera* camera = tester.eventCamera();
        // Smaller tuples come first, so values where more means nearer the front are negated:
        // sortingOrder 5 gives -5 and goes before 2. They are widened first, as the lowest int32_t
        // has no positive counterpart.
        return std::tuple(camera ? -camera->depth : 0.0f, -int64_t(tester.sortOrderPriority()),
                          -int64_t(tester.renderOrderPriority()), -int64_t(hit.sortingLayer),
                          -int64_t(hit.sortingOrder), -int64_t(hit.depth), hit.distance, hit.index);
    };
    std::ranges::stable_sort(hits, {}, rank);
    return hits;
}

DESCRIBE(EventSystem);
