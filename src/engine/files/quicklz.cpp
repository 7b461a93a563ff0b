/*
 * Unpacks and packs QuickLZ blocks. decompress parses the Header, bounds the sizes and lets a
 * Reader turn the payload, flag words mixed with literals and matches, into plain bytes; compress
 * runs a Writer and stores the plain bytes when packing gains nothing. A level 1 match names a
 * slot in a table of earlier positions, so Reader and Writer have to enter the same positions in
 * the same order, or a match would copy from the wrong place. Level 3 matches carry their distance
 * and need no table.
 */
#include "engine/files/quicklz.h"

#include <bit>

// load and the Writer copy whole integers from and to the block, whose numbers are little-endian.
static_assert(std::endian::native == std::endian::little);

namespace quicklz {
namespace {

constexpr size_t firstLongSize = 216; // plain bytes from which the header is the long one
constexpr size_t untouchedEnd = 4;    // plain bytes at the end that no match covers
constexpr size_t matchFreeEnd = 10;   // plain bytes at the end in which no match starts
// Shorter payloads are filled up with zeros to this size, so plain data of up to 9 bytes ends up
// stored.
constexpr size_t leastPayload = 9;
constexpr size_t longestMatch = 255;
constexpr size_t bestRatio = 85; // the longest match costs three bytes
constexpr int flagsPerWord = 31;
// Stands above the 31 flags. Flags are shifted out from the bottom, so a word that is used up
// reads exactly 1.
constexpr uint32_t endMark = 1u << flagsPerWord;

template <class T>
T load(const uint8_t* from)
{
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}

[[noreturn, gnu::cold, gnu::noinline]] void fail(const char* fault)
{
    throw BadBlock(std::string("QuickLZ block: ") + fault);
}

/// The hot loop keeps its state in registers only as long as nothing in it is a real call.
[[gnu::always_inline]] inline void check(bool good, const char* fault)
{
    if (!good) [[unlikely]]
        fail(fault);
}

// In the first byte, bit 0 says compressed, bit 1 long header, bits 2 and 3 the level: 0x47 is a
// compressed level 1 block with a header of 9 bytes.
struct Header {
    explicit Header(ByteView block)
    {
        check(block.size() >= 3, "no header");
        compressed = block[0] & 1;
        level = block[0] >> 2 & 3;
        check((block[0] & 0xF0) == 0x40 && (level == 1 || level == 3), "unknown form");
        if (block[0] & 2) {
            size = 9;
            check(block.size() >= size, "no header");
            blockSize = load<uint32_t>(&block[1]);
            plainSize = load<uint32_t>(&block[5]);
        } else {
            size = 3;
            blockSize = block[1];
            plainSize = block[2];
        }
        // blockSize counts the header too; below size the subtraction in decompress would wrap.
        // Bytes after the block are allowed.
        check(blockSize >= size && blockSize <= block.size(), "wrong size");
    }

    bool compressed;
    int level;
    size_t size, blockSize, plainSize;
};

/// The positions that matches of level 1 name by slot. Reader and writer keep it alike.
class Positions {
public:
    static constexpr uint32_t none = UINT32_MAX;

    explicit Positions(const uint8_t* plain) : plain_(plain) { slots_.fill(none); }

    uint32_t at(uint32_t slot) const { return slots_[slot]; }
    uint32_t slotOf(size_t position) const
    {
        return slotOfBytes(load<uint16_t>(plain_ + position) | plain_[position + 2] << 16);
    }

    /// Everything before `here` is known: enters what has its three bytes.
    void enterBefore(size_t here)
    {
        // A position waits until the three bytes it is hashed from lie before here: with here = 5
        // this enters 0, 1 and 2, while 3 and 4 wait.
        for (; next_ + 2 < here; ++next_)
            slots_[slotOf(next_)] = uint32_t(next_);
    }
    /// Of the match's own bytes only the first is ever entered; its slot is the match's.
    void enterMatch(uint32_t slot, size_t start, size_t end)
    {
        // The waiting positions reach into the match, so its bytes must already be in place. The
        // match's slot is written last and wins if one of them shares it.
        for (; next_ < start; ++next_)
            slots_[slotOf(next_)] = uint32_t(next_);
        slots_[slot] = uint32_t(start);
        next_ = end;
    }

