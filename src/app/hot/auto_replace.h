#pragma once
#include "engine/reflection/hotfix.h"
#include "engine/script/script_domain.h"

namespace qel {

/// Fills the hook slots that the attributes of the assembly's types name, and answers them. What is
/// wrong with a type or method is logged and leaves out that one alone.
std::set<hotfix::Slot*> AutoReplace(const Shared<IScriptDomain>& domain);

} // namespace qel
