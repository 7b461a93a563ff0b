/*
 * Runs rich texts on a test screen, from markup to drawn meshes, clicks and logs. Setting a text
 * doesn't draw yet: the next frame fills child objects, whose DrawObject holds the mesh that the
 * tests then read. Measuring, in contrast, works without a frame. Children can stay behind with an
 * empty mesh for later use, so the tests that list parts skip these. Sprites, faces and fonts come
 * from lookups in Tools, which are shared and have to be taken back after use.
 */
#include "engine/content/asset_archive.h"
#include "engine/content/clone.h"
#include "engine/content/template.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/text/text.h"
#include "engine/types.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"
#include "resources/assets/lang_mono.h"
#include "resources/needs.h"
#include "ui/richtext/symbol_text.h"
#include "ui/richtext/symbol_text_event.h"
#include "ui/richtext/symbol_text_init.h"
#include "ui/widgets/grey_object.h"

#include <gtest/gtest.h>
#include <random>

using namespace QEL;

namespace {

/// A sprite that loads when the test says so.
struct LateSprite final : ISprite {
    // The size is known even while the picture isn't loaded, so the layout needn't wait for it.
    int32_t width() const override { return 40; }
    int32_t height() const override { return 20; }
    // Null stands for a picture that is still on its way.
    Ptr<Sprite> Get() const override { return isLoaded ? sprite : nullptr; }

    Sprite* sprite = nullptr;
    bool isLoaded = true;
};

/// A screen with a rich text, the sprite "gold" and the face "1" of two frames.
struct SymbolScreen : testing::Test {
    SymbolScreen()
    {
        textures[0] = std::make_unique<Texture>(Pixels(20, 10, {255, 0, 0}));
        textures[1] = std::make_unique<Texture>(Pixels(20, 10, {0, 255, 0}));
        // The two pictures have a texture each, so that a test can tell by the texture which one
        // is drawn.
        for (int i : {0, 1}) {
            pictures[i] = std::make_unique<Sprite>(*textures[i]);
            sprites[i] = std::make_shared<LateSprite>();
            sprites[i]->sprite = pictures[i].get();
        }
        Tools::s_get_sprite = [this](auto& name) { return name == "gold" ? sprites[0] : nullptr; };
        face = std::make_shared<Cartoon>(Cartoon{"1", {sprites[0], sprites[1]}, 40, 20, 4, 0});
        Tools::s_get_cartoon = [this](auto& name) { return name == "1" ? face : nullptr; };
    }
    ~SymbolScreen()
    {
        Tools::s_get_sprite = nullptr;
        Tools::s_get_cartoon = nullptr;
    }

    template <class T = SymbolText>
    T& add(const Rect& place)
    {
        auto& text = test.add<T>("rich", place);
        text.setFont(&testFont());
        text.setFontSize(24);
        return text;
    }
    /// The drawn parts: "Default 8" has eight vertices.
    static std::string parts(SceneObject& text)
    {
        std::string all;
        for (auto child : text.children())
            if (auto draw = child->get<DrawObject>(); draw && !draw->renderer().mesh().empty())
                all += filled("{0} {1};", draw->type(), draw->renderer().mesh().vertexCount());
        return all;
    }

    TestScreen test;
    std::unique_ptr<Texture> textures[2];
    // A sprite refers to its texture and a LateSprite to its sprite. Members are destroyed from
    // the last to the first, so in this order the users go before what they use.
    std::unique_ptr<Sprite> pictures[2];
    Shared<LateSprite> sprites[2];
    Shared<Cartoon> face;
};

// A name of its own lets a test filter pick out what opens a window.
struct DrawSymbolText : SymbolScreen {};

} // namespace

