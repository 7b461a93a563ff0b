/*
 * Checks what canvases hand over for drawing: size, order, clipping, stencils, opacity and the
 * reuse of meshes. Each test builds its own TestScreen, puts objects on it and usually runs engine
 * frames, as layout and meshes are brought up to date there. The results are then read from the
 * draw commands, mostly from their meshes, places and clips. Commands and vertices are addressed
 * by index, so an additional object in a test can shift what a check looks at.
 */
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/control.h"
#include "engine/ui/ui_test.h"

#include <gtest/gtest.h>

TEST(Canvas, KeepsTheReferenceSizeVisible)
{
    // The scale is the smaller of width / 750 and height / 1334, and the canvas is the screen
    // divided by it. For 1080 x 2400 that is min(1.44, 1.799) = 1.44, which gives 750 x 1666.7.
    struct {
        Vector2 screen, canvas;
        float scale;
    } cases[] = {
        {{1080, 1920}, {750.4f, 1334}, 1.4393f},
        {{750, 1334}, {750, 1334}, 1},
        {{1080, 2400}, {750, 1666.7f}, 1.44f},
        {{1536, 2048}, {1000.5f, 1334}, 1.5352f},
    };
    for (auto& [size, expected, scale] : cases) {
        TestScreen test(size);
        Vector2 found = test.canvas.object().rect()->size();
        EXPECT_NEAR(found.x, expected.x, 0.1) << size.x;
        EXPECT_NEAR(found.y, expected.y, 0.1) << size.x;
        EXPECT_NEAR(test.canvas.scaleFactor(), scale, 0.0001) << size.x;
        auto& corner = test.addImage("corner", {0, 0, 100, 50});
        Vector2 middle = test.pixelOf(corner.object());
        EXPECT_NEAR(middle.x, 50 * scale, 0.1);
        EXPECT_NEAR(middle.y, 25 * scale, 0.1);
    }
}

TEST(Canvas, BuildsOnlyWhatChanged)
{
    TestScreen test;
    auto& image = test.addImage("image", {0, 0, 100, 100});
    auto& panel = test.add("panel", {0, 0, 750, 1334});
    // With its own sorting the panel becomes a separate command, drawn after the outer canvas
    // because of its order 5. The checks below rely on index 0 being the outer canvas and 1 the
    // panel.
    panel.add<Canvas>().overrideSorting = true;
    panel.get<Canvas>()->sortingOrder = 5;
    auto& other = test.addImage("other", {100, 0, 100, 100}, &panel);
    test.engine.frames(2);
    auto before = test.drawn();
    ASSERT_EQ(before.size(), 2u);
    EXPECT_EQ(before[1].sortingOrder, 5);

    test.engine.frames(3);
    panel.setLocalPosition({50, 0, 0}); // moves the canvas as a whole
    test.engine.frames(1);
    auto after = test.drawn();
    // Moving the panel may change only the place of its command. The same mesh pointer shows that
    // no new mesh took its position.
    EXPECT_EQ(after[0].mesh, before[0].mesh);
    EXPECT_EQ(after[1].mesh, before[1].mesh);
    EXPECT_FALSE(after[1].place.point({}) == before[1].place.point({}));

    auto corner = [&](int canvas) { return test.drawn()[canvas].mesh->vertices()[0]; };
    // A copy of the vertex, since an equal mesh pointer alone would not reveal that the content
    // was written again.
    Vertex unchanged = corner(0);
    other.setColor({1, 0, 0, 1});
    other.object().rect()->setAnchoredPosition({150, 0});
    test.engine.frames(1);
    EXPECT_EQ(corner(1).color, Color32(255, 0, 0));
    EXPECT_EQ(test.drawn()[0].mesh, before[0].mesh);
    EXPECT_EQ(corner(0), unchanged);
    EXPECT_EQ(image.drawDepth(), 0);

    other.object().destroy();
    test.engine.frames(1);
    EXPECT_EQ(test.drawn().size(), 1u);
}

