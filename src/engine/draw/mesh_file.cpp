/*
 * Reads a mesh from JSON and checks it before building anything from it. Reflection fills flat
 * lists of numbers, check compares their lengths and values with the number of vertices, and load
 * then cuts them up into vertices, normals and bone weights. The positions decide how many
 * vertices there are. A failed check throws, so no half-read mesh comes out.
 */
#include "engine/draw/mesh.h"
#include "engine/files/json.h"

namespace {

/// Three, two or four numbers a vertex; what a mesh does not need is left out.
struct MeshFile {
    std::vector<float> positions, uvs, normals;
    std::vector<uint8_t> colors;
    std::vector<uint32_t> triangles;
    std::vector<int32_t> bones; // four a vertex
    std::vector<float> weights; // likewise
    REFLECT(MeshFile, positions, uvs, normals, colors, triangles, bones, weights)
};

} // namespace

static void require(bool fine, const char* what)
{
    if (!fine)
        throw std::runtime_error(std::string("a mesh whose ") + what);
}

static void check(const MeshFile& file, size_t count)
{
    // A list is absent or complete: for 4 vertices, uvs has 0 or 8 numbers.
    auto fits = [count](size_t size, size_t each) { return size == 0 || size == count * each; };
    require(file.positions.size() == count * 3, "positions are not three numbers each");
    // Weights are measured against bones, so either list without the other is refused.
    require(fits(file.uvs.size(), 2) && fits(file.normals.size(), 3) &&
                fits(file.colors.size(), 4) && fits(file.bones.size(), 4) &&
                file.weights.size() == file.bones.size(),
            "lists do not fit its positions");
    require(file.triangles.size() % 3 == 0, "last triangle is not complete");
    require(std::ranges::all_of(file.triangles, [&](uint32_t i) { return i < count; }),
            "triangles name vertices that it does not have");
    require(std::ranges::all_of(file.bones, [](int32_t bone) { return bone >= 0; }),
            "bones have negative numbers");
}

std::unique_ptr<Asset> Mesh::load(ByteView bytes, const std::string&)
{
    auto file = fromJson<MeshFile>(textOf(bytes));
    // The division drops a remainder, which check then notices: 10 numbers give 3 vertices, and 10
    // is not 9.
    size_t count = file.positions.size() / 3;
    // Has to come before the loop, which reaches into the lists by vertex number without looking
    // at their lengths.
    check(file, count);
    MeshBuilder data;
    std::vector<Vector3> normals;
    auto mesh = std::make_unique<Mesh>();
    for (size_t i = 0; i < count; ++i) {
        const float* p = &file.positions[i * 3];
        Vertex vertex{{p[0], p[1], p[2]}, {}, {}};
        if (!file.uvs.empty())
            vertex.uv = {file.uvs[i * 2], file.uvs[i * 2 + 1]};
        if (const uint8_t* c = file.colors.data())
            vertex.color = {c[i * 4], c[i * 4 + 1], c[i * 4 + 2], c[i * 4 + 3]};
        data.vertices.push_back(vertex);
        if (const float* n = file.normals.data())
            normals.emplace_back(n[i * 3], n[i * 3 + 1], n[i * 3 + 2]);
        if (file.bones.empty())
            continue;
        // The later call of set replaces vertices and normals but leaves these weights alone.
        auto& weights = mesh->weights.emplace_back();
        std::copy_n(&file.bones[i * 4], 4, weights.bones.begin());
        std::copy_n(&file.weights[i * 4], 4, weights.weights.begin());
    }
    data.indices = std::move(file.triangles);
    mesh->set(std::move(data), std::move(normals));
    return mesh;
}
