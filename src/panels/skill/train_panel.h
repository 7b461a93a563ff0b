#pragma once
#include "battle/models/rt_model.h"
#include "config/records/growth/train.h"
#include "engine/ui/slider.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"

namespace TQ::UI {

/// One of the monsters that a step of the training may be against.
class TrainMonster : public Component {
public:
    /// Null hides it.
    void SetData(Ptr<const Config::TrainExpMonsterConfigLO> monster);
    /// If the server has picked this one, its experience floats up.
    void TrainEffect();

    Ref<RTModel> rTModel;
    Ref<SceneObject> obj_Value;  // the template of that text
    Ref<SceneObject> tra_Pot;    // where it starts
    Ref<StateRoot> state_Effect; // 1: picked
    Ptr<const Config::TrainExpMonsterConfigLO> LO;

private:
    bool IsPicked() const;

    REFLECT_DERIVED(TrainMonster, Component, rTModel, obj_Value, tra_Pot, state_Effect, LO,
                    TrainEffect)
};

/// Trains step by step, or by itself as long as the player can pay.
class TrainPanel : public UIPanelBase {
public:
    enum Look : int32_t { Monsters, Evolution, Automatic }; // of stateRoot

    void RefreshData();

    Ref<StateRoot> stateRoot;
    std::vector<Ref<TrainMonster>> trainMonsters;
    Ref<RTModel> rTModel;
    Ref<Text> txt_Name, txt_CurrentLv, txt_Exp;
    Ref<Slider> slider;
    Ref<AttributePanel> attributePanel_Current, attributePanel_Next;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_CommonCost, btn_Train, btn_AutoTain, btn_Stop, btn_Evolution;
    bool openAutoTrain = false;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void ShowProgress(const Config::TrainLevelConfigLO& level);
    void ShowMonsters(const Config::TrainLevelConfigLO& level);
    bool CanPay(bool notify) const;
    void Train();
    void Evolve();
    void StartAutoTrain();
    void StopAutoTrain();
    Routine AutoTrain();
    static Routine trainOn(Ref<TrainPanel> self);

    Ptr<const Config::CostSO> costSO; // of a step; none at the highest level

    REFLECT_DERIVED(TrainPanel, UIPanelBase, stateRoot, trainMonsters, rTModel, txt_Name,
                    txt_CurrentLv, txt_Exp, slider, attributePanel_Current, attributePanel_Next,
                    commonCost, btn_CommonCost, btn_Train, btn_AutoTain, btn_Stop, btn_Evolution,
                    openAutoTrain, RefreshData)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::TrainMonster);
DESCRIBED_ONCE(TQ::UI::TrainPanel);
