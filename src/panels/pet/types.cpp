/*
 * Passes the types of the pet panels, their rows and their tips to registerTypes in one call, so a
 * new one needs its own entry here.
 */
#include "panels/types.h"

#include "panels/pet/pet_devour.h"
#include "panels/pet/pet_panel.h"
#include "panels/pet/pet_tips.h"

using namespace TQ::UI;

void registerPetPanelTypes()
{
    registerTypes({
        &typeOf<PetComponent>(),
        &typeOf<PetDevourComponent>(),
        &typeOf<PetDevourSelectComponent>(),
        &typeOf<PetDevourSelectTips>(),
        &typeOf<PetDevourTips>(),
        &typeOf<PetPanel>(),
        &typeOf<PetPositionItem>(),
        &typeOf<PetTips>(),
    });
}
