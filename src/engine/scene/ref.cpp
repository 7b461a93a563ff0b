/*
 * Raises Gone for empty or ended pointers and runs the slots by which a Ref learns that its object
 * is gone. An object takes its slot from a mutex-guarded free list when a Ref first asks for it.
 * endLife() raises the slot's generation and gives it back, so the numbers kept by older Refs no
 * longer match. path() stores the last missed child path per thread, and fail() appends it when
 * the missing type is SceneObject.
 */
#include "engine/scene/ref.h"

#include "engine/scene/scene.h"
#include "engine/text/text.h"

namespace missing {
namespace {

thread_local std::string lastPath;

const SceneObject* objectOf(int32_t id)
{
    const SceneObject* found = nullptr;
    for (SceneObject* root : Scene::current().roots())
        root->each([&](SceneObject& object) {
            if (object.instanceId() == id)
                found = &object;
        });
    return found;
}

} // namespace

void path(std::string_view path)
{
    lastPath = path;
}

/// The search that missed it last may not be the one whose answer is used, so both are told apart.
void fail(const std::string& type, int32_t lastAt, const void* place)
{
    std::string text = "no " + type;
    if (auto object = lastAt ? objectOf(lastAt) : nullptr) {
        text += "; last missed at " + object->path();
        if (type == typeName<SceneObject>())
            text += "/" + lastPath;
    }
    throw Gone(std::move(text), place);
}

} // namespace missing

namespace life {
namespace {

std::mutex mutex;
Slot* freeSlots = nullptr;

Slot* newSlots()
{
    constexpr int count = 1024;
    auto slots = new Slot[count]; // kept for the whole run: any Ref may still look at it
    // The last slot keeps its null next, which tells takeSlot() that a new block is due.
    for (int i = 0; i + 1 < count; ++i)
        slots[i].next = &slots[i + 1];
    return slots;
}

} // namespace

Slot* takeSlot()
{
    std::lock_guard lock(mutex);
    if (!freeSlots)
        freeSlots = newSlots();
    Slot* slot = freeSlots;
    freeSlots = slot->next;
    return slot;
}

void giveSlot(Slot* slot)
{
    std::lock_guard lock(mutex);
    slot->next = freeSlots;
    freeSlots = slot;
}

void throwGone(const std::string& type, const void* place)
{
    throw Gone(filled("{0} is gone", type), place);
}

} // namespace life

life::Slot* Referable::makeSlot() const
{
    if (ended_)
        return nullptr;
    life::Slot* fresh = life::takeSlot();
    life::Slot* expected = nullptr;
    if (slot_.compare_exchange_strong(expected, fresh, std::memory_order_acq_rel))
        return fresh;
    // After the failed exchange expected holds the winner's slot; all Refs to one object must
    // share it for endLife() to reach them.
    life::giveSlot(fresh); // another thread was first
    return expected;
}

void Referable::endLife()
{
    ended_ = true;
    if (auto slot = slot_.exchange(nullptr, std::memory_order_acq_rel)) {
        // Raised before the slot is free again: a Ref that kept 7 must not match the next owner,
        // whose Refs read 8.
        slot->generation.fetch_add(1, std::memory_order_release);
        life::giveSlot(slot);
    }
}

int32_t nextInstanceId()
{
    // The first id is 1, so fail() can take 0 as no recorded miss.
    static std::atomic<int32_t> last = 0;
    return ++last;
}
