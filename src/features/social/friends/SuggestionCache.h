#pragma once

#include "features/social/api/VGUserModel.h"

#include <vector>

namespace game {

// Players whom the server suggested. They stay for four hours, also over a restart.
namespace SuggestionCache {

std::vector<VGUserModel::Ref> Read();
void Write(const std::vector<VGUserModel::Ref>& users);
void Remove(const std::string& userId);
void Clear();

void StartPeriod();
bool IsExpired();
double SecondsLeft();

} // namespace SuggestionCache
} // namespace game
