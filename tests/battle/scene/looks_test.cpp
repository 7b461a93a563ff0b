/*
 * Builds small scenes, runs a few frames and checks what the components have done to sorting
 * orders, depths, a material and a camera rig. Terrain2D is checked as soon as it is added; the
 * others work frame by frame, so their fields are set before the frames run.
 */
#include "battle/models/test_models.h"

#include "battle/scene/camera_manager.h"
#include "battle/scene/object_layer.h"
#include "battle/scene/shadow_update.h"
#include "battle/scene/terrain2d.h"
#include "battle/scene/virtual_z_update.h"
#include "engine/draw/sprite_renderer.h"

using namespace TQ;

TEST(Terrain, ItsPicturesMoveBehindEverythingAndKeepTheirOrder)
{
    TestModels client;
    // Equal orders share a rank: 5, 5, 7, 100 become -10, -10, -9, -8. Up to eleven ranks start at
    // -10 and so end at 0 at the latest; twelve start at -12 to stay below zero.
    struct {
        std::vector<int32_t> orders;
        int32_t first, last;
    } cases[] = {{{7, 5, 100, 5}, -10, -8},
                 {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}, -10, 0},
                 {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}, -12, -1}};
    for (auto& [orders, first, last] : cases) {
        auto& room = SceneObject::create("room");
        // Keeps the old order beside each picture, because Terrain2D overwrites sortingOrder.
        std::vector<std::pair<int32_t, SpriteRenderer*>> pictures;
        for (int32_t order : orders) {
            auto& picture = SceneObject::create("picture", &room).add<SpriteRenderer>();
            picture.sortingOrder = order;
            pictures.emplace_back(order, &picture);
        }
        room.add<Terrain2D>();
        std::ranges::sort(pictures);
        EXPECT_EQ(pictures.front().second->sortingOrder, first) << orders.size();
        EXPECT_EQ(pictures.back().second->sortingOrder, last) << orders.size();
        // The comparison counts as 0 or 1: equal old orders stay equal, different ones end up
        // exactly one apart.
        for (size_t i = 1; i < pictures.size(); ++i)
            EXPECT_EQ(pictures[i].second->sortingOrder - pictures[i - 1].second->sortingOrder,
                      pictures[i].first != pictures[i - 1].first);
    }
}

TEST(VirtualZUpdate, WhatStandsLowerComesNearer)
{
    TestModels client;
    // Depth goes by rank in y, not by distance: y of 5, 4 and 3 gives -2, -2.1 and -2.2, whatever
    // x is.
    struct {
        Vector2 at;
        float depth;
    } cases[] = {{{1, 5}, -2}, {{2, 3}, -2.2f}, {{3, 4}, -2.1f}};
    std::vector<SceneObject*> pieces;
    for (auto& [at, depth] : cases) {
        pieces.push_back(&SceneObject::create("piece"));
        pieces.back()->setPosition(at);
        pieces.back()->add<VirtualZMono>();
    }
    client.frames(1);
    for (size_t i = 0; i < pieces.size(); ++i)
        EXPECT_FLOAT_EQ(pieces[i]->position().z, cases[i].depth) << i;
}

TEST(ObjectLayer, StandsInItsBandOnceItsFirstOneHasPassed)
{
    TestModels client;
    struct {
        LayerType band;
        int32_t offset, order;
        float depth;
    } cases[] = {{LayerType::Decoration, 5, -95, 7},
                 {LayerType::Object, -3, -3, 0},
                 {LayerType::Object, 3, 3, -150},
                 {LayerType::Object, 0, 0, -2}};
    for (auto& [band, offset, order, depth] : cases) {
        auto& effect = SceneObject::create("effect");
        effect.setPosition({1, 1, 7});
        auto& picture = effect.add<SpriteRenderer>();
        auto& layer = effect.add<ObjectLayer>();
        layer.type_ = band;
        layer.offset = offset;
        client.frames(2);
        EXPECT_EQ(picture.sortingOrder, order);
        EXPECT_EQ(effect.position().z, depth) << order;

        layer.delayTime = 0.1f;
        layer.delay_type = LayerType::ObjectDecoration;
        // Switching off and on starts the delay at once, before a frame has run. Meanwhile
        // delay_type decides the order, and offset is not added to its 100.
        effect.setActive(false);
        effect.setActive(true);
        EXPECT_EQ(picture.sortingOrder, 100);
        EXPECT_TRUE(client.until([&] { return picture.sortingOrder == order; }));
        client.frames(2);
        // Decoration does not set a depth of its own: it kept the 7 before, and now keeps the -200
        // left from the delay.
        EXPECT_EQ(effect.position().z, band == LayerType::Decoration ? -200 : depth) << order;
        effect.destroy();
        client.frames(1);
    }
}

TEST(ShadowUpdate, TellsMaterialsWhereTheGroundIs)
{
    TestModels client;
    auto& ground = SceneObject::create("ground");
    ground.setPosition({3, 2, 1});
    ground.setLocalEulerAngles({90, 0, 0});
    Material material;
    ShadowUpdate::Add(&ground, Ptr(&material));
    client.frames(1);
    auto plane = material.getVector("_Plane");
    EXPECT_NEAR(std::abs(plane.y), 1, 1e-5f);
    // The normal may point up or down, so only its size is fixed. With a vertical normal, w is the
    // normal times the position, here y * 2 for a ground at height 2.
    EXPECT_NEAR(plane.w, plane.y * 2, 1e-5f);
}

TEST(CameraShake, EndsWhereItBegan)
{
    TestModels client;
    auto& rig = SceneObject::create("rig");
    rig.setLocalPosition({1, 2, 3});
    auto& shake = rig.add<CameraShake>();
    // Off while the fields are set, so that the shake begins with these values when it is enabled.
    shake.setEnabled(false);
    shake.shakeTime = 0.3f;
    shake.shakeAmount = 0.6f;
    shake.setEnabled(true);
    bool hasMoved = false;
    // The frames have to outlast shakeTime, as the checks below want a shake that has switched
    // itself off.
    for (int i = 0; i < 12; ++i) {
        client.frames(1);
        hasMoved |= rig.localPosition() != Vector3(1, 2, 3);
        EXPECT_LE(distance(rig.localPosition(), {1, 2, 3}), 0.601f);
    }
    EXPECT_TRUE(hasMoved);
    EXPECT_FALSE(shake.isEnabled());
    EXPECT_EQ(rig.localPosition(), Vector3(1, 2, 3));
}
