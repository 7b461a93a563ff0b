#pragma once
#include "app/markers/badge_manager.h"
#include "modules/icon/item_data.h"
#include "modules/reply.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// An entry of the bag that may be one of the three.
struct GemItem {
    Shared<ItemData> gem;
    bool selected = false;
    bool canBeSelect = true;
    int32_t index = 0; // of the slot that shows it while it is selected
    std::function<void(GemItem& row)> onClick;
    REFLECT(GemItem, gem, selected, canBeSelect, index, onClick)
};

/// The row of a GemItem.
class GemItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    Ref<SceneObject> selected, locked;
    Ref<Button> button;
    Ref<BadgeComponent> badge;
    REFLECT_DERIVED(GemItemComponent, ItemComponentBase, itemIcon, selected, locked, button, badge)
};

/// Makes one gem of the next level out of three of a kind.
class GemSynthesisPanel : public UIPanelBase {
public:
    std::vector<Ref<CommonIcon>> gemIcons;
    Ref<ItemTileView> gemList;
    Ref<Button> synthesisBtn;
    Ref<SceneObject> effect;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void KeepUp();
    void OnGemClick(size_t index);
    void ShowPicks();
    void Synthesize();

    std::vector<Shared<GemItem>> allGems;
    int32_t selectedGemId = 0, selectedCount = 0;

    REFLECT_DERIVED(GemSynthesisPanel, UIPanelBase, gemIcons, gemList, synthesisBtn, effect,
                    allGems, selectedGemId, selectedCount)
};

} // namespace TQ::UI
