/*
 * Answers HTTP requests on the loopback interface, one client at a time, from a thread that Start
 * launches and Stop joins. For each connection Loop takes the head from ReadHead, lets Answer
 * choose the text, sends it and closes the socket. The run and the thread share the two status
 * texts, guarded by the mutex `snapshot`, and two atomic flags. A request to stop merely sets a
 * flag, which the owner has to poll.
 */
#include "tuning/rules/autosim/AutoSimMonitorServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

using namespace engine;

namespace game {

namespace {

// A request up to its empty line; "" if the client stays silent or sends too much.
std::string ReadHead(int client) {
    constexpr size_t LONGEST = 16384;
    constexpr auto PATIENCE = std::chrono::seconds(2);
    // Holds for a single recv, while `end` is looked at only between two of them. A client that
    // sends a little just before the two seconds are over can therefore keep the thread for almost
    // four, and Stop waits as long.
    timeval limit{.tv_sec = PATIENCE.count(), .tv_usec = 0};
    setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
    setsockopt(client, SOL_SOCKET, SO_SNDTIMEO, &limit, sizeof limit);
    auto end = std::chrono::steady_clock::now() + PATIENCE;
    std::string head;
    while (head.size() < LONGEST && std::chrono::steady_clock::now() < end) {
        char piece[2048];
        ssize_t size = recv(client, piece, sizeof piece, 0);
        if (size <= 0) break;
        head.append(piece, size_t(size));
        // Searches the whole head again, as the empty line may be split over two pieces.
        if (size_t empty = head.find("\r\n\r\n"); empty != head.npos) return head.substr(0, empty);
    }
    return "";
}

// Browsers tell where a request comes from; scripts name the host alone.
bool IsFromHere(std::span<const std::string> headers, int port) {
    auto isOwn = [port](std::string_view host) {
        return host == fmt::format("localhost:{}", port) || host == fmt::format("127.0.0.1:{}", port);
    };
    auto isOwnAddress = [&](std::string_view address) {
        constexpr std::string_view SCHEME = "http://";
        if (!address.starts_with(SCHEME)) return false;
        address.remove_prefix(SCHEME.size());
        // A referer has a path after the host, which is cut off here; an origin has none, and then
        // the whole rest is compared.
        return isOwn(address.substr(0, address.find('/')));
    };
    bool hasHost = false;
    for (const std::string& header : headers) {
        std::string line = ToLower(header), name = line.substr(0, line.find(':'));
        // In a header without a colon the name is the whole line; min keeps the start within it,
        // where substr would throw, and the value is empty.
        std::string_view value = Trim(std::string_view(line).substr(std::min(name.size() + 1, line.size())));
        if (name == "host" && !isOwn(value)) return false;
        if ((name == "origin" || name == "referer") && !isOwnAddress(value)) return false;
        if (name == "sec-fetch-site" && value != "same-origin" && value != "none") return false;
        hasHost |= name == "host";
    }
    return hasHost;
}

std::string Reply(std::string_view status, std::string_view contentType, std::string_view body) {
    return fmt::format("HTTP/1.1 {}\r\nContent-Type: {}\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}", status,
                       contentType, body.size(), body);
}

}   // namespace

bool AutoSimMonitorServer::Start(int wantedPort) {
    sockaddr_in address{.sin_family = AF_INET,
                        .sin_port = htons(uint16_t(wantedPort)),
                        .sin_addr = {htonl(INADDR_LOOPBACK)},
                        .sin_zero = {}};
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    int yes = 1;
    listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    // The cast above wraps round: 70000 would become port 4464. Such a number is refused before
    // bind is tried.
    bool isPort = std::in_range<uint16_t>(wantedPort);
    if (!isPort) errno = EINVAL;
    if (!isPort || bind(listener, generic, size) != 0 || listen(listener, 8) != 0 ||
        getsockname(listener, generic, &size) != 0) {
        LogWarning("[AUTOSIM] Could not start monitor server on port {}: {}", wantedPort,
                   std::generic_category().message(errno));
        Stop();
        return false;
    }
    // getsockname has put the real port into `address`, which matters when 0 was asked for. It
    // must be known before the thread starts, because IsFromHere compares it with the request.
    port = ntohs(address.sin_port);
    isClosing = false;
    thread = std::thread([this] { Loop(); });
    LogInfo("[AUTOSIM] Monitor at http://localhost:{}/  (GET /stop to cancel, /status for JSON)", port);
    return true;
}

void AutoSimMonitorServer::Stop() {
    if (listener < 0) return;
    isClosing = true;
    shutdown(listener, SHUT_RDWR);   // wakes the thread
    // The thread has to be gone before the listener is closed, or it could call accept4 on a
    // number that the system has given to something else. The -1 makes a second Stop, such as the
    // destructor's, return at once.
    if (thread.joinable()) thread.join();
    close(std::exchange(listener, -1));
}

void AutoSimMonitorServer::UpdateSnapshot(std::string json, std::string html) {
    std::scoped_lock lock(snapshot);
    statusJson = std::move(json);
    statusHtml = std::move(html);
}

void AutoSimMonitorServer::Loop() {
    while (!isClosing) {
        int client = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (client < 0 && (errno == EINTR || errno == ECONNABORTED)) continue;
        // The shutdown in Stop makes accept4 fail, and the thread ends here.
        if (client < 0) return;
        std::string reply = Answer(ReadHead(client));
        send(client, reply.data(), reply.size(), MSG_NOSIGNAL);   // or a client that has gone would end the program
        close(client);
    }
}

std::string AutoSimMonitorServer::Answer(std::string_view request) {
    std::vector<std::string> lines = Split(request, '\n'), words = Split(lines.front(), ' ');
    // A head that ReadHead gave up on is empty, has fewer than two words and ends here too.
    if (words.size() < 2 || !IsFromHere(std::span(lines).subspan(1), port))
        return Reply("403 Forbidden", "text/plain", "Forbidden");
    std::string path = words[1].substr(0, words[1].find('?'));
    if (path == "/stop") {
        stopRequested = true;
        return Reply("200 OK", "text/plain", "Stopping...");
    }
    std::scoped_lock lock(snapshot);
    return path == "/status" ? Reply("200 OK", "application/json", statusJson)
                             : Reply("200 OK", "text/html", statusHtml);
}

}   // namespace game
