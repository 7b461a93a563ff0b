/*
 * Keeps the player's learnt and worn skills and derives lists, attributes and badges from them.
 * OnServerSync replaces the record; successful requests change it and end in OnChanged. Most
 * derived values follow one path: Learnt turns the stored ids into skill rows, Reached turns those
 * into rows of the current level, and attributes, fight and badge are taken from these. Groups of
 * config rows are built on first use and kept. What may be learnt depends on the job in
 * SectModule's record.
 */
#include "modules/skill/skill_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/needs.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"

namespace TQ {

using Config::AttributeMap;
using Config::SkillConfigLO;
using Config::SkillLevelConfigLO;
using NetProto::SkillWearPosition;

void SkillFacade::send_learnSkill(int32_t skillId, bool useItem,
                                  OnReply<NetProto::CostAndRewardVo> onReply)
{
    HOTFIX(send_learnSkill, skillId, useItem, onReply);
    Send(LEARN_SKILL, Params{{"skillId", skillId}, {"useItem", useItem}}, std::move(onReply));
}

void SkillFacade::send_upgradeSkill(int32_t skillId, OnReply<NetProto::SkillUpgradeVo> onReply)
{
    HOTFIX(send_upgradeSkill, skillId, onReply);
    Send(UPGRADE_SKILL, Params{{"skillId", skillId}}, std::move(onReply));
}

void SkillFacade::send_wearSkill(int32_t skillId, SkillWearPosition position, bool wear,
                                 OnReply<NetProto::SkillWearVo> onReply)
{
    HOTFIX(send_wearSkill, skillId, position, wear, onReply);
    Send(WEAR_SKILL, Params{{"skillId", skillId}, {"position", position}, {"wear", wear}},
         std::move(onReply));
}

void SkillModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<NetProto::SkillInfoVo>(data);
    // An empty record stands in for a missing one, because the other methods read it without a
    // null check.
    skillInfoVo = info ? info : std::make_shared<NetProto::SkillInfoVo>();
}

void SkillModule::SendLearnSkill(int32_t skillId, bool useItem, Action onDone)
{
    HOTFIX(SendLearnSkill, skillId, useItem, onDone);
    send_learnSkill(skillId, useItem, onSuccess([self = Ref(this), skillId, onDone] {
                        // The reply's content isn't used, so the skill is entered at level 1.
                        // try_emplace leaves a level that is already there, so a 3 stays 3.
                        self->skillInfoVo->skillInfoMap.try_emplace(skillId, 1);
                        self->OnChanged(EventID::OnRefreshSectSkill, onDone);
                    }));
}

void SkillModule::SendUpgradeSkill(int32_t skillId, Action onDone)
{
    HOTFIX(SendUpgradeSkill, skillId, onDone);
    send_upgradeSkill(skillId,
                      onSuccess([self = Ref(this), onDone](const NetProto::SkillUpgradeVo& got) {
                          // Both id and level come from the reply, so the record takes the level
                          // the server reports.
                          self->skillInfoVo->skillInfoMap[got.skillId] = got.level;
                          self->OnChanged(EventID::OnRefreshSkll, onDone);
                      }));
}

void SkillModule::SendWearSkill(int32_t skillId, SkillWearPosition position, bool wear,
                                Action onDone)
{
    HOTFIX(SendWearSkill, skillId, position, wear, onDone);
    send_wearSkill(skillId, position, wear,
                   onSuccess([self = Ref(this), onDone](const NetProto::SkillWearVo& got) {
                       // Replaces the whole map, so changes the server made to other slots arrive
                       // too.
                       self->skillInfoVo->wearSkillMap = got.wearSkillMap;
                       self->OnChanged(EventID::OnRefreshSkll, onDone);
                   }));
}

// The common end of every successful change. The record must be updated before the call, since
// onDone and the listeners may read it. The caller's onDone runs ahead of the events.
void SkillModule::OnChanged(EventID event, const Action& onDone)
{
    HOTFIX(OnChanged, event, onDone);
    run(onDone);
    Event.fireEvent(event);
    Event.fireEvent(EventID::UpdatePackItem);
    needs::showFightGain();
}

const OrderedMap<int32_t, SkillModule::Skills>& SkillModule::SkillBySectDic() const
{
    HOTFIX(SkillBySectDic);
    // Filled on the first call and then reused, also by const callers, who get a reference to the
    // kept map. Skills that aren't to be shown are left out, so a sect with nothing but such
    // skills has no entry.
    if (skillBySectDic.empty())
        for (auto& [id, skill] : SkillConfigLO::GetAll())
            if (skill->isShow)
                skillBySectDic[skill->sectId].push_back(skill);
    return skillBySectDic;
}

const OrderedMap<int32_t, SkillModule::Levels>& SkillModule::SkillByIdDic() const
{
    HOTFIX(SkillByIdDic);
    return grouped(skillByIdDic, &SkillLevelConfigLO::skillId);
}

Ptr<const SkillLevelConfigLO> SkillModule::GetSkillLevelConfigLO(int32_t skillId,
                                                                 int32_t level) const
{
    HOTFIX(GetSkillLevelConfigLO, skillId, level);
    // An unknown skill gives an empty list and an unknown level finds nothing in it, so both end
    // in null.
    return firstWith(valueIn(SkillByIdDic(), skillId), &SkillLevelConfigLO::level, level);
}

