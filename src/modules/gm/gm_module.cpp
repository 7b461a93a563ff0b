/*
 * Sends the operators' commands and builds the reward browser. The browser has three levels:
 * GetRewardType gives the kinds, GetCodeType the sub-kinds of a kind, and GetRewardSOList the
 * rewards of a sub-kind. Nothing is stored between these calls: each row carries the names from
 * which thingsOf builds the list anew, so rows must be passed on unchanged. The rewards come from
 * the config tables, except for currencies, experience and vitality, which are made from enum
 * values.
 */
#include "modules/gm/gm_module.h"

#include "config/lang.h"
#include "config/records/growth/equip.h"
#include "config/records/growth/item.h"
#include "config/records/growth/pet.h"
#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"

namespace TQ {

using NetProto::RewardType;

void GmFacade::send_sendReward(int32_t rewardType, int32_t code, int32_t num,
                               OnReply<std::vector<NetProto::RewardResult>> onReply)
{
    HOTFIX(send_sendReward, rewardType, code, num, onReply);
    Send(GM_SEND_REWARD, Params{{"rewardType", rewardType}, {"code", code}, {"num", num}},
         std::move(onReply));
}

void GmFacade::send_getOnlineCount(OnCode onReply)
{
    HOTFIX(send_getOnlineCount, onReply);
    Send(GET_ONLINE_COUNT, {}, std::move(onReply));
}

void GmFacade::send_copyAccount(const std::string& playerName,
                                std::function<void(const NetProto::ResultStr&)> onReply)
{
    HOTFIX(send_copyAccount, playerName, onReply);
    Send(COPY_ACCOUNT, Params{{"playerName", playerName}}, std::move(onReply));
}

void GmFacade::send_post(int32_t postId, const OrderedMap<std::string, std::string>& content,
                         OnCode onReply)
{
    HOTFIX(send_post, postId, content, onReply);
    Send(POST, Params{{"postId", postId}, {"content", content}}, std::move(onReply));
}

void GmFacade::send_charge(const std::string& chargeId, OnCode onReply)
{
    HOTFIX(send_charge, chargeId, onReply);
    Send(CHARGE, Params{{"chargeId", chargeId}}, std::move(onReply));
}

void GmFacade::send_getPlayerProperty(OnReply<NetProto::PlayerProperty> onReply)
{
    HOTFIX(send_getPlayerProperty, onReply);
    Send(GET_PROPERTY, {}, std::move(onReply));
}

void GmModule::SendReward(int32_t kind, int32_t code, int32_t amount, Action onDone)
{
    HOTFIX(SendReward, kind, code, amount, onDone);
    // The callback has its own copy of onDone because it may run after this method has returned.
    // Notify comes first, so the rewards are already announced when onDone runs.
    send_sendReward(kind, code, amount, onSuccess([onDone](const CommonModule::RewardResults& got) {
                        CommonModule::Notify(got);
                        run(onDone);
                    }));
}

// The browser

namespace {

// The order here is the order of the browser's first level. A kind added here also needs a case in
// thingsOf, or its row opens to none.
constexpr std::pair<RewardType, const char*> kinds[] = {
    {RewardType::ITEM, "道具"},     {RewardType::PET, "宠物"}, {RewardType::EQUIP, "装备"},
    {RewardType::CURRENCY, "货币"}, {RewardType::EXP, "经验"}, {RewardType::VITALITY, "行动值"}};

/// A reward, and the sub-kind that it is listed under.
struct Thing {
    Config::RewardSO reward;
    std::string key;
};

/// In the order of the tables; none for a name that is no kind of the browser.
std::optional<std::vector<Thing>> thingsOf(std::string_view kindName)
{
    // A name that can't be read becomes EMPTY and ends in the default case, like a RewardType that
    // the browser doesn't offer.
    auto kind = fromText<RewardType>(kindName).value_or(RewardType::EMPTY);
    std::vector<Thing> things;
    auto add = [&](int32_t code, auto key) {
        things.push_back({{kind, code, 1}, filled("{0}", key)});
    };
    switch (kind) {
    case RewardType::ITEM:
        for (auto& [id, row] : Config::ItemConfigLO::GetAll())
            add(id, row->itemType);
        return things;
    case RewardType::PET:
        // The id is also the key, so each pet is a sub-kind of its own, with one reward in it.
        for (auto& [id, row] : Config::PetConfigLO::GetAll())
            add(id, id);
        return things;
    case RewardType::EQUIP:
        for (auto& [id, row] : Config::EquipConfigLO::GetAll())
            add(id, row->part);
        return things;
    case RewardType::CURRENCY:
        // Counts through the enum up to and including COMMISSION; a currency numbered after it
        // would not be listed until this bound is moved.
        for (int32_t code = 0; code <= int32_t(NetProto::CurrencyType::COMMISSION); ++code)
            add(code, NetProto::CurrencyType(code));
        return things;
    case RewardType::EXP:
    case RewardType::VITALITY:
        // There is no table to walk: the kind has a single reward, with code 0 and the kind itself
        // as key.
        add(0, kind);
        return things;
    default:
        return {};
    }
}

/// Of the sub-kind that begins with this reward.
std::string nameOf(const Config::RewardSO& first)
{
    if (first.type == RewardType::EXP || first.type == RewardType::VITALITY)
        return Lang::To(first.type == RewardType::EXP ? "经验" : "行动值");
    auto thing = ItemIconFactory::Create(first);
    // Items and equipment share a sub-kind with others of the same type or part, so the first
    // one's type line is the title; its own name would fit only itself.
    bool isGroup = first.type == RewardType::ITEM || first.type == RewardType::EQUIP;
    return isGroup ? thing->GetInfo1() : thing->GetName();
}

} // namespace

std::vector<GmModule::Row> GmModule::GetRewardType() const
{
    HOTFIX(GetRewardType);
    std::vector<Row> rows;
    // strType must be text that fromText can turn back into the RewardType, because thingsOf reads
    // it; intType is the number that SendReward takes.
    for (auto [kind, name] : kinds)
        rows.push_back({Lang::To(name), filled("{0}", kind), "rewardType",
                        int32_t(NetProto::CodeToEnum::ToRCV(kind))});
    return rows;
}

std::optional<std::vector<GmModule::Row>> GmModule::GetCodeType(const Row& kind) const
{
    HOTFIX(GetCodeType, kind);
    auto things = thingsOf(kind.strType);
    if (!things)
        return {};
    std::vector<Row> rows;
    // Makes one row for each new key, in order of first appearance, and names it after that first
    // reward: item types 2, 5, 2 give two rows, for 2 and 5. The kind's name goes into itemType,
    // where GetRewardSOList looks for it.
    for (auto& [reward, key] : *things)
        if (std::ranges::find(rows, key, &Row::strType) == rows.end())
            rows.push_back({nameOf(reward), key, kind.strType, 0,
                            reward.type == RewardType::CURRENCY ? reward.code : 0});
    return rows;
}

std::optional<std::vector<Config::RewardSO>> GmModule::GetRewardSOList(const Row& subKind) const
{
    HOTFIX(GetRewardSOList, subKind);
    auto things = thingsOf(subKind.itemType);
    if (!things)
        return {};
    std::vector<Config::RewardSO> rewards;
    // A key that matches nothing gives an empty list, which differs from the none of an unknown
    // kind.
    for (auto& [reward, key] : *things)
        if (key == subKind.strType)
            rewards.push_back(reward);
    return rewards;
}

} // namespace TQ

DESCRIBE(TQ::GmModule);
