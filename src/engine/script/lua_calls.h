#pragma once
#include "engine/script/lua_values.h"
#include "engine/script/members.h"

/// How scripts call native code.
namespace lua {

/// Answers the result, and then what the method left in its arguments. Those are on top of the
/// stack.
int callWith(lua_State* state, const Method& method, void* self, AnyList args);
/// `self` and `type` are none where the call names only a class.
int callBest(lua_State* state, const members::Overloads& methods, void* self, const Type* type,
             AnyList args);

/// A function that calls the methods. The object or class that has them is at 1 on the stack.
void pushMethod(lua_State* state, const members::Overloads& methods);
void pushStaticMethod(lua_State* state, const members::Overloads& methods);

/// Lets plain values be called as methods: `object:count()` and `object.count` are the same,
/// whether the client computes the count or only keeps it.
void openPlainCalls(lua_State* state);
int callPlainValue(lua_State* state);

} // namespace lua
