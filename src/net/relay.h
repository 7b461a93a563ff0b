#pragma once
#include "engine/math.h"
#include "engine/reflection/hotfix.h"

/// Objects that send each other messages through the game server.
namespace TQ::Desc {

struct ISObj {
    virtual ~ISObj() = default;
    virtual int64_t id() const = 0;
    virtual void Send(ByteView bytes) = 0;
};

struct PosSync {
    virtual ~PosSync() = default;
    virtual void SendSync(Vector2 position, float angle, float speed) = 0;
    virtual void NotifySync(int64_t target, Vector2 position, float angle, float speed) = 0;
};

class NetHandler {};

/// Sends messages that begin with the id of the object they are for.
class Server {
public:
    void Send(int64_t target, ByteView bytes, int32_t start, int32_t length);
    /// Reads the id. Nobody delivers messages to objects yet.
    void OnRec(ByteView data);

    std::unordered_map<int64_t, Shared<ISObj>> objs;
};

} // namespace TQ::Desc
