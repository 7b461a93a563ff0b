#pragma once
#include "engine/draw/mesh.h"
#include "ui/richtext/text_config.h"

/// Shadows and outlines: copies of a part of a mesh that lie below it in one colour.
namespace QEL::Effect {

/// From the builder's index `start` on. Its triangles share no vertices afterwards.
void Shadow(MeshBuilder& vh, size_t start, const Color& effectColor, Vector2 effectDistance);
void Outline(MeshBuilder& vh, size_t start, const Color& effectColor, Vector2 effectDistance);
/// The one that the text asks for.
void Apply(MeshBuilder& vh, size_t start, const TextConfig& config);

/// Moves and colours the vertices from `start` to `end`, and adds them to the end as they were.
void ApplyShadowZeroAlloc(std::vector<Vertex>& verts, Color32 color, size_t start, size_t end,
                          float x, float y);
/// The same, after making room for them at once.
void ApplyShadow(std::vector<Vertex>& verts, Color32 color, size_t start, size_t end, float x,
                 float y);

} // namespace QEL::Effect
