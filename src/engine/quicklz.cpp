/*
 * Packs and unpacks QuickLZ blocks: a header of 3 or 9 bytes, then either the plain bytes or
 * control words with literals and matches between them. decompress() reads levels 1 and 3,
 * compress() writes level 1. Each control word holds one flag for each literal or match that
 * follows it, lowest bit first. A match of level 1 names a slot in a table of positions instead of
 * a distance, so Reader and Writer must enter positions at the same points. Whatever doesn't hold
 * is thrown as BadBlock.
 */
#include "engine/quicklz.h"

#include <bit>

// Numbers are copied between memory and block as they lie, lowest byte first.
static_assert(std::endian::native == std::endian::little);

namespace quicklz {
namespace {

constexpr size_t firstLongSize = 216; // plain bytes from which the header is the long one
constexpr size_t untouchedEnd = 4;    // plain bytes at the end that no match covers
constexpr size_t matchFreeEnd = 10;   // plain bytes at the end in which no match starts
constexpr size_t leastPayload = 9;
constexpr size_t longestMatch = 255;
constexpr size_t bestRatio = 85; // the longest match costs three bytes
constexpr int flagsPerWord = 31;
constexpr uint32_t endMark = 1u << flagsPerWord;

template <class T>
T load(const uint8_t* from)
{
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}

void check(bool good, const char* fault)
{
    if (!good)
        throw BadBlock(std::string("QuickLZ block: ") + fault);
}

struct Header {
    explicit Header(ByteView block)
    {
        check(block.size() >= 3, "no header");
        // Bit 0 tells compressed from stored, bit 1 a long header from a short one, and bits 2 and
        // 3 are the level. So 0x47 is a compressed block of level 1 with the long header.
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
        // Keeps the payload's size from wrapping below zero. Bytes behind the block are allowed
        // and ignored.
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
        // Three bytes make the slot: 61 62 63 read as 0x636261, and 0x261 ^ 0x636 gives slot
        // 0x457. Different bytes may share a slot.
        uint32_t bytes = load<uint16_t>(plain_ + position) | plain_[position + 2] << 16;
        return (bytes ^ bytes >> 12) & 0xFFF;
    }

    // A slot needs three bytes, so the last two positions must wait: with 5 bytes present, 0 to 2
    // are entered. The minimum keeps an `end` below 2 from wrapping.
    void afterLiterals(size_t end) { enterUpTo(end - std::min<size_t>(end, 2)); }
    /// Of the match's own bytes only the first is ever entered.
    void afterMatch(size_t start, size_t end)
    {
        // This also enters the literals that were still waiting, as the match now supplies the
        // bytes after them.
        enterUpTo(start + 1);
        next_ = end;
    }

private:
    void enterUpTo(size_t end)
    {
        // A later position replaces an earlier one in the same slot.
        for (; next_ < end; ++next_)
            slots_[slotOf(next_)] = uint32_t(next_);
    }

    const uint8_t* plain_;
    size_t next_ = 0;
    std::array<uint32_t, 4096> slots_;
};

struct Match {
    size_t bytes, distance, length;
};

/// `word` holds the next four bytes.
Match readLevel3(uint32_t word)
{
    // The two lowest bits choose the form. 0x010A ends in binary 10, so it takes two bytes: the
    // distance is 0x010A >> 6 = 4 and the length 2 + 3 = 5.
    switch (word & 3) {
    case 0:
        return {1, (word & 0xFF) >> 2, 3};
    case 1:
        return {2, (word & 0xFFFF) >> 2, 3};
    case 2:
        return {2, (word & 0xFFFF) >> 6, (word >> 2 & 15) + 3};
    }
    // Five zero bits above the form mark the four-byte match. The three-byte one therefore has at
    // least 1 there, and its shortest length is 3.
    if ((word & 127) == 3)
        return {4, word >> 15, (word >> 7 & 255) + 3};
    return {3, word >> 7 & 0x1FFFF, (word >> 2 & 31) + 2};
}

Match readLevel1(uint32_t word, const Positions& positions, size_t here)
{
    uint32_t from = positions.at(word >> 4 & 0xFFF);
    check(from != Positions::none, "unknown match");
    // The low four bits are the length less 2, and zero means that a third byte holds it. 0x4573
    // is slot 0x457 with length 5. copy() rejects a third byte below 3.
    if (uint32_t length = word & 15)
        return {2, here - from, length + 2};
    return {3, here - from, word >> 16 & 0xFF};
}

class Reader {
public:
    Reader(ByteView payload, Bytes& plain)
        : in_(payload.data()), inEnd_(in_ + payload.size()), out_(plain.data()), size_(plain.size())
    {
    }

    template <int level>
    void read()
    {
        Positions positions(out_);
        while (here_ < size_) {
            // A 1 is the end mark alone: the control word is used up. `flags_` starts like that,
            // so the first round reads a word.
            if (flags_ == 1)
                readFlags();
            copyLiterals();
            if constexpr (level == 1)
                positions.afterLiterals(here_);
            // The literals ended with the control word or with the plain bytes, so no match
            // follows here.
            if (flags_ == 1 || here_ == size_)
                continue;
            flags_ >>= 1;
            auto start = here_;
            if constexpr (level == 1)
                copy(readLevel1(peek(), positions, here_));
            else
                copy(readLevel3(peek()));
            if constexpr (level == 1)
                positions.afterMatch(start, here_);
        }
    }

private:
    size_t left() const { return size_t(inEnd_ - in_); }

