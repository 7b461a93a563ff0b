/*
 * Parses markup and compares the resulting nodes as one string. parse runs read and then joins,
 * for each node, what kind says about its content, what style says about its difference from plain
 * text, and a slash where the node ends its line. The tables can therefore state whole results
 * briefly. The remaining tests look at what such a string can't show: reported errors, links under
 * a pointer, the time taken and the table of colour names.
 */
#include "log_guard.h"

#include "app/hot/script_listeners.h"
#include "ui/richtext/color_const.h"
#include "ui/richtext/markup.h"

using namespace QEL;

namespace {

struct Element final : IExternalNode {
    float width() const override { return 7; }
    float height() const override { return 8; }
    void OnRender(Owner&, const Rect&) override {}
};

std::string hex(const Color& color)
{
    // Channels are compared as bytes; an opaque colour has six digits, and another one gets its
    // opacity as two more.
    Color32 c = color;
    return filled("{0:X2}{1:X2}{2:X2}", int(c.r), int(c.g), int(c.b)) +
           (c.a == 255 ? "" : filled("{0:X2}", int(c.a)));
}

std::string rect(const Rect& r)
{
    return filled("{0},{1},{2},{3}", r.x, r.y, r.width, r.height);
}

/// What each kind of node has of its own.
std::string kind(const NodeBase& node)
{
    // Links are asked for before texts, so that a link can't be written down as a mere text.
    if (auto link = cast<const HyperlinkNode>(&node))
        return filled("link({0}:{1} {2})", link->d_text, link->d_link, hex(link->hoveColor));
    if (auto text = cast<const TextNode>(&node))
        return text->d_text;
    if (auto cartoon = cast<const CartoonNode>(&node))
        return filled("face({0} {1}x{2})", cartoon->cartoon->name, cartoon->width, cartoon->height);
    if (auto sprite = cast<const SpriteNode>(&node))
        return filled("sprite({0}x{1})", sprite->width, sprite->height);
    if (auto sprite = cast<const RectSpriteNode>(&node))
        return filled("rect({0})", rect(sprite->rect));
    if (cast<const ExternalNode>(&node))
        return filled("external({0}x{1})", node.getWidth(), node.getHeight());
    if (auto space = cast<const XSpaceNode>(&node))
        return filled("x({0})", space->d_offset);
    if (auto space = cast<const YSpaceNode>(&node))
        return filled("y({0})", space->d_offset);
    if (auto place = cast<const SetPosNode>(&node))
        return filled("pos({0} {1})", place->type, place->d_value);
    return "line";
}

/// How its style differs from that of a plain text.
std::string style(const TextConfig& c)
{
    std::string all;
    auto add = [&all](bool differs, const std::string& text) { all += differs ? " " + text : ""; };
    // The order of these calls is the order of the words in the tables, however the markup was
    // ordered.
    add(!isSame(c.fontColor, {}), hex(c.fontColor));
    add(c.anchor != Anchor::Null, toText(c.anchor));
    add(c.fontStyle != FontStyle::Normal, toText(c.fontStyle));
    // 20 is the size that Markup starts with.
    add(c.fontSize != 20 && c.fontSize != 0, filled("size{0}", c.fontSize));
    add(c.font && c.font != &testFont(), "otherFont");
    add(c.isUnderline, "underline");
    add(c.isStrickout, "strikeout");
    add(c.isBlink, "blink");
    add(c.isDyncUnderline, "dynUnderline");
    add(c.isDyncStrickout, "dynStrikeout");
    add(c.dyncSpeed != 0, filled("speed{0}", c.dyncSpeed));
    add(c.isOffset, "offset(" + rect(c.offsetRect) + ")");
    add(c.effectType != EffectType::Null,
        filled("{0}({1} {2},{3})", c.effectType, hex(c.effectColor), c.effectDistance.x,
               c.effectDistance.y));
    add(c.lineAlignment != LineAlignment::Default, "line" + toText(c.lineAlignment));
    add(c.nextLineX != 0, filled("next{0}", c.nextLineX));
    return all;
}

struct Parser : Markup {
    /// "text style|text style/": a slash ends a line.
    std::string parse(std::string_view text, const TextParser::ExternalNodes& external = {})
    {
        read(text, external);
        std::string all;
        for (auto& node : nodes)
            all += (all.empty() ? "" : "|") + kind(*node) + style(node->config) +
                   (node->isNewLine ? "/" : "");
        return all;
    }
};

struct Case {
    const char* text;
    const char* nodes;
};

} // namespace

