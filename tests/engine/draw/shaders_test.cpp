/*
 * Draws small scenes with one shader, text or particle effect each and checks single pixels of the
 * finished picture. The tests build a Stage first, add objects whose meshes and materials live in
 * the test itself, and read colours through the stage, which draws anew for each reading. A
 * material changed between two readings therefore shows in the second. Bare background reads as
 * (0, 0, 128).
 */
#include "engine/draw/stage.h"

#include "engine/draw/mesh_renderer.h"
#include "engine/draw/particle_system.h"
#include "engine/draw/text_renderer.h"

namespace {

/// A white plate that lies one unit wide and deep at a height of 2.
MeshRenderer& plate(Mesh& mesh, Material& material)
{
    // The renderer gets the addresses of the caller's mesh and material, so both have to live as
    // long as pictures are taken. The four corners share two triangles, and there is one normal
    // for each of the four vertices.
    MeshBuilder data;
    for (Vector2 corner : {Vector2{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}})
        data.addVertex({corner.x, 2, corner.y}, {});
    data.indices = {0, 1, 2, 2, 3, 0};
    mesh.set(data, std::vector<Vector3>(4, {0, 0, 1}));
    auto& renderer = SceneObject::create("plate").add<MeshRenderer>();
    renderer.shape = &mesh;
    renderer.setSharedMaterials({&material});
    return renderer;
}

} // namespace

TEST(DrawShaders, CharactersCastAFlatShadowOnce)
{
    Stage stage;
    stage.eye.setEulerAngles({45, 0, 0}); // looks down
    // Ten units back along its own view, the camera looks at the origin. The plate at height 2
    // then appears at 2 * cos 45° = 1.41 units above the middle, hence the readings at (0, 1.4).
    stage.eye.setPosition(stage.eye.forward() * -10);
    Material material(Shader::find("CharacterShadow"));
    material.setVector("_Plane", {0, 1, 0, 0});
    Mesh one, other;
    plate(one, material);
    EXPECT_EQ(stage.at(0, 1.4f), Color32(255, 255, 255));
    EXPECT_NEAR(stage.at(1, 0).b, 128 * 0.65f, 1);
    // The second plate throws its shadow on the same place. Darkening twice would give 128 * 0.65
    // * 0.65 = 54 instead of 83.
    plate(other, material);
    EXPECT_NEAR(stage.at(1, 0).b, 128 * 0.65f, 1) << "two shadows are no darker than one";
    // Switching off this one pass takes away the shadow alone; the plate itself stays white.
    material.setPass("LightMode", false);
    EXPECT_EQ(stage.at(1, 0).b, 128);
    EXPECT_EQ(stage.at(0, 1.4f), Color32(255, 255, 255));
}

TEST(DrawShaders, SeeThroughCharactersLeaveOutPixels)
{
    Stage stage;
    Material material(Shader::find("Character"));
    material.setColor({1, 1, 1, 0.7f});
    Mesh mesh;
    auto& object = plate(mesh, material).object();
    object.setLocalEulerAngles({-90, 0, 0}); // faces the camera
    // 20 units cover the whole view of 8, so the share of white pixels depends on the alpha alone:
    // about 4480 of 6400 for 0.7.
    object.setLocalScale({20, 1, 20});
    auto picture = stage.window.picture();
    int seen = 0;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            seen += picture.at(x, y).r == 255;
    EXPECT_NEAR(seen / float(picture.width * picture.height), 0.7f, 0.02f);
}

TEST(DrawShaders, FlashesGlowOverTheModel)
{
    Stage stage;
    stage.eye.setEulerAngles({45, 0, 0});
    stage.eye.setPosition(stage.eye.forward() * -10);
    Material body(Shader::find("Character")), flash(Shader::find("CharacterFlash"));
    body.setColor({0, 0.5f, 0});
    flash.setColor("_InnerColor", red);
    flash.setFloat("_AllPower", 1);
    flash.setFloat("_AlphaPower", 1);
    Mesh mesh;
    plate(mesh, body).setSharedMaterials({&body, &flash});
    // Red is added while the green of the body stays at 128, so the flash does not replace what
    // lies below it.
    EXPECT_NEAR(stage.at(0, 1.4f).r, 128, 1);
    EXPECT_NEAR(stage.at(0, 1.4f).g, 128, 1);
    // The power works as an exponent on a glow of one half here: 0.5 gives 128, and 0.5 cubed is
    // 0.125, which gives 32.
    flash.setFloat("_AlphaPower", 3);
    EXPECT_NEAR(stage.at(0, 1.4f).r, 32, 1);
    flash.setFloat("_AllPower", 0);
    EXPECT_EQ(stage.at(0, 1.4f).r, 0);
}

