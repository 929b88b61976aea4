/*
 * Copies a social backend record into the player model, and settles which friends a list shows, by
 * their flags and by whether the list is being edited.
 */
#include "features/social/api/VGUserModel.h"

#include "config/HalcyraAppConfig.h"

namespace game {

SocialStats VGUserModel::GetStats() const {
    return {BestLevelId, DragonPower, DragonsDiscovered, Score, StarCount};
}
std::string VGUserModel::ToString() const {
    return "Id: " + Id + ", Tag: " + Tag + ", Name: " + Name;
}

void VGUserModel::Fill(const SocialUser& user) {
    Id = user.id, Name = CampName = user.display_name, ProfilePicUrl = user.avatar_url;
    const SocialUserMetadata& told = user.metadata;
    Tag = told.tag, OmbreviaId = told.ombrevia_id, Disabled = told.disabled;
    BestLevelId = told.best_level;
    DragonPower = told.dragon_power, DragonsDiscovered = told.dragons_discovered;
    Score = told.score, StarCount = told.stars;
}

bool VGUserModel::Friend::ShouldAppear(bool editMode) const {
    if (Disabled) return false;
    if (!editMode) return !IsHidden && !IsBlocked;
    // With reporting enabled, an unblocked friend drops out of the edit list here, while a blocked
    // one goes on, so that he can still be unblocked.
    if (HalcyraAppConfig::Settings.ReportingEnabled && !IsBlocked) return false; // reported instead
    return ProfileType != Guide;
}

} // namespace game
