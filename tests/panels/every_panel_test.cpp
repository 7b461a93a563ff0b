#include "client/screen_test.h"

#include "foundation/log/log.h"
#include "ui/widgets/item_tile_view.h"

using namespace TQ::UI;

using EveryPanel = ScreenTest;

/// Scripts, tables and links open panels by name, with whatever they like, and fill their lists.
TEST_F(EveryPanel, HasATemplateAndBearsAnyArgument)
{
    for (auto callersMistake :
         {"Source:BadValue", "没有找到对应章节的卡组", "不存在id:0", "不存在id:-7"})
        allowError(callersMistake);
    enter();
    auto& ui = *UISystem::instance;
    ASSERT_GT(panelNames().size(), 80u);
    const Any nonsense[] = {Any(), Any("nonsense"), Any(-7), Any(AnyList{Any(), 0.5})};
    size_t rows = 0;
    for (auto name : panelNames()) {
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
