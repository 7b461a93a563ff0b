/*
 * Runs particles and skinned meshes through their components and compares counts, bounds and
 * corners with values worked out by hand, then reads materials and meshes from short JSON texts.
 * Particles advance either with engine frames or by simulate(), which jumps to a given age and
 * leaves the system not playing. Skinning is checked relative to the root object, so moving the
 * whole body changes no corner.
 */
#include "engine/draw/particle_system.h"
#include "engine/draw/skinned_mesh_renderer.h"

#include "engine/scene/object.h"
#include "log_guard.h"
#include "test_engine.h"

#include <gtest/gtest.h>

TEST(Particles, AreBornByRateAndBurstAndDieOfAge)
{
    TestEngine engine;
    auto& object = SceneObject::create("sparks");
    // Kept inactive while it is set up, so that the cycle begins with all the settings in place.
    object.setActive(false);
    auto& sparks = object.add<ParticleSystem>();
    sparks.rate = 10;
    sparks.duration = 1;
    sparks.loops = false;
    sparks.lifetime = {0.5f, 0.5f};
    sparks.bursts = {{0, 3}, {0.5f, 4}, {0.7f, 1000000000}};
    sparks.most = 50;
    object.setActive(true);
    EXPECT_EQ(sparks.count(), 0u);
    engine.frames(1);
    EXPECT_EQ(sparks.count(), 3u);
    struct {
        float time;
        // Times count from the start of the cycle, not from the case before. At 0.25 there are 3
        // from the burst and 2 by rate. At 0.62 the first burst has died at 0.5, leaving the 4 of
        // the second and the 5 born by rate in the last half second. At 0.8 the huge burst is cut
        // to the 50 of `most`, and at 5 all are dead.
        size_t count;
    } cases[] = {{0.25f, 5}, {0.62f, 4 + 5}, {0.8f, 50}, {5, 0}};
    for (auto [time, count] : cases) {
        sparks.simulate(time);
        EXPECT_EQ(sparks.count(), count) << "after " << time;
        EXPECT_FALSE(sparks.isPlaying());
    }
    sparks.play();
    engine.frames(10);
    EXPECT_FALSE(sparks.isPlaying()) << "the cycle is over";
    // The cycle has to be stopped before play() to start over, which the 3 sparks of the first
    // burst show.
    sparks.stop();
    sparks.play();
    engine.frames(1);
    EXPECT_EQ(sparks.count(), 3u);
    object.setActive(false);
    EXPECT_EQ(sparks.count(), 0u);
    object.setActive(true);
    EXPECT_TRUE(sparks.isPlaying());
}

namespace {

/// One spark, which stays where it came out.
struct OneSpark : testing::Test {
    OneSpark()
    {
        sparks.rate = 0;
        sparks.bursts = {{0, 1}};
        sparks.speed = {};
    }
    TestEngine engine;
    SceneObject& object = SceneObject::create("sparks");
    ParticleSystem& sparks = object.add<ParticleSystem>();
};

} // namespace

TEST_F(OneSpark, ComesWhereItsObjectIsPutWhenItIsShown)
{
    object.setActive(false);
    object.setActive(true);
    // Moved after it is shown but before the first frame, so the spark must be born in the frame
    // and not on activation.
    object.setPosition({5, 0, 0});
    engine.frames(1);
    EXPECT_EQ(sparks.bounds().center, Vector3(5, 0, 0));
}

TEST_F(OneSpark, FollowsTheScaleOfItsObject)
{
    sparks.size = {1, 1};
    for (float scale : {1.0f, 3.0f}) {
        object.setLocalScale({scale, scale, scale});
        sparks.simulate(0.1f);
        EXPECT_NEAR(sparks.bounds().size.x, scale, 1e-5f);
    }
}