TEST(DrawShaders, GreyVariantsKeepTheBrightness)
{
    Stage stage;
    auto& square = stage.square(green, {0, 0}, 1);
    for (std::string name : {"UI/Default", "UI/Font", "Sprite"}) {
        Material grey(Shader::find(name + " Grey"));
        ASSERT_TRUE(grey.shader()) << name;
        // The material ends with each turn of the loop, so the square must get the next one before
        // the next picture.
        square.setSharedMaterials({&grey});
        // Green counts with 0.587 in the usual brightness formula, and 0.587 * 255 is 150.
        EXPECT_EQ(stage.at(0, 0), Color32(150, 150, 150)) << name;
    }
    EXPECT_FALSE(Shader::find("Character Grey"));
}

TEST(DrawShaders, TheBlurTakesTheMiddleOfFourPlaces)
{
    Stage stage;
    Pixels halves(8, 8, {0, 0, 0});
    halves.paste(Pixels(4, 8, {255, 255, 255}), 0, 0);
    Texture source(halves);
    RenderTexture target(8, 8);
    Material blur(Shader::find("UBlur/Blur"));
    auto& device = DrawDevice::current();
    // Column 2 finds white three times, as -4 stops at the white left edge, and black once in
    // column 6: 255 * 3 / 4 = 191. Column 6 finds white three times in column 2 and black once at
    // the right edge.
    device.blit(source, &target, &blur, {{{-4, 0}, {4, 0}, {-4, 0}, {-4, 0}}});
    Pixels blurred = device.read(&target);
    EXPECT_NEAR(blurred.at(2, 4).r, 191, 1);
    EXPECT_NEAR(blurred.at(6, 4).r, 191, 1);
    device.blit(source, &target);
    EXPECT_EQ(device.read(&target).data, halves.data);
}

TEST(DrawShaders, TextsStandInTheScene)
{
    Stage stage;
    auto font = Font::load(*files::read("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"));
    auto& renderer = SceneObject::create("text").add<TextRenderer>();
    EXPECT_EQ(stage.at(0, 0), Color32(0, 0, 128)) << "no font, no mesh";
    renderer.setFont(font.get());
    // This character is a single level stroke, so the middle of its bounds is sure to be inked.
    renderer.setText("一");
    renderer.object().setLocalScale({10, 10, 1});
    Bounds bounds = renderer.bounds();
    EXPECT_NEAR(bounds.center.x, 0, 0.3f);
    EXPECT_GT(bounds.size.x, 4);
    EXPECT_LT(bounds.size.x, 5.2f);
    EXPECT_EQ(stage.at(bounds.center.x, bounds.center.y), Color32(255, 255, 255));
}

TEST(DrawShaders, ParticlesLeaveTails)
{
    Stage stage;
    auto& object = SceneObject::create("sparks");
    object.setPosition({0, -3, 0});
    // The object sleeps while its particle system is set up, so that the burst at time 0 meets the
    // finished settings.
    object.setActive(false);
    auto& sparks = object.add<ParticleSystem>();
    sparks.rate = 0;
    sparks.bursts = {{0, 1}};
    sparks.spread = 0;
    sparks.speed = {5, 5};
    sparks.lifetime = {2, 2};
    sparks.size = {1, 1};
    sparks.colors = {{1, 1, 1}, {1, 0, 0}};
    sparks.trails = true;
    object.setActive(true);
    // After one second at speed 5 the spark has risen from -3 to 2. Half of its lifetime is over,
    // so its colour is halfway from white to red. It reaches down to 1.5, which leaves 1.2 to the
    // tail.
    sparks.simulate(1);
    EXPECT_EQ(stage.at(0, 2), Color32(255, 128, 128));
    EXPECT_GT(stage.at(0, 1.2f).r, 100) << "the tail";
    EXPECT_EQ(stage.at(0, 0), Color32(0, 0, 128)) << "it is shorter";
}
