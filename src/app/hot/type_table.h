#pragma once
#include "engine/script/script_domain.h"

namespace qel {

/// A type that scripts and their callers name: one of the hot-fix assembly, or the client's.
struct NamedType {
    std::string fullName;
    ScriptType* hot = nullptr;
    Shared<IScriptDomain> domain; // of a hot type
    const Type* native = nullptr; // null too for a class that only has hook slots

    bool exists() const { return !fullName.empty(); }
};

} // namespace qel

/// The table of all types by their full names. It is empty until the hot fixes are loaded.
namespace qel::IL::Help {

void Init(const Shared<IScriptDomain>& domain);
void ReleaseAll();

/// Null, with a line in the log, for a name that nobody has.
const NamedType* GetTypeByFullName(std::string_view fullName);
const NamedType* TryGetTypeByFullName(std::string_view fullName);
void ForEach(const std::function<void(const NamedType&)>& visit);

/// With the constructor that takes `parent`, if there is one, else with the plain one.
Any CreateInstaince(const NamedType& type, const Any* parent = nullptr);
/// What stands where nothing is yet: 0, an empty text or list, a new object.
Any Create(const NamedType& type);

} // namespace qel::IL::Help
