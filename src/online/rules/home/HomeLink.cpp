#include "online/rules/home/HomeLink.h"

#include <atomic>

#include "core/Settings.h"
#include "engine/base/Clocks.h"
#include "engine/scene/Routine.h"
#include "engine/system/Application.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Worker.h"
#include "events/rules/EventSchedule.h"
#include "online/rules/home/HomeService.h"
#include "save/SaveNotices.h"

namespace game {

using namespace engine;

namespace {

Lasting<std::shared_ptr<HomeService>> service;
Lasting<std::shared_ptr<Worker>> worker;

// Without a data folder the path is empty, and the service keeps its records in memory.
std::filesystem::path ServiceFile() {
    const std::filesystem::path& folder = application().dataFolder;
    const std::string& named = Setting("service_file");
    return folder.empty() ? folder : folder / (named.empty() ? "service.db" : named);
}

std::shared_ptr<HomeService> Service() {
    if (!*service) {
        std::filesystem::path content = HomeLink::contentFolder;
        service = std::make_shared<HomeService>(ServiceFile(), content.empty() ? ContentFolder() / "service" : content);
    }
    return service;
}

// A request with all that the service needs to know of the game, which only the main thread can tell.
struct Job {
    explicit Job(HomeLink::Request& request) : work(std::move(request.work)), caller(request.caller) {}

    void Run() {
        home->caller = caller;
        home->now = now;
        home->calendar = calendar;
        try {
            work(*home);
        } catch (const BackendError& refusal) {
            error = refusal;
        } catch (const std::exception& fault) {
            error = {BackendErrorCode::UnknownError, fault.what()};
        }
        obstacle = home->obstacle;
        isDone = true;
    }

    std::function<void(HomeService&)> work;
    std::string caller;
    std::shared_ptr<HomeService> home = Service();
    TimePoint now = clocks().Utc();
    EventCalendar calendar{LteServer::EventTurn()};
    std::optional<BackendError> error;
    std::string obstacle;
    std::atomic<bool> isDone = false;
};

// Events, profile and news go without a word when the service has no file, so the player is told once.
void TellOf(const std::string& obstacle) {
    static Lasting<std::string> told;
    if (obstacle.empty() || *told == obstacle) return;
    told = obstacle;
    LogWarning("The service's file can't be used: {}", obstacle);
    SaveNotice::Add({.header = "save_service_header", .body = "save_service_text", .details = obstacle});
}

Routine Carry(HomeLink::Request request) {
    HomeLink::Trouble trouble = *HomeLink::trouble ? (*HomeLink::trouble)(request.name) : HomeLink::Trouble();
    double due = clocks().RealTime() + trouble.delay.Seconds(),
           deadline = clocks().RealTime() + request.timeLimit.Seconds();
    co_await NextFrame();
    if (trouble.error) co_return request.then(BackendError{*trouble.error, "The service was told to fail"});
    if (application().HasOtherGameBegun() && !HomeLink::IsShared())
        co_return request.then(BackendError{BackendErrorCode::ConnectionError, "Another game uses the service's file"});

    auto job = std::make_shared<Job>(request);
    if (*worker) (*worker)->Add([job] { job->Run(); });
    else job->Run();
    while (!job->isDone || clocks().RealTime() < due) {
        if (clocks().RealTime() >= deadline)
            co_return request.then(
                BackendError{BackendErrorCode::ConnectionError, "The service didn't answer in time"});
        co_await NextFrame();
    }
    TellOf(job->obstacle);
    request.then(job->error);
}

}   // namespace

void HomeLink::Send(Request request) { StartRoutine(Carry(std::move(request))); }

bool HomeLink::IsShared() { return std::filesystem::path(Setting("service_file")).has_parent_path(); }

void HomeLink::UseThread() {
    if (!*worker) worker = std::make_shared<Worker>();
}

void HomeLink::Close() {
    worker->reset();
    service->reset();
}

}   // namespace game