TEST_F(Parser, TagsOfScriptsEndWithThem)
{
    TextParser::Reg("b", [](auto&...) { throw std::runtime_error("the scripts are gone"); });
    // From here on the throwing handler must be out of use, and the built-in tag has to work
    // again.
    qel::endScriptListeners();
    EXPECT_EQ(parse("<b>a</b>"), "a Bold");
}

TEST_F(Parser, EscapesChangeTheStyle)
{
    // An escape that can't be read loses its # and stays as text: "#d5" leaves 5 and "#qb" leaves
    // qb. Colours take eight digits or six; of seven the last is dropped, and four set no colour.
    // Once a colour is set, #n clears the whole style, even the underline, but without one it
    // changes nothing.
    const Case cases[] = {
        {"", ""},
        {"ab", "ab"},
        {"ab#Rcd", "ab|cd FF0000"},
        {"#R#Ra", "a FF0000"},
        {"#Ga#Bb#Kc#Yd#We", "a 00FF00|b 0000FF|c 000000|d FFEB04|e"},
        {"a##b#", "a#b"},
        {"a#qb#<b>", "aqb<b>"},
        {"#鱼", "鱼"},
        {"#c00ff00x", "x 00FF00"},
        {"#c00ff0080a", "a 00FF0080"},
        {"#c00ff001xa", "xa 00FF00"},
        {"a#c00ffxb", "axb"},
        {"a#c", "ac"},
        {"#c[red]a#[lime]b", "a FF0000|b 00FF00"},
        {"#c[nocolor]a#c[red", "a[red"},
        {"#[red", "[red"},
        {"#ba#bb#ec#ed#mf#mg#uh#ui#tj", "a blink|b|c strikeout|d|f dynStrikeout|g|h underline|i|j "
                                        "dynUnderline"},
        {"#d2a#d4b#d1c#d5d", "a Bold|b BoldAndItalic|c5d"},
        {"a#f黑体字b#f#f宋", "a|字bff宋 otherFont"},
        {"#s24a#s1.5b#sc", "a size24|bsc size1"},
        {"#l300a#lb#l0c", "albc speed300"},
        {"#&40a#&0b#&c", "a next40|b&c"},
        {"a#w2b", "a MiddleCenter|b MiddleCenter"},
        {"#w3a#w9", "a9 MiddleRight"},
        {"#a1a#ab", "ab lineTop"},
        {"#R#ua#nb", "a FF0000 underline|b"},
        {"#ua#nb#gc", "ab underline|c"},
    };
    for (auto& [text, expected] : cases)
        EXPECT_EQ(parse(text), expected) << text;
}

TEST_F(Parser, EscapesPutThingsIntoTheText)
{
    // In "#123" the face 12 wins over 1, and 3 stays as text. Faces get half of their 64 x 32. #y
    // ends the line before it and its own, #z neither. A style set inside a link ends with the
    // link, and braces hold its data: "{1{2}3}" gives 123.
    const Case cases[] = {
        {"a\nb", "a/|b"},
        {"a\n\nb", "a/|line/|b"},
        {"\na#r", "line/|a/"},
        {"a#x12b#x1.25c#x0d", "a|x(12)|b|x(1.25)|cd"},
        {"a#y5b", "a/|y(5)/|b"},
        {"#x3#y5", "x(3)/|y(5)/"},
        {"a#z5b#zc", "a|y(5)|bzc"},
        {"#123", "face(12 32x16)|3"},
        {"#R#01a#2", "face(1 32x16)|a2 FF0000"},
        {"a#h#cFF0000剑{1{2}3}#hb", "a|link(剑:123 FF0000) FF0000|b"},
        {"#R#h#G#h#h盾#u#s30.5#ez##{#h", "link(: 00FF00) 00FF00|link(盾z#{: FF0000) FF0000 size30 "
                                         "underline strikeout"},
        {"#R#ha#nb#q#f黑c#h", "link(abqc: FFFFFF) otherFont"},
        {"#h#h#ha", "a"},
    };
    for (auto& [text, expected] : cases)
        EXPECT_EQ(parse(text), expected) << text;
}

