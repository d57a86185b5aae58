/*
 * Fetches addresses and local files through libcurl without blocking, except in GetNow. Start sets
 * up a Transfer and adds it to the one shared line. libcurl then fills its body and headers
 * through TakeBody and TakeHeader, and Move marks it as ended. Nothing advances unless Move runs,
 * so Http::Poll has to be called regularly while a request from Get or Head is under way.
 */
#include "engine/net/Http.h"

#include <curl/curl.h>

#include <algorithm>

#include "engine/core/LateLibrary.h"
#include "engine/text/Hash.h"
#include "engine/text/Numbers.h"

namespace engine {

namespace {

// Calls go through these members, so another libcurl function needs its own line here before it
// can be used.
struct CurlLibrary : LateLibrary {
    CurlLibrary() : LateLibrary("libcurl.so.4") {}
    LATE_FUNCTION(curl_easy_cleanup);
    LATE_FUNCTION(curl_easy_getinfo);
    LATE_FUNCTION(curl_easy_init);
    LATE_FUNCTION(curl_easy_setopt);
    LATE_FUNCTION(curl_easy_strerror);
    LATE_FUNCTION(curl_global_init);
    LATE_FUNCTION(curl_multi_add_handle);
    LATE_FUNCTION(curl_multi_info_read);
    LATE_FUNCTION(curl_multi_init);
    LATE_FUNCTION(curl_multi_perform);
    LATE_FUNCTION(curl_multi_poll);
    LATE_FUNCTION(curl_multi_remove_handle);
    LATE_FUNCTION(curl_slist_append);
    LATE_FUNCTION(curl_slist_free_all);
};

}  // namespace

// Made at first use. Http::Poll tests sharedLine first, so it does not load anything before there
// is a request.
static const CurlLibrary& Curl()
{
    static const CurlLibrary library;
    return library;
}

// All transfers share one line, which only moves when it is polled. The first request makes it.
static CURLM* sharedLine = nullptr;

static CURLM* Line()
{
    if (sharedLine) return sharedLine;
    Curl().curl_global_init(CURL_GLOBAL_DEFAULT);
    return sharedLine = Curl().curl_multi_init();
}

// libcurl holds plain pointers to it, so it must stay at its address. It cannot be copied, and
// moving an HttpRequest only moves the pointer to it.
struct HttpRequest::Transfer {
    CURL* call = Curl().curl_easy_init();
    curl_slist* sent = nullptr;
    HttpHeaders received;
    std::string body;
    std::string error;
    int status = 0;
    bool b_ended = false;

    Transfer() = default;
    Transfer(const Transfer&) = delete;
    // Dropping a request cancels it. The handle has to leave the line before it is cleaned up, and
    // removing it again after End does no harm.
    ~Transfer()
    {
        Curl().curl_multi_remove_handle(Line(), call);
        Curl().curl_easy_cleanup(call);
        Curl().curl_slist_free_all(sent);
    }

    void End(std::string reason)
    {
        Curl().curl_multi_remove_handle(Line(), call);
        b_ended = true;
        error = std::move(reason);
    }
};

static std::string AsAddress(const std::string& address)
{
    if (!address.starts_with('/')) return address;
    std::string encoded = "file://";
    for (size_t start = 0; start < address.size();) {
        const size_t end = std::min(address.find('/', start + 1), address.size());
        encoded += "/" + PercentEncoded(std::string_view(address).substr(start + 1, end - start - 1));
        start = end;
    }
    return encoded;
}

struct HttpTransport {
    using Transfer = HttpRequest::Transfer;

    // The unnamed size is always 1, so count is in bytes. Returning any other number would make
    // libcurl abort the transfer.
    static size_t TakeBody(char* bytes, size_t, size_t count, void* owner)
    {
        static_cast<Transfer*>(owner)->body.append(bytes, count);
        return count;
    }

    static size_t TakeHeader(char* bytes, size_t, size_t count, void* owner)
    {
        auto& transfer = *static_cast<Transfer*>(owner);
        const std::string_view line(bytes, count);
        if (line.starts_with("HTTP/")) transfer.received.clear();  // of the page that sent us on
        // The status line and the empty line at the end have no colon and are not kept. Trimming
        // takes the line break off the value.
        if (const size_t colon = line.find(':'); colon != line.npos)
            transfer.received.emplace_back(line.substr(0, colon), Trimmed(line.substr(colon + 1)));
        return count;
    }

