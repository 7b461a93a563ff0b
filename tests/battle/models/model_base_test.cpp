/*
 * Follows a ModelBase from Init through loading, changes and pauses to Destroy. Loading takes
 * frames, so the tests wait for isInitEnd, either themselves or through TestModels::load, before
 * they look at the root, the bones or the animator. What is asked of a model, such as a pause or a
 * hold, has to outlast a load or a change of body. Several tests share the assets of TestModels
 * and differ only in the body, parts or key they name.
 */
#include "battle/models/test_models.h"

#include "battle/models/anim_event.h"
#include "battle/models/image_model.h"
#include "battle/models/title.h"
#include "battle/scene/layer.h"
#include "engine/physics/collider.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/scene.h"
#include "log_guard.h"

using namespace TQ;

TEST(ModelBase, StandsOnceEverythingHasLoaded)
{
    TestModels client;
    ModelBase model;
    int calls = 0;
    // The second part names no asset, so it must neither hold up the load nor hang anything on the
    // Foot.
    auto data = client.body({{"weapon", "Weapon_ShouQiang", "Hand"}, {"none", "", "Foot"}});
    data.scale = 1.5f;
    model.Init(data, [&] { ++calls; });
    EXPECT_FALSE(model.root);
    ASSERT_TRUE(client.until([&] { return model.isInitEnd(); }));
    client.frames(3);
    EXPECT_EQ(calls, 1);
    // The scale goes to the root, while height is that of the unscaled box: 2, not 3.
    EXPECT_EQ(model.root->localScale(), Vector3(1.5f, 1.5f, 1.5f));
    EXPECT_EQ(model.renderRoot()->parent(), model.root.get());
    EXPECT_EQ(model.height, 2) << "at the body's own size";
    EXPECT_EQ(model.root->layer(), Layer::role);
    auto hand = model.renderRoot()->find("Hip/Hand");
    ASSERT_EQ(hand->childCount(), 1u);
    EXPECT_TRUE(hand->child(0)->activeInHierarchy());
    int renderers = 0;
    model.ForEach([&](auto&) { ++renderers; });
    // One from the body and one from the weapon in its hand.
    EXPECT_EQ(renderers, 2);
}

TEST(ModelBase, FindsBones)
{
    TestModels client;
    auto model = client.load(client.body());
    auto body = model->renderRoot();
    struct {
        const char* name;
        const char* path;
    } cases[] = {
        {"", ""}, {"Hand", "Hip/Hand"}, {"Hip/Foot", "Hip/Foot"}, {"Wing", ""}, {"Wing", ""}};
    // An empty name is the body itself, a plain name is searched for at any depth, and one with a
    // slash is a path. Wing is asked for twice because a second miss must give the body just as
    // the first did.
    for (auto& [name, path] : cases)
        EXPECT_EQ(model->GetBone(name), *path ? body->find(path) : body) << name;
    expectError("not find bone Hip/Wing!");
    EXPECT_EQ(model->GetBone("Hip/Wing"), body);
}

TEST(ModelBase, LeavesNothingBehindWhereverItEnds)
{
    TestModels client;
    size_t before = Scene::current().findAll<SkinnedMeshRenderer>().size();
    // Each round destroys the model after a different number of frames, from right after Init to
    // five frames on, so that it can be caught at different stages of its load.
    for (int frames = 0; frames < 6; ++frames) {
        ModelBase model;
        bool isCalled = false;
        model.Init(client.body({{"weapon", "Weapon_ShouQiang", "Hand"}}), [&] { isCalled = true; });
        client.frames(frames);
        bool wasCalled = isCalled;
        model.Destroy();
        // Gives late loads time to arrive: they must neither call back nor leave a renderer in the
        // scene.
        client.frames(10);
        EXPECT_EQ(isCalled, wasCalled) << frames;
        EXPECT_FALSE(model.root);
        EXPECT_EQ(Scene::current().findAll<SkinnedMeshRenderer>().size(), before) << frames;
    }
}

