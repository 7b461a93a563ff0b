#pragma once
#include "battle/models/rt_model.h"
#include "panels/widgets/role_widgets.h"

namespace TQ::NetProto {
struct AdventureDailyMostLvInfo;
}

namespace TQ::UI {

/// The door to the adventure: the records, the attempts of the day and what the next one drops.
class DungeonAdventurePanel : public UIPanelBase {
public:
    Ref<Text> historicalRecordTxt, todayHighestRecordTxt, challengesRemainingTxt, highestTodayTxt;
    Ref<SceneObject> highestToday; // about the best player of the day
    Ref<CommonName> playerName;
    Ref<RTModel> playerModel;
    Ref<ItemTileView> dropLst;
    Ref<Button> rankBtn, rewardBtn, challengeBtn, addChallengeTimesBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void ShowAttempts();
    void ShowBest(const NetProto::AdventureDailyMostLvInfo& best);
    void Challenge();
    void BuyAttempt();

    REFLECT_DERIVED(DungeonAdventurePanel, UIPanelBase, historicalRecordTxt, todayHighestRecordTxt,
                    challengesRemainingTxt, highestTodayTxt, highestToday, playerName, playerModel,
                    dropLst, rankBtn, rewardBtn, challengeBtn, addChallengeTimesBtn)
};

} // namespace TQ::UI
