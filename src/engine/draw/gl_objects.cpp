/*
 * Makes OpenGL copies of textures, render targets, meshes and shader passes when they are first
 * asked for, and sends changed content again. `textureName`, `target`, `mesh` and `program` look
 * up the copy kept with the original, replace it if it belongs to an earlier context, and answer
 * it. They change bindings on the way, so a caller binds what it needs after them. The copies
 * share the context count: a destructor deletes GL names just while that count is the one its
 * object was made under.
 */
#include "engine/draw/gl_objects.h"

#include "engine/console.h"

namespace gl {

TextureCopy::TextureCopy()
{
    glGenTextures(1, &name);
}

TextureCopy::~TextureCopy()
{
    // A new context hands out the same numbers again, so deleting a name from an earlier one could
    // destroy a live texture.
    if (isAlive())
        glDeleteTextures(1, &name);
}

// Works on the texture bound to GL_TEXTURE_2D, which has to be the copy's. The storage starts
// without content; `textureName` has `sendRows` fill it.
static void resize(TextureCopy& copy, const Texture& texture)
{
    GLint most = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
    if (std::max(texture.width(), texture.height()) > most)
        console::error("the texture \"{0}\" is too large for this device: {1} x {2}",
                       texture.name(), texture.width(), texture.height());
    bool color = texture.format() == Texture::Format::Color;
    copy.width = texture.width();
    copy.height = texture.height();
    copy.format = texture.format();
    glTexImage2D(GL_TEXTURE_2D, 0, color ? GL_RGBA8 : GL_R8, copy.width, copy.height, 0,
                 color ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, nullptr);
    // A single-channel texture reads as white with its byte as alpha: 255 gives (1, 1, 1, 1), 0
    // gives (1, 1, 1, 0). The plain order is set too, since a copy can change its format.
    GLint white[] = {GL_ONE, GL_ONE, GL_ONE, GL_RED},
          plain[] = {GL_RED, GL_GREEN, GL_BLUE, GL_ALPHA};
    for (int channel = 0; channel < 4; ++channel)
        glTexParameteri(GL_TEXTURE_2D, GLenum(GL_TEXTURE_SWIZZLE_R + channel),
                        (color ? plain : white)[channel]);
}

static void setSampling(TextureCopy& copy, const Texture& texture, bool always)
{
    // A new texture needs `always`: OpenGL's first minifying filter expects mipmaps, so with level
    // 0 alone the texture would be incomplete until a filter is set, even where the copy's fields
    // already match.
    if (always || copy.filter != texture.filter) {
        GLint filter = texture.filter == TextureFilter::Linear ? GL_LINEAR : GL_NEAREST;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
        copy.filter = texture.filter;
    }
    if (always || copy.wrap != texture.wrap) {
        GLint wrap = texture.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
        copy.wrap = texture.wrap;
    }
}

static void sendRows(const Texture& texture)
{
    // Leaves an empty range behind, so the next call doesn't send the same rows again.
    auto [first, end] = std::exchange(texture.changed, {});
    if (first >= end)
        return;
    size_t row = size_t(texture.width()) * texture.bytesPerPixel();
    // Rows have no padding, but OpenGL by default expects each to start at a multiple of 4:
    // single-channel rows of 5 bytes would be read as if they took 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.width(), end - first,
                    texture.format() == Texture::Format::Color ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE,
                    texture.data().data() + first * row);
}

/// Leaves the texture bound where it had to send something.
GLuint textureName(const Texture& texture)
{
    auto copy = static_cast<TextureCopy*>(texture.gpu.data.get());
    bool fresh = !copy || !copy->isAlive();
    if (fresh) {
        // A render texture needs the copy with framebuffers, because `target` casts the same
        // pointer to `TargetCopy`.
        if (auto drawn = dynamic_cast<const RenderTexture*>(&texture))
            return target(*drawn).name;
        copy = new TextureCopy;
        texture.gpu.data.reset(copy);
    }
    bool other = copy->width != texture.width() || copy->height != texture.height() ||
                 copy->format != texture.format();
    bool sampling = copy->filter != texture.filter || copy->wrap != texture.wrap;
    if (!fresh && !other && !sampling && texture.changed.first == texture.changed.end)
        return copy->name;
    glBindTexture(GL_TEXTURE_2D, copy->name);
    setSampling(*copy, texture, fresh);
    if (texture.data().empty()) // a target's sampling alone can change
        return copy->name;
    if (fresh || other) {
        resize(*copy, texture);
        // The new storage holds nothing defined, so unchanged rows have to be sent as well.
        texture.changed = {0, texture.height()};
    }
    sendRows(texture);
    return copy->name;
}

static GLuint storage(GLenum format, const RenderTexture& texture, int32_t samples)
{
    GLuint buffer = 0;
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format,
                                     texture.width(), texture.height());
    return buffer;
}

