/*
 * Packs and unpacks gzip data in memory with zlib, and offers zlib's CRC-32 and a quick test for
 * gzip's first bytes.
 */
#include "engine/crypto/Gzip.h"

#include <zlib.h>

namespace engine {
namespace {

constexpr int k_gzipWindow = 15 + 16; // the largest window, with gzip's header and checksum
constexpr std::size_t k_step = 1 << 16;

// zlib's fields take pointers that aren't const. Input is only read through them; for output, the
// view must refer to a string that may be changed.
Bytef* Bytes(std::string_view data) {
    return reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
}

} // namespace

std::string Gzip(std::string_view data) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, k_gzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw GzipError("There is no memory to pack data.");
    // The bound depends on the stream's settings, so it is asked for after deflateInit2.
    std::string packed(deflateBound(&stream, data.size()), '\0');
    stream.next_in = Bytes(data);
    stream.avail_in = data.size();
    stream.next_out = Bytes(packed);
    stream.avail_out = packed.size();
    deflate(&stream, Z_FINISH); // the bound leaves room for all
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string Gunzip(std::string_view packed, std::size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, k_gzipWindow) != Z_OK) throw GzipError("There is no memory to unpack data.");
    stream.next_in = Bytes(packed);
    stream.avail_in = packed.size();
    std::string data;
    int state = Z_OK;
    // Output grows by 64 KiB a round until the stream ends, fails or passes the limit, so at most
    // one step beyond the limit is unpacked. If the input stops too early, inflate can't go on and
    // returns an error, which ends the loop.
    while (state == Z_OK && data.size() <= limit) {
        const std::size_t size = data.size();
        data.resize(size + k_step);
        stream.next_out = Bytes(data) + size;
        stream.avail_out = k_step;
        state = inflate(&stream, Z_NO_FLUSH);
        // Drops the part of the step that inflate left unused, so size is always the count of real
        // bytes.
        data.resize(size + k_step - stream.avail_out);
    }
    inflateEnd(&stream);
    if (data.size() > limit) throw GzipError("The packed data are larger than allowed.");
    // Anything but a proper end counts as damage, also empty or cut input.
    if (state != Z_STREAM_END) throw GzipError("The packed data are damaged.");
    return data;
}

bool IsGzip(std::string_view data) {
    // Looks only at the two bytes that begin every gzip file; the rest may still be damaged.
    return data.starts_with("\x1F\x8B");
}

std::uint32_t Crc32(std::string_view data) {
    return crc32_z(0, Bytes(data), data.size());
}

} // namespace engine
