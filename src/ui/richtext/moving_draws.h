#pragma once
#include "engine/draw/sprite.h"
#include "resources/assets/cartoon.h"
#include "ui/richtext/draw_object.h"
#include "ui/richtext/text_config.h"

namespace QEL {

/// Shows sprites that follow each other, or a single one as soon as it has loaded, at some places
/// of a text.
class CartoonDraw : public EffectDrawObjec {
public:
    DrawType type() const override { return DrawType::Cartoon; }
    void Play(std::vector<ISprite::Pointer> sprites, float fps);
    void Add(const Rect& place, const Color& color);
    void UpdateSelf(float deltaTime) override;
    void Rebuild();
    void Release() override;

    bool isOpenAlpha() const { return GetOpen(0); } // blinks
    void isOpenAlpha(bool on) { SetOpen<AlphaEffect>(0, on); }
    bool isOpenOffset() const { return GetOpen(1); } // moves to and fro
    void isOpenOffset(bool on) { SetOpen<OffsetEffect>(1, on); }

private:
    struct SpriteData {
        Rect place;
        Color32 color;
    };
    std::vector<SpriteData> mData;
    std::vector<ISprite::Pointer> sprites;
    float fps = 0;
    size_t frameIndex = 0;
    float mDelta = 0; // seconds that this frame is shown
    Ref<Sprite> shown_;

    REFLECT_DERIVED(CartoonDraw, EffectDrawObjec)
};

/// Draws lines of a text while the player looks on, one after the other.
class OutlineDraw : public EffectDrawObjec {
public:
    struct Line {
        Vector2 leftPos; // its upper left corner
        float width, height;
        Vector2 uv;
        Color color;
        TextConfig config; // of its text
    };

    DrawType type() const override { return DrawType::Outline; }
    void AddLine(Line line) { lines.push_back(std::move(line)); }
    void UpdateSelf(float deltaTime) override;
    void UpdateMaterial(Ptr<Material> mat) override;
    void Release() override;

    bool isOpenAlpha() const { return GetOpen(0); } // blinks
    void isOpenAlpha(bool on) { SetOpen<AlphaEffect>(0, on); }

private:
    void Rebuild();

    std::vector<Line> lines;
    float currentWidth = 0; // drawn so far, of all lines

    REFLECT_DERIVED(OutlineDraw, EffectDrawObjec)
};

namespace Tools {

/// A rectangle below and right of `leftPos`, in the colour that the texture has at `uv`.
void AddLine(MeshBuilder& vh, Vector2 leftPos, Vector2 uv, float width, float height,
             Color32 color);

} // namespace Tools

} // namespace QEL
