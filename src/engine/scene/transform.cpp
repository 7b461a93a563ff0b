/*
 * Keeps local placement and UI rectangles in step, and works out world matrices only when they are
 * read. The local setters end in moved(), which marks the subtree stale; localToWorld() later
 * rebuilds what is needed, ancestors first. World setters convert into the parent's space and go
 * through the local ones. Changes to rectangle settings lead to update(), which derives position
 * and size and passes a new size on to the children, while takePosition() goes the other way, from
 * a written position to the anchored one.
 */
#include "engine/scene/object.h"

Transform::~Transform() = default;

SceneObject& Transform::object()
{
    return static_cast<SceneObject&>(*this); // nothing else derives from it
}

Ptr<SceneObject> Transform::root()
{
    SceneObject* top = &object();
    while (top->parent())
        top = top->parent();
    return top;
}

bool Transform::isBelow(const Transform& other) const
{
    const Transform* at = this;
    while (at && at != &other)
        at = at->parent_;
    return at;
}

void Transform::moved()
{
    if (!worldKnown_) // then nothing below is known either
        return;
    worldKnown_ = false;
    // Counts once per invalidation: further moves add nothing until the world matrix has been read
    // again.
    watchedMoves += isWatched;
    for (Transform* child : children_)
        child->moved();
}

const Matrix4& Transform::localToWorld() const
{
    if (!worldKnown_) {
        world_ = Matrix4::placement(position_, rotation_, scale_);
        // The parent's matrix becomes known before this one, which is what lets moved() stop at
        // the first unknown object.
        if (parent_)
            world_ = parent_->localToWorld() * world_;
        worldKnown_ = true;
        ++const_cast<Transform*>(this)->version_;
    }
    return world_;
}

uint32_t Transform::placeVersion() const
{
    // The version rises only when the matrix is rebuilt, so it is brought up to date first;
    // several writes between two reads count as one.
    localToWorld();
    return version_;
}

void Transform::setLocalPosition(const Vector3& position)
{
    if (position_ == position)
        return;
    position_ = position;
    // Without this the next update() would put the object back to the old anchored position.
    if (rect_)
        rect_->takePosition();
    moved();
}

void Transform::setLocalRotation(const Quaternion& rotation)
{
    if (rotation_ == rotation)
        return;
    rotation_ = rotation;
    moved();
}

void Transform::setLocalScale(const Vector3& scale)
{
    if (scale_ == scale)
        return;
    scale_ = scale;
    moved();
}

Vector3 Transform::position() const
{
    auto& m = localToWorld().m;
    return {m[3][0], m[3][1], m[3][2]};
}

Quaternion Transform::rotation() const
{
    return parent_ ? parent_->rotation() * rotation_ : rotation_;
}

Vector3 Transform::worldScale() const
{
    // Along the axes of the world rotation; skew is left out.
    Quaternion back = rotation().inverse();
    // Each local axis is carried into the world and turned back, then its own component is read,
    // so a mirrored axis comes out negative.
    auto& world = localToWorld();
    return {(back * world.direction({1, 0, 0})).x, (back * world.direction({0, 1, 0})).y,
            (back * world.direction({0, 0, 1})).z};
}

void Transform::setPosition(const Vector3& position)
{
    setLocalPosition(parent_ ? parent_->toLocal(position) : position);
}

void Transform::setRotation(const Quaternion& rotation)
{
    setLocalRotation(parent_ ? parent_->rotation().inverse() * rotation : rotation);
}

// Writes the fields without moved() or a notification, so the target's world matrix must not be
// known yet.
void Transform::copyPlace(const Transform& source)
{
    position_ = source.position_;
    rotation_ = source.rotation_;
    scale_ = source.scale_;
    if (!source.rect_)
        return;
    rect_ = std::make_unique<RectTransform>(*this);
    auto& from = *source.rect_;
    rect_->anchorMin_ = from.anchorMin_;
    rect_->anchorMax_ = from.anchorMax_;
    rect_->pivot_ = from.pivot_;
    rect_->anchored_ = from.anchored_;
    rect_->sizeDelta_ = from.sizeDelta_;
    rect_->size_ = from.size_;
}

RectTransform& Transform::addRect()
{
    if (!rect_) {
        rect_ = std::make_unique<RectTransform>(*this);
        if (position_.xy() != Vector2()) // else it stands in the middle, wherever the pivot is
            rect_->takePosition();
        rect_->update();
        // The size is 100 x 100 from the start, so update() may see no change and stop before the
        // children, although their parent size has just ceased to be zero.
        for (Transform* child : children_)
            if (child->rect_)
                child->rect_->update();
    }
    return *rect_;
}

void RectTransform::change(Vector2& member, Vector2 value)
{
    if (member == value)
        return;
    Vector2 size = size_;
    member = value;
    update();
    if (&member != &pivot_)
        return;
    for (Transform* child : owner_.children_) // they hang on the pivot, and so does what is drawn
        if (child->rect_)
            child->rect_->update();
    // update() has already notified if the size changed, so this covers only a pivot that moved
    // alone.
    if (size_ == size)
        owner_.object().notify(&Component::onRectChanged);
}

