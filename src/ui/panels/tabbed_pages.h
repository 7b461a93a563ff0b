#pragma once
#include "foundation/log/log.h"
#include "ui/state/state_toggle.h"

namespace TQ::UI {

/// A page that has a tab, which looks selected in state 1.
class PageWithTab : public Component {
public:
    Ptr<StateRoot> ToggleBtn() const; // the tab
    void SetVisible(bool visible);    // selects it or not
    bool IsVisible() const;

    Ref<StateRoot> stateRoot; // its tab

    REFLECT_DERIVED(PageWithTab, Component, stateRoot, ToggleBtn, SetVisible, IsVisible)
};

/// The pages of a panel, one of which is shown. Each has a record in the panel's list, its type,
/// and the state root of its tab.
template <class Record>
class TabbedPages {
public:
    using Page = std::remove_reference_t<decltype(*Record().Get())>;

    /// The first of that type; null if there is none.
    Ptr<const Record> Get(std::string_view type) const
    {
        for (auto& record : PageList)
            if (record.Get()->pageType() == type)
                return &record;
        return nullptr;
    }
    Ptr<Page> GetShowPage() const { return Current.Get(); } // null: none is shown

    std::vector<Record> PageList; // in the order of the tabs
    Record Current;               // the one that is shown
    std::string CurrentPage;      // its type, or that of the next

protected:
    /// Without those that the template names in vain, which go to the log.
    void dropMissing(const Component& panel)
    {
        for (size_t i = 0; i < PageList.size();) {
            if (PageList[i].Get()) {
                ++i;
                continue;
            }
            Log::Error("{0} Type Page index:{1} Null!", panel.type().shortName(), i);
            PageList.erase(PageList.begin() + ptrdiff_t(i));
        }
    }

    /// The last of that type. All others are left.
    template <class F>
    Ptr<Page> choose(std::string_view type, F leave)
    {
        Ptr<Page> chosen;
        for (auto& record : PageList)
            if (record.Get()->pageType() == type)
                chosen = record.Get();
            else
                leave(*record.Get());
        return chosen;
    }

    void makeCurrent(Page& page)
    {
        Current.Set(&page);
        CurrentPage = page.pageType();
        page.ToggleBtn()->SetCurrentState(1, false);
    }
};

} // namespace TQ::UI
