#pragma once
#include "net/codec.h"

namespace TQ {

/// Encodes and decodes bodies by one schema.
class Transfer {
public:
    void Describe(ByteView schema);

    Bytes Encode(const Any& value);
    /// Reads one value over the target. What stands behind it is ignored.
    codec::Fit Decode(ByteView bytes, const Type& type, void* target) const;

    Description desc;

private:
    ProtocolByteBuffer defaultBuffer{4096};
};

/// Thrown for a body that holds something else than its reader expects.
struct BadBody : BadValue {
    using BadValue::BadValue;
};

/// The codec front of the client: every body goes through here, on the main thread.
class ProtocolHelper {
public:
    static Bytes SerializeObject(const Any& value);
    /// None where the type is void or the body holds none; a new value where the body is empty.
    static Any DeserializeObject(const Type& type, ByteView bytes);
    /// Loads a schema, unless a final one is in force. One that fails changes nothing.
    static void Describe(ByteView schema, bool final = false);
    /// Takes the final one out of force again: the next server may have another.
    static void Reopen();
    /// Tests begin without a schema.
    static void Reset();

private:
    static Transfer& transfer();
    static inline bool m_IsFinal = false;
    static inline Description beforeFinal;
};

} // namespace TQ
