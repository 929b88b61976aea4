#pragma once

#include "board/objects/kinds/ItemFields.h"

#include <string>

namespace game {

// "collect" an egg, "tap" it in the bank, "select" what it becomes, "get_eggs" for gems.
void SendEggBankEvent(const std::string& step, const EventItem& item = {});
void SendEggBankEconSpendEvent(int gems);
void SendSeasonDecisionEggEvent(const EventItem& chosen);

} // namespace game
