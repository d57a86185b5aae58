/*
 * Listens on a loopback port that the system picks and serves each connection on a thread of its
 * own: it reads up to the blank line that ends the headers, runs the handler, then closes.
 */
#include "engine/WebServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

WebServer::WebServer(std::function<void(const std::string&, const Send&)> handler)
    : socket(::socket(AF_INET, SOCK_STREAM, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(socket, reinterpret_cast<sockaddr*>(&address), size);
    listen(socket, 8);
    // The bind asked for port 0, so the real number is known only now.
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);

    thread = std::jthread([this, handler = std::move(handler)] {
        std::vector<std::jthread> calls;
        for (int caller; (caller = accept(socket, nullptr, nullptr)) >= 0;) {
            calls.emplace_back([caller, handler] {
                std::string request;
                char part[4096];
                for (ssize_t got;
                     request.find("\r\n\r\n") == request.npos && (got = read(caller, part, sizeof part)) > 0;)
                    request.append(part, size_t(got));
                handler(request,
                        [caller](const std::string& text) { ::send(caller, text.data(), text.size(), MSG_NOSIGNAL); });
                close(caller);
            });
        }
    });
}

WebServer::~WebServer()
{
    // Wakes the blocked accept, whose negative result ends the loop. The thread then joins its
    // callers, so the join waits until the handlers have returned.
    shutdown(socket, SHUT_RDWR);
    thread.join();
    close(socket);
}
