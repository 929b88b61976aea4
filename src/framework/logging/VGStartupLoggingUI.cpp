/*
 * Shows start-up information in three labels, which are emptied on creation so that they stay
 * blank until a call fills them; each call replaces the whole text of its label.
 */
#include "framework/logging/VGStartupLoggingUI.h"

#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"

namespace game {

REGISTER_COMPONENT(VGStartupLoggingUI)

void VGStartupLoggingUI::SetUpOnCreate() {
    for (const auto& label : {UserIdLabel, VersionLabel, LogLabel}) label->SetText("");
}

void VGStartupLoggingUI::DisplayUserId(const std::string& userId) {
    UserIdLabel->SetText(userId);
}
void VGStartupLoggingUI::DisplayAppVersion(const std::string& version) {
    VersionLabel->SetText(version);
}
void VGStartupLoggingUI::Log(const std::string& message) {
    LogLabel->SetText(message);
}

} // namespace game
