/*
 * Draws the training screen from TrainModule's current level and sends the player's steps to it.
 * RefreshData is the centre: it picks the cost, the look, the progress and the monsters, and runs
 * on show, on OnRefreshTrain and when automatic training ends by itself. CanPay relies on the
 * costSO that it leaves behind, so it has to run before a step can be paid. Automatic training is
 * a routine that repeats Train, with openAutoTrain telling RefreshData which look to keep.
 */
#include "panels/skill/train_panel.h"

#include "engine/animation/tween.h"
#include "engine/content/clone.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/train/train_module.h"

namespace TQ::UI {

using Config::TrainLevelConfigLO;

// The remainder of a level's id by this is its number of stars: id 25 gives 25 % 11 = 3.
static constexpr int32_t levelsOfAStage = 11;

void TrainMonster::SetData(Ptr<const Config::TrainExpMonsterConfigLO> monster)
{
    HOTFIX(SetData, monster);
    // Stored before the null check, so that a hidden slot forgets its former monster and IsPicked
    // answers false for it.
    LO = monster;
    object().setActive(monster);
    if (!monster)
        return;
    rTModel->Set(TrainModule::TrainMonsterTrain());
    state_Effect->SetState(IsPicked());
}

bool TrainMonster::IsPicked() const
{
    HOTFIX(IsPicked);
    return LO && LO->id == TrainModule::instance->trainInfoVo->randomExpMonsterId;
}

void TrainMonster::TrainEffect()
{
    HOTFIX(TrainEffect);
    if (!IsPicked())
        return;
    // A copy for each step, since the text floats for a second while automatic training steps
    // every half second, so two can be in the air at once.
    auto& value = clone(*obj_Value, tra_Pot.get());
    value.setLocalPosition({});
    value.setActive(true);
    value.inChildren<Text>(true)->setText(
        Lang::To("<color={0}>经验+{1}</color>", LO->color, LO->addExp));
    tween::localPosition(value, {0, 80, 0}, 1).onEnd([value = Ref(&value)] { value->destroy(); });
}

void TrainPanel::OnInit()
{
    HOTFIX(OnInit);
    attributePanel_Current->Init();
    attributePanel_Next->Init();
    onClick(btn_Train, this, &TrainPanel::Train);
    onClick(btn_Evolution, this, &TrainPanel::Evolve);
    onClick(btn_AutoTain, this, &TrainPanel::StartAutoTrain);
    onClick(btn_Stop, this, &TrainPanel::StopAutoTrain);
    onClick(btn_CommonCost, commonCost.get(), &CommonCost::ShowTips);
}

void TrainPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshTrain, [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
}

void TrainPanel::OnHide()
{
    HOTFIX(OnHide);
    // Otherwise the next show would come up in the Automatic look.
    openAutoTrain = false;
}

void TrainPanel::RefreshData()
{
    HOTFIX(RefreshData);
    auto level = TrainModule::instance->CurrentLevel();
    // Taken before the check for a missing level, so that the cost of an earlier level does not
    // linger and CanPay refuses.
    costSO = level && !level->costStr.empty() ? &level->costStr[0] : nullptr;
    setShown(commonCost, costSO);
    if (costSO)
        commonCost->SetHasData(*costSO);
    if (!level)
        return Log::Error("the training has no level to show");
    // Automatic comes first, so the look stays when a step of the routine reaches a special level.
    stateRoot->SetState(openAutoTrain ? Automatic : level->specialLv ? Evolution : Monsters);
    ShowProgress(*level);
    ShowMonsters(*level);
}

void TrainPanel::ShowProgress(const TrainLevelConfigLO& level)
{
    HOTFIX(ShowProgress, level);
    int32_t exp = TrainModule::instance->trainInfoVo->currentExp;
    txt_Name->setText(level.name.text());
    // A level that needs no experience counts as full, which also keeps the division below from a
    // zero. With 30 of 120 the slider stands at 0.25.
    if (level.needExp != 0) {
        txt_CurrentLv->setText(Lang::To("（{0}{1}星）", level.var, level.id % levelsOfAStage));
        slider->setValue(float(exp) / float(level.needExp));
        txt_Exp->setText(Lang::To("经验：{0}/{1}", exp, level.needExp));
    } else {
        txt_CurrentLv->setText(Lang::To("（{0}满星）", level.var));
        slider->setValue(1);
        txt_Exp->setText(Lang::To("经验已满"));
    }
    auto next = TrainLevelConfigLO::TryGetValue(plus(level.id, 1));
    attributePanel_Current->SetData(level.propertyStr);
    // After the last level both sides show the same attributes.
    attributePanel_Next->SetData((next ? *next : level).propertyStr);
}

void TrainPanel::ShowMonsters(const TrainLevelConfigLO& level)
{
    HOTFIX(ShowMonsters, level);
    setShown(rTModel, level.specialLv);
    if (level.specialLv)
        rTModel->Set(TrainModule::TrainMonsterEvolution());
    auto& groups = TrainModule::instance->TrainExpMonsterConfigDic();
    // A special level gets no group, so the count is 0 and the loop hides every slot in favour of
    // the single model. Otherwise slots beyond the group are hidden: with two records, the third
    // slot gets null.
    auto group = level.specialLv ? groups.end() : groups.find(level.monsterType);
    size_t count = group == groups.end() ? 0 : group->second.size();
    for (size_t i = 0; i < trainMonsters.size(); ++i)
        trainMonsters[i]->SetData(i < count ? group->second[i] : nullptr);
}

bool TrainPanel::CanPay(bool notify) const
{
    HOTFIX(CanPay, notify);
    if (!costSO && notify)
        toast("已达最大等级");
    // Without a cost the answer is no, and Enough is not reached with a null.
    return costSO && CommonModule::Enough(*costSO, notify);
}

void TrainPanel::Train()
{
    HOTFIX(Train);
    if (CanPay(true))
        TrainModule::instance->SendTrain([self = Ref(this)] {
            if (self) // the module has more to do, even if the panel is gone
                for (auto& monster : self->trainMonsters)
                    monster->TrainEffect();
        });
}

// The same request as Train, but without the effect, as the monster slots are empty at a special
// level.
void TrainPanel::Evolve()
{
    HOTFIX(Evolve);
    if (CanPay(true))
        TrainModule::instance->SendTrain();
}

void TrainPanel::StartAutoTrain()
{
    HOTFIX(StartAutoTrain);
    // A second tap must not start a second loop beside the first.
    if (openAutoTrain || !CanPay(true))
        return;
    openAutoTrain = true;
    stateRoot->SetState(Automatic);
    // StopAutoTrain finds the routine by this name, so the two must match.
    start(AutoTrain(), "AutoTrain");
}

Routine TrainPanel::AutoTrain()
{
    HOTFIX(AutoTrain);
    return trainOn(this);
}

// The Ref is taken by value, so the coroutine's frame holds its own copy across the waits.
Routine TrainPanel::trainOn(Ref<TrainPanel> self)
{
    // Or a step would swallow the tap that ends them. All other requests block the screen as ever.
    auto passing = letPass(TrainModule::MODULE, TrainModule::TRAIN);
    // Asks silently, so running out of means ends the loop without a toast. The pace is fixed and
    // does not wait for the answer to a step.
    while (self->CanPay(false)) {
        self->Train();
        co_await seconds(0.5f);
    }
    // Cleared before the redraw, or RefreshData would choose Automatic again.
    self->openAutoTrain = false;
    self->RefreshData();
}

void TrainPanel::StopAutoTrain()
{
    HOTFIX(StopAutoTrain);
    openAutoTrain = false;
    stopAll("AutoTrain");
    Event.fireEvent(EventID::OnRefreshTrain);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::TrainMonster);
DESCRIBE(TQ::UI::TrainPanel);
