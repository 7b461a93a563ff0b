/*
 * Tests how text is broken into lines, aligned, shrunk and turned into quads, and how a font
 * supplies its glyphs. The layout tests shape a text first and then ask for a mesh, lines or
 * edges, with sizes taken from the test font. The font tests tell need, which makes a glyph if
 * necessary, from glyph, which only looks up what is there. They also cover borrowing from other
 * fonts and loading damaged files.
 */
#include "engine/content/asset_archive.h"
#include "engine/files/files.h"
#include "engine/ui/text.h"
#include "engine/ui/text_layout.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"

#include <gtest/gtest.h>
#include <random>

// Shapes the text and returns its mesh, four vertices for each quad. The settings come by value,
// so the font can be put in without touching the caller's.
static MeshBuilder set(std::string_view text, TextSettings settings, bool breaks = false)
{
    settings.font = &testFont();
    TextLayout layout;
    layout.shape(text, settings);
    MeshBuilder mesh;
    layout.addTo(mesh, settings, breaks);
    return mesh;
}

TEST(TextLayout, CountsVerticesAsTextEffectsExpect)
{
    // Wide enough that no line breaks by itself, so the counts depend on the characters alone. The
    // unknown tag, for example, is eight characters: 8 * 4 = 32.
    TextSettings wide{.size = {1000, 1000}};
    struct {
        const char *what, *text;
        bool breaks;
        size_t vertices;
    } cases[] = {
        {"no vertices for a line break", "a\na", false, 8},
        {"a quad without area for it", "a\na", true, 12},
        {"a quad without area for a blank", "a b", false, 12},
        {"tags are not drawn", "<color=#ff0000>a</color><size=20>b</size>", false, 8},
        {"an unknown tag is text", "<u>a</u>", false, 32},
        {"a broken byte is one character", "a\xff", false, 8},
        {"nothing", "", true, 0},
    };
    for (auto& [what, text, breaks, vertices] : cases)
        EXPECT_EQ(set(text, wide, breaks).vertexCount(), vertices) << what;
}

TEST(TextLayout, LinesStandOneBaselineApart)
{
    TextSettings settings{.fontSize = 30, .size = {1000, 1000}};
    auto mesh = set("a\na", settings);
    // Vertices 0 and 4 are the same corner of the two letters, as the line break has no quad. The
    // letters are alike, so their own shape cancels out.
    EXPECT_EQ(mesh.vertices[0].position.y - mesh.vertices[4].position.y, testFont().lineHeight(30));
}

TEST(TextLayout, BreaksLinesWhereTheyMayBreak)
{
    TextSettings settings{.fontSize = 20};
    settings.font = &testFont();
    struct {
        const char *what, *text;
        int characters; // a line takes that many "m"
        // Each end is the index after the line's last character, counted in characters and not in
        // bytes; blanks and line breaks belong to the line before.
        std::vector<uint32_t> ends;
    } cases[] = {
        {"between words", "mm mm mm", 6, {6, 8}},
        {"a word that is longer than a line", "mmmmm", 2, {2, 4, 5}},
        {"blanks may hang over the edge", "mm   mm", 2, {5, 7}},
        {"at any Chinese character", "中文字中文字", 2, {2, 4, 6}},
        {"no line begins with a comma", "中文字，中文。", 3, {2, 5, 7}},
        {"at line breaks", "m\n\nm", 9, {2, 3, 4}},
    };
    for (auto& [what, text, characters, ends] : cases) {
        TextLayout layout;
        layout.shape(text, settings);
        // In UTF-8 a first byte above 127 means a character outside ASCII, and then the width is
        // measured in Chinese characters.
        bool chinese = uint8_t(text[0]) > 127;
        // Called for its effect: it breaks the shaped text at this width, and lines() then holds
        // the result. At three characters the comma would begin the second line, so the character
        // before it moves down as well and the first line ends at 2.
        layout.preferredHeight(
            float(testFont().need(chinese ? U'中' : U'm', 20)->advance * characters));
        std::vector<uint32_t> found;
        for (auto& line : layout.lines())
            found.push_back(line.end);
        EXPECT_EQ(found, ends) << what;
    }
}

