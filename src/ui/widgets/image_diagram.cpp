/*
 * Init places the corners by the current rectangle, and buildMesh joins them to a centre vertex as
 * a fan of triangles. A later change of vertexCount shows only after another Init.
 */
#include "ui/widgets/image_diagram.h"

#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"

namespace TQ::UI {

void ImageDiagram::Init()
{
    HOTFIX(Init);
    Vector2 size = rect().size();
    float radius = std::min(size.x, size.y) / 2;
    cornerPos.clear();
    int32_t count = bounded(vertexCount, 1000, "corners");
    for (int32_t k = 0; k < count; ++k) {
        // Sine gives x and cosine y, so corner 0 is at the top and the rest follow clockwise: of
        // 4, corner 1 is at the right.
        float angle = 360.0f / float(count) * float(k) * degrees;
        cornerPos.push_back(Vector3(std::sin(angle), std::cos(angle)) * radius);
    }
    markVerticesDirty();
}

void ImageDiagram::buildMesh(MeshBuilder& mesh)
{
    HOTFIX(buildMesh, mesh);
    auto count = uint32_t(cornerPos.size());
    for (auto& corner : cornerPos)
        mesh.addVertex(corner, color(), {1, 1});
    if (count)
        mesh.addVertex({}, color(), {1, 1});
    // The centre has the index count. The remainder closes the fan: with 30 corners the last
    // triangle is 29, 0, 30.
    for (uint32_t k = 0; k < count; ++k)
        mesh.addTriangle(k, (k + 1) % count, count);
}

} // namespace TQ::UI
