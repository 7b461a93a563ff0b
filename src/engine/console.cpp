/*
 * Hands each log entry to the listeners present at that moment, on the thread that writes it. One
 * mutex guards their list and is held only while that is changed or copied, so a listener may
 * itself write or stop listening.
 */
#include "engine/console.h"

#include "engine/place.h"
#include "engine/reflection/type_name.h"

namespace console {
namespace {

std::mutex mutex;

/// Never destroyed: other statics log and stop listening at the end of the program.
std::vector<std::shared_ptr<Listener>>& listeners()
{
    static auto& all = *new std::vector<std::shared_ptr<Listener>>;
    return all;
}

} // namespace

std::shared_ptr<void> listen(Listener listener)
{
    auto held = std::make_shared<Listener>(std::move(listener));
    std::lock_guard lock(mutex);
    listeners().push_back(held);
    // A shared_ptr runs its deleter even for a null pointer, so the token needs no object.
    return {nullptr, [held](void*) {
                std::lock_guard lock(mutex);
                std::erase(listeners(), held);
            }};
}

void write(Level level, std::string text, std::string stack)
{
    // These copies keep a listener alive that is removed meanwhile; it may still hear this entry.
    std::vector<std::shared_ptr<Listener>> present;
    {
        std::lock_guard lock(mutex);
        present = listeners();
    }
    Entry entry{std::move(text), std::move(stack), level};
    for (auto& listener : present)
        (*listener)(entry);
}

void exception(const std::exception& error, std::source_location place)
{
    write(Level::Exception, filled("{0}: {1}", dynamicTypeName(error), error.what()),
          placeText(place));
}

} // namespace console
