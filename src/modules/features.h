#pragma once
#include "app/module/module_factory.h"

/// All features, in the order of their creation: by their ids, the GM's last.
std::vector<TQ::ModuleFactory> features();
