#pragma once
#include "engine/draw/renderer.h"

/// Shows a line through points, flat on the x-y plane. Fewer than two show nothing.
class LineRenderer : public Renderer {
public:
    const std::vector<Vector3>& points() const { return points_; }
    void setPoints(std::vector<Vector3> points);
    void setPoint(size_t index, const Vector3& point);
    void setWidth(float start, float end);

    void onFieldChanged(std::string_view) override { changed_ = true; }

protected:
    Ptr<Mesh> mesh() override;
    Matrix4 place() const override { return inWorld_ ? Matrix4() : Renderer::place(); }
    Ptr<Material> defaultMaterial() const override { return &Material::sprite(); }

private:
    void build();

    std::vector<Vector3> points_;
    float startWidth_ = 1, endWidth_ = 1;
    Color startColor_, endColor_;
    bool inWorld_ = true; // else the points are seen from the object
    bool changed_ = true;
    Mesh mesh_;

public:
    REFLECT_DERIVED(LineRenderer, Renderer, points_, startWidth_, endWidth_, startColor_, endColor_,
                    inWorld_)
};
