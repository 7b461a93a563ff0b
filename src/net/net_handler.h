#pragma once
#include "engine/reflection/any.h"
#include "foundation/log/log.h"

namespace TQ {

/// Who waits for a message: the type of its body and the callback.
class NetHandler {
public:
    NetHandler() = default;
    /// The callback takes the body as a T. Numbers, flags, dates and records can't be none.
    template <class T>
    static NetHandler Typed(std::function<void(const T&)> callback)
    {
        return Untyped(typeOf<T>(), [callback = std::move(callback)](const Any& body) {
            if (!callback) // nobody cares for the reply
                return;
            if constexpr (std::same_as<T, Any>)
                callback(body);
            else if (auto value = body.get<T>())
                callback(*value);
            else
                callback(body.to<T>());
        });
    }
    static NetHandler Untyped(const Type& type, std::function<void(const Any&)> callback)
    {
        NetHandler handler;
        handler.type = &type;
        handler.callback_ = std::move(callback);
        return handler;
    }

    /// What the callback throws, a body of the wrong type included, is logged; the answer is false.
    bool Invoke(const Any& body) const
    {
        try {
            if (callback_)
                callback_(body);
            return true;
        } catch (const Gone&) {
            Log::Caught();
        } catch (...) {
            Log::Caught();
            if (!name.empty())
                Log::Error("methodName {0} error!", name);
        }
        return false;
    }

    const Type* type = nullptr; // that of void: the body is not read
    std::string name;           // "SignModule.onRec_sign", for the log

private:
    std::function<void(const Any&)> callback_;
};

} // namespace TQ
