/*
 * Hands the type descriptions of the shop's cells, sections and panels to the registry in one
 * call.
 */
#include "panels/types.h"

#include "panels/shop/currency_bar.h"
#include "panels/shop/shop_panel.h"
#include "panels/shop/store_panel.h"

using namespace TQ::UI;

// A new reflected shop type has to be added to this list to be registered here. ShopPage is not in
// it: its RefreshGift is pure virtual, so it can't be created by itself.
void registerShopPanelTypes()
{
    registerTypes({
        &typeOf<CurrencyCell>(),
        &typeOf<Gift>(),
        &typeOf<GiftCell>(),
        &typeOf<GoldBuyTips>(),
        &typeOf<GoldGroup>(),
        &typeOf<JodeGroup>(),
        &typeOf<Gold>(),
        &typeOf<Jode>(),
        &typeOf<ShopPanel>(),
        &typeOf<ShortcutBuyTips>(),
        &typeOf<ShortcutTopUpTips>(),
        &typeOf<StoreBuyTips>(),
        &typeOf<StoreComponent>(),
        &typeOf<StorePanel>(),
        &typeOf<TempGift>(),
        &typeOf<TempGiftData>(),
        &typeOf<TempShopPanel>(),
        &typeOf<Treasure>(),
        &typeOf<TreasureBoxItem>(),
        &typeOf<TreasureRewardPanel>(),
        &typeOf<UICurrencyPanel>(),
        &typeOf<VitalityBuyTips>(),
    });
}
