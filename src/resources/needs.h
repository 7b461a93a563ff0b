#pragma once
#include "engine/reflection/need.h"

#include <cstdint>
#include <functional>
#include <string>

class Component;

/// What resources ask of the floors above.
namespace needs {

inline Need<std::string(const std::string& text)> translate{[](auto& text) { return text; }};

/// Reads the player's settings; false on the first run, when there are none.
inline Need<bool()> loadSettings{[] { return false; }};
/// So that the next run is the first one again.
inline Need<void()> forgetSettings{[] {}};
/// The player's language in the device's numbering, from the settings.
inline Need<int32_t()> language{[] { return 40; }};
inline Need<void(int32_t code)> saveLanguage{[](int32_t) {}};
inline Need<void()> applyResolution{[] {}};
inline Need<void()> initDevice{[] {}};

/// Runs the stored hot fixes; false if they take the start-up over from here.
inline Need<bool()> loadHotfix{[] { return true; }};

inline Need<bool()> applicationExists{[] { return false; }};
inline Need<bool(const std::string& name)> panelExists{[](auto&) { return false; }};
/// Whether any panel is on its way.
inline Need<bool()> panelsLoading{[] { return true; }};
/// Shows a dialog with one button. Answers what tells whether it is still there; none if there are
/// no dialogs yet.
inline Need<std::function<bool()>(const std::string& title, const std::string& text,
                                  const std::string& button, bool closable,
                                  std::function<void()> action)>
    oneButton{[](auto&&...) { return nullptr; }};

/// While it is held, the screen can be tapped although the client waits for something.
inline Need<Lease()> liftBlocker{[] { return nullptr; }};

/// Shows what follows the language inside a component that only the interface knows.
inline Need<void(Component& component)> localize{[](Component&) {}};

} // namespace needs
