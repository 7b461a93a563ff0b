#include "engine/draw/draw_list.h"

void DrawPass::sort()
{
    auto before = [](const DrawCommand& a, const DrawCommand& b) {
        return std::tuple(a.sortingOrder, !a.canvas, -a.depth, a.hierarchy) <
               std::tuple(b.sortingOrder, !b.canvas, -b.depth, b.hierarchy);
    };
    std::ranges::stable_sort(commands, before);
}

static std::vector<Drawable*>& drawables()
{
    static std::vector<Drawable*> all;
    return all;
}

const std::vector<Drawable*>& Drawable::all()
{
    return drawables();
}

Drawable::Drawable() : index_(drawables().size())
{
    drawables().push_back(this);
}

Drawable::~Drawable()
{
    drawables().back()->index_ = index_;
    drawables()[index_] = drawables().back();
    drawables().pop_back();
}

void DrawGroup::clear()
{
    batches_.clear();
}

static bool fits(const DrawCommand& command, const DrawGroup::Item& item)
{
    return command.material == item.material && command.texture == item.texture &&
           command.clip == item.clip && command.stencil == item.stencil;
}

void DrawGroup::add(const Item& item)
{
    if (!item.mesh || item.mesh->empty())
        return;
    if (batches_.empty() || !fits(batches_.back().command, item)) {
        DrawCommand command;
        command.canvas = true;
        command.material = item.material;
        command.texture = item.texture;
        command.textured = item.texture != nullptr;
        command.clip = item.clip;
        command.stencil = item.stencil;
        batches_.push_back({std::move(command), {}, nullptr});
    }
    auto& into = batches_.back().building;
    auto first = uint32_t(into.vertices.size());
    for (const Vertex& vertex : item.mesh->vertices)
        into.vertices.push_back(
            {item.place.point(vertex.position), Color(vertex.color) * item.color, vertex.uv});
    for (uint32_t index : item.mesh->indices)
        into.indices.push_back(first + index);
}

void DrawGroup::draw(DrawPass& pass, const DrawCommand& order)
{
    for (auto& [command, building, mesh] : batches_) {
        if (!mesh)
            mesh = std::make_unique<Mesh>(std::exchange(building, {}));
        command.sortingOrder = order.sortingOrder;
        command.depth = order.depth;
        command.hierarchy = order.hierarchy;
        command.place = order.place;
        command.mesh = mesh.get();
        pass.commands.push_back(command);
    }
}
