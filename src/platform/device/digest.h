#pragma once

// Digests as lower-case hexadecimal text, the form in which the servers send them, and as bytes.
namespace Digest {

using Md5Bytes = std::array<uint8_t, 16>;

Md5Bytes Md5(std::span<const uint8_t> data);
std::string Md5Hex(std::span<const uint8_t> data);
std::string Sha256Hex(std::span<const uint8_t> data);

// None when the file is missing or cannot be read.
std::optional<std::string> Md5HexOfFile(const std::string& path);
std::optional<std::string> Sha256HexOfFile(const std::string& path);

std::string Hex(std::span<const uint8_t> data);

// For keys and identifiers: nobody can predict them.
std::vector<uint8_t> RandomBytes(size_t count);

inline std::span<const uint8_t> BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

}  // namespace Digest
