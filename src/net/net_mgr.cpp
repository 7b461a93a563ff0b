/*
 * Routes a received message from OnMessage to its handler: FindHandler picks the request with the
 * same sn, or else the handler registered for the module and command, and Handle turns the body
 * into the type that this handler wants. Before the callback runs, CommonHandle shows the text of
 * a result code and Walk looks for costs and rewards to fire events for.
 */
#include "net/net_mgr.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/events/game_events.h"
#include "net/messages/cost.h"
#include "net/messages/result.h"
#include "net/needs.h"
#include "net/protocol_helper.h"

namespace TQ {

using NetProto::CostItemResult;
using NetProto::IResult;
using NetProto::RewardResult;

bool ShieldProto::isShield(int16_t module, int16_t cmdid)
{
    HOTFIX_STATIC(isShield, module, cmdid);
    return !std::ranges::count(Modules, module) &&
           !std::ranges::count(Protos, Combine(module, cmdid));
}

Lease letPass(int16_t module, int16_t cmdid)
{
    int32_t request = Combine(module, cmdid);
    // A request already in the list gets no lease, so the entry goes with the lease of whoever
    // added it.
    if (std::ranges::count(ShieldProto::Protos, request))
        return nullptr;
    ShieldProto::Protos.push_back(request);
    return lease([request] { std::erase(ShieldProto::Protos, request); });
}

void NetMgr::Reg(int16_t module, int16_t cmdid, NetHandler handler)
{
    HOTFIX(Reg, module, cmdid, handler);
    if (!handlers.try_emplace(Combine(module, cmdid), handler).second)
        Log::Error("module:{0} cmdid:{1} repate!",
                   handler.name.empty() ? std::to_string(module) : needs::moduleName(module),
                   cmdid);
}

void NetMgr::RegHot(int16_t module, int16_t cmdid, NetHandler handler)
{
    HOTFIX(RegHot, module, cmdid, handler);
    handlers.insert_or_assign(Combine(module, cmdid), std::move(handler));
}

void NetMgr::AddMessageRec(int64_t sn, NetHandler handler, bool isShowWaiting)
{
    HOTFIX(AddMessageRec, sn, handler, isShowWaiting);
    RPCHandler.emplace(sn, Request{isShowWaiting ? needs::waiting() : nullptr, std::move(handler)});
}

std::optional<NetHandler> NetMgr::TakeRequest(const Network::Packet& packet)
{
    // Taking the entry out ends its wait lease on return, before the callback runs. A second reply
    // with the same sn finds nothing.
    auto request = RPCHandler.extract(packet.sn);
    if (request.empty()) {
        Log::Error("sn:{0} module:{1} cmd:{2} 查找处理回调失败!", packet.sn, packet.moduleid,
                   packet.cmdid);
        return {};
    }
    return std::move(request.mapped().handler);
}

std::optional<NetHandler> NetMgr::FindHandler(const Network::Packet& packet)
{
    // A reply whose request is gone, such as one that comes after Release, falls through to the
    // handler registered for its key.
    if (packet.sn > 0)
        if (auto handler = TakeRequest(packet))
            return handler;
    auto at = handlers.find(Combine(packet.moduleid, packet.cmdid));
    if (at != handlers.end())
        return at->second; // a copy: the handler may end in Destroy
    Log::Error("moduleid:{0} cmdid:{1} not find handler!", packet.moduleid, packet.cmdid);
    return {};
}

/// The code as it is wanted, bare or in a wrapper; none if neither is.
static Any codeAs(const Type& wanted, int32_t code)
{
    Any reply = Any::make(wanted);
    if (auto result = reply.as<IResult>())
        result->code = code;
    else if (auto bare = reply.get<int32_t>())
        *bare = code;
    else
        return {};
    return reply;
}

bool NetMgr::OnMessage(const Network::Packet& packet, ByteView body)
{
    HOTFIX(OnMessage, packet, body);
    // Must come before FindHandler, which removes the request. A failure gives false only for an
    // awaited reply; a push that fails still gives true.
    bool isAwaited = RPCHandler.contains(packet.sn);
    auto handler = FindHandler(packet);
    if (!handler)
        return true;
    try {
        bool isUnanswered = packet.isError && (body.empty() || body[0] == Types::NULL_);
        if (!isUnanswered)
            return Handle(packet, *handler, body) || !isAwaited;
        Any failure = codeAs(*handler->type, -1); // an empty body would read as success
        if (failure.isNone())
            return !isAwaited;
        CommonHandle(packet.moduleid, packet.cmdid, failure);
        return handler->Invoke(failure) || !isAwaited;
    } catch (const std::exception& error) {
        Log::Error("module:{0} cmd:{1} handler invoke error!", packet.moduleid, packet.cmdid);
        Log::Exception(error);
        return !isAwaited;
    }
}

bool NetMgr::Handle(const Network::Packet& packet, const NetHandler& handler, ByteView body)
{
    Any data;
    try {
        data = ProtocolHelper::DeserializeObject(*handler.type, body);
    } catch (const BadBody&) {
        // HandleOther has already run CommonHandle on the body, so this path goes straight to the
        // callback. Without a usable code the error goes on to OnMessage.
        Any code = HandleOther(packet, *handler.type, body);
        if (code.isNone())
            throw;
        return handler.Invoke(code);
    }
    CommonHandle(packet.moduleid, packet.cmdid, data);
    return handler.Invoke(data);
}

/// What does not fit may still hold a code that the player wants to hear of. Servers send that of a
/// reply bare or in a wrapper: the answer has it as it is wanted, or is none.
Any NetMgr::HandleOther(const Network::Packet& packet, const Type& wanted, ByteView body)
{
    Any other = ProtocolHelper::DeserializeObject(typeOf<Any>(), body);
    CommonHandle(packet.moduleid, packet.cmdid, other);
    auto result = other.as<IResult>();
    auto code = result ? &result->code : other.get<int32_t>();
    // If a bare int32_t is wanted and a wrapper with code 5 arrives, the answer is a bare 5; the
    // other way round it is a wrapper holding 5.
    return code && packet.cmdid > 0 ? codeAs(wanted, *code) : Any();
}

void NetMgr::CommonHandle(int16_t moduleid, int16_t cmdid, const Any& data)
{
    HOTFIX(CommonHandle, moduleid, cmdid, data);
    const Type* type = &data.type();
    void* value = const_cast<void*>(data.data());
    if (type->pointer) {
        value = type->pointer->get(value);
        type = &type->element();
    }
    if (auto result = data.as<IResult>()) {
        ShowResult(moduleid, cmdid, result->code);
        auto content = type->field("content");
        value = content->at(value);
        type = &content->type();
    } else if (auto code = data.get<int32_t>()) {
        ShowResult(moduleid, cmdid, *code);
    }
    Walk(*type, value);
}

void NetMgr::ShowResult(int16_t moduleid, int16_t cmdid, int32_t code)
{
    HOTFIX(ShowResult, moduleid, cmdid, code);
    if (cmdid < 1 || code == 0)
        return;
    auto text = needs::resultText(code, moduleid, cmdid);
    if (!text)
        return;
    needs::toast(text->empty() ? Lang::To("{0}没有配置提示信息!", code) : *text);
}

/// The fields of a class that hold costs or rewards.
struct NetMgr::Parts {
    struct Part {
        const Type* type;
        ptrdiff_t offset;
    };
    std::vector<Part> costs, rewards;
};

// Searches a value for costs and rewards by recursion. These two are tested before the general
// record case, because they are what is looked for and need no search of their own fields. Of a
// map only the values are searched, not the keys.
void NetMgr::Walk(const Type& type, void* value)
{
    if (!value)
        return;
    if (type.is(typeOf<CostItemResult>())) {
        OnCost(*static_cast<CostItemResult*>(value));
    } else if (type.is(typeOf<RewardResult>())) {
        OnReward(*static_cast<RewardResult*>(value));
    } else if (type.kind == Kind::Any) {
        auto& any = *static_cast<Any*>(value);
        Walk(any.type(), any.data());
    } else if (type.pointer) {
        Walk(type.element(), type.pointer->get(value));
    } else if (type.list) {
        for (size_t i = 0; i < type.list->size(value); ++i)
            Walk(type.element(), type.list->at(value, i));
    } else if (type.map) {
        type.map->each(value, [&](const void*, void* item) { Walk(type.element(), item); });
    } else if (type.kind == Kind::Object) {
        WalkParts(type, value);
    }
}

void NetMgr::WalkParts(const Type& type, void* record)
{
    auto& parts = PartsOf(type, record);
    // Costs go before rewards whatever the order of the fields: SectDonationVo declares
    // rewardResults first, yet its costItemResults are walked first.
    for (auto list : {&parts.costs, &parts.rewards})
        for (auto& [partType, offset] : *list)
            Walk(*partType, static_cast<char*>(record) + offset);
}

// Works out once per type where its costs and rewards lie, and reuses the offsets for later
// records. It looks through one pointer or list only: of StoreBuyVo it keeps costResults and
// rewardResults but not vo, so a nested record is not searched.
const NetMgr::Parts& NetMgr::PartsOf(const Type& type, void* record)
{
    auto& known = crs[&type];
    if (known)
        return *known;
    known = std::make_shared<Parts>();
    type.eachField([&](const Field& field) {
        const Type* inner = &field.type();
        if (inner->pointer || inner->list)
            inner = &inner->element();
        bool isCost = inner == &typeOf<CostItemResult>();
        if (field.fixed || (!isCost && inner != &typeOf<RewardResult>()))
            return;
        // The field may belong to a base class, so its address is found through the owner's part
        // of the record and then turned into a distance from the record's start.
        void* at = field.at(castObject(record, type, *field.owner));
        auto& parts = isCost ? known->costs : known->rewards;
        parts.push_back({&field.type(), static_cast<char*>(at) - static_cast<char*>(record)});
    });
    return *known;
}

void NetMgr::OnCost(const CostItemResult& cost)
{
    HOTFIX(OnCost, cost);
    EventSet::Global().FireEvent(cost.type, cost);
}

void NetMgr::OnReward(const RewardResult& reward)
{
    HOTFIX(OnReward, reward);
    // A mailed reward gives a toast only; listeners for its type get no event.
    if (reward.mail)
        needs::toast(Lang::To("包裹空间不足，请查看邮箱"));
    else
        EventSet::Global().FireEvent(reward.type, reward);
}

void NetMgr::StopWaiting()
{
    HOTFIX(StopWaiting);
    // Only the leases go; the requests remain, and their replies still reach the callbacks.
    for (auto& [number, request] : RPCHandler)
        request.wait = nullptr;
}

void NetMgr::Release()
{
    HOTFIX(Release);
    // RPCHandler is already empty when the old requests are destroyed, so whatever their
    // destruction sets off finds none in flight.
    std::exchange(RPCHandler, {}).clear();
}

void NetMgr::Destroy()
{
    HOTFIX(Destroy);
    Release();
    handlers.clear();
    // The next GetNextSN gives 2 again. The offsets in crs stay, since they depend on the types
    // alone.
    lastSN = 1;
}

} // namespace TQ