// Leaves the framebuffer for drawing bound, so a caller that draws elsewhere has to bind its own
// again. The storage is immutable and keeps the size the texture has now.
TargetCopy::TargetCopy(const RenderTexture& texture)
{
    width = texture.width();
    height = texture.height();
    glBindTexture(GL_TEXTURE_2D, name);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    setSampling(*this, texture, true);
    int32_t samples = std::min(texture.samples(), mostSamples);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
    // In OpenGL ES 3.0 a texture holds one sample a pixel, so colour with several goes to a
    // renderbuffer in a second framebuffer, and `frame` is what `resolve` writes to.
    if (samples > 1) {
        glGenFramebuffers(1, &sampled);
        glBindFramebuffer(GL_FRAMEBUFFER, sampled);
        color = storage(GL_RGBA8, texture, samples);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    }
    // Attached to the framebuffer bound last: `sampled` if there is one, else `frame`. Its sample
    // count has to equal the colour's, or the framebuffer is incomplete.
    if (texture.depthBits() > 0) {
        depth = storage(GL_DEPTH24_STENCIL8, texture, samples);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                                  depth);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        console::error("can't draw into a texture of {0} x {1}", width, height);
}

TargetCopy::~TargetCopy()
{
    if (!isAlive())
        return;
    // OpenGL ignores the name 0, so buffers that were never made need no check. The base's
    // destructor deletes the texture.
    for (GLuint* buffer : {&frame, &sampled})
        glDeleteFramebuffers(1, buffer);
    for (GLuint* buffer : {&depth, &color})
        glDeleteRenderbuffers(1, buffer);
}

void TargetCopy::resolve() const
{
    if (!sampled)
        return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, sampled);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
    // The scissor would cut the blit as well. It stays off afterwards, and both framebuffer
    // bindings stay changed.
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

const TargetCopy& target(const RenderTexture& texture)
{
    auto copy = static_cast<TargetCopy*>(texture.gpu.data.get());
    if (!copy || !copy->isAlive()) {
        copy = new TargetCopy(texture);
        texture.gpu.data.reset(copy);
    }
    return *copy;
}

MeshCopy::MeshCopy()
{
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    // Bytes are normalised, so a colour's 255 arrives as 1.0. The indices have to match the
    // locations in `vertexHead`.
    auto attribute = [](GLuint index, GLint size, GLenum type, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(Vertex, position));
    attribute(1, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    attribute(2, 2, GL_FLOAT, offsetof(Vertex, uv));
    // This constant is the normal while attribute 3 has no array. It is state of the context, not
    // of the vertex array.
    glVertexAttrib3f(3, 0, 0, 1);
}

MeshCopy::~MeshCopy()
{
    if (!isAlive())
        return;
    glDeleteVertexArrays(1, &array);
    for (GLuint* buffer : {&vertices, &indices, &normals})
        glDeleteBuffers(1, buffer);
}

void MeshCopy::fill(const MeshBuilder& data, GLenum usage)
{
    count = GLsizei(data.indices.size());
    // Brings the mesh's index buffer along. Without it, the indices below would overwrite those of
    // whichever array was bound.
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(data.vertices.size() * sizeof(Vertex)),
                 data.vertices.data(), usage);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(data.indices.size() * sizeof(uint32_t)),
                 data.indices.data(), usage);
}

// Expects the mesh's array to be bound, as `fill` leaves it. Without values the attribute is
// turned off, so the constant normal applies, and an existing buffer is kept for later.
void MeshCopy::fillNormals(const std::vector<Vector3>& values)
{
    if (values.empty()) {
        glDisableVertexAttribArray(3);
        return;
    }
    if (!normals)
        glGenBuffers(1, &normals);
    glBindBuffer(GL_ARRAY_BUFFER, normals);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(values.size() * sizeof(Vector3)), values.data(),
                 GL_STATIC_DRAW);
    glEnableVertexAttribArray(3);
    glVertexAttribPointer(3, 3, GL_FLOAT, false, sizeof(Vector3), nullptr);
}

const MeshCopy& mesh(const Mesh& mesh)
{
    auto copy = static_cast<MeshCopy*>(mesh.gpu.data.get());
    bool fresh = !copy || !copy->isAlive();
    if (fresh) {
        copy = new MeshCopy;
        mesh.gpu.data.reset(copy);
    }
    if (fresh || mesh.changed) {
        copy->fill(mesh.data(), GL_STATIC_DRAW);
        copy->fillNormals(mesh.normals());
        mesh.changed = false;
    }
    return *copy;
}

