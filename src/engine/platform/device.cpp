#include "engine/platform/device.h"

#include "engine/draw/screen.h"
#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/files/settings_file.h"

#include <SDL.h>
#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netpacket/packet.h>
#include <random>
#include <sys/utsname.h>
#include <unistd.h>

namespace device {
namespace {

SettingsFile<Settings> file("device.json");

/// The first line after the label, as in "/proc/cpuinfo".
std::string lineAfter(const std::string& path, std::string_view label)
{
    std::string text = files::readText(path).value_or("");
    size_t at = text.find(label);
    if (at == text.npos)
        return {};
    at = text.find_first_not_of(" \t:=\"", at + label.size());
    return at == text.npos ? "" : text.substr(at, text.find_first_of("\"\n", at) - at);
}

int32_t machineLanguage()
{
    std::string name;
    for (const char* variable : {"LANG", "LC_MESSAGES", "LC_ALL"}) // the last one set rules
        if (const char* set = std::getenv(variable); set && *set)
            name = set;
    struct {
        std::string_view prefix;
        Language language;
    } known[] = {{"zh_TW", ChineseTraditional},
                 {"zh_HK", ChineseTraditional},
                 {"zh", ChineseSimplified},
                 {"en", English},
                 {"ja", Japanese},
                 {"ko", Korean}};
    for (auto& [prefix, language] : known)
        if (name.starts_with(prefix))
            return language;
    return UnknownLanguage;
}

/// Calls back for each address of the network interfaces that are up, but for the loopback.
void eachAddress(const std::function<void(const sockaddr&)>& visit)
{
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0)
        return;
    for (ifaddrs* one = list; one; one = one->ifa_next)
        if (one->ifa_addr && (one->ifa_flags & IFF_UP) && !(one->ifa_flags & IFF_LOOPBACK))
            visit(*one->ifa_addr);
    freeifaddrs(list);
}

std::vector<std::string> machineAddresses()
{
    std::vector<std::string> addresses;
    eachAddress([&](const sockaddr& address) {
        if (address.sa_family == AF_INET)
            addresses.emplace_back(
                inet_ntoa(reinterpret_cast<const sockaddr_in&>(address).sin_addr));
    });
    return addresses;
}

std::string randomId()
{
    std::random_device random;
    Bytes bytes(16);
    for (auto& byte : bytes)
        byte = uint8_t(random());
    return md5(bytes); // as text
}

std::string machineHardwareAddress()
{
    std::string text;
    eachAddress([&](const sockaddr& address) {
        if (address.sa_family != AF_PACKET || !text.empty())
            return;
        auto& packet = reinterpret_cast<const sockaddr_ll&>(address);
        for (int i = 0; i < packet.sll_halen; ++i)
            text += filled("{0:X2}", packet.sll_addr[i]);
    });
    return text;
}

std::string hostName()
{
    char name[256] = "";
    gethostname(name, sizeof name - 1);
    return name;
}

std::string machineSystem()
{
    utsname system{};
    uname(&system);
    std::string pretty = lineAfter("/etc/os-release", "PRETTY_NAME=");
    return filled("{0} ({1} {2})", pretty.empty() ? "Linux" : pretty, system.sysname,
                  system.release);
}

Vector2 machineDisplay()
{
    SDL_DisplayMode mode;
    if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetCurrentDisplayMode(0, &mode) == 0)
        return {float(mode.w), float(mode.h)};
    return screen::size();
}

Orientation machineOrientation()
{
    switch (SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetDisplayOrientation(0) : SDL_ORIENTATION_UNKNOWN) {
    case SDL_ORIENTATION_LANDSCAPE:
        return Orientation::LandscapeLeft;
    case SDL_ORIENTATION_LANDSCAPE_FLIPPED:
        return Orientation::LandscapeRight;
    case SDL_ORIENTATION_PORTRAIT_FLIPPED:
        return Orientation::PortraitUpsideDown;
    default:
        return Orientation::Portrait;
    }
}

} // namespace

Settings& settings()
{
    return file.value();
}

Platform platform()
{
    return settings().platform.value_or(Platform::Desktop);
}

int32_t language()
{
    return settings().language ? *settings().language : machineLanguage();
}

Network network()
{
    if (settings().network)
        return *settings().network;
    return machineAddresses().empty() ? Network::None : Network::Local;
}

Vector2 displaySize()
{
    return settings().displaySize ? *settings().displaySize : machineDisplay();
}

Rect safeArea()
{
    return settings().safeArea.value_or(Rect{0, 0, screen::size().x, screen::size().y});
}

const std::vector<Rect>& cutouts()
{
    return settings().cutouts;
}

Orientation orientation()
{
    return settings().orientation ? *settings().orientation : machineOrientation();
}

int32_t processorFrequency()
{
    if (settings().processorFrequency)
        return *settings().processorFrequency;
    return int32_t(std::strtod(lineAfter("/proc/cpuinfo", "cpu MHz").c_str(), nullptr));
}

int32_t memorySize()
{
    return settings().memorySize ? *settings().memorySize : SDL_GetSystemRAM();
}

std::string model()
{
    if (settings().model)
        return *settings().model;
    std::string known = files::readText("/sys/devices/virtual/dmi/id/product_name").value_or("");
    return known.substr(0, known.find('\n'));
}

std::string name()
{
    return settings().name ? *settings().name : hostName();
}

std::string operatingSystem()
{
    return settings().operatingSystem ? *settings().operatingSystem : machineSystem();
}

std::string uniqueId()
{
    if (settings().uniqueId)
        return *settings().uniqueId;
    if (!preferences::has("unique_id"))
        preferences::set("unique_id", randomId());
    return preferences::get("unique_id");
}

std::string hardwareAddress()
{
    return settings().hardwareAddress ? *settings().hardwareAddress : machineHardwareAddress();
}

std::vector<std::string> hostAddresses()
{
    return settings().hostAddresses ? *settings().hostAddresses : machineAddresses();
}

} // namespace device