    /// The same for at most two positions that wait. `around` holds the two bytes before the match
    /// and its first two: what was just written in pieces is slow to read back.
    [[gnu::always_inline]] void enterMatch(uint32_t slot, size_t start, size_t end, uint32_t around)
    {
        enterIf(next_ + 1 < start, slotOfBytes(around & 0xFFFFFF), start - 2);
        enterIf(next_ < start, slotOfBytes(around >> 8), start - 1);
        slots_[slot] = uint32_t(start);
        next_ = end;
    }
    size_t waitingBefore(size_t here) const { return here - next_; }

private:
    // Folds 24 bits to 12: the bytes "abc" load as 0x636261, and 0x261 ^ 0x636 gives slot 0x457.
    static uint32_t slotOfBytes(uint32_t three) { return (three ^ three >> 12) & 0xFFF; }
    /// Writes anyway, for a jump that nobody could foretell costs more.
    [[gnu::always_inline]] void enterIf(bool isWaiting, uint32_t slot, size_t position)
    {
        slots_[slot | (isWaiting ? 0 : spare)] = uint32_t(position);
    }

    static constexpr uint32_t spare = 4096; // from here on nothing is read
    const uint8_t* plain_;
    size_t next_ = 0;
    std::array<uint32_t, 2 * spare> slots_;
};

struct Match {
    size_t bytes, distance, length;
};

/// `word` holds the next four bytes. Which form they have is no branch, for nobody could foretell.
[[gnu::always_inline]] inline Match readLevel3(uint32_t word)
{
    struct Form {
        uint8_t bytes, distanceShift, lengthShift, leastLength;
        uint32_t distanceMask, lengthMask;
    };
    static constexpr Form forms[] = {
        {1, 2, 0, 3, 0x3F, 0},     {2, 2, 0, 3, 0x3FFF, 0},     {2, 6, 2, 3, 0x3FF, 15},
        {3, 7, 2, 2, 0x1FFFF, 31}, {4, 15, 7, 3, 0x1FFFF, 255},
    };
    // The low two bits choose the form, and form 3 with all five length bits 0 moves on to the
    // four-byte one. 0x0156 ends in binary 10: two bytes, distance 0x156 >> 6 = 5, length 5 + 3 =
    // 8.
    auto& form = forms[(word & 3) + ((word & 127) == 3)];
    return {form.bytes, word >> form.distanceShift & form.distanceMask,
            (word >> form.lengthShift & form.lengthMask) + form.leastLength};
}

[[gnu::always_inline]] inline Match readLevel1(uint32_t word, const Positions& positions,
                                               size_t here)
{
    size_t from = positions.at(word >> 4 & 0xFFF);
    check(from < here, "unknown match");
    // The low four bits are the length less 2, for 3 to 17; 0 means that a third byte holds it.
    // 0x4576 is slot 0x457 and length 8.
    if (uint32_t length = word & 15)
        return {2, here - from, length + 2};
    return {3, here - from, word >> 16 & 0xFF};
}

template <int level>
class Reader {
public:
    Reader(ByteView payload, Bytes& plain)
        : in_(payload.data()), inEnd_(in_ + payload.size()), plain_(plain.data()),
          size_(plain.size()), positions_(plain_)
    {
    }

    void read()
    {
        readFarFromEnds();
        while (here_ < size_)
            readCarefully();
    }

private:
    [[gnu::always_inline]] Match matchOf(uint32_t word, size_t here)
    {
        if constexpr (level == 3)
            return readLevel3(word);
        positions_.enterBefore(here);
        return readLevel1(word, positions_, here);
    }

    [[gnu::always_inline]] void enter(uint32_t word, size_t here, size_t length)
    {
        if constexpr (level == 1)
            positions_.enterMatch(word >> 4 & 0xFFF, here, here + length);
    }

