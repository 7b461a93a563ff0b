/*
 * Builds a flat ribbon of triangles along the points when `mesh` is asked for after a change, so
 * several setter calls in between cost one build.
 */
#include "engine/draw/line_renderer.h"

void LineRenderer::setPoints(std::vector<Vector3> points)
{
    points_ = std::move(points);
    changed_ = true;
}

void LineRenderer::setPoint(size_t index, const Vector3& point)
{
    // Setting point 5 of a line with two makes six; points 2 to 4 get the default value.
    if (index >= points_.size())
        points_.resize(index + 1);
    points_[index] = point;
    changed_ = true;
}

void LineRenderer::setWidth(float start, float end)
{
    startWidth_ = start;
    endWidth_ = end;
    changed_ = true;
}

Ptr<Mesh> LineRenderer::mesh()
{
    if (std::exchange(changed_, false))
        build();
    return &mesh_;
}

/// Two vertices a point, across the way from its predecessor to its successor.
void LineRenderer::build()
{
    MeshBuilder builder;
    // Without points this wraps to a huge number, but the loop then doesn't run. A single point
    // gives 0, and the mesh stays empty.
    size_t last = points_.size() - 1;
    for (size_t i = 0; i < points_.size() && last > 0; ++i) {
        Vector2 way = normalized((points_[std::min(i + 1, last)] - points_[i ? i - 1 : 0]).xy());
        float k = float(i) / float(last);
        float half = (startWidth_ + (endWidth_ - startWidth_) * k) / 2;
        // The way turned by 90 degrees: (1, 0) with a half width of 0.5 gives (0, 0.5).
        Vector3 across(-way.y * half, way.x * half);
        Color32 color = lerp(startColor_, endColor_, k);
        builder.addVertex(points_[i] + across, color, {k, 1});
        builder.addVertex(points_[i] - across, color, {k, 0});
        auto next = uint32_t(builder.vertexCount());
        if (i == 0)
            continue;
        // At the second point `next` is 4, so triangles 0, 2, 3 and 3, 1, 0 join the two pairs.
        builder.addTriangle(next - 4, next - 2, next - 1);
        builder.addTriangle(next - 1, next - 3, next - 4);
    }
    mesh_.set(std::move(builder));
}
