#pragma once
#include "modules/equip/equip_data.h"
#include "modules/icon/item_data.h"
#include "modules/reply.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// A slot of a piece.
struct MosaicItem {
    int32_t gemId = 0; // 0: empty
    Action onAddClick, onRemoveClick;
    REFLECT(MosaicItem, gemId, onAddClick, onRemoveClick)
};

/// The row of a MosaicItem.
class MosaicItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Button> addBtn, removeBtn;
    Ref<CommonIcon> gemIcon;
    Ref<Text> nameTxt;
    Ref<AttributeItem> attributeItem;
    Ref<SceneObject> addTips;
    REFLECT_DERIVED(MosaicItemComponent, ItemComponentBase, addBtn, removeBtn, gemIcon, nameTxt,
                    attributeItem, addTips)
};

/// The slots of a piece, with their gems.
class MosaicPage : public Component {
public:
    void Init();
    void SetData(const EquipPtr& equip);

    Ref<ItemTileView> gemList;
    REFLECT_DERIVED(MosaicPage, Component, gemList, Init, SetData)
};

/// What GemSelectPanel is shown with.
struct GemSelectData {
    EquipPtr equip;
    int32_t index = 0; // of the slot
    REFLECT(GemSelectData, equip, index)
};

/// A gem that may go into the slot.
struct GemSelectItem {
    Shared<ItemData> item;
    Action onMosaicClick;
    REFLECT(GemSelectItem, item, onMosaicClick)
};

/// The row of a GemSelectItem.
class GemSelectComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    Ref<Text> nameTxt;
    Ref<AttributeItem> attributeItem;
    Ref<Button> mosaicBtn;
    REFLECT_DERIVED(GemSelectComponent, ItemComponentBase, itemIcon, nameTxt, attributeItem,
                    mosaicBtn)
};

/// The gems of the bag that fit into a piece.
class GemSelectPanel : public UIPanelBase {
public:
    Ref<ItemTileView> itemList;
    Ref<SceneObject> emptyTips;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void ShowGems();

    GemSelectData slot;

    REFLECT_DERIVED(GemSelectPanel, UIPanelBase, itemList, emptyTips)
};

} // namespace TQ::UI