TEST_F(SymbolScreen, SharesMeshesWhereItCan)
{
    auto& text = add({0, 0, 700, 300});
    // A glyph, a line and a sprite take four vertices each. Colour is kept in the vertices, so
    // "ab#Rc" shares one mesh of 3 * 4 = 12; another texture, blinking or moving needs a part of
    // its own. The sprites on both sides of a letter share one part, 2 * 4 = 8. Offsets of 4 and 5
    // are both halved to 2, which makes them alike.
    struct {
        const char *markup, *parts;
    } cases[] = {
        {"abc", "Default 12;"},
        {"ab#Rc", "Default 12;"},
        {"ab#uc#u", "Default 16;"},
        {"ab#b#Rc#b", "Default 8;Alpha 4;"},
        {"<sprite n=gold w=40 h=20>a<sprite n=gold w=40 h=20>", "Default 8;Default 4;"},
        {"a#1", "Default 4;Cartoon 4;"},
        {"<offset x=4>a<offset x=5>b", "Offset 8;"},  // they can't be told apart
        {"#cFF000002a<sprite n=gold w=40 h=20>", ""}, // nobody could see it
        {"", ""},
    };
    for (auto& [markup, expected] : cases) {
        text.setText(markup);
        // Meshes are built in the frame and not by setText.
        test.engine.frames(1);
        EXPECT_EQ(parts(text.object()), expected) << markup;
    }
    text.object().add<Shadow>();
    text.setText("ab");
    test.engine.frames(1);
    EXPECT_EQ(parts(text.object()), "Default 24;") << "two triangles a glyph, twice";
}

TEST_F(SymbolScreen, MeasuresLikeAnyText)
{
    auto& text = add({0, 0, 700, 300});
    auto& plain = test.addText("ab", {0, 0, 700, 300});
    plain.setFontSize(24);
    text.setText("ab");
    EXPECT_EQ(text.preferredWidth(), plain.preferredWidth());
    EXPECT_EQ(text.preferredHeight(), plain.preferredHeight());
    text.setText("ab#rabcd");
    plain.setText("ab\nabcd");
    EXPECT_EQ(text.preferredWidth(), plain.preferredWidth());
    EXPECT_EQ(text.preferredHeight(), plain.preferredHeight());
    text.setFontSize(48);
    EXPECT_GT(text.preferredHeight(), plain.preferredHeight() * 1.8f);

    text.setText("one two three four");
    float wide = text.preferredHeight();
    text.rect().setWidth(200);
    EXPECT_GT(text.preferredHeight(), wide * 1.8f);
    text.setMinLineHeight(500);
    // Holds for multiples of 500 alone, so the least height counts for each line and not for the
    // whole text.
    EXPECT_EQ(text.preferredHeight(), 500 * std::round(text.preferredHeight() / 500));
    EXPECT_GE(text.preferredHeight(), 1000);
}

TEST_F(SymbolScreen, StandsWherePlainTextsStand)
{
    auto& plain = test.addText("Ag", {50, 50, 300, 200});
    plain.setFontSize(24);
    auto& text = add({50, 50, 300, 200});
    text.setText("Ag");
    text.setLineAlignment(LineAlignment::Top);
    for (auto anchor : {TextAnchor::UpperLeft, TextAnchor::MiddleCenter, TextAnchor::LowerRight}) {
        plain.setAlignment(anchor);
        text.setAlignment(anchor);
        test.engine.frames(1);
        auto& expected = plain.renderer().mesh().vertices;
        auto& drawn = text.object().children()[0]->get<DrawObject>()->renderer().mesh().vertices;
        ASSERT_EQ(drawn.size(), expected.size());
        EXPECT_NEAR(drawn[0].position.x, expected[0].position.x, 1) << int(anchor);
        EXPECT_NEAR(drawn[0].position.y, expected[0].position.y, 8) << int(anchor);
        // Both texts use the same glyph in the same size, so here, unlike with the places, no
        // difference is allowed.
        EXPECT_EQ(drawn[0].uv, expected[0].uv);
    }
}

