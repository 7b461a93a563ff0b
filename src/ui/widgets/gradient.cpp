/*
 * Recolours a finished mesh by height, from the bottom colour at its lowest vertex to the top
 * colour at its highest.
 */
#include "ui/widgets/gradient.h"

#include "engine/reflection/hotfix.h"

static Color32 between(Color32 a, Color32 b, float part)
{
    auto mix = [&](uint8_t from, uint8_t to) { return uint8_t(from + (to - from) * part); };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

void Gradient::modifyMesh(MeshBuilder& mesh)
{
    HOTFIX(modifyMesh, mesh);
    if (mesh.empty())
        return;
    auto height = [](const Vertex& vertex) { return vertex.position.y; };
    auto [lowest, highest] = std::ranges::minmax_element(mesh.vertices, {}, height);
    float low = height(*lowest), high = height(*highest);
    for (Vertex& vertex : mesh.vertices) {
        // With low -50 and high 50, a vertex at 0 gets part 0.5. A mesh without height takes the
        // top colour instead of dividing by zero.
        float part = high > low ? (vertex.position.y - low) / (high - low) : 1;
        vertex.color = between(gradientBottom, gradientTop, part);
    }
}
