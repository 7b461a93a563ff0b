#pragma once
#include "engine/draw/material.h"
#include "engine/ui/glyph_atlas.h"

enum class FontStyle : int32_t { Normal, Bold, Italic, BoldAndItalic };

/// What a font knows of one character at a size and style: pixels, y up from the baseline.
struct Glyph {
    int16_t minX = 0, maxX = 0, minY = 0, maxY = 0;
    int16_t advance = 0;
    /// The places in the font's texture: upper left, upper right, lower right, lower left.
    std::array<Vector2, 4> corners;
};

/// A typeface. Its characters are drawn into one texture as they are asked for. What it lacks comes
/// from the content's own fonts, else from any other that is loaded, or is a box.
///
///     font.request("Level 12", 24);
///     if (auto* glyph = font.glyph('L', 24)) ...
class Font : public Asset {
public:
    static constexpr int maxSize = 1000; // pixels; larger ones are drawn at that size

    /// Throws for what is no font.
    static std::unique_ptr<Font> load(ByteView file);
    /// The one that was loaded first of those that are; null if none is.
    static Ptr<Font> any();
    /// Looks again for what was a box: a font that has come since may have it.
    static void drawAnew();
    ~Font() override;

    /// Makes the characters ready to be read.
    void request(std::string_view characters, int size, FontStyle style = {});
    /// Null: there is nothing to see of it, or nobody requested it.
    Ptr<const Glyph> glyph(char32_t character, int size, FontStyle style = {}) const;
    /// Requests and reads at once. The answer is good until `version` changes.
    Ptr<const Glyph> need(char32_t character, int size, FontStyle style = {});

    int lineHeight(int size) { return metrics(size).lineHeight; } // from baseline to baseline
    int ascent(int size) { return metrics(size).ascent; } // from the baseline to the line's top

    /// Draws with the texture that holds the glyphs.
    Material& material() { return material_; }
    /// Grows when the texture was laid out anew: glyphs that were read earlier are void then.
    uint32_t version() const { return version_; }

    /// Hears of every font whose texture was laid out anew.
    static int32_t onRebuilt(std::function<void(Font&)> listener);
    static void forget(int32_t listener);

private:
    struct Face;
    struct Metrics {
        int lineHeight, ascent;
    };
    struct Drawn {
        Glyph glyph;
        GlyphAtlas::Place place;
    };
    /// The glyphs of one size and style: 0 is unknown, -1 none, else the place in glyphs_ + 1.
    struct Sheet {
        using Page = std::array<int32_t, 256>;
        std::array<std::unique_ptr<Page>, 0x1100> pages;
    };

    explicit Font(std::unique_ptr<Face> face);
    const Metrics& metrics(int size);
    Sheet& sheet(int size, FontStyle style);
    Face& faceOf(char32_t character) const;
    int32_t draw(char32_t character, int size, FontStyle style);
    bool place(int width, int height, GlyphAtlas::Place& place);
    void setCorners(Drawn& drawn) const;
    void tellRebuilt();

    std::unique_ptr<Face> face_;
    GlyphAtlas atlas_;
    Material material_;
    std::unordered_map<int, Sheet> sheets_; // by size * 4 + style
    std::unordered_map<int, Metrics> metrics_;
    std::deque<Drawn> glyphs_;
    uint32_t version_ = 0;
    int32_t clearedFrame_ = -1;
    bool movedGlyphs_ = false;                         // and nobody was told yet
    mutable std::pair<int, Sheet*> last_{-1, nullptr}; // the sheet that was used last

public:
    REFLECT_DERIVED(Font, Asset)
};

DESCRIBED_ONCE(Font);
DESCRIBED_ONCE(Ref<Font>);
