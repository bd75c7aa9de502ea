#pragma once

#include <future>

namespace engine {

// Something that another thread reads, for a caller who looks again in a later frame. In a test, and where frames run
// as fast as they go, the caller reads it, so that the machine's speed decides nothing.
template <class T>
class ReadAhead {
public:
    explicit ReadAhead(std::function<T()> read);

    bool IsThere() const { return result.wait_for(std::chrono::seconds(0)) != std::future_status::timeout; }
    T Take() { return result.get(); }   // waits for the result; to be called only once

private:
    std::future<T> result;
};

bool IsReadByCaller();
void AddToReader(std::function<void()> job);

template <class T>
ReadAhead<T>::ReadAhead(std::function<T()> read) {
    if (IsReadByCaller()) {
        result = std::async(std::launch::deferred, std::move(read));
    } else {
        auto task = std::make_shared<std::packaged_task<T()>>(std::move(read));
        result = task->get_future();
        AddToReader([task] { (*task)(); });
    }
}

}   // namespace engine
