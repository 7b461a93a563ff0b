#pragma once
#include "temp_folder.h"

#include <gtest/gtest.h>

/// Runs the rest of a test in a process of its own, since it leaves much behind that is not as it
/// was. What fails there is a failure here. TOGETHER=1 stays in this one, for the debugger.
inline void inOwnProcess(const std::function<void()>& run)
{
    if (std::getenv("TOGETHER"))
        return run();
    auto runAndEnd = [&] {
        run();
        std::_Exit(testing::Test::HasFailure());
    };
    const std::string before = std::filesystem::temp_directory_path();
    TempFolder folder; // for what it leaves behind
    setenv("TMPDIR", folder.path.c_str(), true);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(runAndEnd(), testing::ExitedWithCode(0), "");
    setenv("TMPDIR", before.c_str(), true);
}
