/*
 * Builds the meshes of pictures: a plain quad, nine slices, a partly filled quad or a radial fan
 * for a sprite, and one quad for a raw texture. The setters mark what changed, and buildMesh later
 * picks the shape by type. Each shape cuts the rectangle and the texture area in step, so both
 * stay matched.
 */
#include "engine/ui/image.h"

void Image::setSprite(Sprite* sprite)
{
    // Null is not skipped, even when no sprite is set: it marks everything again.
    if (sprite_ == sprite && sprite)
        return;
    sprite_ = sprite;
    markAllDirty();
}

void Image::setNativeSize()
{
    if (sprite_)
        rect().setSize(sprite_->size());
}

void Image::setFillAmount(float amount)
{
    // Clamped before the comparison, so 1.5 on a full image changes nothing.
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (std::exchange(fillAmount_, amount) != amount)
        markVerticesDirty();
}

const Vector4& Image::border() const
{
    // A border of the image's own wins; all zeros mean that the sprite's is used.
    return border_ != Vector4() || !sprite_ ? border_ : sprite_->border();
}

LayoutSize Image::layoutSize(int axis)
{
    if (!sprite_)
        return {};
    Vector2 size = sprite_->size();
    // The middle stretches, so only the borders ask for room: 8 left and 8 right give a width of
    // 16.
    if (type_ == Type::Sliced) {
        auto& border = this->border();
        size = {border.x + border.z, border.y + border.w};
    }
    return {0, axis ? size.y : size.x, -1};
}

void Image::buildMesh(MeshBuilder& mesh)
{
    if (!texture())
        return;
    if (type_ == Type::Sliced && border() != Vector4())
        buildSliced(mesh);
    else if (type_ == Type::Filled)
        fill_ == Fill::Radial ? buildRadial(mesh) : buildFilled(mesh);
    else
        mesh.addQuad(rect().rect(), color(), sprite_->uv());
}

void Image::buildSliced(MeshBuilder& mesh) const
{
    Rect area = rect().rect(), uv = sprite_->uv();
    auto& border = this->border();
    Vector2 pixels = sprite_->size();
    // Borders that find no room shrink together.
    auto shrink = [](float room, float low, float high) {
        // Borders of 20 and 40 in a room of 30 get the factor 0.5 and become 10 and 20.
        return low + high > room && low + high > 0 ? room / (low + high) : 1;
    };
    float kx = shrink(area.width, border.x, border.z), ky = shrink(area.height, border.y, border.w);
    float x[] = {area.x, area.x + border.x * kx, area.max().x - border.z * kx, area.max().x};
    float y[] = {area.y, area.y + border.y * ky, area.max().y - border.w * ky, area.max().y};
    // The share of the texture area that one sprite pixel takes. The cuts in u and v use the full
    // borders, so shrunk borders show their whole picture, only smaller.
    Vector2 texel{uv.width / std::max(pixels.x, 1.0f), uv.height / std::max(pixels.y, 1.0f)};
    float u[] = {uv.x, uv.x + border.x * texel.x, uv.max().x - border.z * texel.x, uv.max().x};
    float v[] = {uv.y, uv.y + border.y * texel.y, uv.max().y - border.w * texel.y, uv.max().y};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            // Parts without an area are left out, such as the middle when the borders take all the
            // room.
            if (part.width > 0 && part.height > 0)
                mesh.addQuad(part, color(),
                             {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]});
        }
}

void Image::buildFilled(MeshBuilder& mesh) const
{
    if (fillAmount_ <= 0)
        return;
    Rect area = rect().rect(), uv = sprite_->uv();
    for (Rect* part : {&area, &uv}) {
        float& start = fill_ == Fill::Vertical ? part->y : part->x;
        float& length = fill_ == Fill::Vertical ? part->height : part->width;
        // The start must move before the length is cut. At a width of 200 and an amount of 0.25 it
        // moves by 150, and the last 50 remain.
        if (fillReversed_)
            start += length * (1 - fillAmount_);
        length *= fillAmount_;
    }
    mesh.addQuad(area, color(), uv);
}

/// A fan around the middle that begins at the top.
void Image::buildRadial(MeshBuilder& mesh) const
{
    if (fillAmount_ <= 0)
        return;
    Rect area = rect().rect(), uv = sprite_->uv();
    auto add = [&](Vector2 place) { // from -1 to 1 on both axes
        Vector2 k = (place + Vector2{1, 1}) / 2;
        mesh.addVertex(area.min() + area.size() * k, color(), uv.min() + uv.size() * k);
    };
    auto onEdge = [&](float turn) { // 0 to 1, the corners at odd eighths
        float angle = turn * 360 * degrees;
        // Turn 0 points up and grows clockwise, or the other way when reversed. Dividing by the
        // longer side pushes the point out to the square's edge: an eighth of a turn gives {1, 1}.
        Vector2 way{std::sin(angle) * (fillReversed_ ? -1 : 1), std::cos(angle)};
        return way / std::max(std::abs(way.x), std::abs(way.y));
    };
    add({});
    add(onEdge(0));
    // Corners passed on the way need their own vertices, or the fan would cut them off. At 0.5
    // those are 0.125 and 0.375, which makes 5 vertices and 3 triangles.
    for (float corner = 0.125f; corner < fillAmount_; corner += 0.25f)
        add(onEdge(corner));
    add(onEdge(fillAmount_));
    // Vertex 0 has to be the middle, so the mesh must come in empty.
    for (uint32_t i = 1; i + 1 < mesh.vertexCount(); ++i)
        mesh.addTriangle(0, i, i + 1);
}

void RawImage::setTexture(Texture* texture)
{
    if (texture_ == texture && texture)
        return;
    texture_ = texture;
    markVerticesDirty();
    markMaterialDirty();
}

void RawImage::setNativeSize()
{
    if (texture_)
        rect().setSize(texture_->size());
}

void RawImage::buildMesh(MeshBuilder& mesh)
{
    if (texture_)
        mesh.addQuad(rect().rect(), color(), uv_);
}

DESCRIBE(Image);
DESCRIBE(Ref<Image>);
DESCRIBE(RawImage);
