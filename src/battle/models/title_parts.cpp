/*
 * Parts of a title that follow the actor's state. Each part's Init hooks it up, either to the
 * title's events or, for the life bars, to the owner's attributes, and from then on callbacks
 * drive it. A change of life runs through UpdateData to the bar, whose back is then drawn after
 * its front frame by frame. The chat bubble fits itself to its text before a routine fades it out.
 */
#include "battle/models/title_parts.h"

#include "battle/actors/object_base.h"
#include "battle/battle_data_base.h"
#include "battle/skills/att_set.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "engine/ui/canvas.h"

namespace TQ {

void TitleTaskFlag::Init(ITitle& title)
{
    HOTFIX(Init, title);
    title.Subscribe(TitleSetEvent::TaskFlag,
                    [self = Ref(this)](int32_t state) { self->OnSetTaskFlag(state); });
}

void TitleTaskFlag::OnSetTaskFlag(int32_t state)
{
    HOTFIX(OnSetTaskFlag, state);
    sr->CurrentState(state);
}

void Title::BattleFlag::Init(ITitle& title)
{
    HOTFIX(Init, title);
    title.Subscribe(TitleSetEvent::BattleFlag,
                    [self = Ref(this)](bool value) { self->SetBattleFalg(value); });
    SetBattleFalg(false);
}

void Title::BattleFlag::SetBattleFalg(bool value)
{
    HOTFIX(SetBattleFalg, value);
    object().setActive(value);
}

// Life

void ProgressBar::setValue(float value)
{
    HOTFIX(setValue, value);
    if (std::exchange(currentValue, value) == value)
        return;
    first->setFillAmount(value);
    // The back covers the whole gap in `time` seconds: from 1.0 down to 0.4 in 0.5 seconds gives a
    // speed of 1.2. The lower bound keeps a `time` of zero from dividing by zero.
    speed = std::abs(second->fillAmount() - value) / std::max(time, 1e-3f);
    setEnabled(true);
}

void ProgressBar::onCreated()
{
    HOTFIX(onCreated);
    setEnabled(speed > 0);
}

void ProgressBar::onUpdate()
{
    HOTFIX(onUpdate);
    second->setFillAmount(
        moveTowards(second->fillAmount(), currentValue, speed * Clock::deltaTime()));
    // Updates stop once the back has arrived; the next setValue turns them on again.
    if (second->fillAmount() == currentValue)
        setEnabled(false);
}

void BloodBarBase::Init(ITitle& title)
{
    HOTFIX(Init, title);
    owner = title.model->owner;
    if (!owner)
        return;
    for (auto attribute : {"HP_MAX", "CURRENT_HP"})
        Event.SubscribeAtt(attribute, [this] { UpdateData(); });
    // The first drawing, since the subscriptions report only later changes.
    UpdateData();
}

void BloodBarBase::UpdateData()
{
    HOTFIX(UpdateData);
    auto& attributes = *owner->attSet;
    bloodBar->setValue(attributes.HP_MAX > 0 ? float(attributes.CURRENT_HP / attributes.HP_MAX)
                                             : 0);
}

void BloodBarBase::onDestroyed()
{
    HOTFIX(onDestroyed);
    // The subscriptions hold a bare `this`, so they must end before the component does.
    Event.Release();
}

void PlayerBloodBar::UpdateData()
{
    HOTFIX(UpdateData);
    BloodBarBase::UpdateData();
    currentValue->setText(std::to_string(wholeHp(owner->attSet->CURRENT_HP)));
}

// Chat

void SceneChat::Init(ITitle& title)
{
    HOTFIX(Init, title);
    title.Subscribe(TitleSetEvent::ChatContent,
                    [self = Ref(this)](const std::string& text) { self->SetData(text); });
    object().setActive(false);
}

void SceneChat::SetData(const std::string& text)
{
    HOTFIX(SetData, text);
    object().setActive(true);
    // Asked only after activation, because an inactive object is never active in its hierarchy.
    if (!object().activeInHierarchy()) // nobody sees the actor
        return object().setActive(false);
    content->setText(text);
    fit();
    // A fade still running for the former text would hide the new one too early.
    stopAll("fade");
    start(fade(this), "fade");
}

void SceneChat::fit()
{
    HOTFIX(fit);
    static constexpr float margin = 20; // both sides together
    auto& place = content->object().addRect();
    float width = std::clamp(content->preferredWidth(), minWidthContent, maxWidthContent);
    place.setWidth(width);
    // Text wraps by width, so the width must be set before the height is measured. With the
    // default limits, text 100 wide and 30 high makes a bubble of 120 by 50.
    content->UpdateTextHeight();
    float height = std::max(minHeightContent, content->getNodeHeight());
    place.setHeight(height);
    object().addRect().setSize({width + margin, height + margin});
}

Routine SceneChat::fade(Ref<SceneChat> self)
{
    auto& group = self->object().getOrAdd<CanvasGroup>();
    group.setAlpha(1);
    co_await seconds(2);
    for (float alpha = 1; alpha > 0; alpha -= Clock::deltaTime()) {
        group.setAlpha(alpha);
        co_await nextFrame;
    }
    group.setAlpha(0);
    self->object().setActive(false);
}

} // namespace TQ
