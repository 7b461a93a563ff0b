/*
 * Hands the type descriptors of the equipment panels, their pages and their item components to the
 * type registry in one call.
 */
#include "panels/types.h"

#include "panels/equip/batch_use_panels.h"
#include "panels/equip/equip_operate_panel.h"
#include "panels/equip/gem_synthesis_panel.h"
#include "panels/equip/item_tips.h"
#include "panels/equip/reslove_panels.h"
#include "panels/equip/suit_attribute_panel.h"

using namespace TQ::UI;

void registerEquipPanelTypes()
{
    // The entries are in alphabetical order, and each needs its header among the includes above.
    // From reslove_panels.h the classes with REFLECT_DERIVED are listed, while ResloveItem, which
    // has plain REFLECT, is not.
    registerTypes({
        &typeOf<BatchReslovePanel>(),
        &typeOf<EquipItemComponent>(),
        &typeOf<EquipOperatePanel>(),
        &typeOf<GemAttributeItem>(),
        &typeOf<GemItemComponent>(),
        &typeOf<GemSelectComponent>(),
        &typeOf<GemSelectPanel>(),
        &typeOf<GemSynthesisPanel>(),
        &typeOf<ItemBatchUsePanel>(),
        &typeOf<ItemBoxBatchUsePanel>(),
        &typeOf<ItemComboboxComponent>(),
        &typeOf<ItemTips>(),
        &typeOf<ItemTipsOperateBtn>(),
        &typeOf<ItemTipsPanel>(),
        &typeOf<MosaicItemComponent>(),
        &typeOf<MosaicPage>(),
        &typeOf<RecastPage>(),
        &typeOf<ResloveItemComponent>(),
        &typeOf<SingleReslovePanel>(),
        &typeOf<SuitAttributeItem>(),
        &typeOf<SuitAttributePanel>(),
        &typeOf<UpgradePage>(),
    });
}
