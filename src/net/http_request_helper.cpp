/*
 * Turns a URL and a list of arguments, or a value to be written as JSON, into an HTTP request and
 * sends it. A malformed URL or argument list is answered with ParamError within the call itself,
 * before a request exists. Otherwise requestFor ties the request's two callbacks to one shared
 * buffer, and the senders add fields or a body before send.
 */
#include "net/http_request_helper.h"

#include "net/limits.h"

namespace {

using State = HttpRequestHelper::ResponesState;

/// Takes the answer piece by piece, as far as it may go.
Shared<HttpRequest> requestFor(const std::string& url,
                               std::function<void(State, std::string)> onText)
{
    // Shared by both callbacks below, since the text has to outlive this function.
    auto body = std::make_shared<std::string>();
    auto request = std::make_shared<HttpRequest>(url, [body, onText](HttpRequest& request) {
        bool isGood = request.state() == HttpRequest::State::Finished && request.isSuccess();
        onText(isGood ? State::Normal : State::RequestError, isGood ? *body : std::string());
    });
    request->receiver.data = [body](ByteView data) {
        *body += textOf(data);
        // The piece is added before the check: exactly 16 << 20 = 16777216 bytes still pass, one
        // more gives false.
        return body->size() <= limits::reply;
    };
    return request;
}

std::string withArguments(const std::string& url, const AnyList& args)
{
    std::string full = url;
    // Needs an even count, which Send checks first; {a, 1, b, 2} becomes ?a=1&b=2.
    for (size_t i = 0; i < args.size(); i += 2)
        full +=
            (i ? "&" : "?") + http::escape(args[i].text()) + "=" + http::escape(args[i + 1].text());
    return full;
}

} // namespace

void HttpRequestHelper::Send(const std::string& url, HTTPMethods method, const AnyList& args,
                             OnText onText)
{
    HOTFIX_STATIC(Send, url, method, args, onText);
    bool isGet = method == HTTPMethods::Get;
    // An odd list is not joined, as args[i + 1] would run past its end; the next check turns it
    // down.
    std::string full = isGet && args.size() % 2 == 0 ? withArguments(url, args) : url;
    if (args.size() % 2 || !http::isUrl(full))
        return onText(ResponesState::ParamError, {});
    auto request = requestFor(full, std::move(onText));
    request->post = !isGet;
    for (size_t i = 0; !isGet && i < args.size(); i += 2)
        request->addField(args[i].text(), args[i + 1].text());
    request->send();
}

void HttpRequestHelper::Request_PostJson(const std::string& url, const Any& requestBody,
                                         std::function<void(ResponesState)> onend)
{
    HOTFIX_STATIC(Request_PostJson, url, requestBody, onend);
    if (!http::isUrl(url))
        return onend(ResponesState::ParamError);
    auto request =
        requestFor(url, [onend](ResponesState state, const std::string&) { onend(state); });
    request->setBody(writeJson(requestBody.type(), requestBody.data()));
    request->send();
}
