#include "battle/projectiles/block.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

bool BlockMono::isIgnoreObj(Ptr<const IObject> obj) const
{
    HOTFIX(isIgnoreObj, obj);
    return std::ranges::any_of(
        ignoreObjs, [=](auto& one) { return one && obj && (one == obj || !one->isEnemy(obj)); });
}

void BlockMono::AddIgnoreObj(Ptr<IObject> obj)
{
    HOTFIX(AddIgnoreObj, obj);
    if (obj && std::ranges::find(ignoreObjs, obj) == ignoreObjs.end())
        ignoreObjs.emplace_back(obj);
}

bool BlockMono::RemoveIgnoreObj(Ptr<IObject> obj)
{
    HOTFIX(RemoveIgnoreObj, obj);
    return std::erase(ignoreObjs, obj);
}

bool BlockTarget::isValid() const
{
    HOTFIX(isValid);
    if (type == BlockType::Null)
        return true;
    return type == BlockType::Object ? bool(obj) : hit && hit->collider;
}

Vector2 BlockTarget::point() const
{
    HOTFIX(point);
    if (type == BlockType::Object)
        return obj->position();
    return hit ? hit->point.xy() : targetPoint;
}

BlockType blockTypeOf(const RayHit& hit)
{
    auto block = hit.collider->get<BlockMono>();
    return block ? block->type : BlockType::Stone;
}

} // namespace TQ
