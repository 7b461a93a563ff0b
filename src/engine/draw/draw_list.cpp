/*
 * Fills in and sorts the commands of a pass, and keeps the register of drawables. A drawable can
 * take a command from at(), add its mesh and appearance and put it into the pass; sort() then
 * brings all commands into drawing order.
 */
#include "engine/draw/draw_list.h"

#include "engine/draw/camera.h"
#include "engine/scene/object.h"

DrawCommand DrawPass::at(const SceneObject& object, int32_t sortingOrder) const
{
    DrawCommand command;
    command.sortingOrder = sortingOrder;
    command.place = object.localToWorld();
    command.depth = view.point(command.place.point({})).z;
    command.hierarchy = object.order();
    return command;
}

bool DrawPass::reaches(const Bounds& bounds) const
{
    if (projection.m[2][3] != 0) // perspective
        return true;
    Vector3 center = projection.point(view.point(bounds.center));
    // Half the diagonal holds however the box is turned. With a half height of 5, m[1][1] is 0.2,
    // so a radius of 1 reaches until 1.2.
    float radius = length(bounds.size) / 2;
    return std::abs(center.x) <= 1 + radius * projection.m[0][0] &&
           std::abs(center.y) <= 1 + radius * projection.m[1][1] &&
           std::abs(center.z) <= 1 + radius * projection.m[2][2];
}

namespace {

/// Sorted in place of the commands, which are large.
struct OrderKey {
    // The fields are compared in this order.
    int32_t sortingOrder;
    bool renderer;
    float nearness;
    uint32_t hierarchy;
    uint32_t index; // keeps what was added earlier behind

    auto operator<=>(const OrderKey&) const = default;
};

} // namespace

void DrawPass::sort()
{
    static std::vector<OrderKey> keys; // both keep their memory from frame to frame
    static std::vector<DrawCommand> sorted;
    keys.clear();
    // Negated, depth 10 comes before depth 2. A NaN would break the strict order that std::sort
    // needs.
    for (auto& command : commands)
        keys.push_back({command.sortingOrder, !command.canvas,
                        std::isnan(command.depth) ? 0 : -command.depth, command.hierarchy,
                        uint32_t(keys.size())});
    if (std::is_sorted(keys.begin(), keys.end()))
        return;
    std::sort(keys.begin(), keys.end());
    sorted.clear();
    for (auto& key : keys)
        sorted.push_back(commands[key.index]);
    commands.swap(sorted);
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
    // The last one takes the freed slot, so removal needs no search but changes the order. For the
    // last itself this changes nothing.
    drawables().back()->index_ = index_;
    drawables()[index_] = drawables().back();
    drawables().pop_back();
}
