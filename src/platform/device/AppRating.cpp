#include "platform/device/AppRating.h"

#include "engine/store/Preferences.h"
#include "platform/device/Network.h"

#include <ctime>

namespace platform::AppRating {

using engine::Preferences::GetInt;
using engine::Preferences::SetInt;

static constexpr const char* kNextPrompt = "rating_next_prompt"; // in days since 1970; below 0: never
static constexpr int kDaysToWait = 3;

static int Today() {
    return int(std::time(nullptr) / (24 * 60 * 60));
}

bool IsPromptDue() {
    const int next = GetInt(kNextPrompt);
    return next >= 0 && next <= Today();
}

bool IsPutOff() {
    return GetInt(kNextPrompt) > 0;
}

void Rate(const std::string& storePage) {
    Decline();
    Network::OpenLink(storePage);
}
void RemindLater() {
    SetInt(kNextPrompt, Today() + kDaysToWait);
}
void Decline() {
    SetInt(kNextPrompt, -1);
}

} // namespace platform::AppRating
