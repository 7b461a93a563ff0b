#pragma once

/// Lets content and scripts name the classes of the interface.
void registerUiTypes();