TEST(ModelBase, ABodyWithoutColliderGetsABox)
{
    TestModels client;
    auto data = client.body();
    data.bodyName = "Bare";
    auto model = client.load(data);
    ASSERT_TRUE(model->collider);
    EXPECT_EQ(model->collider->object().name(), "ObjectCollider1");
    EXPECT_EQ(model->height, 0);
    EXPECT_TRUE(model->animEvent);
}

TEST(ModelBase, TheWeaponChoosesTheAnimations)
{
    TestModels client;
    struct {
        const char* key;
        const char* weapon;
        const char* controller;
    } cases[] = {
        {"", "", "plain"},
        {"", "Weapon_ShouQiang", "racs_ShuangQiang"},
        {"GongNu", "Weapon_ShouQiang", "racs_Nu"},
        {"Dao", "", "racs_Dao"},
        {"HuoTong", "", "plain"}, // it would need one of "DaPao"
    };
    // A key comes before the weapon: GongNu picks racs_Nu although the weapon alone would pick
    // racs_ShuangQiang. A key that fits none of the body's controllers leaves the plain one in
    // place.
    for (auto& [key, weapon, controller] : cases) {
        auto data = client.body();
        if (*weapon)
            data.modelParts.push_back({"weapon", weapon, ""});
        data.racName = key;
        EXPECT_EQ(client.load(data)->animator()->controller()->name(), controller) << key << weapon;
    }
}

TEST(ModelBase, StandsWithTheTitleThatThereIsWhateverAScriptSpoils)
{
    TestModels client;
    auto slot = hotfix::find("TQ.TitleBase", "__Hotfix_Init");
    for (std::string name : {"Title", "NoTitle"}) {
        size_t titles = name == "Title";
        // Lets the model of the round before leave the scene, so that its roots are not counted in
        // before.
        client.frames(1);
        size_t before = Scene::current().roots().size();
        // Makes the constructor of TitleBase throw, which must not keep the model from being
        // ready.
        slot->fill([](auto) -> Any { throw std::runtime_error("no bar"); });
        allowError("no bar");
        auto data = client.body();
        data.titleName = name;
        auto model = client.load(data);
        client.frames(1);
        EXPECT_EQ(model->title()->root() != nullptr, titles == 1) << name;
        // The model's own root, and one more where the title's object carries a title component.
        EXPECT_EQ(Scene::current().roots().size(), before + 1 + titles) << name;
        // The slot outlives this test, so a filled one would throw for later titles too.
        slot->clear();
    }
}

TEST(ModelBase, StandsStillWhileAnybodyHoldsAKey)
{
    TestModels client;
    auto model = client.load(client.body());
    struct {
        const char* key;
        bool value;
        bool runs, isPause;
    } steps[] = {{"Frozen", true, false, false},
                 {"Frozen", true, false, false},
                 {"", true, false, true},
                 {"Frozen", false, false, true},
                 {"", false, true, false}};
    // Keys are held, not counted: Frozen is set twice and one release ends it. Only the empty key
    // shows as isPause, but the animator waits until no key at all is left.
    for (auto& [key, value, runs, isPause] : steps) {
        model->SetPause(key, value);
        EXPECT_EQ(model->animator()->isEnabled(), runs) << key << value;
        EXPECT_EQ(model->isPause(), isPause) << key << value;
    }
    ModelBase early;
    early.Init(client.body(), {});
    early.setIsPause(true);
    ASSERT_TRUE(client.until([&] { return early.isInitEnd(); }));
    EXPECT_FALSE(early.animator()->isEnabled()) << "the pause was faster than the load";
}

