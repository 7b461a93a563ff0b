/*
 * Registers the reflected types of the whole panel layer. It first runs the function of each
 * folder, which lists that folder's components, and then adds the plain data structs that are
 * handed to screens and rows. Those structs are gathered here, apart from the components that show
 * them.
 */
#include "panels/types.h"

#include "engine/script/members.h"
#include "panels/battle/result_panels.h"
#include "panels/card/card_store.h"
#include "panels/card/card_suits.h"
#include "panels/equip/equip_operate_panel.h"
#include "panels/equip/gem_inlay.h"
#include "panels/equip/gem_synthesis_panel.h"
#include "panels/equip/reslove_panels.h"
#include "panels/login/login_panel.h"
#include "panels/player/armor_pages.h"
#include "panels/player/player_panel.h"
#include "panels/social/chat_ui_data.h"
#include "panels/social/email_panel.h"
#include "panels/social/friend_rows.h"
#include "panels/social/more_area.h"
#include "panels/widgets/attributes.h"

// A new folder of panels needs its function declared in types.h and called here, or its types stay
// unregistered.
void registerPanelTypes()
{
    registerWidgetTypes();
    // Covers components only; their data, for example FriendMainItem, follows in the list at the
    // end.
    registerSocialPanelTypes();
    registerBattlePanelTypes();
    registerSkillPanelTypes();
    registerEquipPanelTypes();
    registerPlayerPanelTypes();
    registerSectPanelTypes();
    registerPartnerPanelTypes();
    registerCardPanelTypes();
    registerPetPanelTypes();
    registerLoginPanelTypes();
    registerModePanelTypes();
    registerActivityPanelTypes();
    registerWelfarePanelTypes();
    registerMainPanelTypes();
    registerShopPanelTypes();
    // Runs unconditionally, like the calls before it. The list below holds structs of TQ::UI; row
    // data from elsewhere, such as SignDayData in TQ, is not part of it.
    registerDebugPanelTypes();
    // clang-format off
    registerTypes({ // what screens and rows are shown with
        &typeOf<TQ::UI::AdventureSuccessData>(),
        &typeOf<TQ::UI::ArmorUpStarData>(),
        &typeOf<TQ::UI::AttributeData>(),
        &typeOf<TQ::UI::CardBuyConfirm>(),
        &typeOf<TQ::UI::ChatEmojiItem>(),
        &typeOf<TQ::UI::ChatEquipItem>(),
        &typeOf<TQ::UI::ChatUIData>(),
        &typeOf<TQ::UI::EmailReward>(),
        &typeOf<TQ::UI::EquipItem>(),
        &typeOf<TQ::UI::FriendMainItem>(),
        &typeOf<TQ::UI::FriendSkillItem>(),
        &typeOf<TQ::UI::GemItem>(),
        &typeOf<TQ::UI::GemSelectData>(),
        &typeOf<TQ::UI::GemSelectItem>(),
        &typeOf<TQ::UI::LoginData>(),
        &typeOf<TQ::UI::MosaicItem>(),
        &typeOf<TQ::UI::PlayerAttributeItem>(),
        &typeOf<TQ::UI::PlayerData>(),
        &typeOf<TQ::UI::ResloveItem>(),
        &typeOf<TQ::UI::SectCardSuitItem>(),
    });
    // clang-format on
}
