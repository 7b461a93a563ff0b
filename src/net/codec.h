#pragma once
#include "engine/files/binary.h"
#include "foundation/types.h"
#include "net/description.h"
#include "net/limits.h"

namespace TQ {

/// What one message needs while it is written or read: the schema, the bytes, the texts that it
/// has already carried, and the limits on what it may unfold to.
class Context {
public:
    Context(const Description& desc, ProtocolByteBuffer& buffer);

    const Description& desc;
    ProtocolByteBuffer& buffer;

    // Texts have keys from 1 in the order in which they are written out.
    /// 0 for a text that is new; it has its key from now on and must outlive the context.
    int32_t keyOf(std::string_view text);
    void keep(std::string_view text) { texts_.push_back(text); }
    void keep(std::string unpacked)
    {
        texts_.push_back(unpacked_.emplace_back(std::move(unpacked)));
    }
    const std::string_view* lastText() const { return &texts_.back(); }
    /// Null for a key that no text has yet.
    const std::string_view* textOf(int32_t key) const;

    /// The schema's definition; lists ask for the same one again and again.
    const TypeDef* defOf(const Type& type)
    {
        if (lastType_ != &type) {
            lastType_ = &type;
            lastOfType_ = desc.getTypeDef(type);
        }
        return lastOfType_;
    }
    const TypeDef* defOf(int32_t code)
    {
        if (!lastOfCode_ || lastOfCode_->code != code)
            lastOfCode_ = desc.getTypeDef(code);
        return lastOfCode_;
    }

    /// How much more the message may unfold to.
    size_t left() const { return left_; }
    /// Counts what a value takes in memory.
    void spend(size_t bytes)
    {
        if (bytes > left_) [[unlikely]]
            throw EndOfStream();
        left_ -= bytes;
    }

    /// False once a message had so many faults that more of them would only fill the disk.
    bool mayComplain();

    /// One more level while it lives.
    struct Level {
        explicit Level(Context& context) : context(context)
        {
            if (++context.depth_ > limits::nesting) [[unlikely]]
                context.failLevel();
        }
        ~Level() { --context.depth_; }
        Context& context;
    };

private:
    [[noreturn]] void failLevel();

    std::vector<std::string_view> texts_; // while reading
    std::deque<std::string> unpacked_;
    std::unordered_map<std::string_view, int32_t> keys_; // while writing
    const Type* lastType_ = nullptr;
    const TypeDef* lastOfType_ = nullptr;
    const TypeDef* lastOfCode_ = nullptr;
    size_t left_;
    int32_t depth_ = 0;
    int32_t complaints_ = 0;
};

/// The tagged values that message bodies consist of. Malformed ones throw.
namespace codec {

using namespace Types; // the tags

/// Texts beyond this size travel packed, if packing is on: servers read both.
struct StringProxy {
    static inline bool autoCompress = false;
    static inline int32_t autoSize = 64;
};

void write(Context& context, const Type& type, const void* value);
void write(Context& context, const Any& value);

/// What became of a value that was read for a place of its own.
enum class Fit {
    Stored,
    None,  // none, or an empty container: the place keeps what it has
    Misfit // the place can't hold it and keeps what it has
};
/// Reads the next value over a `target` that exists. Records, lists and maps are filled as they
/// are: lists grow, arrays are replaced.
Fit readInto(Context& context, const Type& type, void* target);
/// Reads the next value as whatever it is; records stand behind a shared_ptr.
Any read(Context& context);

} // namespace codec
} // namespace TQ
