/*
 * Shows the player's skills by type, with their effects, upgrades and worn slots, and lets the
 * player put a skill on or take it off. Rows arrive as config rows and are joined with the learnt
 * level from SkillModule to make the SkillData that is drawn. Upgrades and wearing are sent to
 * SkillModule without a callback here; the panels draw again when the refresh events arrive.
 * SkillPanel passes a slot to SkillActiveTips, which keeps it along with the selected skill for
 * its buttons.
 */
#include "panels/skill/skill_panel.h"

#include "config/records/content/sect.h"
#include "engine/reflection/adapt.h"
#include "modules/common/common_module.h"
#include "modules/player/attribute_common.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_data.h"
#include "modules/skill/skill_module.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

using Config::SkillConfigLO;

// A skill that has not been learnt counts as level 0.
static int32_t learntLevel(int32_t skillId)
{
    return SkillModule::instance->LearntLevel(skillId).value_or(0);
}

static Shared<SkillData> asLearnt(int32_t skillId)
{
    return std::make_shared<SkillData>(skillId, learntLevel(skillId));
}

void SkillRow::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto row = item.as<const SkillConfigLO>();
    if (!row)
        return;
    auto skill = asLearnt(row->id);
    commonIcon->SetData(skill);
    txt_Name->setText(Lang::To("{0}({1}级)", skill->GetName(), learntLevel(skill->code)));
    auto sect = Config::SectConfigLO::TryGetValue(skill->skillConfig->sectId);
    // A skill whose sect is not found hides the line about it and empties its text.
    setShown(txt_Sect, sect);
    txt_Sect->setText(sect ? Lang::To("所属基地：{0}", sect->name) : "");
    ShowSkill(*skill);
}

static std::string linesOf(const Config::AttributeMap& attributes)
{
    std::string lines;
    for (auto& [attribute, value] : attributes) {
        auto info = Config::AttributeCommon::GetAttributeInfo(attribute, value);
        // The break goes before each line but the first, so the text has no empty line at its end.
        lines += (lines.empty() ? "" : "\n") + Lang::To("{0}+{1}", info.name, value);
    }
    return lines;
}

void SkillCompontent::ShowSkill(const SkillData& skill)
{
    HOTFIX(ShowSkill, skill);
    auto& level = *skill.skillLevelConfig;
    state_Skill->SetState(int32_t(skill.skillConfig->skillType));
    txt_Attribute->setText(linesOf(level.propertyStr));
    txt_Des->setText(level.describe.text());
    txt_ActiveCost->setText(Lang::To("能量消耗：<color=#00EAFF>{0}</color>", level.mp));
    ShowUpgrade(level);
}

void SkillCompontent::ShowUpgrade(const Config::SkillLevelConfigLO& level)
{
    HOTFIX(ShowUpgrade, level);
    auto& all = SkillModule::instance->SkillByIdDic();
    auto levels = all.find(level.skillId);
    // With 10 levels in the table, level 10 is the highest and level 9 is not. A skill without a
    // table counts as highest too, so no upgrade is offered.
    bool isHighest = levels == all.end() || level.level >= std::ssize(levels->second);
    bool isTooLow = PlayerModule::instance->GetLevel() < level.playerLevelLimit;
    // The highest level is tested first: such a skill shows that state even if the player's level
    // is too low.
    state_Btn->SetState(isHighest ? Highest : isTooLow ? PlayerTooLow : Possible);
    txt_LevelLimit->setText(Lang::To("生存者{0}级可继续升级", level.playerLevelLimit));
    // The click handler below keeps this pointer, not a copy, so the config row has to outlive the
    // button's handler.
    auto cost = level.costStr.empty() ? nullptr : &level.costStr[0];
    setShown(commonCost_Upgrade, cost);
    if (cost)
        commonCost_Upgrade->SetData(*cost, true);
    onClick(btn_Update, [cost, id = level.skillId] {
        // An upgrade without a cost is sent directly; otherwise the player must have enough.
        if (!cost || CommonModule::Enough(*cost, true))
            SkillModule::instance->SendUpgradeSkill(id);
    });
}

void SkillWearEx::SetData()
{
    HOTFIX(SetData);
    // An id of -1 marks an empty slot, whose icon is left alone while the state shows it as empty.
    int32_t worn = SkillModule::instance->SkillSelectPositionId(skillWearPosition);
    stateRoot->SetState(worn != -1);
    if (worn != -1)
        commonIcon->SetData(asLearnt(worn));
    // The slot is copied into the handler and becomes the argument that SkillActiveTips reads.
    onClick(button, [slot = skillWearPosition] { showPanel("SkillActiveTips", slot); });
}

