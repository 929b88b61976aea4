/*
 * Checks an authorization text by decoding it, comparing the signature in its first field and
 * holding its expiry to a window from now.
 */
#include "platform/server/SignedToken.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "platform/Deployment.h"

using namespace engine;

namespace platform {

bool IsSignedRightly(const std::string& authorization) {
    constexpr std::string_view k_start = "token ";
    constexpr std::int64_t k_mostSecondsAhead = 39 * 3600; // the expiry may be local time
    if (!authorization.starts_with(k_start)) return false;
    std::string token;
    try {
        token = FromBase64(std::string_view(authorization).substr(k_start.size()));
    } catch (const Error&) {
        return false;
    }
    const std::vector<std::string> parts = Split(token, '|');
    if (parts.size() != 5) return false;
    const std::string key = DeploymentSetting("OVRIN_SECRET") + "|" + DeploymentSetting("OVRIN_SEED");
    // An expiry that is no number counts as 0, long past, and so is refused.
    const std::int64_t left = ParseNumber<std::int64_t>(parts[4]).value_or(0) - Clock::UnixSeconds();
    // The signature covers all after the first bar: in ab|vell|p|app|99 that is vell|p|app|99.
    return parts[0] == ToHex(HmacSha256(key, token.substr(parts[0].size() + 1))) && left > 0 &&
           left <= k_mostSecondsAhead;
}

} // namespace platform
