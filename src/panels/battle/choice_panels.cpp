#include "panels/battle/choice_panels.h"

#include "battle/battle_mgr.h"

namespace TQ::UI {

void BuffOfferPanel::Set(const BuffRows& buffs, std::function<void(BuffRow)> onClick, bool rolls)
{
    HOTFIX(Set, buffs, onClick, rolls);
    for (size_t i = 0; i < icons.size(); ++i)
        icons[i]->Set(i < buffs.size() ? buffs[i] : nullptr, onClick, rolls ? buffs : BuffRows(), 0,
                      int32_t(i));
}

void BuffChoicePanel::Offer()
{
    HOTFIX(Offer);
    setClickSpaceClose(data.buffs.empty());
    auto choose = [self = Ref(this)](BuffRow buff) { self->OnClickBuff(buff); };
    Set(data.buffs, choose, data.randomAnim);
    PauseBattle();
}

/// Hidden first: the answer may bring the next offer.
void BuffChoicePanel::OnClickBuff(BuffRow buff)
{
    HOTFIX(OnClickBuff, buff);
    auto onEnd = data.onEnd;
    Hide(false);
    answerOnce(onEnd, buff);
}

void BuffChoicePanel::OnHide()
{
    HOTFIX(OnHide);
    PanelOverBattle::OnHide();
    auto offer = std::exchange(data, {});
    if (offer.buffs.empty())
        answerOnce(offer.onEnd, nullptr);
}

void SelectBuffPanel::OnInit()
{
    HOTFIX(OnInit);
    levelTextFormat = levelText->text();
}

void SelectBuffPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    data = args.to<Data>();
    setClickSpaceClose(false);
    mask->setActive(true);
    contentRoot->setActive(false);
    Timer.Release();
    if (data.delayShow <= 0)
        return ShowContent();
    Timer.Register(data.delayShow, 1, [self = Ref(this)] { self->ShowContent(); });
}

void SelectBuffPanel::ShowContent()
{
    HOTFIX(ShowContent);
    contentRoot->setActive(true);
    stateRoot->SetCurrentState(int32_t(data.state), false);
    mask->setActive(!data.buffs.empty());
    if (auto& battle = BattleMgr::instance->current) {
        int32_t level = 0, left = 0;
        Config::DungeonLevelConfigLO::GetLevel(battle->ShowBattlePanelData().sceneExpValue, level,
                                               left);
        levelText->setText(filled(levelTextFormat, level));
    }
    Offer();
    animState->SetState(0);
    animState->SetState(1);
}

void SelectBuffPanel::OnClickBuff(BuffRow buff)
{
    HOTFIX(OnClickBuff, buff);
    BuffChoicePanel::OnClickBuff(buff);
    Event.FireEvent(EventID::OnSelectedBuff, buff);
}

void AngelBuffPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    data = args.to<Data>();
    Offer();
}

void DemonBuffPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto bargain = args.to<BuffBargain>();
    OnClick = bargain.onEnd;
    Set(bargain.buffs);
    PauseBattle();
}

bool DemonBuffPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    Answer(false);
    return true;
}

void DemonBuffPanel::OnOkBtn()
{
    HOTFIX(OnOkBtn);
    Answer(true);
}

void DemonBuffPanel::OnCannelBtn()
{
    HOTFIX(OnCannelBtn);
    Answer(false);
}

void DemonBuffPanel::Answer(bool isTaken)
{
    HOTFIX(Answer, isTaken);
    answerOnce(OnClick, isTaken);
    Hide(true);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::SelectBuffPanel);
DESCRIBE(TQ::UI::AngelBuffPanel);
DESCRIBE(TQ::UI::DemonBuffPanel);
