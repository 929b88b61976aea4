#pragma once

#include "ui/popups/ModalDialogDefinition.h"

#include <string>

namespace game {

// Watches over the names that players give, without asking the server.
class ProfanityCheck {
public:
    static bool IsProfane(const std::string& name);
    static void ShowNameNotAllowedModal(const std::string& name, Action closed = {});
};

} // namespace game
