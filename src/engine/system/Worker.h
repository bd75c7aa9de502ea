#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

// A thread that does jobs one after the other. When the worker is destroyed, it finishes the present job and drops the
// others.
class Worker {
public:
    Worker() = default;
    Worker(const Worker&) = delete;
    ~Worker();

    void Add(std::function<void()> job);

private:
    void Run();

    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> jobs;
    bool ending = false;
    std::thread thread{&Worker::Run, this};
};

}   // namespace engine