/// On a line of 100 units.
TEST_F(SymbolScreen, PiecesStandAtTheirHeight)
{
    auto& text = add({0, 0, 700, 300});
    text.setMinLineHeight(100);
    auto shown = [&](const char* markup) {
        text.setText(markup);
        test.engine.frames(1);
        auto& vertices = text.object().children()[0]->get<DrawObject>()->renderer().mesh().vertices;
        // Compares by y, so low and high are whole vertices: the lowest and the highest.
        auto [low, high] =
            std::ranges::minmax(vertices, {}, [](auto& at) { return at.position.y; });
        // The upper edge in the element's own coordinates, which start at the pivot: with the
        // pivot in the middle of 300 units it would be 150.
        float edge = (1 - text.rect().pivot().y) * text.rect().size().y;
        return std::pair(edge - high.position.y, high.position.y - low.position.y);
    };
    struct {
        LineAlignment alignment;
        float part; // of the free room that lies above
    } cases[] = {
        {LineAlignment::Top, 0}, {LineAlignment::Center, 0.5f}, {LineAlignment::Bottom, 1}};
    for (auto& [alignment, part] : cases) {
        text.setLineAlignment(alignment);
        for (auto markup : {"A", "g", "<sprite n=gold w=40 h=20>"}) {
            auto [top, height] = shown(markup);
            EXPECT_GT(height, 9);
            // The sprite is 20 high and leaves 80 units, of which 0, 40 or 80 lie above it.
            EXPECT_NEAR(top, (100 - height) * part, 0.01f) << markup << int(alignment);
        }
    }
    // The line alignment is still Bottom from the loop, yet by geometry the drawn box itself goes
    // to the upper edge.
    text.setAlignByGeometry(true);
    EXPECT_NEAR(shown("A").first, 0, 0.01f);
}

TEST_F(SymbolScreen, DrawsLinesThroughAndUnderItsTexts)
{
    auto& text = add({0, 0, 700, 300});
    text.setText("#u#eA");
    test.engine.frames(1);
    auto& corners = text.object().children()[0]->get<DrawObject>()->renderer().mesh().vertices;
    // Three quads of four corners: the letter, the line under it and the line through it, in this
    // order.
    ASSERT_EQ(corners.size(), 12u);
    auto box = [&](size_t quad) { // left, right, bottom, top
        auto [left, right] = std::ranges::minmax(std::span(corners).subspan(quad * 4, 4), {},
                                                 [](auto& at) { return at.position.x; });
        auto [low, high] = std::ranges::minmax(std::span(corners).subspan(quad * 4, 4), {},
                                               [](auto& at) { return at.position.y; });
        return std::array{left.position.x, right.position.x, low.position.y, high.position.y};
    };
    auto [left, right, baseline, top] = box(0); // the letter stands on its line
    float begin = -text.rect().pivot().x * 700, end = begin + text.getNodeWidth();
    // Two units thick, beginning two units below the foot of the letter, and as long as the text
    // is wide.
    EXPECT_EQ(box(1), (std::array{begin, end, baseline - 4, baseline - 2}));
    float middle = (baseline + top) / 2;
    EXPECT_EQ(box(2), (std::array{begin, end, middle - 1, middle + 1}));
}

TEST_F(SymbolScreen, FollowsTheTexturesOfAllItsFonts)
{
    auto font = loadTestFont();
    Tools::s_get_font = [&](auto& name) { return name == "黑" ? font.get() : nullptr; };
    auto& text = add({0, 0, 700, 300});
    text.setText("a#f黑b");
    test.engine.frames(1);
    // The lookup refers to the local font, and the fixture doesn't take this one back, so it has
    // to go here.
    Tools::s_get_font = nullptr;
    // Larger and larger glyphs are asked for until the font has to arrange its texture anew, which
    // changes the version and makes old texture coordinates stale.
    for (int size = 100; font->version() == 0; ++size)
        font->request("another size", size);
    test.engine.frames(1);
    ASSERT_EQ(parts(text.object()), "Default 4;Default 4;");
    // The two fonts have a texture each and so need a part each; the second child belongs to 黑.
    auto& drawn = text.object().children()[1]->get<DrawObject>()->renderer();
    EXPECT_EQ(drawn.texture(), font->material().mainTexture());
    EXPECT_EQ(drawn.mesh().vertices[0].uv, font->glyph('b', 24)->corners[0]);
}

