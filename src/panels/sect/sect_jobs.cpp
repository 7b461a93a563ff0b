/*
 * Drives two lists, the jobs of the sect and the skills it teaches, and the notice of a promotion.
 * Both lists subscribe to a refresh event when shown and refill themselves from SectModule
 * whenever it fires. The rows receive config records and bind their buttons to them. A promotion
 * goes from the row's button through a confirmation and a check of the price to the request, whose
 * answer opens the notice.
 */
#include "panels/sect/sect_jobs.h"

#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/icon/cost_name.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "modules/skill/skill_data.h"
#include "modules/skill/skill_module.h"
#include "panels/answers.h"
#include "panels/sect/common.h"

namespace TQ::UI {

using Config::SectJobConfigLO;
using Config::SkillConfigLO;

void SectJobTips::OnInit()
{
    HOTFIX(OnInit);
    Job_TileView->Init();
    onClick(btn_CommonCost, &*commonCost, &CommonCost::ShowTips);
}

void SectJobTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshSectJob, [self = Ref(this)] { self->RefreshData(); });
    // The first filling comes through the event itself, so the subscription has to stand before
    // it.
    Event.fireEvent(EventID::OnRefreshSectJob);
}

void SectJobTips::RefreshData()
{
    HOTFIX(RefreshData);
    txt_Job->setText(ownJobLine());
    showDevote(*commonCost);
    Job_TileView->SetDatas(SectModule::instance->CurrentSectJobConfigLOList());
}

// Asks before spending. The dialog's action captures the job and looks up the price again, because
// the cost reference is local to this function. Whether the player has enough is checked only on
// confirming, so it counts what is owned at that moment.
static void askToRise(const Component& asker, Ptr<const SectJobConfigLO> job)
{
    auto& cost = entryOf(job->costStr);
    confirm(asker, Lang::To("提示"),
            Lang::To("是否消耗{0}{1}成为{2}？", cost.amount, costName(cost), job->name), [job] {
                if (CommonModule::Enough(entryOf(job->costStr), true))
                    SectModule::instance->SendUpgradeJob(
                        [job] { showPanel("SectJobUpgradeTips", job); });
            });
}

void SectJobCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto job = item.as<const SectJobConfigLO>();
    if (!job)
        return;
    txt_Job->setText(job->name.text());
    commonCost->object().parent()->setActive(!job->costStr.empty());
    // Jobs are ranked by id, so the condition for job 4 names job 3.
    txt_Condition->setText(Lang::To("达成{0}", jobName(minus(job->id, 1))));
    commonCost->SetData(entryOf(job->costStr));
    onClick(btn_CommonCost, &*commonCost, &CommonCost::ShowTips);
    // Replaces the former binding, so a reused tile asks about the job it shows now.
    onClick(btn_Upgrade, this, [job](auto& self) { askToRise(self, job); });
    // Widened before subtracting, so that the difference can't overflow. For a player with job 3,
    // row 5 is 2 ahead and Later, row 4 is Next, and rows 3 and below are Reached.
    int64_t ahead = int64_t{job->id} - SectModule::instance->sectInfoVo->jobId;
    btn_State->SetState(ahead > 1 ? Later : ahead == 1 ? Next : Reached);
}

void SectJobUpgradeTips::OnInit()
{
    HOTFIX(OnInit);
}

void SectJobUpgradeTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto job = args.as<const SectJobConfigLO>();
    if (!job)
        return;
    // The previous job is worked out from the new one's id rather than read from the sect's data.
    txt_CurrentJob->setText(jobName(minus(job->id, 1)));
    txt_NextJob->setText(job->name.text());
}

// The skills

void SectSkillTips::OnInit()
{
    HOTFIX(OnInit);
    ItemTileView->Init();
}

void SectSkillTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshSectSkill, [self = Ref(this)] { self->RefreshData(); });
    Event.fireEvent(EventID::OnRefreshSectSkill);
}

void SectSkillTips::RefreshData()
{
    HOTFIX(RefreshData);
    ItemTileView->SetDatas(SectModule::instance->TaughtSkills());
}

// Asks again at the click whether the skill can be learnt, as the row's colour may date from
// before a promotion. If not, the toast names the job that is needed.
static void learn(Ptr<const SkillConfigLO> skill)
{
    auto& skills = *SkillModule::instance;
    if (!skills.CanLearnSkill(skill))
        return toast(Lang::To("提升为{0}后可学习", jobName(skill->jobSort)));
    skills.SendLearnSkill(skill->id, false, {});
}

void SectSkillCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto skill = item.as<const SkillConfigLO>();
    if (!skill)
        return;
    auto& skills = *SkillModule::instance;
    // The bool becomes the state number: 0 when there is no learnt level, 1 when there is one.
    state_Skill->SetState(skills.LearntLevel(skill->id).has_value());
    commonIcon->SetData(std::make_shared<SkillData>(skill->id, 1));
    txt_Name->setText(skill->name.text());
    txt_Type->setText(skill->skillTypeStr.text());
    txt_Job->setText(
        CommonModule::ChangeColor(jobName(skill->jobSort), skills.CanLearnSkill(skill), true));
    // The badge must know its skill before UpdateBadge runs, or a reused tile would be updated for
    // the skill it held before. A badge of another kind is only updated.
    if (auto counted = cast<SectSkillItemBadge>(badge->Badge().get()))
        counted->sectSkillId = skill->id;
    badge->UpdateBadge();
    onClick(btn_Learn, [skill] { learn(skill); });
}

} // namespace TQ::UI
