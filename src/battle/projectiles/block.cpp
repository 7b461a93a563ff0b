/*
 * Decides whom an obstacle lets pass and where a met target is. BlockMono answers for the collider
 * it sits on, and BlockTarget tells whether what was met still exists before its point is read.
 */
#include "battle/projectiles/block.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

bool BlockMono::isIgnoreObj(Ptr<const IObject> obj) const
{
    HOTFIX(isIgnoreObj, obj);
    auto isFriend = [=](auto& one) { // a monster sees no enemy in a pet, but the pet in it
        return one && (one == obj || !(one->isEnemy(obj) || obj->isEnemy(one.get())));
    };
    return obj && std::ranges::any_of(ignoreObjs, isFriend);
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
    // Reads where the actor stands now, not where the ray met it. obj must still exist, so ask
    // isValid() first.
    if (type == BlockType::Object)
        return obj->position();
    return hit ? hit->point.xy() : targetPoint;
}

BlockType blockTypeOf(const RayHit& hit)
{
    auto block = hit.collider->get<BlockMono>();
    // A collider without a BlockMono counts as stone.
    return block ? block->type : BlockType::Stone;
}

} // namespace TQ
