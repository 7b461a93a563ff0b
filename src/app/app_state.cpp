/*
 * Switches the client from one app state to the next. AppStateMgr::Enter() leaves the old state,
 * creates the new one, makes it current and enters it. AppStateBase adds the events for begin and
 * end around the OnEnter() and OnLevel() that a state overrides, and reports back to the manager
 * on leaving.
 */
#include "app/app_state.h"

#include "app/app.h"
#include "app/needs.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/text.h"

namespace TQ {

void AppStateBase::Enter(const Any& p)
{
    HOTFIX(Enter, p);
    // Replaced before OnEnter(), so whatever that registers belongs to this entry. The event
    // follows OnEnter(), when the state is set up.
    event_ = std::make_unique<EventAgent>();
    OnEnter(p);
    EventSet::Global().FireEvent(StateEvent::Begin, state_, Ref(this));
}

void AppStateBase::Level()
{
    HOTFIX(Level);
    event_->Release();
    OnLevel();
    EventSet::Global().FireEvent(StateEvent::End, state_, Ref(this));
    App::my->appStateMgr.Level(state_);
}

void AppStateBase::Update()
{
    HOTFIX(Update);
    OnUpdate();
}

void AppStateBase::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
}

void AppStateBase::OnLevel()
{
    HOTFIX(OnLevel);
}

void AppStateBase::OnUpdate()
{
    HOTFIX(OnUpdate);
}

void BeginLoginState::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    App::my->socket->Close();
    // Relogin() clears away the former session before the panel is requested below.
    if (!p.isNone())
        App::my->Relogin();
    needs::showPanel("LoginPanel", {}, true);
}

void GameInState::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    // Yields null when p holds no bool, so a missing flag counts as an existing role.
    auto isNewRole = p.get<bool>();
    if (!isNewRole || !*isNewRole)
        return needs::showPanel("MainPanel", {}, true);
    needs::beginChapter(0);
    needs::reportNewbie();
}

AppStateType AppStateMgr::curState() const
{
    HOTFIX(curState);
    return currentState ? currentState->state() : AppStateType::Null;
}

void AppStateMgr::Enter(AppStateType type, const Any& p)
{
    HOTFIX(Enter, type, p);
    if (auto old = currentState) {
        left_.push_back(old);
        old->Level();
        // Level() normally clears this already through the callback; this line covers a state that
        // did not report.
        currentState = nullptr;
    }
    auto entered = Create(type);
    // Set before Enter(), so curState() is right inside OnEnter(). The local pointer keeps the
    // state alive if OnEnter() changes to another.
    currentState = entered;
    entered->Enter(p);
}

void AppStateMgr::Level(AppStateType type)
{
    HOTFIX(Level, type);
    // A late report from an earlier state of another type must not clear the present one.
    if (type == curState())
        currentState = nullptr;
}

void AppStateMgr::Update()
{
    HOTFIX(Update);
    left_.clear();
    // The copy keeps the state alive while its own update leaves it.
    if (auto current = currentState)
        current->Update();
}

Shared<IAppState> AppStateMgr::Create(AppStateType type)
{
    HOTFIX(Create, type);
    switch (type) {
    case AppStateType::PlayCG:
        return std::make_shared<PlayCGState>();
    case AppStateType::BeginLogin:
        return std::make_shared<BeginLoginState>();
    case AppStateType::GameIn:
        return std::make_shared<GameInState>();
    default:
        throw std::runtime_error(filled("error state:{0}", type));
    }
}

} // namespace TQ
