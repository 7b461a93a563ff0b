/*
 * Checks how assets are requested, shared, counted and freed, from bundles on disk and from a web
 * server. A load returns a counted request that finishes in a later frame; callers hold it through
 * AssetRef, and its asset goes once nobody does and a clean-up runs. Bundles are counted in the
 * same way, by scenes and by other bundles that need them. Tests therefore step frames between
 * asking and checking, and drop their references by hand before they look at what was freed.
 */
#include "resources/assets/asset_manager.h"

#include "engine/content/template.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/scene.h"
#include "engine/text/text.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "resources/assets/bundle_load.h"
#include "standin/web_server.h"

#include <gtest/gtest.h>

using namespace Tovu;

namespace {

struct Assets : testing::Test, TestContent {
    Assets()
    {
        // Picture i is i + 1 wide, so a width tells which file was really loaded: path 4 gives 5
        // by 1. "things" names "pictures" as a bundle it needs, which the tests on broken bundles
        // and scenes build on.
        Files pictures;
        for (int i = 0; i < 40; ++i)
            pictures.emplace_back(pathOf(i), picture(i + 1, 1));
        addBundle("pictures", pictures);
        addBundle("things",
                  {{"Assets/Tovu/Thing.object", bytes(R"({"children": {"Part": {}}})")},
                   {"Assets/Tovu/Room.scene", bytes(R"({"children": {"Floor": {}}})")}},
                  {"pictures"});
        open();
    }

    static std::string pathOf(int number) { return filled("Assets/Tovu/{0}.png", number); }

    template <class T>
    AssetRef loaded(const std::string& path)
    {
        AssetRef request = AssetManager::Load<T>(path);
        // Waits for the end, not for success: a failed request is done too, with an empty asset,
        // so callers check that themselves.
        EXPECT_TRUE(until([&] { return request->isDone; }));
        return request;
    }
};

} // namespace

TEST_F(Assets, LoadOnceForAllWhoAsk)
{
    std::string calls;
    auto first = AssetManager::Load<Sprite>(pathOf(4), [&](auto&) { calls += "first "; });
    auto second = AssetManager::Load<Texture>(pathOf(4), [&](const AssetRef& request) {
        calls += "second ";
        request->AddEnd([&](auto&) { calls += "inner "; });
    });
    EXPECT_EQ(first, second);
    // Two holders, first and second, on one shared request; asking for another type does not start
    // a second load.
    EXPECT_EQ(first->RefCount(), 2);
    EXPECT_EQ(calls, "");
    ASSERT_TRUE(until([&] { return first->isDone; }));
    // A callback added while the callbacks run is still called in the same round, after those
    // already waiting.
    EXPECT_EQ(calls, "first second inner ");
    EXPECT_EQ(AssetManager::Get<Sprite>(pathOf(4))->size(), Vector2(5, 1));
    EXPECT_EQ(AssetManager::Get<Texture>(pathOf(4)), nullptr); // what the first one asked for

    auto third = AssetManager::Load<Sprite>(pathOf(4), [&](auto&) { calls += "third"; });
    // Even for an asset that is already there the callback waits for the next frame, so callers
    // may rely on Load returning before it runs.
    EXPECT_EQ(calls, "first second inner ");
    frames(1);
    EXPECT_EQ(calls, "first second inner third");
}

TEST_F(Assets, MayComeByWayOfAScript)
{
    auto slot = hotfix::find("Tovu.AssetManager", "__Hotfix_Load");
    ASSERT_TRUE(slot);
    // The script gets the arguments, changes the path and passes them on to the built-in Load. The
    // count of 1 below shows that the detour leaves no extra reference behind.
    slot->fill([&](std::span<Any> args) {
        args[0] = pathOf(7);
        return slot->callOriginal(args);
    });
    auto request = loaded<Sprite>(pathOf(1));
    // Emptied before the checks, so that later loads go straight to the built-in code again.
    slot->clear();
    EXPECT_EQ(request->assetPath, pathOf(7));
    EXPECT_EQ(request->RefCount(), 1);
    EXPECT_EQ(AssetManager::Get<Sprite>(pathOf(7))->size().x, 8);
}

