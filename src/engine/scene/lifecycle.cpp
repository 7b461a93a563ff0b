/*
 * Drives the life of components from creation to the release of their memory. A change of activity
 * runs onCreated, onEnabled and onDisabled at once, while onStart waits in a queue for the start
 * pass, and updates run from sorted lists. Destruction first only marks; flush later runs the
 * hooks still owed and frees the memory, so loops that are under way can still read the flags of
 * what has gone. The lists and queues belong to the one Lifecycle of current(), and Scene's
 * functions start the passes over them.
 */
#include "engine/scene/lifecycle.h"

#include "engine/guard.h"

Lifecycle& Lifecycle::current()
{
    static Lifecycle lifecycle;
    return lifecycle;
}

// Collects depth first into a list of its own, inactive objects included, so hooks may add or
// remove components while a caller walks it.
std::vector<Component*> Lifecycle::componentsOf(SceneObject& tree)
{
    std::vector<Component*> all;
    auto collect = [&all](auto& self, SceneObject& object) -> void {
        all.insert(all.end(), object.components_.begin(), object.components_.end());
        for (SceneObject* child : object.children_)
            self(self, *child);
    };
    collect(collect, tree);
    return all;
}

// Only clears the flags; active_ stays false until refreshActive runs.
void Lifecycle::setAwake(SceneObject& object)
{
    object.asleep_ = false;
    for (SceneObject* child : object.children_)
        setAwake(*child);
}

// A child that is switched off itself is inactive before and after, so its whole branch is left
// out.
static void collectChanged(SceneObject& object, std::vector<SceneObject*>& changed)
{
    changed.push_back(&object);
    for (SceneObject* child : object.children())
        if (child->activeSelf())
            collectChanged(*child, changed);
}

// Works out whether the object is active and carries a change down to the descendants that are
// switched on themselves. Objects and components are collected beforehand, since the hooks may
// change the tree.
void Lifecycle::refreshActive(SceneObject& object)
{
    bool active = object.activeSelf_ && !object.asleep_ && !object.destroyed_ &&
                  (!object.parent_ || object.parent_->active_);
    if (active == object.active_)
        return;
    std::vector<SceneObject*> changed;
    collectChanged(object, changed);
    std::vector<Component*> components;
    for (SceneObject* one : changed)
        components.insert(components.end(), one->components_.begin(), one->components_.end());
    // The others are still live_ although active_ is already false, so refreshLive runs their
    // onDisabled. Then everything is worked out anew, as those hooks may have switched the object
    // too.
    if (active && std::ranges::any_of(components, &Component::live_)) {
        // A disabled hook switches it on again: first come the disabled hooks of the others.
        for (Component* component : components)
            refreshLive(*component);
        return refreshActive(object);
    }
    // All flags change before the first hook, so a hook sees the whole branch in its new state.
    // Routines end here, ahead of onDisabled, and don't come back with the next activation.
    for (SceneObject* one : changed) {
        one->active_ = active;
        if (!active)
            current().endRoutines(*one);
    }
    // A loop of its own, so that an onEnabled can build on what the onCreated of the other
    // components has set up.
    if (active)
        for (Component* component : components)
            create(*component);
    for (Component* component : components)
        refreshLive(*component);
}

// Doesn't ask for enabled_, so a disabled component is created and listed too; walk passes over
// it. The flag is set before the hook, so a nested call from onCreated returns early.
void Lifecycle::create(Component& component)
{
    auto& object = *component.object_;
    if (component.created_ || component.removed_ || !object.active_ || object.destroyed_)
        return;
    component.created_ = true;
    Entry entry{component.updateOrder(), component.instanceId_, &component};
    current().updates.joined.push_back(entry);
    current().lateUpdates.joined.push_back(entry);
    guarded([&] { component.onCreated(); });
}

// Compares the wanted state with live_ and runs the one hook that closes the gap, so a call
// without a change does nothing. As the flag flips first, a component that disables itself in
// onEnabled gets its onDisabled from the nested call.
void Lifecycle::refreshLive(Component& component)
{
    bool live = component.created_ && component.enabled_ && component.object_->active_ &&
                !component.removed_;
    if (live == component.live_)
        return;
    component.live_ = live;
    // One that is disabled and enabled again before its start is queued twice; startPass skips the
    // second entry by started_.
    if (live && !component.started_)
        current().starting.push_back(&component);
    guarded([&] { live ? component.onEnabled() : component.onDisabled(); });
}

