#pragma once
#include "engine/reflection/hotfix.h"

#include <cstdlib>

/// With SAME_METHODS=1 every test that brings no hot fix of its own gets this one. It must change
/// nothing.
inline bool hasSameMethods()
{
    return std::getenv("SAME_METHODS");
}

/// Replaces every method by one that runs the replaced body.
inline std::string sameMethods()
{
    std::map<std::string, std::string> slots;
    for (auto slot : hotfix::slots())
        slots[slot->owner()] += filled("'{0}', ", slot->name());
    std::string classes;
    for (auto& [owner, names] : slots)
        classes += filled("['{0}'] = {", owner) + names + "},\n";
    return "local classes = {" + classes + R"(}
        local types = {{name = 'hot.hotApp'}}
        for class, slots in pairs(classes) do
          local short, own = 'Same' .. #types
          local same = {name = 'hot.' .. short, fields = {}, methods = {},
                        attributes = {{'qel.ReplaceType', class}}}
          for i, slot in ipairs(slots) do
            same.fields[i] = {slot, 'qel.Hotfix', static = true}
            same.methods[i] = {'f' .. slot, function(...)
              own = own or hot[short]
              return own[slot]:Invoke(...)
            end, static = true, attributes = {{'qel.ReplaceFunction', slot}}}
          end
          types[#types + 1] = same
        end
        return types)";
}
