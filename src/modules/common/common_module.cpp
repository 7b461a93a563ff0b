/*
 * Serves every feature that shows, checks or merges costs and rewards, and fills the plain data
 * that the player screens use. A reward or cost goes through ItemIconFactory::Create, whose icon
 * data gives its name and the amount owned; toasts and checks are built from these. The class
 * keeps no state of its own: level, sect and equipment are read from the instances of other
 * modules, which must exist by then. Each public method first hands its arguments to
 * HOTFIX_STATIC.
 */
#include "modules/common/common_module.h"

#include "config/expression.h"
#include "config/lang.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/values/counts.h"
#include "modules/attributes.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/cost_name.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"

namespace TQ {

// Shared by both kinds of reward list; tips and previews differ only in the name of the panel.
template <class List>
static void showRewards(std::string_view panel, const List& rewards, const Action& action)
{
    // Stands outside the check below, so the caller's next step also happens when the list is
    // empty and no panel opens.
    run(action);
    if (!rewards.empty())
        needs::showPanel(panel, {rewards}, true);
}

void CommonModule::ShowRewardTips(const RewardResults& rewards, const Action& action)
{
    HOTFIX_STATIC(ShowRewardTips, rewards, action);
    showRewards("RewardTips", rewards, action);
}

void CommonModule::ShowRewardTips(const Rewards& rewards, const Action& action)
{
    HOTFIX_STATIC(ShowRewardTips, rewards, action);
    showRewards("RewardTips", rewards, action);
}

void CommonModule::ShowRewardPreviewTips(const RewardResults& rewards, const Action& action)
{
    HOTFIX_STATIC(ShowRewardPreviewTips, rewards, action);
    showRewards("RewardPreviewTips", rewards, action);
}

void CommonModule::ShowRewardPreviewTips(const Rewards& rewards, const Action& action)
{
    HOTFIX_STATIC(ShowRewardPreviewTips, rewards, action);
    showRewards("RewardPreviewTips", rewards, action);
}

void CommonModule::Notify(const RewardResults& rewards)
{
    HOTFIX_STATIC(Notify, rewards);
    OrderedMap<std::string, NetProto::RewardResult> gains; // equal toasts would show only once
    for (auto& reward : rewards) {
        auto data = ItemIconFactory::Create(reward);
        // Without icon data there is no name to add up under, so such a reward is passed over and
        // the rest still show.
        if (!data)
            continue;
        // The first reward of a name is stored as it is, and later ones only add their amount to
        // it. Rewards of 3 and 5 with the same name thus end as one toast of 8.
        auto [gain, isNew] = gains.try_emplace(data->GetName(), reward);
        if (!isNew)
            increase(gain.value().amount, reward.amount);
    }
    for (auto& [name, gain] : gains)
        Notify(gain);
}

void CommonModule::Notify(const NetProto::RewardResult& reward)
{
    HOTFIX_STATIC(Notify, reward);
    auto data = ItemIconFactory::Create(reward);
    if (!data)
        return;
    // With 1 in the data and 10 in the reward the toast says 10.
    int64_t amount = std::max<int64_t>(data->amount, reward.amount); // a piece's own data says 1
    needs::toast(Lang::To("获得{0} x{1}", data->GetName(), amount));
}

/// Equipment by its plain name: its icon's has a colour, a grade and a suit.
static std::string nameOf(const Config::CostSO& cost)
{
    if (cost.type == NetProto::CostType::EQUIP)
        return rowOrEmpty(Config::EquipConfigLO::TryGetValue(cost.code))->name;
    return costName(cost);
}

bool CommonModule::Enough(const Config::CostSO& cost, bool notify, std::string_view notice)
{
    HOTFIX_STATIC(Enough, cost, notify, notice);
    auto data = ItemIconFactory::Create(cost);
    // Something without icon data counts as 0 owned: a cost of 5 then fails, while a cost of 0
    // still passes.
    bool isEnough = (data ? data->GetOwnedAmount() : 0) >= cost.amount;
    // A notice replaces the whole line, not just the name in it.
    if (!isEnough && notify)
        needs::toast(notice.empty() ? Lang::To("{0}不足", nameOf(cost)) : std::string(notice));
    return isEnough;
}

bool CommonModule::Enough(const Costs& costs, bool notify)
{
    HOTFIX_STATIC(Enough, costs, notify);
    // all_of stops at the first cost that fails, so at most one toast appears, and an empty list
    // is enough. Entries for the same thing are each held against the full stock: with 5 owned, 3
    // and 4 both pass unless they were merged before.
    return std::ranges::all_of(costs, [notify](auto& cost) { return Enough(cost, notify); });
}

std::optional<Config::CostSO> CommonModule::CreateCostSO(std::string_view text)
{
    HOTFIX_STATIC(CreateCostSO, text);
    return Config::CostSO::Create(text);
}

int64_t CommonModule::GetValue(std::string_view formula)
{
    HOTFIX_STATIC(GetValue, formula);
    if (formula.empty())
        return 0;
    Config::Expression::NormalParam param;
    param.AddParam("level", [] { return double(PlayerModule::instance->GetLevel()); });
    int64_t value = 0; // of what can't be read
    // The assignment is the last step of the guarded block, so a formula that fails while it is
    // parsed or computed leaves the 0 in place.
    Log::Guard([&] {
        value = saturate<int64_t>(Config::Expression::InitConfig(formula).GetValue(&param));
    });
    return value;
}

std::string CommonModule::ChangeColor(const std::string& text, int64_t current, int64_t needed)
{
    HOTFIX_STATIC(ChangeColor, text, current, needed);
    // Having exactly the needed amount is enough: 9 of 10 turns red, 10 of 10 stays plain.
    return current < needed ? "<color=#fe3e3e>" + text + "</color>" : text;
}

std::string CommonModule::ChangeColor(const std::string& text, const IIconData& data)
{
    HOTFIX_STATIC(ChangeColor, text, data);
    return ChangeColor(text, data.GetOwnedAmount(), data.amount);
}

std::string CommonModule::ChangePetSkillColor(const std::string& text, int32_t current,
                                              int32_t needed)
{
    HOTFIX_STATIC(ChangePetSkillColor, text, current, needed);
    return current <= needed ? "<color=#5ccd6c>" + text + "</color>" : text;
}

// Two items are the same when both type and code agree. The first one is cloned into the result
// and later amounts are added to that clone, so the caller's list keeps its numbers: amounts of 5
// and 3 of one thing give a single entry of 8. The clone function is a parameter because rewards
// and costs are copied by different calls.
template <class Item>
static std::vector<Item> merged(const std::vector<Item>& items, Item (*clone)(const Item&))
{
    std::vector<Item> all;
    for (auto& item : items) {
        auto same = std::ranges::find_if(all, [&item](auto& known) {
            return known.type == item.type && known.code == item.code;
        });
        if (same == all.end())
            all.push_back(clone(item));
        else
            increase(same->amount, item.amount);
    }
    return all;
}

CommonModule::Rewards CommonModule::MergeDuplicates(const Rewards& rewards)
{
    HOTFIX_STATIC(MergeDuplicates, rewards);
    return merged(rewards, Config::RewardSOCommon::Clone);
}

CommonModule::Costs CommonModule::MergeDuplicates(const Costs& costs)
{
    HOTFIX_STATIC(MergeDuplicates, costs);
    // The type is spelled out because a lambda converts to a function pointer only once the
    // parameter's type is known; it can't be deduced from the lambda.
    return merged<Config::CostSO>(costs, [](auto& cost) { return cost.Clone(); });
}

Config::AttributeMap CommonModule::MergeDuplicates(const std::vector<Config::AttributeMap>& maps)
{
    HOTFIX_STATIC(MergeDuplicates, maps);
    Config::AttributeMap sum;
    for (auto& map : maps)
        sum += map;
    return sum;
}

UI::PlayerInfoData CommonModule::PlayerInfo(const PlayerModule& player)
{
    HOTFIX_STATIC(PlayerInfo, player);
    // Designated initialisers must follow the order of the struct's fields. Rank, dungeon and
    // progress are not set here and keep their defaults. The sect is read through sectInfoVo
    // without a check, so it must be there before this is called.
    return {.sex = player.GetSex(),
            .level = player.GetLevel(),
            .name = player.GetName(),
            .fight = player.GetFight(),
            .id = player.GetShortId(),
            .sect = SectModule::instance->sectInfoVo->sectId,
            .sign = player.GetNotice()};
}

UI::PlayerInfoData CommonModule::PlayerInfo(const NetProto::PlayerBaseVo& other)
{
    HOTFIX_STATIC(PlayerInfo, other);
    // The sign is not filled for another player and stays empty, as do the rank and the dungeon
    // fields.
    return {.sex = other.sex,
            .level = other.level,
            .name = other.name,
            .fight = other.fight,
            .id = other.shortId,
            .sect = other.sect};
}

UI::PlayerEquipData CommonModule::PlayerEquip(const PlayerModule& player)
{
    HOTFIX_STATIC(PlayerEquip, player);
    auto& equips = *EquipModule::instance;
    // Filled by position, so the order must match the fields of PlayerEquipData.
    return {player.GetLevel(), player.GetFight(), player.GetSex(), equips.WearedEquips,
            equips.WearedLvs};
}

UI::PlayerEquipData CommonModule::PlayerEquip(const NetProto::OtherPlayerVo& other)
{
    HOTFIX_STATIC(PlayerEquip, other);
    UI::PlayerEquipData data;
    // This replaces the whole struct, with empty equipment, so it has to come before the loop.
    // Without base info the level, fight and sex keep their defaults and the equipment is still
    // filled in.
    if (auto& base = other.baseInfo)
        data = {base->level, base->fight, base->sex, {}, {}};
    // Goes through all parts instead of the worn pieces, so that an index in `equips` is the
    // number of its part. A part with nothing on it gets a null entry; leaving it out would shift
    // all later ones.
    for (size_t i = 0; i < EquipModule::PARTS; ++i) {
        auto part = NetProto::PartType(i);
        // Each part gets its entry, whether something is worn on it or not.
        data.enhanceLv[part] = valueIn(other.partLevel, part);
        auto worn = valueIn(other.wearEquip, part);
        if (worn)
            worn->wear = true;
        data.equips.push_back(worn ? std::make_shared<EquipData>(worn) : nullptr);
    }
    return data;
}

} // namespace TQ
