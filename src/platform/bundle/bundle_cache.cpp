/*
 * Fetches bundles by address and version and keeps them as files. A request opens the stored file
 * if there is one; otherwise it downloads to an incoming file, opens that and moves it into place.
 * The constructor at most starts the download: opening and storing happen while the caller polls
 * IsDone. A stored file that can't be opened leads to one download, and if that fails too, the
 * request ends with an error.
 */
#include "platform/bundle/bundle_cache.h"

#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/device/http.h"
#include "platform/scene/log.h"

namespace {

std::string CacheFolder() {
    return Files::DataFolder() + "/bundles";
}

// Each address has a folder, in which each version is a file. None for an address that would lead out of the cache.
std::optional<std::string> CachePath(const std::string& url, int version) {
    // Without a scheme the search starts at 0. For host/Chairs/A and version 3, the part used is
    // /chairs/a and the file is named 3.
    size_t host = url.find("://");
    size_t path = url.find('/', host == url.npos ? 0 : host + 3);
    if (path == url.npos) return std::nullopt;
    std::optional<std::string> folder = Files::JoinInside(CacheFolder(), Culture::ToLower(url.substr(path)));
    if (!folder) return std::nullopt;
    return fmt::format("{}/{}", *folder, version);
}

// Where a download grows. What a killed client left there is of no use.
std::string NextIncoming() {
    static std::string folder;
    static int count = 0;
    // This lies beside the cache folder, not in it, so Folders and Clear leave running downloads
    // alone. The count gives each its own file.
    std::string wanted = CacheFolder() + ".incoming";
    if (folder != wanted) Files::Delete(folder = wanted);
    return fmt::format("{}/{}", folder, ++count);
}

}  // namespace

BundleRequest::BundleRequest(const std::string& url, int version, uint32_t crc) : m_url(url), m_crc(crc) {
    std::optional<std::string> file = CachePath(url, version);
    if (!file) {
        m_error = fmt::format("\"{}\" is no address of a bundle", url);
        m_isDone = true;
        return;
    }
    m_file = *file;
    if (!Files::Exists(m_file)) Download();
}

BundleRequest::~BundleRequest() {
    // The download must end before its file is deleted.
    m_download.reset();
    if (!m_incoming.empty() && Files::Exists(m_incoming)) Files::Delete(m_incoming);
}

void BundleRequest::Download() {
    m_incoming = NextIncoming();
    m_download = Http::Get(m_url, {.file = m_incoming});
}

float BundleRequest::Progress() const {
    if (m_isDone) return m_error.empty() ? 1 : 0;
    return m_download ? m_download->Progress() : 0;
}

bool BundleRequest::IsDone() {
    if (m_isDone) return true;
    if (!m_download) {
        try {
            m_bundle = Bundle::FromFile(m_file, m_crc);
            return m_isDone = true;
        } catch (const std::exception& error) {
            // Damaged on the device, or replaced on the server without a new version.
            Log::Warning("{}; it is fetched again", error.what());
        }
        Download();
    }
    if (!m_download->IsDone()) return false;
    m_isDone = true;
    // The text is copied before the request that holds it goes.
    m_error = m_download->Error();
    m_download.reset();
    if (m_error.empty()) Open(m_incoming);
    return true;
}

void BundleRequest::Open(const std::string& file) {
    try {
        m_bundle = Bundle::FromFile(file, m_crc);
    } catch (const std::exception& error) {
        m_error = error.what();
        return;
    }
    // It replaces every other version.
    std::string folder = m_file.substr(0, m_file.rfind('/'));
    // The new bundle has opened by now, so a bad download leaves the stored versions alone. Its
    // mapping stays valid when the file gets another name.
    for (const std::string& version : Files::List(folder)) Files::Delete(folder + "/" + version);
    if (!Files::CreateFolder(folder) || !Files::Move(file, m_file)) {
        // A bundle that can't be stored counts as failed, although it could be opened.
        m_bundle.reset();
        m_error = "cannot write " + m_file;
    }
}

namespace BundleCache {

// This tells only that the file exists; whether it can be opened shows in IsDone.
bool Has(const std::string& url, int version) {
    std::optional<std::string> file = CachePath(url, version);
    return file && Files::Exists(*file);
}

std::vector<std::string> Folders() {
    std::vector<std::string> folders;
    for (const std::string& name : Files::List(CacheFolder())) folders.push_back(CacheFolder() + "/" + name);
    return folders;
}

void Clear() {
    Files::Delete(CacheFolder());
}

}  // namespace BundleCache
