/*
 * Writes 16-bit stereo frames as the bytes of a WAV or an Ogg Vorbis file. ToWav puts a fixed
 * header before the plain samples. ToVorbis feeds the encoder block by block, gathers its packets
 * into Ogg pages and frees the library's states in the reverse order of their making.
 */
#include <vorbis/vorbisenc.h>

#include "platform/audio/sound_data.h"
#include "platform/scene/entity.h"

std::vector<uint8_t> SoundWriter::ToWav(std::span<const SoundData::Frame> frames, int rate) {
    std::vector<uint8_t> bytes;
    auto add = [&](uint32_t value, int count) {
        // Lowest byte first, as WAV wants it: 0x1234 in two bytes is written as 0x34, 0x12.
        for (int i = 0; i < count; ++i) bytes.push_back(uint8_t(value >> 8 * i));
    };
    auto addName = [&](std::string_view name) { bytes.insert(bytes.end(), name.begin(), name.end()); };
    uint32_t size = uint32_t(frames.size() * 4);
    // The size leaves out the first 8 bytes: 4 for "WAVE", 24 for the format chunk and 8 for the
    // data chunk's head make 36. Ten frames give 76, in a file of 84 bytes.
    addName("RIFF"), add(36 + size, 4), addName("WAVE");
    addName("fmt "), add(16, 4), add(1, 2), add(2, 2), add(uint32_t(rate), 4), add(uint32_t(rate) * 4, 4);
    add(4, 2), add(16, 2);
    addName("data"), add(size, 4);
    for (const SoundData::Frame& frame : frames) add(uint16_t(frame.left), 2), add(uint16_t(frame.right), 2);
    return bytes;
}

std::vector<uint8_t> SoundWriter::ToVorbis(std::span<const SoundData::Frame> frames, int rate, float quality) {
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, rate, quality)) {
        vorbis_info_clear(&info);
        throw Error(fmt::format("Vorbis can't hold a sound of {} frames a second", rate));
    }
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    std::vector<uint8_t> bytes;
    ogg_page page;
    auto addPages = [&](auto next) {
        while (next(&stream, &page)) {
            bytes.insert(bytes.end(), page.header, page.header + page.header_len);
            bytes.insert(bytes.end(), page.body, page.body + page.body_len);
        }
    };
    ogg_packet headers[3];
    vorbis_analysis_headerout(&state, &comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
    // Flushing closes the page, because Vorbis sound must begin on a page of its own after the
    // headers.
    addPages(ogg_stream_flush);
    // The <= allows a last pass with nothing left: 1500 frames go in as 1024, 476 and 0. Without
    // frames there is only the closing pass.
    for (size_t place = 0; place <= frames.size();) {
        size_t count = std::min<size_t>(1024, frames.size() - place);
        float** sides = vorbis_analysis_buffer(&state, int(count));
        for (size_t i = 0; i < count; ++i) {
            sides[0][i] = float(frames[place + i].left) / 32768;
            sides[1][i] = float(frames[place + i].right) / 32768;
        }
        vorbis_analysis_wrote(&state, int(count));  // a count of 0 ends the stream
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                // Gives out only pages that are full enough; the flush after the loop writes what
                // remains.
                addPages(ogg_stream_pageout);
            }
        }
        if (!count) break;
        place += count;
    }
    addPages(ogg_stream_flush);

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return bytes;
}
