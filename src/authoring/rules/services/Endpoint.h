#pragma once

#include "authoring/rules/services/Errands.h"

namespace game::AITreeGen {

class TasksQueue;
struct WebRequestTask;

// The client of the service that makes up nodes, texts and pictures; docs/authoring.md has its requests. It tells the
// queue how each task ends, unless that was cancelled.
class Endpoint {
public:
    static constexpr double WEB_REQUEST_TIMEOUT_SECONDS = 60;

    explicit Endpoint(TasksQueue& queue) : queue(queue) {}

    static bool IsSetUp();   // the settings name an address

    void Request(std::shared_ptr<WebRequestTask> task) { errands.Start(StartRequest(std::move(task))); }
    void RequestImageDownload(std::shared_ptr<WebRequestTask> task, std::string url) {
        errands.Start(StartImageDownload(std::move(task), std::move(url)));
    }
    void CancelAll() { errands.StopAll(); }

private:
    engine::Routine StartRequest(std::shared_ptr<WebRequestTask> task);
    engine::Routine StartImageDownload(std::shared_ptr<WebRequestTask> task, std::string url);

    TasksQueue& queue;
    Errands errands;
};

}   // namespace game::AITreeGen
