/*
 * Draws the pets that fight and the pets that wait from the state in PetModule, and lets a click
 * on a position show the pet there or swap it for the waiting one. Opening subscribes to
 * OnRefreshPet and then fires it, so the first drawing takes the same path through RefreshData as
 * every later one. What a click does depends on the state that the last SetData gave the position,
 * so positions must be redrawn whenever petPanelData changes.
 */
#include "panels/pet/pet_panel.h"

#include "modules/icon/pet_data.h"
#include "modules/pet/pet_module.h"
#include "modules/rows.h"

namespace TQ::UI {

using NetProto::PetPosition;

void showPet(const PetModule::Pet& pet, const Ref<CommonIcon>& icon,
             const Ref<BadgeComponent>& badge)
{
    icon->SetData(std::make_shared<PetData>(pet));
    if (!badge)
        return;
    // The pet goes in before UpdateBadge, so that the badge is worked out for this pet and not for
    // the one shown before.
    if (auto counted = cast<PetUpgradeBadge>(badge->Badge().get()))
        counted->petVo = pet;
    badge->UpdateBadge();
}

// Shared by the return button, by OnHide and by the request from a Replaceable position, so each
// of these ways out switches replacing off.
static void endReplacing()
{
    PetModule::instance->PetReplace(false, nullptr, {});
}

void PetPositionItem::SetData()
{
    HOTFIX(SetData);
    auto& pets = *PetModule::instance;
    onClick(buttton, this, &PetPositionItem::OnClick);
    // Asked first: a position that is not open counts as Locked, whatever pet the module might
    // name for it.
    if (!pets.PetPositionHasOpen(petPosition)) {
        auto row = Config::PetInBattlePositionConfigLO::TryGetValue(filled("{0}", petPosition));
        txt_OpenLevel->setText(Lang::To("{0}级开启", rowOrEmpty(row)->level));
        state_PetPosition->SetState(Locked);
    } else if (auto pet = pets.GetPetVoByPosition(petPosition)) {
        showPet(pet, commonIcon, badge);
        state_PetPosition->SetState(pets.petPanelData.petReplace ? Replaceable : Taken);
    } else {
        state_PetPosition->SetState(Empty);
    }
}

void PetPositionItem::OnClick()
{
    HOTFIX(OnClick);
    auto& pets = *PetModule::instance;
    switch (state_PetPosition->CurrentState()) {
    case Locked:
        return toast(txt_OpenLevel->text());
    case Empty:
        return toast("请选择出战宠物");
    case Taken:
        return showPanel("PetTips", pets.GetPetVoByPosition(petPosition));
    case Replaceable:
        // Without a waiting pet the click sends nothing.
        if (auto waiting = pets.petPanelData.petVo)
            pets.SendPetInBattle(waiting->id, petPosition, endReplacing);
    }
}

void PetComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto pet = recordOf<NetProto::PetVo>(item);
    if (!pet)
        return;
    showPet(pet, itemIcon, badge);
    onClick(button, [pet] { showPanel("PetTips", pet); });
}

void PetPanel::OnInit()
{
    HOTFIX(OnInit);
    pet_TileView->Init();
    onClick(btn_Return, endReplacing);
}

void PetPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshPet, [self = Ref(this)] { self->RefreshData(); });
    Event.fireEvent(EventID::OnRefreshPet);
    rTModel->SetLocalPlayer();
}

void PetPanel::OnHide()
{
    HOTFIX(OnHide);
    endReplacing();
}

void PetPanel::RefreshData()
{
    HOTFIX(RefreshData);
    auto& pets = *PetModule::instance;
    // A copy, because erase_if would otherwise take the fighting pets out of the module's own
    // list.
    auto pack = pets.petLoginInfoVo.petVos;
    std::erase_if(pack, [](auto& pet) { return pet->position != PetPosition::PACK; });
    txt_Capacity->setText(filled("{0}/{1}", pack.size(), pets.PetServiceMaxPetNum()));
    ShowModels();
    for (auto& position : petPositionsItem)
        position->SetData();
    auto& [isReplacing, waiting] = pets.petPanelData;
    stateRoot->SetState(isReplacing);
    // While a pet waits for its position the list is not filled again; the icon and fight value of
    // that pet are set instead.
    if (!isReplacing) {
        pet_TileView->SetDatas(pack);
    } else if (waiting) {
        showPet(waiting, commonIcon);
        txt_Fight->setText(filled("{0}", waiting->fight));
    }
}

void PetPanel::ShowModels()
{
    HOTFIX(ShowModels);
    for (size_t view = 0; view < rTModels.size(); ++view) {
        // Two views share a position: 0 and 2 take position 0, 1 and 3 take position 1. A pet of
        // type 3 at position 1 is hidden in view 1, which is for type 0, and shown in view 3.
        auto pet = PetModule::instance->GetPetVoByPosition(PetPosition(view % 2));
        auto data = pet ? std::make_unique<PetData>(pet) : nullptr;
        bool isShown = data && (data->petConfigLO->petType == 0) == (view < 2);
        setShown(rTModels[view], isShown);
        if (isShown)
            rTModels[view]->Set(data->GetModelId());
    }
}

} // namespace TQ::UI
