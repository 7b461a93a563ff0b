#pragma once
#include "engine/draw/draw_list.h"

/// The content of a canvas, kept from frame to frame. What shares material, texture, clip and
/// stencil becomes one mesh, as far as nothing between covers it.
///
///     if (changed) {
///         group.clear();
///         for (auto& graphic : graphics) // in drawing order
///             group.add({...});
///     }
///     group.draw(pass, order); // each frame; costs no mesh work
class DrawGroup {
public:
    struct Item {
        const MeshBuilder* mesh = nullptr; // copied
        std::optional<Rect> bounds;        // of the mesh, if they are known
        Matrix4 place;                     // of the mesh in the canvas
        Material* material = nullptr;
        Texture* texture = nullptr; // none: the material's main texture
        Color color;                // multiplied with that of the vertices: opacity
        std::optional<Rect> clip;   // in the canvas
        Stencil stencil;
    };

    void clear();
    void add(const Item& item);
    /// `order` brings sorting order, depth, hierarchy, and the place of the canvas in the world.
    void draw(DrawPass& pass, const DrawCommand& order);
    size_t batchCount() const { return used_; }

private:
    struct Batch {
        DrawCommand command;
        MeshBuilder building;
        std::unique_ptr<Mesh> mesh;
        std::vector<Rect> covered; // by each item
        bool isFinished = false;
    };
    Batch& batchFor(const Item& item, const Rect& covered);
    Batch& startBatch(const Item& item);

    std::vector<Batch> batches_; // and spare ones, whose memory the next content uses
    size_t used_ = 0;
};
