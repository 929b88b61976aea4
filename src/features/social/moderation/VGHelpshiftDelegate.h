#pragma once

#include "engine/base/Event.h"

namespace game {

// Hears from the customer support.
class VGHelpshiftDelegate {
public:
    using NotificationCountChanged = engine::Delegate<void(int)>; // unread answers
    static void SubscribeToNotificationCountChange(const NotificationCountChanged& callback) {
        s_countChanged += callback;
    }
    static void UnsubscribeToNotificationCountChange(const NotificationCountChanged& callback) {
        s_countChanged -= callback;
    }
    static void AskForCount(); // who subscribed hears it, unless nobody answers

private:
    static inline engine::Event<int> s_countChanged;
};

} // namespace game
