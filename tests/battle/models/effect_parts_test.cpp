#include "battle/models/effect_parts.h"

#include "battle/models/test_models.h"
#include "battle/scene/shadow_update.h"

using namespace TQ;

TEST(ActiveAnim, ShowsOneAfterTheOtherFromTheFirstFrameOn)
{
    TestModels client;
    auto& effect = SceneObject::create("effect");
    auto& anim = effect.add<ActiveAnim>();
    for (auto name : {"a", "b", "c"})
        anim.gos.emplace_back(&SceneObject::create(name, &effect));
    anim.time = 0.25f;
    std::string seen;
    for (int i = 0; i < 7; ++i) {
        client.frames(1, 0.125);
        for (auto child : effect.children())
            seen += child->activeSelf() ? child->name() : "";
    }
    EXPECT_EQ(seen, "abbccaa");
}

TEST(ShadowMono, CastsAShadowWhileItIsEnabled)
{
    TestModels client;
    auto model = client.load(client.body());
    auto& body = *model->renderRoot();
    auto material = body.inChildren<SkinnedMeshRenderer>()->material();
    auto& mono = body.add<ShadowMono>();
    mono.setEnabled(false);
    mono.shadow = &SceneObject::create("ground");
    for (bool isEnabled : {true, false, true}) {
        mono.setEnabled(isEnabled);
        client.frames(1);
        EXPECT_EQ(material->shader()->name(), isEnabled ? "CharacterShadow" : "Character");
    }
}
