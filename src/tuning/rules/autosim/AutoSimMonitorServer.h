#pragma once

#include <atomic>
#include <mutex>
#include <thread>

namespace game {

// Lets a developer watch and stop an unattended run from a browser or a script on the same machine: "/status" answers
// with JSON, "/stop" asks for the end, and every other path has a page. It answers from a thread of its own, and only
// to this machine under its own name: a page of another site that the developer has open gets nothing.
class AutoSimMonitorServer {
public:
    ~AutoSimMonitorServer() { Stop(); }

    // With port 0 the system chooses one. A port that can't be had costs a warning, and the answer is false.
    bool Start(int port);
    void Stop();
    int Port() const { return port; }

    void UpdateSnapshot(std::string json, std::string html);
    bool IsStopRequested() const { return stopRequested; }

private:
    void Loop();
    std::string Answer(std::string_view request);

    int listener = -1, port = 0;
    std::thread thread;
    std::atomic<bool> isClosing = false, stopRequested = false;

    std::mutex snapshot;
    std::string statusJson = "{}", statusHtml = "<html><body>starting...</body></html>";
};

}   // namespace game
