#pragma once
#include "engine/ui/control.h"

namespace TQ::UI {

/// What an entry of a tree shows; each screen derives its own.
struct NodeData {
    virtual ~NodeData() = default;
    REFLECT(NodeData)
};

/// An entry of a script: TQ.UI.HotNodeData("Weapons").
struct HotNodeData : NodeData {
    explicit HotNodeData(Any value) : value(std::move(value)) {}
    Any value;
    REFLECT_DERIVED(HotNodeData, NodeData, value)
};

/// An entry of the first level. With a list of children, even an empty one, it is a branch.
struct TreeNode {
    Shared<NodeData> node;
    std::optional<std::vector<Shared<NodeData>>> nodes;
    REFLECT(TreeNode, node, nodes)
};

/// Shows one entry of a tree. A click opens and closes a branch, and reports a leaf.
class TQTreeViewItemBase : public Component {
public:
    using ItemSelect = std::function<void(int32_t index, TQTreeViewItemBase& item)>;

    virtual void SetData(int32_t index, const Shared<NodeData>& data, bool hasChild);
    /// Marks its branch, too.
    virtual void SetSelect(bool selected);
    virtual void ShowExpand();
    void ShowChilds();
    void OnClick();
    Ptr<TQTreeViewItemBase> GetChild(int32_t index) const; // null: there is none

    void onStart() override;
    const Type* plainElementsFrom() const override;

    Ref<TQTreeViewItemBase> parent;
    std::vector<Ref<TQTreeViewItemBase>> childs;
    int32_t ItemIndex = 0; // in the tree, counted depth first
    bool IsLeaf = false, IsExpand = false;
    bool keepExpand = false; // an open branch stays open
    ItemSelect OnItemSelect;

    Ref<Button> leafBtn, branchBtn;
    Ref<SceneObject> leafSelectImg, branchSelectImg;
    Ref<SceneObject> obj_arrow_up, obj_arrow_down; // of an open and of a closed branch

    REFLECT_DERIVED(TQTreeViewItemBase, Component, parent, childs, ItemIndex, IsLeaf, IsExpand,
                    keepExpand, leafBtn, branchBtn, leafSelectImg, branchSelectImg, obj_arrow_up,
                    obj_arrow_down)
};

/// A tree of two levels, whose branches open and close.
///
///     tree.Datas = nodes;
///     tree.OnItemSelect = [&](int32_t, auto& item) { tree.SetSelect(&item); };
///     tree.Init();
class TQTreeView : public Component {
public:
    /// Makes all items anew.
    void Init();
    TQTreeViewItemBase& CreateNode(const Shared<NodeData>& node, bool hasChild);
    void SetSelect(Ptr<TQTreeViewItemBase> item);

    bool keepExpand = false;
    Ref<TQTreeViewItemBase> defaultItem; // which all are copied from
    std::vector<TreeNode> Datas;
    std::vector<Ref<TQTreeViewItemBase>> Items;
    Ref<TQTreeViewItemBase> LastSelectItem;
    TQTreeViewItemBase::ItemSelect OnItemSelect;

    REFLECT_DERIVED(TQTreeView, Component, keepExpand, defaultItem, Datas, Items, LastSelectItem,
                    OnItemSelect)
};

} // namespace TQ::UI
