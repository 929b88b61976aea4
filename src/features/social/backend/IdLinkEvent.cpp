/*
 * Sends a link_id event with the kind of id and the id itself. For accounts the last id told is
 * kept in the preferences, one for each kind, and the same id isn't told again; the device's id is
 * told at each call.
 */
#include "features/social/backend/IdLinkEvent.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/store/Preferences.h"

namespace game::IdLinkEvent {

static void Tell(const std::string& type, const std::string& id) {
    VGAnalyticsHelper::SendEvent("link_id", {{"type", type}, {"linked_id", id}});
}
static void TellWhenNew(const std::string& type, const std::string& id) {
    const std::string key = "__id_link_" + type;
    if (id.empty() || engine::Preferences::GetText(key) == id) return;
    Tell(type, id);
    // Only the last id is kept, so A, then B, then A again makes three events.
    engine::Preferences::SetText(key, id);
    engine::Preferences::Save();
}

void LinkDeviceId(const std::string& id) {
    if (!id.empty()) Tell("device_id", id);
}
void LinkFacebook(const std::string& id) {
    TellWhenNew("facebook", id);
}
void LinkNakama(const std::string& id) {
    TellWhenNew("nakama", id);
}
void LinkGameSparks(const std::string& id) {
    TellWhenNew("gamesparks", id);
}
void LinkApple(const std::string& id) {
    TellWhenNew("apple", id);
}

} // namespace game::IdLinkEvent
