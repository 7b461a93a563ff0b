/*
 * Connects the methods of a script domain to the hot fix slots of the client. AutoReplace walks
 * over the script types; for each, Replacing picks the static methods marked for replacement on
 * this platform, works out class and slot from the attributes, and fills the slot through a
 * DelegateBridge. One map of filled slots runs through all types, so that a slot taken twice is
 * noticed. Its keys are the result.
 */
#include "app/hot/auto_replace.h"

#include "app/hot/delegate_bridge.h"
#include "app/hot/hotfix.h"
#include "app/hot/l.h"
#include "app/hot/type_table.h"
#include "engine/platform/device.h"

namespace qel {
namespace {

constexpr std::string_view slotPrefix = "__Hotfix_";

/// The texts of an attribute, of all of them if it stands there several times.
std::vector<std::string> textsOf(const std::vector<ScriptAttribute>& attributes,
                                 std::string_view name)
{
    std::vector<std::string> texts;
    for (auto& attribute : attributes)
        if (attribute.name == name)
            for (auto& argument : attribute.arguments)
                texts.push_back(argument.text());
    return texts;
}

// No platform attribute means every platform; otherwise the present one must be among the texts.
bool isForThisPlatform(const std::vector<ScriptAttribute>& attributes, const std::string& whose)
{
    auto platforms = textsOf(attributes, "qel.Platform");
    std::string current = toText(device::platform());
    if (platforms.empty() || std::ranges::count(platforms, current))
        return true;
    L::LogWarningFormat("platorms:{0} type:{1} not hotfix!", current, whose);
    return false;
}

/// The client's class of that name. Scripts may write nested classes with a "/" or "+".
const NamedType* clientType(std::string name)
{
    // Both spellings are tried: "A/B" becomes "A+B", and then "A.B" if no such type is known.
    std::ranges::replace(name, '/', '+');
    if (!IL::Help::TryGetTypeByFullName(name))
        std::ranges::replace(name, '+', '.');
    return IL::Help::GetTypeByFullName(name);
}

bool isSlotName(std::string_view name)
{
    return name.starts_with(slotPrefix) || name.starts_with("_c" + std::string(slotPrefix));
}

/// Each slot with the method that stands in it now.
using Filled = std::map<hotfix::Slot*, std::string>;

class Replacing {
public:
    Replacing(Shared<IScriptDomain> domain, ScriptType& type)
        : domain_(std::move(domain)), type_(type)
    {
    }

    void run(Filled& filled)
    {
        auto names = textsOf(type_.attributes, "qel.ReplaceType");
        if (!names.empty())
            byDefault_ = clientType(names[0]);
        if (!isForThisPlatform(type_.attributes, type_.fullName))
            return;
        for (auto& method : type_.methods)
            if (isReplacement(method))
                replace(method, filled);
    }

private:
    bool isReplacement(const ScriptMethod& method) const
    {
        auto says = [](auto& attribute) { return attribute.name == "qel.ReplaceFunction"; };
        if (std::ranges::none_of(method.attributes, says))
            return false;
        if (!method.isStatic)
            L::LogErrorFormat("type:{0} method:{1} is not static fun!", type_.fullName,
                              method.name);
        return method.isStatic &&
               isForThisPlatform(method.attributes, type_.fullName + "." + method.name);
    }

    void replace(const ScriptMethod& method, Filled& filled) const
    {
        auto target = byDefault_;
        std::string slotName = std::string(slotPrefix) + method.name;
        // A text with a slot prefix names the slot, any other the class, and the last of each kind
        // counts. Without texts, a method Open takes the class of qel.ReplaceType and the slot
        // __Hotfix_Open.
        for (auto& text : textsOf(method.attributes, "qel.ReplaceFunction"))
            if (isSlotName(text))
                slotName = text;
            else
                target = clientType(text);
        if (!target)
            return L::LogErrorFormat("type:{0} method:{1} not set srcType!", type_.fullName,
                                     method.name);
        auto slot = hotfix::find(target->fullName, slotName);
        if (!slot)
            return L::LogErrorFormat("hotType:{0} method:{1} not find srcType:{2}.{3} hot field!",
                                     type_.fullName, method.name, target->fullName, slotName);
        std::string name = type_.fullName + "." + method.name;
        // try_emplace leaves an earlier name in place, so the warning can still tell whose method
        // is displaced; only then is the new name written. The slot is noted before Fill, so it
        // stays in the result even if Fill throws.
        auto [before, isFirst] = filled.try_emplace(slot, name);
        if (!isFirst)
            L::LogWarningFormat("{0} and {1} replace {2}.{3}, and only the second one runs",
                                before->second, name, slot->owner(), slot->method().name);
        before->second = name;
        ::IL::DelegateBridge(domain_, method).Fill(*slot);
        handOver(*slot, slotName);
    }

    /// Gives the replacement the way back to the body that it replaces.
    void handOver(hotfix::Slot& slot, const std::string& slotName) const
    {
        // The script class asks for this with a static field named like the slot and of type
        // qel.Hotfix; without one nothing is set.
        auto field = type_.field(slotName);
        if (field && field->isStatic && field->type == "qel.Hotfix")
            domain_->set(*field, type_, {}, std::make_shared<Hotfix>(&slot));
    }

    Shared<IScriptDomain> domain_;
    ScriptType& type_;
    const NamedType* byDefault_ = nullptr;
};

} // namespace

std::set<hotfix::Slot*> AutoReplace(const Shared<IScriptDomain>& domain)
{
    Filled filled;
    // Each type has its own Guard, so a fault ends the work on that type while the others go on.
    // Slots it filled before stay filled and listed.
    for (ScriptType* type : domain->types())
        L::Guard([&] { Replacing(domain, *type).run(filled); });
    std::set<hotfix::Slot*> slots;
    for (auto& [slot, method] : filled)
        slots.insert(slot);
    return slots;
}

} // namespace qel
