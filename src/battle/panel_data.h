#pragma once
#include "net/messages/reward.h"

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

/// Why SelectBuffPanel offers buffs.
enum class ShowState : int32_t { GameStartReward, UpgradeReward, BoxReward };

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
