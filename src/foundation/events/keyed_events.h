#pragma once
#include "engine/scene/ptr.h"
#include "foundation/events/event_set.h"

namespace TQ {

/// Where the typed forms of an event set or an agent lead to.
class KeyedEvents {
public:
    using IConnection = CommonBase::IConnection;

    virtual IConnection subscribeKey(uint64_t key, const CommonBase::Call& handler) = 0;
    virtual void fireKey(uint64_t key) = 0;
    virtual void fireKey(uint64_t key, const Any& argument) = 0;

protected:
    ~KeyedEvents() = default;

    /// A plain handler, of the argument or of nothing.
    template <class F>
    IConnection hear(uint64_t key, F handler)
    {
        return subscribeKey(key, CommonBase::plainCall(std::move(handler)));
    }
};

/// The set behind such forms.
class KeyedEventSet : public KeyedEvents {
public:
    CommonBase::EventSet<uint64_t>& E() { return eventSet; }
    bool isMuted() const { return eventSet.isMuted; }
    void setMuted(bool muted) { eventSet.isMuted = muted; }
    void removeAllEvents();

    IConnection subscribeKey(uint64_t key, const CommonBase::Call& handler) override;
    void fireKey(uint64_t key) override;
    void fireKey(uint64_t key, const Any& argument) override;

private:
    CommonBase::EventSet<uint64_t> eventSet;
};

/// What one owner hears of a set; it ends with the owner or by `Release`.
class KeyedEventAgent : public KeyedEvents {
public:
    KeyedEventAgent() = default;
    KeyedEventAgent(const KeyedEventAgent&) = delete;
    ~KeyedEventAgent() { Release(); }

    void Release();

    IConnection subscribeKey(uint64_t key, const CommonBase::Call& handler) override;
    void fireKey(uint64_t key) override;
    void fireKey(uint64_t key, const Any& argument) override;

    std::vector<IConnection> Connects;

private:
    /// The present set; null for none, of which nothing is heard.
    virtual Ptr<KeyedEvents> heardSet() = 0;
};

} // namespace TQ
