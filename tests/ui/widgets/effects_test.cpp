/*
 * Checks components that alter how others are drawn: greying a tree, colouring and spacing the
 * vertices of a mesh, filling and aligning text, and ordering effects relative to a canvas. Most
 * tests look at materials, vertices or sorting numbers directly. The last one draws them together
 * and compares single pixels. Where a result reaches the renderer only with a frame, the test runs
 * one before it looks.
 */
#include "app/markers/module_open.h"
#include "engine/draw/particle_system.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"
#include "ui/widgets/effect_order.h"
#include "ui/widgets/gradient.h"
#include "ui/widgets/grey_object.h"
#include "ui/widgets/image_diagram.h"
#include "ui/widgets/text_tools.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

TEST(GreyObject, GreysItsTreeWhileItIsEnabled)
{
    TestScreen test;
    auto& root = test.add("root", {0, 0, 300, 100});
    auto& icon = test.addImage("icon", {0, 0, 100, 100}, &root);
    auto& hidden = test.addImage("hidden", {100, 0, 100, 100}, &root);
    auto& own = test.addImage("own", {200, 0, 100, 100}, &root);
    // A material whose shader has no grey counterpart is left as it is.
    Shader plain;
    plain.setName("Mine");
    Material material(&plain);
    own.setMaterial(&material);
    // Hidden before the greying, to show that inactive children are included.
    hidden.object().setActive(false);

    // Asks for the material the image would be drawn with, which changes at once; the renderer
    // itself gets it with the next frame.
    auto shown = [](Image& image) { return image.renderedMaterial()->shader()->name(); };
    auto& grey = root.add<GreyObject>();
    Material* greyed = icon.renderedMaterial();
    EXPECT_EQ(shown(icon), "UI/Default Grey");
    EXPECT_EQ(hidden.renderedMaterial(), greyed) << "one for all";
    EXPECT_EQ(own.renderedMaterial(), &material) << "no grey variant";

    grey.setEnabled(false);
    EXPECT_EQ(shown(icon), "UI/Default");
    test.engine.frames(1);
    EXPECT_EQ(icon.renderer().material(), &Material::ui());
    grey.setEnabled(true);
    test.engine.frames(1);
    // Switching off and on again reuses the same material rather than making a new one.
    EXPECT_EQ(icon.renderer().material(), greyed) << "the same again";

    // Removing the component must undo the greying as well, and the helpers it left on the images
    // go by themselves.
    root.remove(grey);
    test.engine.frames(2);
    EXPECT_EQ(icon.renderer().material(), &Material::ui());
    EXPECT_EQ(icon.get<GreyMaterial>(), nullptr) << "it has left by itself";
    // On an object with nothing to grey the helper does not stay, not even until the next frame.
    EXPECT_EQ(test.add("bare", {0, 0, 1, 1}).add<GreyMaterial>().get<GreyMaterial>(), nullptr);
}

/// Templates name the object, whose picture stands first.
TEST(GreyObject, IsWhatALockSwitches)
{
    TestScreen test;
    registerTypes({&typeOf<GreyObject>()});
    auto& icon = test.addImage("icon", {0, 0, 100, 100});
    auto& grey = icon.object().add<GreyObject>();
    auto& lock = icon.object().add<TQ::ModuleOpenWithLock>();
    lock.grayObj = &icon;
    // Locked means grey. The image must stay enabled both times, because switching off the picture
    // instead of the GreyObject would hide the icon.
    for (bool isOpen : {false, true}) {
        lock.Set(isOpen);
        EXPECT_EQ(grey.isEnabled(), !isOpen);
        EXPECT_TRUE(icon.isEnabled());
    }
}

