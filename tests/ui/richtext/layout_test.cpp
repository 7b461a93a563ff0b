/*
 * Lays marked-up texts out and compares where the pieces end up. Lines is the fixture, the owner
 * whose settings the layout reads, and the receiver of the pieces: read parses into nodes, place
 * fills lines from these nodes and renders them, and the callbacks write the pieces into seen. So
 * read has to come before place, while place can run again with another width. Elements_ looks a
 * step earlier, at where a text may be broken.
 */
#include "ui/richtext/line_layout.h"
#include "ui/richtext/markup.h"
#include "ui/richtext/ui_element_node.h"

using namespace QEL;

namespace {

/// Lays texts out and writes down what is seen where.
struct Lines : Markup, PieceReceiver {
    /// "text 0,0 40;sprite 40,0 40x20": places and widths.
    std::string show(std::string_view text, float width = 200)
    {
        read(text);
        return place(width);
    }
    std::string place(float width)
    {
        seen.clear();
        layout.fill(nodes, *this, width, 1);
        layout.render(*this);
        return seen;
    }

    void cacheText(Line&, TextNode&, std::string_view text, const Rect& rect) override
    {
        add(text, rect);
    }
    void cacheSprite(Line* line, NodeBase&, const ISprite::Pointer&, const Rect& rect) override
    {
        // A picture at a fixed place belongs to no line, so its line is null.
        add(line ? "sprite" : "fixed", rect);
    }
    void cacheCartoon(Line&, NodeBase&, const Cartoon::Pointer&, const Rect& rect) override
    {
        add("face", rect);
    }
    void add(std::string_view what, const Rect& rect)
    {
        seen +=
            (seen.empty() ? "" : ";") + filled("{0} {1},{2} {3}", what, rect.x, rect.y, rect.width);
    }

    LineLayout layout;
    std::string seen;
    // 20 is the font size that Markup starts with, so expectations follow the height of the test's
    // font.
    const float lineHeight = float(testFont().lineHeight(20));
    /// "{0}" is the height of a line of text, "{1}" that of two.
    std::string lines(const char* text) const { return filled(text, lineHeight, lineHeight * 2); }
};

struct Elements_ : testing::Test {
    static std::string split(std::string_view text)
    {
        Elements elements;
        DefaultES().Segment(
            text, [](char32_t) { return 1.0f; }, elements);
        std::string all;
        size_t begin = 0;
        for (auto& element : elements.all) {
            // An element's end is one past its last character, and that character's end is a byte
            // offset: in "ab天" the second element covers the bytes from 2 to 5.
            size_t end = elements.characters[element.end - 1].end;
            all += std::string(text.substr(begin, end - begin)) + "|";
            begin = end;
        }
        return all;
    }
};

} // namespace

TEST_F(Elements_, KeepWordsTogether)
{
    // A space or comma closes the word before it, Chinese characters stand alone, and a full-width
    // mark stays with the character before it.
    const char* cases[][2] = {
        {"", ""},           {"two words", "two |words|"},
        {"天地", "天|地|"}, {"ab天地c", "ab天|地|c|"},
        {"a,b", "a,|b|"},   {"天，地。", "天，|地。|"},
        {"天!", "天|!|"},   {"a(b)", "a(b)|"},
    };
    for (auto& [text, expected] : cases)
        EXPECT_EQ(split(text), expected) << text;
    EXPECT_EQ(ESFactory::Get("Other"), nullptr);
    ESFactory::Add("Other", std::make_unique<DefaultES>());
    EXPECT_EQ(ESFactory::GetAllName(), (std::vector<std::string>{"Default", "Other"}));
    EXPECT_TRUE(ESFactory::Remove("Other"));
    EXPECT_FALSE(ESFactory::Remove("Other"));
}

