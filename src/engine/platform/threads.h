#pragma once
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace threads {

/// A small number for the calling thread: 1 for the first one that asks, then 2 ...
int32_t id();

} // namespace threads

/// Threads for work that would hold up a frame. They are started as work arrives, at most as many
/// as the device has cores. Destroying the pool waits for what runs and drops what still waits.
class ThreadPool {
public:
    ThreadPool() = default;
    ThreadPool(const ThreadPool&) = delete;
    ~ThreadPool();

    /// May be called from any thread. What the work throws is logged.
    void run(std::function<void()> work);

private:
    void serve(std::stop_token stop);

    std::mutex mutex_;
    std::condition_variable_any wake_;
    std::deque<std::function<void()>> waiting_;
    int idle_ = 0;
    bool closed_ = false;
    std::vector<std::jthread> threads_;
};
