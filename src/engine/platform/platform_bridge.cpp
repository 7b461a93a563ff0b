/*
 * Carries calls out to the platform and brings its messages in. A message may come from any
 * thread, so it waits in a list under a lock until a step in the engine's input phase hands it to
 * the scene object of that name. That step also owns the bridge in use through the pointer it
 * captured. When the step goes, the bridge goes with it, and the next current() installs a desktop
 * one.
 */
#include "engine/platform/platform_bridge.h"

#include "engine/console.h"
#include "engine/engine.h"
#include "engine/platform/device.h"
#include "engine/scene/scene.h"
#include "engine/text/parse.h"

#include <SDL.h>

namespace {

struct Message {
    std::string object, method, text;
};

std::mutex mutex;
std::vector<Message> waiting;
std::weak_ptr<PlatformBridge> bridgeInUse; // the engine's frame keeps it

// The list is swapped out under the lock and sent without it. A receiver may therefore call
// receive() itself without a deadlock, and what it adds waits for the next round.
void deliver()
{
    std::vector<Message> present;
    {
        std::lock_guard lock(mutex);
        present.swap(waiting);
    }
    for (auto& [object, method, text] : present) {
        if (SceneObject* receiver = Scene::current().find(object))
            receiver->send(method, text);
        else
            console::warning("nobody hears the platform's message {0}.{1}", object, method);
    }
}

} // namespace

void PlatformBridge::call(std::string_view method, std::span<const Any> arguments)
{
    std::string line(method);
    for (auto& argument : arguments)
        line += " " + argument.text();
    console::info("platform call: {0}", line);
}

Any PlatformBridge::staticValue(std::string_view className, std::string_view member)
{
    static const OrderedMap<std::string, Any> desktop = {
        {"android.os.Build$VERSION.SDK_INT", 30},
        {"android.os.Build.BRAND", "PC"},
        {"android.os.Build.MODEL", "PC"},
    };
    const auto& chosen = device::settings().statics;
    const std::string name = filled("{0}.{1}", className, member);
    // The device's settings are asked first, so they override the desktop's facts. A name in
    // neither gives an empty value.
    for (auto statics : {&chosen, &desktop})
        if (auto at = statics->find(name); at != statics->end())
            return at->second;
    return {};
}

static bool isPage(std::string_view url)
{
    constexpr std::string_view kinds[] = {"https://", "http://",      "market://",
                                          "itms://",  "itms-apps://", "itms-appss://"};
    // substr() stops at the end of the address, so one shorter than the kind simply compares
    // unequal.
    auto isItsKind = [url](auto kind) {
        return equalIgnoringCase(url.substr(0, kind.size()), kind);
    };
    // Desktops look at each line of an address by itself.
    auto isControl = [](uint8_t c) { return c < ' '; };
    return std::ranges::any_of(kinds, isItsKind) && std::ranges::none_of(url, isControl);
}

void PlatformBridge::openUrl(const std::string& url)
{
    if (std::string page(trimmed(url)); isPage(page))
        openPage(page);
    else
        console::error("url:{0} is no page", url);
}

void PlatformBridge::openPage(const std::string& url)
{
    if (SDL_OpenURL(url.c_str()) != 0)
        console::warning("{0} can't be opened: {1}", url, SDL_GetError());
}

PlatformBridge& PlatformBridge::current()
{
    // The first use, or one after the engine dropped its step, gets a desktop bridge.
    if (bridgeInUse.expired())
        use(std::make_unique<PlatformBridge>());
    return *bridgeInUse.lock();
}

void PlatformBridge::use(std::unique_ptr<PlatformBridge> bridge)
{
    std::shared_ptr<PlatformBridge> kept = std::move(bridge);
    bridgeInUse = kept;
    // The old step leaves before the new one joins, since both bear the same name. With it goes
    // its hold on the former bridge.
    Engine::current().leave("platform messages");
    // The step never looks at `kept`; capturing it is what keeps the bridge alive, as
    // `bridgeInUse` is only weak.
    Engine::current().join(Engine::Phase::Input, "platform messages", [kept] { deliver(); });
}

void PlatformBridge::receive(std::string object, std::string method, std::string text)
{
    std::lock_guard lock(mutex);
    waiting.push_back({std::move(object), std::move(method), std::move(text)});
}
