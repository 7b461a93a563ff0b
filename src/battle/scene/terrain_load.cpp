#include "battle/scene/terrain_load.h"

#include "battle/scene/camera_manager.h"
#include "battle/scene/layer.h"
#include "battle/scene/path_finder.h"
#include "battle/scene/virtual_z_update.h"
#include "engine/content/template.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/hotfix.h"
#include "foundation/log.h"
#include "foundation/varints.h"
#include "resources/asset_manager.h"
#include "resources/ra_load.h"

namespace TQ {

static constexpr float pathfind_size = Terrain2D::grid_size;
static std::optional<PathFinder> pathFinder;
static int32_t loads = 0; // so far; only the last one counts

static Cell cellAt(Vector2 pos)
{
    return {saturate<int32_t>(pos.x / pathfind_size), saturate<int32_t>(pos.y / pathfind_size)};
}

static Vector2 cornerOf(Cell cell)
{
    return {cell.X * pathfind_size, cell.Y * pathfind_size};
}

/// "Assets/Tovu/Scene/Room01.object": "Scene/Room01"
static std::string GetPathfindPath(std::string assetPath)
{
    std::ranges::replace(assetPath, '\\', '/');
    auto folder = assetPath.find("/Tovu/");
    size_t start = folder == assetPath.npos ? std::min<size_t>(5, assetPath.size()) : folder + 6;
    size_t end = std::max(start, assetPath.size() - std::min<size_t>(7, assetPath.size()));
    return assetPath.substr(start, end - start);
}

/// Two numbers, width and height, then one bit for each cell: 1 where one can walk.
static PathFinder readGrid(Stream& file)
{
    Bytes bytes = readAll(file);
    BinaryReader reader(bytes);
    int32_t width = BinaryWRExtensions::Read7BitEncodedInt(reader);
    int32_t height = BinaryWRExtensions::Read7BitEncodedInt(reader);
    int64_t count = int64_t(width) * height;
    if (width <= 0 || height <= 0 || (count + 7) / 8 > int64_t(reader.left()))
        throw std::runtime_error(
            filled("a grid of {0} x {1} cells in a shorter file", width, height));
    PathFinder grid(width, height);
    uint8_t bits = 0;
    for (int32_t i = 0; i < count; ++i, bits >>= 1) {
        if (i % 8 == 0)
            bits = reader.readByte();
        grid.setWalkable({i % width, i / width}, bits & 1);
    }
    return grid;
}

/// One can walk where there is something below.
static PathFinder GenFindPath(float width, float height)
{
    PathFinder grid(int32_t(width / pathfind_size) + 1, int32_t(height / pathfind_size) + 1);
    for (int32_t Y = 0; Y < grid.height; ++Y)
        for (int32_t X = 0; X < grid.width; ++X)
            if (castRay({{cornerOf({X, Y}), 100}, {0, 0, -1}}))
                grid.setWalkable({X, Y}, true);
    return grid;
}

static void InitPathFind(const std::string& assetPath)
{
    auto file = RALoad::GetStream(filled("Data/Scene/{0}.bytes", GetPathfindPath(assetPath)));
    if (file && Log::Guard([&] { pathFinder.emplace(readGrid(*file)); }))
        return;
    Log::Error("assetPath:{0}无阻挡文件", assetPath);
    auto& terrain = *TerrainLoad::currentTerran;
    pathFinder.emplace(GenFindPath(terrain.width(), terrain.height() * 0.01f));
}

static void removeTerrain()
{
    if (TerrainLoad::currentTerran)
        TerrainLoad::currentTerran->object().destroy();
    TerrainLoad::currentTerran = nullptr;
    pathFinder.reset();
}

static void show(Tovu::IAsset& asset, const std::string& assetPath)
{
    SceneObject* object = asset.Instantiate();
    auto* terrain = object ? object->get<Terrain2D>() : nullptr;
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
    for (auto* piece : object->allInChildren<VirtualZMono>())
        if (auto* picture = piece->get<SpriteRenderer>())
            picture->sortingOrder = 0; // its depth decides
    if (CameraManager::instance)
        CameraManager::instance->SetMoveRect(terrain);
    InitPathFind(assetPath);
}

void TerrainLoad::Load(const std::string& assetPath, std::function<void()> onend)
{
    HOTFIX_STATIC(Load, assetPath, onend);
    std::string path = (assetPath.starts_with("Assets/") ? "" : "Assets/") + assetPath;
    auto onLoaded = [path, onend, load = ++loads](const Tovu::AssetRef& asset) {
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
    ++loads;
    removeTerrain();
}

bool TerrainLoad::lsWalker(Vector2 pos)
{
    HOTFIX_STATIC(lsWalker, pos);
    return pathFinder && pathFinder->isWalkable(cellAt(pos));
}

/// Takes so much off the end of a route.
static void shorten(std::vector<Vector2>& route, float distance)
{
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
    Cell from = cellAt(start), to = cellAt(end);
    if (!pathFinder || !pathFinder->isInside(from) || !pathFinder->isInside(to) ||
        !pathFinder->GetNearWalker(from) || !pathFinder->GetNearWalker(to))
        return route;
    for (Cell cell : pathFinder->FindPath(from, to))
        route.push_back(cornerOf(cell));
    if (route.empty())
        return route;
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
