#pragma once
#include "engine/reflection/any.h"
#include "net/bit_stream.h"

namespace Network {

/// What the transport writes: a body and where it goes.
class IPacket {
public:
    virtual ~IPacket() = default;
    /// Appends one whole frame.
    virtual void Write(BitStream& stream) const = 0;

    int16_t moduleid = 0;
    int16_t cmdid = 0;
    Any obj; // the body
    int64_t sn = 0;
};

/// One frame of the game server's protocol.
class Packet : public IPacket {
public:
    static constexpr int32_t STATE_COMPRESS = 1;
    static constexpr int32_t STATE_RAW = 4;
    static constexpr int32_t STATE_ERROR = 16;

    Packet() = default;
    Packet(int16_t module, int16_t command);

    void Write(BitStream& stream) const override;
    /// Reads the header; the body stays unread in the stream, which ends with the frame.
    void Read(BitStream& stream);

    std::string toString() const;
    /// Any value as it stands in a log.
    static std::string ToString(const Any& value);
    static bool CheckBit(int32_t value, int32_t bit) { return value >> (bit & 31) & 1; }

    bool isCompress = false;
    bool isRaw = false;
    bool isError = false; // the server failed to handle the request
};

/// Reads what stands behind the length of a frame: the header, and the body unpacked.
std::pair<Packet, Bytes> ReadFrame(Bytes frame);

/// Of an older form of the frame.
struct PackHead {
    static constexpr int32_t Protocol = 2;
    static constexpr int32_t Total = 2;
    struct Safe {
        static constexpr int32_t Crc16 = 2;
        static constexpr int32_t Total = 4;
    };
};

} // namespace Network
