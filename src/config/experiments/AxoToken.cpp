#include "config/experiments/AxoToken.h"

#include "data/time/VGDate.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"

namespace game {

std::string AxoToken::Generate() const {
    constexpr std::int64_t k_day = 24 * 3600;
    return Generate(GetEpoch(VGDate::ServerUtcNow()) + k_day);
}

std::string AxoToken::Generate(std::int64_t expiry) const {
    const std::string payload = "vell|" + OvId + "|" + AppId + "|" + std::to_string(expiry);
    const std::string signature = engine::ToHex(engine::HmacSha256(SharedSecret + "|" + Seed, payload));
    return engine::ToBase64(signature + "|" + payload);
}

} // namespace game