void SkillPanel::OnInit()
{
    HOTFIX(OnInit);
    bindTabs(state_Panel, {btn_GongFa, btn_ZhaoShi, btn_JueXue});
    panel_TileView->Init();
    attributePanel->Init();
    // A tab only changes the state; this listener then fills the list for the new type.
    state_Panel->onStateChange.add([self = Ref(this)] { self->RefreshData(); });
}

void SkillPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshSkll, [self = Ref(this)] { self->RefreshData(); });
    // A skill is learnt on the page next to this one, while this one is shown as well.
    Event.Subscribe(EventID::OnRefreshSectSkill, [self = Ref(this)] { self->RefreshData(); });
    setSkillType(SkillType::PROPERTY);
    // The tab may already be PROPERTY, so the list is filled directly instead of relying on a
    // change of state.
    RefreshData();
}

SkillType SkillPanel::skillType() const
{
    HOTFIX(skillType);
    return SkillType(state_Panel->CurrentState());
}

void SkillPanel::setSkillType(SkillType type)
{
    HOTFIX(setSkillType, type);
    state_Panel->CurrentState(int32_t(type));
}

void SkillPanel::OnHide()
{
    HOTFIX(OnHide);
}

void SkillPanel::RefreshData()
{
    HOTFIX(RefreshData);
    auto skills = SkillModule::instance->SkillByTypeDic()[skillType()];
    // State 1 stands for an empty list here, despite the name.
    state_HasSkill->SetState(skills.empty());
    panel_TileView->SetDatas(skills);
    attributePanel->SetData(SkillModule::instance->SkillPropertyMergeAttributesDic());
    // The slots are drawn again with the list, because the same event may follow a change of what
    // is worn.
    for (auto& slot : skillWearExs)
        slot->SetData();
}

void SkillActiveTipsCompontent::ShowSkill(const SkillData& skill)
{
    HOTFIX(ShowSkill, skill);
    auto& costs = skill.skillLevelConfig->costStr;
    setShown(commonCost, !costs.empty());
    if (!costs.empty())
        commonCost->SetData(costs[0], true);
    txt_Des->setText(skill.GetDesc());
    // State 1 means that the skill is worn in some slot, not in a certain one.
    stateRoot->SetState(SkillModule::instance->skillInfoVo->wearSkillMap.contains(skill.code));
}

void SkillActiveTips::OnInit()
{
    HOTFIX(OnInit);
    skill_TileView->Init();
    skill_TileView->onSelect.add(
        [self = Ref(this)](const ListChoice& choice) { self->OnSelect(choice.index); });
    onClick(btn_PutOn, this, [](auto& self) { self.Wear(true); });
    onClick(btn_PutOff, this, [](auto& self) { self.Wear(false); });
}

void SkillActiveTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Arguments without a slot keep the one from the last showing.
    skillWearPosition = fit<NetProto::SkillWearPosition>(args).value_or(skillWearPosition);
    // Forgetting the earlier choice makes RefreshData begin with the first skill.
    skillConfigLO = nullptr;
    Event.Subscribe(EventID::OnRefreshSkll, [self = Ref(this)] { self->RefreshData(); });
    // Fired after the subscription, so this panel's own handler does the first drawing.
    Event.fireEvent(EventID::OnRefreshSkll);
}

void SkillActiveTips::RefreshData()
{
    HOTFIX(RefreshData);
    auto skills = SkillModule::instance->SkillByTypeDic()[SkillType::ACTIVE];
    skill_TileView->SetDatas(skills);
    setShown(state_Btn, !skills.empty());
    // Looks for the chosen row in the new list, so a refresh keeps the choice even if its place
    // has changed. If it is gone or nothing was chosen, index 0 is taken.
    auto selected = std::ranges::find(skills, skillConfigLO);
    if (!skills.empty())
        skill_TileView->Select(selected == skills.end() ? 0 : int32_t(selected - skills.begin()),
                               true);
}

void SkillActiveTips::OnSelect(int32_t index)
{
    HOTFIX(OnSelect, index);
    skillConfigLO = skill_TileView->GetData<Ptr<const SkillConfigLO>>(index);
    // State 1 means that this very slot holds the selected skill. If it is worn in another slot,
    // the state is 0.
    state_Btn->SetState(SkillModule::instance->SkillSelectPositionId(skillWearPosition) ==
                        skillConfigLO->id);
}

// One request serves both buttons: true puts the skill into the slot, false takes it off. Nothing
// is sent until a skill is selected.
void SkillActiveTips::Wear(bool wear)
{
    HOTFIX(Wear, wear);
    if (skillConfigLO)
        SkillModule::instance->SendWearSkill(skillConfigLO->id, skillWearPosition, wear);
}

void SkillTips::OnInit()
{
    HOTFIX(OnInit);
}

void SkillTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::SkillCompontent);
DESCRIBE(TQ::UI::SkillPanel);
DESCRIBE(TQ::UI::SkillActiveTipsCompontent);
DESCRIBE(TQ::UI::SkillActiveTips);
