/*
 * Computes MD5 and SHA-256 digests with OpenSSL's EVP functions and draws random bytes from the
 * same library. Data in memory goes through a Hasher in one piece, a file goes through it in
 * blocks, and both come out as raw bytes that Hex can turn into text. Each digest builds its own
 * Hasher, so calls share no state here.
 */
#include "platform/device/digest.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <cerrno>
#include <cstdio>

#include "platform/scene/log.h"

namespace Digest {
namespace {

class Hasher {
public:
    explicit Hasher(const EVP_MD* kind) : m_context(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
        if (!m_context || EVP_DigestInit_ex(m_context.get(), kind, nullptr) != 1)
            throw std::runtime_error("this device cannot compute digests");
    }
    void Add(const void* data, size_t size) { EVP_DigestUpdate(m_context.get(), data, size); }
    std::vector<uint8_t> Finish() {
        // Room for the longest digest the library has. The final call reports the real length, 16
        // for MD5 or 32 for SHA-256, and the vector shrinks to it.
        std::vector<uint8_t> result(EVP_MAX_MD_SIZE);
        unsigned length = 0;
        EVP_DigestFinal_ex(m_context.get(), result.data(), &length);
        result.resize(length);
        return result;
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> m_context;
};

std::vector<uint8_t> HashOf(const EVP_MD* kind, std::span<const uint8_t> data) {
    Hasher hasher(kind);
    hasher.Add(data.data(), data.size());
    return hasher.Finish();
}

// In pieces: bundles can be larger than the memory that a phone has to spare.
std::optional<std::string> HashOfFile(const EVP_MD* kind, const std::string& path) {
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(path.c_str(), "rbe"), std::fclose);
    if (!file) {
        if (errno != ENOENT) Log::Warning("cannot open {}: {}", path, std::strerror(errno));
        return std::nullopt;
    }
    Hasher hasher(kind);
    std::vector<uint8_t> buffer(1 << 16);
    // Starts at the full size only to enter the loop; a short read ends it. 100000 bytes come as
    // 65536 and 34464, exactly 65536 bytes need a second read of 0.
    for (size_t count = buffer.size(); count == buffer.size();) {
        count = std::fread(buffer.data(), 1, buffer.size(), file.get());
        hasher.Add(buffer.data(), count);
    }
    // A short read means either the end or an error. Without this check the digest of half a file
    // would pass for the whole.
    if (std::ferror(file.get())) {
        Log::Warning("cannot read {}: {}", path, std::strerror(errno));
        return std::nullopt;
    }
    return Hex(hasher.Finish());
}

}  // namespace

Md5Bytes Md5(std::span<const uint8_t> data) {
    Md5Bytes result;
    std::vector<uint8_t> hash = HashOf(EVP_md5(), data);
    std::copy_n(hash.begin(), result.size(), result.begin());
    return result;
}

std::string Md5Hex(std::span<const uint8_t> data) {
    return Hex(HashOf(EVP_md5(), data));
}
std::string Sha256Hex(std::span<const uint8_t> data) {
    return Hex(HashOf(EVP_sha256(), data));
}
std::optional<std::string> Md5HexOfFile(const std::string& path) {
    return HashOfFile(EVP_md5(), path);
}
std::optional<std::string> Sha256HexOfFile(const std::string& path) {
    return HashOfFile(EVP_sha256(), path);
}

std::string Hex(std::span<const uint8_t> data) {
    static const char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(data.size() * 2);
    // High half first, and a leading zero stays: 5 becomes "05", 175 becomes "af".
    for (uint8_t byte : data) text += {digits[byte >> 4], digits[byte & 15]};
    return text;
}

std::vector<uint8_t> RandomBytes(size_t count) {
    std::vector<uint8_t> bytes(count);
    if (RAND_bytes(bytes.data(), int(count)) != 1) throw std::runtime_error("this device has no source of chance");
    return bytes;
}

}  // namespace Digest
