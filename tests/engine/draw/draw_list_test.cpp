/*
 * Builds small scenes from cameras, meshes of one quad and a canvas-like Drawable, asks
 * drawing::list() for the passes and compares their order and contents without reading a pixel.
 * Commands are mostly recognised by mesh name, material or pointer. The list holds one pass for
 * each enabled camera here and a last one for what lies over everything, which is why the sizes
 * are one more than the cameras. The camera test at the end needs no list and checks the
 * projections alone.
 */
#include "engine/draw/camera.h"
#include "engine/draw/draw_group.h"
#include "engine/draw/drawing.h"
#include "engine/draw/mesh_renderer.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/scene/object.h"
#include "test_engine.h"

#include <gtest/gtest.h>

namespace {

// The default place is ten units before z = 0, so among the shapes below a larger z is farther
// away and has to be drawn earlier.
Camera& camera(const Vector3& at = {0, 0, -10}, SceneObject* parent = nullptr)
{
    auto& object = SceneObject::create("camera", parent);
    object.setPosition(at);
    return object.add<Camera>();
}

/// Draws one mesh with one triangle whose name tells it.
struct Shape : MeshRenderer {
    Mesh own;
    REFLECT_DERIVED(Shape, MeshRenderer)
};

Shape& shape(std::string_view name, int32_t order, float z, SceneObject* parent = nullptr)
{
    auto& object = SceneObject::create(name, parent);
    // This sets the place in the world even under a parent: a child made with z = 3 below a parent
    // at z = 3 stays at 3 and does not move to 6.
    object.setPosition({0, 0, z});
    auto& shape = object.add<Shape>();
    MeshBuilder builder;
    builder.addQuad(Rect{-1, -1, 2, 2}, {}, {});
    shape.own.set(builder);
    shape.own.setName(name);
    // The renderer points into its own component, so the mesh lives exactly as long as what draws
    // it.
    shape.shape = &shape.own;
    shape.sortingOrder = order;
    shape.setSharedMaterials({&Material::sprite()});
    return shape;
}

// Puts a space after every name, so a mesh without a name still leaves its mark as a second space
// in a row.
std::string drawn(const DrawPass& pass)
{
    std::string names;
    for (auto& command : pass.commands)
        names += command.mesh->name() + " ";
    return names;
}

/// Stands for a canvas.
struct Sheet : Drawable {
    DrawGroup group;
    int32_t order = 0;
    SceneObject& object = SceneObject::create("sheet");

    void draw(DrawPass& pass) override
    {
        // The pass without a camera gets nothing from the sheet, which keeps the last pass empty
        // in the sorting test.
        if (pass.camera)
            group.draw(pass, pass.at(object, order));
    }
};

} // namespace

// The order decides first: "below everything" has z = 0, nearest to the camera, and is still drawn
// first. Within order 0 the canvas comes before the meshes, then the greater distance, 4 before 3
// before 1. The three at z = 3 fall back on the hierarchy, where "elder" was moved ahead of "twin"
// and "child" follows its parent. The unnamed quad of the sheet makes the double space in the
// expected text.
TEST(DrawList, SortsByOrderCanvasDepthAndHierarchy)
{
    TestEngine engine;
    camera();
    shape("late", 1, 5);
    shape("near", 0, 1);
    shape("below everything", -2000000000, 0);
    auto& twin = shape("twin", 0, 3);
    shape("far", 0, 4);
    shape("elder", 0, 3).object().moveToFront();
    shape("child", 0, 3, &twin.object());
    Sheet sheet;
    MeshBuilder quad;
    quad.addQuad(Rect{0, 0, 1, 1}, {}, {});
    sheet.group.add({.mesh = &quad, .material = &Material::ui()});
    auto passes = drawing::list();
    ASSERT_EQ(passes.size(), 2u); // and what lies over everything
    EXPECT_EQ(drawn(passes[0]), "below everything  far elder twin child near late ");
    EXPECT_TRUE(passes[0].commands[1].canvas);
    EXPECT_EQ(drawn(passes[1]), "");
}

TEST(DrawList, CamerasDrawByDepthAndTargetsFirst)
{
    TestEngine engine;
    RenderTexture texture(64, 32);
    auto& last = camera();
    last.depth = 5;
    auto& first = camera();
    first.depth = -1;
    first.clears = false;
    // Has the greatest depth of all, 9, but draws first because the others may show what is in its
    // texture. Depth orders only the two cameras that draw to the window, -1 before 5.
    auto& toTexture = camera();
    toTexture.depth = 9;
    toTexture.target = &texture;
    camera().setEnabled(false);
    auto passes = drawing::list();
    ASSERT_EQ(passes.size(), 4u);
    EXPECT_EQ(passes[0].camera, &toTexture);
    EXPECT_EQ(passes[0].area, Rect(0, 0, 64, 32));
    EXPECT_EQ(passes[1].camera, &first);
    EXPECT_EQ(passes[1].clearColor, Color(0, 0, 0, 1)) << "the old frame would shine through";
    EXPECT_EQ(passes[2].camera, &last);
    EXPECT_EQ(Camera::main(), &last);
}

