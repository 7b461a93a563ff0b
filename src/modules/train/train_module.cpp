/*
 * Keeps the player's training state and derives the level's config row, its attributes and whether
 * a step can be paid for. The server's sync, the reply to a training step and the reply to an info
 * request each replace trainInfoVo as a whole. The getters about the level go through
 * CurrentLevel, so without a state they answer false, 0 or an empty map. The monster table and the
 * static numbers come from config alone and need no state.
 */
#include "modules/train/train_module.h"

#include "config/records/content/condition.h"
#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/needs.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

namespace TQ {

using Config::AttributeMap;
using NetProto::TrainInfoVo;

void TrainFacade::send_train(OnReply<NetProto::TrainVo> onReply)
{
    HOTFIX(send_train, onReply);
    Send(TRAIN, {}, std::move(onReply));
}

void TrainFacade::send_getInfo(OnReply<TrainInfoVo> onReply)
{
    HOTFIX(send_getInfo, onReply);
    Send(GET_INFO, {}, std::move(onReply));
}

void TrainModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    trainInfoVo = recordOf<TrainInfoVo>(data);
}

void TrainModule::SendTrain(Action onDone)
{
    HOTFIX(SendTrain, onDone);
    // The reply comes after this method has returned, so the callback carries its own Ref to the
    // module and a copy of onDone.
    send_train(onSuccess([self = Ref(this), onDone](const NetProto::TrainVo& got) {
        // The new state is stored before onDone and the events, so that whoever they wake reads
        // the new level.
        self->trainInfoVo = std::make_shared<TrainInfoVo>(
            TrainInfoVo{got.currentLv, got.currentExp, got.randomExpMonsterId});
        run(onDone);
        self->Event.fireEvent(EventID::OnRefreshTrain);
        needs::showFightGain();
        self->Event.fireEvent(EventID::UpdatePackItem);
    }));
}

void TrainModule::SendGetInfo(Action onDone)
{
    HOTFIX(SendGetInfo, onDone);
    send_getInfo(onSuccess([self = Ref(this), onDone](const TrainInfoVo& got) {
        self->trainInfoVo = std::make_shared<TrainInfoVo>(got);
        run(onDone);
        self->Event.fireEvent(EventID::OnRefreshTrain);
    }));
}

Ptr<const Config::TrainLevelConfigLO> TrainModule::CurrentLevel() const
{
    HOTFIX(CurrentLevel);
    return trainInfoVo ? Config::TrainLevelConfigLO::TryGetValue(trainInfoVo->currentLv) : nullptr;
}

bool TrainModule::CanEvolution() const
{
    HOTFIX(CanEvolution);
    auto level = CurrentLevel();
    return level && level->specialLv;
}

int32_t TrainModule::TrainRewardsCount() const
{
    HOTFIX(TrainRewardsCount);
    auto level = CurrentLevel();
    // Looks at the first cost entry only. The bool becomes 1 or 0, and a level without a cost
    // gives 0.
    return level && !level->costStr.empty() && CommonModule::Enough(level->costStr[0], false);
}

AttributeMap TrainModule::keyValuePairs() const
{
    HOTFIX(keyValuePairs);
    auto level = CurrentLevel();
    return level ? level->propertyStr : AttributeMap();
}

AttributeMap TrainModule::TrainAttributesDic() const
{
    HOTFIX(TrainAttributesDic);
    auto opening = Config::ConditionSettingLO::TryGetValue("TRAIN");
    // Without a "TRAIN" row nothing is held back. Reaching the level is enough: if the row asks
    // for 10, a player at 9 gets an empty map and one at 10 gets the attributes.
    if (opening && PlayerModule::instance->GetLevel() < opening->onlyPlayerLevel)
        return {};
    return keyValuePairs();
}

float TrainModule::GetAttrValue(std::string_view key) const
{
    HOTFIX(GetAttrValue, key);
    // Builds the whole map for one value, so a caller that wants several does better to fetch the
    // map once. The opening level applies here too.
    return valueOf(TrainAttributesDic(), key);
}

const OrderedMap<int32_t, TrainModule::Monsters>& TrainModule::TrainExpMonsterConfigDic() const
{
    HOTFIX(TrainExpMonsterConfigDic);
    // The groups are kept in a mutable member, which lets this const getter fill it. Callers get a
    // reference to that member, not a copy.
    return grouped(trainExpMonsterConfigDic, &Config::TrainExpMonsterConfigLO::type);
}

static int32_t trainingValue(std::string_view key)
{
    auto row = Config::TrainValueConfigLO::TryGetValue(key);
    // A missing row and a text that is no number both end as 0, so callers cannot tell them from a
    // real 0.
    return row ? parseNumber<int32_t>(row->contnet).value_or(0) : 0;
}

int32_t TrainModule::TrainMonsterTrain()
{
    HOTFIX_STATIC(TrainMonsterTrain);
    return trainingValue("Train:Monster_Train");
}

int32_t TrainModule::TrainMonsterEvolution()
{
    HOTFIX_STATIC(TrainMonsterEvolution);
    return trainingValue("Train:Monster_Evolution");
}

int32_t TrainModule::TrainMonsterEvolutionItemId()
{
    HOTFIX_STATIC(TrainMonsterEvolutionItemId);
    return trainingValue("Train:ItemId");
}

} // namespace TQ

DESCRIBE(TQ::TrainModule);
