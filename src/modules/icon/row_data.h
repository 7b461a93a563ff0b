/*
 * Lets a derived class describe its appearance by one config row: it overrides look(), as ItemData
 * does with lookOf, and the getters do the rest.
 */
#pragma once
#include "modules/icon/icon_data.h"

namespace TQ {

/// A thing that looks as its row says.
class RowData : public IconDataBase {
public:
    using IconDataBase::IconDataBase;

    std::string GetIcon() const override;
    std::string GetIconBG() const override;
    std::string GetTipsBG() const override;
    std::string GetName() const override;
    std::string GetDesc() const override;

protected:
    /// What the row holds.
    struct Look {
        // References into the row, so a Look must not outlive it.
        const std::string &icon, &name, &describe;
        int32_t quality;
    };
    // Bound to describe when a row has none; a temporary would be gone once lookOf returns.
    static inline const std::string NOTHING;

    template <class Row>
    static Look lookOf(const Row& row)
    {
        if constexpr (requires { row.describe; })
            return {row.icon, row.name, row.describe, row.quality};
        else
            return {row.icon, row.name, NOTHING, row.quality};
    }
    virtual Look look() const = 0;

    REFLECT_DERIVED(RowData, IconDataBase)
};

} // namespace TQ
