/*
 * Gathers what scripts can name into one text, all of it in the constructor of Names; text() only
 * prints the result. The passes depend on their order: described types, then replaceable slots,
 * then plain methods, then what comes from bases. They share a map from class name to a sorted set
 * of lines, so equal lines fold into one and the output is in alphabetical order.
 */
#include "app/hot/script_names.h"

#include "engine/reflection/adapt.h"
#include "engine/script/members.h"
#include "engine/text/text.h"

namespace qel {
namespace {

// A static method with two parameters, the second of them an answer, becomes "static Name(a, b&)".
std::string call(std::string_view name, const Method& method)
{
    std::string parameters;
    for (auto parameter : method.parameters)
        parameters += (parameters.empty() ? "" : ", ") + plainName(parameter->type()) +
                      (parameter->isAnswer() ? "&" : "");
    return filled("{0}{1}({2})", method.isStatic ? "static " : "", name, parameters);
}

/// The members of every class by the class's name.
class Names {
public:
    Names()
    {
        for (auto type : members::types())
            describe(*type);
        for (auto slot : hotfix::slots())
            addReplaceable(*slot);
        // The slots have to be known by now: a method that has one is listed with its star already
        // and must not appear again as a plain line.
        members::eachMethod([this](std::string_view owner, const Method& method) {
            bool isReplaceable = replaceable_.contains(filled("{0}.{1}", owner, method.name));
            if (!isReplaceable)
                add(owner, call(method.name, method));
        });
        // Comes last because it copies lines that the passes above have gathered. A type without
        // an id has no class to walk through, and inherit() reads the id unchecked.
        for (auto type : members::types())
            if (type->id)
                inherit(*type);
    }

    std::string text() const
    {
        std::string all;
        for (auto& [name, members] : classes_) {
            all += name + members.base + "\n";
            for (auto& member : members.lines)
                all += "    " + member + "\n";
        }
        return all;
    }

private:
    // Either empty or ready to follow the class's name, as " : Base".
    struct Members {
        std::string base;
        std::set<std::string> lines;
    };

    void describe(const Type& type)
    {
        // Makes the entry even if nothing is added to it, so a class without fields still shows
        // its name.
        auto& members = classes_[std::string(type.name)];
        if (auto base = type.base())
            members.base = filled(" : {0}", base->name);
        for (auto& field : type.fields)
            members.lines.insert(filled("{0}{1}: {2}", field.fixed ? "static " : "", field.name,
                                        plainName(field.type())));
        if (type.enumeration)
            for (auto& [name, value] : type.enumeration())
                members.lines.insert(filled("{0} = {1}", name, value));
    }

    void addReplaceable(const hotfix::Slot& slot)
    {
        std::string_view name = slot.name(); // "__Hotfix_Play_1", "_c__Hotfix_ctor"
        bool isConstructor = name.starts_with("_c");
        // Cuts nine characters: "__Hotfix_Play_1" becomes "Play_1". What is left of a
        // constructor's name goes unused, as that is listed as "new". The name must not be shorter
        // than the cut.
        name.remove_prefix(std::string_view("__Hotfix_").size());
        // The key has the method's own name, not the slot's with its suffix, because the
        // constructor compares it with the names from eachMethod().
        replaceable_.insert(filled("{0}.{1}", slot.owner(), slot.method().name));
        add(slot.owner(), "* " + call(isConstructor ? "new" : name, slot.method()));
    }

    /// What a class has from a base that its description leaves out counts as its own.
    void inherit(const Type& type)
    {
        auto eachBase = [](const Type* type, auto visit) {
            eachClass(*type->id, nullptr, [&](const std::type_info& base, void*) {
                visit(className(base));
                return false;
            });
        };
        // Names whose lines are not copied: the class itself, and what the walk from its described
        // base visits, since the listing names that base already.
        std::set<std::string_view> told{type.name};
        if (auto base = type.base())
            eachBase(base, [&](std::string_view name) { told.insert(name); });
        eachBase(&type, [&](std::string_view name) {
            auto base = told.contains(name) ? classes_.end() : classes_.find(std::string(name));
            if (base != classes_.end())
                classes_[std::string(type.name)].lines.insert(base->second.lines.begin(),
                                                              base->second.lines.end());
        });
    }

    void add(std::string_view owner, std::string line)
    {
        classes_[std::string(owner)].lines.insert(std::move(line));
    }

    std::map<std::string, Members> classes_;
    std::set<std::string> replaceable_;
};

} // namespace

std::string ScriptNames()
{
    return Names().text();
}

} // namespace qel
