/*
 * Sends web requests without holding up the main thread. An HttpExchange checks its request,
 * shares a Transfer with the one network thread and is then asked through IsDone. The thread
 * carries the Transfer over one Leg after another, a new one for each redirect, and sets `done`
 * when the response is complete. To give up, the exchange lets go of the Transfer and sets
 * `givenUp`, and the thread drops the leg in its next round.
 */
#include "engine/net/Http.h"

#include <curl/curl.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "engine/base/Clocks.h"
#include "engine/net/Address.h"

namespace engine {

// The network thread uses a transfer until `done` is set, the main thread afterwards.
struct HttpExchange::Transfer {
    HttpRequest request;
    HttpResponse response;
    int redirects = 0;
    std::atomic<int64_t> progress = 0;   // grows with every byte that goes or comes
    std::atomic<bool> done = false, givenUp = false;
};

namespace {

using Transfer = HttpExchange::Transfer;

constexpr int MOST_REDIRECTS = 5;

// A plain number, as only the methods of HttpExchange touch it and not the network thread;
// exchanges therefore have to stay on one thread.
int underWay = 0;

HttpResponse NoConnection(std::string reason) {
    return {.result = RequestResult::ConnectionError, .error = std::move(reason)};
}

// Why a request may not be sent; empty when it may.
std::string Objection(const HttpRequest& request) {
    std::optional<Address> address = Address::Parse(request.url);
    if (!address || (address->scheme != "http" && address->scheme != "https")) return "Not a web address";
    if (!address->MayBeReached()) return "Only this machine is reached without TLS";
    for (const auto& [name, value] : request.headers) {
        // A line break would end the header and let the rest pass for another one.
        if ((name + value).find_first_of("\r\n") != std::string::npos) return "A header has a line break";
    }
    return "";
}

// Turns the request into the one that a redirect asks for. Answers why it isn't followed, or nothing.
std::string Redirect(HttpRequest& request, long status, const std::string& target) {
    // An upload stays one, wherever it is sent: a page that was read in its place would pass for its success.
    if (status != 307 && status != 308 && request.method != "PUT") {
        // After a 301, 302 or 303 a plain GET follows; 307 and 308 ask for the same request again.
        request.method = "GET";
        request.body.clear();
    }
    std::optional<Address> to = Address::Parse(target);
    // Another scheme or port counts as another host too. A body is not passed on there, and the
    // headers stay behind, since they may hold a login. The old address can be parsed without a
    // check because it has passed Objection.
    if (!to || to->Origin() != Address::Parse(request.url)->Origin()) {
        if (!request.body.empty()) return "Redirected to another host";
        request.headers.clear();
    }
    request.url = target;
    // The new address has to meet the same rules as the first, or a redirect could lead to an
    // unencrypted host.
    return Objection(request);
}

// One way to a server and back; each redirect is another.
class Leg {
public:
    explicit Leg(std::shared_ptr<Transfer> of) : transfer(std::move(of)) {
        const HttpRequest& request = transfer->request;
        // Clears what the page of a redirect has left behind.
        transfer->response = {};
        curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);   // nobody waits for a name server after giving up
        // A proxy from the environment would look for the loopback address on its own machine.
        if (Address::Parse(request.url)->IsLoopback()) curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
        // An empty POST or PUT gets a body too, so that it is sent with a length of 0.
        if (!request.body.empty() || request.method == "POST" || request.method == "PUT") {
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
            // The library keeps this pointer and copies nothing: the body must not change while
            // the leg runs. The leg's share in the transfer keeps it alive even when the exchange
            // is gone.
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
        }
        // A header without a value takes the library's own away.
        for (const char* unwanted : {"Content-Type:", "Expect:"}) headers = curl_slist_append(headers, unwanted);
        for (const auto& [name, value] : request.headers)
            headers = curl_slist_append(headers, (name + ": " + value).c_str());
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, Receive);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
        curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, NoteProgress);
        curl_easy_setopt(handle, CURLOPT_XFERINFODATA, transfer.get());
        // Without this the library never calls NoteProgress.
        curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
    }
    Leg(const Leg&) = delete;
    ~Leg() {
        // The handle uses the list, so the list goes last.
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }

    // Fills in the response. False when the transfer goes on with another leg.
    bool Finish(CURLcode code) {
        HttpResponse& response = transfer->response;
        long status = 0;
        char* target = nullptr;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(handle, CURLINFO_REDIRECT_URL, &target);
        // Receive causes this by refusing bytes beyond the limit.
        if (code == CURLE_WRITE_ERROR) {
            response = {.result = RequestResult::DataProcessingError, .error = "The reply is too large"};
        } else if (code != CURLE_OK) {
            response = NoConnection(curl_easy_strerror(code));
        } else if (target) {
            // Five redirects are followed; the sixth ends the transfer.
            bool isEndless = ++transfer->redirects > MOST_REDIRECTS;
            std::string objection = isEndless ? "Too many redirects" : Redirect(transfer->request, status, target);
            // Redirect has already rewritten the request, and FinishLegs begins the next leg with
            // it.
            if (objection.empty()) return false;
            response = NoConnection(objection);
        } else if (status >= 300) {
            // The body stays, so the caller can read what the server says about the error.
            response.result = RequestResult::ProtocolError;
            response.error = fmt::format("HTTP {}", status);
        } else {
            response.result = RequestResult::Success;
        }
        // Set last, because some branches above replace the whole response. It is 0 if no reply
        // came.
        response.status = status;
        return true;
    }

    const std::shared_ptr<Transfer> transfer;
    CURL* const handle = curl_easy_init();

