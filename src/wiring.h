#pragma once

/// Fills in what the lower floors ask of the higher ones, and makes all classes known to content
/// and scripts. Called once before the first scene, and by tests for each client.
void wireClient();
/// After the engine's end: the last modules must not outlive `main`, where the hooks of their
/// methods may be gone before them.
void forgetFeatures();
