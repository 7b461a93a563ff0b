/*
 * Tests the layers that stand on top of plain asset loading: object pools, a cache that preloads
 * templates, one-off instances, data files with their text encodings, and shaders. Pools and
 * instances share one template, and users() shows who still holds it: a pool or cache counts once,
 * and so does each object made from it. Objects return to their pool by being deactivated, not by
 * a call, and one that is destroyed gives its reference back a frame later.
 */
#include "resources/assets/asset_pools.h"

#include "engine/scene/scene.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "resources/assets/ra_load.h"
#include "resources/assets/shader_load.h"
#include "resources/packs/text_load.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace {

struct Pools : testing::Test, TestContent {
    Pools()
    {
        addBundle("battle", {{path, bytes("{}")}});
        open();
    }
    static int32_t users()
    {
        auto request = Tovu::AssetManager::GetRequest(path);
        // The reference taken by this lookup is not counted.
        return request ? request->RefCount() - 1 : 0;
    }
    void load(AssetPools& pool)
    {
        // The short name stands for the full path below, with the group folder in front and
        // .object behind.
        pool.Load("Battle/HurtNum");
        ASSERT_TRUE(until([&] { return pool.isDone(); }));
    }

    static inline const std::string path = "Assets/Tovu/Battle/HurtNum.object";
};

} // namespace

TEST_F(Pools, GiveOutAgainWhatWasDeactivated)
{
    AssetPools pool;
    load(pool);
    SceneObject *first = pool.Get(), *second = pool.Get(), *third = pool.Get();
    // The pool itself and its three objects.
    EXPECT_EQ(users(), 4);
    auto& parent = SceneObject::create("Parent");
    third->setParent(&parent);
    first->setActive(false);
    second->setActive(false);
    // Deactivating a parent hides the child without touching its own flag, so the pool has to
    // notice that too and switch the child off itself.
    parent.setActive(false); // returns the third
    EXPECT_FALSE(third->activeSelf());
    // Destroyed while it waits in the pool: Get must pass over it and go on with the second and
    // third, in the order they came back.
    first->destroy();
    frames(1);

    EXPECT_EQ(pool.Get(), second);
    EXPECT_EQ(pool.Get(), third);
    EXPECT_TRUE(third->activeInHierarchy());
    // Taken out of its inactive parent, since it would stay invisible there.
    EXPECT_EQ(third->parent(), nullptr);
    EXPECT_EQ(users(), 3);

    second->setActive(false);
    // Release removes the waiting second but leaves the third, which is still in use. That one is
    // destroyed when it is deactivated, so the parent is the last root and no user remains.
    pool.Release();
    EXPECT_EQ(third->activeSelf(), true);
    third->setActive(false); // nobody takes it back
    frames(1);
    EXPECT_EQ(Scene::current().roots().size(), 1);
    EXPECT_EQ(users(), 0);
}

TEST_F(Pools, ACacheLoadsEachTemplateOnce)
{
    struct Record : IPreload {
        void Preload(AssetCache& cache, Set& sets) const override
        {
            ++visits;
            cache.Preload("Battle/HurtNum");
            cache.Preload(other, sets);
        }
        IPreload* other = nullptr;
        mutable int visits = 0;
    } monster, skill;
    // The two records name each other. The visited set ends the circle, and each is visited once.
    monster.other = &skill;
    skill.other = &monster;

    AssetCache cache;
    EXPECT_TRUE(cache.isDone());
    IPreload::Set visited;
    cache.Preload(&monster, visited);
    EXPECT_EQ(monster.visits + skill.visits, 2);
    EXPECT_FALSE(cache.isDone());
    int made = 0;
    auto count = [&](SceneObject* object) { made += object != nullptr; };
    // Asked for while the load is running, so it waits for the end; the same call afterwards makes
    // its object at once.
    cache.LoadTemplate("Battle/HurtNum", count);
    EXPECT_EQ(made, 0);
    ASSERT_TRUE(until([&] { return cache.isDone(); }));
    cache.LoadTemplate("Battle/HurtNum", count);
    EXPECT_EQ(made, 2);

    expectError("group:Tovu asset:Battle/None.object not find!");
    cache.Preload("Battle/None");
    // A template that is not there keeps the cache busy for one frame and then counts as done, so
    // a loading screen cannot hang on it.
    EXPECT_FALSE(cache.isDone());
    frames(1);
    EXPECT_TRUE(cache.isDone());
    cache.Destroy();
    // The cache has let go, but the two objects it made still hold the template.
    EXPECT_EQ(users(), 2);
}

