/*
 * Turns steps in the egg bank and choices from the season's egg into analytics events, filled from
 * the step, the item and the current level.
 */
#include "features/egg_bank/EggBankEvents.h"

#include "analytics/MissingFields.h"
#include "data/currencies/EconomyEvents.h"
#include "game/Game.h"
#include "levels/Level.h"

namespace game {

// Step and level are set first and the item's fields are added to them, so a call without an item
// still goes out.
void SendEggBankEvent(const std::string& step, const EventItem& item) {
    VGAnalyticsHelper::EventFields fields{{"step", step}, {"level", Game::CurrentLevelId()}};
    VGAnalyticsHelper::AddItemFields(fields, item);
    VGAnalyticsHelper::SendEvent("royal_egg_bank", fields);
}
// The gems buy the bank's contents as a whole and no single item, so the item fields carry "" or
// "-1". The amount is sent as text.
void SendEggBankEconSpendEvent(int gems) {
    VGAnalyticsHelper::SendEvent("econ_spend",
                                 {{"type", "buy_royal_egg"},
                                  {"amount", std::to_string(gems)},
                                  {"item", ""},
                                  {"item_level", "-1"},
                                  {"item_fid", ""},
                                  {"item_iid", "-1"},
                                  {"item_co", "-1"},
                                  {"currency", VGAnalyticsHelper::NameOf(CurrencyID::Premium)},
                                  {"level", ""}},
                                 {"item_id"});
}
void SendSeasonDecisionEggEvent(const EventItem& chosen) {
    VGAnalyticsHelper::EventFields fields;
    VGAnalyticsHelper::AddItemFields(fields, chosen);
    VGAnalyticsHelper::SendEvent("season_egg_pick", fields);
}

} // namespace game