// Merges the newcomers by order, then id: with (0, 5) and (10, 2) in the list, a new (0, 7) lands
// between them. Components created by a hook go to `joined`, so `all` keeps its size during the
// loop.
void Lifecycle::UpdateList::walk(bool Component::*wants, void (Component::*hook)())
{
    if (!joined.empty()) {
        std::ranges::sort(joined, {}, &Entry::key);
        size_t old = all.size();
        all.insert(all.end(), joined.begin(), joined.end());
        std::inplace_merge(all.begin(), all.begin() + old, all.end(),
                           [](auto& a, auto& b) { return a.key() < b.key(); });
        joined.clear();
    }
    for (auto& [order, id, component] : all)
        if (component->live_ && component->started_ && !component->removed_)
            guarded([&] { (component->*hook)(); });
    // The base hooks clear the flag, so a class without an override is called once and then leaves
    // the list. A disabled component stays in it.
    std::erase_if(all, [&](auto& entry) { return !(entry.component->*wants); });
}

void Lifecycle::startPass()
{
    // The queue is emptied first: what an onStart enables waits for the next pass.
    auto due = std::exchange(starting, {});
    std::ranges::stable_sort(
        due, {}, [](Component* c) { return std::pair(c->updateOrder(), c->instanceId_); });
    for (Component* component : due) {
        if (!component->live_ || component->started_ || component->removed_)
            continue; // queued again when it is enabled
        component->started_ = true;
        guarded([&] { component->onStart(); });
    }
}

// The first part runs before the id is returned, so the routine may be over by then. Ids start at
// 1, which leaves 0 for none.
RoutineId Lifecycle::host(Component& component, Routine routine, std::string_view name)
{
    if (component.removed_ || !component.object_->active_) {
        console::warning("routine {0} of {1} not started: {2} is not active", name,
                         component.type().name, component.object_->name());
        return 0;
    }
    RoutineId id = ++lastRoutine;
    routines.push_back({-1, std::make_unique<Hosted>(
                                Hosted{id, &component, std::string(name), std::move(routine), 0})});
    ++component.routines_;
    step(routines.size() - 1);
    return id;
}

void Lifecycle::step(size_t index)
{
    // This reference holds even if the part hosts further routines and the vector grows, because
    // Hosted has its own allocation. The Sleeper may move, so `wake` is written through the index.
    Hosted& hosted = *routines[index].hosted;
    hosted.frame = Clock::frameCount();
    hosted.running = true;
    bool goesOn = false;
    // After an exception goesOn is still false, and the routine ends.
    guarded([&] { goesOn = hosted.routine.step(); });
    hosted.running = false;
    if (!goesOn || hosted.ended) {
        end(hosted);
        // If the routine was stopped during its own part, end() has left it in place, so it is
        // dropped here.
        hosted.routine = Routine();
        return;
    }
    auto wait = hosted.routine.wait();
    // With -1 the routine is due again in the next pass; only a wait for game time lets
    // routinePass skip it.
    routines[index].wake = wait->kind == Wait::GameTime ? wait->until : -1;
}

// The exchange makes a second call harmless to the host's count. A running routine must not be
// destroyed from inside itself, so step() does that once the part returns.
void Lifecycle::end(Hosted& hosted)
{
    if (std::exchange(hosted.ended, true))
        return;
    --hosted.host->routines_;
    if (!hosted.running) // else after its present part
        hosted.routine = Routine();
}

void Lifecycle::routinePass()
{
    double now = Clock::time();
    // Routines hosted during the pass lie beyond `count`; their first part has already run.
    size_t count = routines.size();
    for (size_t i = 0; i < count; ++i) {
        if (routines[i].wake > now)
            continue;
        auto& hosted = *routines[i].hosted;
        // The frame number keeps a routine that was started earlier in this frame, by an onUpdate
        // for example, from running a second part in it.
        if (!hosted.ended && hosted.frame != Clock::frameCount())
            step(i);
    }
    std::erase_if(routines,
                  [](auto& one) { return one.wake <= Clock::time() && one.hosted->ended; });
}

// Only marks entries and erases none, so a routine may call it while routinePass goes by index.
// The count of the host ends the search early.
template <class Test>
void Lifecycle::endAll(Component& component, Test test)
{
    for (size_t i = 0; component.routines_ > 0 && i < routines.size(); ++i) {
        auto& hosted = *routines[i].hosted;
        if (hosted.host != &component || hosted.ended || !test(hosted))
            continue;
        // Makes the entry due, so that routinePass can erase it without waiting for its old wake
        // time.
        routines[i].wake = -1;
        end(hosted);
    }
}

void Lifecycle::endRoutines(SceneObject& object)
{
    for (Component* component : object.components_)
        endAll(*component, [](auto&) { return true; });
}

// Leaves live_ and created_ as they are: they tell runLastHooks which hooks are still owed.
void Lifecycle::markRemoved(Component& component)
{
    if (std::exchange(component.removed_, true))
        return;
    component.endLife();
    current().endAll(component, [](auto&) { return true; });
}

