#pragma once
#include "config/records/combat/buff.h"
#include "net/messages/reward.h"

namespace TQ {
struct RevivalConfig;
}

/// What battles hand to the screens that they show. Each is the argument of the panel that its
/// comment names.
namespace TQ::UI {

/// BattlePanel asks the battle for it.
struct BattlePanelData {
    bool isShowBoss = false;
    bool isShowSceneExp = false;
    int32_t sceneExpValue = 0;
    REFLECT(BattlePanelData, isShowBoss, isShowSceneExp, sceneExpValue)
};

/// RevivalPanel offers to revive the hero at a price. It answers once: false when the time is over
/// or the player closes it.
struct RevivalOffer {
    float limitTime = 0;
    Shared<RevivalConfig> config;
    std::function<void(bool isPaying)> onEnd;
    REFLECT(RevivalOffer, limitTime, config, onEnd)
};

enum class ShowState : int32_t { GameStartReward, UpgradeReward, BoxReward };

/// SelectBuffPanel and AngelBuffPanel let the player choose one of the buffs.
struct BuffChoice {
    Config::BuffEffectConfigLO::List buffs;
    std::function<void(Ptr<const Config::BuffEffectConfigLO> chosen)> onEnd;
    // For the former alone:
    ShowState state{};
    float delayShow = 0;
    bool randomAnim = false;
    REFLECT(BuffChoice, buffs, onEnd, state, delayShow, randomAnim)
};

/// DemonBuffPanel offers all of the buffs or none.
struct BuffBargain {
    Config::BuffEffectConfigLO::List buffs;
    std::function<void(bool isTaken)> onEnd;
    REFLECT(BuffBargain, buffs, onEnd)
};

/// BattleResultPanel.
struct BattleResultData {
    int32_t chapter = 0; // its number within the difficulty
    int32_t level = 0;
    float beat_player = 0; // so many of a hundred players did worse
    bool pass = false;
    std::vector<NetProto::RewardResult> rewards;
    std::function<void()> onend;
    REFLECT(BattleResultData, chapter, level, beat_player, pass, rewards, onend)
};

/// AdventureResultPanel.
struct AdventureResultData {
    std::vector<NetProto::RewardResult> rewards;
    int32_t level = 0;
    int32_t rank = 0;
    std::function<void()> onend;
    REFLECT(AdventureResultData, rewards, level, rank, onend)
};

/// CrusadeResultPanel.
struct CrusadeResultData {
    int64_t hurtHp = 0;    // in this battle
    int64_t allHurtHp = 0; // on this day
    std::vector<NetProto::RewardResult> rewards;
    std::function<void()> onend;
    REFLECT(CrusadeResultData, hurtHp, allHurtHp, rewards, onend)
};

} // namespace TQ::UI