TEST(Gradient, ColoursByHeight)
{
    TestScreen test;
    auto& gradient = test.add<Gradient>("colours", {0, 0, 1, 1});
    gradient.gradientTop = {200, 100, 0, 255};
    gradient.gradientBottom = {0, 100, 200, 55};
    MeshBuilder mesh;
    // The mesh is 40 high, so the vertex at 0 lies a quarter of the way up: red is 200 / 4 = 50,
    // blue 200 * 3 / 4 = 150, alpha 55 + 200 / 4 = 105.
    for (float y : {-10, 0, 30})
        mesh.addVertex({0, y}, {});
    gradient.modifyMesh(mesh);
    EXPECT_EQ(mesh.vertices[0].color, gradient.gradientBottom);
    EXPECT_EQ(mesh.vertices[1].color, Color32(50, 100, 150, 105));
    EXPECT_EQ(mesh.vertices[2].color, gradient.gradientTop);
    // A single vertex has no height to divide by; it takes the top colour.
    mesh.vertices.resize(1);
    gradient.modifyMesh(mesh);
    EXPECT_EQ(mesh.vertices[0].color, gradient.gradientTop) << "no height";
}

TEST(TextSpacing, MovesTheCharactersOfEachLine)
{
    TestScreen test;
    auto& text = test.addText("<size=30>ab</size>\ncd", {100, 100, 300, 100});
    auto places = [&] {
        test.engine.frames(1);
        std::vector<float> all;
        auto& vertices = text.renderer().mesh().vertices;
        // A character has four vertices, so the first of every four gives its place. The size tags
        // yield none.
        for (size_t i = 0; i < vertices.size(); i += 4)
            all.push_back(vertices[i].position.x);
        return all;
    };
    auto before = places();
    text.object().add<TextSpacing>()._textSpacing = 10;
    auto after = places();
    ASSERT_EQ(after.size(), 5u) << "the line break has a place, too";
    // Places 0 and 3 are "a" and "c", the first of their lines, which do not move. "b" and "d"
    // follow by 10, and counting starts afresh after the line break at place 2.
    for (size_t i : {0, 3})
        EXPECT_EQ(after[i], before[i]);
    for (size_t i : {1, 4})
        EXPECT_EQ(after[i], before[i] + 10);

    // Announced before the call, as the component has no text beside it and reports that.
    expectError("Missing Text component");
    MeshBuilder mesh;
    mesh.addVertex({}, {});
    test.add<TextSpacing>("none", {0, 0, 1, 1}).modifyMesh(mesh);
}

TEST(TextTools, FillAndAlign)
{
    TestScreen test;
    auto& text = test.addText("{0}关", {0, 0, 100, 300});
    TextStencil stencil{&text};
    stencil.Set(3);
    EXPECT_EQ(text.text(), "3关");
    // The first Set has already replaced the placeholder in the text, so the pattern must have
    // been kept elsewhere for a second one to work.
    stencil.Set("末");
    EXPECT_EQ(text.text(), "末关");

    auto& tool = text.object().add<TextWrapTool>();
    tool.text = &text;
    // The test calls the life-cycle methods itself, so that the alignment is decided without a
    // frame.
    tool.onCreated();
    tool.originAlignment = TextAnchor::MiddleCenter;
    tool.newAlignment = TextAnchor::UpperLeft;
    tool.onEnabled();
    EXPECT_EQ(text.alignment(), TextAnchor::MiddleCenter);
    // Too long for a width of 100. Text that wraps gets the new alignment, while the short one
    // above kept the original.
    text.setText("很长很长很长很长很长很长很长很长的一段话");
    tool.onEnabled();
    EXPECT_EQ(text.alignment(), TextAnchor::UpperLeft);
}

