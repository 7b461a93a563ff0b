#pragma once
#include "engine/platform/platform_bridge.h"

/// A phone's platform for tests: it notes every call and answers from a table.
class RecordingBridge : public PlatformBridge {
public:
    /// The engine uses it from now on.
    static RecordingBridge& install()
    {
        auto bridge = std::make_unique<RecordingBridge>();
        auto& installed = *bridge;
        use(std::move(bridge));
        return installed;
    }

    void call(std::string_view method, std::span<const Any> arguments) override
    {
        calls.emplace_back(method);
        for (auto& argument : arguments)
            calls.back() += " " + argument.text();
        this->arguments.assign(arguments.begin(), arguments.end());
    }
    Any staticValue(std::string_view className, std::string_view member) override
    {
        return statics[std::string(className) + "." + std::string(member)];
    }
    void openPage(const std::string& url) override { opened.push_back(url); }

    std::vector<std::string> calls; // "pay 17 gold"
    std::vector<Any> arguments;     // of the last call, with their types
    std::vector<std::string> opened;
    std::map<std::string, Any> statics; // "android.os.Build.MODEL"
};
