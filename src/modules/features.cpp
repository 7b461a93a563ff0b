/*
 * Lists the modules of the game and can let go of their instances again. Both functions work from
 * the same list, so a module that is added to features() is also reached by forgetFeatures(). The
 * list holds factories, not the modules themselves, which is why it can be built afresh whenever
 * it is needed.
 */
#include "modules/features.h"

#include "modules/account/account_module.h"
#include "modules/activity/activity_module.h"
#include "modules/adventure/adventure_module.h"
#include "modules/armor/armor_module.h"
#include "modules/barrack/barrack_module.h"
#include "modules/charge/first_charge_module.h"
#include "modules/chat/chat_module.h"
#include "modules/crusade/crusade_module.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/fight/fight_module.h"
#include "modules/friend/friend_module.h"
#include "modules/gift/box_module.h"
#include "modules/gift/gift_module.h"
#include "modules/gm/gm_module.h"
#include "modules/item/item_module.h"
#include "modules/mail/email_module.h"
#include "modules/order/order_module.h"
#include "modules/partner/partner_module.h"
#include "modules/pet/pet_module.h"
#include "modules/player/player_module.h"
#include "modules/ranking/ranking_module.h"
#include "modules/sect/sect_module.h"
#include "modules/sign/sign_module.h"
#include "modules/skill/skill_module.h"
#include "modules/store/store_module.h"
#include "modules/store/store_score_module.h"
#include "modules/system/count_module.h"
#include "modules/system/system_module.h"
#include "modules/task/task_module.h"
#include "modules/team/team_module.h"
#include "modules/train/train_module.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_module.h"
#include "modules/wallet/currency_module.h"
#include "modules/welfare/welfare_card_module.h"

using namespace TQ;

// The place in this list is the order of creation, so moving a line changes which modules already
// exist when another one awakes.
std::vector<ModuleFactory> features()
{
    // clang-format off
    return {
        module<SystemModule>(),
        module<CurrencyModule>(),
        module<PlayerModule>(),
        module<AccountModule>(),
        module<FightModule>(),
        module<TaskModule>(),
        module<VitalityModule>(),
        module<ItemModule>(),
        module<FriendModule>(),
        module<EquipModule>(),
        module<DungeonModule>(),
        module<ChatModule>(),
        module<EmailModule>(),
        module<StoreModule>(),
        module<TeamModule>(),
        module<SectModule>(),
        module<PartnerModule>(),
        module<SkillModule>(),
        module<TrainModule>(),
        module<FashionModule>(),
        module<BoxModule>(),
        module<SignModule>(),
        module<BarrackModule>(),
        module<RankingModule>(),
        module<PetModule>(),
        module<TravelModule>(),
        module<WelfareCardModule>(),
        module<GiftModule>(),
        module<FirstChargeModule>(),
        module<ActivityModule>(),
        module<AdventureModule>(),
        module<CrusadeModule>(),
        module<StoreScoreModule>(),
        module<OrderModule>(),
        module<ArmorModule>(),
        module<CountModule>(),
        module<GmModule>(),
    };
    // clang-format on
}

void forgetFeatures()
{
    // Each class is reached through its reflected description, so no class is named here. The
    // static `instance` is found by that name, which a module must therefore list in its
    // REFLECT_DERIVED, as FashionModule and FightModule do. A class whose description lacks the
    // field is skipped, and its pointer stays as it is. The pointers are reset in the order of
    // creation, the first module first, so a module that ends late must not count on the earlier
    // instances.
    for (auto& feature : features())
        if (auto instance = feature.native->field("instance"))
            instance->type().pointer->reset(instance->fixed);
}
