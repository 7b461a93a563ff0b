#pragma once
#include "config/needs.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class SceneObject;
namespace TQ {
struct ModuleFactory;
enum class GAType : int32_t;
} // namespace TQ

/// What the application shell asks of the floors above.
namespace needs {

// the interface
/// Calls back for each clicked object before the object hears of it, the highest priority first;
/// false ends that, and so does the end of the answered token.
inline Need<Lease(std::function<bool(Ptr<SceneObject> clicked)> function, int32_t priority)>
    interceptClicks{[](auto&&...) { return nullptr; }};

/// A panel that the player sees.
struct VisiblePanel {
    int32_t cameraType; // 1 stands before 0
    int32_t depth;
    std::function<bool()> OnEscapeKey; // whether it takes the key
};
inline Need<std::vector<VisiblePanel>()> visiblePanels{[] { return std::vector<VisiblePanel>(); }};
inline Need<void()> hideAllPanels;
inline Need<void()> closeDialogs;

// battles
inline Need<void()> initBattle{[] {}};
inline Need<void()> releaseBattle{[] {}};
inline Need<void(int32_t id)> beginChapter{[](int32_t) {}};
inline Need<void()> showCamera{[] {}};
inline Need<void()> initHitFlash{[] {}};

// the feature modules
inline Need<void()> releaseServerTimer{[] {}};
/// Tells the server that a new role has entered the first chapter.
inline Need<void()> reportNewbie{[] {}};
/// In the order of their creation.
inline Need<std::vector<TQ::ModuleFactory>()> features;
/// Whether the player has done that: passed a dungeon, collected so much.
inline Need<bool(TQ::GAType type, int32_t condition)> achieved{[](auto, auto) { return false; }};

} // namespace needs
