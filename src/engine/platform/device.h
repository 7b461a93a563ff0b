#pragma once
#include "engine/math.h"
#include "engine/reflection/any.h"

#include <optional>

/// What is known about the device. Whatever "device.json" in the persistent folder names is
/// answered from there, so that a desktop can imitate a phone. Main thread only.
namespace device {

enum class Platform { Desktop, Android, IOS };
enum class Network { None, Carrier, Local };
enum class Orientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };

enum Language : int32_t {
    Chinese = 6,
    English = 10,
    Japanese = 22,
    Korean = 23,
    ChineseSimplified = 40,
    ChineseTraditional = 41,
    UnknownLanguage = 42
};

/// The members are named after the functions that they answer.
struct Settings {
    std::optional<Platform> platform;
    std::optional<int32_t> language;
    std::optional<Network> network;
    std::optional<Vector2> displaySize;
    std::optional<Rect> safeArea;
    std::vector<Rect> cutouts;
    std::optional<Orientation> orientation;
    std::optional<int32_t> processorFrequency, memorySize;
    std::optional<std::string> model, name, operatingSystem, uniqueId, hardwareAddress;
    std::optional<std::vector<std::string>> hostAddresses;
    OrderedMap<std::string, Any> statics; // "android.os.Build.MODEL", for the platform bridge
    REFLECT(Settings, platform, language, network, displaySize, safeArea, cutouts, orientation,
            processorFrequency, memorySize, model, name, operatingSystem, uniqueId, hardwareAddress,
            hostAddresses, statics)
};
Settings& settings();

Platform platform();
int32_t language(); // one of Language
Network network();

Vector2 displaySize(); // of the whole display, in pixels
Rect safeArea();       // the part of the screen that no cutout covers
const std::vector<Rect>& cutouts();
Orientation orientation();

int32_t processorFrequency(); // MHz
int32_t memorySize();         // MB
std::string model();
std::string name();
std::string operatingSystem();
std::string uniqueId();                   // of this installation; nobody else can work it out
std::string hardwareAddress();            // of the first network interface, "5E5CF862173A"
std::vector<std::string> hostAddresses(); // IPv4, without the loopback

} // namespace device
