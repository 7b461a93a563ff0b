/*
 * Flattens the tree of objects below a canvas into items in drawing order, and those into batches.
 * prepare() comes first: it collects the items anew when the order changed, then refreshes places,
 * fades, clips and culling, and hands the result on to nested canvases. finish() then rebuilds the
 * batches wherever contentDirty_ was set. Items name their groups and masks by index into fades_
 * and clips_, where an outer entry stands before its inner ones. A nested canvas is a single item
 * here and keeps lists of its own.
 */
#include "engine/ui/canvas.h"

// What is on a canvas, and the batches that it becomes.

static Rect common(const Rect& a, const Rect& b)
{
    // Rects that don't meet get no size rather than a negative one: 0..10 and 20..30 give min 20,
    // max 10 and width max(-10, 0) = 0.
    Vector2 min{std::max(a.x, b.x), std::max(a.y, b.y)};
    Vector2 max{std::min(a.max().x, b.max().x), std::min(a.max().y, b.max().y)};
    return {min.x, min.y, std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)};
}

// An empty optional means no limit, so a single rect is taken as it is.
static std::optional<Rect> common(const std::optional<Rect>& a, const std::optional<Rect>& b)
{
    return a && b ? common(*a, *b) : a ? a : b;
}

/// Places that differ by rounding alone are the same.
static bool isNear(const Matrix4& a, const Matrix4& b)
{
    // Column 3 is the translation and has the wider tolerance: 0.001 off is the same place there,
    // but a different turn or scale in the other columns.
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            if (std::abs(a.m[column][row] - b.m[column][row]) > (column == 3 ? 2e-3f : 1e-5f))
                return false;
    return true;
}
bool Canvas::prepare(const Around& around)
{
    reached_ = true;
    bool reordered = orderDirty_ || treeVersion_ != object().treeVersion();
    if (reordered) {
        orderDirty_ = false;
        treeVersion_ = object().treeVersion();
        items_.clear();
        fades_.clear();
        clips_.clear();
        collect(object(), {});
        contentDirty_ = true;
    }
    // Compared with the old around_, so this stands before the assignment below. The view is kept
    // apart: when it alone changes, culling is done again, but batches only if something came or
    // went.
    contentDirty_ |= around.alpha != around_.alpha || around.clip != around_.clip ||
                     around.stencils != around_.stencils;
    bool seenAnew = around.view != around_.view;
    around_ = around;
    // Culling reads item.place, so places are refreshed before it. The |= doesn't stop early: the
    // call is made even when the content is dirty already.
    contentDirty_ |= refreshPlaces();
    if (contentDirty_) {
        refreshFades();
        refreshClips();
    }
    if (contentDirty_ || seenAnew)
        contentDirty_ |= refreshCulling();
    // Comes last, as aroundNested() reads the fades, clips and places from above. Nested canvases
    // are prepared even if reordered is true already.
    for (auto& item : items_)
        if (item.nested)
            reordered |= item.nested->prepare(aroundNested(item));
    return reordered;
}

void Canvas::finish()
{
    if (std::exchange(contentDirty_, false))
        build();
    for (auto& item : items_)
        if (item.nested)
            item.nested->finish();
}

namespace {

/// What a component is to a canvas.
enum class Role : uint8_t { None, Canvas, Group, Mask, Stencil, Renderer, Graphic };

// The first match counts. StencilMask is asked before ClipMask because collect() uses a stencil as
// both, and as a mere ClipMask it would lose its stencil.
Role findRole(Component& component)
{
    if (dynamic_cast<Canvas*>(&component))
        return Role::Canvas;
    if (dynamic_cast<CanvasGroup*>(&component))
        return Role::Group;
    if (dynamic_cast<StencilMask*>(&component))
        return Role::Stencil;
    if (dynamic_cast<ClipMask*>(&component))
        return Role::Mask;
    if (dynamic_cast<CanvasRenderer*>(&component))
        return Role::Renderer;
    return dynamic_cast<Graphic*>(&component) ? Role::Graphic : Role::None;
}

/// Known by class: casts take too long for a whole screen, and so does a map of the library.
Role roleOf(Component& component)
{
    static std::array<std::pair<const Type*, Role>, 4096> known; // many more than classes
    const Type* type = &component.type();
    // The address of the type picks the place; if another type sits there, the search goes on to
    // the next one and wraps at the end. It stops only at the type itself or at an empty place, so
    // the table must never fill up.
    for (size_t place = uintptr_t(type) / 16;; ++place) {
        auto& [seen, role] = known[place % known.size()];
        if (!seen) {
            seen = type;
            role = findRole(component);
        }
        if (seen == type)
            return role;
    }
}

} // namespace