/// A chat row measures its text again for each new message.
TEST_F(SymbolScreen, FollowsItsFontAfterItWasMeasuredAgain)
{
    auto font = loadTestFont();
    auto& text = add({0, 0, 700, 300});
    text.setFont(font.get());
    text.setText("b");
    test.engine.frames(1);
    // Measuring between two frames must not make the text forget to watch its font.
    text.UpdateTextHeight();
    for (int size = 100; font->version() == 0; ++size)
        font->request("another size", size);
    test.engine.frames(1);
    auto& drawn = text.object().children()[0]->get<DrawObject>()->renderer();
    EXPECT_EQ(drawn.mesh().vertices[0].uv, font->glyph('b', 24)->corners[0]);
}

TEST_F(SymbolScreen, WhatComesLaterCoversWhatCameBefore)
{
    Tools::s_get_sprite = [this](auto& name) { return sprites[name == "green"]; };
    auto& text = add({0, 0, 700, 300});
    const std::string gold = "<sprite n=gold w=100 h=20>", green = "<sprite n=green w=100 h=20>";
    // One text goes through the steps in turn, so parts left from one step must be put into a new
    // order in the next: in the second, green has to slip below the gold and the text that are
    // there already.
    struct {
        std::string markup, order;
    } steps[] = {{gold + "ab", "gold text "},
                 {green + gold + "ab", "green gold text "},
                 {gold + "ab", "gold text "},
                 {gold + "ab" + green, "gold text green "},
                 {green + "ab", "green text "}};
    for (auto& [markup, order] : steps) {
        text.setText(markup);
        test.engine.frames(1);
        std::string drawn;
        for (auto child : text.object().children())
            if (auto& part = child->get<DrawObject>()->renderer(); !part.mesh().empty())
                drawn += part.texture() == textures[0].get()   ? "gold "
                         : part.texture() == textures[1].get() ? "green "
                                                               : "text ";
        EXPECT_EQ(drawn, order) << markup;
    }
}

TEST_F(SymbolScreen, PlaysFacesAndShowsLateSprites)
{
    auto& text = add({0, 0, 700, 300});
    text.setText("#1");
    test.engine.frames(1, 0.125);
    auto& draw = *text.object().children()[0]->get<DrawObject>();
    EXPECT_EQ(draw.renderer().texture(), textures[0].get());
    // Two frames of 0.125 seconds make a quarter of a second, after which the face shows its other
    // picture and then begins again.
    test.engine.frames(2, 0.125);
    EXPECT_EQ(draw.renderer().texture(), textures[1].get());
    test.engine.frames(2, 0.125);
    EXPECT_EQ(draw.renderer().texture(), textures[0].get());

    sprites[0]->isLoaded = false;
    text.setText("<sprite n=gold w=40 h=20>");
    test.engine.frames(2);
    EXPECT_EQ(parts(text.object()), "");
    sprites[0]->isLoaded = true;
    // Nothing tells the text that the picture has come. A part that looks again in later frames
    // has to find it, which is why this sprite is in a Cartoon part and not in a Default one.
    test.engine.frames(1);
    EXPECT_EQ(parts(text.object()), "Cartoon 4;");
}

TEST_F(SymbolScreen, KnowsTheFontsAndFacesOfTheContent)
{
    Tools::s_get_cartoon = nullptr;
    registerEngineTypes();
    registerTypes({&typeOf<SymbolTextInit>()});
    const std::string folder = test.engine.folder.string() + "/content/";
    files::write(folder + "Tovu/song.ttf", testFontFile());
    files::write(folder + "Tovu/SymbolTextInit.object", R"({"QEL.SymbolTextInit": {
        "fonts": ["Assets/Tovu/song.ttf"], "cartoons": [{"name": "3", "width": 30, "height": 20}]}})");
    // The folder has to be written and opened before Init, which takes the fonts and faces from
    // it.
    auto archive = AssetArchive::openFolder(folder);
    SymbolTextInit::Init();
    auto& text = add({0, 0, 700, 300});
    text.setText("a#fsongb#3");
    text.preferredWidth();
    ASSERT_EQ(text.nodes().size(), 3u);
    EXPECT_EQ(text.nodes()[0]->config.font, &testFont());
    EXPECT_EQ(text.nodes()[1]->config.font->name(), "song");
    EXPECT_EQ(text.nodes()[2]->getHeight(), 10) << "half its size";
    text.setText("");
    archive.reset();
    // The text is emptied and the archive closed first, so this second Init runs without the
    // content.
    SymbolTextInit::Init();
}

