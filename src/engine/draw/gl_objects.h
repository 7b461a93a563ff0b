#pragma once
#include "engine/draw/draw_list.h"

#include <GLES3/gl3.h>

/// What the GL back end keeps for textures, meshes and shaders. Included by the back end alone.
namespace gl {

/// Counts contexts: what an earlier one held is gone with it. 0 while there is none.
inline int context = 0;
/// Samples that a pixel of a texture may have in this context.
inline int mostSamples = 1;

struct Object : GpuCopy::Data {
    const int madeIn = context;
    bool isAlive() const { return madeIn == context; }
};

struct TextureCopy : Object {
    GLuint name = 0;
    int32_t width = 0, height = 0;
    Texture::Format format = Texture::Format::Color;
    TextureFilter filter = TextureFilter::Linear;
    TextureWrap wrap = TextureWrap::Repeat; // as OpenGL begins

    TextureCopy();
    ~TextureCopy() override;
};

/// A texture that can be drawn into. With several samples a pixel, drawing goes to a buffer beside
/// it, and `resolve` brings that into the texture.
struct TargetCopy : TextureCopy {
    GLuint frame = 0, sampled = 0;
    GLuint depth = 0, color = 0;

    explicit TargetCopy(const RenderTexture& texture);
    ~TargetCopy() override;
    GLuint drawn() const { return sampled ? sampled : frame; }
    void resolve() const;
};

struct MeshCopy : Object {
    GLuint array = 0, vertices = 0, indices = 0, normals = 0;
    GLsizei count = 0;

    MeshCopy();
    ~MeshCopy() override;
    void fill(const MeshBuilder& data, GLenum usage);
    void fillNormals(const std::vector<Vector3>& values);
};

/// How a shader's program differs from its text.
struct Variant {
    bool masks = false;         // leaves out the transparent pixels, which are no part of a mask
    bool premultiplied = false; // its pictures' colours are
};

struct Program : Object {
    struct Property {
        PropertyId id;
        GLint location;
        GLenum type;
    };
    GLuint name = 0; // 0: refused
    GLint transform = -1, place = -1, view = -1, tint = -1, taps = -1;
    std::vector<Property> values, textures; // a texture's unit is its index

    Program(const Shader& shader, const ShaderPass& pass, Variant variant);
    ~Program() override;
};

/// Each brings the copy up to date and answers it.
GLuint textureName(const Texture& texture);
const TargetCopy& target(const RenderTexture& texture);
const MeshCopy& mesh(const Mesh& mesh);
const Program& program(const Shader& shader, const ShaderPass& pass, Variant variant);

} // namespace gl
