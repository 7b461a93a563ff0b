/*
 * Gathers vertices and triangles in a builder and hands them to a mesh, which keeps them together
 * with their bounds. Indices count from the start of the whole vertex list, so a method that
 * appends vertices along with triangles shifts its indices by the number of vertices before them.
 * A Mesh takes a builder over in set and gives it back in take; both end in refresh, as does move.
 */
#include "engine/draw/mesh.h"

void MeshBuilder::clear()
{
    vertices.clear();
    indices.clear();
}

Rect MeshBuilder::area() const
{
    return rectAround(vertices, [](auto& vertex) { return vertex.position.xy(); });
}

void MeshBuilder::addVertex(const Vector3& position, Color32 color, Vector2 uv)
{
    vertices.push_back({position, color, uv});
}

void MeshBuilder::addTriangle(uint32_t a, uint32_t b, uint32_t c)
{
    indices.insert(indices.end(), {a, b, c});
}

void MeshBuilder::addQuad(const std::array<Vertex, 4>& corners)
{
    auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    indices.insert(indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void MeshBuilder::addQuad(const Rect& rect, Color32 color, const Rect& uv)
{
    Vector2 a = rect.min(), b = rect.max(), s = uv.min(), t = uv.max();
    addQuad({Vertex{{a.x, a.y}, color, s}, Vertex{{a.x, b.y}, color, {s.x, t.y}},
             Vertex{{b.x, b.y}, color, t}, Vertex{{b.x, a.y}, color, {t.x, s.y}}});
}

static uint8_t scaled(uint8_t value, uint32_t factor) // 256 is one
{
    // The largest product, 255 * 65536, still fits into 32 bits. Results above 255 stay there: 200
    // with factor 512 would be 400.
    return uint8_t(std::min(value * factor / 256, 255u));
}

void MeshBuilder::add(const MeshBuilder& mesh, const Matrix4& place, const Color& tint)
{
    size_t first = vertices.size(), firstIndex = indices.size();
    vertices.resize(first + mesh.vertices.size());
    auto added = std::span(vertices).subspan(first);
    std::ranges::transform(mesh.vertices, added.begin(), [&](const Vertex& vertex) {
        return Vertex{place.point(vertex.position), vertex.color, vertex.uv};
    });
    if (tint != Color()) {
        // A tint of 0.5 becomes 128, which turns 200 into 100. The clamp keeps negative values
        // away from the cast to unsigned.
        auto factor = [](float value) { return uint32_t(std::clamp(value, 0.0f, 256.0f) * 256); };
        uint32_t r = factor(tint.r), g = factor(tint.g), b = factor(tint.b), a = factor(tint.a);
        for (auto& [position, c, uv] : added)
            c = {scaled(c.r, r), scaled(c.g, g), scaled(c.b, b), scaled(c.a, a)};
    }
    indices.insert(indices.end(), mesh.indices.begin(), mesh.indices.end());
    // The other mesh counts from its own 0: with 8 vertices here before, its index 2 becomes 10.
    for (uint32_t& index : std::span(indices).subspan(firstIndex))
        index += uint32_t(first);
}

void MeshBuilder::addTriangleStream(std::span<const Vertex> stream)
{
    auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), stream.begin(), stream.end());
    size_t old = indices.size();
    // Rounds down to whole triangles: of 7 vertices all are stored, but 6 get an index.
    indices.resize(old + stream.size() / 3 * 3);
    std::iota(indices.begin() + old, indices.end(), first);
}

MeshBuilder& MeshBuilder::shared()
{
    static MeshBuilder builder;
    return builder;
}

void Mesh::set(MeshBuilder data, std::vector<Vector3> normals)
{
    assert(normals.empty() || normals.size() == data.vertices.size());
    data_ = std::move(data);
    normals_ = std::move(normals);
    refresh();
}

void Mesh::refresh()
{
    changed = true;
    bounds_ = {};
    if (data_.vertices.empty())
        return;
    // Starting at a vertex keeps the box from reaching to wherever the default one sits.
    bounds_.center = data_.vertices[0].position;
    for (auto& vertex : data_.vertices)
        bounds_.include(vertex.position);
}

MeshBuilder Mesh::take()
{
    MeshBuilder data = std::move(data_);
    // A moved-from list has no promised content. This empties both, drops the normals and marks
    // the mesh as changed.
    clear();
    return data;
}
