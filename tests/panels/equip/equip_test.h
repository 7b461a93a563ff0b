/*
 * Lookups by base id in the client's equipment and item modules, and a way to open the tips on
 * what they find, shared by the equipment tests. They read the modules anew at each call, so a
 * test sees the effect of its last tap.
 */
#pragma once
#include "client/screen_test.h"

#include "modules/equip/equip_module.h"
#include "modules/icon/item_data.h"
#include "modules/item/item_module.h"

/// A player with the stand-in's equipment and bag.
struct EquipTest : ScreenTest {
    /// Worn or in the bag.
    static TQ::EquipPtr piece(int32_t baseId)
    {
        // The first match wins, so a second piece with the same base id is never returned.
        for (auto& equip : TQ::EquipModule::instance->GetAll(false))
            if (equip->code == baseId)
                return equip;
        return nullptr;
    }
    static Shared<TQ::ItemData> item(int32_t baseId)
    {
        for (auto& stack : TQ::ItemModule::instance->GetAll(TQ::UI::PackType::All))
            if (stack->code == baseId)
                return stack;
        return nullptr;
    }
    static int32_t owned(int32_t baseId) { return TQ::ItemModule::instance->GetItemAmount(baseId); }

    void openTips(TQ::IconDataPtr data)
    {
        open("ItemTipsPanel", TQ::UI::ItemTipsData{std::move(data), true, true});
    }
    template <class T>
    static bool seen(const Ref<T>& element)
    {
        if constexpr (std::derived_from<T, Component>)
            return element->object().activeInHierarchy();
        else
            return element->activeInHierarchy();
    }
};
