/*
 * Lets one press of the back key act on one component. Enabled ones stack up in s_enabled, and in
 * AfterTick the one at the end takes the press and writes the frame to s_lastUsedInFrame. The
 * others, and callers of WasUsedInThisFrame, read it there.
 */
#include "ui/popups/CloseWithBackButton.h"

#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "ui/popups/IModalDialog.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(CloseWithBackButton)

static std::vector<CloseWithBackButton*> s_enabled;
static int s_lastUsedInFrame = -1;

bool CloseWithBackButton::WasUsedInThisFrame() {
    return s_lastUsedInFrame == Time::Frame();
}

void CloseWithBackButton::SetUpOnCreate() {
    m_madeInFrame = Time::Frame();
}
void CloseWithBackButton::OnEnabled() {
    s_enabled.push_back(this);
}
void CloseWithBackButton::OnDisabled() {
    std::erase(s_enabled, this);
}

void CloseWithBackButton::AfterTick() {
    const int frame = Time::Frame();
    // The press that opened it mustn't close it again, hence m_madeInFrame.
    if (!Game::AndroidBackButtonOrESCPressed() || m_madeInFrame == frame || s_lastUsedInFrame == frame ||
        s_enabled.back() != this)
        return;
    // Noted before anything closes: closing may take this one off the list, and the next would
    // otherwise use the same press.
    s_lastUsedInFrame = frame;
    if (OnlySwallows) return;
    auto* dialog = Get<IModalDialog>();
    if (dialog && !dialog->IsShowing()) return;            // on its way out
    if (!dialog && !HideCallback) return Destroy(Owner()); // say, a list that hangs open
    Run(HideCallback);
    if (dialog && dialog->IsShowing()) dialog->Hide();
}

} // namespace game
