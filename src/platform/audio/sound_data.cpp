/*
 * Turns the bytes of an Ogg Vorbis or WAV file into a sound whose readers give 16-bit stereo
 * frames. Parse chooses by the first bytes: WAV samples are converted at once, while Vorbis stays
 * compressed and is decoded by each reader as it goes. The parsers throw bare reasons, to which
 * Parse adds the sound's name. Readers look into the memory of the sound that made them, so it
 * must outlive them.
 */
#include "platform/audio/sound_data.h"

#include <vorbis/vorbisfile.h>

#include "platform/scene/entity.h"

namespace {

using Frame = SoundData::Frame;

constexpr int MIN_SOUND_RATE = 4000, MAX_SOUND_RATE = 192000;

class PcmSound final : public SoundData {
public:
    PcmSound(std::vector<Frame> frames, int rate, int channels) : m_frames(std::move(frames)) {
        // Counted from the member, since the parameter has been moved from.
        m_frameCount = uint32_t(m_frames.size());
        m_rate = rate;
        m_channels = channels;
    }
    bool IsCompressed() const override { return false; }
    std::unique_ptr<Reader> Read() const override { return std::make_unique<PcmReader>(m_frames); }

private:
    struct PcmReader final : Reader {
        explicit PcmReader(std::span<const Frame> frames) : frames(frames) {}
        size_t Read(std::span<Frame> into) override {
            // Seek and Read keep place within the frames, so the difference can't wrap below 0. At
            // the end it is 0, which tells the caller that the sound is over.
            size_t count = std::min(into.size(), frames.size() - place);
            std::copy_n(frames.begin() + ptrdiff_t(place), count, into.begin());
            place += count;
            return count;
        }
        void Seek(uint32_t frame) override { place = std::min<size_t>(frame, frames.size()); }

        std::span<const Frame> frames;
        size_t place = 0;
    };

    std::vector<Frame> m_frames;
};

// libvorbisfile over bytes in memory.
class VorbisFile {
public:
    explicit VorbisFile(std::span<const uint8_t> bytes) : m_bytes(bytes) {
        ov_callbacks calls{};
        // Answers as fread does, with the number of whole items, and 0 at the end of the bytes.
        calls.read_func = [](void* to, size_t size, size_t count, void* self) {
            auto& file = *static_cast<VorbisFile*>(self);
            size_t length = std::min(size * count, file.m_bytes.size() - file.m_place);
            std::memcpy(to, file.m_bytes.data() + file.m_place, length);
            file.m_place += length;
            return size ? length / size : 0;
        };
        calls.seek_func = [](void* self, ogg_int64_t offset, int from) {
            auto& file = *static_cast<VorbisFile*>(self);
            int64_t base = from == SEEK_SET   ? 0
                           : from == SEEK_CUR ? int64_t(file.m_place)
                                              : int64_t(file.m_bytes.size());
            int64_t place = base + offset;
            // The place right behind the last byte is allowed, because the library seeks there to
            // learn the length. A refused seek leaves the place as it was.
            if (place < 0 || place > int64_t(file.m_bytes.size())) return -1;
            file.m_place = size_t(place);
            return 0;
        };
        calls.tell_func = [](void* self) { return long(static_cast<VorbisFile*>(self)->m_place); };
        m_isOpen = ov_open_callbacks(this, &m_file, nullptr, 0, calls) == 0;
    }
    // The library keeps this object's address to read through, so a copied OggVorbis_File would
    // still read by way of the first object.
    VorbisFile(const VorbisFile&) = delete;
    ~VorbisFile() {
        if (m_isOpen) ov_clear(&m_file);
    }
    explicit operator bool() const { return m_isOpen; }
    OggVorbis_File* Get() { return &m_file; }

private:
    std::span<const uint8_t> m_bytes;
    size_t m_place = 0;
    OggVorbis_File m_file{};
    bool m_isOpen = false;
};

// Keeps only the packed bytes. Each reader opens a decoder of its own, so several voices can play
// the sound at different places.
class VorbisSound final : public SoundData {
public:
    VorbisSound(std::vector<uint8_t> bytes, uint32_t frameCount, int rate, int channels) : m_bytes(std::move(bytes)) {
        m_frameCount = frameCount;
        m_rate = rate;
        m_channels = channels;
    }
    bool IsCompressed() const override { return true; }
    std::unique_ptr<Reader> Read() const override { return std::make_unique<VorbisReader>(m_bytes, m_channels); }

private:
    struct VorbisReader final : Reader {
        VorbisReader(std::span<const uint8_t> bytes, int channels) : file(bytes), channels(channels) {}

