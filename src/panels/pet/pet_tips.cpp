/*
 * Shows one pet with its quality, level, costs and skills, and sends the requests that change it.
 * The methods share petVo: OnRefresh takes it from the arguments, and RefreshData swaps it for the
 * module's current record before the Show methods read it. Quality and Level find the rows that
 * belong to it, so they need it set. Requests that move the pet pass closeTips as their callback,
 * while those for level and reset pass none and rely on the subscribed events to redraw.
 */
#include "panels/pet/pet_tips.h"

#include "foundation/values/counts.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/icon/pet_data.h"
#include "modules/means.h"
#include "modules/pet/pet_module.h"
#include "modules/player/attribute_common.h"
#include "modules/rows.h"
#include "panels/answers.h"
#include "panels/pet/pet_panel.h"

namespace TQ::UI {

using Config::AttributeMap;
using Config::PetSkillConfigLO;
using NetProto::PetPosition;

static constexpr std::string_view ATTACK_RATE = "ATTACK_RATE";

void showQualityExp(const Ref<Slider>& bar, const Ref<Text>& text, int64_t exp, int32_t needed)
{
    // The test keeps a need of 0 from dividing and gives a full bar instead. With 30 of 120 the
    // bar stands at 0.25.
    bar->setValue(needed > 0 ? float(exp) / float(needed) : 1);
    text->setText(filled("{0}/{1}", exp, needed));
}

void showTopQuality(const Ref<Slider>& bar, const Ref<Text>& text)
{
    bar->setValue(1);
    text->setText(Lang::To("已达最高品"));
}

static const AttributeMap& attributesOfSkill(int32_t id)
{
    return rowOrEmpty(PetSkillConfigLO::Get(id))->propertyStr;
}

/// In whole numbers, and raised by the last skill of the quality if that is one for the attack.
static AttributeMap attributesAt(const PetModule::QualityRow& quality, int32_t factor)
{
    // Static, so that the reference below has an object to refer to when the quality has no
    // skills.
    static const AttributeMap none;
    auto& skill = quality.skillIds.empty() ? none : attributesOfSkill(quality.skillIds.back());
    AttributeMap all;
    // The order of rounding differs. With an attack rate the product is raised first and cut to a
    // whole number last; without one the value is cut before it is multiplied, so 10.7 at factor 3
    // gives 30 and not 32.
    for (auto& [name, value] : quality.propertyStr)
        all[name] = skill.contains(ATTACK_RATE)
                        ? std::trunc(Config::AttributeCommon::GetAttackAdd(
                              value * float(factor), valueOf(skill, ATTACK_RATE)))
                        : std::trunc(value) * float(factor);
    return all;
}

static void closeTips()
{
    hidePanel("PetTips");
}

void PetTips::OnInit()
{
    HOTFIX(OnInit);
    attributePanel_Base->Init();
    attributePanel_Addition->Init();
    // The one test for a missing pet on behalf of all five buttons; the actions bound here use
    // petVo without asking again.
    auto bind = [this](auto& button, void (PetTips::*action)()) {
        onClick(button, this, [action](auto& self) {
            if (self.petVo)
                (self.*action)();
        });
    };
    bind(btn_Battle, &PetTips::OnBattle);
    bind(btn_Rest, &PetTips::OnRest);
    bind(btn_Upgrade, &PetTips::OnUpgrade);
    bind(btn_Reset, &PetTips::OnReset);
    bind(btn_Devour, &PetTips::OnDevour);
}

void PetTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshPet, [self = Ref(this)] { self->RefreshData(); });
    // The material line compares the cost with what the player owns, so it has to be redrawn when
    // that changes.
    onMeansChange(Event, [self = Ref(this)] { self->RefreshData(); });
    // Comes after the subscriptions, because OnRefresh draws nothing itself and only fires
    // OnRefreshPet.
    OnRefresh(args);
}

void PetTips::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    // Arguments that hold no PetVo leave this null; RefreshData then returns early and the buttons
    // do nothing.
    petVo = recordOf<NetProto::PetVo>(args);
    Event.fireEvent(EventID::OnRefreshPet);
}

Ptr<const Config::PetQualityConfigLO> PetTips::Quality() const
{
    HOTFIX(Quality);
    return rowOrEmpty(PetModule::instance->GetPetQualityConfigLO(petVo->baseId, petVo->qualityId));
}

// Level(1) is the row of the next level. ShowLevel asks for it only below the highest level.
Ptr<const Config::PetLevelConfigLO> PetTips::Level(int32_t more) const
{
    HOTFIX(Level, more);
    return rowOrEmpty(
        PetModule::instance->GetPetLevelConfigLO(petVo->baseId, plus(petVo->level, more)));
}

void PetTips::RefreshData()
{
    HOTFIX(RefreshData);
    // Looked up again by id, since the record from the arguments may be older than the module's.
    // If the module no longer has the pet, the panel stays as it was.
    auto pet = petVo ? PetModule::instance->GetPetVo(petVo->id) : nullptr;
    if (!pet)
        return;
    petVo = pet;
    showPet(pet, pet_Icon, badge);
    // The name comes from the icon's data, so showPet must have filled the icon before.
    txt_PetName->setText(pet_Icon->iconData->GetName());
    txt_Fight->setText(Lang::To("战力：{0}", pet->fight));
    ShowQuality();
    ShowLevel();
    ShowSkills();
    state_Btn->SetState(pet->position != PetPosition::PACK);
}

