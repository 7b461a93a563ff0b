#include "engine/reflection/need.h"

#include "engine/console.h"
#include "engine/place.h"

static constinit NeedBase* newest = nullptr;

NeedBase::NeedBase(std::source_location place) : place_(place), next_(std::exchange(newest, this))
{
}

void NeedBase::resetAll()
{
    for (auto need = newest; need; need = need->next_) {
        need->reset();
        need->warned_ = false;
    }
}

void NeedBase::warn()
{
    if (!std::exchange(warned_, true))
        console::warning("nobody fills the need of {0}", placeText(place_));
}
