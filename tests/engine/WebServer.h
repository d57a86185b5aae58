#pragma once
#include <functional>
#include <string>
#include <thread>
#include <vector>

// A web server on this machine, for tests. For each request it gets the text of the request and sends
// what the handler hands to `send`; then it hangs up.
class WebServer {
public:
    using Send = std::function<void(const std::string&)>;
    explicit WebServer(std::function<void(const std::string& request, const Send& send)> handler);
    ~WebServer();
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port) + "/"; }

private:
    int socket;
    int port = 0;
    std::jthread thread;
};
