#pragma once
#include "engine/reflection/hotfix.h"
#include "engine/reflection/need.h"
#include "foundation/values/netenums.h"
#include "net/net_handler.h"
#include "net/packet.h"

namespace TQ {

namespace NetProto {
struct CostItemResult;
struct RewardResult;
} // namespace NetProto

/// Decides which requests show the waiting spinner.
struct ShieldProto {
    // Those that don't:
    static inline std::vector<int16_t> Modules{0};
    static inline std::vector<int32_t> Protos; // single requests, by key

    /// True when it shows.
    static bool isShield(int16_t module, int16_t cmdid);
    REFLECT(ShieldProto, Modules, Protos)
};

/// Until that ends, such requests neither show the spinner nor block the screen.
Lease letPass(int16_t module, int16_t cmdid);

/// Hands each received message to whoever waits for it, after what all replies share: the text of
/// a failure, and an event for each cost and reward inside.
class NetMgr {
public:
    static int32_t Combine(int16_t module, int16_t cmdid) { return TQ::Combine(module, cmdid); }

    /// For the pushes of a module. The first one stays.
    void Reg(int16_t module, int16_t cmdid, NetHandler handler);
    template <class T>
    void Reg(int16_t module, int16_t cmdid, std::function<void(const T&)> fun)
    {
        Reg(module, cmdid, NetHandler::Typed<T>(std::move(fun)));
    }
    /// For scripts: takes the place of an earlier one.
    void RegHot(int16_t module, int16_t cmdid, NetHandler handler);

    /// The first one is 2. Pushes have 0.
    int64_t GetNextSN() { return ++lastSN; }
    void AddMessageRec(int64_t sn, NetHandler handler, bool isShowWaiting);
    /// False if whoever waits for this reply could not make use of it.
    bool OnMessage(const Network::Packet& packet, ByteView body);
    void CommonHandle(int16_t moduleid, int16_t cmdid, const Any& data);

    /// Forgets the requests in flight. Their callbacks never run.
    void Release();
    /// Forgets everything: the modules register again.
    void Destroy();

    bool IsAwaitingReply() const { return !RPCHandler.empty(); }
    /// What was asked so far no longer shows the spinner or blocks the screen.
    void StopWaiting();

private:
    struct Request {
        Lease wait; // none for those that don't show
        NetHandler handler;
    };
    struct Parts;

    std::optional<NetHandler> FindHandler(const Network::Packet& packet);
    std::optional<NetHandler> TakeRequest(const Network::Packet& packet);
    bool Handle(const Network::Packet& packet, const NetHandler& handler, ByteView body);
    Any HandleOther(const Network::Packet& packet, const Type& wanted, ByteView body);
    void ShowResult(int16_t moduleid, int16_t cmdid, int32_t code);
    void Walk(const Type& type, void* value);
    void WalkParts(const Type& type, void* record);
    const Parts& PartsOf(const Type& type, void* record);
    void OnCost(const NetProto::CostItemResult& cost);
    void OnReward(const NetProto::RewardResult& reward);

    std::unordered_map<int32_t, NetHandler> handlers;
    std::unordered_map<int64_t, Request> RPCHandler;
    std::atomic<int64_t> lastSN = 1;
    std::unordered_map<const Type*, Shared<Parts>> crs;
};

} // namespace TQ
