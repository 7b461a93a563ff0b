#pragma once
#include "engine/reflection/any.h"

#include <random>

namespace StandIn {

/// Makes data odd that stay well-formed: a record or an entry becomes none, a number 0, -1, an end
/// of its range or an id that no table has, a text empty or long, a list empty.
///
///     server.change = OddData(seed, 20);
class OddData {
public:
    /// So many values in ten thousand.
    OddData(uint32_t seed, int share) : random_(seed), share_(share) {}

    void operator()(Any& value) { change(typeOf<Any>(), &value); }
    void change(const Type& type, void* value);

    int made = 0; // so far

private:
    bool isDue()
    {
        bool is = below(10'000) < share_;
        made += is;
        return is;
    }
    int below(size_t end) { return int(random_() % end); }
    void changeAny(Any& value);
    void changeList(const Type& type, void* list);
    void changeMap(const Type& type, void* map);
    void changePointer(const Type& type, void* pointer);
    void changeObject(const Type& type, void* object);

    std::mt19937 random_;
    int share_;
};

} // namespace StandIn
