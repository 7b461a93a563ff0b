#pragma once

void registerPanelTypes();

// The list of each folder:
void registerWidgetTypes();
void registerSocialPanelTypes();
void registerLoginPanelTypes();
void registerActivityPanelTypes();
void registerWelfarePanelTypes();
void registerMainPanelTypes();
