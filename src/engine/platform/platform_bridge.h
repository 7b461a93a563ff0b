#pragma once
#include "engine/reflection/any.h"

/// The road into the phone's platform: its publisher's functions, the facts that it keeps in static
/// members, its browser. This one is the desktop's, which has none of them: it logs the calls and
/// reads the facts from the settings of the device. Main thread only.
class PlatformBridge {
public:
    virtual ~PlatformBridge() = default;

    virtual void call(std::string_view method, std::span<const Any> arguments = {});
    /// None if the platform has no such class or member.
    virtual Any staticValue(std::string_view className, std::string_view member);
    /// Of the web or a phone's store; other addresses may start programs.
    void openUrl(const std::string& url);

    static PlatformBridge& current();
    /// Until the engine shuts down; then it is the desktop's again.
    static void use(std::unique_ptr<PlatformBridge> bridge);

    /// Brings a message of the platform, from any thread, to the components of that scene object
    /// that have the method. It arrives with the next frame.
    static void receive(std::string object, std::string method, std::string text);

protected:
    virtual void openPage(const std::string& url);
};
