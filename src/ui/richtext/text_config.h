#pragma once
#include "engine/math.h"
#include "engine/scene/ref.h"
#include "engine/ui/font.h"

namespace QEL {

/// The first nine are those of all texts. Null: as the element has it.
enum class Anchor : int32_t {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
    Null
};

/// Inside of a line. Default: as the element has it.
enum class LineAlignment : int32_t { Top, Center, Bottom, Default };

enum class EffectType : int32_t { Null, Shadow, Outline };

/// How a piece of rich text looks. Each one keeps the style that was in force where it stands.
struct TextConfig {
    Anchor anchor = Anchor::Null;
    Ref<Font> font;
    FontStyle fontStyle = FontStyle::Normal;
    int32_t fontSize = 0;
    Color fontColor;
    bool isUnderline = false, isStrickout = false, isBlink = false;
    // Lines that are drawn while the player looks on:
    bool isDyncUnderline = false, isDyncStrickout = false;
    int32_t dyncSpeed = 0; // units a second
    bool isOffset = false; // moves to and fro inside of the rectangle
    Rect offsetRect;
    EffectType effectType = EffectType::Null;
    Color effectColor{0, 0, 0, 1};
    Vector2 effectDistance;
    LineAlignment lineAlignment = LineAlignment::Default;
    int32_t nextLineX = 0; // where its next lines begin

    /// Of its characters; 0 or less shows nothing.
    int32_t pixelSize(float pixelsPerUnit) const;
    /// Looks the same.
    bool isSame(const TextConfig& other) const;

    REFLECT(TextConfig, anchor, font, fontStyle, fontSize, fontColor, isUnderline, isStrickout,
            isBlink, isDyncUnderline, isDyncStrickout, dyncSpeed, isOffset, offsetRect, effectType,
            effectColor, effectDistance, lineAlignment, nextLineX)
};

/// As near to each other as nobody can tell.
bool isSame(const Color& a, const Color& b);

} // namespace QEL