        size_t Read(std::span<Frame> into) override {
            size_t count = 0;
            // ov_read may give less than it is asked for, so it is called until the span is full
            // or the sound ends.
            while (count < into.size()) {
                // Mono samples are read into the second half of their frames' place and then spread from the front.
                size_t wanted = into.size() - count;
                auto* end = reinterpret_cast<char*>(into.data() + into.size());
                // In stereo this is just the next free frame. In mono with room for 4 frames the
                // samples land in bytes 8 to 15; frame 2 overwrites bytes 8 to 11, but samples 0
                // and 1 that lay there have been used by then.
                char* to = end - wanted * size_t(channels) * sizeof(int16_t);
                int link = 0;
                long length = ov_read(file.Get(), to, int(wanted * size_t(channels) * sizeof(int16_t)), 0, 2, 1, &link);
                // A gap in the data, behind which the next call goes on. Any other negative result
                // ends the reading just as the true end does.
                if (length == OV_HOLE) continue;
                if (length <= 0) break;
                size_t read = size_t(length) / sizeof(int16_t) / size_t(channels);
                if (channels == 1) {
                    const auto* samples = reinterpret_cast<const int16_t*>(to);
                    for (size_t i = 0; i < read; ++i) into[count + i] = {samples[i], samples[i]};
                }
                count += read;
            }
            return count;
        }
        void Seek(uint32_t frame) override { ov_pcm_seek(file.Get(), frame); }

        VorbisFile file;
        int channels;
    };

    std::vector<uint8_t> m_bytes;
};

uint32_t Little(const uint8_t* bytes, int count) {
    uint32_t value = 0;
    // From the last byte to the first, so the lowest comes first in the file whatever the
    // machine's order: 0x44 0xAC gives 0xAC44, or 44100.
    for (int i = count; i-- > 0;) value = value << 8 | bytes[i];
    return value;
}

// Every page of an Ogg file carries a checksum, so damage shows before the first note.
void CheckOggPages(std::span<const uint8_t> bytes) {
    ogg_sync_state sync;
    ogg_sync_init(&sync);
    std::memcpy(ogg_sync_buffer(&sync, long(bytes.size())), bytes.data(), bytes.size());
    ogg_sync_wrote(&sync, long(bytes.size()));
    // ogg_sync_pageseek returns a page's length, 0 when the data stops inside a page, and a
    // negative number when it had to skip bytes. The sum thus covers the whole pages up to the
    // first trouble, and stray bytes at the end are refused too.
    size_t good = 0;
    ogg_page page;
    long length;
    while ((length = ogg_sync_pageseek(&sync, &page)) > 0) good += size_t(length);
    ogg_sync_clear(&sync);
    if (good != bytes.size()) throw Error(fmt::format("damaged after {} of {} bytes", good, bytes.size()));
}

std::shared_ptr<const SoundData> ParseVorbis(std::vector<uint8_t> bytes) {
    CheckOggPages(bytes);
    VorbisFile file(bytes);
    if (!file) throw Error("not a Vorbis stream");
    const vorbis_info* info = ov_info(file.Get(), 0);
    int rate = int(info->rate), channels = info->channels;
    // An Ogg file may hold several streams in a row. A sound has a single rate and channel count
    // for all its frames, so each stream must match the first.
    for (int link = 1; link < ov_streams(file.Get()); ++link)
        if (ov_info(file.Get(), link)->rate != rate || ov_info(file.Get(), link)->channels != channels)
            throw Error("its streams differ in rate or channels");
    // With -1 the total runs over all streams. A negative error code is caught by the check for
    // count below.
    int64_t count = ov_pcm_total(file.Get(), -1);
    if (channels < 1 || channels > 2) throw Error(fmt::format("{} channels; one or two are played", channels));
    if (rate < MIN_SOUND_RATE || rate > MAX_SOUND_RATE) throw Error(fmt::format("a rate of {}", rate));
    if (count <= 0 || count > std::numeric_limits<int32_t>::max()) throw Error("no sound in it");
    auto sound = std::make_shared<VorbisSound>(std::move(bytes), uint32_t(count), rate, channels);
    // The count is only what the pages claim.
    if (Frame first; !sound->Read()->Read({&first, 1})) throw Error("nothing in it can be decoded");
    return sound;
}

int16_t ReadWavSample(const uint8_t* at, int bits, bool isFloat) {
    if (isFloat) {
        float value;
        std::memcpy(&value, at, sizeof value);
        // Only NaN differs from itself, and it becomes silence. Other values are clipped before
        // they are scaled: 1.5 gives 32767, and -1 gives -32767.
        return value == value ? int16_t(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)) : int16_t(0);
    }
    // Samples of 8 bits are unsigned with silence at 128: 0 becomes -32768 and 255 becomes 32512.
    if (bits == 8) return int16_t((at[0] - 128) * 256);
    return int16_t(Little(at + bits / 8 - 2, 2));  // the upper 16 bits
}

