/*
 * Lets the player feed pets to another one, picking them singly or by grade. The panels and rows
 * share one list in PetModule, petSelectDataDevourList: PetDevourTips fills it on showing and
 * clears it on hiding, while rows and the grade panel set hasSelect on its shared entries. Each
 * refresh of PetDevourTips adds the chosen pets' worth to the experience shown, and OnDevour sends
 * their ids.
 */
#include "panels/pet/pet_devour.h"

#include "foundation/values/counts.h"
#include "modules/icon/pet_data.h"
#include "modules/rows.h"
#include "panels/answers.h"
#include "panels/pet/pet_panel.h"
#include "panels/pet/pet_tips.h"

namespace TQ::UI {

using NetProto::PetPosition;
using NetProto::PetVo;

// Without a matching config row this gives an empty one, so callers need no null check.
static const PetModule::QualityRow& qualityOf(const PetVo& pet)
{
    return *rowOrEmpty(PetModule::instance->GetPetQualityConfigLO(pet.baseId, pet.qualityId));
}

// Replaces the whole list, and with it the choices made so far.
static void offerAllBut(const PetModule::Pet& pet)
{
    auto& pets = *PetModule::instance;
    pets.petSelectDataDevourList = pets.GetPetSelectDataList(pet);
}

void PetDevourComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    petSelectData = recordOf<PetSelectData>(item);
    if (!petSelectData)
        return;
    showPet(petSelectData->petVo, itemIcon);
    state_Select->SetState(petSelectData->hasSelect);
    onClick(btn_Select, this, &PetDevourComponent::OnClick);
}

// A pet in the pack is switched at once; one in another position needs the player's consent first.
void PetDevourComponent::OnClick()
{
    HOTFIX(OnClick);
    auto flip = [candidate = petSelectData] { // the row may show another one by then
        candidate->hasSelect = !candidate->hasSelect;
        PetModule::instance->FireEventRefreshPetSelect();
    };
    if (petSelectData->petVo->position == PetPosition::PACK)
        return flip();
    confirm(*this, Lang::To("提示"), Lang::To("该宠物正在出战中，是否将它作为材料吞噬"), flip);
}

void PetDevourTips::OnInit()
{
    HOTFIX(OnInit);
    Pet_TileView->Init();
    onClick(btn_Check, [] { showPanel("PetDevourSelectTips"); });
    onClick(btn_Devour, this, &PetDevourTips::OnDevour);
}

void PetDevourTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    petVo = recordOf<PetVo>(args);
    if (!petVo)
        return;
    // Must come before RefreshData, which draws the candidates and sums up the chosen ones.
    offerAllBut(petVo);
    Event.Subscribe(EventID::OnRefreshPet, [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
}

void PetDevourTips::OnHide()
{
    HOTFIX(OnHide);
    // Choices end with the panel, and the next show builds the list for its own pet.
    PetModule::instance->petSelectDataDevourList.clear();
}

void PetDevourTips::RefreshData()
{
    HOTFIX(RefreshData);
    auto& pets = *PetModule::instance;
    // Looks the pet up again by its id, to show its present state and not the record the panel was
    // opened with. If it is no longer found, the screen stays as it is.
    auto pet = petVo ? pets.GetPetVo(petVo->id) : nullptr;
    if (!pet)
        return;
    petVo = pet;
    showPet(pet, ItemIcon_Current);
    state_CurrentName->SetState(PetData(pet).GetGrade());
    txt_Return->setText(
        Lang::To("吞噬宠物时，会将它之前获得的点数按照<color=#5ccd6c>{0}</color>比例返还",
                 pets.PetDevourRewardNum()));
    // Qualities count from 1, so a pet with 5 steps is at the top with quality 5. A pet without
    // any steps counts as being there too.
    auto steps = pets.PetQualityConfigDic().find(pet->baseId);
    bool isTop =
        steps == pets.PetQualityConfigDic().end() || pet->qualityId >= std::ssize(steps->second);
    stateRoot->SetState(isTop);
    if (isTop)
        showTopQuality(slider_Exp, txt_Exp);
    else
        ShowNextQuality();
    Pet_TileView->SetDatas(pets.petSelectDataDevourList);
}

void PetDevourTips::ShowNextQuality()
{
    HOTFIX(ShowNextQuality);
    auto& quality = qualityOf(*petVo);
    if (auto next = Config::PetQualityConfigLO::Get(quality.nextId)) {
        // A pet made up for the preview: the same base and level with the next quality. It is only
        // drawn and does not enter the module.
        showPet(std::make_shared<PetVo>(PetVo{.baseId = petVo->baseId,
                                              .level = petVo->level,
                                              .qualityId = next->quality,
                                              .position = PetPosition::PACK}),
                ItemIcon_Next);
        state_NextName->SetState(next->var);
    }
    // Previews the result on a local copy: 40 points and two chosen pets worth 25 each show 90,
    // while the pet itself keeps its 40.
    int64_t exp = petVo->qualityExp;
    for (auto& candidate : PetModule::instance->petSelectDataDevourList)
        if (candidate->hasSelect)
            increase(exp, qualityOf(*candidate->petVo).devourExp);
    showQualityExp(slider_Exp, txt_Exp, exp, quality.upgradeQualityExp);
}

void PetDevourTips::OnDevour()
{
    HOTFIX(OnDevour);
    std::vector<int64_t> chosen;
    for (auto& candidate : PetModule::instance->petSelectDataDevourList)
        if (candidate->hasSelect)
            chosen.push_back(candidate->petVo->id);
    if (chosen.empty())
        return toast("至少需要一只宠物方能吞噬");
    // Once the devouring is answered, the candidates are built anew, so that the eaten ones and
    // the old choices go. A panel hidden by then is left out, as OnHide has already emptied the
    // list.
    PetModule::instance->SendDevour(petVo->id, chosen, [self = Ref(this)] {
        if (self && self->isVisible())
            offerAllBut(self->petVo);
    });
}

// Choosing by grade

void PetDevourSelectComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto grade = recordOf<PetVarSelectData>(item);
    if (!grade)
        return;
    txt_Name->setText(grade->name);
    state_Select->SetState(grade->hasSelect);
    onClick(button, [grade] {
        // The entry is shared with petGradeSelectList, so the click changes what OnConfirm will
        // read.
        grade->hasSelect = !grade->hasSelect;
        PetModule::instance->FireEventRefreshPetVarSelect();
    });
}

void PetDevourSelectTips::OnInit()
{
    HOTFIX(OnInit);
    grade_TileView->Init();
    onClick(btn_Confirm, this, &PetDevourSelectTips::OnConfirm);
}

void PetDevourSelectTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto& names = PetModule::instance->gradeTxt;
    petGradeSelectList.clear();
    // Starts at 1, leaving out the first name; 6 names give the grades 1 to 5. All are ticked
    // again on each show.
    for (size_t grade = 1; grade < names.size(); ++grade)
        petGradeSelectList.push_back(std::make_shared<PetVarSelectData>(
            PetVarSelectData{Lang::To(names[grade]), true, int32_t(grade)}));
    Event.Subscribe(EventID::OnRefreshPetVar, [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
}

void PetDevourSelectTips::RefreshData()
{
    HOTFIX(RefreshData);
    grade_TileView->SetDatas(petGradeSelectList);
}

void PetDevourSelectTips::OnConfirm()
{
    HOTFIX(OnConfirm);
    for (auto& candidate : PetModule::instance->petSelectDataDevourList) {
        auto& pet = *candidate->petVo;
        // Overwrites every candidate's choice, including those made by hand. A pet is chosen only
        // at level 1 or below, in the pack and with its grade ticked: at level 2 it stays out
        // whatever its grade.
        candidate->hasSelect = pet.level <= 1 && pet.position == PetPosition::PACK &&
                               std::ranges::any_of(petGradeSelectList, [&pet](auto& grade) {
                                   return grade->hasSelect && grade->index == qualityOf(pet).grade;
                               });
    }
    // Fired once after the loop, so that listeners find all choices settled.
    PetModule::instance->FireEventRefreshPetSelect();
    Hide(true);
}

} // namespace TQ::UI