TEST_F(Parser, TagsDoTheSameByName)
{
    // Closing a colour or size goes back to the start and not to an outer tag: c after the inner
    // </color> isn't red. A sprite given one side keeps its ratio, 40 x 20 becoming 20 x 10, while
    // a RectSprite keeps its other side. Offsets lie around the middle: x=4 gives -2 with a width
    // of 4.
    const Case cases[] = {
        {"1 < 2", "1 < 2"},
        {"<b>a<i>b</b>c</i>d", "a Bold|b BoldAndItalic|c Italic|d"},
        {"<color=red>a<color=#00eaffff>b</color>c<color=>d", "a FF0000|b 00EAFF|c|d"},
        {"<size=30.7>a<size=x>b</size>c", "a size30|b size30|c"},
        {"#cFFFF33<so x=2 y=-1>狼</so>", "狼 FFFF33 Shadow(000000 2,-1)"},
        {"<ol c=#112233>a</so>b", "a Outline(112233 1,1)|b"},
        {"<offset x=4 y=2>a", "a offset(-2,-1,4,2)"},
        {"<offset x=0>a", "a"},
        {"<pos v=0.5 t=1>a<pos v=20>", "pos(Relative 0.5)|a|pos(Absolute 20)"},
        {"<sprite n=gold>", "sprite(40x20)"},
        {"<sprite n=gold w=30 h=30 b=True c=red>", "sprite(30x30) FF0000 blink"},
        {"<sprite n=gold h=10 t=2 x=5 y=2>", "sprite(20x10) offset(-2,-1,4,2)"},
        {"<sprite n=gold w=10 t=1>", "sprite(10x5)"},
        {"<RectSprite n=gold px=1 py=2 w=10>", "rect(1,2,10,20)"},
        {"<face n=12 h=16 t=2><face n=13>", "face(12 32x16)"},
        {"<hy t=剑 l=7 fs=30 ft=1 fn=黑 fc=#00FF00 fhc=red ul=1 so=true>",
         "link(剑:7 FF0000) 00FF00 Bold size30 otherFont underline strikeout"},
        {"#R<hy t=a fn=no>", "link(a: FF0000) FF0000"},
    };
    for (auto& [text, expected] : cases)
        EXPECT_EQ(parse(text), expected) << text;
    // Null means that there is no node for this tag, so the second tag vanishes without an error.
    auto external = [](const TagAttributes& attributes) {
        return attributes.exists("id") ? std::make_unique<Element>() : nullptr;
    };
    EXPECT_EQ(parse("a<external id=3><external x=3>b", external), "a|external(7x8)|b");
}

TEST_F(Parser, MistakesAreReported)
{
    // A mistake costs its tag or attribute, and the text after it is still read. The doubled space
    // makes w unreadable, so that sprite keeps its 40 x 20.
    const struct {
        const char* text;
        const char* error;
        const char* nodes;
    } cases[] = {
        {"a<sprite>b", "tag:sprite param: not find!", "a|b"},
        {"<foo x=1>", "tag:foo  param:x=1 not find!", ""},
        {"<sprite n=silver>a", "not find sprite:silver!", "a"},
        {"<sprite n=gold  w=9>", "error param!", "sprite(40x20)"},
        {"<external id=1>", "external node but getExternalNode is null!", ""},
    };
    for (auto& [text, error, expected] : cases) {
        // Announced before parse, because the error is reported while parsing.
        expectError(error);
        EXPECT_EQ(parse(text), expected) << text;
    }
    // Without a font in the start style nothing is parsed at all.
    start.font = nullptr;
    expectError("TextParser pFont == null");
    EXPECT_EQ(parse("a"), "");
}

TEST_F(Parser, LinksShowThatAPointerIsOverThem)
{
    parse("#R<hy t=a fhc=lime>");
    auto& link = dynamic_cast<HyperlinkNode&>(*nodes[0]);
    EXPECT_EQ(hex(link.currentColor()), "FF0000");
    link.onMouseEnter();
    EXPECT_EQ(hex(link.currentColor()), "00FF00");
    link.onMouseLeave();
    EXPECT_EQ(hex(link.currentColor()), "FF0000");
    // Entering and leaving ask for one redraw each.
    EXPECT_EQ(redrawn, 2);
}

TEST_F(Parser, LongNonsenseTakesNoTime)
{
    // A search to the end for the missing bracket, begun anew at each "<", would take about
    // 200,000 * 200,000 / 2 = 2 * 10^10 steps.
    std::string brackets(200'000, '<'), links;
    for (int i = 0; i < 60'000; ++i)
        links += "#c[";
    EXPECT_EQ(parse(brackets).size(), brackets.size());
    // Of each "#c[" the text keeps the bracket, a third of the length.
    EXPECT_EQ(parse(links).size(), links.size() / 3);
}

TEST(ColorConst, KnowsNamesExactly)
{
    EXPECT_EQ(ColorConst::Get("Red"), std::nullopt);
    EXPECT_EQ(ColorConst::Get("R"), Color(1, 0, 0, 1));
    ColorConst::Set("red", {0.5f, 0, 0, 1});
    EXPECT_EQ(ColorConst::Get("red"), Color(0.5f, 0, 0, 1));
    // The table of names is shared, so red has to be put back for other tests.
    ColorConst::Set("red", {1, 0, 0, 1});
}
