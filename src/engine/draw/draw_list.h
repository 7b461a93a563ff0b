#pragma once
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/draw/render_texture.h"

class Camera;
class SceneObject;

/// How many stencil masks stand around a mesh, and what it does to them.
struct Stencil {
    enum class Use : uint8_t {
        Test, // drawn inside of all `level` masks
        Push, // the mask itself: it becomes number `level` + 1
        Pop   // the same mesh again, behind the content: it goes back to `level`
    };
    uint8_t level = 0;
    Use use = Use::Test;
    bool visible = true; // a mask may show nothing itself

    bool operator==(const Stencil&) const = default;
};

/// One mesh on its way to the screen.
struct DrawCommand {
    // What decides the order within a camera, most important first:
    int32_t sortingOrder = 0;
    bool canvas = false;    // canvas content comes before renderers
    float depth = 0;        // along the view; farther ones first
    uint32_t hierarchy = 0; // SceneObject::order()

    Ref<Mesh> mesh;
    Ref<Material> material;
    Ref<Texture> texture;     // instead of the material's main texture
    bool textured = false;    // has one of its own: nothing is drawn once that is gone
    Color color;              // multiplied with that of the vertices
    Matrix4 place;            // of the mesh in the world
    std::optional<Rect> clip; // in the space of the mesh
    Stencil stencil;
};

/// What one camera draws in a frame: plain data, carried out by a DrawDevice.
struct DrawPass {
    Ref<Camera> camera; // none: canvases that lie over everything, in pixels
    Matrix4 view;       // world to camera, which looks along +z
    Matrix4 projection;
    Rect area;                 // in pixels of the target, y up
    Ref<RenderTexture> target; // none: the window
    std::optional<Color> clearColor;
    bool clearDepth = true;
    std::vector<DrawCommand> commands;

    /// The command's place in the order, and its matrix, from the object that it belongs to.
    DrawCommand at(const SceneObject& object, int32_t sortingOrder) const;
    /// False for what lies outside of an orthographic view.
    bool reaches(const Bounds& bounds) const;
    void sort();
};

/// Something that cameras show: a renderer, a canvas. Known from its construction on.
class Drawable {
public:
    /// Adds its commands, if this camera sees it. Runs in each frame for each camera.
    virtual void draw(DrawPass& pass) = 0;

    static const std::vector<Drawable*>& all();

protected:
    Drawable();
    Drawable(const Drawable&) = delete;
    virtual ~Drawable();

private:
    size_t index_;
};