void Lifecycle::markDestroyed(SceneObject& object)
{
    object.destroyed_ = true;
    object.endLife();
    for (Component* component : object.components_)
        markRemoved(*component);
    for (SceneObject* child : object.children_)
        markDestroyed(*child);
}

// Every onDisabled comes before the first onDestroyed. Each flag is cleared ahead of its hook, so
// a component that a hook removes here, and that flush meets again in dyingComponents, isn't told
// twice.
void Lifecycle::runLastHooks(const std::vector<Component*>& components)
{
    for (Component* component : components)
        if (std::exchange(component->live_, false))
            guarded([&] { component->onDisabled(); });
    for (Component* component : components)
        if (std::exchange(component->created_, false))
            guarded([&] { component->onDestroyed(); });
}

// Repeats until the queues stay empty, since last hooks may destroy more. Each round works on what
// it has taken out of them.
void Lifecycle::flush()
{
    while (!dying.empty() || !dyingComponents.empty() || !dead.empty()) {
        auto objects = std::exchange(dying, {});
        auto components = std::exchange(dyingComponents, {});
        auto memory = std::exchange(dead, {});
        auto last = components;
        for (SceneObject* object : objects)
            std::ranges::copy(componentsOf(*object), std::back_inserter(last));
        runLastHooks(last);

        // Objects in `dead` had their hooks in destroyNow, so they join only now, for the release.
        memory.insert(memory.end(), objects.begin(), objects.end());
        auto gone = [](auto& entry) { return entry.component->removed_; };
        // No list may keep a pointer to a component past this point. Ended routines go as well, as
        // they point to their host.
        for (auto list : {&updates, &lateUpdates}) {
            std::erase_if(list->all, gone);
            std::erase_if(list->joined, gone);
        }
        std::erase_if(starting, [](Component* component) { return component->removed_; });
        std::erase_if(routines, [](auto& one) { return one.hosted->ended; });
        // Removed components are no longer in their object's list, so they are deleted here; the
        // others go with their objects.
        for (Component* component : components)
            delete component;
        for (SceneObject* object : memory)
            delete object;
    }
}

// What components and the scene hand on:

Component::~Component() = default;

bool Component::isActiveAndEnabled() const
{
    return enabled_ && !removed_ && object_->activeInHierarchy();
}

void Component::setEnabled(bool enabled)
{
    if (std::exchange(enabled_, enabled) != enabled)
        Lifecycle::refreshLive(*this);
}

RoutineId Component::start(Routine routine, std::string_view name)
{
    return Lifecycle::current().host(*this, std::move(routine), name);
}

// Searches only this component's routines: an id that belongs to another one, or has ended, does
// nothing.
void Component::stop(RoutineId id)
{
    Lifecycle::current().endAll(*this, [id](auto& one) { return one.id == id; });
}

void Component::stopAll(std::string_view name)
{
    Lifecycle::current().endAll(*this, [name](auto& one) { return one.name == name; });
}

void Component::stopAll()
{
    Lifecycle::current().endAll(*this, [](auto&) { return true; });
}

void Component::onUpdate()
{
    updates_ = false; // not overridden: needs no call again
}

void Component::onLateUpdate()
{
    lateUpdates_ = false;
}

Scene& Scene::current()
{
    static Scene scene;
    return scene;
}

// Roots of the same name are tried in turn: if "A/B" isn't found below the first A, the next A is
// searched. Without a slash, substr(0, npos) is the whole path.
Ptr<SceneObject> Scene::find(std::string_view path) const
{
    auto slash = path.find('/');
    for (SceneObject* root : roots_)
        if (root->name() == path.substr(0, slash))
            if (auto found = slash == path.npos ? Ptr(root) : root->find(path.substr(slash + 1)))
                return found;
    return nullptr;
}

void Scene::clear()
{
    // A copy, because destroy() takes the root out of roots_.
    auto present = roots_;
    for (SceneObject* root : present)
        if (!root->isKept())
            root->destroy();
}

void Scene::runStarts()
{
    Lifecycle::current().startPass();
}

void Scene::runUpdates()
{
    Lifecycle::current().updates.walk(&Component::updates_, &Component::onUpdate);
}

void Scene::runRoutines()
{
    Lifecycle::current().routinePass();
}

void Scene::runLateUpdates()
{
    Lifecycle::current().lateUpdates.walk(&Component::lateUpdates_, &Component::onLateUpdate);
}

void Scene::flushDestroyed()
{
    Lifecycle::current().flush();
}

// Destroys kept roots too. After ten rounds it gives up on hooks that go on making new roots.
void Scene::shutDown()
{
    int round = 0;
    do { // last hooks may make new ones
        while (!roots_.empty())
            roots_.back()->destroy();
        flushDestroyed();
    } while (!roots_.empty() && ++round < 10);
}
