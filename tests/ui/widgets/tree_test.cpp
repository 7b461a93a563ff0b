/*
 * Clicks through a tree of branches and leaves and checks what is visible and what is marked. The
 * Tree fixture builds a pattern item, four top entries and a handler, then calls Init, which fills
 * view.Items with all items in order, children right behind their branch. Hidden children keep
 * their index, so click() can address an item by a fixed number. After a click two frames pass
 * before shown() turns the state into letters.
 */
#include "test_engine.h"
#include "ui/widgets/tq_tree_view.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

struct Tree {
    Tree()
    {
        SceneObject& list = SceneObject::create("list");
        auto& item = SceneObject::create("item", &list).add<TQTreeViewItemBase>();
        item.object().setActive(false);
        auto part = [&](auto name) { return &SceneObject::create(name, &item.object()); };
        item.leafBtn = &part("leaf")->template add<Button>();
        item.branchBtn = &part("branch")->template add<Button>();
        item.leafSelectImg = part("leafMark");
        item.branchSelectImg = part("branchMark");
        item.obj_arrow_down = part("down");
        // The parts must be assigned before Init, since the items are made from this pattern.
        view.defaultItem = &item;
        // The handler does the marking itself through SetSelect, and the index is kept to show
        // which clicks reached it.
        view.OnItemSelect = [this](int32_t index, TQTreeViewItemBase& item) {
            clicked.push_back(index);
            view.SetSelect(&item);
        };
        auto node = std::make_shared<NodeData>();
        view.Datas = {{node, {{node, node}}}, {node, {}}, {node, {{node}}}, {node, {}}};
        // No list makes a leaf, while an empty list makes a branch with nothing under it. The
        // closed tree therefore reads blbb, and Items holds 4 + 2 + 1 = 7 entries.
        view.Datas[1].nodes.reset();
        view.Datas[3].nodes.emplace();
        view.Init();
        engine.frames(2);
    }
    void click(int32_t index)
    {
        auto& item = *view.Items[index];
        (item.IsLeaf ? item.leafBtn : item.branchBtn)->click();
        engine.frames(2);
    }
    /// "b" and "l": branch and leaf, capital if marked; what is hidden is left out.
    std::string shown()
    {
        std::string all;
        for (auto& item : view.Items) {
            // The mark is read from its own switch, as visibility is checked separately.
            bool marked =
                (item->IsLeaf ? item->leafSelectImg : item->branchSelectImg)->activeSelf();
            if (item->object().activeInHierarchy())
                all += item->IsLeaf ? marked ? 'L' : 'l' : marked ? 'B' : 'b';
        }
        return all;
    }

    TestEngine engine;
    TQTreeView& view = SceneObject::create("tree").add<TQTreeView>();
    std::vector<int32_t> clicked;
};

} // namespace

TEST(TreeView, OpensBranchesAndMarksOneLeaf)
{
    Tree tree;
    // Clears the marks left from the pattern, so that capitals below come only from clicks.
    for (auto& item : tree.view.Items)
        item->SetSelect(false);
    EXPECT_EQ(tree.shown(), "blbb");
    tree.click(0);
    tree.click(4);
    EXPECT_EQ(tree.shown(), "blllbl" + std::string("b"));
    EXPECT_TRUE(tree.clicked.empty()) << "branches are no choice";
    tree.click(2);
    // Marking a leaf marks the branch above it too. Choosing item 5 then moves both marks to the
    // other branch.
    EXPECT_EQ(tree.shown(), "BlLlblb");
    tree.click(5);
    EXPECT_EQ(tree.shown(), "blllBLb");
    EXPECT_EQ(tree.clicked, (std::vector{2, 5}));
    tree.click(0);
    // Closing branch 0 hides items 1 and 2, while the marks in the other branch stay. The down
    // arrow belongs to a closed branch.
    EXPECT_EQ(tree.shown(), "blBLb");
    EXPECT_TRUE(tree.view.Items[0]->obj_arrow_down->activeSelf());
    EXPECT_EQ(tree.view.Items[0]->GetChild(1), tree.view.Items[2].get());
    EXPECT_EQ(tree.view.Items[0]->GetChild(2), nullptr);

    tree.view.keepExpand = true;
    tree.view.Init();
    // A second Init replaces the items instead of adding seven more.
    EXPECT_EQ(tree.view.Items.size(), 7u);
    tree.engine.frames(2);
    tree.click(0);
    tree.click(0);
    // With keepExpand the second click does not close the branch again.
    EXPECT_TRUE(tree.view.Items[1]->object().activeSelf());
}
