#include "engine/content/asset_archive.h"
#include "engine/content/data_text.h"
#include "engine/content/references.h"
#include "engine/content/template.h"
#include "engine/files/files.h"
#include "engine/text/parse.h"
#include "test_engine.h"
#include "test_files.h"
#include "ui/widgets/grey_object.h"

#include "all_types.h"

#include <gtest/gtest.h>

#include <set>

namespace {

std::string contentFolder()
{
    return testFile("../content").string();
}

/// The fields that a template, or one that it includes, sets to null: "TQ.UI.Money.txt_Amount".
using Nulls = std::set<std::string>;

// Walks the tree and passes each member's key down as the name, so that a null under the key of a
// component is noted as type and field. Included files are read from the disk and searched the
// same way, along with what they include in turn.
void collectNulls(const DataNode& node, const std::string& name, Nulls& nulls)
{
    for (auto& item : node.items)
        collectNulls(item, name, nulls);
    for (auto& [member, value] : node.members) {
        if (value.kind == DataNode::Null)
            nulls.insert(name + "." + member);
        if (member == "include") {
            // Paths in the data begin with Assets, which stands for the content folder here.
            auto file = replaced(value.text, "Assets", contentFolder());
            collectNulls(parseDataText(files::readText(file).value()), "", nulls);
        }
        collectNulls(value, member, nulls);
    }
}

/// Panels and rows get plain elements for what they lack, all others go without.
void checkReferences(SceneObject& object, const std::string& path, const Nulls& nulls)
{
    // These are found at the start, or done without:
    static const std::set<std::string_view> optional{
        "uButton", "openOrCloseAnimator", "mainCamera", "scrollView", "rowTemplate", "parent"};
    for (auto component : object.components()) {
        auto& type = component->type();
        // Leaves out foreign components and those that get plain elements. What the latter lack is
        // found by the test itself, through the objects named Plain.
        if (!type.name.starts_with("TQ.") || component->plainElementsFrom())
            continue;
        eachEmptyReference(*component, nullptr, [&](const EmptyReference& empty) {
            auto field = filled("{0}.{1}", type.name, empty.name);
            // Nulls are noted by type and not by object: one null in a template excuses that field
            // for all components of the type within it.
            if (!nulls.contains(field) && !optional.contains(empty.name))
                ADD_FAILURE() << path << ": " << object.name() << " has no " << field;
        });
    }
}

} // namespace

/// Plain elements keep a screen working, but nobody should have to look at them.
TEST(Templates, LeaveNoElementOpen)
{
    TestEngine engine;
    registerAllTypes();
    auto archive = AssetArchive::openFolder(contentFolder());
    for (auto& entry : archive->entries()) {
        if (!entry.path.ends_with(".object"))
            continue;
        // Starts empty for each template, so a null in one does not excuse the others.
        Nulls nulls;
        // A made-up node whose only member includes the template, so that collectNulls() reads the
        // file itself as it reads an include.
        DataNode whole{.members = {{"include", {.kind = DataNode::Text, .text = entry.path}}}};
        collectNulls(whole, "", nulls);
        archive->loadNow<Template>(entry.path)->root->each([&](SceneObject& object) {
            if (object.name() == "Plain")
                ADD_FAILURE() << entry.path << ": " << object.parent()->name() << " lacks "
                              << object.child(0)->child(0)->name();
            checkReferences(object, entry.path, nulls);
            // The search begins at the parent so that the object's own GreyObject is not the one
            // found. A root has no parent and passes.
            auto above = object.get<TQ::UI::GreyObject>() ? object.parent() : nullptr;
            EXPECT_FALSE(above && above->inParents<TQ::UI::GreyObject>())
                << entry.path << ": two would grey " << object.name();
        });
    }
}

/// The main screen would be drawn below them. Those of the modes are doors to a battle.
TEST(Templates, OfWholeScreensHideTheMainOne)
{
    TestEngine engine;
    registerAllTypes();
    auto archive = AssetArchive::openFolder(contentFolder());
    int screens = 0;
    for (auto& entry : archive->entries()) {
        bool isScreen = entry.path.starts_with("Assets/Panels/") && entry.path.ends_with(".object");
        if (!isScreen || entry.path.starts_with("Assets/Panels/Modes/") ||
            entry.path.ends_with("/MainPanel.object"))
            continue;
        auto panel = archive->loadNow<Template>(entry.path)->root->get<TQ::UI::UIPanelBase>();
        // Templates without a panel, and panels without the common header, are not whole screens.
        if (!panel || !panel->isShowPanelHead)
            continue;
        EXPECT_TRUE(panel->isHideMainPanel) << entry.path;
        ++screens;
    }
    // Guards against a loop that checks nothing, as would happen if the folder got another name.
    EXPECT_GT(screens, 20);
}
