#include "client/screen_test.h"

#include "foundation/log.h"
#include "ui/widgets/item_tile_view.h"

using namespace TQ::UI;

namespace {

struct EveryPanel : ScreenTest {
    /// Without those that are only the base of others, or of scripts' panels.
    static std::vector<std::string_view> names()
    {
        std::vector<std::string_view> all;
        for (auto type : registeredTypes()) {
            auto isDerived = [&](auto other) { return other != type && other->is(*type); };
            if (type->is(typeOf<UIPanelBase>()) && type->shortName() != "HotTablePanel" &&
                std::ranges::none_of(registeredTypes(), isDerived))
                all.push_back(type->shortName());
        }
        return all;
    }
};

} // namespace

/// Scripts, tables and links open panels by name, with whatever they like, and fill their lists.
TEST_F(EveryPanel, HasATemplateAndBearsAnyArgument)
{
    for (auto callersMistake : {"Source:BadValue", "不存在id:0", "不存在id:-7"})
        allowError(callersMistake);
    enter();
    auto& ui = *UISystem::instance;
    ASSERT_GT(names().size(), 80u);
    const Any nonsense[] = {Any(), Any("nonsense"), Any(-7), Any(AnyList{Any(), 0.5})};
    size_t rows = 0;
    for (auto name : names()) {
        if (name == "DialogPanel") // always there
            continue;
        for (const Any& args : nonsense) {
            ui.ShowPanel(name, args, false);
            ASSERT_TRUE(client.until([&] { return !ui.IsLoading(); })) << name;
            ASSERT_TRUE(UISystem::Get(name)) << name;
            client.frames(2);
            for (auto row : UISystem::Get(name)->object().allInChildren<ItemComponentBase>(true)) {
                Log::Guard([&] { row->SetData(args); });
                ++rows;
            }
            ui.HidePanel(name, false);
        }
    }
    EXPECT_GT(rows, 200u);
}
