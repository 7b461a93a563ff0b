#pragma once
#include "engine/draw/gpu_copy.h"
#include "engine/files/bytes.h"
#include "engine/math.h"
#include "engine/scene/asset.h"

struct Vertex {
    Vector3 position;
    Color32 color;
    Vector2 uv;

    bool operator==(const Vertex&) const = default;
};

/// Vertices and triangles while they are put together.
///
///     MeshBuilder& builder = MeshBuilder::shared();
///     builder.clear();
///     builder.addQuad(rect, color, sprite.uv());
struct MeshBuilder {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices; // three a triangle

    bool operator==(const MeshBuilder&) const = default;

    size_t vertexCount() const { return vertices.size(); }
    size_t indexCount() const { return indices.size(); }
    bool empty() const { return vertices.empty(); }
    /// What it covers, seen from the front.
    Rect area() const;
    void clear();

    void addVertex(const Vector3& position, Color32 color, Vector2 uv = {});
    void addTriangle(uint32_t a, uint32_t b, uint32_t c);
    /// Corners in the order lower left, upper left, upper right, lower right; triangles 0,1,2 and
    /// 2,3,0.
    void addQuad(const Rect& rect, Color32 color, const Rect& uv);
    void addQuad(const std::array<Vertex, 4>& corners);

    /// Moved to its place, every colour multiplied with `tint`.
    void add(const MeshBuilder& mesh, const Matrix4& place, const Color& tint = {});

    /// One vertex for each index: what mesh effects work on.
    void addTriangleStream(std::span<const Vertex> stream);

    /// The scratch mesh that all UI elements share.
    static MeshBuilder& shared();
};

/// Which bones a vertex follows, and how much; the weights add up to one.
struct BoneWeights {
    std::array<int32_t, 4> bones{};
    std::array<float, 4> weights{1, 0, 0, 0};
};

/// Finished vertices and triangles. The graphics card keeps them until they change.
class Mesh : public Asset {
public:
    Mesh() = default;
    explicit Mesh(MeshBuilder data) { set(std::move(data)); }

    /// `normals`: one for each vertex, or none for flat meshes, which face the camera.
    void set(MeshBuilder data, std::vector<Vector3> normals = {});
    /// For a shape in motion: `place(i, position, normal)` writes where vertex i is now. It
    /// allocates nothing.
    template <class F>
    void move(F place)
    {
        Vector3 none;
        for (size_t i = 0; i < data_.vertices.size(); ++i)
            place(i, data_.vertices[i].position, normals_.empty() ? none : normals_[i]);
        refresh();
    }
    void clear() { set({}); }
    /// The data, for its memory to be used again; the mesh is empty then.
    MeshBuilder take();
    /// Reads a ".mesh" file: lists of numbers as mesh_file.cpp names them. Throws for a broken one.
    static std::unique_ptr<Asset> load(ByteView file, const std::string& path);

    const MeshBuilder& data() const { return data_; }
    const std::vector<Vertex>& vertices() const { return data_.vertices; }
    const std::vector<uint32_t>& indices() const { return data_.indices; }
    const std::vector<Vector3>& normals() const { return normals_; }
    const Bounds& bounds() const { return bounds_; }
    std::vector<BoneWeights> weights; // one for each vertex of a mesh with bones

    mutable bool changed = false; // since the back end has looked
    GpuCopy gpu;

private:
    void refresh();

    MeshBuilder data_;
    std::vector<Vector3> normals_;
    Bounds bounds_;
};
