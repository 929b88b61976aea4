/*
 * Packs text into a Base64 string and back, with the text's length in front of the gzip stream so
 * that unpacking can check its result.
 */
#include "framework/infra/CompressUtils.h"

#include "engine/crypto/Encoding.h"
#include "engine/crypto/Gzip.h"

namespace game::CompressUtils {
namespace {
constexpr std::size_t k_lengthBytes = 4;
}

std::string CompressGzip(std::string_view text) {
    std::string block;
    // The lowest byte goes first: a length of 300 is written as 44, 1, 0, 0, since 300 = 44 + 1 *
    // 256.
    for (std::size_t byte = 0; byte < k_lengthBytes; ++byte)
        block += static_cast<char>(text.size() >> 8 * byte);
    return engine::ToBase64(block + engine::Gzip(text));
}

std::string DecompressGzip(std::string_view packed) {
    constexpr std::size_t k_mostBytes = 64 << 20;
    const std::string block = engine::FromBase64(packed);
    if (block.size() < k_lengthBytes) throw engine::GzipError("The packed text is too short.");
    std::size_t length = 0;
    // Without the cast, a byte of 128 or more could be negative and its sign would fill the higher
    // bits.
    for (std::size_t byte = 0; byte < k_lengthBytes; ++byte)
        length |= std::size_t(static_cast<unsigned char>(block[byte])) << 8 * byte;
    // Checked before unpacking, because the stated length is passed on to Gunzip.
    if (length > k_mostBytes) throw engine::GzipError("The packed text says that it is too long.");

    std::string text = engine::Gunzip(std::string_view(block).substr(k_lengthBytes), length);
    if (text.size() != length) throw engine::GzipError("The packed text hasn't the length that it says.");
    return text;
}

} // namespace game::CompressUtils