TEST_F(Assets, AreForgottenWhenThirtyAreUnused)
{
    std::vector<AssetRef> kept;
    for (int i = 0; i < 30; ++i)
        kept.push_back(loaded<Sprite>(pathOf(i)));
    auto more = loaded<Sprite>(pathOf(30));
    EXPECT_EQ(AssetManager::ZeroCount(), 0);
    kept.pop_back();
    // Keeps picture 0 in use while the rest are dropped: 1 to 29 are unused, which is 29 and one
    // short of the limit, so three frames free nothing. The 31 requests are those 29, this one and
    // "more".
    AssetRef last = AssetManager::GetRequest(pathOf(0));
    kept.clear();
    frames(3);
    EXPECT_EQ(AssetManager::ZeroCount(), 29);
    EXPECT_EQ(AssetManager::Count(), 31);
    // The thirtieth unused request. The next frame frees the whole lot, and just "more", which is
    // still held, is left.
    last = nullptr;
    EXPECT_EQ(AssetManager::ZeroCount(), 30);
    frames(1);
    EXPECT_EQ(AssetManager::ZeroCount(), 0);
    EXPECT_EQ(AssetManager::Count(), 1);
    EXPECT_TRUE(more->asset);
    EXPECT_EQ(AssetManager::LoadingCount(), 0);
}

TEST_F(Assets, MissingOnesCallBackWithoutAsset)
{
    expectError("assetPath:Assets/none.png not find AB!");
    expectError("url:Assets/none.png asset is null!");
    expectError("group:Tovu asset:none.png not find!");
    std::string calls;
    auto note = [&](const AssetRef& request) {
        calls += request ? request->asset ? "asset " : "empty " : "none ";
    };
    // Two kinds of failure: Load hands back a request that ends without an asset, while
    // LoadByGroup returns null and passes null to its callback. In both cases the callback comes
    // in the next frame and not inside the call.
    auto missing = AssetManager::Load<Sprite>("Assets/none.png", note);
    EXPECT_FALSE(AssetManager::LoadByGroup<Sprite>("Tovu", "none.png", note));
    EXPECT_EQ(calls, "");
    frames(1);
    EXPECT_EQ(calls, "empty none ");
}

TEST_F(Assets, ABrokenBundleFailsEachTime)
{
    write("AB/pictures", "no archive");
    allowError("this is no asset archive");
    allowError("load ab:pictures is null");
    allowError(" is null!");
    // Two pictures of the same bad bundle, asked for one after the other: the second must end as
    // well instead of waiting on a bundle that will never arrive.
    auto first = loaded<Sprite>(pathOf(1)), second = loaded<Sprite>(pathOf(2));
    EXPECT_FALSE(first->asset);
    EXPECT_FALSE(second->asset);
    EXPECT_TRUE(loaded<Template>("Assets/Tovu/Thing.object")->asset); // though it needs that one
}

TEST_F(Assets, InstancesKeepTheirTemplate)
{
    auto request = loaded<Template>("Assets/Tovu/Thing.object");
    SceneObject* thing = request->Instantiate();
    ASSERT_TRUE(thing);
    EXPECT_EQ(thing->name(), "Thing");
    EXPECT_TRUE(thing->find("Part"));
    // One reference is the test's, the other belongs to the instance, so a template cannot be
    // freed under its living copies. The instance gives its own back when it is destroyed, seen
    // here a frame later.
    EXPECT_EQ(request->RefCount(), 2);
    thing->destroy();
    frames(1);
    EXPECT_EQ(request->RefCount(), 1);
    expectError("is no template");
    EXPECT_EQ(loaded<Sprite>(pathOf(1))->Instantiate(), nullptr);
}

TEST_F(Assets, ScenesHoldTheirBundleUntilTheyAreUnloaded)
{
    bool ended = false;
    AssetManager::LoadScene("Assets/Tovu/Room.scene", [&](auto&) { ended = true; });
    ASSERT_TRUE(until([&] { return ended; }));
    EXPECT_TRUE(Scene::current().find("Floor"));
    // The one user is the bundle "things", which needs it; the test itself asked for no picture.
    EXPECT_EQ(BundleLoad::Get("pictures")->RefCount, 1);
    // These two do not keep the assets alive. They turn empty once the bundles are gone, which the
    // last check uses.
    Ref<Asset> room = findAsset<Template>("Assets/Tovu/Room.scene"),
               picture = findAsset<Sprite>(pathOf(1));
    EXPECT_TRUE(room && picture);
    // A clean-up while the scene is open must leave its bundle alone, though no request is held
    // here.
    AssetManager::UnloadUnusedAssets();
    EXPECT_TRUE(BundleLoad::Get("things"));
    AssetManager::UnloadScene("Assets/Tovu/Room.scene");
    frames(1);
    EXPECT_FALSE(Scene::current().find("Floor"));
    AssetManager::UnloadUnusedAssets();
    EXPECT_FALSE(BundleLoad::Get("things"));
    EXPECT_FALSE(BundleLoad::Get("pictures")); // released in the same pass
    EXPECT_FALSE(room || picture) << "what came from them is freed";
}

