#include "framework/infra/RijndaelConverter.h"

#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"

namespace game {

RijndaelConverter::RijndaelConverter(std::string_view hexKey, std::string vector)
    : m_aes(engine::FromHex(hexKey), std::move(vector), engine::AesCbc::Padding::Iso10126) {}

std::string RijndaelConverter::Encrypt(std::string_view text) const {
    return engine::Trim(text).empty() ? "" : engine::ToBase64(m_aes.Encrypt(text));
}
std::string RijndaelConverter::Decrypt(std::string_view text) const {
    return engine::Trim(text).empty() ? "" : m_aes.Decrypt(engine::FromBase64(text));
}

} // namespace game