// Goes depth first, parents before children. look is a copy: what a group or mask changes in it
// holds for this object and those below, not for siblings.
void Canvas::collect(SceneObject& object, Look look)
{
    const Look around = look;
    const size_t fadesAround = fades_.size(), clipsAround = clips_.size();
    CanvasRenderer* renderer = nullptr;
    Graphic* graphic = nullptr;
    StencilMask* stencil = nullptr;
    for (Component* component : object.components()) {
        Role role = roleOf(*component);
        if (role == Role::Renderer)
            renderer = static_cast<CanvasRenderer*>(component);
        else if (role == Role::Graphic)
            graphic = static_cast<Graphic*>(component);
        else if (role == Role::Canvas && component != this) {
            fades_.resize(fadesAround); // groups and masks beside it are its own
            clips_.resize(clipsAround);
            if (component->isActiveAndEnabled())
                items_.push_back(
                    {around, &object, nullptr, nullptr, static_cast<Canvas*>(component)});
            // A disabled nested canvas ends the walk too, so nothing below it becomes an item of
            // this one.
            return;
        } else if (role == Role::None || !component->isEnabled())
            continue;
        else if (role == Role::Group) {
            auto group = static_cast<CanvasGroup*>(component);
            group->canvas_ = this;
            fades_.push_back({group, look.fade, 1});
            look.fade = int(fades_.size()) - 1;
        } else if (role != Role::Canvas) {
            clips_.push_back({static_cast<ClipMask*>(component), look.clip, {}});
            look.clip = int(clips_.size()) - 1;
            if (role == Role::Stencil)
                stencil = static_cast<StencilMask*>(component);
        }
    }
    // Decided after the loop, so a group or mask acts on the graphic beside it wherever it stands
    // among the components.
    bool drawn = renderer && renderer->isEnabled() && (!graphic || graphic->isEnabled());
    if (drawn) {
        renderer->canvas_ = this;
        auto& own = items_.emplace_back(Item{look, &object, renderer, graphic});
        // From level 0, the mask pushes at 0, its children get level 1, and the pop after them is
        // at 0 again. A mask whose renderer isn't drawn changes no level, but its clip still
        // holds.
        if (stencil) {
            own.look.stencil = {look.stencil.level, Stencil::Use::Push, stencil->showGraphic};
            ++look.stencil.level;
        }
    }
    for (auto child : object.children())
        if (child->activeSelf())
            collect(*child, look);
    if (drawn && stencil) { // without the graphic, which is in the list already
        --look.stencil.level;
        look.stencil.use = Stencil::Use::Pop;
        look.stencil.visible = false;
        items_.push_back({look, &object, renderer});
    }
}

/// Answers whether something moved on the canvas; moving the canvas itself costs nothing.
bool Canvas::refreshPlaces()
{
    bool changed = false;
    std::optional<Matrix4> toCanvas;
    for (auto& item : items_) {
        // build() noted inlined as the opposite of overrideSorting; if they are equal, the setting
        // was switched since and the batches must be divided anew.
        if (item.nested)
            changed |= item.inlined == item.nested->overrideSorting;
        uint32_t version = item.object->placeVersion();
        if (version == item.version)
            continue;
        item.version = version;
        if (!toCanvas)
            toCanvas = object().localToWorld().inverse();
        Matrix4 place = *toCanvas * item.object->localToWorld();
        // item.place keeps its old value here, so slow drift adds up until it counts as a move.
        if (isNear(place, item.place))
            continue;
        item.place = place;
        changed |= !item.nested;
    }
    return changed;
}

void Canvas::refreshFades()
{
    // One pass is enough, since outer groups were added first and are done already. Half inside
    // half gives 0.25.
    for (auto& fade : fades_)
        fade.alpha = fade.group->alpha() * (fade.outer >= 0 ? fades_[fade.outer].alpha : 1);
}

float Canvas::alphaOf(const Item& item) const
{
    return around_.alpha * (item.look.fade >= 0 ? fades_[item.look.fade].alpha : 1);
}

void Canvas::refreshClips()
{
    if (clips_.empty())
        return;
    Matrix4 toCanvas = object().localToWorld().inverse();
    for (auto& clip : clips_) {
        auto& masked = clip.mask->object();
        clip.rect = placed(masked.rect()->rect(), toCanvas * masked.localToWorld());
        if (clip.outer >= 0)
            clip.rect = common(clip.rect, clips_[clip.outer].rect);
    }
}

std::optional<Rect> Canvas::clipOf(const Item& item) const
{
    std::optional<Rect> own;
    if (item.look.clip >= 0)
        own = clips_[item.look.clip].rect;
    return common(own, around_.clip);
}

/// Whether a part of the renderer's object may be seen.
bool Canvas::isInSight(const Item& item) const
{
    auto seen = common(clipOf(item), around_.view);
    if (!seen || !item.object->rect())
        return true;
    auto touches = [&](const Rect& part) {
        Rect area = placed(part, item.place);
        return area.x <= seen->max().x && area.y <= seen->max().y && area.max().x >= seen->x &&
               area.max().y >= seen->y;
    };
    return touches(item.object->rect()->rect()) ||
           (!item.renderer->mesh().empty() && touches(item.renderer->bounds_));
}

