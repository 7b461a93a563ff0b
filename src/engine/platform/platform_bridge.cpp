#include "engine/platform/platform_bridge.h"

#include "engine/console.h"
#include "engine/engine.h"
#include "engine/platform/device.h"
#include "engine/scene/scene.h"

#include <SDL.h>

namespace {

struct Message {
    std::string object, method, text;
};

std::mutex mutex;
std::vector<Message> waiting;
std::weak_ptr<PlatformBridge> bridgeInUse; // the engine's frame keeps it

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
    for (auto statics : {&chosen, &desktop})
        if (auto at = statics->find(name); at != statics->end())
            return at->second;
    return {};
}

/// Of the web; other addresses may start programs.
void PlatformBridge::openUrl(const std::string& url)
{
    bool isPage = url.starts_with("https://") || url.starts_with("http://");
    if (!isPage)
        console::error("url:{0} is no page", url);
    else if (SDL_OpenURL(url.c_str()) != 0)
        console::warning("{0} can't be opened: {1}", url, SDL_GetError());
}

PlatformBridge& PlatformBridge::current()
{
    if (bridgeInUse.expired())
        use(std::make_unique<PlatformBridge>());
    return *bridgeInUse.lock();
}

void PlatformBridge::use(std::unique_ptr<PlatformBridge> bridge)
{
    std::shared_ptr<PlatformBridge> kept = std::move(bridge);
    bridgeInUse = kept;
    Engine::current().leave("platform messages");
    Engine::current().join(Engine::Phase::Input, "platform messages", [kept] { deliver(); });
}

void PlatformBridge::receive(std::string object, std::string method, std::string text)
{
    std::lock_guard lock(mutex);
    waiting.push_back({std::move(object), std::move(method), std::move(text)});
}
