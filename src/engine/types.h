#pragma once

/// Lets content and scripts name the engine's components.
void registerEngineTypes();