void PetTips::ShowQuality()
{
    HOTFIX(ShowQuality);
    bool isTop = petVo->qualityId >= PetModule::instance->PetMaxQuality();
    // What is enabled here is the grey look, so true means that there is nothing left to gain.
    grey_Devour->setEnabled(isTop);
    if (isTop)
        showTopQuality(slider_Exp, txt_Exp);
    else
        showQualityExp(slider_Exp, txt_Exp, petVo->qualityExp, Quality()->upgradeQualityExp);
}

void PetTips::ShowLevel()
{
    HOTFIX(ShowLevel);
    bool isTop = petVo->level >= PetModule::instance->PetMaxLevel();
    grey_Upgrade->setEnabled(isTop);
    state_Upgrade->SetState(isTop);
    // The empty list at the highest level makes ShowCosts hide the material and the second cost.
    ShowCosts(isTop ? std::vector<Config::CostSO>() : Level()->upgradeItemStr);
    // Both sets use the same quality and differ only in the factor of the level, so the panel can
    // set the present values against the next ones.
    if (!isTop)
        return attributePanel_Base->SetData(attributesAt(*Quality(), Level()->attrRadio),
                                            attributesAt(*Quality(), Level(1)->attrRadio));
    AttributeMap all;
    for (auto& [name, value] : Quality()->propertyStr)
        all[name] = value * float(Level()->attrRadio);
    attributePanel_Base->SetData(all);
}

void PetTips::ShowCosts(const std::vector<Config::CostSO>& costs)
{
    HOTFIX(ShowCosts, costs);
    // The first cost is the material and the second goes to commonCost; further entries are not
    // shown.
    auto material = costs.empty() ? nullptr : ItemIconFactory::Create(costs[0]);
    setShown(material_Icon, material != nullptr);
    setShown(material_Num, material != nullptr);
    setShown(commonCost, costs.size() > 1);
    if (costs.size() > 1)
        commonCost->SetData(ItemIconFactory::Create(costs[1]), false);
    if (!material)
        return;
    material_Icon->SetData(material);
    material_Num->setText(
        Lang::To("{0}：{1}/{2}", material->GetName(), material->GetOwnedAmount(),
                 CommonModule::ChangeColor(filled("{0}", material->amount), *material)));
}

void PetTips::ShowSkills()
{
    HOTFIX(ShowSkills);
    auto& quality = *Quality();
    // A copy, because the skills are added to it and the row of the level must keep its own
    // values.
    AttributeMap extra = Level()->additionStr;
    for (int32_t id : quality.skillIds)
        if (auto& more = attributesOfSkill(id); !more.contains(ATTACK_RATE))
            extra += more;
    attributePanel_Addition->SetData(extra);

    std::string lines;
    int32_t number = 0;
    for (int32_t id : quality.petSkillIds) {
        // The increment does two things: the first line gets no break before it, and number counts
        // from 1 by the time it is passed on below.
        lines += number++ ? "\n" : "";
        lines += CommonModule::ChangePetSkillColor(rowOrEmpty(PetSkillConfigLO::Get(id))->describe,
                                                   number, int32_t(quality.skillIds.size()));
    }
    txt_PetSkill->setText(lines);
}

void PetTips::OnBattle()
{
    HOTFIX(OnBattle);
    using enum PetPosition;
    auto& pets = *PetModule::instance;
    if (!pets.PetPositionHasOpen(LEFT))
        return;
    // The left position is taken when it is free, and also when the right one is not open, even if
    // a pet stands there already. With both open and only the left taken the pet goes right. With
    // both taken the player has to choose, so replacing is switched on with this pet as the
    // waiting one.
    if (!pets.PetPositionHasOpen(RIGHT) || !pets.PetPositionHasPet(LEFT))
        pets.SendPetInBattle(petVo->id, LEFT, closeTips);
    else if (!pets.PetPositionHasPet(RIGHT))
        pets.SendPetInBattle(petVo->id, RIGHT, closeTips);
    else
        pets.PetReplace(true, petVo, closeTips);
}

void PetTips::OnRest()
{
    HOTFIX(OnRest);
    PetModule::instance->SendPetInBattle(petVo->id, PetPosition::PACK, closeTips);
}

void PetTips::OnUpgrade()
{
    HOTFIX(OnUpgrade);
    if (!CommonModule::Enough(Level()->upgradeItemStr, true))
        return;
    if (petVo->level < PetModule::instance->PetMaxLevel())
        PetModule::instance->SendUpgradeLevel(petVo->id, {});
    else
        toast("等级已满");
}

void PetTips::OnReset()
{
    HOTFIX(OnReset);
    // A reset leads back to level 1, so a pet at that level has nothing to give back.
    if (petVo->level < 2)
        return toast("不可重置");
    // The id is captured by value, so the answer concerns the pet that was asked about even if
    // petVo has changed meanwhile.
    confirm(*this, Lang::To("宠物重置"),
            Lang::To("是否进行该宠物的重置，重置后会返回<color=#5ccd6c>{0}</color>"
                     "的升级材料消耗，等级重置为<color=#5ccd6c>1</color>级",
                     PetModule::instance->PetRestRewardNum()),
            [id = petVo->id] { PetModule::instance->SendResetPet(id, {}); });
}

void PetTips::OnDevour()
{
    HOTFIX(OnDevour);
    if (petVo->qualityId < PetModule::instance->PetMaxQuality())
        showPanel("PetDevourTips", petVo);
    else
        toast("当前宠物已达到最高品");
}

} // namespace TQ::UI