    void readFlags()
    {
        check(left() >= 4, "cut short");
        flags_ = load<uint32_t>(in_);
        // A zero word would make copyLiterals() shift by 32, which is undefined.
        check(flags_ != 0, "no end mark");
        in_ += 4;
    }

    /// All literals up to the next match or the end of the control word.
    void copyLiterals()
    {
        size_t count = std::countr_zero(flags_);
        flags_ >>= count;
        // Flags past the last plain byte stand for nothing, so their zeros are no literals.
        count = std::min(count, size_ - here_);
        check(left() >= count, "cut short");
        // The end mark limits the count to 31, so 32 bytes cover it. The surplus is overwritten by
        // what comes next; both sides must have room for it.
        if (left() >= 32 && size_ - here_ >= 32)
            std::memcpy(out_ + here_, in_, 32); // one fixed size is faster than the exact one
        else
            std::memcpy(out_ + here_, in_, count);
        in_ += count;
        here_ += count;
    }

    uint32_t peek() const
    {
        // Near the end the missing bytes read as zero; copy() then checks that the match's own
        // bytes were there.
        if (left() >= 4)
            return load<uint32_t>(in_);
        uint32_t word = 0;
        std::memcpy(&word, in_, left());
        return word;
    }

    void copy(Match match)
    {
        auto [bytes, distance, length] = match;
        check(bytes <= left(), "cut short");
        check(distance > 0 && distance <= here_, "match from outside");
        check(length >= 3 && length <= size_ - here_, "match beyond the end");
        in_ += bytes;
        uint8_t* to = out_ + here_;
        const uint8_t* from = to - distance;
        here_ += length;
        // Steps of 8 need a distance of at least 8, or they would read bytes not yet written, and
        // 8 free bytes behind the match for the last step's overhang. The slow way makes overlaps
        // repeat: distance 1 and length 5 write the previous byte five times.
        if (distance >= 8 && size_ - here_ >= 8)
            for (size_t i = 0; i < length; i += 8)
                std::memcpy(to + i, from + i, 8);
        else
            for (size_t i = 0; i < length; ++i)
                to[i] = from[i];
    }

    const uint8_t *in_, *inEnd_;
    uint8_t* out_;
    size_t size_, here_ = 0;
    uint32_t flags_ = 1;
};

class Writer {
public:
    explicit Writer(ByteView plain) : plain_(plain), positions_(plain.data()) {}

    // Moves the result out, so a Writer serves for one call.
    Bytes payload()
    {
        for (size_t here = 0; here < plain_.size();) {
            if (size_t length = matchAt(here)) {
                writeMatch(positions_.slotOf(here), length);
                positions_.afterMatch(here, here + length);
                here += length;
            } else {
                flag(false);
                out_.push_back(plain_[here++]);
                positions_.afterLiterals(here);
            }
        }
        out_.resize(std::max(out_.size(), leastPayload));
        return std::move(out_);
    }

private:
    /// The length of the match that may start here, 0 for none.
    size_t matchAt(size_t here) const
    {
        // Of 20 plain bytes, 9 is the last place where a match may start, and it ends before 16.
        if (here + matchFreeEnd >= plain_.size())
            return 0;
        auto from = positions_.at(positions_.slotOf(here));
        if (from == Positions::none)
            return 0;
        size_t most = std::min(longestMatch, plain_.size() - untouchedEnd - here);
        size_t length = 0;
        // Compared byte by byte, since a shared slot doesn't prove equal bytes. The source may run
        // into the match itself, which the reader's copy() reproduces.
        while (length < most && plain_[from + length] == plain_[here + length])
            ++length;
        return length >= 3 ? length : 0;
    }

    void writeMatch(uint32_t slot, size_t length)
    {
        flag(true);
        // Length 17 still fits the four bits as 15; from 18 on they are zero and a third byte
        // follows.
        auto code = slot << 4 | (length < 18 ? length - 2 : 0);
        out_.push_back(uint8_t(code));
        out_.push_back(uint8_t(code >> 8));
        if (length >= 18)
            out_.push_back(uint8_t(length));
    }

    void flag(bool match)
    {
        // `count_` starts full, so the first flag already reserves a word. Its place comes before
        // the literals and matches that it describes.
        if (count_ == flagsPerWord) {
            count_ = 0;
            flags_ = endMark;
            flagsAt_ = out_.size();
            out_.resize(out_.size() + 4);
        }
        flags_ |= uint32_t(match) << count_++;
        // Written again after each flag, so the last word is complete without a closing step.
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
        // Lowest byte first. In the short form one byte is enough: at most 215 plain bytes and 3
        // of header make 218.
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
    // Checked before memory is taken: 100 bytes of payload allow at most 8584 plain ones.
    check(header.plainSize / bestRatio <= payload.size(), "wrong size");
    Bytes plain(header.plainSize);
    Reader reader(payload, plain);
    header.level == 1 ? reader.read<1>() : reader.read<3>();
    return plain;
}

Bytes compress(ByteView plain)
{
    check(plain.size() <= UINT32_MAX / 2, "too large to write");
    Bytes payload = Writer(plain).payload();
    // Stored plainly unless packing saves something. Up to 9 bytes are always stored, as a payload
    // is padded to 9.
    if (payload.size() < plain.size())
        return withHeader(true, plain.size(), payload);
    return withHeader(false, plain.size(), plain);
}

} // namespace quicklz
