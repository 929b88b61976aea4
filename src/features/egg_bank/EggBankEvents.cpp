#include "features/egg_bank/EggBankEvents.h"

#include "game/Game.h"
#include "levels/Level.h"

namespace game {

void SendEggBankEvent(const std::string& step, const EventItem& item) {
    VGAnalyticsHelper::EventFields fields{{"step", step}, {"level", Game::CurrentLevelId()}};
    VGAnalyticsHelper::AddItemFields(fields, item);
    VGAnalyticsHelper::SendEvent("royal_egg_bank", fields);
}
void SendSeasonDecisionEggEvent(const EventItem& chosen) {
    VGAnalyticsHelper::EventFields fields;
    VGAnalyticsHelper::AddItemFields(fields, chosen);
    VGAnalyticsHelper::SendEvent("season_egg_pick", fields);
}

} // namespace game