static constexpr std::string_view vertexHead = R"(#version 300 es
precision highp float;
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec3 normal;
uniform mat4 transform;
uniform mat4 place;
uniform mat4 view;
uniform vec4 tint;
)";
static constexpr std::string_view fragmentHead = R"(#version 300 es
precision highp float;
out vec4 result;
)";
static constexpr std::string_view readPlain = R"(
vec4 read(sampler2D picture, vec2 spot)
{
    return texture(picture, spot);
}
)";
// Gives the shader straight colours: a stored (0.25, 0, 0, 0.5) becomes (0.5, 0, 0, 0.5). Alpha 0
// is passed through, as it can't be divided by.
static constexpr std::string_view readPremultiplied = R"(
vec4 read(sampler2D picture, vec2 spot)
{
    vec4 color = texture(picture, spot);
    return color.a > 0.0 ? vec4(color.rgb / color.a, color.a) : color;
}
)";

/// Around the shader's own main function, which keeps its text.
static std::string masking(const std::string& fragment)
{
    // The define turns the shader's `main` into `shaderMain`, which the new `main` calls before it
    // tests the alpha. Of 8-bit values, 0 is dropped and 1, about 0.0039, stays.
    return "#define main shaderMain\n" + fragment +
           "\n#undef main\nvoid main() { shaderMain(); if (result.a < 0.002) discard; }\n";
}

static std::string fragmentOf(const ShaderPass& pass, Variant variant)
{
    std::string text(fragmentHead);
    text += variant.premultiplied ? readPremultiplied : readPlain;
    return text + (variant.masks ? masking(pass.fragment) : pass.fragment);
}

// Answers an empty text on success, else up to 999 characters of the log. The shader is attached
// either way, so it is freed with the program.
static std::string compile(GLuint program, GLenum kind, const std::string& text)
{
    const char* start = text.c_str();
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    char log[1000] = "";
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good)
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    glAttachShader(program, shader);
    glDeleteShader(shader); // goes with the program
    return good ? "" : log;
}

// Leaves the program in use, unless it is refused: then `name` is 0 and the shader is marked as
// unsupported.
Program::Program(const Shader& shader, const ShaderPass& pass, Variant variant)
    : name(glCreateProgram())
{
    std::string error = compile(name, GL_VERTEX_SHADER, std::string(vertexHead) + pass.vertex) +
                        compile(name, GL_FRAGMENT_SHADER, fragmentOf(pass, variant));
    GLint good = 0, count = 0;
    if (error.empty()) {
        glLinkProgram(name);
        glGetProgramiv(name, GL_LINK_STATUS, &good);
    }
    if (!good) {
        console::error("the shader \"{0}\" can't be used: {1}", shader.name(), error);
        glDeleteProgram(std::exchange(name, 0));
        shader.supported = false;
        return;
    }
    // glUniform1i writes to the program in use, so this has to come before the samplers get their
    // units.
    glUseProgram(name);
    glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
    // A uniform the shader doesn't use isn't active and keeps location -1, which glUniform calls
    // ignore. OpenGL reports an array under its first element, hence `taps[0]`.
    const std::pair<std::string_view, GLint*> ours[] = {{"transform", &transform},
                                                        {"place", &place},
                                                        {"view", &view},
                                                        {"tint", &tint},
                                                        {"taps[0]", &taps}};
    for (GLint i = 0; i < count; ++i) {
        char text[200];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(name, GLuint(i), sizeof text, nullptr, &size, &type, text);
        GLint location = glGetUniformLocation(name, text);
        auto found =
            std::ranges::find(ours, std::string_view(text), [](auto& x) { return x.first; });
        if (found != std::end(ours)) {
            *found->second = location;
        } else if (type == GL_SAMPLER_2D) {
            // The size before the push is the sampler's index: the first one found gets unit 0,
            // the next unit 1.
            glUniform1i(location, GLint(textures.size()));
            textures.push_back({propertyId(text), location, type});
        } else {
            values.push_back({propertyId(text), location, type});
        }
    }
}

Program::~Program()
{
    if (isAlive())
        glDeleteProgram(name);
}

const Program& program(const Shader& shader, const ShaderPass& pass, Variant variant)
{
    struct Programs : GpuCopy::Data {
        std::unique_ptr<Program> all[2];
    };
    // A pass has up to four programs: masking chooses the holder, premultiplied pictures the entry
    // in it. The holder can outlast a context, so the entry itself is checked below.
    auto& data = (variant.masks ? pass.gpuMask : pass.gpu).data;
    if (!data)
        data = std::make_unique<Programs>();
    auto& copy = static_cast<Programs&>(*data).all[variant.premultiplied];
    // A refused program is kept too, so a broken variant is compiled and reported once in a
    // context and not at each request.
    if (!copy || !copy->isAlive())
        copy = std::make_unique<Program>(shader, pass, variant);
    return *copy;
}

} // namespace gl
