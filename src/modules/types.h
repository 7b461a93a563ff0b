#pragma once

/// Lets content and scripts name the classes of this floor.
void registerModuleTypes();
