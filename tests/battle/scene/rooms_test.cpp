/*
 * Checks how rooms are read and walked: path search on small grids, terrain loaded from a bundle
 * with or without its grid file, room descriptions found by name, and the byte form of saved
 * rewards. Terrain and room lookups keep static state, so the terrain fixture clears its part when
 * it ends and findRooms scans again after files are written.
 */
#include "battle/reward_data.h"
#include "battle/scene/path_finder.h"
#include "battle/scene/scene_logic_config.h"
#include "battle/scene/terrain_load.h"
#include "battle/types.h"
#include "engine/types.h"
#include "game/test_content.h"
#include "hex.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace {

/// Rows from the bottom; '#' is blocked.
PathFinder gridOf(const std::vector<std::string>& rows)
{
    // The first row sets the width, so there must be one and the others must be as long.
    PathFinder grid(int32_t(rows[0].size()), int32_t(rows.size()));
    for (int32_t Y = 0; Y < grid.height; ++Y)
        for (int32_t X = 0; X < grid.width; ++X)
            grid.setWalkable({X, Y}, rows[Y][X] != '#');
    return grid;
}

TEST(PathFinder, FindsAWayOfSingleStepsWhereThereIsOne)
{
    // The count includes the start, and 0 means no way. A diagonal step may pass between two
    // blocked corners. The dead end takes 7 cells: (0,0), (0,1), (1,2), (2,2), (3,2), (4,1),
    // (4,0).
    struct {
        const char* what;
        std::vector<std::string> rows;
        Cell end;
        size_t cells;
    } cases[] = {
        {"staying", {".."}, {0, 0}, 1},
        {"straight", {"....."}, {4, 0}, 5},
        {"diagonal", {"...", "...", "..."}, {2, 2}, 3},
        {"between two corners", {".#", "#."}, {1, 1}, 2},
        {"around", {".#.", ".#.", "..."}, {2, 0}, 5},
        {"out of a dead end", {"...#.", ".###.", "....."}, {4, 0}, 7},
        {"walled off", {".#.", ".#."}, {2, 0}, 0},
        {"not over the edge", {".#.", "##."}, {2, 0}, 0},
        {"into a wall", {".#"}, {1, 0}, 0},
        {"outside", {".."}, {2, 0}, 0},
    };
    for (auto& [what, rows, end, cells] : cases) {
        auto grid = gridOf(rows);
        // The second search on the same grid must not be misled by what the first one left behind.
        for (int again = 0; again < 2; ++again) {
            auto& path = grid.FindPath({0, 0}, end);
            ASSERT_EQ(path.size(), cells) << what;
            EXPECT_TRUE(path.empty() || (path.front() == Cell() && path.back() == end)) << what;
            for (size_t i = 1; i < path.size(); ++i) {
                // A squared length of at most 2 admits the eight neighbours; a jump of two cells
                // would give 4.
                int32_t dx = path[i].X - path[i - 1].X, dy = path[i].Y - path[i - 1].Y;
                EXPECT_TRUE(grid.isWalkable(path[i]) && dx * dx + dy * dy <= 2) << what;
            }
        }
    }
}

TEST(PathFinder, TheNearestFreeCellIsTheLeftmostAndLowestOfItsRing)
{
    // The search starts at (1,1) and widens ring by ring. In the fourth grid the only free cell is
    // three columns away, so the rings reach past the edges before they meet it.
    struct {
        std::vector<std::string> rows;
        std::optional<Cell> found;
    } cases[] = {{{"...", "...", "..."}, Cell{1, 1}},
                 {{"###", ".#.", "###"}, Cell{0, 1}},
                 {{"#.#", "###", "#.#"}, Cell{1, 0}},
                 {{"#####", "####.", "#####"}, Cell{4, 1}},
                 {{"###", "###", "###"}, {}}};
    for (auto& [rows, found] : cases) {
        Cell cell{1, 1};
        EXPECT_EQ(gridOf(rows).GetNearWalker(cell) ? std::optional(cell) : std::nullopt, found)
            << rows[1];
    }
}