TEST(UIFxRQGraphic, FollowsItsCanvas)
{
    TestScreen test;
    auto& panel = test.add("panel", {0, 0, 100, 100});
    auto& canvas = panel.add<Canvas>();
    canvas.overrideSorting = true;
    canvas.sortingOrder = 300;
    auto& effect = test.add("effect", {0, 0, 100, 100}, &panel);
    auto& inner = SceneObject::create("inner", &effect).add<SpriteRenderer>();
    // Inactive renderers are sorted as well: 300 + 5 = 305. The next frame follows a change of the
    // canvas.
    inner.object().setActive(false);
    effect.add<UIFxRQGraphic>().relativeSortingOrder = 5;
    test.engine.frames(1);
    EXPECT_EQ(inner.sortingOrder, 305);
    canvas.sortingOrder = 700;
    test.engine.frames(1);
    EXPECT_EQ(inner.sortingOrder, 705);

    // Without a canvas above it there is nothing to follow, and the component switches itself off.
    auto& alone = SceneObject::create("alone").add<UIFxRQGraphic>();
    test.engine.frames(1);
    EXPECT_FALSE(alone.isEnabled());

    auto& order = effect.add<RenderSortingOrder>();
    // Unlike the component above, Set passes over inactive renderers, so it has to be called again
    // once they are shown.
    order.Set(9);
    EXPECT_EQ(inner.sortingOrder, 705) << "inactive";
    inner.object().setActive(true);
    // Checked without a frame in between, as the UIFxRQGraphic is still on the same effect.
    order.Set(9);
    EXPECT_EQ(inner.sortingOrder, 9);

    auto& particles = SceneObject::create("particles", &effect).add<ParticleSystem>();
    effect.add<ParticleScale>().scale = 2;
    test.engine.frames(1);
    EXPECT_EQ(particles.object().localScale(), Vector3(2, 2, 2));
}

TEST(DrawEffects, LookAsTheyShould)
{
    TestScreen test;
    Window window;
    auto addColumn = [&](float x, SceneObject* parent) {
        test.addImage("plate", {x, 200, 80, 80}, parent).setColor({1, 0.5f, 0});
        test.addText("锁定", {x, 160, 80, 30}, parent).setColor({0, 1, 0});
    };
    addColumn(10, &test.add("coloured", {0, 0, 400, 300}));
    auto& greyed = test.add("greyed", {0, 0, 400, 300});
    addColumn(110, &greyed);
    greyed.add<GreyObject>();

    auto& sky = test.addImage("sky", {210, 160, 80, 120});
    auto& gradient = sky.object().add<Gradient>();
    gradient.gradientTop = {0, 0, 255};
    gradient.gradientBottom = {255, 255, 255};
    auto& diagram = test.add<ImageDiagram>("hexagon", {350, 230, 100, 100});
    diagram.rect().setPivot({0.5f, 0.5f});
    diagram.vertexCount = 6;
    diagram.setColor({1, 0, 0});

    test.addText("SPACE", {10, 80, 300, 40});
    test.addText("SPACE", {10, 30, 300, 40}).object().add<TextSpacing>()._textSpacing = 20;
    test.engine.frames(2);

    Pixels picture = window.picture();
    // Setting PICTURES to a folder saves the picture for a look by eye. The spaced and unspaced
    // words are judged only there.
    if (const char* folder = std::getenv("PICTURES"))
        files::write(std::string(folder) + "/effects.png", encodePng(picture));
    // Rows count from the bottom. The plate turns to its brightness, 0.299 * 255 + 0.587 * 128, or
    // 151. Row 279 of the sky has its middle half a pixel below the top of 120, which leaves 1 of
    // 255 in red. The last point lies 15 to the left and 3 below the hexagon's upper corner: a
    // circle of the same radius would cover it, six corners do not.
    struct {
        const char* what;
        int x, y;
        Color32 color;
    } cases[] = {
        {"a coloured plate", 50, 240, {255, 128, 0}}, {"a grey one", 150, 240, {151, 151, 151}},
        {"the sky's top", 250, 279, {1, 1, 255}},     {"its bottom", 250, 161, {252, 252, 255}},
        {"the hexagon", 350, 275, {255, 0, 0}},       {"beside its corner", 335, 277, {0, 0, 0}},
    };
    for (auto& [what, x, y, color] : cases)
        EXPECT_EQ(picture.at(x, y), color) << what;
}
