#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"

namespace engine {

// A websocket that carries texts. The socket connects in the background, raises its events on the main thread, and is
// closed when this object is destroyed. Certificates are checked, and without TLS only this machine is reached.
class WebSocket : public Mortal {
public:
    static constexpr size_t MAX_MESSAGE_BYTES = 1 << 20;
    static constexpr size_t MAX_WAITING_BYTES = 8 << 20;   // in either direction; more ends the connection

    explicit WebSocket(const std::string& url);
    WebSocket(const WebSocket&) = delete;
    ~WebSocket() override;

    bool IsOpen() const { return isOpen; }
    bool Send(std::string text);   // false, and nothing is sent, while the socket isn't open

    Event<> OnOpen;
    Event<const std::string&> OnMessage;
    // Raised once, also when the socket never opened: with what went wrong, or with "" when the other side closed it in
    // good order.
    Event<const std::string&> OnClose;

    class Link;

private:
    static Routine Listen(Ref<WebSocket> socket, std::shared_ptr<Link> link);

    std::shared_ptr<Link> link;
    bool isOpen = false;
};

}   // namespace engine
