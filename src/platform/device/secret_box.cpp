#include "platform/device/secret_box.h"

#include <openssl/evp.h>

#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

namespace SecretBox {
namespace {

constexpr size_t g_keySize = 32;
constexpr size_t g_nonceSize = 12;
constexpr size_t g_tagSize = 16;

std::optional<std::vector<uint8_t>> DeviceKey() {
    std::string path = Files::DataFolder() + "/device.key";
    if (std::optional<std::vector<uint8_t>> key = Files::ReadBytes(path)) {
        if (key->size() == g_keySize) return key;
        Log::Error("the device key {} is damaged; secrets stored with it are lost", path);
        if (!Files::Move(path, path + ".damaged")) return std::nullopt;
    }
    // Unreadable is not missing: a new key would lock out what the old one still opens.
    if (Files::Exists(path)) return std::nullopt;
    std::vector<uint8_t> key = Digest::RandomBytes(g_keySize);
    if (!Files::Write(path, key, Files::Access::OwnerOnly)) return std::nullopt;
    return key;
}

uint8_t* BytesIn(std::string& text, size_t at = 0) {
    return reinterpret_cast<uint8_t*>(text.data()) + at;
}

class GcmContext {
public:
    GcmContext(bool isSealing, const std::vector<uint8_t>& key, const uint8_t* nonce, std::string_view context)
        : m_context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free), m_isSealing(isSealing) {
        int length = 0;
        m_isGood = m_context &&
                   EVP_CipherInit_ex(Get(), EVP_aes_256_gcm(), nullptr, key.data(), nonce, isSealing) == 1 &&
                   EVP_CipherUpdate(Get(), nullptr, &length, Digest::BytesOf(context).data(), int(context.size())) == 1;
    }

    EVP_CIPHER_CTX* Get() const { return m_context.get(); }

    // The tag is written when sealing and checked when opening.
    bool Run(std::string_view from, uint8_t* to, uint8_t* tag) {
        int length = 0, rest = 0;
        if (!m_isGood || EVP_CipherUpdate(Get(), to, &length, Digest::BytesOf(from).data(), int(from.size())) != 1)
            return false;
        if (!m_isSealing && EVP_CIPHER_CTX_ctrl(Get(), EVP_CTRL_GCM_SET_TAG, g_tagSize, tag) != 1) return false;
        if (EVP_CipherFinal_ex(Get(), to + length, &rest) != 1) return false;
        return !m_isSealing || EVP_CIPHER_CTX_ctrl(Get(), EVP_CTRL_GCM_GET_TAG, g_tagSize, tag) == 1;
    }

private:
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> m_context;
    bool m_isSealing;
    bool m_isGood = false;
};

}  // namespace

// A sealed text is the nonce, the tag and the enciphered bytes.
std::optional<std::string> Seal(std::string_view text, std::string_view context) {
    std::optional<std::vector<uint8_t>> key = DeviceKey();
    if (!key) return std::nullopt;
    std::vector<uint8_t> nonce = Digest::RandomBytes(g_nonceSize);
    std::string sealed(nonce.begin(), nonce.end());
    sealed.resize(g_nonceSize + g_tagSize + text.size());
    GcmContext cipher(true, *key, nonce.data(), context);
    if (!cipher.Run(text, BytesIn(sealed, g_nonceSize + g_tagSize), BytesIn(sealed, g_nonceSize))) return std::nullopt;
    return sealed;
}

std::optional<std::string> Open(std::string_view sealed, std::string_view context) {
    std::optional<std::vector<uint8_t>> key = DeviceKey();
    if (!key || sealed.size() < g_nonceSize + g_tagSize) return std::nullopt;
    std::string head(sealed.substr(0, g_nonceSize + g_tagSize));
    sealed.remove_prefix(head.size());
    std::string text(sealed.size(), '\0');
    GcmContext cipher(false, *key, BytesIn(head), context);
    if (!cipher.Run(sealed, BytesIn(text), BytesIn(head, g_nonceSize))) return std::nullopt;
    return text;
}

}  // namespace SecretBox
