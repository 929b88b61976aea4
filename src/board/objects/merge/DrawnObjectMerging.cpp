// Finding partners, merging with them, and what comes of it.

#include "board/objects/DrawnObject.h"
#include "engine/base/Pending.h"

namespace game {

bool DrawnObject::IsValidInputCategoryMatch(const DrawnObject&) const {
    return false;
}
bool DrawnObject::TryClaimForMatch(DrawnObject&) {
    if (m_matchState != MatchStateID::Idle) return false;
    SetMatchState(MatchStateID::ReservedForMatch);
    return true;
}
void DrawnObject::CheckForMatchPartners() {
    PENDING("merging");
}
void DrawnObject::CheckForMatchPartners_OffGrid() {
    PENDING("merging dragons");
}
bool DrawnObject::TryActivateMatch() {
    return false;
}
void DrawnObject::ClearMatchPartners() {
    m_matchPartners.clear();
}
void DrawnObject::Update_Matching() {}
void DrawnObject::TryChainReactionMatch() {}
bool DrawnObject::TryFindAndTriggerAnyMerges() {
    return false;
}
void DrawnObject::PlayMatchCreatedSound() {}
void DrawnObject::CreateMatchParticlesFor() {}

} // namespace game
