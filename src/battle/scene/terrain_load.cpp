/*
 * Loads the terrain of a room, keeps the present one and answers walking questions from its grid.
 * A load ends in show, which puts the new terrain in place of the old and has InitPathFind read
 * the grid from a file or, failing that, probe the scene. Positions become cells in
 * GetIndexByPathFind and positions again in placeOf. Without a grid the walking queries answer
 * false, the given point or an empty route; Raycast asks the physics instead.
 */
#include "battle/scene/terrain_load.h"

#include "battle/scene/camera_manager.h"
#include "battle/scene/layer.h"
#include "battle/scene/path_finder.h"
#include "battle/scene/virtual_z_update.h"
#include "engine/content/template.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/ra_load.h"
#include "resources/packs/kept_packs.h"

namespace TQ {

static Shared<PathFinder> pathFinder;
static int32_t loads = 0; // so far; only the last one counts

bool TerrainLoad::GetIndexByPathFind(Vector2 pos, Cell& index)
{
    HOTFIX_STATIC(GetIndexByPathFind, pos, index);
    // Written even if the answer is false. False also covers a missing grid, so callers must test
    // it before they touch `pathFinder`.
    index = {saturate<int32_t>(pos.x / Terrain2D::grid_size),
             saturate<int32_t>(pos.y / Terrain2D::grid_size)};
    return pathFinder && pathFinder->isInside(index);
}

Shared<PathFinder> TerrainLoad::CreatePathFinder(const Bytes& bytes)
{
    HOTFIX_STATIC(CreatePathFinder, bytes);
    BinaryReader reader(bytes);
    int32_t width = BinaryWRExtensions::Read7BitEncodedInt(reader);
    int32_t height = BinaryWRExtensions::Read7BitEncodedInt(reader);
    // In 64 bits, as the product can exceed int32_t. The check comes before the grid is made, so a
    // broken header can't ask for more cells than the file holds. Bytes are rounded up: 10 x 5
    // cells need (50 + 7) / 8 = 7.
    int64_t count = int64_t(width) * height;
    if (width <= 0 || height <= 0 || (count + 7) / 8 > int64_t(reader.left()))
        throw std::runtime_error(
            filled("a grid of {0} x {1} cells in a shorter file", width, height));
    auto grid = std::make_shared<PathFinder>(width, height);
    uint8_t bits = 0;
    // Row by row, lowest bit first, without padding between rows: at width 10, i = 13 is bit 5 of
    // the second byte and belongs to cell {3, 1}.
    for (int32_t i = 0; i < count; ++i, bits >>= 1) {
        if (i % 8 == 0)
            bits = reader.readByte();
        grid->setWalkable({i % width, i / width}, bits & 1);
    }
    return grid;
}

void TerrainLoad::InitPathFind(const std::string& assetPath)
{
    HOTFIX_STATIC(InitPathFind, assetPath);
    auto file =
        RALoad::GetStream(filled("Data/Scene/{0}.bytes", Terrain2D::GetPathfindPath(assetPath)));
    // The grid is assigned only once it has been read whole; a failure goes on to the probing
    // below.
    if (file && Log::Guard([&] { pathFinder = CreatePathFinder(readAll(*file)); }))
        return;
    Log::Error("assetPath:{0}无阻挡文件", assetPath);
    Tovu::KeptPacks::Suspect();
    // The terrain must be set and stand at the origin by now, since the probing rays start from
    // world positions. Its height is in hundredths: 1334 becomes 13.34.
    auto& terrain = *currentTerran;
    pathFinder = Terrain2D::GenFindPath(terrain.width(), terrain.height() * 0.01f, true);
}

static void removeTerrain()
{
    if (TerrainLoad::currentTerran)
        TerrainLoad::currentTerran->object().destroy();
    TerrainLoad::currentTerran = nullptr;
    pathFinder = nullptr;
}

static void show(Tovu::IAsset& asset, const std::string& assetPath)
{
    Ptr<SceneObject> object = asset.Instantiate();
    auto terrain = object ? object->get<Terrain2D>() : nullptr;
    // Before the test, so that a failed load doesn't leave the previous room's terrain and grid in
    // use.
    removeTerrain();
    if (!terrain) {
        if (object)
            object->destroy();
        Log::Error("assetPath:{0} is no terrain", assetPath);
        return;
    }
    TerrainLoad::currentTerran = terrain;
    object->setLocalPosition({});
    object->setLocalScale({1, 1, 1});
    object->setLocalRotation({});
    // Replaces the order that CheckLayer gave these pieces: with a fixed one, z alone can place
    // them among the actors.
    for (auto piece : object->allInChildren<VirtualZMono>())
        if (auto picture = piece->get<SpriteRenderer>())
            picture->sortingOrder = 0; // its depth decides
    if (CameraManager::instance)
        CameraManager::instance->SetMoveRect(terrain);
    TerrainLoad::InitPathFind(assetPath);
}

void TerrainLoad::Load(const std::string& assetPath, std::function<void()> onend)
{
    HOTFIX_STATIC(Load, assetPath, onend);
    std::string path = (assetPath.starts_with("Assets/") ? "" : "Assets/") + assetPath;
    auto onLoaded = [path, onend, load = ++loads](const Tovu::AssetRef& asset) {
        // If load 2 is asked for before load 1 arrives, load 1 shows nothing but still calls back.
        // The guard lets `onend` run even if show throws.
        if (load == loads)
            Log::Guard([&] { show(*asset.get(), path); });
        if (onend)
            onend();
    };
    Tovu::AssetManager::Load<Template>(path, onLoaded);
}

void TerrainLoad::Destroy()
{
    HOTFIX_STATIC(Destroy);
    // Outdates a load still on its way, so that its terrain doesn't appear afterwards.
    ++loads;
    removeTerrain();
}

bool TerrainLoad::lsWalker(Vector2 pos)
{
    HOTFIX_STATIC(lsWalker, pos);
    Cell cell;
    return GetIndexByPathFind(pos, cell) && pathFinder->isWalkable(cell);
}

static Vector2 placeOf(Cell cell)
{
    // The same point that GenFindPath probes for the cell: {12, 30} gives (1.2, 3).
    return Vector2(float(cell.X), float(cell.Y)) * Terrain2D::grid_size;
}

Vector2 TerrainLoad::GetNearWalker(Vector2 pos)
{
    HOTFIX_STATIC(GetNearWalker, pos);
    Cell cell;
    // GetNearWalker moves `cell` to the place it finds, so it has to run before placeOf.
    return GetIndexByPathFind(pos, cell) && pathFinder->GetNearWalker(cell) ? placeOf(cell) : pos;
}

/// Takes so much off the end of a route.
static void shorten(std::vector<Vector2>& route, float distance)
{
    // Whole legs go first, then part of one. Taking 3 off (0,0), (3,0), (3,2) drops the last leg
    // of 2 and moves (3,0) by 1 to (2,0). The first point stays even if the route is shorter than
    // the distance, and a leg of length 0 is dropped before it could be a divisor.
    while (distance > 0 && route.size() > 1) {
        Vector2 before = route[route.size() - 2];
        float last = ::distance(before, route.back());
        if (last >= distance) {
            route.back() = lerp(route.back(), before, distance / last);
            return;
        }
        route.pop_back();
        distance -= last;
    }
}

const std::vector<Vector2>& TerrainLoad::FindPath(Vector2 start, Vector2 end, float distance)
{
    HOTFIX_STATIC(FindPath, start, end, distance);
    static std::vector<Vector2> route;
    route.clear();
    Cell from, to;
    if (!GetIndexByPathFind(start, from) || !GetIndexByPathFind(end, to) ||
        !pathFinder->GetNearWalker(from) || !pathFinder->GetNearWalker(to))
        return route;
    for (Cell cell : pathFinder->FindPath(from, to))
        route.push_back(placeOf(cell));
    if (route.empty())
        return route;
    // The exact start instead of its cell, so that a walker doesn't first step back to the grid.
    // Done before shortening, which measures this leg too.
    route.front() = start;
    shorten(route, distance);
    return route;
}

std::optional<BlockTarget> TerrainLoad::Raycast(Vector2 target)
{
    HOTFIX_STATIC(Raycast, target);
    auto hit = castRay({{target, 100}, {0, 0, -1}}, INFINITY, Layer::blockMask);
    return hit ? std::optional(BlockTarget(blockTypeOf(*hit), *hit)) : std::nullopt;
}

} // namespace TQ
