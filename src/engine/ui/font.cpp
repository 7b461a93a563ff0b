/*
 * Draws characters with FreeType into one texture for each font and remembers where they landed. A
 * request runs through need, which looks in the sheet of that size and style and calls draw when
 * the entry is unknown; draw chooses a face, renders the outline and gets room from place. Once a
 * glyph was placed in a grown or cleared atlas, need calls tellRebuilt, which renews the texture
 * coordinates, raises the version and calls the listeners. The fonts share one FreeType library,
 * one list of loaded fonts and one set of listeners.
 */
#include "engine/ui/font.h"

#include "engine/content/asset_archive.h"
#include "engine/content/plain_elements.h"
#include "engine/guard.h"
#include "engine/numbers.h"
#include "engine/text/utf.h"
#include "engine/time/clock.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <locale.h>
#include <wctype.h>

namespace {

FT_Library library()
{
    static FT_Library one = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return one;
}

auto& listeners()
{
    static std::map<int32_t, std::function<void(Font&)>> all;
    return all;
}

bool has(FontStyle style, FontStyle part)
{
    return int(style) & int(part);
}

/// Only changes its neighbours, as accents and joiners do, or is a control character.
bool hasNoLook(char32_t character)
{
    static const auto unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    // wcwidth and iswcntrl answer by the thread's locale, so a UTF-8 one is set just for these two
    // calls and the former one put back.
    auto before = uselocale(unicode);
    bool none = wcwidth(wchar_t(character)) == 0 || iswcntrl(wint_t(character));
    uselocale(before);
    return none;
}

} // namespace

struct Font::Face {
    explicit Face(ByteView file) : file(file.begin(), file.end())
    {
        // The parameter hides the member of the same name. The face must be opened on the member,
        // which lives as long as the face does.
        auto data = this->file.data();
        if (FT_New_Memory_Face(library(), data, FT_Long(this->file.size()), 0, &face))
            throw std::runtime_error("not a font");
        if (!FT_IS_SCALABLE(face)) {
            // A destructor does not run when its constructor throws, so the face is released by
            // hand.
            FT_Done_Face(face);
            throw std::runtime_error("a font without outlines");
        }
    }
    ~Face() { FT_Done_Face(face); }

    /// 0: it lacks the character. That is also the number of its box.
    FT_UInt indexOf(char32_t character) const { return FT_Get_Char_Index(face, character); }
    void setSize(int pixels)
    {
        if (std::exchange(size, pixels) != pixels)
            FT_Set_Pixel_Sizes(face, 0, FT_UInt(pixels));
    }

    Bytes file; // the library reads on in it
    FT_Face face = nullptr;
    int size = 0;
};

std::unique_ptr<Font> Font::load(ByteView file)
{
    return std::unique_ptr<Font>(new Font(std::make_unique<Face>(file)));
}

static std::vector<Font*>& loaded()
{
    static std::vector<Font*> all;
    return all;
}

Font::Font(std::unique_ptr<Face> face) : face_(std::move(face)), material_(Material::font())
{
    // The atlas resizes this same texture object when it grows, so setting it once is enough.
    material_.setMainTexture(&atlas_.texture());
    loaded().push_back(this);
}

Font::~Font()
{
    std::erase(loaded(), this);
}

Ptr<Font> Font::any()
{
    return loaded().empty() ? nullptr : loaded().front();
}

void Font::drawAnew()
{
    // A copy, because a listener may load a font and so change the list. Only the lookup is
    // forgotten here: the old glyphs keep their room in the atlas, and a character is drawn again
    // when it is next needed.
    auto present = loaded();
    for (auto font : present) {
        font->sheets_.clear();
        font->last_ = {-1, nullptr};
        font->tellRebuilt();
    }
}

const Font::Metrics& Font::metrics(int size)
{
    size = std::clamp(size, 1, maxSize);
    auto [at, fresh] = metrics_.try_emplace(size);
    if (fresh) {
        face_->setSize(size);
        auto& measured = face_->face->size->metrics;
        // FreeType measures in 64ths of a pixel: a height of 1856 becomes 29. A line is at least
        // one pixel high.
        at->second = {std::max(int(measured.height >> 6), 1), int(measured.ascender >> 6)};
    }
    return at->second;
}

