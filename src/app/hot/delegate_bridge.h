#pragma once
#include "engine/reflection/hotfix.h"
#include "engine/script/script_domain.h"

namespace IL {

/// What a filled hook slot holds: it carries the method's call to the script's static method.
///
/// The replacement gets the object, unless the method is static, and then the arguments. That of a
/// method that answers through a parameter gets them in one list, without that parameter, and
/// leaves the answer in the list's second place. Where there are several answers or no result, what
/// the caller has there already follows the other arguments, so that it can be changed, too:
///
///     {"TryGet", function(args)
///         local map, key = args[1], args[2]
///         args[2] = "found"
///         return true
///     end, static = true}
class DelegateBridge {
public:
    using Method = std::function<Any(std::span<Any> args)>;

    explicit DelegateBridge(Method methodInfo) : methodInfo(std::move(methodInfo)) {}
    /// Keeps the scripts: a slot may outlive their release.
    DelegateBridge(Shared<IScriptDomain> domain, const ScriptMethod& method);

    void Fill(hotfix::Slot& slot) const;
    /// Runs the replaced body with such a list, and leaves the answer there.
    static Any CallOriginal(hotfix::Slot& slot, AnyList& paramList);

private:
    Any Run(const hotfix::Slot& slot, std::span<Any> args) const;
    Any Invoke(std::span<Any> args) const;
    Any InvokeSession(const hotfix::Slot& slot, std::span<Any> args) const;

    Method methodInfo;
    std::string name = "a replacement"; // in the log
};

} // namespace IL
