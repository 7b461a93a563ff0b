/*
 * Shows two treasure boxes with a countdown to the next free opening, and the panel that plays the
 * opening of a box. Treasure hands each item its config row, then a repeating routine calls
 * UpdateTime on both to switch between price and free. TreasureRewardPanel takes a TreasureReward,
 * keeps a copy in Data, and draws the animation, the reward and the next price from it. Its button
 * buys the same box again.
 */
#include "panels/shop/treasure.h"

#include "engine/reflection/adapt.h"
#include "modules/gift/box_common.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/system/server_time.h"
#include "panels/time_left.h"

namespace TQ::UI {

using Config::BoxCommon;

// In the shop

void TreasureBoxItem::onCreated()
{
    HOTFIX(onCreated);
    onClick(buyBtn, this, &TreasureBoxItem::Buy);
}

void TreasureBoxItem::SetData(Ptr<const Config::BoxLevelConfigLO> box)
{
    HOTFIX(SetData, box);
    Data = box;
    // A missing box hides the whole item, and the null Data makes UpdateTime and Buy return at
    // once.
    object().setActive(box);
    if (!box)
        return;
    boxNameTxt->setText(box->name.text());
    boxDesc->setText(box->description.text());
    setSprite(boxIcon, box->icon);
}

// Data must be set before the call. A last free time of 0 means the box is free now.
int64_t TreasureBoxItem::TicksUntilFree() const
{
    HOTFIX(TicksUntilFree);
    int64_t last = BoxModule::instance->GetLastFreeTime(Data->boxId);
    if (last == 0)
        return 0;
    // The last time lies in the past, so its part is negative: 90 minutes ago with an interval of
    // 120 leaves 30 minutes.
    return ticksUntil(last) + BoxCommon::GetFreeInterval(*Data) * ticksPerMinute;
}

static std::string freeInText(TimeLeft left)
{
    // The day part appears only when at least one day is left.
    return (left.days ? Lang::To("{0:D2}天", left.days) : "") +
           left.in("{0:D2}:{1:D2}:{2:D2}后免费");
}

void TreasureBoxItem::UpdateTime()
{
    HOTFIX(UpdateTime);
    if (!Data)
        return;
    int64_t left = TicksUntilFree();
    // The last second already counts as free.
    bool isFree = left <= calendar::ticksPerSecond;
    buyTxt->setText(Lang::To(isFree ? "免费" : "抽一次"));
    setShown(cost, !isFree);
    setShown(freeTimeTxt, !isFree);
    freeTimeTxt->setText(isFree ? "" : freeInText(TimeLeft(left)));
    if (auto price = BoxCommon::GetCost(*Data); price.cost) // the last key may have gone
        cost->SetData(*price.cost, true);
    // The flag is set before UpdateBadge, so the badge is updated with the new state. A badge of
    // another type is only updated.
    if (auto dot = cast<ShopUITreasureBoxFree>(badge->Badge().get()))
        dot->IsFree = isFree;
    badge->UpdateBadge();
}

void TreasureBoxItem::Buy()
{
    HOTFIX(Buy);
    if (!Data)
        return;
    // The count starts over here but not in the reward panel, so repeated purchases there belong
    // to one run.
    BoxModule::instance->BuyCount = 0;
    BoxModule::instance->SendBuy(*Data);
}

void Treasure::OnInit()
{
    HOTFIX(OnInit);
}

void Treasure::OnShow()
{
    HOTFIX(OnShow);
    auto boxes = BoxModule::instance->GetBoxes();
    // Makes both indexes below valid: missing boxes become null and are hidden, and further ones
    // are dropped.
    boxes.resize(2);
    normalTreasureBox->SetData(boxes[0]);
    advanceTreasureBox->SetData(boxes[1]);
    // ShopPage calls this on each refresh, so the old routine must end before a new one starts.
    stop(countDown);
    countDown = start(repeated(1, [self = Ref(this)] {
        self->normalTreasureBox->UpdateTime();
        self->advanceTreasureBox->UpdateTime();
        return true;
    }));
}

// Opened

void TreasureRewardPanel::OnInit()
{
    HOTFIX(OnInit);
    onClick(buyBtn, this, [](auto& self) {
        if (self.Data.config)
            BoxModule::instance->SendBuy(*self.Data.config);
    });
}

void TreasureRewardPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    OnRefresh(args);
}

void TreasureRewardPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto opened = fit<TreasureReward>(args);
    // Incomplete arguments leave the former Data and picture; the methods below rely on config and
    // vo being set.
    if (!opened || !opened->config || !opened->vo)
        return;
    Data = *opened;
    PlayOpening();
    ShowReward();
    ShowPrice();
}

template <class Look>
static Ptr<Look> lookOf(const std::vector<Ref<Look>>& looks, int32_t boxId)
{
    // Box ids start at 1, so box 1 takes look 0. An id outside the list gives null, which wear
    // ignores.
    return boxId > 0 && size_t(boxId) <= looks.size() ? looks[boxId - 1].get() : nullptr;
}

static void wear(const Ref<Renderer>& mesh, Ptr<Material> look)
{
    if (!mesh || !look)
        return;
    auto materials = mesh->sharedMaterials();
    // Ensures that slot 0 exists; materials in further slots are kept.
    materials.resize(std::max<size_t>(materials.size(), 1));
    materials[0] = look;
    mesh->setSharedMaterials(materials);
}

static void wear(const Ref<Image>& image, Ptr<Sprite> look)
{
    if (image && look)
        image->setSprite(look);
}

void TreasureRewardPanel::PlayOpening()
{
    HOTFIX(PlayOpening);
    itemAni->play("run");
    int32_t box = Data.config->boxId;
    wear(xzMesh, lookOf(xzs, box));
    wear(xzdakaiMesh, lookOf(xzsdakai, box));
    wear(closedImg, lookOf(closedBoxes, box));
    wear(openedImg, lookOf(openedBoxes, box));
    // Hidden first, because showing an effect that is already visible would not start it again.
    setShown(effect, false);
    setShown(effect, true);
}

void TreasureRewardPanel::ShowReward()
{
    HOTFIX(ShowReward);
    auto& rewards = Data.vo->rewards;
    auto thing = rewards.empty() ? nullptr : ItemIconFactory::Create(rewards[0]);
    setShown(itemIcon, thing != nullptr);
    // With no reward, the icon is hidden and the texts are emptied, so nothing stays from the box
    // before.
    itemIcon->SetData(thing);
    itemName->setText(thing ? thing->GetName() : "");
    itemDesc->setText(thing ? thing->GetDesc() : "");
}

void TreasureRewardPanel::ShowPrice()
{
    HOTFIX(ShowPrice);
    auto price = BoxCommon::GetCost(*Data.config);
    auto& cost = price.cost;
    // A discount of 1 means the full price. Otherwise the original amount is shown beside the
    // reduced one.
    bool isCheaper = cost && price.discount != 1;
    setShown(originCost, isCheaper);
    if (isCheaper) {
        originCost->setText(filled("{0}", cost->amount));
        nowCost->SetDataWithAmount(*cost, price.amount(), true);
    } else if (cost) {
        nowCost->SetData(*cost, true);
    }
}

} // namespace TQ::UI
