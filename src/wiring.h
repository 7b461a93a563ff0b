#pragma once

/// Fills in what the lower floors ask of the higher ones, and makes all classes known to content
/// and scripts. Called once before the first scene, and by tests for each client.
void wireClient();
