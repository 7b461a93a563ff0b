/*
 * Adds shadows and outlines to the end part of a mesh by repeating its triangles beneath it in
 * another colour. `layBelow` turns the indexed mesh into a plain list of triangle corners, makes
 * one pass for each copy and builds the mesh anew from the list. What lies before `start` keeps
 * its place and colour, but is unshared as well.
 */
#include "ui/richtext/mesh_effects.h"

namespace QEL {

void Effect::ApplyShadow(std::vector<Vertex>& verts, Color32 color, size_t start, size_t end,
                         float x, float y)
{
    verts.reserve(verts.size() + (end - start));
    ApplyShadowZeroAlloc(verts, color, start, end, x, y);
}

void Effect::ApplyShadowZeroAlloc(std::vector<Vertex>& verts, Color32 color, size_t start,
                                  size_t end, float x, float y)
{
    for (size_t i = start; i < end; ++i) {
        // The original goes to the end and its old slot becomes the shadow, which is therefore
        // drawn first. The reference is taken only afterwards, as `push_back` may move the
        // vertices.
        verts.push_back(Vertex(verts[i]));
        Vertex& shadow = verts[i];
        shadow.position += {x, y};
        // The opacities multiply, so a faded glyph casts a faded shadow: 128 and 128 give 64.
        shadow.color = {color.r, color.g, color.b, uint8_t(color.a * shadow.color.a / 255)};
    }
}

/// Each copy lies over those before it, and the original over all.
static void layBelow(MeshBuilder& vh, size_t start, Color32 color,
                     std::initializer_list<Vector2> places)
{
    size_t end = vh.indexCount();
    if (start >= end)
        return;
    std::vector<Vertex> verts;
    size_t length = end - start;
    // Room for all passes at once: six indices from 0 with four places need 6 + 24 = 30.
    verts.reserve(end + length * places.size());
    // One vertex for each index makes `start`, which counts indices, a valid position in `verts`.
    for (uint32_t index : vh.indices)
        verts.push_back(vh.vertices[index]);
    for (Vector2 place : places) {
        Effect::ApplyShadowZeroAlloc(verts, color, start, start + length, place.x, place.y);
        // The originals now lie one length further on, and the next pass must work on them. With a
        // length of 6, the first pass colours 0 to 5 and the second 6 to 11.
        start += length;
    }
    vh.clear();
    vh.addTriangleStream(verts);
}

void Effect::Shadow(MeshBuilder& vh, size_t start, const Color& effectColor, Vector2 effectDistance)
{
    layBelow(vh, start, effectColor, {effectDistance});
}

void Effect::Outline(MeshBuilder& vh, size_t start, const Color& effectColor,
                     Vector2 effectDistance)
{
    Vector2 d = effectDistance;
    // Four copies, one towards each corner, so the part ends up with five times its corners.
    layBelow(vh, start, effectColor, {d, {d.x, -d.y}, {-d.x, d.y}, -d});
}

void Effect::Apply(MeshBuilder& vh, size_t start, const TextConfig& config)
{
    // Any other effect type leaves the mesh as it is, its shared vertices included.
    if (config.effectType == EffectType::Shadow)
        Shadow(vh, start, config.effectColor, config.effectDistance);
    if (config.effectType == EffectType::Outline)
        Outline(vh, start, config.effectColor, config.effectDistance);
}

} // namespace QEL
