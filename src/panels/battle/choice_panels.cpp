/*
 * Offers buffs over a paused battle and gives the answer back through a callback that came with
 * the offer. SelectBuffPanel and AngelBuffPanel share the way out: a tap on an icon goes through
 * BuffOfferPanel::Answer, and OnHide passes what is left to AnswerEmpty. DemonBuffPanel answers
 * yes or no by its buttons. The callback is emptied as it is used, so that it runs once at most,
 * whichever path comes first.
 */
#include "panels/battle/choice_panels.h"

#include "battle/battle_mgr.h"

namespace TQ::UI {

bool BuffOfferPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

// Hide leads to OnHide, which looks for a callback as well. Taking it out first leaves nothing
// there to be answered twice, and the local copy outlives the reset of the panel's data.
bool BuffOfferPanel::Answer(OnBuff& callback, BuffRow buff)
{
    HOTFIX(Answer, callback, buff);
    auto answer = std::exchange(callback, nullptr);
    if (!answer)
        return false;
    Hide(false);
    answerOnce(answer, buff);
    return true;
}

void BuffOfferPanel::AnswerEmpty(OnBuff callback)
{
    HOTFIX(AnswerEmpty, callback);
    // Tapping beside the panel is allowed just for an empty offer, so this tells the two cases
    // apart. If a panel with buffs is hidden some other way, the callback is dropped without a
    // call.
    if (isClickSpaceClose())
        answerOnce(callback, nullptr);
}

// The choice

void SelectBuffPanel::ShowPanel(ShowState showState, const BuffRows& buffs, OnBuff onSelect,
                                float delayShow, bool randomAnim)
{
    HOTFIX_STATIC(ShowPanel, showState, buffs, onSelect, delayShow, randomAnim);
    showPanel("SelectBuffPanel", Data{showState, buffs, onSelect, delayShow, randomAnim});
}

void SelectBuffPanel::Set(const std::vector<Ref<BuffEffectIcon>>& icons, const BuffRows& buffs,
                          OnBuff onClick, bool rolls)
{
    HOTFIX_STATIC(Set, icons, buffs, onClick, rolls);
    for (size_t i = 0; i < icons.size(); ++i)
        Log::Guard([&] { // the player can choose another
            // With three icons and two buffs, the third icon gets null and hides. Its position in
            // the row sets how long an icon rolls.
            icons[i]->Set(i < buffs.size() ? buffs[i] : nullptr, onClick,
                          rolls ? buffs : BuffRows(), 0, int32_t(i));
        });
}

void SelectBuffPanel::OnInit()
{
    HOTFIX(OnInit);
    levelTextFormat = levelText->text();
    Set(icons, {});
}

void SelectBuffPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    if (!ReadArguments(args, data))
        return;
    // Until the content is there a tap must not close the panel; ShowContent decides anew.
    setClickSpaceClose(false);
    mask->setActive(true);
    contentRoot->setActive(false);
    // A refresh during the delay comes through here too, and the earlier timer would show the
    // content before its time.
    Timer.Release();
    if (data.delayShow <= 0)
        return ShowContent();
    // The battle runs on during the delay, as ShowContent is what pauses it.
    Timer.Register(data.delayShow, 1, [self = Ref(this)] { self->ShowContent(); });
}

void SelectBuffPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    OnShow(args);
}

void SelectBuffPanel::ShowContent()
{
    HOTFIX(ShowContent);
    contentRoot->setActive(true);
    // An empty offer has nothing to tap on, so a tap beside it has to be the way out.
    setClickSpaceClose(data.buffs.empty());
    mask->setActive(!data.buffs.empty());
    auto choose = [self = Ref(this)](BuffRow buff) { self->OnClickBuff(buff); };
    Set(icons, data.buffs, choose, data.randomAnim);
    PauseBattle();
    // What adorns it comes last: the player can choose without that.
    stateRoot->SetCurrentState(int32_t(data.showState), false);
    if (data.showState == ShowState::UpgradeReward)
        ShowLevel();
    // Set to 0 first, so that the opening starts over even if the last showing left it at 1.
    animState->SetState(0);
    animState->SetState(1);
}

void SelectBuffPanel::ShowLevel()
{
    HOTFIX(ShowLevel);
    auto& battle = BattleMgr::instance->current;
    if (!battle)
        return;
    int32_t level = 0, left = 0;
    Config::DungeonLevelConfigLO::GetLevel(battle->ShowBattlePanelData().sceneExpValue, level,
                                           left);
    levelText->setText(filled(levelTextFormat, level));
}

void SelectBuffPanel::OnClickBuff(BuffRow buff)
{
    HOTFIX(OnClickBuff, buff);
    // A second tap finds no callback, so the event that feeds BuffTips fires once per choice,
    // after the battle has had its answer.
    if (Answer(data.OnSelect, buff))
        Event.FireEvent(EventID::OnSelectedBuff, buff);
}

void SelectBuffPanel::OnHide()
{
    HOTFIX(OnHide);
    PanelOverBattle::OnHide();
    // The data is emptied before the call, so an offer that the callback opens isn't wiped out
    // afterwards.
    AnswerEmpty(std::exchange(data, {}).OnSelect);
}

// The angel and the demon

/// Of an array with the buffs and the callback, as scripts give it too.
template <class Callback>
static void readOffer(const Any& args, BuffRows& buffs, Callback& callback)
{
    // Anything but exactly two entries of the right types throws, and ReadArguments then hides the
    // panel. The callback's type is a parameter because the angel's takes a buff and the demon's a
    // bool.
    AnyList entries;
    if (!adapt(typeOf<AnyList>(), &entries, args) || entries.size() != 2 ||
        !adapt(typeOf<BuffRows>(), &buffs, entries[0]) ||
        !adapt(typeOf<Callback>(), &callback, entries[1]))
        throw BadValue("no array of buffs and a callback");
}

void AngelBuffPanel::OnInit()
{
    HOTFIX(OnInit);
    SelectBuffPanel::Set(icons, {});
}

void AngelBuffPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    BuffRows buffs;
    if (!ReadArguments([&] { readOffer(args, buffs, OnClick); }))
        return;
    // The buffs go straight to the icons and aren't kept; OnClick is what remains of the offer.
    SelectBuffPanel::Set(icons, buffs,
                         [self = Ref(this)](BuffRow buff) { self->OnClickAngle(buff); });
    setClickSpaceClose(buffs.empty());
    PauseBattle();
}

void AngelBuffPanel::OnClickAngle(BuffRow buff)
{
    HOTFIX(OnClickAngle, buff);
    Answer(OnClick, buff);
}

void AngelBuffPanel::OnHide()
{
    HOTFIX(OnHide);
    PanelOverBattle::OnHide();
    AnswerEmpty(std::exchange(OnClick, nullptr));
}

void DemonBuffPanel::OnInit()
{
    HOTFIX(OnInit);
    SelectBuffPanel::Set(icons, {});
}

void DemonBuffPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    BuffRows buffs;
    if (!ReadArguments([&] { readOffer(args, buffs, OnClick); }))
        return;
    // Without a callback the icons are there to be looked at; the two buttons decide.
    SelectBuffPanel::Set(icons, buffs);
    PauseBattle();
}

bool DemonBuffPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    // Here the key counts as a refusal, where the base class ignores it.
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
    // This empties OnClick, so pressing a button again while the panel closes doesn't call the
    // battle twice.
    answerOnce(OnClick, isTaken);
    Hide(true);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::SelectBuffPanel);
DESCRIBE(TQ::UI::AngelBuffPanel);
DESCRIBE(TQ::UI::DemonBuffPanel);
