#pragma once

// Makes a bundle from files as they are: a picture as PNG or JPEG, a sound as Ogg Vorbis, a template as its text.
//   BundleWriter writer("chair.abpack");
//   writer.Add("model", "chair", bytes);
//   Files::Write(path, writer.Finish());    // writer.Crc() goes into the bundle list
class BundleWriter {
public:
    explicit BundleWriter(std::string name) : m_name(std::move(name)) {}

    // The types are those of asset_types.cpp. Whoever asks for a name without a type gets the asset added first.
    void Add(std::string type, std::string name, std::span<const uint8_t> bytes);
    void Add(std::string type, std::string name, std::string_view text);
    // The same assets in the same order always give the same bytes.
    std::vector<uint8_t> Finish();
    uint32_t Crc() const { return m_crc; }

private:
    struct Entry {
        std::string type, name;
        std::vector<uint8_t> packed;
        uint32_t size;
    };
    std::string m_name;
    std::vector<Entry> m_entries;
    uint32_t m_crc = 0;
};
