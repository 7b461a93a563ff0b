#include "ui/widgets/tq_tree_view.h"

#include "engine/content/clone.h"
#include "engine/reflection/hotfix.h"

namespace TQ::UI {

const Type* TQTreeViewItemBase::plainElementsFrom() const
{
    return &typeOf<TQTreeViewItemBase>();
}

static void show(const Ref<SceneObject>& part, bool shown)
{
    if (part)
        part->setActive(shown);
}

// Items

void TQTreeViewItemBase::onStart()
{
    HOTFIX(onStart);
    for (auto& button : {leafBtn, branchBtn})
        if (button)
            button->onClick.add([self = Ref(this)] { self->OnClick(); });
}

void TQTreeViewItemBase::SetData(int32_t index, const Shared<NodeData>& data, bool hasChild)
{
    HOTFIX(SetData, index, data, hasChild);
    ItemIndex = index;
    IsLeaf = !hasChild;
    if (leafBtn)
        leafBtn->object().setActive(IsLeaf);
    if (branchBtn)
        branchBtn->object().setActive(!IsLeaf);
}

void TQTreeViewItemBase::SetSelect(bool selected)
{
    HOTFIX(SetSelect, selected);
    show(leafSelectImg, selected && IsLeaf);
    show(branchSelectImg, selected && !IsLeaf);
    if (parent)
        parent->SetSelect(selected);
}

void TQTreeViewItemBase::OnClick()
{
    HOTFIX(OnClick);
    if (!IsLeaf)
        ShowExpand();
    else if (OnItemSelect)
        OnItemSelect(ItemIndex, *this);
}

void TQTreeViewItemBase::ShowExpand()
{
    HOTFIX(ShowExpand);
    IsExpand = keepExpand || !IsExpand;
    ShowChilds();
    show(obj_arrow_up, IsExpand);
    show(obj_arrow_down, !IsExpand);
}

void TQTreeViewItemBase::ShowChilds()
{
    HOTFIX(ShowChilds);
    for (auto& child : childs)
        if (child)
            child->object().setActive(IsExpand);
}

Ptr<TQTreeViewItemBase> TQTreeViewItemBase::GetChild(int32_t index) const
{
    HOTFIX(GetChild, index);
    return index >= 0 && size_t(index) < childs.size() ? childs[index].get() : nullptr;
}

// The tree

void TQTreeView::Init()
{
    HOTFIX(Init);
    for (auto& item : std::exchange(Items, {}))
        if (item)
            item->object().destroy();
    for (auto& [node, nodes] : Datas) {
        auto& entry = CreateNode(node, nodes.has_value());
        entry.object().setActive(true);
        if (!nodes)
            continue;
        for (auto& data : *nodes) {
            auto& child = CreateNode(data, false);
            child.object().setActive(entry.IsExpand);
            child.parent = &entry;
            entry.childs.push_back(&child);
        }
    }
}

TQTreeViewItemBase& TQTreeView::CreateNode(const Shared<NodeData>& node, bool hasChild)
{
    HOTFIX(CreateNode, node, hasChild);
    SceneObject& pattern = defaultItem->object();
    auto& item = *clone(pattern, pattern.parent()).get<TQTreeViewItemBase>();
    item.keepExpand = keepExpand;
    item.SetData(int32_t(Items.size()), node, hasChild);
    item.OnItemSelect = OnItemSelect;
    Items.push_back(&item);
    return item;
}

void TQTreeView::SetSelect(Ptr<TQTreeViewItemBase> item)
{
    HOTFIX(SetSelect, item);
    if (LastSelectItem)
        LastSelectItem->SetSelect(false);
    LastSelectItem = item;
    if (item)
        item->SetSelect(true);
}

} // namespace TQ::UI
