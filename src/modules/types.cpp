/*
 * Registers the types of this layer so that content and scripts can find them by name. For the
 * features it walks the list from features() and gives each its type and its module number. Types
 * outside that loop are named by hand, and a few members are added that scripts read as if the
 * classes had them.
 */
#include "modules/types.h"

#include "app/app.h"
#include "engine/script/members.h"
#include "modules/armor/armor_common.h"
#include "modules/armor/armor_module.h"
#include "modules/barrack/barrack_data.h"
#include "modules/dungeon/challenge_cache_data.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_data.h"
#include "modules/fashion/fashion_module.h"
#include "modules/features.h"
#include "modules/icon/icon_data.h"
#include "modules/partner/partner_module.h"
#include "modules/pet/pet_module.h"
#include "modules/player/attribute_common.h"
#include "modules/player/player_module.h"
#include "modules/system/google_achievement_module.h"
#include "modules/system/system_module.h"
#include "modules/wallet/wallet_info.h"
#include "modules/welfare/welfare_card_module.h"

/// A feature's number on the wire: `TQ.SignFacade.MODULE`.
static void addNumber(const TQ::ModuleFactory& feature)
{
    // The lambda captures nothing, so the number has to travel in the method itself, as the
    // pointer set below. The object argument is ignored, because the number belongs to the class.
    auto read = [](const Method& method, void*, void**) -> Any {
        return method.pointerAs<int16_t>();
    };
    // Attached to the base of the module's type, since the facade is the class that declares
    // MODULE.
    Method method{"MODULE", {}, read, true, true, feature.native->base()};
    method.setPointer(feature.id);
    members::addMethod(method);
}

void registerModuleTypes()
{
    // A feature in the list gets its type and its number here without an entry of its own further
    // down.
    for (auto& feature : features()) {
        registerTypes({feature.native});
        addNumber(feature);
    }
    registerTypes({
        &typeOf<Config::ArmorComcmon>(),
        &typeOf<Config::AttributeCommon>(),
        &typeOf<Config::BarrackCardCommon>(),
        &typeOf<Config::EquipCommon>(),
        &typeOf<TQ::GoogleAchievementFacade>(),
        &typeOf<TQ::GoogleAchievementModule>(),
    });
    // clang-format off
    registerTypes({ // what screens and events carry
        &typeOf<TQ::CurrencyChange>(),
        &typeOf<TQ::HeroLook>(),
        &typeOf<TQ::PartnerTempData>(),
        &typeOf<TQ::PetVarSelectData>(),
        &typeOf<TQ::UI::ChallengeCacheData>(),
        &typeOf<TQ::UI::EquipOperateData>(),
        &typeOf<TQ::UI::IconType>(),
        &typeOf<TQ::UI::ItemTipsData>(),
        &typeOf<TQ::UI::PackItem>(),
        &typeOf<TQ::WelfareCardAttributeData>(),
    });
    // clang-format on
    members::add(
        "Type", +[](TQ::IconDataBase& icon) { return icon.type; });
    // The plus sign turns the lambda into a plain function pointer, whose first parameter names
    // the class that gets the member.
    members::add(
        "Code", +[](TQ::IconDataBase& icon) { return icon.code; });
    members::add(
        "Amount", +[](TQ::IconDataBase& icon) { return icon.amount; });
    // The App argument only decides where the member appears. The timer is looked up at each call,
    // so SystemModule must exist by then, and serverTime still owns what the raw pointer refers
    // to.
    members::add(
        "serverTimer", +[](TQ::App&) { return TQ::SystemModule::instance->serverTime.get(); });
}
