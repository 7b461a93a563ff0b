/*
 * Shows buffs in three ways: as an icon to choose, as a tip after the choice and as a row in a
 * list. An icon's Set either makes it ready at once or starts a chain of Step, RollTo and EndStep,
 * in which the end of one tween starts the next step until count runs out. BuffTips hears
 * OnSelectedBuff, queues the buffs and lets one coroutine work through them. Icons and tips both
 * drop their pending work when they are disabled.
 */
#include "panels/battle/buff_widgets.h"

#include "engine/content/clone.h"
#include "engine/random.h"

namespace TQ::UI {

void BuffEffectIcon::Set(BuffRow buff, std::function<void(BuffRow)> onClick, BuffRows candidates,
                         float delay, int32_t index)
{
    HOTFIX(Set, buff, onClick, candidates, delay, index);
    object().setActive(buff);
    if (!buff)
        return;
    tween.kill();
    config = buff;
    OnClick = std::move(onClick);
    randomList = std::move(candidates);
    SetRolling(!randomList.empty());
    setSprite(Icon, buff->icon);
    Describe(buff);
    if (canClick)
        return;
    // With a max_count of 18, index 0 gets 12 steps, 1 gets 15, and from 2 on it is 18, so icons
    // in a row stop one after the other.
    count = cur_max = max_count * std::min(4 + index, 6) / 6;
    setSprite(randomIcons[0], buff->icon);
    Place(0);
    Step(delay);
}

void BuffEffectIcon::Describe(BuffRow buff)
{
    HOTFIX(Describe, buff);
    if (Name)
        Name->setText(buff->name.text());
    if (Desc)
        Desc->setText(buff->desc.text());
}

void BuffEffectIcon::SetRolling(bool isRolling)
{
    HOTFIX(SetRolling, isRolling);
    // Rolling takes two images: one leaves the cell while the other enters it. The copies are kept
    // for later rolls.
    while (isRolling && randomIcons.size() < 2) {
        auto& copy = clone(Icon->object(), Icon->object().parent());
        copy.moveToFront();
        randomIcons.push_back(copy.get<Image>());
    }
    for (auto& image : randomIcons)
        setShown(image, isRolling);
    setShown(Icon, !isRolling);
    canClick = !isRolling;
}

/// The next image comes down into the cell, each one a little slower; the last is the buff itself.
void BuffEffectIcon::Step(float delay)
{
    HOTFIX(Step, delay);
    bool isLast = count < 1;
    BuffRow next = isLast ? config : randomList[chance::between(0, int32_t(randomList.size()))];
    setSprite(randomIcons[1], next->icon);
    float way = Icon->object().rect()->size().y + (isLast ? finish_offset : 0);
    // With 12 steps the first one takes 0.01 seconds and the last 0.106.
    RollTo(way, float(cur_max - count) * 0.008f + 0.01f)
        .delay(delay)
        .onEnd([self = Ref(this), next] { self->EndStep(next); });
}

// The arrived image becomes the lowest, and the offset shrinks by one cell height so that it
// doesn't jump. In a cell of height 100 the last step ends at 120, which turns into 20, and the
// final tween takes back this overshoot.
void BuffEffectIcon::EndStep(BuffRow arrived)
{
    HOTFIX(EndStep, arrived);
    Describe(arrived);
    if (!randomIcons.empty())
        std::ranges::rotate(randomIcons, randomIcons.begin() + 1);
    Place(rolled - Icon->object().rect()->size().y);
    if (count-- > 0)
        return Step(0);
    RollTo(0, 0.15f).onEnd([self = Ref(this)] { self->SetRolling(false); });
}

Tween& BuffEffectIcon::RollTo(float offset, float duration)
{
    HOTFIX(RollTo, offset, duration);
    tween = tween::value([from = rolled] { return from; },
                         [self = Ref(this)](float now) { self->Place(now); }, offset, duration);
    return tween.ease(Ease::Linear);
}

void BuffEffectIcon::Place(float offset)
{
    HOTFIX(Place, offset);
    rolled = offset;
    auto& cell = *Icon->object().rect();
    // A greater offset means lower; the other images stack upwards from there, one cell height
    // apart.
    Vector2 place = cell.anchoredPosition() - Vector2(0, offset);
    for (auto& image : randomIcons) {
        image->object().rect()->setAnchoredPosition(place);
        place.y += cell.size().y;
    }
}

void BuffEffectIcon::OnClickBtn()
{
    HOTFIX(OnClickBtn);
    // The callback is taken out before the call, so a second tap does nothing, and a Set made
    // during the call keeps its new callback.
    if (canClick && OnClick)
        std::exchange(OnClick, nullptr)(config);
}

void BuffEffectIcon::onDisabled()
{
    HOTFIX(onDisabled);
    OnClick = nullptr;
    config = nullptr;
    tween.kill();
}

void BuffTips::Init()
{
    HOTFIX(Init);
    Event.Subscribe(EventID::OnSelectedBuff,
                    [self = Ref(this)](BuffRow buff) { self->UpdateTips(buff); });
    HideTips();
}

void BuffTips::UpdateTips(BuffRow buff)
{
    HOTFIX(UpdateTips, buff);
    if (!buff || !isActiveAndEnabled())
        return;
    buffList.push_back(buff);
    // The buff being told stays in the queue until its pause is over, so a size above 1 means that
    // tellAll is running and will come to this one.
    if (buffList.size() == 1)
        start(ShowBuffTips());
}

Routine BuffTips::ShowBuffTips()
{
    HOTFIX(ShowBuffTips);
    return tellAll(this);
}

Routine BuffTips::tellAll(Ref<BuffTips> self)
{
    // A buff takes 6 seconds, 5 shown and 1 hidden, so three of them take 18.
    for (auto& waiting = self->buffList; !waiting.empty(); waiting.pop_front()) {
        self->tipsRoot->setActive(true);
        self->titleTxt->setText(waiting.front()->name.text());
        self->contentTxtt->setText(waiting.front()->desc.text());
        self->animState->SetState(0);
        co_await seconds(5);
        self->HideTips();
        co_await seconds(1);
    }
}

void BuffTips::HideTips()
{
    HOTFIX(HideTips);
    animState->SetState(1);
    tipsRoot->setActive(false);
}

/// What is left untold belongs to a battle that is over.
void BuffTips::onDisabled()
{
    HOTFIX(onDisabled);
    stopAll();
    // With a buff left in the queue UpdateTips wouldn't see a size of 1 again, and no new
    // coroutine would start.
    buffList.clear();
    if (tipsRoot && animState)
        HideTips();
}

void RandomSkillComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto buff = item.to<BuffRow>();
    setSprite(icon, buff->icon);
    name->setText(buff->name.text());
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::BuffEffectIcon);
DESCRIBE(TQ::UI::BuffTips);
DESCRIBE(TQ::UI::RandomSkillComponent);
