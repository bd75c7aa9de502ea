#include "engine/system/Worker.h"

namespace engine {

Worker::~Worker() {
    {
        std::lock_guard lock(mutex);
        ending = true;
    }
    changed.notify_one();
    thread.join();
}

void Worker::Add(std::function<void()> job) {
    {
        std::lock_guard lock(mutex);
        jobs.push_back(std::move(job));
    }
    changed.notify_one();
}

void Worker::Run() {
    while (true) {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return ending || !jobs.empty(); });
        if (ending) return;
        std::function<void()> job = std::move(jobs.front());
        jobs.pop_front();
        lock.unlock();
        job();
    }
}

}   // namespace engine
