/*
 * Gives fixed answers for competitions between dens: registering and submitting report false
 * through the callback before they return, no results are ever found, and consuming them does
 * nothing.
 */
#include "features/social/dens/VGNakamaCompetition.h"

#include "engine/base/Pending.h"

namespace game {

void VGNakamaCompetition::RegisterCompetitionAsync(const std::string&, std::function<void(bool)> answer) {
    PENDING("dens don't play against each other");
    answer(false);
}
void VGNakamaCompetition::SubmitScoreAsync(int, int, std::function<void(bool)> answer) {
    answer(false);
}
std::optional<VGNakamaCompetition::TournamentResults> VGNakamaCompetition::FindResults(const std::string&) {
    return std::nullopt;
}
void VGNakamaCompetition::ConsumeResults(const TournamentResults&) {}

} // namespace game
