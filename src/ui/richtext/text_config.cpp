/*
 * Compares text styles by what can be seen of them, and turns a font size into pixels.
 */
#include "ui/richtext/text_config.h"

#include "engine/numbers.h"

namespace QEL {

bool isSame(const Color& a, const Color& b)
{
    Color way = a - b;
    // The squared distance is tested, so colours may differ by about 0.00001. A single step of
    // 1/255 in one channel already counts as different.
    return way.r * way.r + way.g * way.g + way.b * way.b + way.a * way.a < 1e-10f;
}

static bool isSameEffect(const TextConfig& a, const TextConfig& b)
{
    // Without an effect, its colour and distance don't matter.
    if (a.effectType == EffectType::Null && b.effectType == EffectType::Null)
        return true;
    Vector2 way = a.effectDistance - b.effectDistance;
    return a.effectType == b.effectType && isSame(a.effectColor, b.effectColor) &&
           dot(way, way) < 1e-10f;
}

int32_t TextConfig::pixelSize(float pixelsPerUnit) const
{
    return std::min(saturate<int32_t>(float(fontSize) * pixelsPerUnit), Font::maxSize);
}

bool TextConfig::isSame(const TextConfig& other) const
{
    auto plain = [](const TextConfig& c) {
        return std::tie(c.anchor, c.fontStyle, c.fontSize, c.isUnderline, c.isStrickout, c.isBlink,
                        c.isDyncUnderline, c.isDyncStrickout, c.dyncSpeed, c.lineAlignment,
                        c.nextLineX, c.isOffset);
    };
    // A field left out of this comparison would let two different styles pass as the same. The
    // rectangle counts only for pieces that move.
    return plain(*this) == plain(other) && font == other.font &&
           QEL::isSame(fontColor, other.fontColor) && isSameEffect(*this, other) &&
           (!isOffset || offsetRect == other.offsetRect);
}

} // namespace QEL