Font::Sheet& Font::sheet(int size, FontStyle style)
{
    // The four styles fit into the two low bits: size 24 in bold gives 24 * 4 + 1 = 97. `glyph`
    // must build the same key.
    int key = std::clamp(size, 1, maxSize) * 4 + (int(style) & 3);
    // Elements of an unordered_map keep their address while it grows, so the pointer holds until
    // sheets_ is cleared. Whoever clears it must reset last_ too.
    if (last_.first != key)
        last_ = {key, &sheets_[key]};
    return *last_.second;
}

void Font::request(std::string_view characters, int size, FontStyle style)
{
    while (!characters.empty())
        need(takeCharacter(characters), size, style);
}

Ptr<const Glyph> Font::need(char32_t character, int size, FontStyle style)
{
    // The 0x1100 pages of 256 entries end exactly at 0x10ffff. U+4E2D, for example, is entry 0x2D
    // of page 0x4E.
    if (character > 0x10ffff)
        return nullptr;
    auto& page = sheet(size, style).pages[character >> 8];
    if (!page)
        page = std::make_unique<Sheet::Page>();
    int32_t entry = (*page)[character & 255];
    if (!entry) {
        // A 0 for lack of room is stored as unknown, so the next call tries again, while -1
        // settles the matter.
        entry = draw(character, std::clamp(size, 1, maxSize), style);
        // Drawing may have thrown all sheets away.
        auto& now = sheet(size, style).pages[character >> 8];
        if (!now)
            now = std::make_unique<Sheet::Page>();
        (*now)[character & 255] = entry;
        if (std::exchange(movedGlyphs_, false)) {
            tellRebuilt(); // listeners may request more
            // A listener's own requests may have cleared the sheets, so the entry at hand may be
            // stale and is looked up afresh.
            return glyph(character, size, style);
        }
    }
    // Adding to the end of a deque leaves its elements where they are, so this pointer survives
    // later drawing until glyphs_ is cleared.
    return entry > 0 ? &glyphs_[entry - 1].glyph : nullptr;
}

Ptr<const Glyph> Font::glyph(char32_t character, int size, FontStyle style) const
{
    // Uses find, not [], so that asking creates no sheet.
    auto at = sheets_.find(std::clamp(size, 1, maxSize) * 4 + (int(style) & 3));
    if (at == sheets_.end() || character > 0x10ffff)
        return nullptr;
    auto& page = at->second.pages[character >> 8];
    int32_t entry = page ? (*page)[character & 255] : 0;
    return entry > 0 ? &glyphs_[entry - 1].glyph : nullptr;
}

Font::Face& Font::faceOf(char32_t character) const
{
    if (face_->indexOf(character))
        return *face_;
    for (auto path : {plainFont, secondFont})
        if (auto other = findAsset<Font>(path); other && other->face_->indexOf(character))
            return *other->face_;
    for (auto other : loaded()) // a language may have brought one
        if (other->face_->indexOf(character))
            return *other->face_;
    // Nobody has it: the font's own face then answers with index 0, its box.
    return *face_;
}

