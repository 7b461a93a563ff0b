#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

class SceneObject;

enum class RebuildPhase : uint8_t {
    None,
    Layout,   // sizes and places
    PreRender // meshes and materials
};

class CanvasElement;

/// The rebuild of all screens, after the late updates of each frame. What is added during the
/// rebuild waits for the next one; adding twice does nothing.
namespace rebuilding {

void add(CanvasElement& element);
/// The group that this object stands in, or is, places its children anew.
void addLayout(SceneObject& object);
/// What runs at this moment.
RebuildPhase phase();

/// Settles the sizes and places below the object at once.
void layOut(SceneObject& object);
/// The same for what was marked around or below it; costs nothing when nothing was.
void settle(SceneObject& object);

// The steps of a frame:
void runLayout();
void runGraphics();
/// Rebuilds these at once, whether they are marked or not.
void runGraphics(const std::vector<CanvasElement*>& some);

} // namespace rebuilding

/// What marks itself when it has changed, and is rebuilt once in that frame.
class CanvasElement {
public:
    virtual void rebuild(RebuildPhase phase) = 0;

protected:
    CanvasElement() = default;
    CanvasElement(const CanvasElement&) = delete;
    virtual ~CanvasElement();

private:
    friend void rebuilding::add(CanvasElement&);
    friend void rebuilding::runGraphics();
    size_t place_ = 0; // in the queue, from 1
};
