/*
 * Keeps a sorted list of interceptors for each kind of event and runs them around the delivery to
 * an object. Execute asks the first list, delivers if none of them keeps the event, then runs the
 * end list. ExecuteHierarchy repeats this upwards until an object or an interceptor takes the
 * event. Interceptors may add or remove others, or destroy the receiver, while a list is being
 * walked.
 */
#include "ui/input/event_handler.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ::UI {

using Handler = EventHandler::Handler;

Handler::Handler(EventKind kind) : kind(kind) {}

int32_t Handler::add(List& list, int32_t priority, decltype(Call::h) h)
{
    // The list descends, and a new call goes behind those of equal priority: with 100, -1, -1
    // present, another 100 lands second and another -1 last. Equal ones thus run in the order they
    // were added.
    auto at = std::ranges::upper_bound(list, priority, std::greater(),
                                       [](auto& call) { return call->priority; });
    list.insert(at, std::make_shared<Call>(Call{++total, priority, std::move(h)}));
    return total;
}

int32_t Handler::Add(const Filter& fun, int32_t priority)
{
    HOTFIX(Add, fun, priority);
    if (!fun)
        return 0;
    // The filter gets the current verdict in Data, and what it leaves there is carried back into
    // the walk; its return value only says whether it stays.
    return add(Lists, priority, [fun](auto target, auto& eventData, bool& isfire) {
        Data data{target, &eventData, isfire};
        bool stays = fun(data);
        isfire = data.isOutValue;
        return stays;
    });
}

int32_t Handler::observe(List& list, const Observer& fun, int32_t priority)
{
    if (!fun)
        return 0;
    return add(list, priority,
               [fun](auto target, auto& eventData, bool&) { return fun(target, &eventData); });
}

int32_t Handler::Add(const Observer& fun, int32_t priority)
{
    HOTFIX(Add, fun, priority);
    return observe(Lists, fun, priority);
}

int32_t Handler::AddEnd(const Observer& fun, int32_t priority)
{
    HOTFIX(AddEnd, fun, priority);
    return observe(EndLists, fun, priority);
}

// Looks in both lists, as they share one row of ids. Answers false for an id that is unknown or
// already removed, 0 included.
bool Handler::Remove(int32_t id)
{
    HOTFIX(Remove, id);
    for (auto list : {&Lists, &EndLists}) {
        auto at = std::ranges::find(*list, id, [](auto& call) { return call->onlyid; });
        if (at == list->end())
            continue;
        (*at)->isCannel = true; // a walk that is under way holds it still
        list->erase(at);
        return true;
    }
    return false;
}

bool Handler::run(List& list, Ptr<SceneObject> target, EventData& eventData)
{
    bool isfire = true;
    if (list.empty())
        return isfire;
    Ref<SceneObject> receiver = target;
    // The walk uses a copy that shares its calls with the list. One added meanwhile waits for the
    // next event; one removed meanwhile is skipped by its isCannel mark.
    auto present = list; // interceptors may add and remove some
    for (auto& call : present) {
        if (call->isCannel)
            continue;
        // Set beforehand, so an interceptor whose call does not get as far as an answer keeps its
        // place.
        bool stays = true;
        Log::Guard([&] { stays = call->h(receiver.get(), eventData, isfire); });
        // Comes before the break, so one that keeps the event and wants to leave is still removed.
        if (!stays)
            Remove(call->onlyid);
        if (!isfire)
            break;
    }
    return isfire;
}

bool Handler::Execute(Ptr<SceneObject> target, EventData& eventData)
{
    HOTFIX(Execute, target, eventData);
    return run(Lists, target, eventData);
}

bool Handler::ExecuteEnd(Ptr<SceneObject> target, EventData& eventData)
{
    HOTFIX(ExecuteEnd, target, eventData);
    return run(EndLists, target, eventData);
}

Handler& EventHandler::of(EventKind kind)
{
    // Built on the first call, so the static references in the header can bind during start-up
    // from any source file. The index below relies on EACH_EVENT_KIND listing the kinds in the
    // order of their values, from 0.
    static Handler all[] = {
#define HANDLER(Name, Data) Handler(EventKind::Name),
        EACH_EVENT_KIND(HANDLER)
#undef HANDLER
    };
    return all[int(kind)];
}

bool EventHandler::Execute(Ptr<SceneObject> target, EventData& eventData, Handler& functor)
{
    HOTFIX_STATIC(Execute, target, eventData, functor);
    Ref<SceneObject> receiver = target;
    // A kept event counts as taken: the object does not see it, the end list does not run, and
    // ExecuteHierarchy stops here.
    if (!functor.Execute(target, eventData))
        return true;
    // An interceptor may have destroyed the target; the reference is then empty, nothing is
    // delivered, and the end list runs with null.
    bool handled = receiver && deliver(*receiver, functor.kind, eventData);
    functor.ExecuteEnd(receiver.get(), eventData);
    return handled;
}

Ptr<SceneObject> EventHandler::ExecuteHierarchy(Ptr<SceneObject> root, EventData& eventData,
                                                Handler& callbackFunction)
{
    HOTFIX_STATIC(ExecuteHierarchy, root, eventData, callbackFunction);
    std::vector<Ref<SceneObject>> chain;
    // The chain is fixed before the first delivery, so a receiver that moves or destroys objects
    // does not change the route. Those gone by their turn are skipped.
    GetEventChain(root, chain);
    for (auto& object : chain)
        if (object && Execute(object.get(), eventData, callbackFunction))
            return object.get();
    return nullptr;
}

void EventHandler::GetEventChain(Ptr<SceneObject> root, std::vector<Ref<SceneObject>>& eventChain)
{
    HOTFIX_STATIC(GetEventChain, root, eventChain);
    eventChain.clear();
    for (auto object = root; object; object = object->parent())
        eventChain.push_back(object);
}

} // namespace TQ::UI
