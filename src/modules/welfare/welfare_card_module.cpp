/*
 * Holds the state of the player's welfare card and derives from it, together with the config rows,
 * what can be drawn. The state comes from the server's sync or the reply to a load; a WELFARE_CARD
 * reward only marks the card as bought. A draw changes nothing here: it shows the rewards, runs
 * the caller's action and fires OnRefreshWelfareCard, and the drawn levels show up with the next
 * load.
 */
#include "modules/welfare/welfare_card_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"

namespace TQ {

using NetProto::WelfareCardInfoVo;

void WelfareCardFacade::send_load(OnReply<WelfareCardInfoVo> onReply)
{
    HOTFIX(send_load, onReply);
    Send(LOAD, {}, std::move(onReply));
}

void WelfareCardFacade::send_draw(int32_t level, bool normal, OnRewards onReply)
{
    HOTFIX(send_draw, level, normal, onReply);
    Send(DRAW_REWARD, Params{{"level", level}, {"normal", normal}}, std::move(onReply));
}

void WelfareCardFacade::send_batchDraw(OnRewards onReply)
{
    HOTFIX(send_batchDraw, onReply);
    Send(BATCH_DRAW_REWARD, {}, std::move(onReply));
}

void WelfareCardModule::OnAwake()
{
    HOTFIX(OnAwake);
    hear(*this, NetProto::RewardType::WELFARE_CARD, &WelfareCardModule::RewardWelfareCard);
}

void WelfareCardModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // A sync without data keeps the card that is already there.
    if (!data.isNone())
        welfareCardInfoVo = recordOf<WelfareCardInfoVo>(data);
}

void WelfareCardModule::SendLoad(Action onDone)
{
    HOTFIX(SendLoad, onDone);
    send_load([self = Ref(this), onDone](const auto& reply) {
        // On any other code the old card stays.
        if (reply.code == 0)
            self->welfareCardInfoVo = reply.content;
        run(onDone);
    });
}

void WelfareCardModule::SendDraw(int32_t level, bool normal, Action onDone)
{
    HOTFIX(SendDraw, level, normal, onDone);
    send_draw(level, normal, afterDraw(onDone));
}

void WelfareCardModule::SendBatchDraw(Action onDone)
{
    HOTFIX(SendBatchDraw, onDone);
    send_batchDraw(afterDraw(onDone));
}

/// The screen loads the card anew once it hears of this.
WelfareCardFacade::OnRewards WelfareCardModule::afterDraw(Action onDone)
{
    HOTFIX(afterDraw, onDone);
    return [self = Ref(this), onDone](const auto& reply) {
        CommonModule::ShowRewardTips(reply.content);
        // The caller's action runs before the event, so its effects are in place when listeners
        // react.
        run(onDone);
        self->Event.fireEvent(EventID::OnRefreshWelfareCard);
    };
}

// The reward's own contents don't matter, only that it came. The event fires even when there is no
// card to mark.
void WelfareCardModule::RewardWelfareCard(const NetProto::RewardResult& reward)
{
    HOTFIX(RewardWelfareCard, reward);
    if (welfareCardInfoVo)
        welfareCardInfoVo->buyWelfareCard = true;
    Event.fireEvent(EventID::OnRefreshWelfareCard);
}

// The groups are kept in the mutable member, so this const method can hand out a reference to
// them.
const OrderedMap<int32_t, WelfareCardModule::Levels>&
WelfareCardModule::WelfareCardLevelConfigDic() const
{
    HOTFIX(WelfareCardLevelConfigDic);
    return grouped(welfareCardLevelConfigDic, &LevelRow::welfareCardId);
}

// Empty while there is no card. Loops over the result may therefore use welfareCardInfoVo without
// a check, as the body runs only if it is set.
WelfareCardModule::Levels WelfareCardModule::levels() const
{
    HOTFIX(levels);
    return welfareCardInfoVo
               ? valueIn(WelfareCardLevelConfigDic(), welfareCardInfoVo->welfareCardId)
               : Levels();
}

