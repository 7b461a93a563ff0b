#pragma once
#include "engine/engine.h"

#include <filesystem>
#include <functional>

/// A headless engine in an empty folder of its own, every need back at its default.
class TestEngine {
public:
    TestEngine();
    ~TestEngine();

    void frames(int count, double seconds = 1.0 / 30);
    /// Runs frames until the condition holds. False after `limit` seconds of real time.
    bool until(const std::function<bool()>& condition, double limit = 60, double frame = 1.0 / 30);

    const std::filesystem::path folder;
};
