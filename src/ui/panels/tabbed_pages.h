#pragma once
#include "foundation/log.h"
#include "ui/state/state_toggle.h"

namespace TQ::UI {

/// The pages of a panel, one of which is shown, and the tabs that choose them. A page has its type
/// and the state root of its tab.
template <class Page>
class TabbedPages {
public:
    /// The first of that type; null if there is none.
    Ptr<Page> Get(std::string_view type) const
    {
        for (auto& page : PageList)
            if (page->pageType() == type)
                return page.get();
        return nullptr;
    }

    std::vector<Ref<Page>> PageList; // in the order of the tabs
    Ref<Page> Current;               // the one that is shown
    std::string CurrentPage;         // its type, or that of the next
    StateToggleInfo stateToggle;

protected:
    /// Without those that the template names in vain, which go to the log.
    void dropMissing(const Component& panel)
    {
        for (size_t i = 0; i < PageList.size();) {
            if (PageList[i]) {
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
        for (auto& page : PageList)
            if (page->pageType() == type)
                chosen = page.get();
            else
                leave(*page);
        return chosen;
    }

    void makeCurrent(Page& page)
    {
        Current = &page;
        CurrentPage = page.pageType();
        page.stateRoot->SetCurrentState(1, false);
    }
};

} // namespace TQ::UI
