#pragma once
#include "app/module/module_factory.h"

/// All features, in the order of their creation: by their ids, the GM's last.
std::vector<TQ::ModuleFactory> features();
/// Ends the last modules, which their classes' `instance`s still hold. They must not outlive
/// `main`, where the hooks of their methods may be gone before them.
void forgetFeatures();