TEST_F(SymbolScreen, DrawsLinesWhileThePlayerLooks)
{
    auto& text = add({0, 0, 700, 300});
    text.setText("#tabcdefgh#t");
    auto width = [&] {
        test.engine.frames(1, 0.125);
        for (auto child : text.object().children())
            if (auto line = child->get<OutlineDraw>(); line && !line->renderer().mesh().empty()) {
                auto& vertices = line->renderer().mesh().vertices;
                // Corners 0 and 2 lie opposite each other, so their distance in x is the length of
                // the line.
                return vertices[2].position.x - vertices[0].position.x;
            }
        return 0.0f;
    };
    EXPECT_EQ(width(), 0);
    EXPECT_FLOAT_EQ(width(), 40) << "320 a second";
    EXPECT_FLOAT_EQ(width(), 80);
    test.engine.frames(5, 0.125);
    // After eight steps of 40 the line would be 320 long, but it ends with the text.
    EXPECT_FLOAT_EQ(width(), text.getNodeWidth());
}

TEST_F(SymbolScreen, HearsClicksOnItsPieces)
{
    auto& text = add({100, 100, 400, 200});
    text.setText("plain #h link{42}#h");
    auto& clicks = text.object().add<SymbolTextEvent>();
    std::vector<std::string> links;
    clicks.OnClick.add([&](const auto& node) {
        auto link = cast<HyperlinkNode>(node.get());
        links.push_back(link ? link->d_link : "");
    });
    test.engine.frames(2);
    // The first point is ten units inside the upper left corner, as y grows upwards and the
    // element reaches up to 300. The second is ten units before the end of the text, which is on
    // the link.
    Vector2 first{110, 290}, second{first.x + text.getNodeWidth() - 20, 290};
    auto click = [&](Vector2 down, Vector2 up) {
        links.clear();
        test.press(down);
        test.lift(up);
        return links;
    };
    using Links = std::vector<std::string>;
    EXPECT_EQ(click(second, second), Links({"42"}));
    EXPECT_EQ(click(first, first), Links({""}));
    // Pressed on one piece and lifted on another, so it is no click.
    EXPECT_EQ(click(first, second), Links());
    EXPECT_EQ(click({450, 110}, {450, 110}), Links()) << "beside the text";
    // Something that scrolls is needed for the move to count as a drag and not as an unsteady
    // click.
    test.canvas.object().add<ScrollView>();
    test.press(second);
    test.move(second - Vector2{12, 0});
    test.lift(second - Vector2{12, 0});
    EXPECT_EQ(links, Links()) << "a drag that stays on the link";
    // Longer than 400 units, so the link is broken into lines.
    text.setText("<hy t=a天天天天天天天天天天天天天天天天天天天天天天天天天 l=7>");
    test.engine.frames(1);
    Vector2 secondLine{first.x, first.y - 30};
    EXPECT_EQ(click(secondLine, secondLine), Links({"7"}));
    EXPECT_EQ(click(first, secondLine), Links()) << "another line of the link";
}

