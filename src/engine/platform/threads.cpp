/*
 * Numbers threads, and runs queued work on a pool that grows on demand. run() queues work under
 * the lock, then starts a thread or wakes an idle one; each thread loops in serve() until the
 * destructor asks it to stop.
 */
#include "engine/platform/threads.h"

#include "engine/guard.h"

int32_t threads::id()
{
    static std::atomic<int32_t> last = 0;
    thread_local int32_t own = ++last;
    return own;
}

ThreadPool::~ThreadPool()
{
    // Declared outside the locked block, because its threads are joined when it goes out of scope
    // and serve() needs the lock to finish.
    std::vector<std::jthread> ending;
    {
        std::lock_guard lock(mutex_);
        closed_ = true;
        waiting_.clear();
        ending.swap(threads_);
    }
    for (auto& thread : ending)
        thread.request_stop();
}

void ThreadPool::run(std::function<void()> work)
{
    std::lock_guard lock(mutex_);
    if (closed_)
        return;
    waiting_.push_back(std::move(work));
    size_t most = std::max(2u, std::thread::hardware_concurrency());
    // Woken threads count as idle until they hold the lock again, hence the comparison with the
    // whole queue: one idle thread and two waiting works start another.
    if (size_t(idle_) < waiting_.size() && threads_.size() < most)
        threads_.emplace_back([this](std::stop_token stop) { serve(stop); });
    else
        wake_.notify_one();
}

void ThreadPool::serve(std::stop_token stop)
{
    std::unique_lock lock(mutex_);
    while (true) {
        ++idle_;
        bool some = wake_.wait(lock, stop, [this] { return !waiting_.empty(); });
        --idle_;
        if (!some)
            return;
        auto work = std::move(waiting_.front());
        waiting_.pop_front();
        lock.unlock();
        guarded(work);
        work = nullptr; // frees what it holds without the lock
        lock.lock();
    }
}
