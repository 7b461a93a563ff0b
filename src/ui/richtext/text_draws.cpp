/*
 * Hands out draw objects under a text and takes them back for reuse. Get returns the one in use
 * with the same type and key, or else takes an idle one or creates it. Free empties the used list
 * into the idle one, so a redraw can work with the same objects. Both lists may hold references to
 * objects that are gone, which are skipped or removed.
 */
#include "ui/richtext/text_draws.h"

#include "ui/richtext/moving_draws.h"

namespace QEL {

std::vector<DrawObject*> TextDraws::used() const
{
    std::vector<DrawObject*> all;
    for (auto& draw : used_)
        if (draw)
            all.push_back(draw.get());
    return all;
}

void TextDraws::Free()
{
    for (DrawObject* draw : used()) {
        draw->Release();
        idle_.push_back(draw);
    }
    used_.clear();
}

DrawObject& TextDraws::Get(DrawType type, int64_t key, bool& isNew)
{
    isNew = false;
    for (auto& draw : used_)
        if (draw && draw->type() == type && draw->key == key)
            return *draw;
    isNew = true;
    DrawObject& draw = take(type);
    draw.key = key;
    // Runs for recycled objects as well as new ones, after the key is set.
    draw.OnInit();
    used_.push_back(&draw);
    return draw;
}

static DrawObject& make(SceneObject& object, DrawType type)
{
    switch (type) {
    case DrawType::Alpha:
        return object.add<AlphaDraw>();
    case DrawType::Offset:
        return object.add<OffsetDraw>();
    case DrawType::OffsetAndAlpha:
        return object.add<AlphaOffsetDraw>();
    case DrawType::Outline:
        return object.add<OutlineDraw>();
    case DrawType::Cartoon:
        return object.add<CartoonDraw>();
    default:
        return object.add<DrawObject>();
    }
}

DrawObject& TextDraws::take(DrawType type)
{
    std::erase_if(idle_, [](auto& draw) { return !draw; });
    auto found = std::ranges::find(idle_, type, [](auto& draw) { return draw->type(); });
    if (found != idle_.end()) {
        DrawObject& draw = **found;
        idle_.erase(found);
        // If the last used object has index 3 and the recycled one index 1, the recycled one moves
        // to the back. One that already stands later keeps its place.
        if (auto before = used(); !before.empty() && draw.object().siblingIndex() <
                                                         before.back()->object().siblingIndex())
            draw.object().moveToBack(); // what comes later covers what came before
        return draw;
    }
    SceneObject& object = SceneObject::create("Draw", &text_.object());
    object.setLayer(text_.object().layer());
    DrawObject& draw = make(object, type);
    draw.renderer().snapsToPixels = true;
    return draw;
}

} // namespace QEL
