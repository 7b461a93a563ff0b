#include "app/hot/script_listeners.h"

#include "engine/reflection/adapt.h"
#include "engine/reflection/passing.h"
#include "engine/text/text.h"
#include "engine/ui/event_kinds.h"
#include "foundation/events/game_events.h"
#include "foundation/events/object_events.h"
#include "foundation/time/frame_timer.h"
#include "foundation/time/timer.h"

namespace qel {
namespace {

using Function = std::shared_ptr<ScriptFunction>;

/// What scripts wait for.
struct Listening {
    std::function<bool()> isOver;
    std::function<void()> end;
};
std::vector<Listening> listening;

template <class E, class... Of>
std::optional<uint64_t> keyOf(std::string_view kind, const std::string& name, const Of&... of)
{
    auto value =
        kind == shortName(typeName<E>()) ? enumValue(enumEntries<E>(), name) : std::nullopt;
    return value ? std::optional(TQ::EventKey::Create(E(*value), of...)) : std::nullopt;
}

} // namespace

ScriptEventKey ScriptEventKey::Create(const std::string& kind, const std::string& name,
                                      const std::string& of)
{
    using namespace TQ;
    if (kind == "ModuleOpen") // the id of a ConditionSettingLO
        return {EventKey::CreateModuleOpen(name)};
    auto state = enumValue(enumEntries<AppStateType>(), of);
    for (auto key : {keyOf<EventID>(kind, name), keyOf<NetProto::CurrencyType>(kind, name),
                     keyOf<NetProto::CostType>(kind, name), keyOf<NetProto::RewardType>(kind, name),
                     keyOf<AppStateType>(kind, name), keyOf<PanelEvent>(kind, name, of),
                     keyOf<GuideEvent>(kind, name, of),
                     state ? keyOf<StateEvent>(kind, name, AppStateType(*state)) : std::nullopt})
        if (key)
            return {*key};
    throw BadValue(filled("there are no events {0} {1} {2}", kind, name, of));
}

namespace {

TQ::KeyedEvents::IConnection hear(TQ::KeyedEvents& events, uint64_t key, const Function& function)
{
    needFunction(function);
    auto connection = events.subscribeKey(key, [function](std::span<const Any> args) {
        AnyList own;
        std::ranges::transform(args, std::back_inserter(own), reflection::heard);
        function->call(own);
        return true;
    });
    endWithScripts(connection, &CommonBase::Connection::disconnect);
    return connection;
}

/// Of a set or an agent.
template <class Events>
void addGameEvents()
{
    using namespace TQ;
    members::add(
        "Subscribe", +[](Events& events, EventID event, const Function& function) {
            return hear(events, EventKey::Create(event), function);
        });
    members::add(
        "Subscribe", +[](Events& events, const ScriptEventKey& key, const Function& function) {
            return hear(events, key.value, function);
        });
    members::add(
        "Subscribe", +[](Events& events, const std::string& name, const Function& function) {
            auto event = enumValue(enumEntries<EventID>(), name);
            uint64_t key = event ? EventKey::Create(EventID(*event))
                                 : EventKey::CreateModuleOpen(name); // "TRAIN" opened or closed
            return hear(events, key, function);
        });
    members::add(
        "FireEvent", +[](Events& events, EventID event, const Any& argument) {
            argument.isNone() ? events.fireEvent(event) : events.FireEvent(event, fired(argument));
        });
    members::add(
        "fireEvent", +[](Events& events, EventID event) { events.fireEvent(event); });
}

template <class Events>
void addObjectEvents()
{
    using namespace TQ;
    members::add(
        "Subscribe", +[](Events& events, ObjEvent event, const Function& function) {
            return hear(events, ObjEventKey::Create(event), function);
        });
    members::add(
        "SubscribeAtt",
        +[](Events& events, const std::string& attribute, const Function& function) {
            return hear(events, ObjEventKey::CreateAtt(attribute), function);
        });
    members::add(
        "FireEvent", +[](Events& events, ObjEvent event, const Any& argument) {
            events.FireEvent(event, fired(argument));
        });
    members::add(
        "fireEvent", +[](Events& events, ObjEvent event) { events.fireEvent(event); });
    members::add(
        "fireAttEvent", +[](Events& events, const std::string& attribute, double value) {
            events.fireAttEvent(attribute, value);
        });
}

std::function<void()> caller(const Function& function)
{
    needFunction(function);
    return [function] { function->call({}); };
}

int32_t ending(qTimer::ITimerMgr& timer, int32_t id)
{
    Ref owner = &timer;
    endWithScripts([owner, id] { return !owner || !owner->has(id); },
                   [owner, id] {
                       if (owner)
                           owner->Cancel(id);
                   });
    return id;
}

/// For as long as the function answers true.
std::function<bool()> eachFrame(const Function& function)
{
    needFunction(function);
    return [function] { return function->call({}) == Any(true); };
}

void endWithFrames(const XTools::TimerFrame::FramePointer& frame)
{
    endWithScripts(frame, [](XTools::TimerFrame::Frame& frame) { frame.bCannel = true; });
}

void addTimers()
{
    using Timer = qTimer::ITimerMgr;
    members::add(
        "Register", +[](Timer& timer, float interval, int32_t num, const Function& function) {
            return ending(timer, timer.Register(interval, num, caller(function)));
        });
    members::add(
        "Register",
        +[](Timer& timer, float first, float interval, int32_t num, const Function& function) {
            return ending(timer, timer.Register(first, interval, num, caller(function)));
        });
    members::add(
        "RegisterDay", +[](Timer& timer, uint8_t hour, uint8_t minute, uint8_t second, int32_t num,
                           const Function& function) {
            return ending(timer, timer.RegisterDay(hour, minute, second, num, caller(function)));
        });
    members::add(
        "RegisterWeek", +[](Timer& timer, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second,
                            int32_t num, const Function& function) {
            return ending(timer,
                          timer.RegisterWeek(day, hour, minute, second, num, caller(function)));
        });
    members::add(
        "RegisterMonth", +[](Timer& timer, uint8_t day, uint8_t hour, uint8_t minute,
                             uint8_t second, const Function& function) {
            return ending(timer, timer.RegisterMonth(day, hour, minute, second, caller(function)));
        });
    members::add(
        "RegisterMonth", +[](Timer& timer, uint8_t month, uint8_t day, uint8_t hour, uint8_t minute,
                             uint8_t second, const Function& function) {
            return ending(timer,
                          timer.RegisterMonth(month, day, hour, minute, second, caller(function)));
        });
    members::add(
        "Cancel", +[](Timer& timer, int32_t id) { return timer.Cancel(id); });
    using Frames = XTools::TimerMgrObj;
    members::add(
        "AddUpdate", +[](Frames& frames, const Function& function) {
            endWithFrames(frames.AddUpdate(eachFrame(function)));
        });
    members::add(
        "AddLateUpdate", +[](Frames& frames, const Function& function) {
            endWithFrames(frames.AddLateUpdate(eachFrame(function)));
        });
}

} // namespace

void registerScriptListeners()
{
    addGameEvents<TQ::EventSet>();
    addGameEvents<TQ::EventAgent>();
    addObjectEvents<TQ::ObjEventSet>();
    addObjectEvents<TQ::ObjEventAgent>();
    addTimers();
    addControl<>();
    addControl<bool>();
    addControl<int32_t>();
    addControl<float>();
    addControl<std::string>();
    addControl<Vector2>();
    addControl<EventData*>();
    members::add(
        "disconnect", +[](CommonBase::Connection& connection) { connection.disconnect(); });
    members::add(
        "end", +[](UiListener& listener) { listener.end(); });
}

void needFunction(const std::shared_ptr<ScriptFunction>& function)
{
    if (!function)
        throw BadValue("a function is needed, not nil");
}

void endWithScripts(std::function<bool()> isOver, std::function<void()> end)
{
    if (listening.size() == listening.capacity())
        std::erase_if(listening, [](auto& old) { return old.isOver(); });
    listening.push_back({std::move(isOver), std::move(end)});
}

void endScriptListeners()
{
    for (auto& one : std::exchange(listening, {}))
        Log::Guard(one.end);
}

} // namespace qel
