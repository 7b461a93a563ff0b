#include "foundation/codes/name_hash.h"

#include "engine/text/utf.h"

int32_t nameHash(std::string_view name)
{
    uint32_t sums[2] = {5381, 5381}; // of the units at even and at odd places
    int place = 0;
    for (char16_t unit : toUtf16(name)) {
        if (!unit)
            break;
        sums[place] = (sums[place] * 33) ^ unit;
        place ^= 1;
    }
    return int32_t(sums[0] + sums[1] * 1'566'083'941u);
}
