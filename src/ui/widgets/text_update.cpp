#include "ui/widgets/text_update.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "engine/time/clock.h"

void TextUpdate::Update()
{
    HOTFIX(Update);
    totalTime += Clock::deltaTime();
    if (totalTime < speed)
        return;
    totalTime = 0;
    std::string_view rest = std::string_view(add).substr(current);
    if (rest.empty()) {
        current = 0;
        return;
    }
    takeCharacter(rest);
    current = add.size() - rest.size();
}

void AutoTextUpdate::Begin(std::function<void(const std::string&)> action)
{
    HOTFIX(Begin, action);
    End();
    this->action = std::move(action);
    frameUpdate = XTools::TimerMgrObj::Instance()->AddLateUpdate(
        [self = Ref(this)] { return self->UpdateByFrame(); });
}

bool AutoTextUpdate::UpdateByFrame()
{
    HOTFIX(UpdateByFrame);
    Update();
    if (auto call = action) // which may end or delete this
        call(GetCurrent());
    return true;
}

void AutoTextUpdate::End()
{
    HOTFIX(End);
    frameUpdate.end();
    action = nullptr;
}
