#pragma once

/// Lets templates and scripts name the classes of this folder.
void registerUiTypes();
