#pragma once

#include "engine/object/Component.h"

namespace engine {
class Label;
}

namespace game {

// Three lines for developers on the start-up screen.
class VGStartupLoggingUI : public engine::Component {
    COMPONENT(VGStartupLoggingUI, engine::Component)
public:
    engine::Ref<engine::Label> UserIdLabel, VersionLabel, LogLabel;
    FIELDS(VGStartupLoggingUI, UserIdLabel, VersionLabel, LogLabel)

    void SetUpOnCreate() override;

    void DisplayUserId(const std::string& userId);
    void DisplayAppVersion(const std::string& version);
    void Log(const std::string& message); // in place of the one before
    METHODS(VGStartupLoggingUI, DisplayUserId, DisplayAppVersion, Log)
};

} // namespace game
