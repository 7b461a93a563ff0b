#pragma once
#include "engine/reflection/hotfix.h"
#include "engine/script/script_domain.h"

namespace qel {

/// Lets a replacement run the body that it replaced. The loader puts one into each static field of
/// the type "qel.Hotfix" that is named after a slot:
///
///     {"SendSign", function(self, day)
///         hot.SignFix.__Hotfix_SendSign:Invoke(self, day + 1)
///     end, static = true}
///
/// A failure is logged and answers none.
class Hotfix {
public:
    explicit Hotfix(hotfix::Slot* field = nullptr) : field(field) {}
    /// Replaces the client's method by a static one of the hot type, of the same name unless it is
    /// given. An overload is named with its number: "Play_1". Without both of them nothing happens.
    static Hotfix Replace(const std::string& srcType, const std::string& funName,
                          const std::string& hotType, const std::string& hotName);

    /// Takes what the replacement was given: the object, unless the method is static, and then the
    /// arguments, or the list with all of them.
    Any Invoke(MoreArguments& args) const;
    /// Meanwhile every call of the method runs its own body.
    Any Run(const std::function<Any()>& action) const;
    void Release() const;

    Ptr<hotfix::Slot> field;
    REFLECT(Hotfix, Replace, Invoke, Run, Release)
};

} // namespace qel
