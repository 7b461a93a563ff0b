#pragma once
#include "app/module/module_base.h"
#include "config/records/growth/train.h"
#include "modules/reply.h"
#include "net/messages/train.h"

namespace TQ {

/// The requests about the training.
class TrainFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 30;
    enum : int16_t { TRAIN = 1, GET_INFO };

    void send_train(OnReply<NetProto::TrainVo> onReply);
    void send_getInfo(OnReply<NetProto::TrainInfoVo> onReply);

    REFLECT_DERIVED(TrainFacade, ModuleBase)
};

/// The level that the player has trained to, step by step, and the attributes that it gives.
class TrainModule : public TrainFacade {
public:
    using Monsters = std::vector<Ptr<const Config::TrainExpMonsterConfigLO>>;
    static inline Shared<TrainModule> instance;

    void OnServerSync(const Any& data) override;

    void SendTrain(Action onDone = {});
    void SendGetInfo(Action onDone = {});

    /// Null without a state, or if the table lacks it.
    Ptr<const Config::TrainLevelConfigLO> CurrentLevel() const;
    bool CanEvolution() const;
    int32_t TrainRewardsCount() const; // 1 if the player can pay for a step
    /// What the level gives.
    Config::AttributeMap keyValuePairs() const;
    /// The same, once the training is open to the player.
    Config::AttributeMap TrainAttributesDic() const;
    float GetAttrValue(std::string_view key) const;

    const OrderedMap<int32_t, Monsters>& TrainExpMonsterConfigDic() const; // by their type
    static int32_t TrainMonsterTrain();                                    // a model
    static int32_t TrainMonsterEvolution();                                // a model
    static int32_t TrainMonsterEvolutionItemId();

    Shared<NetProto::TrainInfoVo> trainInfoVo; // none before the login

private:
    mutable OrderedMap<int32_t, Monsters> trainExpMonsterConfigDic;

    REFLECT_DERIVED(TrainModule, TrainFacade, instance, trainInfoVo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::TrainModule);
