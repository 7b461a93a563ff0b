#pragma once
#include "engine/scene/ref.h"
#include "foundation/events/game_events.h"
#include "net/login_socket.h"

namespace TQ {

/// A feature as its manager sees it: the steps of its life, in their order.
class IModule : public Referable {
public:
    virtual ~IModule() = default;
    virtual void SetModuleType(const std::string& type, int16_t id) = 0;
    virtual void Awake(LoginSocket& loginSocket) = 0;
    /// Both get the module's part of the login snapshot; Start once all modules have had theirs.
    virtual void ServerSync(const Any& data) = 0;
    virtual void Start(const Any& data) = 0;
    virtual void Release() = 0;

    std::string moduleType; // the short name of its class
    int16_t id = 0;         // on the wire

    REFLECT(IModule, moduleType, id)
};

/// The base of every feature. Its factory makes it, registers its push handlers, sets the static
/// `instance` of its class and wakes it:
///
///     class SignModule : public SignFacade {
///     public:
///         static constexpr int16_t MODULE = 33;
///         static inline std::shared_ptr<SignModule> instance; // the old one until the next comes
///         void onRec_sign(int32_t day);
///         static constexpr std::tuple pushes{NetCmd{-1, &SignModule::onRec_sign}};
class ModuleBase : public IModule {
public:
    void SetModuleType(const std::string& type, int16_t id) override;
    void Awake(LoginSocket& loginSocket) override;
    void ServerSync(const Any& data) override;
    void Start(const Any& data) override;
    void Release() override;

    // Places for the features, and for scripts.
    virtual void OnAwake();
    virtual void OnServerSync(const Any& data);
    virtual void OnStart(const Any& data);
    virtual void OnRelease();

    /// The callback gets the reply, a NetProto::Result of its content as a rule.
    template <class Reply>
    void Send(int32_t cmdid, const Any& data, std::function<void(const Reply&)> callback)
    {
        loginSocket_->SendRequest<Reply>(id, int16_t(cmdid), data, std::move(callback));
    }

    EventAgent Event; // ends with the module
    bool isDestroy = false;

private:
    Ref<LoginSocket> loginSocket_;

    REFLECT_DERIVED(ModuleBase, IModule, Event, isDestroy)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ModuleBase);
