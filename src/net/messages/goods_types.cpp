/*
 * Enters the records for fights, chapters, goods, payments and tasks into the map that Help
 * searches by short name. Help::Init passes its map in while building it, after the people and
 * growth records. The calls follow the order of the includes, one for each header, which makes a
 * forgotten record easy to spot.
 */
#include "net/messages/proto_types.h"

#include "net/messages/adventure.h"
#include "net/messages/box.h"
#include "net/messages/cost.h"
#include "net/messages/crusade.h"
#include "net/messages/currency.h"
#include "net/messages/dungeon.h"
#include "net/messages/fight.h"
#include "net/messages/first_charge.h"
#include "net/messages/item.h"
#include "net/messages/order.h"
#include "net/messages/reward.h"
#include "net/messages/sign.h"
#include "net/messages/store.h"
#include "net/messages/task.h"
#include "net/messages/welfare_card.h"

namespace TQ::NetProto {

// A record left out here is unknown to Help::Get unless a hot-fix record brings the same short
// name.
void addGoodsRecords(ProtoTypes& types)
{
    addProtoTypes<AdventureDailyMostLvInfo, AdventureFightEndParam, AdventureLoginInfo,
                  AnyPlayerInfoVo>(types);
    addProtoTypes<BuyBoxResultVo>(types);
    addProtoTypes<CostItemResult, CostAndRewardVo>(types);
    // ContinueChallengeVo and CrusadeChallengeBossVo have the same three fields, but lookup goes
    // by name, so each needs its own entry.
    addProtoTypes<ContinueChallengeVo, CrusadeBossInfoVo, CrusadeBuyTimesVo, CrusadeChallengeBossVo,
                  CrusadeFightEndVo, CrusadeFightModuleParams, CrusadeUpdateBossInfoVo>(types);
    addProtoTypes<Currency, WalletVo>(types);
    addProtoTypes<ChallengeEndParam, ChapterInfo, ChapterRecordVo, DungeonChapterRecord,
                  DungeonChapterRecordVo, DungeonLoginInfoVo, DungeonSweepVo, StartDungeonVo>(
        types);
    addProtoTypes<FightRewardUnitVo, FightEndVo, FightResultVo, PetUnitVo, PlayerFightModelVo,
                  FightUnitVo, FightStartVo, PlayerFightUnit>(types);
    addProtoTypes<FirstChargeLoginInfo>(types);
    addProtoTypes<ItemUseVo, ItemVo>(types);
    addProtoTypes<ChargePushVo, ChargeRecordLoginInfo, OrderVo>(types);
    addProtoTypes<Reward, RewardResult>(types);
    addProtoTypes<SignLoginInfo>(types);
    addProtoTypes<StoreInfoVo, RefreshStoreVo, StoreNodeVo, StoreBuyVo>(types);
    addProtoTypes<TaskVo, TaskInfoVo, TaskRefreshVo, TaskRemovedVo, TaskRewardVo>(types);
    addProtoTypes<WelfareCardInfoVo, WelfareCardLevelVo>(types);
}

} // namespace TQ::NetProto