TEST(TextLayout, AlignsInItsRectangle)
{
    TextSettings settings{.fontSize = 20, .size = {200, 100}, .pivot = {0.5f, 0.5f}};
    settings.alignByGeometry = true;
    // The anchors run row by row from the upper left, so the remainder by 3 is the column and the
    // quotient the line: 5 is the right one in the middle.
    for (int anchor = 0; anchor < 9; ++anchor) {
        settings.anchor = TextAnchor(anchor);
        auto mesh = set("H", settings);
        auto &high = mesh.vertices[0].position, &low = mesh.vertices[2].position;
        // Distances to the left edge, the centre and the right edge. With the pivot in the middle,
        // the rectangle reaches from -100 to 100, and in y from -50 to 50.
        float x[] = {high.x + 100, (high.x + low.x) / 2, 100 - low.x};
        float y[] = {50 - high.y, (high.y + low.y) / 2, low.y + 50};
        EXPECT_NEAR(x[anchor % 3], 0, 3) << anchor;
        EXPECT_NEAR(y[anchor / 3], 0, 1) << anchor;
    }
}

TEST(TextLayout, ShrinksToOneLine)
{
    TextSettings settings{.fontSize = 28, .size = {150, 40}};
    settings.font = &testFont();
    settings.wraps = false;
    TextLayout layout;
    auto width = [&](const char* text, bool shrinks) {
        settings.shrinks = shrinks;
        layout.shape(text, settings);
        return layout.edges().back();
    };
    EXPECT_GT(width("Rp 159.000,00", false), 150);
    EXPECT_NEAR(width("Rp 159.000,00", true), 145, 5);
    // A text that fits keeps its full size even when it may shrink.
    EXPECT_EQ(width("$4.99", true), width("$4.99", false));
    settings.size.x = 75;
    EXPECT_NEAR(width("Rp 159.000,00", true), 70, 5) << "in a narrower place";
    EXPECT_NEAR(width("Power: <size=45>20000</size>", true), 70, 5);
    auto& all = layout.characters();
    // The digits are 45 against 28 for the word. If only the word shrank, they would be far more
    // than three times as wide as its first letter.
    EXPECT_GT(all.front().advance * 3, all.back().advance) << "one part shrinks like the other";
}

TEST(Font, KeepsGlyphsValidWhileItsTextureGrows)
{
    auto font = loadTestFont();
    std::vector<std::string> told;
    // The listener writes into a local vector, so it has to be forgotten before the test ends.
    int32_t listener = Font::onRebuilt([&](Font& rebuilt) { told.push_back(rebuilt.name()); });
    font->setName("wqy");
    auto before = font->need(U'中', 40)->corners;
    for (char32_t c = 0x4e00; c < 0x4e00 + 500; ++c)
        font->need(c, 40);
    Font::forget(listener);
    EXPECT_GE(told.size(), 3u);
    EXPECT_EQ(told.back(), "wqy");
    auto& after = font->glyph(U'中', 40)->corners;
    auto texture = font->material().mainTexture();
    EXPECT_LT(after[1].x, before[1].x);
    // Corners are fractions of the texture, which starts 256 wide. The glyph stays at its pixel,
    // so its fraction falls as the texture grows: pixel 64 goes from 0.25 to 0.125 at 512.
    EXPECT_NEAR(after[1].x * texture->width(), before[1].x * 256, 0.01);
    EXPECT_EQ(font->glyph(U'中', 41), nullptr) << "was never requested";
}

TEST(Font, BorrowsWhatItLacks)
{
    TestEngine engine;
    auto font = loadTestFont();
    auto width = [&](char32_t c) { return font->need(c, 40) ? font->need(c, 40)->maxX : 0; };
    // The font has no glyph for this character and draws a box. Its width is the mark by which the
    // cases below tell a box from a borrowed glyph.
    auto box = width(0xe123);
    EXPECT_GT(box, 10);
    auto sans = files::read("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf");
    auto content = AssetArchive::openBytes(writeArchive({{"Assets/Fonts/Sans.ttf", *sans}}));
    content->isOpen = true;
    struct {
        const char* what;
        char32_t character;
        bool seen, borrowed;
    } cases[] = {
        {"won", U'₩', true, true},
        {"rupee", U'₹', true, true},
        {"lira", U'₺', true, true},
        {"Hebrew", U'ש', true, true},
        {"Thai, which both lack", U'ก', true, false},
        {"a Thai accent", 0xe48, false, false},
        {"picks the look of an emoji", 0xfe0f, false, false},
        {"control character", 0x85, false, false},
    };
    for (auto& [what, character, seen, borrowed] : cases) {
        EXPECT_EQ(width(character) > 0, seen) << what;
        // Characters that draw nothing have width 0, which also differs from the box, so "seen"
        // has to be asked first.
        EXPECT_EQ(seen && width(character) != box, borrowed) << what;
    }
}