std::shared_ptr<const SoundData> ParseWav(std::span<const uint8_t> bytes) {
    const uint8_t *format = nullptr, *data = nullptr;
    size_t dataSize = 0;
    // The chunks begin behind "RIFF", the size and "WAVE". The search stops at the data, so the
    // format has to come before it.
    for (size_t place = 12; place + 8 <= bytes.size() && !data;) {
        const uint8_t* chunk = bytes.data() + place;
        size_t size = Little(chunk + 4, 4), rest = bytes.size() - place - 8;
        // Checked before the chunk is used, so that everything read from it lies within the bytes.
        if (size > rest) throw Error(fmt::format("{} bytes are missing", size - rest));
        if (!std::memcmp(chunk, "fmt ", 4) && size >= 16) format = chunk + 8;
        if (!std::memcmp(chunk, "data", 4)) data = chunk + 8, dataSize = size;
        if (!std::memcmp(chunk, "fmt ", 4) && size < 16) throw Error("its format is cut short");
        // A chunk of odd size is followed by a padding byte: size 5 moves the place on by 14.
        place += 8 + size + (size & 1);
    }
    if (!format || !data) throw Error("no sound in it");
    uint32_t kind = Little(format, 2);
    // The extensible format names its real coding in bytes 24 and 25. The chunk's size, 4 bytes
    // before its content, must cover them; otherwise the kind stays 0xFFFE and is refused below.
    if (kind == 0xFFFE && Little(format - 4, 4) >= 26) kind = Little(format + 24, 2);
    int channels = int(Little(format + 2, 2)), rate = int(Little(format + 4, 4)), bits = int(Little(format + 14, 2));
    bool isFloat = kind == 3;
    if (!(isFloat ? bits == 32 : kind == 1 && (bits == 8 || bits == 16 || bits == 24 || bits == 32)))
        throw Error(fmt::format("coding {} with {} bits", kind, bits));
    if (channels < 1 || channels > 2) throw Error(fmt::format("{} channels; one or two are played", channels));
    if (rate < MIN_SOUND_RATE || rate > MAX_SOUND_RATE) throw Error(fmt::format("a rate of {}", rate));
    // Rounds down to whole frames: 10 bytes of 16-bit stereo give 2 frames, and the last 2 bytes
    // are ignored.
    size_t step = size_t(bits / 8), count = dataSize / step / size_t(channels);
    if (!count) throw Error("no sound in it");
    std::vector<Frame> frames(count);
    for (size_t i = 0; i < count; ++i) {
        const uint8_t* at = data + i * step * size_t(channels);
        frames[i].left = ReadWavSample(at, bits, isFloat);
        frames[i].right = channels == 1 ? frames[i].left : ReadWavSample(at + step, bits, isFloat);
    }
    return std::make_shared<PcmSound>(std::move(frames), rate, channels);
}

}  // namespace

std::shared_ptr<const SoundData> SoundData::Parse(const std::string& name, std::vector<uint8_t> bytes) {
    try {
        // The size is compared first, so memcmp stays within the bytes. A file too short for its
        // kind ends at the last throw.
        if (bytes.size() > 27 && !std::memcmp(bytes.data(), "OggS", 4)) return ParseVorbis(std::move(bytes));
        if (bytes.size() > 44 && !std::memcmp(bytes.data(), "RIFF", 4) && !std::memcmp(bytes.data() + 8, "WAVE", 4))
            return ParseWav(bytes);
        throw Error("neither Ogg Vorbis nor WAV");
    } catch (const Error& error) {
        throw Error(fmt::format("The sound \"{}\" can't be used: {}", name, error.what()));
    }
}

std::shared_ptr<const SoundData> SoundData::Decode() const {
    std::vector<Frame> frames(m_frameCount);
    // The count of a Vorbis sound is what its pages claim, so the frames are cut to those really
    // decoded, and the new sound counts these.
    frames.resize(Read()->Read(frames));
    return std::make_shared<PcmSound>(std::move(frames), m_rate, m_channels);
}
