/*
 * Carries out draw passes and copies with OpenGL. draw() binds the target and clears through
 * State::begin(), then goes through the sorted commands: runs of small alike neighbours are
 * gathered into one mesh in world space, the others are drawn alone. State::draw() runs each
 * enabled shader pass with its program, uniforms, blending and stencil. beginFrame() must come
 * once before a frame's passes, because gathered meshes are matched with those of the last frame
 * by their position. OpenGL keeps its state between calls, so clearing and blitting set again what
 * earlier draws may have left.
 */
#include "engine/draw/gl_device.h"

#include "engine/draw/camera.h"
#include "engine/draw/gl_objects.h"
#include "engine/draw/screen.h"

using namespace gl;

/// Neighbours whose meshes are smaller than this become one mesh for the frame: moving a few
/// vertices costs less than another call.
static constexpr size_t smallMesh = 64;

/// Marks the pixels that a pass with `once` has drawn; the masks count in the bits below.
static constexpr GLuint onceBit = 0x80, maskBits = 0x7F;

struct GlDevice::State {
    /// Small neighbours as one mesh. The next frame mostly has the same ones.
    struct Gathered {
        MeshBuilder content;
        MeshCopy copy;
    };

    MeshCopy screenQuad;
    // Filled by gather(); gatheredMesh() swaps it with the stored content if they differ.
    MeshBuilder gathering;
    std::deque<Gathered> gathered; // in the order of their use in a frame
    size_t usedGathered = 0;
    std::unique_ptr<Material> copying = std::make_unique<Material>(Shader::find("Copy"));

    // of the pass that is drawn:
    Matrix4 screen; // world to screen
    Rect area;
    // Set by begin() from whether the pass has a camera; clear() and setBlend() read it, and
    // blit() turns it off.
    bool depthTested = false;

    void begin(const DrawPass& pass);
    void clear(const DrawPass& pass);
    void draw(const DrawCommand& command, const MeshCopy& mesh, const Matrix4& place);
    void setBlend(const ShaderPass& pass);
    void setStencil(const Stencil& stencil, const ShaderPass& pass);
    void setClip(const std::optional<Rect>& clip, const Matrix4& place);
    size_t gather(const std::vector<DrawCommand>& commands, size_t first);
    const MeshCopy& gatheredMesh();
};

/// One where the processor draws: it takes twice as long for four.
static int findMostSamples()
{
    GLint most = 1;
    auto renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    if (!renderer || !std::string_view(renderer).starts_with("llvmpipe"))
        glGetIntegerv(GL_MAX_SAMPLES, &most);
    return most;
}

GlDevice::GlDevice()
{
    static int contexts = 0;
    gl::context = ++contexts;
    gl::mostSamples = findMostSamples();
    state_ = std::make_unique<State>();
    MeshBuilder quad;
    // Covers the whole of clip space, so blit() needs no transform.
    quad.addQuad({-1, -1, 2, 2}, {}, {0, 0, 1, 1});
    state_->screenQuad.fill(quad, GL_STATIC_DRAW);
}

GlDevice::~GlDevice()
{
    // Goes first, while gl::context still names this context.
    state_.reset();
    gl::context = 0;
}

void GlDevice::beginFrame()
{
    state_->gathered.resize(state_->usedGathered); // what the last frame needed
    // From 0 again, so the third run of this frame is compared with the third of the last.
    state_->usedGathered = 0;
}

static bool isGone(const DrawCommand& command)
{
    // A command with a texture of its own that is gone must not fall back to the material's main
    // texture.
    return !command.mesh || !command.material || !command.material->shader() ||
           (command.textured && !command.texture);
}

static void bindTexture(size_t unit, const Texture& texture)
{
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, textureName(texture));
}

static const Program& programFor(const Material& material, const ShaderPass& pass,
                                 const Texture* own, bool masks = false)
{
    const Texture* picture = own ? own : material.mainTexture();
    return gl::program(*material.shader(), pass, {masks, picture && picture->isPremultiplied()});
}

