/*
 * Packs a sound into an Ogg Vorbis file in memory, and tells the length of such a file. Samples go
 * to the encoder in chunks; it gives back blocks, these become packets, and the stream gathers the
 * packets into pages that are appended to the file. A sound that goes round gets its own end in
 * front and its beginning behind, so FramesOf then answers with both overlaps included.
 */
#include "synth/OggFile.h"

#include <vorbis/vorbisenc.h>

#include <cstring>

namespace synth {

std::string EncodeOgg(const Stereo& sound, bool isRound, float quality) {
    size_t overlap = isRound ? OVERLAP : 0, frames = sound.Size() + 2 * overlap;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 2, RATE, quality);
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);

    std::string file;
    auto write = [&](auto nextPage) {
        for (ogg_page page; nextPage(&stream, &page);) {
            file.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
            file.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
        }
    };
    ogg_packet header, comments, books;
    vorbis_analysis_headerout(&state, &comment, &header, &comments, &books);
    for (ogg_packet* packet : {&header, &comments, &books}) ogg_stream_packetin(&stream, packet);
    // Vorbis wants the audio to begin on a new page, so the headers are forced out even if their
    // page isn't full.
    write(ogg_stream_flush);

    constexpr size_t CHUNK = 4096;
    // The round with a count of 0 is needed to end the stream: 10000 frames go in as 4096, 4096,
    // 1808 and 0.
    for (size_t start = 0, count = 1; count > 0; start += count) {
        count = std::min(CHUNK, frames - start);
        float** room = vorbis_analysis_buffer(&state, CHUNK);
        for (size_t i = 0; i < count; ++i) {
            // The size is added before the overlap is taken off, as the numbers are unsigned; the
            // sound must be at least as long as the overlap. With a size of 100 and an overlap of
            // 10, reading starts at 90.
            size_t at = (start + i + sound.Size() - overlap) % sound.Size();
            room[0][i] = sound.left[at];
            room[1][i] = sound.right[at];
        }
        vorbis_analysis_wrote(&state, int(count));   // a count of 0 ends the stream
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);) {
                ogg_stream_packetin(&stream, &packet);
                write(ogg_stream_pageout);
            }
        }
    }
    // Until here only full pages were written; this brings out the rest.
    write(ogg_stream_flush);

    ogg_stream_clear(&stream);
    // The block uses the state, and the state uses the info, so they are cleared in this order.
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

int64_t FramesOf(std::string_view oggFile) {
    // The last page tells the position of its last sample.
    size_t page = oggFile.rfind("OggS");
    int64_t frames = 0;
    // The position takes 8 bytes from the 6th on, lowest first, and is copied as it stands, so the
    // machine must store numbers that way too. Without a complete position the answer is 0.
    if (page != std::string_view::npos && page + 14 <= oggFile.size())
        std::memcpy(&frames, &oggFile[page + 6], sizeof(frames));
    return frames;
}

}   // namespace synth
