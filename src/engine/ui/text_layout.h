#pragma once
#include "engine/draw/mesh.h"
#include "engine/ui/font.h"

enum class TextAnchor : int32_t {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

/// How a text is set.
struct TextSettings {
    Ref<Font> font;
    int32_t fontSize = 14;
    FontStyle style = FontStyle::Normal;
    float lineSpacing = 1;
    float scale = 1; // pixels per unit
    bool richText = true;
    TextAnchor anchor = TextAnchor::UpperLeft;
    bool alignByGeometry = false; // by the glyphs instead of the lines
    bool wraps = true;            // else it runs over the right edge
    bool truncates = true;        // lines that run over the lower edge are left out
    Vector2 size;                 // of the rectangle
    Vector2 pivot;
    Color32 color;
    bool shrinks = false; // what is too long for one line is set in smaller letters
};

/// Breaks a text into lines and places its glyphs. The characters are measured once; another
/// width, colour or alignment uses them again.
///
/// `<color=#rrggbb>`, `<color=#rrggbbaa>` and `<size=n>` with their ends may stand in the text.
class TextLayout {
public:
    struct Line {
        uint32_t first, end; // of the characters; a line break belongs to the line that it ends
        int32_t width;       // pixels, as all below
        int32_t height, ascent;
    };
    struct Character {
        char32_t code;
        int16_t advance;
        uint16_t run;
    };

    /// Measures the characters, unless they are the same as before.
    void shape(std::string_view text, const TextSettings& settings);
    /// Measures anew at the next call.
    void forget() { shaped_ = false; }

    /// In units, on one line, before any shrinking.
    float preferredWidth() const { return fullWidth_ ? *fullWidth_ : width(); }
    /// In units, at that width of the rectangle.
    float preferredHeight(float width);

    /// Four vertices a character: upper left, upper right, lower right, lower left. Blanks have no
    /// area; line breaks are left out unless `breaks` is set.
    void addTo(MeshBuilder& mesh, const TextSettings& settings, bool breaks);

    const std::vector<Character>& characters() const { return characters_; }
    /// Of the last width that was asked for.
    const std::vector<Line>& lines() const { return lines_; }
    /// Where a character stands when it is placed with these settings: its left edge and the
    /// line's lower edge, in units, and the line's height in z.
    Vector3 caret(size_t character, const TextSettings& settings);
    /// Of a text without tags, on one line: the left edge of each byte's character, in units from
    /// the first one's, and the last one's end.
    std::vector<float> edges() const;

private:
    struct Run { // characters of one look
        int32_t size;
        std::optional<Color32> color;
        int32_t lineHeight, ascent;
    };
    struct Placement {
        float top;    // pixels, of the first line
        size_t lines; // that are shown
    };

    void measure(int32_t fontSize);
    float width() const;
    void shrink();
    bool takeTag(std::string_view& rest);
    void startRun();
    void addCharacter(char32_t code);
    void breakLines(float width);
    void closeLine(uint32_t first, uint32_t end, int32_t width);
    float lineStep(const Line& line) const { return line.height * spacing_; }
    float height(size_t lines) const;
    size_t linesWithin(float height) const;
    Placement place(const TextSettings& settings);
    float indent(const Line& line, const TextSettings& settings) const;
    float geometryShift(const TextSettings& settings, const Placement& placement);
    void addLine(Vertex*& out, const Line& line, Vector2 pen, const TextSettings& settings,
                 bool breaks);

    bool shaped_ = false;
    std::string text_;
    Ref<Font> font_;
    int32_t fontSize_ = 0;
    float room_ = 0; // for a text that shrinks
    FontStyle style_{};
    float scale_ = 1, spacing_ = 1;
    bool richText_ = false;

    std::optional<float> fullWidth_; // of what may have shrunk since
    std::vector<Character> characters_;
    std::vector<Run> runs_;
    std::vector<std::pair<std::string, Run>> tags_; // open ones, with the look before them
    std::vector<Line> lines_;
    float brokenAt_ = -1; // the width in pixels that lines_ is for
};
