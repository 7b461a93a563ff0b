#pragma once
#include "engine/hotfix.h"
#include "engine/script/script_domain.h"

namespace IL {

/// What a filled hook slot holds: it carries the method's call to the script's static method.
///
/// The replacement gets the object, unless the method is static, and then the arguments. That of a
/// method that answers through a parameter gets all of them in one list, where it leaves the answer
/// in the parameter's place:
///
///     {"TryGet", function(args) args[3] = "found" return true end, static = true}
class DelegateBridge {
public:
    using Method = std::function<Any(std::span<Any> args)>;

    explicit DelegateBridge(Method methodInfo) : methodInfo(std::move(methodInfo)) {}
    /// Keeps the scripts: a slot may outlive their release.
    DelegateBridge(Shared<IScriptDomain> domain, const ScriptMethod& method);

    void Fill(hotfix::Slot& slot) const;

private:
    Any Invoke(std::span<Any> args) const;
    Any InvokeSession(std::span<Any> args) const;

    Method methodInfo;
};

} // namespace IL
