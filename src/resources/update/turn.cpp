#include "resources/update/turn.h"

#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "resources/update/early_texts.h"
#include "resources/update/start_init.h"

bool takeTurn(const std::string& folder, File* turn)
{
    bool isMine = true;
    Log::Guard([&] {
        if (!*turn) {
            files::createFolder(folder);
            *turn = File(folder);
        }
        isMine = turn->tryLock();
    });
    return isMine;
}

/// No thread waits here: the player may close the window.
Routine waitForTurn(File* turn)
{
    auto& screen = Tovu::StartInit::current;
    const std::string before = screen ? screen->text->text() : "";
    bool hasWaited = false;
    while (!takeTurn(ResourcesPath::LocalBasePath(), turn)) {
        if (screen)
            screen->UpdateSliderAndText(
                early::text("游戏正在另一个窗口中更新，请等它完成，或将它关闭！"), -1);
        hasWaited = true;
        co_await nextFrame;
    }
    if (hasWaited && screen)
        screen->UpdateSliderAndText(before, -1);
}
