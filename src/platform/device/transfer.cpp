#include "platform/device/transfer.h"

#include <curl/curl.h>

#include "platform/device/culture.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"

static std::vector<Transfer*> s_runningTransfers;

static CURLM* AllTransfers() {
    static CURLM* transfers = [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        Engine::Join(Engine::Phase::BeforeFrame, Transfer::PollAll);
        return curl_multi_init();
    }();
    return transfers;
}

Transfer::Transfer() {
    // The library has to be ready before its first handle.
    CURLM* transfers = AllTransfers();
    m_handle = curl_easy_init();
    if (!transfers || !m_handle) throw std::runtime_error("this device has no network library");
    curl_easy_setopt(m_handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(m_handle, CURLOPT_ERRORBUFFER, m_details.data());
    curl_easy_setopt(m_handle, CURLOPT_NOSIGNAL, 1L);
}

Transfer::~Transfer() {
    Stop();
    curl_easy_cleanup(m_handle);
}

void Transfer::Start(double timeout) {
    if (timeout > 0) m_deadline = Time::RealSinceStart() + timeout;
    CURLMcode result = curl_multi_add_handle(AllTransfers(), m_handle);
    m_isRunning = result == CURLM_OK;
    if (!m_isRunning) return Fail(curl_multi_strerror(result));
    s_runningTransfers.push_back(this);
}

void Transfer::Stop() {
    if (!std::exchange(m_isRunning, false)) return;
    curl_multi_remove_handle(AllTransfers(), m_handle);
    std::erase(s_runningTransfers, this);
}

size_t Transfer::RunningCount() {
    return s_runningTransfers.size();
}

bool Transfer::IsTimeout(std::string_view error) {
    return Culture::ContainsIgnoreCase(error, "timed out") || Culture::ContainsIgnoreCase(error, "timeout");
}

void Transfer::Cancel() {
    Fail("cancelled");
}

void Transfer::Fail(std::string error) {
    if (!m_isDone) End(std::move(error));
}

void Transfer::End(std::string error) {
    Stop();
    Finish(error);
    m_error = std::move(error);
    m_isDone = true;
}

// On the game's clock and not the library's, which would count the time that the device sleeps.
void Transfer::FailIfStalled() {
    curl_off_t down = 0, up = 0;
    curl_easy_getinfo(m_handle, CURLINFO_SIZE_DOWNLOAD_T, &down);
    curl_easy_getinfo(m_handle, CURLINFO_SIZE_UPLOAD_T, &up);
    if (std::exchange(m_bytesMoved, down + up) != down + up) m_patience.Renew();
    if (m_patience.IsOver()) Fail(fmt::format("timed out: no byte for {} s", STALL_LIMIT));
}

void Transfer::PollAll() {
    int running = 0, waiting = 0;
    curl_multi_perform(AllTransfers(), &running);
    while (CURLMsg* message = curl_multi_info_read(AllTransfers(), &waiting)) {
        if (message->msg != CURLMSG_DONE) continue;
        // The message is gone once its transfer is taken out.
        CURLcode result = message->data.result;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        std::string details = transfer->m_details.data();
        if (result == CURLE_OK)
            details.clear();
        else if (details.empty())
            details = curl_easy_strerror(result);
        transfer->End(std::move(details));
    }
    for (Transfer* transfer : std::vector(s_runningTransfers)) transfer->FailIfStalled();
    // By our clock and not by the library's, which a test can't move.
    for (Transfer* transfer : std::vector(s_runningTransfers))
        if (Time::RealSinceStart() >= transfer->m_deadline) transfer->End("the transfer timed out");
}