    /// Copies more than it needs, which is faster. Its state is local to stay in registers.
    void readFarFromEnds()
    {
        // A round reads at most 31 literals and a word of 4 bytes, 35 in all. It writes at most 30
        // literals before a match, whose 258 bytes are rounded up to 272, so 302. Within these
        // bounds no item needs its own check against the ends.
        constexpr size_t mostRead = 40, mostWritten = 320; // in one round
        auto in = in_;
        size_t here = here_;
        uint32_t flags = flags_;
        while (size_t(inEnd_ - in) >= mostRead && size_ - here >= mostWritten) {
            // The zero bits below the lowest set one are the literals that come next. Binary 10100
            // is two literals, a match and one literal, then the bare end mark.
            int literals = std::countr_zero(flags);
            std::memcpy(plain_ + here, in, 32);
            in += literals;
            here += literals;
            flags >>= literals;
            if (flags == 1) {
                flags = load<uint32_t>(in);
                // countr_zero of 0 is 32, and a shift by 32 is undefined.
                check(flags != 0, "no end mark");
                in += 4;
                continue;
            }
            flags >>= 1;
            auto word = load<uint32_t>(in);
            auto [bytes, distance, length] = matchOf(word, here);
            // A distance of 0 wraps around and so fails like one that reaches before the first
            // plain byte.
            check(distance - 1 < here && length >= 3, "bad match");
            copyFreely(plain_ + here, distance, length);
            // With enough literals in this round, the bytes before the match can be taken from the
            // input at in - 2. The match's first two come from its source, but only after the
            // copy, for with distance 1 the second is a result of it.
            if (level == 1 && size_t(literals) >= positions_.waitingBefore(here)) {
                uint32_t around = load<uint16_t>(in - 2) |
                                  uint32_t(load<uint16_t>(plain_ + here - distance)) << 16;
                positions_.enterMatch(word >> 4 & 0xFFF, here, here + length, around);
            } else {
                enter(word, here, length);
            }
            in += bytes;
            here += length;
        }
        in_ = in;
        here_ = here;
        flags_ = flags;
    }

    [[gnu::always_inline]] static void copyFreely(uint8_t* to, size_t distance, size_t length)
    {
        const uint8_t* from = to - distance;
        // Pieces of 8 bytes would read bytes not yet written. From distance 8 on each piece reads
        // only what earlier ones finished, which is why 16 bytes go in two halves.
        if (distance < 8) {
            copyUpwards(to, distance, length);
            return;
        }
        for (size_t i = 0; i < length; i += 16) {
            std::memcpy(to + i, from + i, 8);
            std::memcpy(to + i + 8, from + i + 8, 8);
        }
    }

    /// A match may overlap its own result.
    static void copyUpwards(uint8_t* to, size_t distance, size_t length)
    {
        for (size_t i = 0; i < length; ++i)
            to[i] = to[i - distance];
    }

    /// One literal or match.
    void readCarefully()
    {
        if (flags_ == 1) {
            check(left() >= 4, "cut short");
            flags_ = load<uint32_t>(in_);
            check(flags_ != 0, "no end mark");
            in_ += 4;
        }
        bool isMatch = flags_ & 1;
        flags_ >>= 1;
        if (isMatch)
            return readMatch();
        check(left() >= 1, "cut short");
        plain_[here_++] = *in_++;
    }

    void readMatch()
    {
        uint32_t word = 0;
        // Near the end the missing bytes of the word stay 0, and the check of bytes below refuses
        // a match that needed them.
        std::memcpy(&word, in_, std::min<size_t>(left(), 4));
        auto [bytes, distance, length] = matchOf(word, here_);
        check(distance - 1 < here_ && length >= 3, "bad match");
        check(bytes <= left() && length <= size_ - here_, "cut short");
        copyUpwards(plain_ + here_, distance, length);
        enter(word, here_, length);
        in_ += bytes;
        here_ += length;
    }

    size_t left() const { return size_t(inEnd_ - in_); }

