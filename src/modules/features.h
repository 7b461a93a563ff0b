#pragma once
#include "app/module/module_factory.h"

/// All features, in the order of their creation.
std::vector<TQ::ModuleFactory> features();
