#pragma once

/// Lets content and scripts name the screens.
void registerPanelTypes();
