/*
 * Packs samples into Ogg Vorbis and unpacks them, all in memory. `OggWriter` writes the headers
 * when it is made, takes the samples in steps through `Write` and gathers finished pages in
 * `file`. The decoder reads its bytes through a callback that moves a span forward.
 */
#include "engine/audio/Ogg.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <bit>

#include "engine/core/Log.h"

namespace engine {

namespace {

class OggWriter {
public:
    explicit OggWriter(const Sound& sound) : sound(sound)
    {
        // Music takes minutes, and would be a third of all content at the quality of effects.
        const float quality = sound.Seconds() > 9 ? 0.05f : 0.5f;
        // The order matters: the encoder is built on the info, and the block on the encoder. The
        // destructor goes the other way.
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, sound.channels, sound.rate, quality))
            throw Error("Vorbis refuses this sound");
        vorbis_analysis_init(&encoder, &info);
        vorbis_block_init(&encoder, &block);
        ogg_stream_init(&stream, 1);

        vorbis_comment comment;
        vorbis_comment_init(&comment);
        ogg_packet headers[3];
        vorbis_analysis_headerout(&encoder, &comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
        vorbis_comment_clear(&comment);
        // Flushed at once, since Vorbis wants the sound to begin on a page of its own after the
        // headers.
        TakePages(ogg_stream_flush);
    }
    ~OggWriter()
    {
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&encoder);
        vorbis_info_clear(&info);
    }

    // Counted for each channel. A count of 0 ends the file.
    void Write(int first, int count)
    {
        // The encoder wants one array of floats for each channel, while the samples lie
        // interleaved: in stereo, moment 10 is samples 20 and 21.
        float** channels = vorbis_analysis_buffer(&encoder, count);
        for (int i = 0; i < count; ++i)
            for (int channel = 0; channel < sound.channels; ++channel)
                channels[channel][i] = sound.samples[(first + i) * sound.channels + channel] / 32768.f;
        // A count of 0 tells the encoder that the sound is over, and it then gives out the blocks
        // it held back.
        vorbis_analysis_wrote(&encoder, count);

        while (vorbis_analysis_blockout(&encoder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet);)
                ogg_stream_packetin(&stream, &packet);
        }
        // `pageout` gives a page only when enough has gathered; the flush at the end also takes
        // the last, partly filled one.
        TakePages(count > 0 ? ogg_stream_pageout : ogg_stream_flush);
    }

    std::string file;

private:
    void TakePages(int (*take)(ogg_stream_state*, ogg_page*))
    {
        // A page points into memory of the stream, so it is copied before the next one is taken.
        for (ogg_page page; take(&stream, &page);) {
            file.append(reinterpret_cast<const char*>(page.header), page.header_len);
            file.append(reinterpret_cast<const char*>(page.body), page.body_len);
        }
    }

    // Not a copy: the sound must outlive the writer.
    const Sound& sound;
    vorbis_info info;
    vorbis_dsp_state encoder;
    vorbis_block block;
    ogg_stream_state stream;
};

}  // namespace

std::string EncodeOgg(const Sound& sound)
{
    constexpr int step = 4096;
    const int length = int(sound.samples.size()) / sound.channels;
    OggWriter writer(sound);
    // A length of 10000 goes in as 4096, 4096 and 1808.
    for (int first = 0; first < length; first += step) writer.Write(first, std::min(step, length - first));
    writer.Write(length, 0);
    return std::move(writer.file);
}

std::vector<int16_t> DecodeOgg(std::span<const uint8_t> file)
{
    const auto read = [](void* to, size_t size, size_t count, void* from) {
        auto& left = *static_cast<std::span<const uint8_t>*>(from);
        // Whole items only; 0 at the end of the span is how the decoder learns that the file is
        // over.
        count = std::min(count, left.size() / size);
        std::copy_n(left.data(), count * size, static_cast<uint8_t*>(to));
        left = left.subspan(count * size);
        return count;
    };
    OggVorbis_File decoder;
    // `file` is this function's own copy of the span, so the caller's stays as it was. With no
    // callback for seeking, the decoder reads straight from front to back.
    if (ov_open_callbacks(&file, &decoder, nullptr, 0, {.read_func = read})) return {};

    constexpr bool b_bigEndian = std::endian::native == std::endian::big;
    std::vector<int16_t> samples;
    int16_t part[4096];
    // Gives bytes, often fewer than `part` holds. Both 0 at the end and a negative error stop the
    // loop, which keeps the samples gained so far.
    for (long bytes; (bytes = ov_read(&decoder, reinterpret_cast<char*>(part), sizeof part, b_bigEndian, sizeof *part,
                                      true, nullptr)) > 0;)
        samples.insert(samples.end(), part, part + bytes / sizeof *part);
    ov_clear(&decoder);
    return samples;
}

}  // namespace engine
