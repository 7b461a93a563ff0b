/*
 * Collects changes to a visible element as dirty flags and turns them into a mesh and a material
 * for its canvas renderer. The mark methods set a flag and queue the graphic; rebuild later takes
 * the flags in the PreRender phase and runs the matching step. Mesh effects change the mesh after
 * buildMesh and before the renderer gets it.
 */
#include "engine/ui/graphic.h"

#include "engine/ui/canvas.h"

void Graphic::setColor(const Color& color)
{
    if (color_ == color)
        return;
    color_ = color;
    markVerticesDirty();
}

void Graphic::setMaterial(Material* material)
{
    // The default is stored as null, so that setting it equals setting none.
    if (material == &defaultMaterial())
        material = nullptr;
    if (material_ == material)
        return;
    material_ = material;
    markMaterialDirty();
}

Ptr<Material> Graphic::renderedMaterial()
{
    Material* material = material_ ? &*material_ : &defaultMaterial();
    for (auto modifier : object().getAll<MaterialModifier>()) {
        // A modifier need not be a component; one that is can be switched off. Each gets the
        // result of the one before it.
        auto component = dynamic_cast<Component*>(modifier);
        if (!component || component->isEnabled())
            material = modifier->modifiedMaterial(material);
    }
    return material;
}

CanvasRenderer& Graphic::renderer() const
{
    if (!renderer_)
        renderer_ = &object().getOrAdd<CanvasRenderer>();
    return *renderer_;
}

Ptr<Canvas> Graphic::canvas() const
{
    return object().inParents<Canvas>();
}

float Graphic::pixelsPerUnit() const
{
    auto around = canvas();
    return around ? around->scaleFactor() : 1;
}

int32_t Graphic::drawDepth() const
{
    return renderer_ ? renderer_->depth() : -1;
}

void Graphic::queue()
{
    if (isActiveAndEnabled())
        rebuilding::add(*this);
}

void Graphic::markAllDirty()
{
    markLayoutDirty();
    markVerticesDirty();
    markMaterialDirty();
}

void Graphic::markLayoutDirty()
{
    if (object().activeInHierarchy())
        rebuilding::addLayout(object());
}

void Graphic::markVerticesDirty()
{
    verticesDirty_ = true;
    queue();
}

void Graphic::markMaterialDirty()
{
    materialDirty_ = true;
    queue();
}

void Graphic::rebuild(RebuildPhase phase)
{
    // Leaving before the flags are taken keeps them set for a later rebuild, as when the graphic
    // is culled now.
    if (phase != RebuildPhase::PreRender || isCulled() || !isActiveAndEnabled())
        return;
    // The flag falls before the step runs, so a mark made during the step is not lost.
    if (std::exchange(verticesDirty_, false))
        updateGeometry();
    if (std::exchange(materialDirty_, false))
        updateMaterial();
}

void Graphic::updateGeometry()
{
    // A font that grows meanwhile lets other texts build theirs: each one takes the scratch away.
    static MeshBuilder scratch;
    MeshBuilder mesh = std::exchange(scratch, {});
    mesh.clear();
    Vector2 size = rect().size();
    // With a negative size nothing is built, but the empty mesh still goes through the effects and
    // to the renderer.
    if (size.x >= 0 && size.y >= 0)
        buildMesh(mesh);
    for (auto effect : object().getAll<MeshEffect>())
        if (effect->isActiveAndEnabled())
            effect->modifyMesh(mesh);
    renderer().setMesh(mesh);
    scratch = std::move(mesh);
}

void Graphic::updateMaterial()
{
    renderer().setMaterial(renderedMaterial());
    renderer().setTexture(texture());
}

void Graphic::onCreated()
{
    object().addRect();
    renderer();
}

void Graphic::onEnabled()
{
    markLayoutDirty();
    queue();
    renderer().markOrder();
}

void Graphic::onDisabled()
{
    // Not markLayoutDirty, which would skip an object that is no longer active.
    rebuilding::addLayout(object());
    if (renderer_)
        renderer_->markOrder();
}

void Graphic::onRectChanged()
{
    // The flag is enough here: onEnabled queues the graphic later.
    if (!object().activeInHierarchy()) {
        verticesDirty_ = true;
        return;
    }
    markVerticesDirty();
    // In the layout phase the layout itself moves rectangles; asking for another from here could
    // keep it going.
    if (rebuilding::phase() != RebuildPhase::Layout)
        markLayoutDirty();
}

void Graphic::onFieldChanged(std::string_view name)
{
    if (name == "color")
        markVerticesDirty();
    else
        markAllDirty();
}

void MeshEffect::mark()
{
    if (auto graphic = get<Graphic>())
        graphic->markVerticesDirty();
}

void Shadow::addBelow(MeshBuilder& mesh, std::initializer_list<Vector2> places) const
{
    // The original is taken out and added last, so its triangles are drawn over the copies.
    const MeshBuilder original = std::exchange(mesh, {});
    auto add = [&](Vector2 place, const Color32* color) {
        auto first = uint32_t(mesh.vertices.size());
        for (Vertex vertex : original.vertices) {
            vertex.position += place;
            // The two alphas multiply: 128 and 128 give 64, so faded parts cast a fainter shadow.
            if (color)
                vertex.color = {color->r, color->g, color->b,
                                uint8_t(color->a * vertex.color.a / 255)};
            mesh.vertices.push_back(vertex);
        }
        // Indices shift by the vertices already there: after one copy of a quad, index 2 becomes
        // 6.
        for (uint32_t index : original.indices)
            mesh.indices.push_back(first + index);
    };
    Color32 color = effectColor;
    for (Vector2 place : places)
        add(place, &color);
    add({}, nullptr);
}

void Outline::modifyMesh(MeshBuilder& mesh)
{
    Vector2 d = effectDistance;
    // With {1, -1} the copies go to {1, -1}, {1, 1}, {-1, -1} and {-1, 1}; a quad of 4 vertices
    // becomes 20.
    addBelow(mesh, {d, {d.x, -d.y}, {-d.x, d.y}, -d});
}

DESCRIBE(Graphic);
