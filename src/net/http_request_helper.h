/*
 * Offers typed requests over HTTP whose answer ends in a callback with a state and a value.
 * Request wraps the typed callback in one that takes text, Send does the untyped work, and Finish
 * turns the text into a T on the way back. Unless the state is Normal, the value is a default T,
 * so T needs a default constructor.
 */
#pragma once
#include "engine/files/json.h"
#include "engine/platform/http.h"
#include "engine/reflection/hotfix.h"

enum class HTTPMethods { Get, Post };

/// Asks web services and reads their answers as JSON, or as plain text.
class HttpRequestHelper {
public:
    enum class ResponesState : int32_t { Normal, ParamError, RequestError, DecodeError };

    template <class T>
    using OnEnd = std::function<void(ResponesState, const T&)>;

    /// `args` are names and values in turn. If `onend` throws, it runs again with DecodeError.
    template <class T>
    static void Request(const std::string& url, HTTPMethods method, OnEnd<T> onend,
                        const AnyList& args = {})
    {
        Send(url, method, args, [onend = std::move(onend)](ResponesState state, std::string body) {
            Finish<T>(onend, state, std::move(body));
        });
    }
    static void Request_PostJson(const std::string& url, const Any& requestBody,
                                 std::function<void(ResponesState)> onend);

private:
    using OnText = std::function<void(ResponesState, std::string body)>;

    template <class T>
    static void Finish(const OnEnd<T>& onend, ResponesState state, std::string body)
    {
        // Outside the try block, so what onend throws on this path goes on to the caller.
        if (state != ResponesState::Normal)
            return onend(state, T());
        try {
            // A string is handed over as received, without being parsed as JSON.
            if constexpr (std::same_as<T, std::string>)
                onend(state, body);
            else
                onend(state, fromJson<T>(body));
        } catch (const std::exception&) {
            onend(ResponesState::DecodeError, T());
        }
    }
    static void Send(const std::string& url, HTTPMethods method, const AnyList& args,
                     OnText onText);
};
