/*
 * Checks the looks of a hit model: a squash, a jolt and a flash of an extra material. Each test
 * opens the effect, counts frames to its end, and checks that the model is exactly as it was.
 * Opening an effect that still runs must not prolong it.
 */
#include "battle/models/test_models.h"

#include "battle/models/hit_look.h"

using namespace TQ;

TEST(HitShake, SquashesOnceInItsTime)
{
    TestModels client;
    auto model = client.load(client.body());
    Config::RoleSkinLO skin;
    skin.hitAction = 3;
    auto& shake = model->root->add<HitShake>();
    shake.Init(model.get(), &skin);
    shake.OnOpen();
    auto scale = [&] { return model->renderRoot()->localScale(); };
    client.frames(3);
    shake.OnOpen(); // changes nothing
    // Eleven frames after the first OnOpen it is still squashed, and the twelfth ends it. Had the
    // second OnOpen started it over, it would last three frames longer.
    client.frames(8);
    EXPECT_NE(scale(), Vector3(1, 1, 1));
    client.frames(1);
    EXPECT_EQ(scale(), Vector3(1, 1, 1)) << "0.38 seconds in eight steps";
    shake.OnOpen();
    client.frames(2);
    EXPECT_NE(scale(), Vector3(1, 1, 1));
}

TEST(HitShake, JoltsAroundWhereTheBodyStands)
{
    TestModels client;
    auto model = client.load(client.body());
    model->setRest({0, -0.6f, 0});
    Config::RoleSkinLO skin;
    skin.hitAction = 2;
    auto& shake = model->root->add<HitShake>();
    shake.Init(model.get(), &skin);
    shake.OnOpen();
    for (int i = 0; i < 5; ++i) {
        client.frames(1);
        EXPECT_LT(distance(model->renderRoot()->localPosition(), {0, -0.6f, 0}), 0.15f);
    }
    // The sixth frame puts the body back at its rest of -0.6, not at zero.
    client.frames(1);
    EXPECT_EQ(model->renderRoot()->localPosition(), Vector3(0, -0.6f, 0));
}

TEST(HittedMatEffect, FlashesOnceAndGoesAway)
{
    TestModels client;
    auto model = client.load(client.body());
    SkinnedMeshRenderer* skin = nullptr;
    model->ForEach([&](auto& renderer) { skin = &renderer; });
    auto count = [&] { return skin->materials().size(); };
    ModelEffectBase::Open<HittedMatEffect>(nullptr);
    model->root->add<HittedMatEffect>(); // by hand, and never opened
    client.frames(1);
    model->root->remove(*model->root->get<HittedMatEffect>());
    ModelEffectBase::Open<HittedMatEffect>(model.get());
    EXPECT_EQ(count(), 1u) << "nobody knows yet how it looks";

    bool isThere = false;
    HittedMatEffect::Init([&] { isThere = true; });
    ASSERT_TRUE(client.until([&] { return isThere; }));
    ModelEffectBase::Open<HittedMatEffect>(model.get());
    EXPECT_EQ(count(), 2u);
    Material& flash = *skin->materials().back();
    client.frames(2, 0.1);
    // With a life of 0.25, the flash opened at 0 is still there at 0.2 and gone at 0.3, whatever
    // is opened in between.
    ModelEffectBase::Open<HittedMatEffect>(model.get()); // makes it no longer
    EXPECT_EQ(count(), 2u);
    EXPECT_EQ(flash.getFloat("_AllPower"), 2);
    client.frames(1, 0.1);
    EXPECT_EQ(count(), 1u);
    EXPECT_EQ(flash.getFloat("_AllPower"), 0);
    // The component stays on the root for the next hit; only its material leaves the renderer.
    EXPECT_EQ(model->root->getAll<HittedMatEffect>().size(), 1u);
}