/// Scripts call its steps in any order, and change it from inside of what it asks them.
TEST_F(SymbolScreen, MayChangeAtAnyTime)
{
    auto& text = add({100, 100, 400, 200});
    text.setText("ab#Rcd<sprite n=gold w=40 h=20>");
    test.engine.frames(1);
    text.Clear();
    text.UpdateRenderElement();
    test.engine.frames(1);
    EXPECT_EQ(parts(text.object()), "");

    const std::string other(200, 'x');
    // Called in the midst of parsing. It sets another text, measures it, and even removes the
    // function that is running; the outer parse must then give up its own text, so that one node
    // with the new text is left.
    text.getExternalNode = [&](auto&) {
        text.setText(other);
        EXPECT_GE(text.preferredWidth(), 0);
        text.getExternalNode = {};
        return nullptr;
    };
    text.setText("<external a=1>ab" + std::string(100, 'y'));
    test.engine.frames(2);
    ASSERT_EQ(text.nodes().size(), 1u);
    EXPECT_EQ(dynamic_cast<TextNode&>(*text.nodes()[0]).d_text, other);

    std::string heard;
    auto& clicks = text.object().add<SymbolTextEvent>();
    // The first listener replaces the text and with it the node that was clicked, so the second
    // gets an empty pointer instead of one that dangles. Listeners have to reckon with this.
    for (int i : {1, 2})
        clicks.OnClick.add([&, i](const auto& node) {
            heard += filled("{0}:{1} ", i, node ? "a piece" : "none");
            text.setText("another one");
            text.preferredWidth();
        });
    test.press({110, 290});
    test.lift({110, 290});
    EXPECT_EQ(heard, "1:a piece 2:none ");
}

TEST_F(SymbolScreen, FollowsItsElement)
{
    auto& text = add({0, 0, 700, 300});
    text.setText("abc");
    text.object().add<TQ::UI::GreyObject>();
    test.engine.frames(1);
    auto& draw = *text.object().children()[0]->get<DrawObject>();
    // The parts are objects of their own, so the grey shader has to be passed on to them.
    EXPECT_EQ(draw.renderer().material()->shader()->name(), "UI/Font Grey");
    text.setColor({1, 0, 0});
    test.engine.frames(1);
    EXPECT_EQ(draw.renderer().mesh().vertices[0].color, Color32(255, 0, 0));

    // If the parts were copied along and kept, the copy would show its text twice once it makes
    // its own.
    auto& copy = clone(text.object(), &test.canvas.object());
    test.engine.frames(2);
    EXPECT_EQ(parts(copy), "Default 12;") << "its own parts alone";
    EXPECT_EQ(copy.childCount(), 1u);

    text.object().setActive(false);
    // No frame passes in between: hiding the text takes its parts away at once.
    EXPECT_EQ(parts(text.object()), "");
    text.object().setActive(true);
    test.engine.frames(1);
    EXPECT_EQ(parts(text.object()), "Default 12;");
    EXPECT_EQ(text.object().childCount(), 1u) << "used again";
}

TEST_F(SymbolScreen, LogsKeepTheirNewestTexts)
{
    auto& log = add<SymbolLabel>({0, 0, 700, 300});
    log.MaxElement(3);
    auto texts = [&] {
        std::string all;
        for (auto& node : log.nodes())
            all += dynamic_cast<TextNode&>(*node).d_text + (node->isNewLine ? "\n" : "");
        return all;
    };
    for (int i = 1; i <= 9; ++i) {
        // An entry is two nodes, the red number and the plain colon that ends the line.
        log.Append(filled("#R{0}#n:", i));
        // Frames pass after odd entries only, so entries also pile up without one.
        test.engine.frames(i % 2);
        if (i == 2) {
            EXPECT_EQ(texts(), "1:\n2:\n") << "what came before the first frame, too";
        }
    }
    // Room is made before an entry is added: 9 came to the three that were kept, 6 to 8. The empty
    // entry then cuts back to three, 3 * 2 = 6 nodes, and adds none.
    EXPECT_EQ(texts(), "6:\n7:\n8:\n9:\n");
    log.Append("");
    EXPECT_EQ(log.nodes().size(), 6u) << "room was made for nothing";
    EXPECT_THROW(log.setText("x"), std::logic_error);
}