    const uint8_t *in_, *inEnd_;
    uint8_t* plain_;
    size_t size_, here_ = 0;
    // Reads as a used-up word, so the first item loads a real one.
    uint32_t flags_ = 1;
    Positions positions_;
};

class Writer {
public:
    explicit Writer(ByteView plain) : plain_(plain), positions_(plain.data()) {}

    Bytes payload()
    {
        for (size_t here = 0; here < plain_.size();) {
            if (size_t length = matchAt(here)) {
                uint32_t slot = positions_.slotOf(here);
                writeMatch(slot, length);
                positions_.enterMatch(slot, here, here + length);
                here += length;
            } else {
                flag(false);
                out_.push_back(plain_[here++]);
                positions_.enterBefore(here);
            }
        }
        out_.resize(std::max(out_.size(), leastPayload));
        return std::move(out_);
    }

private:
    /// The length of the match that may start here, 0 for none.
    size_t matchAt(size_t here) const
    {
        if (here + matchFreeEnd >= plain_.size())
            return 0;
        auto from = positions_.at(positions_.slotOf(here));
        if (from == Positions::none)
            return 0;
        size_t most = std::min(longestMatch, plain_.size() - untouchedEnd - here);
        size_t length = 0;
        while (length < most && plain_[from + length] == plain_[here + length])
            ++length;
        return length >= 3 ? length : 0;
    }

    void writeMatch(uint32_t slot, size_t length)
    {
        flag(true);
        // Slot 0x457 with length 8 gives 0x4576, written as 0x76 0x45. From length 18 on the low
        // bits are 0 and a third byte follows.
        auto code = slot << 4 | (length < 18 ? length - 2 : 0);
        out_.push_back(uint8_t(code));
        out_.push_back(uint8_t(code >> 8));
        if (length >= 18)
            out_.push_back(uint8_t(length));
    }

    void flag(bool match)
    {
        // The count starts full, so the first flag opens a word. Its four bytes go ahead of the
        // item, so flag must be called before the item's bytes are written.
        if (count_ == flagsPerWord) {
            count_ = 0;
            flags_ = endMark;
            flagsAt_ = out_.size();
            out_.resize(out_.size() + 4);
        }
        flags_ |= uint32_t(match) << count_++;
        std::memcpy(&out_[flagsAt_], &flags_, 4);
    }

    ByteView plain_;
    Positions positions_;
    Bytes out_;
    size_t flagsAt_ = 0;
    uint32_t flags_ = 0;
    int count_ = flagsPerWord;
};

Bytes withHeader(bool compressed, size_t plainSize, ByteView payload)
{
    bool isLong = plainSize >= firstLongSize;
    Bytes block{uint8_t(0x44 | isLong << 1 | compressed)};
    auto write = [&](size_t number) {
        for (int i = 0; i < (isLong ? 4 : 1); ++i)
            block.push_back(uint8_t(number >> 8 * i));
    };
    write(payload.size() + (isLong ? 9 : 3));
    write(plainSize);
    block.insert(block.end(), payload.begin(), payload.end());
    return block;
}

} // namespace

Bytes decompress(ByteView block, size_t most)
{
    Header header(block);
    ByteView payload = block.subspan(header.size, header.blockSize - header.size);
    check(header.plainSize <= most, "too large");
    if (!header.compressed) {
        check(payload.size() >= header.plainSize, "cut short");
        return {payload.begin(), payload.begin() + header.plainSize};
    }
    // Refuses, before memory is taken, a header that claims more than its payload could yield:
    // 8500 plain bytes need at least 100.
    check(header.plainSize / bestRatio <= payload.size(), "wrong size");
    Bytes plain(header.plainSize);
    header.level == 1 ? Reader<1>(payload, plain).read() : Reader<3>(payload, plain).read();
    return plain;
}

Bytes compress(ByteView plain)
{
    check(plain.size() <= UINT32_MAX / 2, "too large to write");
    Bytes payload = Writer(plain).payload();
    if (payload.size() < plain.size())
        return withHeader(true, plain.size(), payload);
    // Empty data comes here too, as 9 padding bytes are not fewer than 0; its block is the bare
    // 3-byte header.
    return withHeader(false, plain.size(), plain);
}

} // namespace quicklz
