#pragma once

namespace qel {

/// Lets scripts build screens as the client's own code does:
///
///     local copy = shop.object:clone(shop.object.parent)
///     copy.box = {left = 20, bottom = 12, width = 90, height = 40}
///     copy.siblingIndex = 1
///     copy:find("Name"):get("Text").text = "Bazaar"
///     copy:add("Button").onClick:add(function() ... end)
void registerScriptObjects();

} // namespace qel