struct Terrains : TestContent {
    Terrains()
    {
        registerEngineTypes();
        registerBattleTypes();
        // The collider covers -0.05 to 2.05 on both axes; this is the ground when no grid file can
        // be used.
        addBundle("rooms", {{"Assets/Tovu/Yard.object", bytes(R"({"Terrain2D": {"Height": 300},
                                "BoxCollider": {"center": [1, 1, 0], "size": [2.1, 2.1, 1]}})")},
                            {"Assets/Tovu/Other.object", bytes("{}")}});
        open();
    }
    // The loaded terrain is static and would otherwise outlast this client.
    ~Terrains() { TerrainLoad::Destroy(); }

    void load(const std::string& path = "Tovu/Yard.object")
    {
        bool isDone = false;
        TerrainLoad::Load(path, [&] { isDone = true; });
        EXPECT_TRUE(until([&] { return isDone; }));
    }
};

TEST(Terrain, ItsGridComesFromItsFileBitByBit)
{
    Terrains client;
    // Three columns, two rows, then one bit per cell from the lowest up, set where one can walk.
    // 0x29 is 101001, so bits 0, 3 and 5 open (0,0), (0,1) and (2,1). Cells are 0.1 wide, and x =
    // -0.05 still falls into the first column. Points past the grid are blocked although the
    // collider reaches further.
    client.write("Data/Scene/Yard.bytes", Bytes{3, 2, 0x29});
    client.load();
    std::string cells;
    for (float y : {0.05f, 0.15f, 0.25f})
        for (float x : {-0.05f, 0.15f, 0.25f, 0.35f})
            cells += TerrainLoad::lsWalker({x, y}) ? '.' : '#';
    EXPECT_EQ(cells, ".###"
                     ".#.#"
                     "####");
}

TEST(Terrain, WithoutASoundFileOneWalksWhereThereIsGround)
{
    // Nothing at all, a width alone, 900 cells with a single byte of bits, no cells, and sizes at
    // the limits of 32 bits whose product overflows. Each must fall back to the collider, which
    // holds 1.5 but not 2.5.
    Bytes files[] = {{},
                     {3},
                     {30, 30, 0xff},
                     {0, 0},
                     {0xff, 0xff, 0xff, 0xff, 0x0f, 1, 0xff},
                     {0xff, 0xff, 0xff, 0xff, 7, 0xff, 0xff, 0xff, 0xff, 7}};
    allowError("cells in a shorter file");
    allowError("the data end too early");
    allowError("无阻挡文件");
    for (auto& file : files) {
        Terrains client;
        client.write("Data/Scene/Yard.bytes", file);
        client.load();
        EXPECT_TRUE(TerrainLoad::lsWalker({1.5f, 1.5f})) << hex(file);
        EXPECT_FALSE(TerrainLoad::lsWalker({2.5f, 1.5f})) << hex(file);
    }
}

TEST(Terrain, ARouteBeginsAtItsStartAndEndsShortOfItsGoal)
{
    Terrains client;
    expectError("Yard.object无阻挡文件");
    client.load();
    // The distance is taken off the end of the route, which lies at 1.8: 1.8 - 1.05 = 0.75. One
    // longer than the route leaves just the start, and a goal off the ground gives no route.
    struct {
        Vector2 end;
        float distance;
        std::optional<float> last;
    } cases[] = {{{1.85f, 0.55f}, 0, 1.8f},
                 {{1.85f, 0.55f}, 1.05f, 0.75f},
                 {{1.85f, 0.55f}, 9, 0.25f},
                 {{99, 0.55f}, 0, {}}};
    for (auto& [end, distance, last] : cases) {
        auto& route = TerrainLoad::FindPath({0.25f, 0.5f}, end, distance);
        ASSERT_EQ(route.empty(), !last) << distance;
        if (!last)
            continue;
        EXPECT_EQ(route.front().x, 0.25f);
        EXPECT_NEAR(route.back().x, *last, 1e-3) << distance;
    }
}

TEST(Terrain, WhatIsNoneStillEndsItsLoad)
{
    Terrains client;
    for (auto expected :
         {"Assets/ ", "Assets/Tovu/Missing.object", "Assets/Tovu/Other.object", "无阻挡文件"})
        allowError(expected);
    for (auto path : {"Tovu/Other.object", "Tovu/Missing.object", ""}) {
        // A good terrain comes first, so the check shows that a failed load drops it. The helper
        // also waits for the callback, which must come after a failure too.
        client.load();
        client.load(path);
        EXPECT_FALSE(TerrainLoad::currentTerran || TerrainLoad::lsWalker({1, 1})) << path;
    }
}