TEST_F(Pools, AReleasedPoolCallsNobody)
{
    AssetPools pool;
    pool.Load("Battle/HurtNum");
    pool.GetOrLoad([](SceneObject*) { FAIL(); });
    // Let go in the middle of loading: the waiting callback is dropped, and the frames below give
    // a late one time to show up. Asking again after Release just reports an error.
    pool.Release();
    until([] { return Tovu::AssetManager::LoadingCount() == 0; });
    frames(2);
    expectError("asset is null!");
    pool.GetOrLoad([](SceneObject*) { FAIL(); });
}

TEST_F(Pools, ATemplateStaysAsLongAsItsObjects)
{
    SceneObject* made = nullptr;
    RALoad::InstantiateTemplate("Battle/HurtNum", [&](SceneObject* object) { made = object; });
    ASSERT_TRUE(until([&] { return made; }));
    // No pool or cache here, so the object alone keeps the template.
    EXPECT_EQ(users(), 1);
    made->destroy();
    frames(1);
    EXPECT_EQ(users(), 0);

    Tovu::AssetRef kept;
    RALoad::LoadTemplate("Battle/HurtNum", [&](auto& request) { kept = request; });
    frames(1);
    EXPECT_EQ(users(), 1);
}

TEST_F(Pools, DataFilesAreReadByTheirNames)
{
    write("Data/lang/英语.csv", "\xEF\xBB\xBFtext");
    write("Data/b", "123");
    write("other", "4");
    Tovu::ResourcesPack::InitExterPath(packs);
    EXPECT_EQ(TextLoad::GetString("lang/英语.csv"), "text");
    EXPECT_EQ(TextLoad::GetString("none"), "");
    Bytes bytes(100, 1);
    // A failed read must leave the caller's buffer as it was, still 100 bytes long.
    EXPECT_FALSE(TextLoad::GetBytes("none", bytes));
    EXPECT_EQ(bytes.size(), 100);
    EXPECT_TRUE(TextLoad::GetBytes("b", bytes));
    EXPECT_EQ(textOf(bytes), "123");
    // Names differ by call: GetString and GetBytes start inside Data, whereas has, GetStream and
    // ForEach use the path from the root.
    EXPECT_TRUE(TextLoad::has("Data/b"));
    EXPECT_FALSE(TextLoad::has("b"));
    EXPECT_TRUE(RALoad::GetStream("other"));
    std::string names;
    TextLoad::ForEach([&](const std::string& name) {
        names += name;
        // Returning false ends the walk, so one name is gathered although Data holds two files.
        return false;
    });
    EXPECT_EQ(names, "Data/b");
}

TEST_F(Pools, TextsAreReadByTheirMarks)
{
    using namespace std::literals;
    // The mark at the start decides the encoding. FF FE opens both UTF-16 and UTF-32, so the
    // longer FF FE 00 00 has to be tried first. The sign 刀 is U+5200, hence 00 52 with the low
    // byte first. The literals are split after the mark because the letter a would be read as one
    // more hex digit, and sv keeps the zero bytes.
    struct {
        const char* encoding;
        std::string_view bytes;
    } cases[] = {
        {"none", "a刀"sv},
        {"UTF-8", "\xEF\xBB\xBF"
                  "a刀"sv},
        {"UTF-16, low byte first", "\xFF\xFE"
                                   "a\0\x00\x52"sv},
        {"UTF-16, high byte first", "\xFE\xFF"
                                    "\0a\x52\x00"sv},
        {"UTF-32, low byte first", "\xFF\xFE\0\0"
                                   "a\0\0\0\x00\x52\0\0"sv},
    };
    for (auto& [encoding, content] : cases) {
        write("Data/text", content);
        EXPECT_EQ(TextLoad::GetString("text"), "a刀") << encoding;
    }
}

TEST(ShaderLoad, TheEnginesOwnComeFirst)
{
    using Tovu::ShaderLoad;
    TestContent client;
    // Sprite exists both here and in the engine, Glow just here and Fog in neither, which gives
    // one case for each outcome of Find.
    client.addBundle("allshader.shader", {{"Assets/Shaders/Glow.shader", client.bytes("{}")},
                                          {"Assets/Shaders/Sprite.shader", client.bytes("{}")}});
    client.open();
    bool isDone = false;
    ShaderLoad::LoadAllShader([&] { isDone = true; });
    EXPECT_TRUE(client.until([&] { return isDone; }));
    EXPECT_TRUE(ShaderLoad::Find("Glow"));
    EXPECT_EQ(ShaderLoad::Find("Sprite"), Shader::find("Sprite"));
    EXPECT_FALSE(ShaderLoad::Find("Fog"));
}