// For a bought card at level 3 with normal levels {1, 2} and extra levels {1} drawn, level 1 is
// HasDraw for both, level 2 HasDraw and CanDraw, level 3 CanDraw for both, and level 4 keeps
// NoDraw for both.
std::vector<WelfareCardItemData> WelfareCardModule::welfareCardDataList() const
{
    HOTFIX(welfareCardDataList);
    std::vector<Item> items;
    for (auto row : levels()) {
        if (row->level <= 0)
            continue;
        // The reference holds only until the next emplace_back, so it must not outlive this pass.
        auto& item = items.emplace_back(Item{row});
        if (!WelfareCardCanDraw(item))
            continue;
        item.WelfareCardNormalType = WelfareHasDrawNormal(item) ? WelfareCardNormalType::HasDraw
                                                                : WelfareCardNormalType::CanDraw;
        // Until the card is bought the extra reward stays NoDraw, even for a level already
        // reached.
        if (welfareCardInfoVo->buyWelfareCard)
            item.WelfareCardExtraType = WelfareHasDrawExtra(item) ? WelfareCardExtraType::HasDraw
                                                                  : WelfareCardExtraType::CanDraw;
    }
    return items;
}

// Needs a card and an item with a row, as do the two checks below. Items from welfareCardDataList
// meet this as long as the card is still set.
bool WelfareCardModule::WelfareCardCanDraw(const Item& item) const
{
    HOTFIX(WelfareCardCanDraw, item);
    return welfareCardInfoVo->level >= item.WelfareCardLevelConfigLO->level;
}

bool WelfareCardModule::WelfareHasDrawNormal(const Item& item) const
{
    HOTFIX(WelfareHasDrawNormal, item);
    return std::ranges::count(welfareCardInfoVo->normalRewardLevels,
                              item.WelfareCardLevelConfigLO->level) > 0;
}

bool WelfareCardModule::WelfareHasDrawExtra(const Item& item) const
{
    HOTFIX(WelfareHasDrawExtra, item);
    return std::ranges::count(welfareCardInfoVo->extraRewardLevels,
                              item.WelfareCardLevelConfigLO->level) > 0;
}

// A level counts once even if both of its rewards wait: with the card described at
// welfareCardDataList the answer is 2, for levels 2 and 3.
int32_t WelfareCardModule::WelfareCardRewardsCount() const
{
    HOTFIX(WelfareCardRewardsCount);
    return int32_t(std::ranges::count_if(welfareCardDataList(), [](auto& item) {
        return item.WelfareCardNormalType == WelfareCardNormalType::CanDraw ||
               item.WelfareCardExtraType == WelfareCardExtraType::CanDraw;
    }));
}

int64_t WelfareCardModule::ExpireDateTime() const
{
    HOTFIX(ExpireDateTime);
    return ticksUntil(welfareCardInfoVo ? welfareCardInfoVo->cardExpire : 0);
}

Ptr<const WelfareCardModule::LevelRow>
WelfareCardModule::CurrentLevelWelfareCardLevelConfigLO() const
{
    HOTFIX(CurrentLevelWelfareCardLevelConfigLO);
    // Rows of level 0 or below are not left out here, unlike in welfareCardDataList.
    for (auto row : levels())
        if (row->level == welfareCardInfoVo->level)
            return row;
    return nullptr;
}

// Callers must test the result, which is null as long as no card has arrived.
Ptr<const Config::WelfareCardConfigLO> WelfareCardModule::card() const
{
    HOTFIX(card);
    return welfareCardInfoVo ? Config::WelfareCardConfigLO::Get(welfareCardInfoVo->welfareCardId)
                             : nullptr;
}

float WelfareCardModule::WelfareCardAtttibute(std::string_view key) const
{
    HOTFIX(WelfareCardAtttibute, key);
    if (!welfareCardInfoVo || !welfareCardInfoVo->buyWelfareCard)
        return 0;
    auto row = card();
    return row ? Config::valueOf(row->propertyStr, key) : 0;
}

// Doesn't ask whether the card was bought, so it also lists privileges for which
// WelfareCardAtttibute still answers 0.
std::vector<WelfareCardAttributeData> WelfareCardModule::WelfareCardAttributeDataList() const
{
    HOTFIX(WelfareCardAttributeDataList);
    std::vector<WelfareCardAttributeData> all;
    if (auto row = card())
        for (auto& [key, value] : row->propertyStr)
            all.push_back({key, value});
    return all;
}

} // namespace TQ

DESCRIBE(TQ::WelfareCardModule);
