/*
 * Turns packets into frames and back. Write puts a length, a fixed header and the serialized body
 * into the stream; ReadFrame takes a frame without that length, lets Read parse the header and
 * then unpacks the body if the header says so. Both sides must keep the same field order and
 * big-endian numbers.
 */
#include "net/packet.h"

#include "engine/files/json.h"
#include "engine/files/quicklz.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "net/limits.h"
#include "net/needs.h"
#include "net/protocol_helper.h"

namespace Network {

namespace {

void writeIntByPos(BitStream& stream, int32_t position, int32_t value)
{
    // The write position returns to the end, or the next write would overwrite the frame.
    int32_t end = std::exchange(stream.mWritePos, position);
    stream.WriteInt(value);
    stream.mWritePos = end;
}

/// Logged as it is, without a detour through JSON.
bool isBaseType(const Type& type)
{
    return type.kind == Kind::Bool || type.kind == Kind::Text || type.kind == Kind::Date ||
           (type.isNumber() && type.kind != Kind::Float);
}

} // namespace

Packet::Packet(int16_t module, int16_t command)
{
    moduleid = module;
    cmdid = command;
}

void Packet::Write(BitStream& stream) const
{
    HOTFIX(Write, stream);
    // Serialized first, so that an error here leaves no half-written frame in the stream.
    Bytes body = TQ::ProtocolHelper::SerializeObject(obj);
    int32_t start = stream.mWritePos;
    stream.WriteInt(0); // the length, once it is known
    stream.WriteByte(0);
    stream.WriteInt(0);
    stream.WriteLong(Converter::GetBigEndian(sn));
    stream.WriteLong(0);
    stream.WriteInt16(Converter::GetBigEndian(cmdid));
    stream.WriteInt16(Converter::GetBigEndian(moduleid));
    stream.Write(body);
    // The length leaves out its own 4 bytes: it is 1 + 4 + 8 + 8 + 2 + 2 = 25 for the header, plus
    // the body.
    writeIntByPos(stream, start, Converter::GetBigEndian(stream.mWritePos - start - 4));
}

void Packet::Read(BitStream& stream)
{
    HOTFIX(Read, stream);
    stream.ReadByte();
    int32_t state = Converter::GetBigEndian(stream.ReadInt32());
    sn = Converter::GetBigEndian(stream.ReadLong());
    stream.ReadLong();
    cmdid = Converter::GetBigEndian(stream.ReadInt16());
    moduleid = Converter::GetBigEndian(stream.ReadInt16());
    // The STATE constants are bit positions, not masks: a state of 18 has bits 1 and 4 set, so it
    // means compressed and raw.
    isCompress = CheckBit(state, STATE_COMPRESS) && stream.ReadSize() > 0;
    isRaw = CheckBit(state, STATE_RAW);
    isError = CheckBit(state, STATE_ERROR);
    // Logged only now because toString needs cmdid and moduleid.
    if (isError)
        Log::Error("{0} 服务器处理出错!", toString());
}

std::pair<Packet, Bytes> ReadFrame(Bytes frame)
{
    auto stream = BitStream::CreateReader(std::move(frame));
    Packet packet;
    packet.Read(stream);
    return {packet, packet.isCompress ? quicklz::decompress(stream.Unread(), limits::inflated)
                                      : stream.GetBytes()};
}

std::string Packet::toString() const
{
    HOTFIX(toString);
    return filled("module:{0}, cmdid:{1}", needs::moduleName(moduleid), cmdid);
}

std::string Packet::ToString(const Any& value)
{
    HOTFIX_STATIC(ToString, value);
    if (value.isNone())
        return "null";
    if (isBaseType(value.type()))
        return value.text();
    try {
        return writeJson(value.type(), value.data());
    } catch (const std::exception& error) {
        Log::Exception(error);
        return value.text();
    }
}

} // namespace Network