/// A language may have a font of its own; players' names are Chinese all the same, and what stands
/// outside of the panels keeps the content's font.
TEST(Font, OfALanguageAndThatOfTheContentHelpEachOther)
{
    TestEngine engine;
    auto font = Font::load(*files::read("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"));
    auto content =
        AssetArchive::openBytes(writeArchive({{"Assets/Fonts/wqy-microhei.ttc", testFontFile()}}));
    content->isOpen = true;
    EXPECT_EQ(font->need(U'中', 40)->maxX, testFont().need(U'中', 40)->maxX);
    EXPECT_NE(font->need(U'm', 40)->maxX, testFont().need(U'm', 40)->maxX) << "which it has";
    // No archive here holds a font with this letter, so it can only come from the other font that
    // is loaded, which therefore has to stay alive.
    EXPECT_EQ(loadTestFont()->need(U'ש', 40)->maxX, font->need(U'ש', 40)->maxX);
}

TEST(Font, DrawsAnewWhatWasABox)
{
    TestEngine engine;
    TestScreen screen({800, 600});
    auto font = loadTestFont();
    auto& text = screen.add("Name", {0, 0, 400, 60}).add<Text>();
    text.setFont(font.get());
    text.setFontSize(40);
    text.setText("שלום");
    engine.frames(2);
    float boxes = text.preferredWidth();
    auto ofLanguage = Font::load(*files::read("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"));
    Font::drawAnew();
    engine.frames(2);
    // Glyphs are kept by their size in pixels, so the 40 units are scaled first. As glyph makes
    // nothing, finding one shows that the frames asked for it.
    EXPECT_TRUE(font->glyph(U'ש', int(40 * text.pixelsPerUnit()))) << "in the next picture";
    float characters = text.preferredWidth();
    EXPECT_NE(characters, boxes);
    text.setFont(ofLanguage.get());
    // Equal widths show that the letters drawn before were already those of the other font.
    EXPECT_EQ(characters, text.preferredWidth());
}

TEST(Font, RefusesWhatIsNoFont)
{
    Bytes file(200, 'x');
    EXPECT_THROW(Font::load(file), std::runtime_error);
    EXPECT_THROW(Font::load({}), std::runtime_error);
}

TEST(Font, SurvivesBrokenFiles)
{
    // A fixed seed, so that a file that causes trouble comes up again in the next run.
    std::mt19937 random(7);
    auto below = [&](size_t limit) { return random() % limit; };
    int loaded = 0;
    for (int round = 0; round < 40; ++round) {
        Bytes file = testFontFile();
        // Every fourth file is also cut off, possibly down to nothing; the loops below check the
        // size because a remainder by 0 is undefined.
        if (round % 4 == 0)
            file.resize(below(file.size()));
        // Few bits are flipped here, so that some files still load and the damage behind them
        // reaches the code that draws glyphs.
        for (int i = 0; i < 10 && !file.empty(); ++i) // the tables at the start
            file[below(std::min<size_t>(file.size(), 4096))] ^= uint8_t(1 << below(8));
        for (int i = 0; i < 5000 && file.size() > 4096; ++i)
            file[4096 + below(file.size() - 4096)] = uint8_t(random());
        try {
            auto font = Font::load(file);
            ++loaded;
            font->request("aß中文龍🐉", 1 + int(below(200)), FontStyle(below(4)));
            // A damaged font may be refused with a runtime_error, on loading or later; any other
            // exception or a crash fails the test.
            font->lineHeight(20);
        } catch (const std::runtime_error&) {
        }
    }
    EXPECT_GT(loaded, 0) << "or nothing was tried";
}