TEST_F(SymbolScreen, ALogDoesNotStopTheTranslationOfWhatFollows)
{
    needs::translate = [](auto& text) { return text + "!"; };
    auto& log = add<SymbolLabel>({0, 0, 700, 300});
    auto& text = add({0, 300, 700, 30});
    text.setText("x");
    auto& mono = SceneObject::create("Panel").add<Tovu::LangMono>();
    mono.objs = {&log, &text};
    mono.Set();
    EXPECT_EQ(text.text(), "x!");
    // Goes through the base class, as the setText of SymbolLabel throws.
    log.Text::setText("x"); // as a template can
    expectError("text");
    // The failure at the log is reported, and the loop goes on to the text behind it, whose second
    // mark shows the second run.
    mono.Set();
    EXPECT_EQ(text.text(), "x!!");

    registerTypes({&typeOf<SymbolLabel>()});
    std::vector<ContentProblem> problems;
    // The text is refused as a problem of the content, but the template is still read.
    EXPECT_TRUE(readTemplate(R"({"QEL.SymbolLabel": {}, "text": "x"})", "Log", problems));
    EXPECT_EQ(problems.at(0).text, "Log can't show this text");
}

/// Players write it, so anything may come.
TEST_F(SymbolScreen, StandsAnyText)
{
    // Broken markup is reported as an error, which must not fail this test.
    allowError("");
    // Some parts are pieces of tags that become whole or stay broken by chance; the byte 0xFF
    // occurs in no valid UTF-8.
    constexpr std::string_view parts[] = {
        "#",
        "<",
        ">",
        "a",
        "字",
        " ",
        "\n",
        "\xff",
        "=",
        "#r",
        "#u",
        "#t",
        "#e",
        "#m",
        "#b",
        "#s99",
        "#s0",
        "#h",
        "{1}",
        "#1",
        "#x999",
        "#y99",
        "#z9",
        "#&99999",
        "#w2",
        "#a1",
        "#l1",
        "#n",
        "#cFF0000",
        "<so x=9>",
        "</so>",
        "<ol x=1 y=1e30>",
        "<sprite n=gold ",
        "w=-5 ",
        "h=1e30 ",
        "w=99999>",
        "<RectSprite n=gold px=50 ",
        "py=-9>",
        "<face n=1>",
        "<hy t=abc l=4>",
        "<size=200>",
        "<size=-9>",
        "<pos v=99 t=1>",
        "<pos v=9>",
        "<offset x=9 y=9>",
        "<external >",
    };
    // The fixed seed gives the same texts in each run, so a failure can be repeated.
    std::minstd_rand random(7);
    auto any = [&random](size_t end) { return size_t(random() % end); };
    auto& text = add({0, 0, 300, 300});
    for (int i = 0; i < 400; ++i) {
        std::string markup;
        for (size_t length = any(60); length; --length)
            markup += parts[any(std::size(parts))];
        text.setText(markup);
        // From -20 to 379, so elements without any room occur, too.
        text.rect().setSize({float(any(400)) - 20, float(any(400)) - 20});
        text.setAlignment(TextAnchor(any(9)));
        text.setAlignByGeometry(any(2));
        // Fails for NaN as well, since comparing it gives false.
        EXPECT_GE(text.preferredHeight(), 0) << markup;
        test.engine.frames(2);
    }
}

TEST_F(DrawSymbolText, ShowsAllKindsOfPieces)
{
    Window window;
    // Reaches from 800 up to 1300; the rows that are counted below are its uppermost 40.
    auto& text = add({20, 800, 500, 500});
    text.setText("#cFFCC00[世界]#n 玩家 #hFrostmourne{7}#h: 来买 <sprite n=gold w=40 h=20> 很便宜!"
                 "#r#uunderlined#u #estruck#e #1 faces#r"
                 "<so x=2 y=-2>#cFFFFFFshadow#n and a long line that has to be broken somewhere");
    test.engine.frames(3);
    Pixels picture = window.picture();
    if (const char* folder = std::getenv("PICTURES"))
        files::write(std::string(folder) + "/symbol_text.png", encodePng(picture));
    // A rough check that something is drawn: more than 1000 of 40 * 500 = 20,000 points have to
    // differ from black. Details are left to whoever looks at the saved picture.
    int lit = 0;
    for (int y = 1260; y < 1300; ++y)
        for (int x = 20; x < 520; ++x)
            lit += picture.at(x, y) != Color32(0, 0, 0);
    EXPECT_GT(lit, 1000);
}
