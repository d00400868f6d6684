#pragma once

// One sound as it was packed, checked whole when it is made, so that playing it can't fail later. Every reader gives
// stereo frames of 16 bits; a mono sound has both sides alike.
class SoundData {
public:
    struct Frame {
        int16_t left = 0, right = 0;
        friend bool operator==(const Frame&, const Frame&) = default;
    };

    // Reads the sound from any place on, independently of other readers.
    class Reader {
    public:
        virtual ~Reader() = default;
        virtual size_t Read(std::span<Frame> into) = 0;  // 0 only at the end
        virtual void Seek(uint32_t frame) = 0;
    };

    // From the bytes of an Ogg Vorbis or WAV file; throws an error that names the sound.
    static std::shared_ptr<const SoundData> Parse(const std::string& name, std::vector<uint8_t> bytes);
    virtual ~SoundData() = default;

    uint32_t FrameCount() const { return m_frameCount; }
    int Rate() const { return m_rate; }
    int Channels() const { return m_channels; }
    float Length() const { return float(double(m_frameCount) / m_rate); }
    virtual bool IsCompressed() const = 0;
    virtual std::unique_ptr<Reader> Read() const = 0;
    // The same sound decoded whole, for effects that must start at once.
    std::shared_ptr<const SoundData> Decode() const;

protected:
    uint32_t m_frameCount = 0;
    int m_rate = 0;
    int m_channels = 0;
};

// The opposite way, for the tools that make content and for tests.
namespace SoundWriter {
std::vector<uint8_t> ToWav(std::span<const SoundData::Frame> frames, int rate);
std::vector<uint8_t> ToVorbis(std::span<const SoundData::Frame> frames, int rate, float quality = 0.4f);
}  // namespace SoundWriter
