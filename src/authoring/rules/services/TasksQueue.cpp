#include "authoring/rules/services/TasksQueue.h"

#include "authoring/rules/Journal.h"

namespace game::AITreeGen {

void TasksQueue::Enqueue(WebRequestTask task) {
    task.id = lastTaskId++;
    onAdd.Raise(*queuedTasks.emplace_back(std::make_shared<WebRequestTask>(std::move(task))));
    CheckQueue();
}

void TasksQueue::CheckQueue() {
    if (queuedTasks.empty() || runningTasks.size() == MAX_CONCURRENT) return;
    Task task = runningTasks.emplace_back(std::move(queuedTasks.front()));
    queuedTasks.pop_front();
    task->isRunning = true;
    endpoint.Request(task);
    onRun.Raise(task->id);
}

void TasksQueue::OnComplete(const Task& task, const std::string& text) {
    if (task->type == WebRequestTask::Type::Image) {
        task->type = WebRequestTask::Type::ImageDownload;
        return endpoint.RequestImageDownload(task, text);
    }
    task->onComplete(text);
    RemoveTask(task);
}

void TasksQueue::OnCompleteImageDownload(const Task& task, WebRequestTask::Picture picture) {
    task->onCompleteImage(std::move(picture));
    RemoveTask(task);
}

void TasksQueue::OnFail(const Task& task, const std::string& message) {
    journal.Warn("{}", message);
    task->onFail();
    RemoveTask(task);
}

void TasksQueue::RemoveTask(const Task& task) {
    std::erase(runningTasks, task);
    onRemove.Raise(task->id);
    CheckQueue();
}

void TasksQueue::CancelAll() {
    endpoint.CancelAll();
    for (const Task& task : std::exchange(runningTasks, {})) onRemove.Raise(task->id);
    for (const Task& task : std::exchange(queuedTasks, {})) onRemove.Raise(task->id);
    OnCanceled.Raise();
}

}   // namespace game::AITreeGen
