#pragma once
#include "battle/models/model_base.h"
#include "foundation/events/event_set.h"

namespace TQ {

class IBindSys;

/// What can be told to the parts of a title.
enum class TitleSetEvent : int32_t {
    TaskFlag,    // int32_t: a state
    ChatContent, // std::string
    TeamLeader,
    BattleFlag // bool
};

/// What stands over an actor's head. By itself it shows nothing.
///
///     model->title()->SetName("Wolf");
///     model->title()->SetEvent(TitleSetEvent::ChatContent, "Grr!");
class ITitle {
public:
    virtual ~ITitle() = default;

    virtual void Init(Ptr<IModel> model) { this->model = model; }
    virtual void Destroy() {}
    virtual Ptr<SceneObject> root() const { return nullptr; }
    // The systems that can keep it in its place:
    virtual Ptr<IBindSys> t2d() const { return nullptr; }
    virtual Ptr<IBindSys> t3d() const { return nullptr; }
    virtual bool IsActive() const { return false; }
    virtual void SetActive(bool) {}
    virtual void SetName(const std::string&) {}
    virtual void SetTitle(const std::string&) {} // a second line; empty: none

    void SetEvent(TitleSetEvent kind, const Any& value);
    template <class F>
    CommonBase::IConnection Subscribe(TitleSetEvent kind, F handler)
    {
        return Event.Subscribe(int32_t(kind), std::move(handler));
    }

    Ref<IModel> model;

private:
    CommonBase::EventSet<int32_t> Event;

    REFLECT(ITitle, model, root, t2d, t3d, IsActive, SetActive, SetName, SetTitle, Init, Destroy)
};

/// Of actors without one.
class EmptyTitle final : public ITitle, public Referable {};

/// A part of a title that listens to it; anywhere in its template.
class ITitleSetEvent {
public:
    virtual void Init(ITitle& title) = 0;

protected:
    ~ITitleSetEvent() = default;
};

} // namespace TQ
