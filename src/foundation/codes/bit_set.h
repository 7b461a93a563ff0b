#pragma once
#include "engine/files/bytes.h"

#include <cstdint>
#include <memory>
#include <stdexcept>

namespace CommonBase {

/// A set of flags by position, whatever it is stored in. A position outside of it throws
/// std::out_of_range.
class IBit {
public:
    virtual ~IBit() = default;
    virtual bool Get(int32_t pos) const = 0;
    virtual void Set(int32_t pos, bool value) = 0;
    virtual int32_t Count() const = 0;
    virtual bool isZero() const = 0; // looks at the whole storage
    virtual void SetAll(bool value) = 0;
    virtual std::unique_ptr<IBit> Clone() const = 0;

    void SetZero() { SetAll(false); }
    bool operator[](int32_t pos) const { return Get(pos); }
    template <class E>
    requires std::is_enum_v<E>
    bool Get(E pos) const { return Get(int32_t(pos)); }
    template <class E>
    requires std::is_enum_v<E>
    void Set(E pos, bool value) { Set(int32_t(pos), value); }
};

/// Flags in one number: position 0 is its lowest bit.
template <class Number>
class NumberBit final : public IBit {
public:
    explicit NumberBit(Number value = 0) : value(value) {}

    using IBit::Get;
    using IBit::Set;
    bool Get(int32_t pos) const override { return value & mask(pos); }
    void Set(int32_t pos, bool on) override
    {
        value = Number(on ? value | mask(pos) : value & ~mask(pos));
    }
    int32_t Count() const override { return bits; }
    bool isZero() const override { return value == 0; }
    void SetAll(bool on) override { value = on ? Number(-1) : Number(0); }
    std::unique_ptr<IBit> Clone() const override { return std::make_unique<NumberBit>(*this); }

    Number value;

private:
    static constexpr int32_t bits = sizeof(Number) * 8;

    static Number mask(int32_t pos)
    {
        if (pos < 0 || pos >= bits)
            throw std::out_of_range("Int" + std::to_string(bits) +
                                    "Bit Index Range! pos:" + std::to_string(pos));
        return Number(uint32_t{1} << pos);
    }
};

using Int8Bit = NumberBit<uint8_t>;
using Int16Bit = NumberBit<uint16_t>;
using Int32Bit = NumberBit<int32_t>;

/// Any number of flags in bytes, each filled from its lowest bit.
class ArrayBit final : public IBit {
public:
    explicit ArrayBit(int32_t size) : size(size), bytes(size_t(size + 7) / 8) {}

    using IBit::Get;
    using IBit::Set;
    bool Get(int32_t pos) const override;
    void Set(int32_t pos, bool value) override;
    int32_t Count() const override { return size; }
    bool isZero() const override;
    void SetAll(bool value) override;
    std::unique_ptr<IBit> Clone() const override { return std::make_unique<ArrayBit>(*this); }
    Bytes& GetBytes() { return bytes; }

private:
    void check(int32_t pos) const;

    int32_t size;
    Bytes bytes;
};

namespace BitHelp {
/// The position counts modulo 32; a byte has nothing from 8 on.
constexpr bool Get(uint8_t value, int32_t pos)
{
    return uint32_t{value} >> (pos & 31) & 1;
}
constexpr uint8_t Set(uint8_t flag, int32_t pos, bool value)
{
    uint32_t mask = uint32_t{1} << (pos & 31);
    return uint8_t(value ? flag | mask : flag & ~mask);
}
/// The smallest kind with room for that many flags.
std::unique_ptr<IBit> Create(int32_t size);
} // namespace BitHelp

} // namespace CommonBase
