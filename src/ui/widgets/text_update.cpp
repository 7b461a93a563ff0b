#include "ui/widgets/text_update.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "engine/time/clock.h"

TextUpdate::TextUpdate(std::string text, std::string add, float speed)
    : text(std::move(text)), add(std::move(add)), speed(speed)
{
    HOTFIX_CTOR(this->text, this->add, speed);
}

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

AutoTextUpdate::AutoTextUpdate(const std::string& text, const std::string& add, float speed)
    : TextUpdate(text, add, speed)
{
    HOTFIX_CTOR(text, add, speed);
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
