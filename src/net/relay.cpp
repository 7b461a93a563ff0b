/*
 * Puts the target's id as a varint in front of a part of the given bytes and hands the whole to
 * the transport.
 */
#include "net/relay.h"

#include "net/compute_size.h"
#include "net/needs.h"

namespace TQ::Desc {

using qProtobuf::ComputeSize;

void Server::Send(int64_t target, ByteView bytes, int32_t start, int32_t length)
{
    HOTFIX(Send, target, bytes, start, length);
    // The signs are tested first, as a negative number would turn huge in the unsigned sum.
    if (start < 0 || length < 0 || size_t(start) + size_t(length) > bytes.size())
        throw std::out_of_range("no such part of the message");
    Bytes message(ComputeSize::ComputeInt64Size(target));
    ComputeSize::WriteRawVarint64(message, 0, target);
    message.insert(message.end(), bytes.begin() + start, bytes.begin() + start + length);
    needs::transmit(std::move(message));
}

void Server::OnRec(ByteView data)
{
    HOTFIX(OnRec, data);
    int32_t start = 0;
    ComputeSize::ReadRawVarint64(data, start);
}

} // namespace TQ::Desc
