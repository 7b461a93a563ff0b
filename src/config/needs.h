#pragma once
#include "engine/any.h"
#include "engine/need.h"

/// What the tables and the translation ask of the floors above.
namespace needs {

/// Calls a static method of the scripts; a type or method that is not there is passed over.
inline Need<void(std::string_view type, std::string_view method)> callHot{[](auto, auto) {}};

/// Counts who waits: the spinner shows until as many calls with false have come.
inline Need<void(bool show)> waiting;
inline Need<void(std::string_view name, const AnyList& args, bool animated)> showPanel;
/// Hides what is visible, without animation, and destroys every panel.
inline Need<void()> destroyAllPanels;

/// The player's level in a skill; none before it is learnt.
inline Need<std::optional<int32_t>(int32_t skillId)> learntLevel{
    [](int32_t) { return std::optional<int32_t>(); }};
/// How many buffs with that id the local hero has.
inline Need<int32_t(int32_t buffId)> heroBuffCount;

} // namespace needs
