/*
 * Turns the bytes of a save file into values, and values into bytes of the same form. Reading cuts
 * the next bytes off the front of the view through Take, so values must be asked for in the order
 * in which they were written. Text and vectors are built from smaller reads, and whatever runs
 * past the end throws.
 */
#include "save/engine/VGBinaryReader.h"

#include <bit>

namespace game {

static_assert(std::endian::native == std::endian::little, "the files are little-endian");

std::string_view VGBinaryReader::Take(std::size_t size) {
    if (size > m_bytes.size()) throw SaveError("it breaks off at its end");
    const std::string_view taken = m_bytes.substr(0, size);
    m_bytes.remove_prefix(size);
    return taken;
}

void VGBinaryReader::Transfer(bool& value) {
    value = Take(1)[0] != 0;
}

void VGBinaryReader::Transfer(std::string& value) {
    std::uint32_t size = 0;
    // The lowest seven bits come first, and 128 marks that more follow: the bytes 172, 2 give 44 +
    // (2 << 7) = 300. A sixth group is refused.
    for (int shift = 0;; shift += 7) {
        const std::uint32_t group = static_cast<unsigned char>(Take(1)[0]);
        if (shift > 28) throw SaveError("it holds a text without end");
        size |= (group & 127) << shift;
        if (group < 128) break;
    }
    value = Take(size);
}

void VGBinaryReader::Transfer(engine::Vec3& value) {
    for (float* axis : {&value.x, &value.y, &value.z}) Transfer(*axis);
}

void VGBinaryReader::ExpectEntries(std::int32_t count, std::size_t size) {
    constexpr std::size_t k_mostMemory = 256 << 20; // an entry of a few bytes may become a large record
    const std::string list = "it holds a list of " + std::to_string(count);
    // An entry takes at least one byte, so no true count exceeds the bytes left. Negative counts
    // must go before the cast makes them huge.
    if (count < 0 || static_cast<std::size_t>(count) > m_bytes.size()) throw SaveError(list);
    // Summed over the reader's whole life, so that many modest lists meet the limit too.
    m_memory += count * size;
    if (m_memory > k_mostMemory) throw SaveError(list + ", which is too much");
}

void VGBinaryWriter::Transfer(const std::string& value) {
    std::size_t size = value.size();
    for (; size > 127; size >>= 7) m_bytes += static_cast<char>((size & 127) | 128);
    m_bytes += static_cast<char>(size);
    m_bytes += value;
}

void VGBinaryWriter::Transfer(const engine::Vec3& value) {
    for (const float axis : {value.x, value.y, value.z}) Transfer(axis);
}

} // namespace game