    static HttpRequest Start(const std::string& address, const HttpHeaders& headers, bool b_head, long timeout = 0)
    {
        CURLM* line = Line();
        auto transfer = std::make_unique<Transfer>();
        CURL* call = transfer->call;
        Curl().curl_easy_setopt(call, CURLOPT_URL, AsAddress(address).c_str());
        Curl().curl_easy_setopt(call, CURLOPT_PROTOCOLS_STR, "http,https,file");
        // Narrower than the line above: a redirect cannot lead to a local file.
        Curl().curl_easy_setopt(call, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Curl().curl_easy_setopt(call, CURLOPT_FOLLOWLOCATION, 1L);
        Curl().curl_easy_setopt(call, CURLOPT_MAXREDIRS, 10L);
        Curl().curl_easy_setopt(call, CURLOPT_NOSIGNAL, 1L);
        Curl().curl_easy_setopt(call, CURLOPT_NOBODY, long(b_head));
        Curl().curl_easy_setopt(call, CURLOPT_TIMEOUT, timeout);
        Curl().curl_easy_setopt(call, CURLOPT_WRITEFUNCTION, &TakeBody);
        Curl().curl_easy_setopt(call, CURLOPT_WRITEDATA, transfer.get());
        Curl().curl_easy_setopt(call, CURLOPT_HEADERFUNCTION, &TakeHeader);
        Curl().curl_easy_setopt(call, CURLOPT_HEADERDATA, transfer.get());
        // Lets Move get from a finished handle back to its Transfer.
        Curl().curl_easy_setopt(call, CURLOPT_PRIVATE, transfer.get());
        for (const auto& [name, value] : headers) {
            // The 6 skips "bytes=", so bytes=100-199 is passed on as 100-199.
            if (name == "Range" && value.starts_with("bytes="))  // this way files understand it, too
                Curl().curl_easy_setopt(call, CURLOPT_RANGE, value.c_str() + 6);
            else
                transfer->sent = Curl().curl_slist_append(transfer->sent, (name + ": " + value).c_str());
        }
        // libcurl keeps this pointer and makes no copy, so the list is only freed in the
        // destructor, after the handle.
        Curl().curl_easy_setopt(call, CURLOPT_HTTPHEADER, transfer->sent);
        Curl().curl_multi_add_handle(line, call);
        return HttpRequest(std::move(transfer));
    }

    static void Move()
    {
        int running = 0, left = 0;
        Curl().curl_multi_perform(Line(), &running);
        while (const CURLMsg* message = Curl().curl_multi_info_read(Line(), &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            Transfer* transfer = nullptr;
            long status = 0;
            // Read before End, since the message is no longer valid once the handle has left the
            // line.
            const CURLcode result = message->data.result;
            Curl().curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            Curl().curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &status);
            transfer->status = int(status);
            // An answer of 400 or more is an error here, though libcurl calls it a success. Files
            // have the status 0 and so pass. An empty reason means success.
            transfer->End(result != CURLE_OK ? Curl().curl_easy_strerror(result)
                          : status >= 400    ? "the server answered " + std::to_string(status)
                                             : "");
        }
    }
};

HttpRequest HttpRequest::Get(const std::string& address, const HttpHeaders& headers)
{
    return HttpTransport::Start(address, headers, false);
}

HttpRequest HttpRequest::Head(const std::string& address, const HttpHeaders& headers)
{
    return HttpTransport::Start(address, headers, true);
}

// Blocks until the end, at most about 30 seconds by the timeout. Other requests move along
// meanwhile, as they share the line. The second test spares the wait of up to 100 milliseconds
// when Move has just finished the request.
HttpRequest HttpRequest::GetNow(const std::string& address, const HttpHeaders& headers)
{
    HttpRequest request = HttpTransport::Start(address, headers, false, 30);
    while (!request.HasEnded()) {
        HttpTransport::Move();
        if (!request.HasEnded()) Curl().curl_multi_poll(Line(), nullptr, 0, 100, nullptr);
    }
    return request;
}

// These stand here because the unique_ptr can only delete a Transfer where its type is complete.
HttpRequest::HttpRequest() = default;
HttpRequest::HttpRequest(std::unique_ptr<Transfer> transfer) : transfer(std::move(transfer)) {}
HttpRequest::HttpRequest(HttpRequest&&) noexcept = default;
HttpRequest& HttpRequest::operator=(HttpRequest&&) noexcept = default;
HttpRequest::~HttpRequest() = default;

// Error and Body return references, so the empty text has to outlast the call.
static const std::string nothing;

// A request that was never started or was moved from counts as ended, but not as failed.
bool HttpRequest::HasEnded() const { return !transfer || transfer->b_ended; }
bool HttpRequest::HasFailed() const { return HasEnded() && !Error().empty(); }
const std::string& HttpRequest::Error() const { return transfer ? transfer->error : nothing; }
int HttpRequest::Status() const { return transfer ? transfer->status : 0; }
const std::string& HttpRequest::Body() const { return transfer ? transfer->body : nothing; }

// Names match in any case. Of several headers with one name the first is returned, and a missing
// one looks like an empty one.
std::string HttpRequest::Header(std::string_view name) const
{
    if (transfer)
        for (const auto& [known, value] : transfer->received)
            if (std::ranges::equal(known, name, {}, ::tolower, ::tolower)) return value;
    return "";
}

void Http::Poll()
{
    if (sharedLine) HttpTransport::Move();
}

}  // namespace engine
