/*
 * Plays short clips through frames and checks who hears their events and for how long. The first
 * two tests use models loaded by TestModels, and the last steps a sprite animation by hand,
 * without frames. Clips are shared between models, so a moment added for one model sits in the
 * same list as another's and has to be told apart by its owner.
 */
#include "battle/models/test_models.h"

#include "battle/models/anim_event.h"
#include "battle/models/custom_anim_event.h"
#include "battle/models/sprite_anim.h"
#include "log_guard.h"

using namespace TQ;

TEST(AnimEvent, TellsByNameUntilTheAgentIsReleased)
{
    TestModels client;
    auto model = client.load(client.body());
    EXPECT_FLOAT_EQ(model->animEvent->GetAnimTime("hit"), 0.2f);
    EXPECT_EQ(model->animEvent->GetAnimTime("miss"), -1);
    auto armed = client.body();
    armed.racName = "Dao";
    EXPECT_EQ(client.load(armed)->animEvent->GetAnimTime("cut"), 3) << "as the weapon has chosen";
    std::string heard;
    AEAgent first(model->animEvent.get()), second(model->animEvent.get()), none(nullptr);
    none.Subscribe("-1", [&] { heard += "none "; });
    // The clip fires "middle" at 0.1 and "-1" at 0.2. Release runs inside the call, so "again" is
    // skipped although it was subscribed when the event fired, while second, on the same
    // AnimEvent, still hears both.
    first.Subscribe("middle", [&](const ClipEvent& event) {
        heard += event.clip->name() + " ";
        first.Release(); // its other subscription hears nothing more
    });
    first.Subscribe("middle", [&] { heard += "again "; });
    second.Subscribe("middle", [&] { heard += "second "; });
    second.Subscribe("-1", [&] { heard += "end "; });
    model->animator()->rebind();
    client.frames(10, 0.05);
    EXPECT_EQ(heard, "hit second end ");
}

TEST(AnimEvent, AddedMomentsBelongToTheirComponent)
{
    TestModels client;
    auto one = client.load(client.body()), other = client.load(client.body());
    std::string heard;
    auto add = [&](ModelBase& model, const char* text) -> CustomAnimEvent& {
        auto& moments = model.animator()->object().add<CustomAnimEvent>();
        moments.Init(model.animator());
        EXPECT_EQ(moments.AddEvent("hit", 0.15f, [&heard, text] { heard += text; }), 1);
        return moments;
    };
    auto& first = add(*one, "one ");
    add(*other, "other ");
    other->animator()->setEnabled(false);
    auto play = [&] {
        heard.clear();
        one->animator()->rebind();
        client.frames(6, 0.05);
        return heard;
    };
    EXPECT_EQ(play(), "one ");
    EXPECT_TRUE(first.RemoveEvent(1));
    EXPECT_FALSE(first.RemoveEvent(2));
    EXPECT_EQ(play(), "");
    expectError("AddEvent clip:miss not find!");
    EXPECT_EQ(first.AddEvent("miss", 0, {}), 0);
    auto clip = one->animator()->controller()->clips().front();
    // Two authored events plus the one of other, whose animator is only disabled; the one that
    // first added is already removed.
    EXPECT_EQ(clip->events.size(), 3u);
    other->Destroy();
    client.frames(2);
    EXPECT_EQ(clip->events.size(), 2u) << "the authored ones";
}

TEST(SRAnim, EndsWithItsLastPicture)
{
    TestEngine engine;
    auto& renderer = SceneObject::create("trap").add<SpriteRenderer>();
    SRAnim anim;
    anim.sr = &renderer;
    anim.anim.resize(4);
    anim.anim[3] = &Sprite::white();
    anim.rate = 0.1f;
    EXPECT_FALSE(anim.UpdateAnim(0.05f));
    // 0.05 + 0.2 is 0.25 seconds, which at 0.1 a picture gives index 2. The step of 5 stops at the
    // last of the four.
    EXPECT_FALSE(anim.UpdateAnim(0.2f));
    EXPECT_EQ(anim.frameIndex, 2);
    EXPECT_TRUE(anim.UpdateAnim(5));
    EXPECT_EQ(renderer.sprite(), &Sprite::white());
    anim.Reset();
    EXPECT_FALSE(anim.UpdateAnim(0.15f));
    EXPECT_EQ(anim.frameIndex, 1);
}