void findRooms(const TestContent& client)
{
    // The path has to be set before Init, which looks for the rooms there.
    Tovu::ResourcesPack::InitExterPath(client.packs);
    SceneLogicConfig::Init();
}

TEST(RoomFiles, AreFoundByTheirNamesInAnyFolderAndCase)
{
    TestContent client;
    client.write("Data/room/deep/Cave.json", R"({"resPath": "a", "unknown": [1],
        "BornList": [{"position": {"x": 1, "y": 2.5}}],
        "batchs": [{"npcs": [{"npcid": 7, "position": {"y": 3}}]}, {}]})");
    // Neither of these two may be listed: one has the wrong extension, the other lies outside the
    // room folder.
    client.write("Data/room/notes.txt", "{}");
    client.write("Data/yard.json", "{}");
    findRooms(client);
    auto room = SceneLogicConfig::Get("cave");
    ASSERT_TRUE(room);
    EXPECT_EQ(SceneLogicConfig::Get("CAVE.json"), room);
    EXPECT_EQ(room->BornList.at(0).position.y, 2.5f);
    EXPECT_EQ(room->batchs.size(), 2u);
    auto& npc = room->batchs[0].npcs.at(0);
    // Radius and speed are not in the file, so their 1 is the default.
    EXPECT_EQ(std::tuple(npc.npcid, npc.position.y, npc.patrolRadius, npc.speed),
              std::tuple(7, 3, 1, 1));
    EXPECT_FALSE(SceneLogicConfig::Has("notes") || SceneLogicConfig::Has("yard"));
}

TEST(RoomFiles, OneThatCannotBePlayedIsMissing)
{
    TestContent client;
    allowError("Source:BadJson");
    allowError("parse error at");
    allowError("room/cave.json");
    // Nesting this deep would exhaust the stack of a parser that recurses without a limit.
    std::string deep(100'000, '[');
    for (std::string_view text :
         {"", "{", "[]", "null", R"({"resPath": "a"})", R"({"resPath": "a", "BornList": 5})",
          R"({"resPath": "a", "BornList": [{}], "batchs": [{"npcs": [{"npcid": {}}]}]})",
          deep.c_str()}) {
        client.write("Data/room/cave.json", text);
        findRooms(client);
        // A file is listed by its name alone; its content counts only in Get, which then gives
        // nothing.
        ASSERT_TRUE(SceneLogicConfig::Has("cave"));
        EXPECT_FALSE(SceneLogicConfig::Get("cave")) << text.substr(0, 80);
    }
}

TEST(ResumeFile, KeepsRewardsInTheFormThatOlderFilesHave)
{
    NetProto::Reward item{.type = NetProto::RewardType(2), .code = 300, .amount = 1, .postId = 0};
    NetProto::Reward debt{.code = 1, .amount = -5, .content = "7", .postId = -1};
    // Most numbers take seven bits a byte, low ones first: 1001 is E9 07, and -5 fills five bytes,
    // FB FF FF FF 0F. The content follows its length, as in 01 37 for "7", while postId always
    // takes four bytes. A zero byte closes each reward, so an empty list ends with its count.
    struct {
        RewardData data;
        const char* bytes;
    } cases[] = {{{1001, 5, {item}}, "E9 07 05 01 02 AC 02 01 00 00 00 00 00 00"},
                 {{1, 2, {debt}}, "01 02 01 00 01 FB FF FF FF 0F 01 37 FF FF FF FF 00"},
                 {{1, 2, {}}, "01 02 00"}};
    for (auto& [data, bytes] : cases) {
        BinaryWriter writer, again;
        data.Writer(writer);
        EXPECT_EQ(hex(writer.bytes), bytes);
        BinaryReader reader(writer.bytes);
        // Writing again what was read compares every stored field without naming them.
        RewardData::Reader(reader).Writer(again);
        EXPECT_EQ(again.bytes, writer.bytes);
    }
}

} // namespace
