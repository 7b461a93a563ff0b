#pragma once
#include "engine/reflection/any.h"

/// The wrappers that carry a result code beside the content of a reply.

namespace TQ::NetProto {

/// What every wrapped reply has in common. Its `content` is found by that name.
struct IResult {
    int32_t code = 0; // 0 is success

    bool isSucc() const { return code == 0; }
    bool isError() const { return code != 0; }
    REFLECT(IResult, code)
};

template <class T>
struct ContentOf {
    using type = T;
};
template <reflection::Described T>
struct ContentOf<T> {
    using type = Shared<T>; // none where the reply has no content
};

template <class T = Any>
struct Result : IResult {
    typename ContentOf<T>::type content{};
    REFLECT_DERIVED(Result, IResult, content)
};

template <class T>
struct ResultArray : IResult {
    Array<T> content;
    REFLECT_DERIVED(ResultArray, IResult, content)
};

struct ResultStr : IResult {
    std::string content;
    REFLECT_DERIVED(ResultStr, IResult, content)
};

} // namespace TQ::NetProto

DESCRIBED_ONCE(TQ::NetProto::IResult);
