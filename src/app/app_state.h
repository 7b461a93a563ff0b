#pragma once
#include "foundation/events/game_events.h"

namespace TQ {

/// What the client is doing as a whole: signing in, or playing.
class IAppState {
public:
    virtual ~IAppState() = default;
    virtual AppStateType state() const = 0;
    virtual EventAgent& Event() = 0; // new at every entry
    virtual void Enter(const Any& p) = 0;
    virtual void Level() = 0; // leaves it
    virtual void Update() = 0;
};

/// Tells the client when a state begins and ends.
class AppStateBase : public IAppState, public Referable {
public:
    explicit AppStateBase(AppStateType state) : state_(state) {}

    AppStateType state() const override { return state_; }
    EventAgent& Event() override { return *event_; }
    void Enter(const Any& p) override;
    void Level() override;
    void Update() override;

    // Places for the states, and for scripts.
    virtual void OnEnter(const Any& p);
    virtual void OnLevel();
    virtual void OnUpdate();

private:
    AppStateType state_;
    std::unique_ptr<EventAgent> event_ = std::make_unique<EventAgent>();

public:
    REFLECT(AppStateBase, Event, state)
};

class PlayCGState final : public AppStateBase {
public:
    PlayCGState() : AppStateBase(AppStateType::PlayCG) {}
    REFLECT_DERIVED(PlayCGState, AppStateBase)
};

/// The player signs in. Any parameter, even 0, makes it a new login of a client that was in use.
class BeginLoginState final : public AppStateBase {
public:
    BeginLoginState() : AppStateBase(AppStateType::BeginLogin) {}
    void OnEnter(const Any& p) override;
    REFLECT_DERIVED(BeginLoginState, AppStateBase)
};

/// The player plays. With a true flag the role is new and begins with the first chapter.
class GameInState final : public AppStateBase {
public:
    GameInState() : AppStateBase(AppStateType::GameIn) {}
    void OnEnter(const Any& p) override;
    REFLECT_DERIVED(GameInState, AppStateBase)
};

/// Holds the state that the client is in. One that was left lives until the next update: it may be
/// what is asking for the change.
class AppStateMgr {
public:
    AppStateMgr() = default;
    AppStateMgr(const AppStateMgr&) = delete;

    AppStateType curState() const;
    /// Throws for a type without a class, after the old state has been left.
    void Enter(AppStateType type, const Any& p = {});
    /// A state that is leaving says so.
    void Level(AppStateType type);
    void Update();
    Shared<IAppState> Create(AppStateType type);

    Shared<IAppState> currentState;

private:
    std::vector<Shared<IAppState>> left_;
};

} // namespace TQ
