#pragma once
#include "foundation/log/log.h"
#include "net/messages/result.h"

/// How features ask the server:
///
///     void SignFacade::send_sign(int32_t day, OnReply<CostAndRewardVo> onReply)
///     {
///         HOTFIX(send_sign, day, onReply);
///         Send(SIGN, Params{{"day", day}}, std::move(onReply));
///     }
///
///     send_sign(day, onSuccess([self = Ref(this), day](const CostAndRewardVo& got) { ... }));

namespace TQ {

/// The arguments of a request.
using Params = OrderedMap<std::string, Any>;

template <class T>
using OnReply = std::function<void(const NetProto::Result<T>&)>;
/// For replies that are a result code and nothing else.
using OnCode = std::function<void(const int32_t& code)>;
using OnFlag = std::function<void(const bool& flag)>;
using Action = std::function<void()>;

/// Runs for a reply without a failure. An action that takes the content waits for one that has it.
template <class F>
struct OnSuccess {
    F action;

    void operator()(const int32_t& code) const
    {
        if (code == 0)
            action();
    }
    template <class T>
    void operator()(const NetProto::Result<T>& reply) const
    {
        if (reply.code != 0)
            return;
        if constexpr (std::invocable<const F&>)
            action();
        else if constexpr (!reflection::Described<T>)
            action(reply.content);
        else if (reply.content)
            action(*reply.content);
    }
};

template <class F>
OnSuccess<F> onSuccess(F action)
{
    return {std::move(action)};
}

/// Calls the method for each cost or reward of that type, whatever message brings it:
///
///     hear(*this, CostType::ITEM, &ItemModule::OnCost);
template <class Module, class Line>
void hear(Module& module, auto type, void (Module::*method)(const Line& line))
{
    module.Event.Subscribe(
        type, [self = Ref(&module), method](const Line& line) { ((*self).*method)(line); });
}

/// A record that came as the untyped part of a message; null if it is something else.
template <class T>
Shared<T> recordOf(const Any& value)
{
    Shared<T> record;
    value.into(typeOf<Shared<T>>(), &record);
    return record;
}

/// The records of such a list. Whatever else stands there is logged and left out.
template <class T>
std::vector<Shared<T>> recordsOf(const Any& value)
{
    AnyList items;
    if (value.type().list)
        adapt(typeOf<AnyList>(), &items, value);
    std::vector<Shared<T>> records;
    for (auto& item : items) {
        if (auto record = recordOf<T>(item))
            records.push_back(record);
        else
            Log::Warning("{0} is no {1}", item.isNone() ? "null" : item.type().name, typeName<T>());
    }
    return records;
}

inline void run(const Action& action)
{
    if (action)
        action();
}

} // namespace TQ