std::vector<CanvasElement*>& Canvas::appeared()
{
    static std::vector<CanvasElement*> all;
    return all;
}

/// Answers whether something came into sight or left it.
bool Canvas::refreshCulling()
{
    bool changed = false;
    for (auto& item : items_) {
        if (!item.renderer)
            continue;
        bool culled = !isInSight(item);
        if (std::exchange(item.renderer->culled_, culled) == culled)
            continue;
        changed = true;
        if (!culled && item.graphic)
            appeared().push_back(item.graphic);
    }
    return changed;
}

/// Neither turned nor scaled.
static bool isUpright(Matrix4 place)
{
    place.m[3][0] = place.m[3][1] = place.m[3][2] = 0;
    return isNear(place, {});
}

void Canvas::findPixels()
{
    auto& top = root();
    Matrix4 inRoot = top.object().localToWorld().inverse() * object().localToWorld();
    // A scale of 0 turns snap() off: a canvas in the world, or one turned or scaled within its
    // root, has no grid of pixels to keep to.
    pixelScale_ = top.mode_ != Mode::World && isUpright(inRoot) ? top.scale_ : 0;
    pixelOrigin_ = (inRoot.point({}).xy() - top.object().rect()->rect().min()) * pixelScale_;
}

void Canvas::snap(Matrix4& place) const
{
    if (pixelScale_ <= 0 || !isUpright(place))
        return;
    // With scale 2 and origin 0, x = 10.3 is pixel 20.6. That rounds to 21, and the missing 0.4
    // pixels are 0.2 units, so x becomes 10.5.
    Vector2 pixel = pixelOrigin_ + Vector2{place.m[3][0], place.m[3][1]} * pixelScale_;
    place.m[3][0] += (std::round(pixel.x) - pixel.x) / pixelScale_;
    place.m[3][1] += (std::round(pixel.y) - pixel.y) / pixelScale_;
}

void Canvas::build()
{
    findPixels();
    size_t used = 0;
    // Reuses batches of the last build, hence the clearing. It may grow batches_, after which
    // older pointers to batches no longer hold.
    auto next = [&]() -> Batch& {
        if (used == batches_.size())
            batches_.emplace_back();
        Batch& batch = batches_[used++];
        batch.group.clear();
        batch.nested = nullptr;
        return batch;
    };
    Batch* batch = &next();
    for (auto& item : items_) {
        if (!item.nested) {
            addToGroup(batch->group, item);
            continue;
        }
        // An inlined canvas closes the batch before it: items A, N, B become {A, N} and {B}. One
        // with its own sorting is in no batch here and leaves the present one open.
        item.inlined = !item.nested->overrideSorting;
        if (item.inlined) {
            batch->nested = item.nested;
            batch = &next();
        }
    }
    batches_.resize(used);
}

void Canvas::addToGroup(DrawGroup& group, const Item& item) const
{
    auto& renderer = *item.renderer;
    bool masks = item.look.stencil.use != Stencil::Use::Test;
    float alpha = renderer.alpha_ * alphaOf(item);
    // Masks are added even when culled or transparent, because what is below them counts on their
    // stencil level. Push and pop share a renderer, so a missing material or texture leaves out
    // both.
    bool gone = !renderer.material_ || (renderer.textured_ && !renderer.texture_);
    if (gone || ((renderer.culled_ || alpha <= 0) && !masks))
        return;
    Stencil stencil = item.look.stencil;
    stencil.level += around_.stencils;
    Matrix4 place = item.place;
    if (renderer.snapsToPixels)
        snap(place);
    group.add({&renderer.mesh_, renderer.bounds_, place, renderer.material_.get(),
               renderer.texture_.get(), Color{1, 1, 1, alpha}, clipOf(item), stencil});
}

Canvas::Around Canvas::aroundNested(const Item& item) const
{
    Around inner;
    inner.alpha = alphaOf(item);
    if (!item.nested->overrideSorting) // else the masks are no longer there when it is drawn
        inner.stencils = around_.stencils + item.look.stencil.level;
    auto clip = clipOf(item);
    if (!clip && !around_.view)
        return inner;
    // item.place leads from the nested canvas to this one; its inverse brings the clip and view
    // into the nested canvas's space.
    Matrix4 toNested = item.place.inverse();
    if (clip)
        inner.clip = placed(*clip, toNested);
    if (around_.view)
        inner.view = placed(*around_.view, toNested);
    return inner;
}

void Canvas::number(int32_t& next)
{
    // A pop is passed over because its renderer got its number at the push: a mask with two
    // graphics below it keeps 0, and they get 1 and 2.
    for (auto& item : items_)
        if (item.nested)
            item.nested->number(next);
        else if (item.look.stencil.use != Stencil::Use::Pop)
            item.renderer->depth_ = next++;
}