TEST(Canvas, AGroupBesideANestedOneCountsOnce)
{
    TestScreen test;
    auto& panel = test.add("panel", {100, 100, 200, 200});
    auto& group = panel.add<CanvasGroup>();
    panel.add<Canvas>();
    test.addImage("image", {0, 0, 100, 100}, &panel);
    for (float alpha : {0.0f, 0.5f, 1.0f}) {
        group.setAlpha(alpha);
        test.engine.frames(1);
        auto drawn = test.drawn();
        // The group and the canvas sit on the same object, and both could apply the alpha. Applied
        // twice, 0.5 would give about 64 instead of 128. At zero nothing needs to be drawn, so an
        // empty list counts as 0.
        EXPECT_NEAR(drawn.empty() ? 0 : drawn[0].mesh->vertices()[0].color.a, alpha * 255, 1);
    }
}

TEST(Canvas, HidesWhatAncestorsHide)
{
    TestScreen test;
    auto& outer = test.add("outer", {100, 100, 200, 200});
    auto& image = test.addImage("image", {-50, 0, 100, 100}, &outer);
    // Runs a frame and returns the alpha of the first vertex drawn, or 0 if nothing is drawn.
    // Hidden and fully transparent thus look the same to the checks.
    auto alpha = [&] {
        test.engine.frames(1);
        auto drawn = test.drawn();
        return drawn.empty() ? 0 : drawn[0].mesh->vertices()[0].color.a;
    };
    EXPECT_EQ(alpha(), 255);
    EXPECT_EQ(test.drawn()[0].clip, std::nullopt);
    outer.add<CanvasGroup>().setAlpha(0.5f);
    EXPECT_NEAR(alpha(), 128, 1);
    outer.get<CanvasGroup>()->setEnabled(false);
    EXPECT_EQ(alpha(), 255);

    auto& mask = outer.add<RectMask>();
    test.engine.frames(1);
    Rect clip = test.drawn()[0].clip.value();
    EXPECT_NEAR(clip.x, 100 - 375, 0.1); // seen from the middle of the canvas
    EXPECT_NEAR(clip.width, 200, 0.1);
    // The image is 100 wide, so at -150 it ends 50 to the left of the mask and is culled as a
    // whole.
    image.rect().setAnchoredPosition({-150, 0});
    EXPECT_EQ(alpha(), 0);
    EXPECT_TRUE(image.isCulled());
    test.canvas.setMode(Canvas::Mode::World); // has no view that hides something, either
    mask.setEnabled(false);
    EXPECT_EQ(alpha(), 255);
    test.canvas.setMode(Canvas::Mode::Camera);
    outer.setActive(false);
    EXPECT_EQ(alpha(), 0);
    EXPECT_EQ(image.drawDepth(), -1);
    // Shown again first, so that the next zero comes from the disabled canvas alone.
    outer.setActive(true);
    test.canvas.setEnabled(false);
    EXPECT_EQ(alpha(), 0);
}

TEST(Canvas, CutsWithTheShapeOfAStencilMask)
{
    TestScreen test;
    auto& mask = test.addImage("mask", {0, 0, 100, 100});
    mask.object().add<StencilMask>().showGraphic = false;
    test.addImage("inside", {0, 0, 50, 50}, &mask.object());
    test.addImage("outside", {0, 0, 50, 50});
    test.engine.frames(1);
    std::vector<Stencil> found;
    for (auto& command : test.drawn())
        found.push_back(command.stencil);
    // The mask is drawn twice: it raises the level before its children and lowers it again after
    // them. The child therefore tests against 1, and the image beside the mask against 0 again.
    // With showGraphic off, both entries of the mask carry false.
    std::vector<Stencil> expected = {{0, Stencil::Use::Push, false},
                                     {1, Stencil::Use::Test, true},
                                     {0, Stencil::Use::Pop, false},
                                     {0, Stencil::Use::Test, true}};
    EXPECT_EQ(found, expected);
}

