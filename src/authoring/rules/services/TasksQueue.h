#pragma once

#include <deque>

#include "authoring/rules/services/Endpoint.h"
#include "engine/base/Event.h"

namespace engine {
struct OutsidePicture;
}

namespace game {
class Journal;
}

namespace game::AITreeGen {

// One request to the generation service. A picture takes two steps: it is asked for, then downloaded.
struct WebRequestTask {
    enum class Type : uint8_t { Generator, Research, Description, Image, ImageDownload };
    using Picture = std::shared_ptr<const engine::OutsidePicture>;

    Type type = Type::Generator;
    std::string nodeTitle;   // only to be shown
    std::vector<std::string> inputs;
    std::function<void(const std::string&)> onComplete;
    std::function<void(Picture)> onCompleteImage;
    std::function<void()> onFail;

    int id = 0;   // no other task ever has it
    bool isRunning = false;
};

// Lets a few requests run at a time, and the others wait in the order in which they came.
class TasksQueue {
public:
    static constexpr size_t MAX_CONCURRENT = 4;
    using Task = std::shared_ptr<WebRequestTask>;

    explicit TasksQueue(Journal& journal) : journal(journal) {}

    void Enqueue(WebRequestTask task);
    void CancelAll();   // no callback of any of them is called any more
    size_t TasksCount() const { return runningTasks.size() + queuedTasks.size(); }

    engine::Event<const WebRequestTask&> onAdd;
    engine::Event<int> onRun, onRemove;
    engine::Event<> OnCanceled;

    // -- For the endpoint

    void OnComplete(const Task& task, const std::string& text);
    void OnCompleteImageDownload(const Task& task, WebRequestTask::Picture picture);
    void OnFail(const Task& task, const std::string& message);

private:
    void CheckQueue();
    void RemoveTask(const Task& task);

    Journal& journal;
    std::vector<Task> runningTasks;
    std::deque<Task> queuedTasks;
    int lastTaskId = 0;
    Endpoint endpoint{*this};
};

}   // namespace game::AITreeGen
