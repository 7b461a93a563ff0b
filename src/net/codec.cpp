/*
 * Numbers a message's texts and enforces its limits.
 */
#include "net/codec.h"

#include "net/limits.h"

namespace TQ {

Context::Context(const Description& desc, ProtocolByteBuffer& buffer)
    : desc(desc), buffer(buffer), left_(limits::unfolded)
{
}

int32_t Context::keyOf(std::string_view text)
{
    // The first text gets key 1, yet the answer is 0 so that the caller writes it out.
    auto [at, isNew] = keys_.try_emplace(text, int32_t(keys_.size()) + 1);
    return isNew ? 0 : at->second;
}

const std::string_view* Context::textOf(int32_t key) const
{
    if (key == 0)
        throw std::out_of_range("texts have keys from 1");
    return uint32_t(key) <= texts_.size() ? &texts_[uint32_t(key) - 1] : nullptr;
}

bool Context::mayComplain()
{
    constexpr int32_t enough = 1000;
    return ++complaints_ <= enough;
}

void Context::failLevel()
{
    // A constructor that throws gets no destructor call, so the level is taken back here.
    --depth_;
    throw EndOfStream();
}

} // namespace TQ
