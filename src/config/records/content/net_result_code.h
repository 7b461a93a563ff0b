#pragma once
#include "config/table.h"

namespace Config {

/// What the player reads when the server refuses a request, and which requests' modules say it
/// themselves.
struct NetResultCodeLO : Table<NetResultCodeLO, int32_t> {
    /// Written as "&" for all requests, "&21" for those of module 21, "&21:3" for its command 3, or
    /// several of these in a row.
    struct Filter {
        bool isAll = false;
        std::vector<int16_t> modules;
        std::vector<std::pair<int16_t, int16_t>> ids; // module and command

        Filter() {} // so that `optional` finds it below
        /// A pair that holds no numbers throws.
        static Filter Init(std::string_view text);
        bool isFilter(int16_t module, int16_t command) const;
    };

    int32_t id = 0;
    mutable LangText content; // or a filter, until it is first asked
    LangText desc;
    mutable std::optional<Filter> filter;
    REFLECT(NetResultCodeLO, id, content, desc)

    /// The text to show, maybe empty; none if this request's module speaks for itself.
    std::optional<std::string> isHandle(int16_t module, int16_t command) const;

private:
    void parseFilter() const;
};

} // namespace Config
