#pragma once

#include "features/social/dens/VGNakamaGroupService.h"

// What several views of the dens say in the same words.
namespace game::DenTexts {

using Members = VGNakamaGroupService::Members;

std::string Kind(int playType);                              // VGDenUtils::PlayType; -1 is any
std::string KindDescription(int playType);                   // how such a den plays
std::string LeastPower(int dragonPower);                     // to join
std::string Age(const VGNakamaGroupApi::Timestamp& founded); // "24/12/2026"

std::string TotalPower(const Members& members);
std::string TotalStars(const Members& members);
std::string Count(const Members& members); // "12/30"
const VGNakamaGroupApi::Member* LeaderOf(const Members& members);
std::string LastSeen(const VGNakamaGroupApi::Member& member); // "now", "3 days ago"; "" when unknown

const std::vector<std::string>& Languages(); // names, as LanguageManager lists them
std::string CodeOfLanguage(int index);

} // namespace game::DenTexts
