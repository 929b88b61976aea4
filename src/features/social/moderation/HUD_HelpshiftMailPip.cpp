/*
 * Passes the unread count from VGHelpshiftDelegate to a badge, from the first frame until the
 * component is destroyed.
 */
#include "features/social/moderation/HUD_HelpshiftMailPip.h"

#include "engine/object/Register.h"
#include "engine/ui/widgets/Badge.h"
#include "features/social/moderation/VGHelpshiftDelegate.h"

namespace game {

REGISTER_COMPONENT(HUD_HelpshiftMailPip)

void HUD_HelpshiftMailPip::BeginOnFirstFrame() {
    ShowCount(0);
    // Subscribed before asking, so that an answer that comes at once is heard too.
    VGHelpshiftDelegate::SubscribeToNotificationCountChange({this, &HUD_HelpshiftMailPip::ShowCount});
    VGHelpshiftDelegate::AskForCount();
}
void HUD_HelpshiftMailPip::OnDestroyed() {
    VGHelpshiftDelegate::UnsubscribeToNotificationCountChange({this, &HUD_HelpshiftMailPip::ShowCount});
}
void HUD_HelpshiftMailPip::ShowCount(int unread) {
    if (Count) Count->SetCount(unread);
}

} // namespace game
