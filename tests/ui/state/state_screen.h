#pragma once
#include "engine/content/template.h"
#include "engine/types.h"
#include "game/test_content.h"
#include "ui/types.h"

#include <gtest/gtest.h>

/// An engine with a frame timer that shows templates written in the test.
struct StateScreen : TestContent {
    StateScreen()
    {
        registerEngineTypes();
        registerUiTypes();
    }

    SceneObject& show(const std::string& text)
    {
        std::vector<ContentProblem> problems;
        auto root = readTemplate(text, "screen", problems);
        for (auto& problem : problems)
            ADD_FAILURE() << problem.line << ": " << problem.text;
        return Template(std::move(root)).instantiate();
    }
};
