#include "engine/system/DesktopNotices.h"

#include <SDL.h>
#include <libnotify/notify.h>

#include <atomic>
#include <thread>

#include "engine/system/Devices.h"

namespace engine {

namespace {

// Each call of libnotify waits for the session bus, so all of them are made on a thread of their own.
class SessionNotices final : public DesktopNotices {
public:
    ~SessionNotices() override {
        if (!thread.joinable()) return;
        Post([this] { g_main_loop_quit(loop); });
        thread.join();
        g_main_loop_unref(loop);
        g_main_context_unref(context);
    }

    void Show(int id, const std::string& title, const std::string& text) override {
        if (!SDL_GL_GetCurrentWindow()) return;
        if (!thread.joinable()) Begin();
        Post([=, this] { Open(id, title, text); });
    }
    void Withdraw(int id) override {
        if (thread.joinable()) Post([=, this] { Close(id); });
    }
    std::optional<int> TakeClick() override {
        int id = clicked.exchange(NONE);
        if (id == NONE) return {};
        RaiseWindow();
        return id;
    }

private:
    using Work = std::function<void()>;
    static constexpr int NONE = -1;

    void Begin() {
        context = g_main_context_new();
        loop = g_main_loop_new(context, false);
        thread = std::thread([this] {
            g_main_context_push_thread_default(context);
            notify_init("Deep Time");
            g_main_loop_run(loop);
            while (!shown.empty()) Close(shown.begin()->first);
            notify_uninit();
            g_main_context_pop_thread_default(context);
        });
    }

    void Post(Work work) {
        GSource* source = g_idle_source_new();
        auto run = [](void* posted) -> gboolean { return (*static_cast<Work*>(posted))(), G_SOURCE_REMOVE; };
        g_source_set_callback(source, run, new Work(std::move(work)),
                              [](void* done) { delete static_cast<Work*>(done); });
        g_source_attach(source, context);
        g_source_unref(source);
    }

    // -- On the thread

    void Open(int id, const std::string& title, const std::string& text) {
        Close(id);
        std::unique_ptr<char, void (*)(void*)> body(g_markup_escape_text(text.c_str(), -1), g_free);
        NotifyNotification* notice = shown[id] = notify_notification_new(title.c_str(), body.get(), "deep-time");
        auto onClick = [](NotifyNotification* pressed, char*, void* owner) {
            auto& notices = *static_cast<SessionNotices*>(owner);
            for (auto [shownId, candidate] : notices.shown) {
                if (candidate == pressed) notices.clicked = shownId;
            }
        };
        notify_notification_add_action(notice, "default", "Deep Time", onClick, this, nullptr);
        if (notify_notification_show(notice, nullptr)) return;
        g_object_unref(notice);
        shown.erase(id);
    }

    void Close(int id) {
        auto entry = shown.extract(id);
        if (!entry) return;
        notify_notification_close(entry.mapped(), nullptr);
        g_object_unref(entry.mapped());
    }

    GMainContext* context = nullptr;
    GMainLoop* loop = nullptr;
    std::thread thread;
    std::map<int, NotifyNotification*> shown;
    std::atomic<int> clicked = NONE;
};

}   // namespace

std::shared_ptr<DesktopNotices> DesktopNotices::OfThisDesktop() { return std::make_shared<SessionNotices>(); }

}   // namespace engine
