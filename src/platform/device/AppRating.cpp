#include "platform/device/AppRating.h"

#include "engine/store/Preferences.h"
#include "platform/device/Network.h"

#include <ctime>

namespace platform::AppRating {

using engine::Preferences::GetInt;
using engine::Preferences::SetInt;

static constexpr const char* k_nextPrompt = "rating_next_prompt"; // in days since 1970; below 0: never
static constexpr int k_daysToWait = 3;

static int Today() {
    return int(std::time(nullptr) / (24 * 60 * 60));
}

bool IsPromptDue() {
    const int next = GetInt(k_nextPrompt);
    return next >= 0 && next <= Today();
}

bool IsPutOff() {
    return GetInt(k_nextPrompt) > 0;
}

void Rate(const std::string& storePage) {
    Decline();
    Network::OpenLink(storePage);
}
void RemindLater() {
    SetInt(k_nextPrompt, Today() + k_daysToWait);
}
void Decline() {
    SetInt(k_nextPrompt, -1);
}

} // namespace platform::AppRating