TEST(Canvas, DrawsInTheOrderOfTheTree)
{
    TestScreen test;
    test.addImage("a", {0, 0, 10, 10}).setColor({0.1f, 0, 0, 1});
    auto& inner = test.add("inner", {0, 0, 10, 10});
    inner.add<Canvas>(); // without an order of its own
    test.addImage("b", {0, 0, 10, 10}, &inner).setColor({0.2f, 0, 0, 1});
    test.addImage("c", {0, 0, 10, 10}).setColor({0.3f, 0, 0, 1});
    // Reads the order back from the red values, one letter for each quad of four vertices, since
    // one command may hold several images. 0.2 is stored as 51, and 51 / 25 - 1 = 1 gives 'b'.
    auto order = [&] {
        test.engine.frames(1);
        std::string text;
        for (auto& command : test.drawn())
            for (size_t i = 0; i < command.mesh->vertices().size(); i += 4)
                text += char('a' + command.mesh->vertices()[i].color.r / 25 - 1);
        return text;
    };
    EXPECT_EQ(order(), "abc");
    inner.moveToFront();
    EXPECT_EQ(order(), "bac");
    // From here the tree no longer decides: order 1 puts the inner canvas behind a and c in the
    // sequence, although it is the first child.
    inner.get<Canvas>()->overrideSorting = true;
    inner.get<Canvas>()->sortingOrder = 1;
    EXPECT_EQ(order(), "acb");
}

TEST(Canvas, ShowsNothingWithoutPictureOrFont)
{
    TestScreen test;
    // Added without a sprite, and the text below without a font. Together with the negative size
    // these are three reasons to draw nothing.
    auto& image = test.add<Image>("image", {0, 0, 10, 10});
    auto& text = test.add<Text>("text", {0, 0, 100, 100});
    text.setText("text");
    test.addImage("negative", {0, 0, -10, -10});
    test.engine.frames(2);
    EXPECT_TRUE(test.drawn().empty());
    auto texture = std::make_unique<Texture>(Pixels(2, 2, {255, 0, 0}));
    Sprite sprite(*texture);
    image.setSprite(&sprite);
    test.engine.frames(1);
    EXPECT_EQ(test.drawn().size(), 1u);
    // The command must not keep a dangling pointer when its texture dies between frames. It
    // reports null but stays textured, so a lost texture can be told from a command that never had
    // one.
    texture.reset();
    EXPECT_EQ(test.drawn()[0].texture, nullptr);
    EXPECT_TRUE(test.drawn()[0].textured);
}

TEST(Canvas, SurvivesOddContent)
{
    TestScreen test;
    std::string endless;
    // Mixes wide characters with short words and spaces, so that lines can break in both ways.
    for (int i = 0; i < 100000; ++i)
        endless += i % 7 ? "字" : "ab ";
    auto& text = test.addText(endless, {0, 0, 700, 1000});
    test.addText("\xff\xc0 broken \x01 bytes", {0, 0, 0, 0});
    test.addText("no room", {0, 0, -50, -50});
    test.addText("<size=99999>huge</size><size=-1>", {0, 0, 100, 100}).setFontSize(1000000);
    test.engine.frames(2);
    EXPECT_GT(text.renderer().mesh().vertexCount(), 1000u);
    EXPECT_LT(text.renderer().mesh().vertexCount(), 20000u) << "only the lines that fit";
    text.setVerticalOverflow(true);
    test.engine.frames(1);
    // With overflow the box no longer limits the lines, so each counted character has its four
    // vertices.
    EXPECT_EQ(text.renderer().mesh().vertexCount(), 4 * text.characterCount());

    auto& panel = test.addImage("panel", {0, 0, 100, 100});
    // The handler destroys the object whose button is just being clicked, so handling the click
    // must cope with its target going away.
    panel.object().add<Button>().onClick.add([&] { panel.object().destroy(); });
    test.engine.frames(1);
    test.press({50, 50});
    test.lift({50, 50});
    test.engine.frames(2);
    EXPECT_EQ(test.canvas.object().find("panel"), nullptr);
}