TEST(SkinnedMesh, FollowsItsBones)
{
    TestEngine engine;
    auto& root = SceneObject::create("body");
    root.setPosition({10, 0, 0});
    auto& arm = SceneObject::create("arm", &root);
    arm.setLocalPosition({1, 0, 0});
    // Every corner has four bones and four weights. The first follows only the root, the second
    // only the arm, the third both by half.
    auto file = bytesOf(R"({"positions": [0,0,0, 2,0,0, 2,1,0], "triangles": [0,1,2],
        "bones": [0,0,0,0, 1,0,0,0, 0,1,0,0], "weights": [1,0,0,0, 1,0,0,0, 0.5,0.5,0,0]})");
    auto mesh = Mesh::load(file, "body.mesh");
    auto& renderer = root.add<SkinnedMeshRenderer>();
    renderer.shape = static_cast<Mesh*>(mesh.get());
    renderer.bones = {&root, &arm};
    // Takes the present pose as the one at rest, so it has to come after the bones are placed and
    // before the arm turns.
    renderer.bind();
    EXPECT_EQ(renderer.bounds().max(), Vector3(12, 1, 0));

    struct Open : SkinnedMeshRenderer {
        using SkinnedMeshRenderer::mesh;
    };
    // `using` makes the inherited mesh() reachable, and the pointer taken through Open still
    // belongs to the base class, so it can be called on a plain renderer.
    auto corner = [&](int i) { return (renderer.*&Open::mesh)()->vertices()[i].position; };
    arm.setLocalEulerAngles({0, 0, 90}); // about (1, 0)
    EXPECT_NEAR(distance(corner(0), {0, 0, 0}), 0, 1e-5f);
    EXPECT_NEAR(distance(corner(1), {1, 1, 0}), 0, 1e-5f);
    // For the arm, (2, 1) is (1, 1) from its joint, turns to (-1, 1) and lands on (0, 1).
    EXPECT_NEAR(distance(corner(2), {1, 1, 0}), 0, 1e-5f) << "half of (2, 1), half of (0, 1)";
    root.setPosition({-5, 0, 0});
    EXPECT_NEAR(distance(corner(1), {1, 1, 0}), 0, 1e-5f);
    // A bone that is gone no longer bends the mesh: its corner returns to its place at rest.
    arm.destroyNow();
    EXPECT_NEAR(distance(corner(1), {2, 0, 0}), 0, 1e-5f);
}

TEST(Material, IsReadFromItsFile)
{
    TestEngine engine;
    auto read = [](std::string_view text) { return Material::load(bytesOf(text), "a.material"); };
    auto asset = read(R"({"shader": "Character", "renderQueue": 2100, "color": "#ff000080",
        "values": {"_Power": [2], "_Plane": [0, 1, 0, 3]}})");
    auto& material = static_cast<Material&>(*asset);
    EXPECT_EQ(material.shader(), Shader::find("Character"));
    EXPECT_EQ(material.renderQueue(), 2100);
    EXPECT_EQ(Color32(material.color()), Color32(255, 0, 0, 128));
    EXPECT_EQ(material.getFloat("_Power"), 2);
    EXPECT_EQ(material.getVector("_Plane"), (Vector4{0, 1, 0, 3}));
    // Has to be announced before the read that logs it. An unknown shader is reported with file
    // and line.
    expectError("a.material:1: there is no shader \"Glow\"");
    read(R"({"shader": "Glow"})");
}

// In turn: no text, no object, a position cut short, an index past the only corner, an incomplete
// triangle, half a uv, bones without weights and a negative bone.
TEST(Mesh, BrokenFilesAreRefused)
{
    for (auto text :
         {"", "[]", R"({"positions": [1, 2]})", R"({"positions": [0,0,0], "triangles": [0,0,1]})",
          R"({"positions": [0,0,0], "triangles": [0,0]})", R"({"positions": [0,0,0], "uvs": [1]})",
          R"({"positions": [0,0,0], "bones": [0,0,0,0]})",
          R"({"positions": [0,0,0], "bones": [0,0,0,-1], "weights": [1,0,0,0]})"})
        EXPECT_ANY_THROW(Mesh::load(bytesOf(text), "")) << text;
}
