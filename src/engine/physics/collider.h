#pragma once
#include "engine/scene/object.h"

/// What a collider fills in the world: a turned box.
struct Solid {
    Vector3 center;
    std::array<Vector3, 3> axes{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}}; // of length 1
    Vector3 half;                                                   // along them

    Bounds bounds() const;
};

/// What rays hit while it is active (engine/physics/casts.h). It follows its object.
class Collider : public Component {
public:
    /// In the world, also of an inactive one.
    Bounds bounds() const { return solid().bounds(); }
    virtual Solid solid() const = 0;

    void onEnabled() override;
    void onDisabled() override;
    void onFieldChanged(std::string_view) override { changed(); }

protected:
    void changed(); // whoever sets a member calls it

private:
    friend struct Colliders;
    bool isChanged = false; // since the last cast

public:
    REFLECT_DERIVED(Collider, Component)
};

class BoxCollider : public Collider {
public:
    const Vector3& center() const { return center_; }
    const Vector3& size() const { return size_; }
    void set(const Vector3& center, const Vector3& size);

    Solid solid() const override;

private:
    Vector3 center_, size_{1, 1, 1}; // negative sizes count as positive

public:
    REFLECT_DERIVED(BoxCollider, Collider, center_, size_)
};
