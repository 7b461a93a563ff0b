#pragma once
#include "engine/math.h"
#include "engine/scene/ref.h"

#include <memory>
#include <vector>

class RectTransform;
class SceneObject;

/// An object's place: its position, rotation and scale below its parent, and its rectangle if it
/// is a UI element. World values are exact at once after any write.
class Transform : public Referable {
public:
    const Vector3& localPosition() const { return position_; }
    const Quaternion& localRotation() const { return rotation_; }
    const Vector3& localScale() const { return scale_; }
    Vector3 localEulerAngles() const { return rotation_.euler(); }
    void setLocalPosition(const Vector3& position);
    void setLocalRotation(const Quaternion& rotation);
    void setLocalScale(const Vector3& scale);
    void setLocalEulerAngles(const Vector3& angles) { setLocalRotation(Quaternion::euler(angles)); }

    Vector3 position() const;
    Quaternion rotation() const;
    Vector3 eulerAngles() const { return rotation().euler(); }
    Vector3 worldScale() const;
    void setPosition(const Vector3& position);
    void setRotation(const Quaternion& rotation);
    void setEulerAngles(const Vector3& angles) { setRotation(Quaternion::euler(angles)); }

    const Matrix4& localToWorld() const;
    /// Grows with every change of the place in the world: tells caches when to look again.
    uint32_t placeVersion() const;
    /// Grows when an object moves that is `isWatched`: one look tells a cache over many of them
    /// that nothing has changed.
    static inline uint32_t watchedMoves = 0;
    bool isWatched = false;
    Vector3 toWorld(const Vector3& local) const { return localToWorld().point(local); }
    Vector3 toLocal(const Vector3& world) const { return localToWorld().inverse().point(world); }
    Vector3 right() const { return rotation() * Vector3(1, 0, 0); }
    Vector3 up() const { return rotation() * Vector3(0, 1, 0); }
    Vector3 forward() const { return rotation() * Vector3(0, 0, 1); }

    /// Null for what is no UI element.
    Ptr<RectTransform> rect() const { return rect_.get(); }
    /// Makes it a UI element, 100 x 100 in the middle of its parent.
    RectTransform& addRect();

    Ptr<SceneObject> parent() const { return parent_; }
    const std::vector<SceneObject*>& children() const { return children_; }
    Ptr<SceneObject> child(size_t index) const
    {
        return index < children_.size() ? children_[index] : nullptr;
    }
    size_t childCount() const { return children_.size(); }
    SceneObject& object();
    const SceneObject& object() const { return const_cast<Transform*>(this)->object(); }
    Ptr<SceneObject> root();
    bool isBelow(const Transform& other) const; // or the same

protected:
    Transform() = default;
    Transform(const Transform&) = delete;
    ~Transform();

    SceneObject* parent_ = nullptr;
    std::vector<SceneObject*> children_;

private:
    friend class RectTransform;
    friend class SceneObject;
    void moved();
    void copyPlace(const Transform& source);

    Vector3 position_;
    Quaternion rotation_;
    Vector3 scale_{1, 1, 1};
    std::unique_ptr<RectTransform> rect_;
    mutable Matrix4 world_;
    mutable bool worldKnown_ = false;
    uint32_t version_ = 0;

public:
    REFLECT(Transform)
};

/// The rectangle of a UI element, laid out against its parent's. The object's local position
/// follows from it: it is the place of the pivot, seen from the parent's pivot.
class RectTransform {
public:
    RectTransform(Transform& owner) : owner_(owner) {}

    Vector2 anchorMin() const { return anchorMin_; }
    Vector2 anchorMax() const { return anchorMax_; }
    Vector2 pivot() const { return pivot_; }
    Vector2 anchoredPosition() const { return anchored_; }
    Vector3 anchoredPosition3D() const { return {anchored_, owner_.position_.z}; }
    Vector2 sizeDelta() const { return sizeDelta_; }
    Vector2 offsetMin() const { return anchored_ - sizeDelta_ * pivot_; }
    Vector2 offsetMax() const { return anchored_ + sizeDelta_ * (Vector2(1, 1) - pivot_); }
    Vector2 size() const { return size_; }
    /// Seen from the pivot.
    Rect rect() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }

    void setAnchorMin(Vector2 anchor) { change(anchorMin_, anchor); }
    void setAnchorMax(Vector2 anchor) { change(anchorMax_, anchor); }
    void setAnchors(Vector2 min, Vector2 max);
    void setPivot(Vector2 pivot) { change(pivot_, pivot); }
    void setAnchoredPosition(Vector2 position) { change(anchored_, position); }
    void setAnchoredPosition3D(const Vector3& position);
    void setSizeDelta(Vector2 size) { change(sizeDelta_, size); }
    void setOffsetMin(Vector2 offset);
    void setOffsetMax(Vector2 offset);
    /// Sets the size on one axis and keeps the anchors.
    void setWidth(float width);
    void setHeight(float height);
    void setSize(Vector2 size);
    /// All settings at once, as templates and clones need it.
    void place(Vector2 anchorMin, Vector2 anchorMax, Vector2 pivot, Vector2 anchored,
               Vector2 sizeDelta);

    /// In world space: lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> worldCorners() const;
    Transform& owner() const { return owner_; }

private:
    friend class Transform;
    friend class SceneObject;
    void change(Vector2& member, Vector2 value);
    Vector2 parentSize() const;
    void update();       // size and position from the settings, then the children
    void takePosition(); // the settings from a position that was written

    Transform& owner_;
    Vector2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f};
    Vector2 anchored_, sizeDelta_{100, 100}, size_{100, 100};
};

DESCRIBED_ONCE(Transform);
DESCRIBED_ONCE(Vector2);
DESCRIBED_ONCE(Vector3);
DESCRIBED_ONCE(Vector4);
DESCRIBED_ONCE(Color);
DESCRIBED_ONCE(Color32);
DESCRIBED_ONCE(Rect);
