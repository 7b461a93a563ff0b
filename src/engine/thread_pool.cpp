/*
 * Runs posted functions on two to eight threads that share one queue. `post` adds to the back, and
 * the workers take from the front and run each piece without holding the lock. A count of
 * unfinished pieces, guarded by the same mutex as the queue, tells `drain` when everything is
 * done. The pool starts at its first use.
 */
#include "engine/thread_pool.h"

#include "engine/guard.h"

namespace threads {
namespace {

class Pool {
public:
    Pool()
    {
        unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);
        for (unsigned i = 0; i < count; ++i)
            threads_.emplace_back([this](std::stop_token stop) { work(stop); });
    }
    ~Pool()
    {
        // All are told to stop before the first is joined, so they finish side by side.
        for (auto& thread : threads_)
            thread.request_stop();
        wake_.notify_all();
    }

    void post(std::function<void()> work)
    {
        {
            std::lock_guard lock(mutex_);
            waiting_.push_back(std::move(work));
            // Counts waiting and running pieces alike; an empty queue alone would not mean that
            // the work is done.
            ++unfinished_;
        }
        wake_.notify_one();
    }

    // Not for use inside a piece of work: that piece is itself unfinished and would wait for its
    // own end.
    void drain()
    {
        std::unique_lock lock(mutex_);
        idle_.wait(lock, [this] { return unfinished_ == 0; });
    }

private:
    void work(std::stop_token stop)
    {
        std::unique_lock lock(mutex_);
        // After a stop request this still returns true while pieces are waiting, so the queue is
        // emptied before the thread ends.
        while (wake_.wait(lock, stop, [this] { return !waiting_.empty(); })) {
            auto next = std::move(waiting_.front());
            waiting_.pop_front();
            lock.unlock();
            guarded(next);
            next = nullptr; // what it holds goes before anybody hears that it is done
            lock.lock();
            if (--unfinished_ == 0)
                idle_.notify_all();
        }
    }

    std::mutex mutex_;
    std::condition_variable_any wake_, idle_;
    std::deque<std::function<void()>> waiting_;
    size_t unfinished_ = 0;
    std::vector<std::jthread> threads_; // last: joined before the rest goes
};

Pool& pool()
{
    static Pool pool;
    return pool;
}

} // namespace

void post(std::function<void()> work)
{
    pool().post(std::move(work));
}

void drain()
{
    pool().drain();
}

} // namespace threads
