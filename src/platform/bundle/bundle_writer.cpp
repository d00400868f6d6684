/*
 * Packs named assets into the bytes that Bundle reads. Add compresses each asset as it comes;
 * Finish writes header, table and packed data, and fills in the table's size and the checksum once
 * they are known. Crc gives 0 until Finish has run.
 */
#include "platform/bundle/bundle_writer.h"

#include <zlib.h>

#include "platform/bundle/asset_types.h"
#include "platform/bundle/bundle_format.h"
#include "platform/scene/entity.h"

void BundleWriter::Add(std::string type, std::string name, std::span<const uint8_t> bytes) {
    if (!AssetType::Find(type)) throw Error(fmt::format("there is no asset type \"{}\" for {}", type, name));
    // This is the most that deflating can need, so the buffer can't be too small.
    uLongf size = compressBound(uLong(bytes.size()));
    std::vector<uint8_t> packed(size);
    compress2(packed.data(), &size, bytes.data(), uLong(bytes.size()), Z_DEFAULT_COMPRESSION);
    // Of 1000 bytes, a result of 900 or more is dropped for the plain bytes. Deflated data is thus
    // always smaller than the asset, and equal sizes can tell Bundle::Unpack that nothing was
    // deflated.
    packed.resize(size);
    // Pictures and sounds are packed already: what gains little loads faster as it is.
    if (packed.size() >= bytes.size() - bytes.size() / 10) packed.assign(bytes.begin(), bytes.end());
    m_entries.push_back({std::move(type), std::move(name), std::move(packed), uint32_t(bytes.size())});
}

void BundleWriter::Add(std::string type, std::string name, std::string_view text) {
    Add(std::move(type), std::move(name), {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

std::vector<uint8_t> BundleWriter::Finish() {
    std::vector<uint8_t> out;
    auto number = [&](uint32_t value, int bytes = 4) {
        for (int i = 0; i < bytes; ++i) out.push_back(uint8_t(value >> 8 * i));
    };
    auto text = [&](const std::string& value) {
        if (value.size() > 0xFFFF) throw Error("a name in a bundle is too long");
        number(uint32_t(value.size()), 2);
        out.insert(out.end(), value.begin(), value.end());
    };
    auto put = [&](size_t place, uint32_t value) {
        for (int i = 0; i < 4; ++i) out[place + i] = uint8_t(value >> 8 * i);
    };
    number(BundleFormat::MARK);
    number(BundleFormat::VERSION);
    // Room for the checksum at 8 and the table's size at 12.
    number(0);
    number(0);
    text(m_name);
    number(uint32_t(m_entries.size()));
    for (const Entry& entry : m_entries) {
        text(entry.type);
        text(entry.name);
        number(uint32_t(entry.packed.size()));
        number(entry.size);
    }
    // This must come before the assets are added, while only header and table are in place, and
    // before the checksum, which covers this number.
    put(12, uint32_t(out.size() - BundleFormat::HEADER_SIZE));
    for (const Entry& entry : m_entries) out.insert(out.end(), entry.packed.begin(), entry.packed.end());
    m_crc = uint32_t(crc32_z(0, out.data() + BundleFormat::CHECKED_FROM, out.size() - BundleFormat::CHECKED_FROM));
    put(8, m_crc);
    return out;
}
