#pragma once
#include "engine/script/lua_values.h"

namespace lua {

/// The place of a native value: a value of its own, or a part of another view. Scripts reach its
/// members, items and methods by name.
struct View {
    Any own;
    std::optional<Ref<Referable>> life;   // of an object that `own` only points at
    std::shared_ptr<View> whole;          // of a part
    const Field* field = nullptr;         // the part is a member
    Any key;                              // or the item under this index or key
    const void* origin = nullptr;         // where the caller has what `own` is an unchanged copy of
    std::shared_ptr<const bool> hasEnded; // of the call that it was lent for, if any
    Any twin;                             // the index of an item's copy, while both are the same

    /// The object itself, behind pointers and with its real class. Null once it is gone, as the
    /// item of a list that has shrunk.
    void* resolve(const Type*& type) const;
    bool isGone() const { return isOver() || (life && !*life); }
    /// It was lent for a call that has ended. A copy stays.
    bool isOver() const;
    /// The value as an argument, where it lies. It must stay on the stack for that long.
    Any argument() const;
    /// None of what is gone, or can't be copied.
    Any copy() const;
    /// A script is about to change the value, or a part of it.
    void touch();
    /// It may change, and its copy in the list does not.
    void leaveTwin();

private:
    void* place(const Type*& type) const;
};

using ViewPtr = std::shared_ptr<View>;

void openViews(lua_State* state);
/// An object that is there already keeps its view, so that tables can have it as a key.
void pushView(lua_State* state, const Any& value);
void pushStaticMember(lua_State* state, const Field& field);
/// Null for anything else.
ViewPtr* testView(lua_State* state, int index);
/// The view of a record that the script holds itself; else null.
ViewPtr* recordAt(lua_State* state, int index);

/// Throws ScriptError if the value does not fit.
void setValue(const Type& type, void* target, const Any& value, std::string_view where);

} // namespace lua