TEST(Canvas, PutsGlyphsOnWholePixels)
{
    TestScreen test({1080, 1920});
    // The fractions of the panel, the text and the scale add up: 3.3 * 1.4393 is about 4.75
    // pixels. Centring can add another half pixel.
    auto& panel = test.add("panel", {3.3f, 7.7f, 500, 500});
    panel.add<Canvas>();
    test.addText("字", {10.1f, 20.2f, 101, 33}, &panel).setAlignment(TextAnchor::MiddleCenter);
    test.engine.frames(2);
    auto drawn = test.drawn();
    ASSERT_EQ(drawn.size(), 1u);
    for (auto& vertex : drawn[0].mesh->vertices()) {
        // Measured on the screen, after the place of the canvas is applied, because whole numbers
        // within the mesh would not prove whole pixels.
        Vector3 pixel = test.camera.worldToScreen(drawn[0].place.point(vertex.position));
        EXPECT_NEAR(pixel.x, std::round(pixel.x), 0.02);
        EXPECT_NEAR(pixel.y, std::round(pixel.y), 0.02);
    }
}

TEST(Canvas, ShowsEffectsToItsOwnCameraOnly)
{
    TestScreen test;
    auto& other = SceneObject::create("other").add<Camera>();
    auto& effect = test.add("effect", {100, 100, 50, 50}).add<SpriteRenderer>();
    effect.setSprite(&Sprite::white());
    test.engine.frames(1);
    // A camera without a pass gives the largest size_t, so it can't be mistaken for one whose pass
    // is empty.
    auto countOf = [](Camera& camera) {
        for (auto& pass : drawing::list())
            if (pass.camera == &camera)
                return pass.commands.size();
        return size_t(-1);
    };
    EXPECT_EQ(countOf(test.camera), 1u);
    EXPECT_EQ(countOf(other), 0u);
    // Outside of the canvas the sprite belongs to the scene again, and the other camera has it
    // without another frame.
    effect.object().setParent(nullptr);
    EXPECT_EQ(countOf(other), 1u);
}

namespace {

/// A text that has children draw its parts, as rich text does.
class Parts : public Text {
public:
    // Clears its own renderer so that the text isn't drawn twice, and builds the mesh into a child
    // made on the first call. The builder is shared and has to be emptied before use.
    void updateGeometry() override
    {
        renderer().clear();
        if (!part)
            part = &SceneObject::create("part", &object()).add<CanvasRenderer>();
        MeshBuilder& mesh = MeshBuilder::shared();
        mesh.clear();
        buildMesh(mesh);
        part->setMesh(mesh);
    }
    // The child does the drawing, so it needs the material and texture that the text would
    // otherwise use itself.
    void updateMaterial() override
    {
        part->setMaterial(renderedMaterial());
        part->setTexture(texture());
    }
    Ref<CanvasRenderer> part;
};

} // namespace

TEST(Canvas, ClipsWhatATextHasItsChildrenDraw)
{
    TestScreen test;
    auto& window = test.add("window", {0, 0, 100, 100});
    window.add<RectMask>();
    auto& text = test.add<Parts>("text", {50, 0, 200, 50}, &window);
    text.setFont(&testFont());
    text.setText("a text");
    test.engine.frames(1);
    auto drawn = test.drawn();
    // The child is only created during this first frame, yet has to be drawn and clipped in the
    // same one.
    ASSERT_EQ(drawn.size(), 1u) << "at once";
    EXPECT_NEAR(drawn[0].clip->width, 100, 0.1);
    PointerEvent pointer;
    pointer.position = {75, 25};
    EXPECT_EQ(test.events.hitTest(pointer).front().object, &text.object());
    // The text reaches from 50 to 250 but the mask ends at 100, so 125 lies on the text and is
    // still no hit.
    pointer.position = {125, 25};
    EXPECT_TRUE(test.events.hitTest(pointer).empty()) << "outside of the mask";
    // Set on the child's renderer directly, not through the text, and must still reach the
    // vertices that are drawn.
    text.part->setAlpha(0.5f);
    test.engine.frames(1);
    EXPECT_NEAR(test.drawn()[0].mesh->vertices()[0].color.a, 128, 1);
    text.part->setEnabled(false);
    test.engine.frames(1);
    EXPECT_TRUE(test.drawn().empty());
    text.part->setEnabled(true);
    test.engine.frames(1);
    EXPECT_EQ(test.drawn().size(), 1u);
}
