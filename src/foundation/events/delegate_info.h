#pragma once
#include "engine/reflection/type_name.h"

namespace XTools::Utility {

/// "SignModule.Start" for a callback that was written there.
std::string writtenIn(const char* compilerText);
/// "method target:null SignModule.Start" for a callback that was written there.
std::string describeCallback(const char* compilerText);

/// Lambdas never are; pointers and std::function can be.
template <class F>
bool isEmptyCallback(const F& callback)
{
    if constexpr (std::is_pointer_v<F> || std::is_member_pointer_v<F> ||
                  requires { typename F::result_type; })
        return callback == nullptr;
    else
        return false;
}

template <class F>
std::string GetDelegateInfo(const F& callback)
{
    return isEmptyCallback(callback) ? "null" : describeCallback(typeid(F).name());
}

} // namespace XTools::Utility
