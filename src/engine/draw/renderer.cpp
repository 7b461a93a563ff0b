/*
 * Turns a mesh, its place and its materials into draw commands for one camera pass. `draw` leaves
 * early when the renderer is inactive, not seen by the camera, without a mesh or out of reach, and
 * otherwise adds a command for each material. Materials come from `used_` once it is set, else
 * from `shared_`; subclasses supply the mesh, texture, colour and default material.
 */
#include "engine/draw/renderer.h"

#include "engine/draw/camera.h"
#include "engine/scene/object.h"
#include "engine/ui/canvas.h"

void Renderer::setSharedMaterials(Materials materials)
{
    shared_ = std::move(materials);
    used_.reset();
}

void Renderer::setMaterials(Materials materials)
{
    used_ = std::move(materials);
}

// Null entries are skipped, so positions can differ from those in `shared_`. `copies_` owns the
// copies and is not emptied when `used_` is reset, so pointers handed out earlier stay valid.
const Renderer::Materials& Renderer::materials()
{
    if (used_)
        return *used_;
    used_.emplace();
    if (shared_.empty() && defaultMaterial())
        shared_.push_back(defaultMaterial());
    for (auto& material : shared_)
        if (material)
            used_->push_back(copies_.emplace_back(std::make_unique<Material>(*material)).get());
    return *used_;
}

void Renderer::addMaterial(Material& material)
{
    materials();
    used_->push_back(&material);
}

void Renderer::removeMaterial(const Material& material)
{
    if (used_)
        std::erase(*used_, &material);
}

Ptr<Material> Renderer::material()
{
    return materials().empty() ? nullptr : materials().front().get();
}

Matrix4 Renderer::place() const
{
    return object().localToWorld();
}

// The absolute values give the upright box around the turned one: size (2, 1, 0) turned 90 degrees
// about z becomes (1, 2, 0).
static Bounds moved(const Bounds& bounds, const Matrix4& place)
{
    auto reach = [&](int row) {
        return std::abs(place.m[0][row]) * bounds.size.x +
               std::abs(place.m[1][row]) * bounds.size.y +
               std::abs(place.m[2][row]) * bounds.size.z;
    };
    return {place.point(bounds.center), {reach(0), reach(1), reach(2)}};
}

Bounds Renderer::bounds()
{
    return moved(localBounds(), place());
}

/// Effects on a screen belong to its camera alone.
bool Renderer::isSeenBy(const Camera& camera)
{
    // A search that found no canvas is remembered too, until the parent changes.
    if (!canvas_)
        canvas_ = object().inParents<Canvas>();
    if (*canvas_ && (*canvas_)->mode() == Canvas::Mode::Camera)
        return (*canvas_)->camera() == &camera;
    return camera.sees(object().layer());
}

void Renderer::draw(DrawPass& pass)
{
    if (!pass.camera || !isActiveAndEnabled() || !isSeenBy(*pass.camera))
        return;
    Mesh* shown = mesh();
    if (!shown || shown->indices().empty())
        return;
    DrawCommand command = pass.at(object(), sortingOrder);
    command.place = place();
    if (!pass.reaches(moved(localBounds(), command.place)))
        return;
    command.mesh = shown;
    command.texture = texture();
    command.textured = bool(command.texture);
    command.color = color();
    // Read directly, as `materials` would make copies just for drawing.
    const Materials& all = used_ ? *used_ : shared_;
    for (auto& material : all) {
        command.material = material;
        pass.commands.push_back(command);
    }
    if (all.empty() && defaultMaterial()) {
        command.material = defaultMaterial();
        pass.commands.push_back(command);
    }
}

DESCRIBE(Renderer);