// Each of the shapes left out fails for one reason: the wrong layer, a place 100 units to the
// side, or an inactive object. The mask has one bit for each layer, so layer 3 is 1 << 3.
TEST(DrawList, CamerasSeeTheirLayersAndWhatIsInView)
{
    TestEngine engine;
    auto& eye = camera();
    auto& seen = shape("seen", 0, 0);
    seen.object().setLayer(3);
    shape("other layer", 0, 0);
    auto& outside = shape("outside", 0, 0);
    outside.object().setLayer(3);
    outside.object().setPosition({100, 0, 0});
    auto& inactive = shape("inactive", 0, 0);
    inactive.object().setLayer(3);
    inactive.object().setActive(false);
    eye.cullingMask = 1 << 3;
    EXPECT_EQ(drawn(drawing::list()[0]), "seen ");
}

TEST(DrawList, GroupsJoinWhatLooksAlikeUnlessSomethingCoversIt)
{
    TestEngine engine;
    camera();
    Texture atlas(8, 8), other(8, 8);
    Sheet sheet;
    MeshBuilder quad;
    quad.addQuad(Rect{0, 0, 1, 1}, {200, 100, 50, 255}, {0, 0, 1, 1});
    auto add = [&](Texture* texture, float x, DrawGroup::Item item = {}) {
        item.mesh = &quad;
        item.material = &Material::ui();
        item.texture = texture;
        item.place = Matrix4::placement({x, 0, 0}, {}, {1, 1, 1});
        sheet.group.add(item);
    };
    // The first two and the one at 9 become one command of 3 * 4 = 12 vertices. A different
    // texture, clip or stencil starts a new one. The quad at 9 may move back to the first command
    // because nothing in between covers it, while the one at 0.5 overlaps quads drawn since and
    // has to stay last.
    add(&atlas, 0);
    add(&atlas, 5, {.color = {1, 1, 1, 0.5f}});
    add(&other, 0);
    add(&atlas, 0, {.clip = Rect{0, 0, 1, 1}});
    add(&atlas, 0, {.clip = Rect{0, 0, 1, 1}, .stencil = {1}});
    add(&atlas, 9);    // there is nothing there yet
    add(&atlas, 0.5f); // over the others
    auto pass = drawing::list()[0];
    ASSERT_EQ(pass.commands.size(), 5u);
    auto& joined = pass.commands[0].mesh->vertices();
    ASSERT_EQ(joined.size(), 12u);
    EXPECT_EQ(joined[8].position, Vector3(9, 0, 0));
    EXPECT_EQ(pass.commands[4].mesh->vertices()[0].position, Vector3(0.5f, 0, 0));
    EXPECT_EQ(joined[4].position, Vector3(5, 0, 0));
    // The item's colour multiplies that of the vertex: 255 * 0.5 = 127.5, cut to 127.
    EXPECT_EQ(joined[4].color, Color32(200, 100, 50, 127));
    // The second quad's indices start after the six of the first and are shifted by its four
    // vertices.
    EXPECT_EQ(pass.commands[0].mesh->indices()[6], 4u);
    EXPECT_EQ(drawing::list()[0].commands[0].mesh, pass.commands[0].mesh) << "made anew";
}

TEST(DrawList, RenderersCopySharedMaterialsOnce)
{
    TestEngine engine;
    camera();
    auto& one = shape("one", 0, 0);
    Material& shared = Material::sprite();
    // The first call makes the renderer's own copy and later calls return the same one. The shared
    // material stays in sharedMaterials(), so other renderers that use it are not touched.
    Material* own = one.material();
    EXPECT_NE(own, &shared);
    EXPECT_EQ(one.material(), own);
    EXPECT_EQ(one.sharedMaterials()[0], &shared);

    Material flash(Shader::find("CharacterFlash"));
    auto materials = one.materials();
    materials.push_back(&flash);
    one.setMaterials(materials);
    auto commands = drawing::list()[0].commands;
    // With two materials the one mesh is drawn twice, in the order of the list.
    ASSERT_EQ(commands.size(), 2u);
    EXPECT_EQ(commands[0].material, own);
    EXPECT_EQ(commands[1].material, &flash);
}

TEST(Camera, TurnsScreenPointsIntoRaysAndBack)
{
    TestEngine engine;
    screen::setSize({750, 1334});
    auto& eye = camera({3.75f, 6.67f, -99});
    // Half of the visible height: 7.5 * 1334 / 750 = 13.34 units, halved to 6.67. With the camera
    // at (3.75, 6.67) the view is 7.5 units wide and starts at the origin.
    eye.orthographicSize = 7.5f * 0.5f * 1334 / 750;
    Vector3 low = eye.screenPointToRay({0, 0}).origin;
    Vector3 high = eye.screenPointToRay({750, 1334}).origin;
    EXPECT_NEAR(high.x - low.x, 7.5f, 1e-4f);
    EXPECT_NEAR(high.y - low.y, 13.34f, 1e-4f);
    EXPECT_NEAR(low.z, -99 + eye.nearPlane, 1e-4f);

    for (bool orthographic : {true, false}) {
        eye.orthographic = orthographic;
        eye.object().setEulerAngles({20, 30, 40});
        // The third number is the depth from the camera, and worldToScreen() must give the same 12
        // back in both projections.
        Vector3 point = eye.screenToWorld({100, 900, 12});
        Vector3 back = eye.worldToScreen(point);
        EXPECT_NEAR(back.x, 100, 0.01f);
        EXPECT_NEAR(back.y, 900, 0.01f);
        EXPECT_NEAR(back.z, 12, 0.001f);
        Ray ray = eye.screenPointToRay({100, 900});
        // The cross product vanishes only if the point lies on the line of the ray.
        EXPECT_NEAR(length(cross(ray.direction, point - ray.origin)), 0, 0.001f);
    }
    screen::setSize({540, 960});
}