TEST_F(Lines, HoldWhatFits)
{
    // {0} and {1} are the tops of the second and third line; {2} lies below a gap of 7 that was
    // raised to the least line height of 10. What doesn't fit moves on: at a width of 50 the
    // sprite would reach from 20 to 60. Right alignment on 50 leaves 50 - 40 = 10 before two
    // characters.
    const struct {
        const char* text;
        float width;
        const char* seen; // a Chinese character is 20 wide
    } cases[] = {
        {"天地玄黄", 200, "天地玄黄 0,0 80"},
        {"天地玄黄", 50, "天地 0,0 40;玄黄 0,{0} 40"},
        {"天#R地玄", 50, "天 0,0 20;地 20,0 20;玄 0,{0} 20"},
        {"天", 10, "天 0,0 20"},
        {"天\n地", 200, "天 0,0 20;地 0,{0} 20"},
        {"#&30天地玄黄", 60, "天地玄 0,0 60;黄 30,{0} 20"},
        {"天<sprite n=gold>地", 200, "天 0,0 20;sprite 20,0 40;地 60,0 20"},
        {"天<sprite n=gold>", 50, "天 0,0 20;sprite 0,{0} 40"},
        {"天#1地", 200, "天 0,0 20;face 21,0 32;地 54,0 20"},
        {"天#x15地", 200, "天 0,0 20;地 35,0 20"},
        {"天#y7地", 200, "天 0,0 20;地 0,{2} 20"},
        {"<pos v=0.5 t=1>天<pos v=20>地<pos v=9 t=2>玄", 200, "天 100,0 20;地 20,0 20;玄 40,0 20"},
        {"#w2天", 100, "天 40,0 20"},
        {"#w3天地玄", 50, "天地 10,0 40;玄 30,{0} 20"},
    };
    for (auto& [text, width, expected] : cases)
        EXPECT_EQ(show(text, width), filled(expected, lineHeight, 2 * lineHeight, lineHeight + 10))
            << text;
    alignment = Anchor::LowerRight;
    EXPECT_EQ(show("天", 100), "天 80,0 20");
    segment = "";
    alignment = Anchor::UpperLeft;
    EXPECT_EQ(show("天，地", 30),
              filled("天 0,0 20;， 0,{0} 20;地 0,{1} 20", lineHeight, 2 * lineHeight));
}

TEST_F(Lines, BreakBetweenWords)
{
    show("iii iii");
    // Half of the width is a word and half a space, so 8 more holds the first word with its space
    // but not the second word.
    float word = nodes[0]->getWidth() / 2;
    read("iii iii");
    EXPECT_EQ(place(word + 8).substr(0, 9), "iii  0,0 ");
    EXPECT_EQ(layout.lines.size(), 2u);
    show("ii iiiiiiiiii", 12); // the second word is longer than a line
    EXPECT_GT(layout.lines.size(), 3u);
    for (auto& line : layout.lines)
        EXPECT_LE(line.x, 12);
}