TEST(ModelBase, RestsWhenTheLastOneWhoHeldItHasGone)
{
    TestModels client;
    auto model = client.load(client.body());
    model->setRest({0, -0.6f, 0});
    auto looks = [&] {
        return filled("{0} {1} {2}", model->renderRoot()->localPosition().y,
                      model->animator()->speed, model->collider->isEnabled());
    };
    // Each hold gives its share back when it is destroyed, which is what reset does here.
    std::optional<ModelHold> leap(model.get()), jolt(model.get()), cast(model.get());
    leap->Set({.shift = {0, 2, 0}, .speed = 0.5f});
    jolt->Set({.shift = {0, 0.5f, 0}, .isUntouchable = true});
    // Shifts add up on the rest: -0.6 + 2 + 0.5 = 1.9.
    EXPECT_EQ(looks(), "1.9 0.5 False");
    cast->Set({.speed = 2, .isUntouchable = true});
    jolt.reset();
    // Of two speeds the later one counts, 2 and not 0.5 x 2. The collider stays off since cast
    // still asks for it.
    EXPECT_EQ(looks(), "1.4 2 False");
    bool hasChanged = false;
    model->Change(client.body({{"weapon", "Weapon_ShouQiang", "Hand"}}),
                  [&] { hasChanged = true; });
    EXPECT_TRUE(client.until([&] { return hasChanged; }));
    EXPECT_EQ(looks(), "1.4 2 False") << "a new body is held as the old one was";
    cast.reset();
    // The speed of leap has been kept underneath and comes back.
    EXPECT_EQ(looks(), "1.4 0.5 True");
    leap.reset();
    EXPECT_EQ(looks(), "-0.6 1 True");
}

TEST(ModelBase, AllMaterialsChangeTogether)
{
    TestModels client;
    auto data = client.body({{"weapon", "Weapon_ShouQiang", ""}});
    data.bodyName = "Veiled"; // with a part that a clip may show
    auto model = client.load(data);
    std::vector<Material*> materials;
    model->ForEach([&](auto& renderer) { materials.push_back(renderer.material()); });
    // The body's skin, the weapon's skin and the inactive Veil. A hidden part must change along,
    // or it would look wrong once a clip shows it.
    ASSERT_EQ(materials.size(), 3u);
    model->setAlpha(0.7f);
    model->OpenChannel(ChannelType::G, {1, 0, 0});
    for (auto material : materials) {
        EXPECT_EQ(material->color(), Color(1, 1, 1, 0.7f));
        EXPECT_TRUE(material->isKeywordOn("_G"));
    }
    EXPECT_EQ(model->IsOpenChannel(ChannelType::G), Color(1, 0, 0));
    EXPECT_FALSE(model->IsOpenChannel(ChannelType::R));
    model->CloseChannel(ChannelType::G);
    EXPECT_FALSE(model->IsOpenChannel(ChannelType::G));
}

TEST(ModelBase, ParametersReachTheAnimations)
{
    TestModels client;
    auto model = client.load(client.body({{"weapon", "Weapon_ShouQiang", ""}}));
    model->SetAnimInteger("StateID", 30);
    model->SetAnimBool("Die", true);
    EXPECT_EQ(model->GetAnimInteger("StateID"), 30);
    EXPECT_TRUE(model->GetAnimBool("Die"));
    auto bare = client.body();
    bare.bodyName = "Bare";
    model = client.load(bare);
    // Bare has no Animator: setting is passed over quietly, while reading logs an error and gives
    // -1.
    model->SetAnimInteger("StateID", 30);
    expectError("Anim:StateID not find!");
    EXPECT_EQ(model->GetAnimInteger("StateID"), -1);
}

TEST(ImageModel, StandsOnItsLowerEdge)
{
    TestModels client;
    auto data = client.body();
    data.bodyName = "Flat";
    auto model = client.load(data);
    EXPECT_EQ(model->dirType, DirType::Fix);
    auto box = cast<BoxCollider>(model->collider.get());
    ASSERT_TRUE(box);
    // The picture of 256 x 128 becomes 2.56 x 1.28 units. Half the height, 0.64, lifts the centre
    // so that the lower edge is at zero.
    EXPECT_EQ(box->center(), Vector3(0, 0.64f, 0));
    EXPECT_EQ(box->size(), Vector3(2.56f, 1.28f, 0));
    auto& renderer = *model->renderRoot()->get<MeshRenderer>();
    EXPECT_TRUE(renderer.isEnabled());
    EXPECT_EQ(renderer.shape->bounds().max(), Vector3(1.28f, 1.28f, 0));
    auto& flat = *model->renderRoot()->get<ImageModel>();
    flat.setTexture(nullptr);
    EXPECT_FALSE(renderer.isEnabled());
    EXPECT_EQ(box->size(), Vector3(2.56f, 1.28f, 0)) << "stays as it was";
}