/// Answers what stands in the sheet: -1 for a character without a look, 0 for one that found no
/// room in this frame.
int32_t Font::draw(char32_t character, int size, FontStyle style)
{
    // Without this, a joiner that the font lacks could end up as a visible box.
    if (!face_->indexOf(character) && hasNoLook(character))
        return -1;
    Face& from = faceOf(character);
    // The face may belong to another font and stand at any size, so the size is set before each
    // load.
    from.setSize(size);
    FT_Face face = from.face;
    FT_UInt index = from.indexOf(character);
    // Embedded bitmaps are refused because only an outline can be thickened and slanted below.
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT))
        return -1;
    FT_GlyphSlot slot = face->glyph;
    if (slot->format != FT_GLYPH_FORMAT_OUTLINE)
        return -1;
    long advance = slot->advance.x;
    if (has(style, FontStyle::Bold)) {
        // A 24th of the size, in 64ths of a pixel: 64 at size 24, which is one pixel. The advance
        // widens by as much.
        FT_Outline_Embolden(&slot->outline, size * 64 / 24);
        advance += size * 64 / 24;
    }
    if (has(style, FontStyle::Italic)) {
        // In 16.16 fixed point 0x3000 is 0.1875: a point 16 pixels above the baseline moves 3 to
        // the right.
        FT_Matrix slant{0x10000, 0x3000, 0, 0x10000};
        FT_Outline_Transform(&slot->outline, &slant);
    }
    Drawn drawn;
    // Adding 32 rounds to the nearest pixel: 800, or 12.5 pixels, becomes 13.
    drawn.glyph.advance = saturate<int16_t>((advance + 32) >> 6);

    FT_BBox box;
    FT_Outline_Get_CBox(&slot->outline, &box);
    long width = (box.xMax - box.xMin) >> 6, height = (box.yMax - box.yMin) >> 6;
    // Rendering rounds outward to whole pixels and the atlas adds a free one; the margin leaves
    // room for both. A larger glyph gets no picture but keeps its advance, as a space does.
    bool drawable = width < GlyphAtlas::limit - 4 && height < GlyphAtlas::limit - 4;
    if (drawable && !FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) && slot->bitmap.width) {
        auto& bitmap = slot->bitmap;
        // Must come before the glyph is stored, since place may empty glyphs_.
        if (!place(int(bitmap.width), int(bitmap.rows), drawn.place))
            return 0;
        Bytes rows; // the texture's lowest row comes first
        for (int y = int(bitmap.rows) - 1; y >= 0; --y) {
            auto row = bitmap.buffer + ptrdiff_t(y) * bitmap.pitch;
            rows.insert(rows.end(), row, row + bitmap.width);
        }
        atlas_.texture().setPart(drawn.place.x, drawn.place.y, drawn.place.width,
                                 drawn.place.height, rows);
        drawn.glyph.minX = saturate<int16_t>(slot->bitmap_left);
        drawn.glyph.maxX = saturate<int16_t>(slot->bitmap_left + int(bitmap.width));
        // With the top at 18 and 23 rows, minY is -5: the glyph reaches 5 pixels below the
        // baseline.
        drawn.glyph.minY = saturate<int16_t>(slot->bitmap_top - int(bitmap.rows));
        drawn.glyph.maxY = saturate<int16_t>(slot->bitmap_top);
    }
    setCorners(drawn);
    glyphs_.push_back(drawn);
    return int32_t(glyphs_.size());
}

/// Grows the texture, or begins it anew, at most once a frame, when it can grow no more.
bool Font::place(int width, int height, GlyphAtlas::Place& place)
{
    bool moved = false;
    while (!atlas_.add(width, height, place)) {
        moved = true;
        if (atlas_.grow())
            continue;
        // The exchange notes this frame and yields that of the last clearing. If they are equal,
        // clearing again would discard glyphs drawn since, so the caller goes without.
        if (std::exchange(clearedFrame_, Clock::frameCount()) == Clock::frameCount())
            return false;
        atlas_.clear();
        glyphs_.clear();
        sheets_.clear();
        last_ = {-1, nullptr};
    }
    // Only noted here, because draw has not stored the glyph yet; need tells the listeners
    // afterwards.
    movedGlyphs_ |= moved;
    return true;
}

void Font::setCorners(Drawn& drawn) const
{
    auto& texture = atlas_.texture();
    auto& at = drawn.place;
    // Places stay in pixels, but the fraction depends on the texture: x = 64 is 0.25 at a width of
    // 256 and 0.125 at 512.
    float left = float(at.x) / texture.width(), right = float(at.x + at.width) / texture.width();
    float low = float(at.y) / texture.height(), high = float(at.y + at.height) / texture.height();
    drawn.glyph.corners = {Vector2{left, high}, {right, high}, {right, low}, {left, low}};
}

void Font::tellRebuilt()
{
    ++version_;
    for (auto& drawn : glyphs_)
        setCorners(drawn);
    // Corners and version are renewed before anyone hears of it. The copy lets listeners add or
    // forget some meanwhile; one forgotten during the round is still called in it.
    auto present = listeners();
    for (auto& [id, listener] : present)
        guarded([&] { listener(*this); });
}

int32_t Font::onRebuilt(std::function<void(Font&)> listener)
{
    static int32_t last = 0;
    listeners()[++last] = std::move(listener);
    return last;
}

void Font::forget(int32_t listener)
{
    listeners().erase(listener);
}

DESCRIBE(Font);
DESCRIBE(Ref<Font>);
