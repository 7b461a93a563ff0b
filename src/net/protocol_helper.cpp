/*
 * Turns values into message bodies and back by the schema in force. The static front shares one
 * Transfer, whose description both directions read and whose write buffer is used again by the
 * next encoding. A schema must be loaded with Describe before bodies that depend on it.
 */
#include "net/protocol_helper.h"

#include "engine/text/text.h"

namespace TQ {

void Transfer::Describe(ByteView schema)
{
    HOTFIX(Describe, schema);
    desc.Describe(schema);
}

Bytes Transfer::Encode(const Any& value)
{
    HOTFIX(Encode, value);
    defaultBuffer.Clear();
    Context context(desc, defaultBuffer);
    codec::write(context, value);
    ByteView written = defaultBuffer.Flip().Written();
    // Copied out, since the next call overwrites the buffer.
    return Bytes(written.begin(), written.end());
}

codec::Fit Transfer::Decode(ByteView bytes, const Type& type, void* target) const
{
    auto buffer = ProtocolByteBuffer::Wrap(bytes);
    Context context(desc, buffer);
    return codec::readInto(context, type, target);
}

Transfer& ProtocolHelper::transfer()
{
    static Transfer transfer;
    return transfer;
}

Bytes ProtocolHelper::SerializeObject(const Any& value)
{
    HOTFIX_STATIC(SerializeObject, value);
    return transfer().Encode(value);
}

Any ProtocolHelper::DeserializeObject(const Type& type, ByteView bytes)
{
    HOTFIX_STATIC(DeserializeObject, type, bytes);
    if (type.kind == Kind::None)
        return {};
    Any value = Any::make(type);
    if (bytes.empty())
        return value;
    // For an Any the reader fills the variable itself, otherwise the storage inside it.
    void* target = type.kind == Kind::Any ? &value : value.data();
    switch (transfer().Decode(bytes, type, target)) {
    case codec::Fit::Stored:
        return value;
    case codec::Fit::None:
        return {};
    default:
        throw BadBody(filled("the body is no {0}", type.name));
    }
}

void ProtocolHelper::Describe(ByteView schema, bool final)
{
    HOTFIX_STATIC(Describe, schema, final);
    if (m_IsFinal)
        return;
    // Works on a copy, so a schema that throws leaves the current one in force.
    Description next = transfer().desc;
    next.Describe(schema);
    // After A and then a final B, this holds A, and Reopen brings A back.
    beforeFinal = std::exchange(transfer().desc, std::move(next));
    m_IsFinal = final;
}

void ProtocolHelper::Reopen()
{
    HOTFIX_STATIC(Reopen);
    if (std::exchange(m_IsFinal, false))
        transfer().desc = std::move(beforeFinal);
}

void ProtocolHelper::Reset()
{
    HOTFIX_STATIC(Reset);
    transfer().desc = {};
    m_IsFinal = false;
}

} // namespace TQ
