#include "engine/draw/mesh.h"

void MeshBuilder::clear()
{
    vertices.clear();
    indices.clear();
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

std::vector<Vertex> MeshBuilder::triangleStream() const
{
    std::vector<Vertex> stream;
    stream.reserve(indices.size());
    for (uint32_t index : indices)
        stream.push_back(vertices[index]);
    return stream;
}

void MeshBuilder::addTriangleStream(std::span<const Vertex> stream)
{
    auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), stream.begin(), stream.end());
    size_t old = indices.size();
    indices.resize(old + stream.size() / 3 * 3);
    std::iota(indices.begin() + old, indices.end(), first);
}

MeshBuilder& MeshBuilder::shared()
{
    static MeshBuilder builder;
    return builder;
}

void Mesh::set(MeshBuilder data)
{
    data_ = std::move(data);
    changed = true;
    bounds_ = {};
    if (data_.vertices.empty())
        return;
    bounds_.center = data_.vertices[0].position;
    for (auto& vertex : data_.vertices)
        bounds_.include(vertex.position);
}
