#include "engine/content/asset_archive.h"
#include "engine/content/template.h"
#include "test_engine.h"
#include "test_files.h"

#include "all_types.h"

#include <gtest/gtest.h>

/// Plain elements keep a screen working, but nobody should have to look at them.
TEST(Templates, LeaveNoElementOpen)
{
    TestEngine engine;
    registerAllTypes();
    auto content = AssetArchive::openFolder(testFile("../content").string());
    for (auto& entry : content->entries()) {
        if (!entry.path.ends_with(".object"))
            continue;
        content->loadNow<Template>(entry.path)->root->each([&](SceneObject& object) {
            if (object.name() == "Plain")
                ADD_FAILURE() << entry.path << ": " << object.parent()->name() << " lacks "
                              << object.child(0)->child(0)->name();
        });
    }
}
