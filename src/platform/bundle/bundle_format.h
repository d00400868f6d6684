#pragma once

// How a bundle lies in its file, for Bundle and BundleWriter. All numbers are little-endian.
//
//   mark "ABPK" | version | checksum of all that follows | size of the table
//   table: the bundle's name, the number of assets, and for each its type, its name, its packed and its full size
//   the packed assets, one after another; deflated unless both sizes are equal
//
// A text is its length in two bytes and its characters. The checksum is the one that the bundle lists give.
namespace BundleFormat {

constexpr uint32_t MARK = 0x4B504241;
constexpr uint32_t VERSION = 1;
constexpr size_t HEADER_SIZE = 16;
constexpr size_t CHECKED_FROM = 12;

// What a header says.
inline uint32_t ChecksumIn(std::span<const uint8_t> header) {
    return uint32_t(header[8]) | uint32_t(header[9]) << 8 | uint32_t(header[10]) << 16 | uint32_t(header[11]) << 24;
}

}  // namespace BundleFormat