private:
    static size_t Receive(char* bytes, size_t, size_t count, Transfer* transfer) {
        std::string& body = transfer->response.body;
        // Checked before the bytes are added, so the body never grows past the limit.
        if (body.size() + count > transfer->request.maxReplyBytes) return CURL_WRITEFUNC_ERROR;
        body.append(bytes, count);
        return count;
    }
    static int NoteProgress(Transfer* transfer, curl_off_t, curl_off_t received, curl_off_t, curl_off_t sent) {
        transfer->progress = received + sent;
        return 0;
    }

    curl_slist* headers = nullptr;
};

// Carries all transfers. The thread begins with the first transfer, so a game without hosts never has it.
class NetworkThread {
public:
    NetworkThread() = default;
    ~NetworkThread() {
        // Set before the wake, so that the loop sees it when the poll returns. The thread must
        // have ended before the multi handle goes, as Run still takes its legs out of it.
        ending = true;
        Wake();
        thread.join();
        curl_multi_cleanup(multi);
    }

    void Add(std::shared_ptr<Transfer> transfer) {
        std::lock_guard lock(mutex);
        arrived.push_back(std::move(transfer));
        Wake();
    }
    // May be called from any thread. A wake that comes while nobody polls ends the next poll at
    // once, so none is lost.
    void Wake() { curl_multi_wakeup(multi); }

private:
    void Run() {
        while (!ending) {
            for (std::shared_ptr<Transfer>& transfer : TakeArrived()) Begin(std::move(transfer));
            EndWhere([](const Leg& leg) { return leg.transfer->givenUp.load(); });
            int running = 0;
            curl_multi_perform(multi, &running);
            FinishLegs();
            // Sleeps until a socket is ready, a wake comes or a timer of the library runs out,
            // such as that of a leg just begun.
            curl_multi_poll(multi, nullptr, 0, 60'000, nullptr);
        }
        EndWhere([](const Leg&) { return true; });
    }
    std::vector<std::shared_ptr<Transfer>> TakeArrived() {
        std::lock_guard lock(mutex);
        // Takes the whole list at once, so the lock isn't held while legs begin.
        return std::exchange(arrived, {});
    }
    void Begin(std::shared_ptr<Transfer> transfer) {
        auto leg = std::make_unique<Leg>(std::move(transfer));
        curl_multi_add_handle(multi, leg->handle);
        legs.emplace(leg->handle, std::move(leg));
    }
    void FinishLegs() {
        for (int left = 0; const CURLMsg* message = curl_multi_info_read(multi, &left);) {
            // Removing the handle makes the message invalid, so the result is copied first.
            CURLcode code = message->data.result;
            std::unique_ptr<Leg> leg = std::move(legs.extract(message->easy_handle).mapped());
            curl_multi_remove_handle(multi, leg->handle);
            // `done` comes after the last write to the response, since the main thread may take it
            // from then on.
            if (leg->Finish(code)) leg->transfer->done = true;
            else Begin(leg->transfer);
        }
    }
    void EndWhere(bool (*isOver)(const Leg&)) {
        std::erase_if(legs, [&](const auto& entry) {
            if (!isOver(*entry.second)) return false;
            // A handle has to leave the multi handle before the leg's destructor cleans it up.
            curl_multi_remove_handle(multi, entry.first);
            return true;
        });
    }

    CURLM* const multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    std::mutex mutex;
    std::vector<std::shared_ptr<Transfer>> arrived;
    std::map<CURL*, std::unique_ptr<Leg>> legs;
    std::atomic<bool> ending = false;
    // Must stay the last member: members are made in the order of their declaration, and Run uses
    // all the others at once.
    std::thread thread{&NetworkThread::Run, this};
};

NetworkThread& network() {
    static NetworkThread thread;
    return thread;
}

}   // namespace

HttpExchange::HttpExchange(HttpRequest request)
    : deadline(clocks().RealTime() + request.timeLimit.Seconds()),
      stallSeconds(request.stallLimit.Seconds()),
      lastProgressAt(clocks().RealTime()) {
    // A refused request never gets a transfer, so IsDone is true from the start and the response
    // holds the reason.
    if (std::string objection = Objection(request); !objection.empty()) {
        response = NoConnection(objection);
        return;
    }
    transfer = std::make_shared<Transfer>();
    transfer->request = std::move(request);
    network().Add(transfer);
    ++underWay;
}

HttpExchange::~HttpExchange() {
    if (transfer) GiveUp();
}

bool HttpExchange::IsDone() {
    if (!transfer) return true;
    // Looked at before the time limits, so a reply that is complete still counts when it is asked
    // for late.
    if (transfer->done) {
        response = std::move(std::exchange(transfer, nullptr)->response);
        --underWay;
        return true;
    }
    double now = clocks().RealTime();
    // Any change counts, not only growth: the number starts again from 0 with each leg.
    if (int64_t progress = transfer->progress; std::exchange(lastProgress, progress) != progress) lastProgressAt = now;
    if (now < deadline && now < lastProgressAt + stallSeconds) return false;
    GiveUp();
    response = NoConnection("Request timeout");
    return true;
}

void HttpExchange::GiveUp() {
    // The thread has its own share in the transfer and may go on writing to it until it sees the
    // flag. Letting go here also keeps the destructor from giving up, and counting down, a second
    // time.
    std::exchange(transfer, nullptr)->givenUp = true;
    network().Wake();
    --underWay;
}

int HttpExchange::UnderWay() { return underWay; }

}   // namespace engine
