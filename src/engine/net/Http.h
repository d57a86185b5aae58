#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

// One request, on its way from the moment it is made. It is released with this object, so one that a
// routine holds ends with the routine. It moves on between frames only:
//
//     const HttpRequest page = HttpRequest::Get(address);
//     co_await Until([&] { return page.HasEnded(); });
//
// Addresses begin with http://, https:// or file://; a plain path is a file, too. There is no time-out.
class HttpRequest {
public:
    static HttpRequest Get(const std::string& address, const HttpHeaders& headers = {});
    static HttpRequest Head(const std::string& address, const HttpHeaders& headers = {});

    // Stands still until the answer is there, at most half a minute. For packaged files and tools.
    static HttpRequest GetNow(const std::string& address, const HttpHeaders& headers = {});

    HttpRequest();  // asks for nothing and has ended
    HttpRequest(HttpRequest&&) noexcept;
    HttpRequest& operator=(HttpRequest&&) noexcept;
    ~HttpRequest();

    bool HasEnded() const;
    bool HasFailed() const;  // no connection, an error status or a broken transfer
    const std::string& Error() const;
    int Status() const;                               // 0 before the answer, and for files
    std::string Header(std::string_view name) const;  // of the answer; "" when it has none
    const std::string& Body() const;                  // the bytes received so far

private:
    struct Transfer;
    std::unique_ptr<Transfer> transfer;
    explicit HttpRequest(std::unique_ptr<Transfer> transfer);
    friend struct HttpTransport;
};

namespace Http {

// Once a frame: takes in what has arrived.
void Poll();

}  // namespace Http
}  // namespace engine
