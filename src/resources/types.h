#pragma once

/// The classes of this floor that templates may name.
void registerResourceTypes();