// Finds the skill whose first cost is this item. The search goes through the table on each call,
// and the first match wins if several skills share the item. The test for an empty cost must come
// before its first entry is read.
Ptr<const SkillConfigLO> SkillModule::GetSkillConfigLO(int32_t itemId) const
{
    HOTFIX(GetSkillConfigLO, itemId);
    for (auto& [id, skill] : SkillConfigLO::GetAll())
        if (!skill->costItemStr.empty() && skill->costItemStr[0].code == itemId)
            return skill;
    return nullptr;
}

// No value means not learnt, which keeps that apart from any stored level.
std::optional<int32_t> SkillModule::LearntLevel(int32_t skillId) const
{
    HOTFIX(LearntLevel, skillId);
    auto& levels = skillInfoVo->skillInfoMap;
    auto level = levels.find(skillId);
    return level == levels.end() ? std::nullopt : std::optional(level->second);
}

// Ids without a row in the table are skipped, so the list may be shorter than the stored map.
SkillModule::Skills SkillModule::Learnt() const
{
    HOTFIX(Learnt);
    Skills skills;
    for (auto& [id, level] : skillInfoVo->skillInfoMap)
        if (auto skill = SkillConfigLO::TryGetValue(id))
            skills.push_back(skill);
    return skills;
}

// Without a type, skills of all types are taken. A skill whose level has no row is left out.
SkillModule::Levels SkillModule::Reached(std::optional<SkillType> skillType) const
{
    HOTFIX(Reached, skillType);
    Levels levels;
    for (auto skill : Learnt())
        if (!skillType || skill->skillType == *skillType)
            if (auto level = GetSkillLevelConfigLO(skill->id, *LearntLevel(skill->id)))
                levels.push_back(level);
    return levels;
}

OrderedMap<SkillType, SkillModule::Skills> SkillModule::SkillByTypeDic() const
{
    HOTFIX(SkillByTypeDic);
    OrderedMap<SkillType, Skills> groups;
    for (auto skill : Learnt())
        groups[skill->skillType].push_back(skill);
    return groups;
}

// Unlike SkillBySectDic this is built anew on each call, and it doesn't leave out skills that
// aren't shown.
OrderedMap<int32_t, SkillModule::Skills> SkillModule::SkillHasLearnBySectDic() const
{
    HOTFIX(SkillHasLearnBySectDic);
    OrderedMap<int32_t, Skills> groups;
    for (auto skill : Learnt())
        groups[skill->sectId].push_back(skill);
    return groups;
}

bool SkillModule::CanLearnSkill(Ptr<const Config::SkillConfigLO> skill) const
{
    HOTFIX(CanLearnSkill, skill);
    auto job = Config::SectJobConfigLO::TryGetValue(SectModule::instance->sectInfoVo->jobId);
    // The job must rank at least as high as the skill asks: a jobSort of 3 allows skills of 3 and
    // below. A missing skill or job gives false before either is read.
    return skill && job && job->jobSort >= skill->jobSort;
}

// Compares the number of learnt skills of the sect with the number it shows: 3 of 4 gives false. A
// sect without shown skills is never full.
bool SkillModule::IsSkillHasLearnFull(int32_t sectId) const
{
    HOTFIX(IsSkillHasLearnFull, sectId);
    auto& all = SkillBySectDic();
    auto offered = all.find(sectId);
    return offered != all.end() && std::ranges::count(Learnt(), sectId, &SkillConfigLO::sectId) ==
                                       std::ssize(offered->second);
}

// Searches the worn map backwards, from the slot to the skill's id, and gives -1 for a slot that
// nothing fills.
int32_t SkillModule::SkillSelectPositionId(SkillWearPosition position) const
{
    HOTFIX(SkillSelectPositionId, position);
    for (auto& [id, slot] : skillInfoVo->wearSkillMap)
        if (slot == position)
            return id;
    return -1;
}

// Adds the attributes of all the given levels together; no levels give an empty map.
static AttributeMap attributesOf(const SkillModule::Levels& levels)
{
    AttributeMap all;
    for (auto level : levels)
        all += level->propertyStr;
    return all;
}

AttributeMap SkillModule::SkillPropertyMergeAttributesDic() const
{
    HOTFIX(SkillPropertyMergeAttributesDic);
    return attributesOf(Reached(SkillType::PROPERTY));
}

// Takes every learnt skill, where the method above takes only those of type PROPERTY.
AttributeMap SkillModule::SkillMergeAttributesDic() const
{
    HOTFIX(SkillMergeAttributesDic);
    return attributesOf(Reached());
}

float SkillModule::SkillSumFight() const
{
    HOTFIX(SkillSumFight);
    float sum = 0;
    for (auto level : Reached())
        sum += float(level->fight);
    return sum;
}

// Gives 1 if at least one learnt skill of the type meets the conditions below, not the number of
// such skills. The player's level is read once, before the search.
int32_t SkillModule::SkillBadgeCount(SkillType skillType) const
{
    HOTFIX(SkillBadgeCount, skillType);
    return std::ranges::any_of(
        Reached(skillType), [reached = PlayerModule::instance->GetLevel()](auto level) {
            // Limit and cost are those in the row of the level already reached. A limit of 20 is
            // met at player level 20. A row without a cost raises no badge, and testing that first
            // keeps costStr[0] within range. Only the first cost is checked.
            return reached >= level->playerLevelLimit && !level->costStr.empty() &&
                   CommonModule::Enough(level->costStr[0], false);
        });
}

} // namespace TQ

DESCRIBE(TQ::SkillModule);