TEST_F(Assets, SpritesOfOneAtlasComeFromIt)
{
    std::vector<SpriteAtlas::Source> sources;
    sources.push_back({"gold", Pixels(3, 2, Color32(1, 2, 3)), {}});
    Files atlas;
    atlas.emplace_back("Assets/Atlas/a.spriteatlas", SpriteAtlas::pack(std::move(sources)));
    addBundle("atlas", atlas);
    write("atlasinfo",
          indexOf({"Assets/Atlas/a.spriteatlas", "Assets/UI/gold.png", "Assets/Tovu/Thing.object"},
                  {1, 0, 1, 1, 1, 2, 1, 0, 1, 1, 3, 2}));
    // The fixture has already opened its content without this index and bundle, so the old tables
    // are emptied and the content is opened again.
    SpriteAtlasInfo::Init([](auto&, auto&) {});
    IntGroup::Clear();
    ABManager::Clear();
    open();

    auto gold = loaded<Sprite>("Assets/UI/gold.png");
    EXPECT_EQ(AssetManager::Get<Sprite>("Assets/UI/gold.png")->size(), Vector2(3, 2));
    auto sheet = AssetManager::GetRequest("Assets/Atlas/a.spriteatlas");
    ASSERT_TRUE(sheet);
    // One reference is held here and one by the sprite's request. Once that is freed the count
    // falls to 1, and the template brings it back to 2.
    EXPECT_EQ(sheet->RefCount(), 2);
    gold = nullptr;
    AssetManager::UnloadUnusedAssets();
    EXPECT_EQ(sheet->RefCount(), 1);
    auto thing = loaded<Template>("Assets/Tovu/Thing.object"); // needs the atlas first
    EXPECT_EQ(sheet->RefCount(), 2);
    EXPECT_TRUE(thing->asset);

    thing = nullptr;
    AssetManager::UnloadUnusedAssets();
    // Nothing is left to wait for, yet the request must not be done on return; it ends in the next
    // frame like any other load.
    for (auto path : {"Assets/Tovu/Thing.object", "Assets/Tovu/Room.scene"}) {
        auto again = AssetManager::Load<Template>(path); // atlas and bundle are there
        EXPECT_FALSE(again->isDone) << path;
        frames(1);
        EXPECT_TRUE(again->asset) << path;
    }
}

TEST_F(Assets, PicturesOfTheWebStayOnTheDevice)
{
    StandIn::WebServer web;
    Bytes png = picture(3, 2);
    web.serve("/icon.png", std::string(textOf(png)));
    std::string url = web.url("/icon.png"), icons = folders().temporaryCache + "/Icon/";
    // Fetches the icon, notes its width (0 if there is none) and lets go of it. The clean-up at
    // the end matters: with the request still in memory the next call would reach neither disk nor
    // server.
    auto widthOf = [&] {
        AssetRef icon;
        bool ended = false;
        icon = AssetManager::LoadHttp(url, [&](auto&) { ended = true; });
        EXPECT_TRUE(until([&] { return ended; }));
        auto sprite = AssetManager::Get<Sprite>(url);
        float width = sprite ? sprite->size().x : 0;
        icon = nullptr;
        AssetManager::UnloadUnusedAssets();
        return width;
    };
    // The first two answers are spoiled in turn, an error status and then a page in place of a
    // picture. Neither may leave a file behind, or the third try would read rubbish from disk.
    web.fault("/icon.png", StandIn::Fault::Status, 404);
    web.fault("/icon.png", StandIn::Fault::LoginPage);
    allowError("/icon.png");
    allowError("neither PNG nor JPEG");
    EXPECT_EQ(widthOf(), 0);
    EXPECT_EQ(widthOf(), 0);
    EXPECT_EQ(files::list(icons).size(), 0);
    EXPECT_EQ(widthOf(), 3);
    // Served from the device: four calls so far, but three requests at the server.
    EXPECT_EQ(widthOf(), 3);
    EXPECT_EQ(web.seen("/icon.png"), "0- 0- 0-");
    ASSERT_EQ(files::list(icons).size(), 1);
    // A file that cannot be read as a picture is fetched anew, which adds the fourth request.
    files::write(icons + files::list(icons)[0], "damaged");
    EXPECT_EQ(widthOf(), 3);
    EXPECT_EQ(web.seen("/icon.png"), "0- 0- 0- 0-");
}