static void setProperties(const Program& program, const Material& material, const Texture* own)
{
    static const PropertyId color = propertyId("_Color"), picture = propertyId("_MainTex");
    for (size_t unit = 0; unit < program.textures.size(); ++unit) {
        PropertyId id = program.textures[unit].id;
        const Texture* texture = own && id == picture ? own : material.getTexture(id);
        bindTexture(unit, texture ? *texture : Texture::white());
    }
    for (auto& [id, location, type] : program.values) {
        // A material without _Color is drawn untinted: white instead of getVector()'s answer.
        Vector4 v = id == color && !material.has(id) ? Vector4{1, 1, 1, 1} : material.getVector(id);
        switch (type) {
        case GL_FLOAT:
            glUniform1f(location, v.x);
            break;
        case GL_FLOAT_VEC2:
            glUniform2f(location, v.x, v.y);
            break;
        case GL_FLOAT_VEC3:
            glUniform3f(location, v.x, v.y, v.z);
            break;
        default:
            glUniform4f(location, v.x, v.y, v.z, v.w);
        }
    }
}

void GlDevice::State::setBlend(const ShaderPass& pass)
{
    // Alpha 0.5 over an alpha of 0.5 gives 0.5 + 0.5 * (1 - 0.5) = 0.75.
    bool blended = pass.blend != Blend::Opaque;
    (blended ? glEnable : glDisable)(GL_BLEND);
    // The target's own alpha grows, so that it can be shown like any other picture.
    if (blended)
        glBlendFuncSeparate(GL_SRC_ALPHA,
                            pass.blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                            GL_ONE_MINUS_SRC_ALPHA);
    (depthTested ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthMask(pass.writesDepth);
}

void GlDevice::State::setStencil(const Stencil& stencil, const ShaderPass& pass)
{
    // A Pop never shows: it repeats the mask only to lower the count. Switching off the colours
    // still lets the stencil be written.
    bool shown =
        stencil.use == Stencil::Use::Test || (stencil.use == Stencil::Use::Push && stencil.visible);
    glColorMask(shown, shown, shown, shown);
    bool plain = stencil.use == Stencil::Use::Test && stencil.level == 0 && !pass.once;
    (plain ? glDisable : glEnable)(GL_STENCIL_TEST);
    if (plain)
        return;
    // The first fragment on a pixel finds the bit unset and sets it; later ones there fail until
    // the next clear().
    if (pass.once) {
        glStencilMask(onceBit);
        glStencilFunc(GL_NOTEQUAL, GLint(onceBit), onceBit);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        return;
    }
    bool pop = stencil.use == Stencil::Use::Pop;
    glStencilMask(maskBits);
    // With `level` 1, Push passes where 1 stands and makes it 2, content inside has `level` 2 and
    // leaves it, and Pop looks for 1 + 1 = 2 and goes back to 1.
    glStencilFunc(GL_EQUAL, stencil.level + pop, maskBits);
    // Indexed by Stencil::Use, so it must keep the order Test, Push, Pop.
    GLenum change[] = {GL_KEEP, GL_INCR, GL_DECR};
    glStencilOp(GL_KEEP, GL_KEEP, change[size_t(stencil.use)]);
}

/// A clip that the camera sees turned is widened to the upright rectangle around it.
void GlDevice::State::setClip(const std::optional<Rect>& clip, const Matrix4& place)
{
    (clip ? glEnable : glDisable)(GL_SCISSOR_TEST);
    if (!clip)
        return;
    Matrix4 all = screen * place;
    float left = 1e9f, bottom = 1e9f, right = -1e9f, top = -1e9f;
    for (Vector2 corner : {clip->min(), clip->max(), Vector2{clip->x, clip->max().y},
                           Vector2{clip->max().x, clip->y}}) {
        Vector4 seen = all * Vector4{corner.x, corner.y, 0, 1};
        // Keeps a corner at or behind the camera from dividing by zero or changing sides.
        float w = std::max(seen.w, 1e-6f);
        // 0.5 after the division lands on pixel 600 of an area 800 wide that begins at 0.
        float x = area.x + (seen.x / w + 1) / 2 * area.width;
        float y = area.y + (seen.y / w + 1) / 2 * area.height;
        left = std::min(left, x), right = std::max(right, x);
        bottom = std::min(bottom, y), top = std::max(top, y);
    }
    // Each far edge is clamped from its near edge on, as glScissor() rejects negative sizes. A
    // clip outside the area becomes empty.
    left = std::clamp(std::round(left), area.x, area.x + area.width);
    right = std::clamp(std::round(right), left, area.x + area.width);
    bottom = std::clamp(std::round(bottom), area.y, area.y + area.height);
    top = std::clamp(std::round(top), bottom, area.y + area.height);
    glScissor(GLint(left), GLint(bottom), GLsizei(right - left), GLsizei(top - bottom));
}

static void setMatrix(GLint location, const Matrix4& value)
{
    if (location >= 0)
        glUniformMatrix4fv(location, 1, false, &value.m[0][0]);
}

void GlDevice::State::draw(const DrawCommand& command, const MeshCopy& mesh, const Matrix4& place)
{
    const Material& material = *command.material;
    setClip(command.clip, place);
    glBindVertexArray(mesh.array);
    for (auto& pass : material.shader()->passes) {
        if (!material.isPassOn(pass.lightMode))
            continue;
        bool masks = command.stencil.use != Stencil::Use::Test;
        const Program& program = programFor(material, pass, command.texture.get(), masks);
        if (!program.name)
            continue;
        glUseProgram(program.name);
        setProperties(program, material, command.texture.get());
        setMatrix(program.transform, screen * place);
        setMatrix(program.place, place);
        setMatrix(program.view, screen);
        const Color& tint = command.color;
        glUniform4f(program.tint, tint.r, tint.g, tint.b, tint.a);
        setBlend(pass);
        setStencil(command.stencil, pass);
        glDrawElements(GL_TRIANGLES, mesh.count, GL_UNSIGNED_INT, nullptr);
    }
}

static bool goTogether(const DrawCommand& a, const DrawCommand& b)
{
    // Colour and place may differ: gather() works them into the vertices.
    return a.material == b.material && a.texture == b.texture && a.clip == b.clip &&
           a.stencil == b.stencil;
}

static bool isSmall(const DrawCommand& command)
{
    // A clip lies in mesh space and would no longer fit after the move into world space. With
    // several shader passes, merging would draw the first pass of all meshes before the second of
    // any. Needs a command that isn't gone.
    return command.mesh->vertices().size() <= smallMesh && command.mesh->normals().empty() &&
           !command.clip && command.material->shader()->passes.size() == 1;
}

/// Puts small neighbours into one mesh, in world space, and answers how many there were.
size_t GlDevice::State::gather(const std::vector<DrawCommand>& commands, size_t first)
{
    gathering.clear();
    size_t next = first;
    for (; next < commands.size(); ++next) {
        auto& command = commands[next];
        // Skipped but counted, so the caller steps over it too.
        if (isGone(command))
            continue;
        if (!isSmall(command) || !goTogether(commands[first], command))
            break;
        gathering.add(command.mesh->data(), command.place, command.color);
    }
    return next - first;
}

/// Sends it only if it is not what stood at the same place of the last frame.
const MeshCopy& GlDevice::State::gatheredMesh()
{
    if (usedGathered == gathered.size())
        gathered.emplace_back();
    auto& [content, copy] = gathered[usedGathered++];
    if (content != gathering) {
        // The old content becomes the memory for the next gathering.
        std::swap(content, gathering);
        copy.fill(content, GL_DYNAMIC_DRAW);
    }
    return copy;
}

static bool usesStencil(const DrawCommand& command)
{
    // Passes with `once` mark pixels in the stencil buffer even without masks.
    return command.stencil != Stencil() ||
           (command.material && command.material->shader() &&
            std::ranges::any_of(command.material->shader()->passes, &ShaderPass::once));
}

/// Only what the pass looks at: clearing is work, too.
void GlDevice::State::clear(const DrawPass& pass)
{
    GLbitfield what = 0;
    if (std::ranges::any_of(pass.commands, usesStencil))
        what |= GL_STENCIL_BUFFER_BIT;
    // glClear() obeys these masks, and the last draw may have closed them.
    glStencilMask(0xFF);
    glDepthMask(true);
    glColorMask(true, true, true, true);
    if (pass.clearDepth && depthTested)
        what |= GL_DEPTH_BUFFER_BIT;
    if (pass.clearColor) {
        what |= GL_COLOR_BUFFER_BIT;
        glClearColor(pass.clearColor->r, pass.clearColor->g, pass.clearColor->b,
                     pass.clearColor->a);
    }
    // glClear() ignores the viewport but not the scissor; without it a camera would wipe the parts
    // of the target beside its own.
    glEnable(GL_SCISSOR_TEST);
    glScissor(GLint(area.x), GLint(area.y), GLsizei(area.width), GLsizei(area.height));
    glClear(what);
}

void GlDevice::State::begin(const DrawPass& pass)
{
    // clear() at the end reads area and depthTested, so they are set first.
    screen = pass.projection * pass.view;
    area = pass.area;
    depthTested = bool(pass.camera);
    // Drawing goes into drawn(); draw() ends with resolve(), while blit() and read() use `frame`.
    glBindFramebuffer(GL_FRAMEBUFFER, pass.target ? target(*pass.target).drawn() : 0);
    glViewport(GLint(area.x), GLint(area.y), GLsizei(area.width), GLsizei(area.height));
    // Equal depth passes, so a later shader pass on the same mesh isn't hidden by an earlier one.
    glDepthFunc(GL_LEQUAL);
    clear(pass);
}

void GlDevice::draw(const DrawPass& pass)
{
    state_->begin(pass);
    auto& commands = pass.commands;
    for (size_t i = 0; i < commands.size(); ++i) {
        const DrawCommand& command = commands[i];
        if (isGone(command))
            continue;
        bool several = i + 1 < commands.size() && isSmall(command) && !isGone(commands[i + 1]) &&
                       isSmall(commands[i + 1]) && goTogether(command, commands[i + 1]);
        if (!several) {
            state_->draw(command, mesh(*command.mesh), command.place);
            continue;
        }
        // Less one for the loop's own step: at i = 4 with 3 gathered, i becomes 6 and the loop
        // goes on at 7.
        i += state_->gather(commands, i) - 1;
        DrawCommand together = command;
        // Colour and place are in the vertices already; applying them again would count them
        // twice.
        together.color = {};
        state_->draw(together, state_->gatheredMesh(), {});
    }
    if (pass.target)
        target(*pass.target).resolve();
}

void GlDevice::blit(Texture& source, RenderTexture* to, Material* material,
                    std::array<Vector2, 4> taps)
{
    if (!material)
        material = state_->copying.get();
    if (!material->shader())
        return;
    auto& pass = material->shader()->passes.at(0);
    const Program& program = programFor(*material, pass, &source);
    if (!program.name)
        return;
    Vector2 size = to ? to->size() : screen::size();
    glBindFramebuffer(GL_FRAMEBUFFER, to ? target(*to).frame : 0);
    glViewport(0, 0, GLsizei(size.x), GLsizei(size.y));
    glUseProgram(program.name);
    setProperties(program, *material, &source);
    setMatrix(program.transform, {});
    glUniform4f(program.tint, 1, 1, 1, 1);
    glUniform2fv(program.taps, 4, &taps[0].x);
    // Only until the next begin(); a copy must cover the target whatever its depth buffer holds.
    state_->depthTested = false;
    state_->setBlend(pass);
    // The default stencil opens the colours again, which a mask may have left closed.
    state_->setStencil({}, pass);
    // Clearing and clips leave it on, and the copy would be cut to their rectangle.
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(state_->screenQuad.array);
    glDrawElements(GL_TRIANGLES, state_->screenQuad.count, GL_UNSIGNED_INT, nullptr);
}

Pixels GlDevice::read(RenderTexture* from)
{
    Vector2 size = from ? from->size() : screen::size();
    Pixels out(int32_t(size.x), int32_t(size.y));
    glBindFramebuffer(GL_FRAMEBUFFER, from ? target(*from).frame : 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // OpenGL writes the lowest row first.
    glReadPixels(0, 0, out.width, out.height, GL_RGBA, GL_UNSIGNED_BYTE, out.data.data());
    return out;
}
