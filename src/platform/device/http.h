#pragma once

#include "platform/device/transfer.h"

struct HttpOptions {
    std::vector<std::pair<std::string, std::string>> headers;
    // Where the body goes instead of the memory. The file appears when all of it has arrived.
    std::string file;
    // For all of it, in seconds; 0 waits as long as the connection lasts.
    double timeout = 0;
};

// A GET over http or https. Redirections are followed within these two.
//
//     auto request = Http::Get(url);
//     while (!request->IsDone()) co_await NextFrame();
//     if (request->Error().empty()) Use(request->Body());
class HttpRequest : public Transfer {
public:
    HttpRequest(const std::string& url, HttpOptions options = {});
    ~HttpRequest() override;

    const std::string& Url() const { return m_url; }
    // 0 before there is a reply. From 400 up the request has failed and has no body.
    int Status() const { return m_status; }
    const std::string& Body() const { return m_body; }

    uint64_t Received() const { return m_received; }
    // 0 while unknown; some servers never tell.
    uint64_t Total() const { return m_total; }
    // 0 to 1.
    float Progress() const;

private:
    static size_t OnData(char* data, size_t size, size_t count, void* self);
    bool Store(std::string_view data);
    void Finish(std::string& error) override;

    std::string m_url;
    HttpOptions m_options;
    std::string m_body;
    std::FILE* m_file = nullptr;
    void* m_headers = nullptr;
    int m_status = 0;
    uint64_t m_received = 0;
    uint64_t m_total = 0;
};

namespace Http {

inline std::unique_ptr<HttpRequest> Get(const std::string& url, HttpOptions options = {}) {
    return std::make_unique<HttpRequest>(url, std::move(options));
}

}  // namespace Http