void RectTransform::setAnchors(Vector2 min, Vector2 max)
{
    place(min, max, pivot_, anchored_, sizeDelta_);
}

// Stores the other settings before the single update, so that no component is notified of a
// half-written layout. A new pivot goes through change(), because children depend on it.
void RectTransform::place(Vector2 anchorMin, Vector2 anchorMax, Vector2 pivot, Vector2 anchored,
                          Vector2 sizeDelta)
{
    anchorMin_ = anchorMin;
    anchorMax_ = anchorMax;
    anchored_ = anchored;
    sizeDelta_ = sizeDelta;
    if (pivot_ == pivot)
        update();
    else
        change(pivot_, pivot);
}

void RectTransform::setAnchoredPosition3D(const Vector3& position)
{
    // The rectangle does not hold z, and setAnchoredPosition() returns early when x and y are
    // unchanged, so moved() is called here.
    if (owner_.position_.z != position.z) {
        owner_.position_.z = position.z;
        owner_.moved();
    }
    setAnchoredPosition(position.xy());
}

void RectTransform::setOffsetMin(Vector2 offset)
{
    // Keeps the opposite corner: with offsets -50 and 50 and pivot 0.5, a new minimum of -30 gives
    // size 80 and anchored position 10, and the maximum stays 50.
    Vector2 max = offsetMax(), size = max - offset;
    place(anchorMin_, anchorMax_, pivot_, offset + size * pivot_, size);
}

void RectTransform::setOffsetMax(Vector2 offset)
{
    Vector2 min = offsetMin(), size = offset - min;
    place(anchorMin_, anchorMax_, pivot_, min + size * pivot_, size);
}

void RectTransform::setWidth(float width)
{
    // Takes off what the anchors span: for width 150 in a parent of 200 with anchors 0 and 1, the
    // delta is -50.
    setSizeDelta({width - parentSize().x * (anchorMax_.x - anchorMin_.x), sizeDelta_.y});
}

void RectTransform::setHeight(float height)
{
    setSizeDelta({sizeDelta_.x, height - parentSize().y * (anchorMax_.y - anchorMin_.y)});
}

void RectTransform::setSize(Vector2 size)
{
    setSizeDelta(size - parentSize() * (anchorMax_ - anchorMin_));
}

Vector2 RectTransform::parentSize() const
{
    Transform* parent = owner_.parent_;
    return parent && parent->rect_ ? parent->rect_->size_ : Vector2();
}

/// Where an anchored position of zero lies, seen from the parent's pivot.
static Vector2 origin(const RectTransform& rect, Vector2 parentSize, const RectTransform* parent)
{
    // The pivot picks a point between the anchors. With both at 0 in a parent 200 wide with pivot
    // 0.5, the result is 200 * (0 - 0.5) = -100.
    Vector2 anchor = rect.anchorMin() + (rect.anchorMax() - rect.anchorMin()) * rect.pivot();
    return parentSize * (parent ? anchor - parent->pivot() : Vector2());
}

void RectTransform::update()
{
    Vector2 around = parentSize();
    auto parent = owner_.parent_ ? owner_.parent_->rect() : nullptr;
    Vector2 place = origin(*this, around, parent) + anchored_;
    if (owner_.position_.xy() != place) {
        owner_.position_ = {place, owner_.position_.z};
        owner_.moved();
    }
    Vector2 size = around * (anchorMax_ - anchorMin_) + sizeDelta_;
    if (size == size_)
        return;
    // Stored before the loop because the children read it through parentSize(). The owner's
    // components are notified last, when the rectangles below are laid out.
    size_ = size;
    for (size_t i = 0; i < owner_.children_.size(); ++i)
        if (auto child = owner_.children_[i]->rect())
            child->update();
    owner_.object().notify(&Component::onRectChanged);
}

void RectTransform::takePosition()
{
    auto parent = owner_.parent_ ? owner_.parent_->rect() : nullptr;
    // The inverse of the position step in update(), which therefore arrives at the same place
    // again.
    anchored_ = owner_.position_.xy() - origin(*this, parentSize(), parent);
}

std::array<Vector3, 4> RectTransform::worldCorners() const
{
    // The rectangle is measured from the pivot, which is the object's local origin, so its corners
    // go straight through the world matrix.
    Rect r = rect();
    auto& world = owner_.localToWorld();
    return {world.point({r.x, r.y}), world.point({r.x, r.y + r.height}),
            world.point({r.x + r.width, r.y + r.height}), world.point({r.x + r.width, r.y})};
}

DESCRIBE(Transform);
DESCRIBE(Vector2);
DESCRIBE(Vector3);
DESCRIBE(Vector4);
DESCRIBE(Color);
DESCRIBE(Color32);
DESCRIBE(Rect);
