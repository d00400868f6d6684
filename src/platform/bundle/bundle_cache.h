#pragma once

#include "platform/bundle/bundle.h"

class HttpRequest;

// A bundle on its way from a content server or from the device's cache. Letting go of it ends it.
//
//     auto request = BundleCache::Fetch(url, version, crc);
//     while (!request->IsDone()) co_await NextFrame();
//     if (request->Error().empty()) Use(request->GetBundle());
class BundleRequest {
public:
    BundleRequest(const std::string& url, int version, uint32_t crc);
    ~BundleRequest();

    const std::string& Url() const { return m_url; }
    // Opens the bundle as soon as it is there.
    bool IsDone();
    // A text with "timed out" means that the server gave no answer.
    const std::string& Error() const { return m_error; }
    const std::shared_ptr<Bundle>& GetBundle() const { return m_bundle; }
    float Progress() const;

private:
    void Download();
    void Open(const std::string& file);

    std::string m_url;
    std::string m_file;  // in the cache
    uint32_t m_crc;
    std::string m_incoming;
    std::unique_ptr<HttpRequest> m_download;
    std::shared_ptr<Bundle> m_bundle;
    std::string m_error;
    bool m_isDone = false;
};

// Bundles that were fetched stay on the device, under the path of their address and their version. The address's host
// doesn't count: mirrors serve the same files.
namespace BundleCache {

inline std::unique_ptr<BundleRequest> Fetch(const std::string& url, int version, uint32_t crc) {
    return std::make_unique<BundleRequest>(url, version, crc);
}
bool Has(const std::string& url, int version);

// The folders at the top of the cache, as full paths; whoever clears the cache may delete them one by one.
std::vector<std::string> Folders();
void Clear();

}  // namespace BundleCache
