/*
 * Sets up one download on the curl handle of its base class and gathers the reply in memory or in
 * a ".part" file. The constructor sets every option before it calls Start. Each piece that arrives
 * goes from OnData to Store, and Finish then settles the status and gives a complete file its real
 * name.
 */
#include "platform/device/http.h"

#include <curl/curl.h>

#include <cerrno>

#include "platform/device/files.h"

HttpRequest::HttpRequest(const std::string& url, HttpOptions options) : m_url(url), m_options(std::move(options)) {
    curl_slist* headers = nullptr;
    for (const auto& [name, value] : m_options.headers)
        headers = curl_slist_append(headers, (name + ": " + value).c_str());
    // Curl does not copy this list, so it has to live until the transfer has ended; the destructor
    // frees it after Cancel.
    m_headers = headers;
    curl_easy_setopt(m_handle, CURLOPT_URL, url.c_str());
    curl_easy_setopt(m_handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(m_handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(m_handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(m_handle, CURLOPT_MAXREDIRS, 10L);
    // Makes curl treat a status from 400 up as an error instead of delivering the error page as a
    // body.
    curl_easy_setopt(m_handle, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(m_handle, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(m_handle, CURLOPT_BUFFERSIZE, 128L * 1024);
    curl_easy_setopt(m_handle, CURLOPT_WRITEFUNCTION, &HttpRequest::OnData);
    curl_easy_setopt(m_handle, CURLOPT_WRITEDATA, this);
    if (!m_options.file.empty()) {
        if (size_t slash = m_options.file.rfind('/'); slash != std::string::npos)
            Files::CreateFolder(m_options.file.substr(0, slash));
        m_file = std::fopen((m_options.file + ".part").c_str(), "wbe");
        if (!m_file) {
            Fail(fmt::format("cannot write {}: {}", m_options.file, std::strerror(errno)));
            return;
        }
    }
    Start(m_options.timeout);
}

HttpRequest::~HttpRequest() {
    // Must not be left to the base class: what ends here is stored by this one.
    Cancel();
    curl_slist_free_all(static_cast<curl_slist*>(m_headers));
}

float HttpRequest::Progress() const {
    if (IsDone() && Error().empty()) return 1;
    // 50 of 200 bytes give 0.25. An unknown total gives 0 until the request is done.
    return m_total ? std::min(float(double(m_received) / double(m_total)), 1.0f) : 0;
}

size_t HttpRequest::OnData(char* data, size_t size, size_t count, void* self) {
    // Any count other than the one offered makes curl abort, so a failed write to the file ends
    // the transfer.
    return static_cast<HttpRequest*>(self)->Store({data, size * count}) ? size * count : 0;
}

bool HttpRequest::Store(std::string_view data) {
    curl_off_t total = 0;
    curl_easy_getinfo(m_handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    // Curl reports an unknown length as -1, which is kept as 0.
    m_total = uint64_t(std::max<curl_off_t>(total, 0));
    m_received += data.size();
    if (m_file) return std::fwrite(data.data(), 1, data.size(), m_file) == data.size();
    m_body += data;
    return true;
}

void HttpRequest::Finish(std::string& error) {
    long status = 0;
    curl_easy_getinfo(m_handle, CURLINFO_RESPONSE_CODE, &status);
    m_status = int(status);
    if (!error.empty()) m_body.clear();
    if (!m_file) return;
    std::string part = m_options.file + ".part";
    // Closing writes out what is still buffered and can fail on a full disk, so it comes before
    // the move and its result counts.
    bool isWritten = std::fclose(std::exchange(m_file, nullptr)) == 0;
    if (error.empty() && (!isWritten || !Files::Move(part, m_options.file))) error = "cannot write " + m_options.file;
    if (!error.empty()) Files::Delete(part);
}
