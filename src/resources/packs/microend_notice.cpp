// The part of MicroendPack that tells the player when downloads fail.
#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/answer.h"
#include "engine/scene/scene.h"
#include "foundation/log/log.h"
#include "foundation/time/frame_timer.h"
#include "resources/gui_hook.h"
#include "resources/needs.h"
#include "resources/packs/microend_pack.h"
#include "resources/update/early_texts.h"
#include "resources/update/start_init.h"

namespace Tovu {

static std::string failureText(bool isDisk)
{
    return early::text(isDisk ? early::noRoom : "资源下载失败，请检查网络之后重试!");
}

Routine MicroendPack::waitForPlayer(bool isDisk)
{
    Answer<> again;
    isDiskFull = isDisk;
    BeginNetCheck(again);
    co_await again;
}

void MicroendPack::BeginNetCheck(std::function<void()> retry)
{
    HOTFIX_STATIC(BeginNetCheck, retry);
    onNetSucce.push_back(std::move(retry));
    if (onNetSucce.size() > 1)
        return;
    keepNotice();
    XTools::TimerMgrObj::Instance()->AddLateUpdate(keepNotice);
}

/// Shows the notice again if anything has taken it away. True as long as somebody waits for it.
bool MicroendPack::keepNotice()
{
    if (onNetSucce.empty())
        return false;
    if (isNoticeShown && isNoticeShown())
        return true;
    isNoticeShown = nullptr;
    if (!StartInit::current) { // whose screen covers all dialogs
        isNoticeShown = needs::oneButton(needs::translate("资源更新"), failureText(isDiskFull),
                                         needs::translate("确定"), false, OnNetSucce);
        freeScreen = needs::liftBlocker(); // the client may be waiting for this very download
    }
    if (!isNoticeShown)
        isNoticeShown = drawNotice();
    return true;
}

std::function<bool()> MicroendPack::drawNotice()
{
    SceneObject& notice = SceneObject::create("netcheckgui");
    notice.keep();
    notice.add<TQ::GUIHOOK>().ondraw = [notice = Ref(&notice)] {
        Vector2 screen = screen::size();
        gui::label(ToScenePoint({0, 0}, {300, 50}, screen), failureText(isDiskFull));
        if (!gui::button(ToScenePoint({0, 100}, {200, 50}, screen), early::text("确定")))
            return;
        OnNetSucce();
        notice->destroy();
    };
    return [notice = Ref(&notice)] { return bool(notice); };
}

void MicroendPack::OnNetSucce()
{
    HOTFIX_STATIC(OnNetSucce);
    isNoticeShown = nullptr;
    freeScreen = nullptr;
    for (auto& retry : std::exchange(onNetSucce, {}))
        Log::Guard(retry);
}

Rect MicroendPack::ToScenePoint(Vector2 center, Vector2 size, Vector2 screen)
{
    HOTFIX_STATIC(ToScenePoint, center, size, screen);
    Vector2 corner = screen * 0.5f + center - size * 0.5f;
    return {corner.x, corner.y, size.x, size.y};
}

} // namespace Tovu
