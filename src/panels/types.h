/*
 * Declares the entry point that registers the types of all panels, and the functions per folder
 * that it is built from.
 */
#pragma once

// Calls each function below, then registers the data structs.
void registerPanelTypes();

// The list of each folder:
void registerWidgetTypes();
void registerSocialPanelTypes();
void registerBattlePanelTypes();
void registerSkillPanelTypes();
void registerEquipPanelTypes();
void registerPlayerPanelTypes();
void registerSectPanelTypes();
void registerPartnerPanelTypes();
void registerCardPanelTypes();
void registerPetPanelTypes();
void registerLoginPanelTypes();
void registerModePanelTypes();
void registerActivityPanelTypes();
void registerWelfarePanelTypes();
void registerMainPanelTypes();
void registerShopPanelTypes();
void registerDebugPanelTypes();
