#pragma once
#include "engine/reflection/hotfix.h"

/// What a script says about a type or a member: a name with values.
struct ScriptAttribute {
    std::string name; // "qel.ReplaceType"
    std::vector<Any> arguments;
};

struct ScriptType;

struct ScriptMethod {
    std::string name;
    bool isStatic = false;
    int32_t parameters = 0; // without the object
    std::vector<ScriptAttribute> attributes;
    ScriptType* owner = nullptr;
};

struct ScriptField {
    std::string name;
    std::string type; // "int", "string", "int[]", "list<TQ.Foo>", a full name; empty: any value
    bool isStatic = false;
    std::vector<ScriptAttribute> attributes;
};

/// A class that a script defines.
struct ScriptType {
    std::string fullName; // "hot.hotApp", nested ones "hot.Outer+Inner"
    std::string baseName; // of a script type or a native one; empty: none
    ScriptType* base = nullptr;
    std::vector<ScriptAttribute> attributes;
    std::vector<ScriptField> fields;
    std::vector<ScriptMethod> methods;
    /// The classes whose objects a constructor takes; "" is the one without argument.
    std::vector<std::string> constructors;
    /// Of a message: what `Hot.NetProto.GuildVo{wins = 4}` makes.
    const Type* record = nullptr;

    /// Own members first, then those of the bases. Null if there is none.
    const ScriptMethod* method(std::string_view name) const;
    const ScriptField* field(std::string_view name) const;
    const ScriptAttribute* attribute(std::string_view name) const;
    bool is(const ScriptType& other) const;
};

/// An object of a script type. Native code holds it by shared_ptr like any other value.
class ScriptObject {
public:
    virtual ~ScriptObject() = default;
    virtual ScriptType& type() const = 0;
    REFLECT(ScriptObject)
};

/// A function that a script handed over.
class ScriptFunction {
public:
    virtual ~ScriptFunction() = default;
    virtual Any call(std::span<Any> args) = 0;
    REFLECT(ScriptFunction)
};

/// Stands last in a method that scripts call with any number of arguments.
struct MoreArguments : AnyList {
    using AnyList::AnyList;
};

/// The value as one of the wanted type, as the place that takes it needs it. Throws BadValue.
Any fittedTo(const Type& wanted, const Any& value, std::string_view where);

/// The object itself behind pointers and inside values, with its real class. Null if there is none.
void* objectBehind(void* value, const Type*& type);

/// Raised by a script, or because it took too many steps or too much memory.
class ScriptError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// An interpreter with everything that was loaded into it. Destroying it releases all. Main thread
/// only. Exceptions of native code that a script calls come out of the script unchanged.
class IScriptDomain {
public:
    virtual ~IScriptDomain() = default;

    /// Refuses, with a line in the log, whatever is no source text of types.
    virtual bool load(ByteView source) = 0;
    /// Puts back the client's functions that scripts have replaced by an assignment, and lets go of
    /// what the static fields hold, which may be the domain itself.
    virtual void release() = 0;
    /// In the order of the text.
    virtual std::span<ScriptType* const> types() const = 0;
    ScriptType* find(std::string_view fullName) const;

    /// With the constructor that takes `parent`, if there is one, else with the plain one. None if
    /// the type has neither.
    virtual Any construct(ScriptType& type, const Any* parent = nullptr) = 0;
    /// `self` is none for static methods.
    virtual Any invoke(const ScriptMethod& method, const Any& self, std::span<Any> args) = 0;
    virtual Any get(const ScriptField& field, ScriptType& type, const Any& self) = 0;
    virtual void set(const ScriptField& field, ScriptType& type, const Any& self,
                     const Any& value) = 0;
};

/// Runs Lua 5.4 source text that returns a list of types:
///
///     return {{
///       name = "hot.SignFix", base = "hot.Base",
///       attributes = {{"qel.ReplaceType", "TQ.SignModule"}},
///       fields = {{"count", "int"}, {"__Hotfix_SendSign", "qel.Hotfix", static = true}},
///       methods = {
///         {"SendSign", function(self, day) ... end, static = true,
///          attributes = {{"qel.ReplaceFunction"}}},
///       },
///       constructors = {{"", function(self) end}, {"TQ.HotModule", function(self, parent) end}},
///     }}
///
/// Native classes are reached by their names (TQ.SignModule.instance:SendSign(3)); of the libraries
/// there are string, table, math, utf8 and coroutine. A call may take so many steps and the whole
/// so much memory, then it fails.
std::unique_ptr<IScriptDomain> makeLuaDomain();
