/*
 * Runs one skill button through its cycle. Init loads the skill's level record and resumes the
 * cooldown kept in the battle's data; OnClick casts, takes the mana and starts the next cooldown.
 * While that runs, a repeated tick renews the text, the mask and the stored time, then lets
 * UpdateMPState decide whether a click is accepted. Cast and TickCooldown use skillLevelConfigLO
 * unchecked, so they may run only after Init has found a record.
 */
#include "panels/battle/player_skill_item.h"

#include "battle/actors/local_player.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/skills/att_help.h"
#include "config/records/combat/buff.h"

namespace TQ::UI {

static constexpr float interval = 0.1f;

// Null when no battle is running.
static Ptr<BattleDataBase> battleData()
{
    auto& battle = BattleMgr::instance->current;
    return battle ? battle->battleData.get() : nullptr;
}

void PlayerSkillItem::Init(int32_t skillId)
{
    HOTFIX(Init, skillId);
    // A tick left from the former skill would use skillLevelConfigLO, which is cleared below.
    stopAll();
    cdTime = 0;
    skillAvalaible = false;
    skillLevelConfigLO = nullptr;
    skillState->SetState(skillId == -1 ? Empty : Unusable);
    auto skill = skillId == -1 ? nullptr : Config::SkillConfigLO::Get(skillId);
    if (!skill || !Config::SkillLevelConfigLO::GetSkillLevelLO(skillId, skillLevelConfigLO))
        return;
    setSprite(icon, skill->icon);
    mpTxt->setText(filled("{0}", skillLevelConfigLO->mp));
    onClick(btn, this, &PlayerSkillItem::OnClick);
    auto data = battleData();
    // Started even with 0, because the tick is what sets the text, the mask and the state.
    CoolDown(data && data->skillCdDic.contains(skillId) ? data->skillCdDic[skillId] : 0);
}

void PlayerSkillItem::UpdateMPState()
{
    HOTFIX(UpdateMPState);
    if (!skillLevelConfigLO)
        return;
    auto& hero = LocalPlayer::instance;
    skillAvalaible = cdTime <= 0 && hero && hero->attSet->CURRENT_MP >= skillLevelConfigLO->mp;
    skillState->CurrentState(cdTime > 0 ? Cooling : skillAvalaible ? Ready : Unusable);
}

void PlayerSkillItem::OnClick()
{
    HOTFIX(OnClick);
    if (!skillAvalaible)
        return;
    if (!Cast())
        return toast("释放技能失败");
    AttHelp::CostMP(LocalPlayer::instance.get(), skillLevelConfigLO->mp);
    CoolDown(skillLevelConfigLO->cd);
}

// An id without a record is logged and skipped; it doesn't make the cast fail.
static void addBuff(LocalPlayer& hero, const Config::SkillLevelConfigLO& level, int32_t id)
{
    if (auto buff = Config::BuffEffectConfigLO::TryGetValue(id))
        hero.AddBuff(buff, false, false);
    else
        Log::Error("主动技能:{0} 未找到对应的buff:{1} 配置", level.id, id);
}

bool PlayerSkillItem::Cast()
{
    HOTFIX(Cast);
    using enum Config::PlayerSkillType;
    auto& level = *skillLevelConfigLO;
    auto hero = LocalPlayer::instance;
    bool isCast = true;
    for (int32_t id : level.battleSkillIds)
        if (level.skillType == Skill)
            isCast &= hero->FireSkill(id);
        else if (level.skillType == Buff)
            addBuff(*hero, level, id);
    return isCast;
}

void PlayerSkillItem::CoolDown(float time)
{
    HOTFIX(CoolDown, time);
    // Keeping the end instead of counting down stops late ticks from adding up. Cast at 12.5 with
    // a cooldown of 4, it ends at 16.5; at 14.0 the tick finds 2.5 left, shows 3 and fills 0.625
    // of the mask.
    endCdTime = FightTime::time + time;
    start(repeated(interval, [self = Ref(this)] { return self->TickCooldown(); }));
}

bool PlayerSkillItem::TickCooldown()
{
    HOTFIX(TickCooldown);
    auto& level = *skillLevelConfigLO;
    // To the millisecond, or the error of the sum would turn four seconds into three or five.
    cdTime = std::max(std::round((endCdTime - FightTime::time) * 1000) / 1000, 0.0f);
    if (auto data = battleData())
        data->UpdateSkillCd(level.skillId, saturate<int32_t>(cdTime));
    cdTxt->setText(filled("{0}", saturate<int32_t>(std::ceil(cdTime))));
    // A record without a cooldown would divide by zero.
    cdMask->setFillAmount(level.cd > 0 ? cdTime / level.cd : 0);
    // Comes after cdTime is set, since the state depends on it.
    UpdateMPState();
    return cdTime > 0;
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::PlayerSkillItem);
