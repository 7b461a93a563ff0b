/*
 * Lends argument arrays to calls and takes them back through a pool that can be exchanged.
 */
#include "app/hot/argument_arrays.h"

namespace IL {

Shared<ObjectArrayPools::IPool> ObjectArrayPools::current = std::make_shared<QueuePool>();

void ObjectArrayPools::Delete(AnyArray array)
{
    // Emptied here, so that a waiting array keeps no argument alive.
    std::ranges::fill(array, Any());
    current->Delete(std::move(array));
}

void ObjectArrayPools::SetDefault()
{
    SetCurrent(std::make_shared<DefaultPool>());
}

AnyArray QueuePool::New(size_t length)
{
    // Length 1 uses queue 0; lengths 0 and 21 make at throw.
    auto& queue = queues_.at(length - 1);
    if (queue.empty())
        return AnyArray(length);
    AnyArray array = std::move(queue.front());
    queue.pop();
    return array;
}

void QueuePool::Delete(AnyArray array)
{
    queues_.at(array.size() - 1).push(std::move(array));
}

AnyArray ListPool::New(size_t length)
{
    auto at = std::ranges::find(arrays_, length, &AnyArray::size);
    // Leaves an empty place for Delete to refill; length 0 would match such places.
    return length && at != arrays_.end() ? std::exchange(*at, {}) : AnyArray(length);
}

void ListPool::Delete(AnyArray array)
{
    auto at = std::ranges::find_if(arrays_, &AnyArray::empty);
    if (at == arrays_.end())
        arrays_.push_back(std::move(array));
    else
        *at = std::move(array);
}

} // namespace IL
