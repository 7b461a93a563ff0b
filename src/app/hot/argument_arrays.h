#pragma once
#include "engine/reflection/any.h"

#include <queue>

/// The arguments of calls into the scripts, in arrays that are used again. Main thread only.
namespace IL {

class ObjectArrayPools {
public:
    class IPool {
    public:
        virtual ~IPool() = default;
        virtual AnyArray New(size_t length) = 0;
        virtual void Delete(AnyArray array) = 0;
    };

    static AnyArray New(size_t length) { return current->New(length); }
    /// Lets go of what the array holds.
    static void Delete(AnyArray array);
    static void SetDefault();
    static void SetCurrent(Shared<IPool> pool) { current = std::move(pool); }

private:
    static Shared<IPool> current;
};

/// Keeps the arrays apart by their lengths, up to 20.
class QueuePool : public ObjectArrayPools::IPool {
public:
    AnyArray New(size_t length) override;
    void Delete(AnyArray array) override;

private:
    std::array<std::queue<AnyArray>, 20> queues_;
};

/// Keeps them all in one list, whatever their lengths.
class ListPool : public ObjectArrayPools::IPool {
public:
    AnyArray New(size_t length) override;
    void Delete(AnyArray array) override;

private:
    std::vector<AnyArray> arrays_;
};

/// Keeps none.
class DefaultPool : public ObjectArrayPools::IPool {
public:
    AnyArray New(size_t length) override { return AnyArray(length); }
    void Delete(AnyArray) override {}
};

/// The arguments of one call, from the pool and back.
class Objects {
public:
    template <class... Args>
    explicit Objects(Args&&... args) : objs(take(sizeof...(Args)))
    {
        [[maybe_unused]] size_t i = 0;
        ((objs[i++] = Any(std::forward<Args>(args))), ...);
    }
    /// What is lent stays where it is.
    explicit Objects(std::span<Any> args) : objs(take(args.size()))
    {
        std::ranges::move(args, objs.begin());
    }
    Objects(const Objects&) = delete;
    ~Objects()
    {
        if (!objs.empty())
            ObjectArrayPools::Delete(std::move(objs));
    }

    AnyArray objs;

private:
    static AnyArray take(size_t length)
    {
        return length ? ObjectArrayPools::New(length) : AnyArray();
    }
};

/// A box in which a script finds and leaves a value.
template <class T>
struct RefOutParam {
    T value{};
    REFLECT(RefOutParam, value)
};

} // namespace IL
