/*
 * Merges the items of a canvas into few meshes and hands them to a pass as commands. After
 * clear(), add() puts each item into a batch that looks alike, or starts one; the first draw()
 * then moves the built vertices into the batch's mesh, and later draws only renew order and place.
 * Adding after a draw needs a clear() first.
 */
#include "engine/draw/draw_group.h"

/// How far back a batch is looked for, in batches and in items.
static constexpr size_t mostBatchesBack = 16, mostItemsBack = 256;

void DrawGroup::clear()
{
    batches_.resize(used_); // without what was spare
    used_ = 0;
}

static bool fits(const DrawCommand& command, const DrawGroup::Item& item)
{
    return command.material == item.material && command.texture == item.texture &&
           command.clip == item.clip && command.stencil == item.stencil;
}

DrawGroup::Batch& DrawGroup::startBatch(const Item& item)
{
    if (used_ == batches_.size())
        batches_.emplace_back();
    Batch& batch = batches_[used_++];
    // draw() moved the builder into the mesh; taking it back lets its memory be used again.
    if (std::exchange(batch.isFinished, false))
        batch.building = batch.mesh->take();
    batch.building.clear();
    batch.covered.clear();
    batch.command = {};
    batch.command.canvas = true;
    batch.command.material = item.material;
    batch.command.texture = item.texture;
    batch.command.textured = item.texture != nullptr;
    batch.command.clip = item.clip;
    batch.command.stencil = item.stencil;
    return batch;
}

/// The last one that looks alike and that nothing lies on where the item comes to stand.
DrawGroup::Batch& DrawGroup::batchFor(const Item& item, const Rect& covered)
{
    size_t compared = 0;
    for (size_t back = 0; back < std::min(used_, mostBatchesBack); ++back) {
        Batch& batch = batches_[used_ - 1 - back];
        // The item is drawn with this batch, thus before all the newer ones that were passed; none
        // of those overlaps it.
        if (fits(batch.command, item))
            return batch;
        compared += batch.covered.size();
        // Masks change the stencil for what follows, so no item may move across one.
        bool isMask = item.stencil.use != Stencil::Use::Test ||
                      batch.command.stencil.use != Stencil::Use::Test;
        if (isMask || compared > mostItemsBack ||
            std::ranges::any_of(batch.covered, [&](auto& rect) { return rect.overlaps(covered); }))
            break;
    }
    return startBatch(item);
}

void DrawGroup::add(const Item& item)
{
    if (!item.mesh || item.mesh->empty())
        return;
    Rect covered = placed(item.bounds ? *item.bounds : item.mesh->area(), item.place);
    Batch& batch = batchFor(item, covered);
    assert(!batch.isFinished); // was drawn: clear the group first
    batch.building.add(*item.mesh, item.place, item.color);
    batch.covered.push_back(covered);
}

void DrawGroup::draw(DrawPass& pass, const DrawCommand& order)
{
    // Spare batches beyond used_ still hold old content and must not be drawn.
    for (Batch& batch : std::span(batches_).first(used_)) {
        if (!std::exchange(batch.isFinished, true)) {
            if (!batch.mesh)
                batch.mesh = std::make_unique<Mesh>();
            batch.mesh->set(std::move(batch.building));
            batch.command.mesh = batch.mesh.get();
        }
        batch.command.sortingOrder = order.sortingOrder;
        batch.command.depth = order.depth;
        batch.command.hierarchy = order.hierarchy;
        batch.command.place = order.place;
        pass.commands.push_back(batch.command);
    }
}