TEST_F(Lines, FitIntoTheWidthThatTheyAskFor)
{
    std::string saying;
    for (auto word : {"You", "will", "never", "leave", "this", "place", "alive", "my", "friend"}) {
        saying += std::string(saying.empty() ? "" : " ") + word;
        for (float pixelsPerUnit : {0.72f, 1.0f, 1.44f, 1.7f}) {
            read(saying);
            layout.fill(nodes, *this, 10'000, pixelsPerUnit);
            // The first run, on a line that is wide enough, gives the width; asking for just that
            // width must not break the line through a rounding error.
            layout.fill(nodes, *this, nodes[0]->getWidth(), pixelsPerUnit);
            EXPECT_EQ(layout.lines.size(), 1u) << saying << " " << pixelsPerUnit;
        }
    }
}

TEST_F(Lines, HaveAHeight)
{
    // A line without text can be as low as 10, the least height, and so is a text of size zero; a
    // taller sprite raises its line to 90.
    const struct {
        const char* text;
        std::vector<float> heights;
    } cases[] = {
        {"", {10}},
        {"天\n", {lineHeight, 10}},
        {"天\n\n地", {lineHeight, 10, lineHeight}},
        {"天\n\n\n地", {lineHeight, 10, lineHeight, lineHeight}},
        {"天<sprite n=gold h=90>\n地", {90, lineHeight}},
        {"天<RectSprite n=gold px=100>\n地", {lineHeight}}, // stands beside the line's end
        {"#h{1}#h\n天", {10, lineHeight}},
        {"#s0天", {10}},
    };
    for (auto& [text, heights] : cases) {
        show(text);
        std::vector<float> found;
        float sum = 0;
        for (auto& line : layout.lines) {
            // No gaps between lines: a top is the sum of the heights above it, and line.y is the
            // height.
            EXPECT_EQ(line.top, sum) << text;
            found.push_back(line.y);
            sum += line.y;
        }
        EXPECT_EQ(found, heights) << text;
        EXPECT_EQ(layout.height(), sum);
    }
}

TEST_F(Lines, FlowAroundPictures)
{
    // 地 would cover 20 to 40 and meet the picture at 30, so it goes behind it with 5 units
    // between: 30 + 20 + 5 = 55.
    EXPECT_EQ(show("天地<RectSprite n=gold px=30 py=0 w=20 h=9>玄", 100),
              "天 0,0 20;地 55,0 20;fixed 30,0 20;玄 75,0 20");
    EXPECT_EQ(show("<RectSprite n=gold w=50 h=9>天地玄", 100),
              filled("fixed 0,0 50;天地 55,0 40;玄 0,{0} 20", lineHeight));
    EXPECT_EQ(show("<RectSprite n=gold w=99 h=90>天", 100), "fixed 0,0 99;天 0,90 20");
    EXPECT_EQ(show("天<RectSprite n=gold px=99>\n\n地"),
              filled("天 0,0 20;fixed 99,0 40;地 0,{0} 20", lineHeight));
    EXPECT_EQ(show("<RectSprite n=gold px=60 w=99 h=90>天地玄黄", 60), // beside it
              filled("fixed 60,0 99;天地玄 0,0 60;黄 0,{0} 20", lineHeight));
    // What others write can't keep the client busy:
    show("<RectSprite n=gold w=1e30 h=1e30><RectSprite n=gold w=1e38 h=3e38>天地<size=0.5>玄");
    show("<RectSprite n=gold px=-1e38 py=-1e38 w=3e38 h=3e38>#x0.1天<pos v=1e38>地");
    // Positions don't matter here, but the search for free room has to end without leaving
    // countless lines behind.
    EXPECT_LT(layout.lines.size(), 10u);
}

TEST_F(Lines, GroupWhatMovesAlike)
{
    // In the last key, the cast through int32_t makes 0xF8000000 negative before it is widened to
    // 64 bits; without it the sum would be 2^32 larger.
    const struct {
        const char* text;
        int64_t key;
    } cases[] = {
        {"天", 0},
        {"#b天", -2147483648},
        {"#m#t天", 0x4000},
        {"<offset x=4 y=2>天", 0x40000000 + (int64_t(int32_t(0xF8000000)) + (2 << 22) +
                                             int64_t(uint32_t(0xFF) << 18) + (1 << 14))},
    };
    for (auto& [text, key] : cases) {
        read(text);
        EXPECT_EQ(nodes[0]->keyPrefix(), key) << text;
    }
}

TEST_F(Lines, CarryElementsOfTheInterface)
{
    TestScreen screen;
    auto& element = screen.add("element", {0, 0, 30, 40});
    element.setActive(false);
    read("天<external id=1>地", [&](auto&) { return std::make_shared<UIElementNode>(element); });
    // The element isn't written down as a piece: it takes the room from 20 to 50, and placing it
    // also shows it and moves it there.
    EXPECT_EQ(place(200), "天 0,0 20;地 50,0 20");
    EXPECT_TRUE(element.activeSelf());
    EXPECT_EQ(element.rect()->anchoredPosition(), Vector2(20, 0));
    EXPECT_EQ(layout.height(), 40);
    // The node owns the element that it was given, so this has to be the last step.
    nodes.clear();
    EXPECT_TRUE(element.isDestroyed());
}
