/*
 * Stores suggested users as JSON in the preferences, with the end of their four-hour period in a
 * second entry. Write and StartPeriod touch one entry each, so a new list needs both calls to get
 * a full period, while Remove rewrites the list and leaves the time running.
 */
#include "features/social/friends/SuggestionCache.h"

#include "engine/base/Clock.h"
#include "engine/base/NumberText.h"
#include "engine/store/Preferences.h"
#include "framework/infra/VGJson.h"

#include <algorithm>

using engine::Clock::UtcNow;
namespace Preferences = engine::Preferences;

namespace game {

static constexpr char k_suggestions[] = "__friends_cache", k_suggestionsEnd[] = "__friends_cache_timestamp";
static constexpr double k_hoursOfSuggestions = 4;

std::vector<VGUserModel::Ref> SuggestionCache::Read() {
    std::vector<VGUserModel::Ref> users;
    for (const auto& user : VGJson::DeserializeEach<SocialUser>(Preferences::GetText(k_suggestions)))
        users.push_back(VGUserModel::FromApiUser(user));
    return users;
}

static SocialUser ToApiUser(const VGUserModel& user) {
    SocialUser told{user.Id, user.Name, user.ProfilePicUrl};
    // Copies just the stats part of the metadata, which is why tag and ombrevia_id are set one by
    // one.
    static_cast<SocialStats&>(told.metadata) = user.GetStats();
    told.metadata.tag = user.Tag;
    told.metadata.ombrevia_id = user.OmbreviaId;
    return told;
}

void SuggestionCache::Write(const std::vector<VGUserModel::Ref>& users) {
    std::vector<SocialUser> kept;
    for (const VGUserModel::Ref& user : users) kept.push_back(ToApiUser(*user));
    Preferences::SetText(k_suggestions, VGJson::Serialize(kept).value_or(""));
    Preferences::Save();
}

void SuggestionCache::Remove(const std::string& userId) {
    std::vector<VGUserModel::Ref> users = Read();
    // Nothing is written when the user wasn't among them.
    if (std::erase_if(users, [&](const VGUserModel::Ref& user) { return user->Id == userId; })) Write(users);
}

void SuggestionCache::Clear() {
    Preferences::Delete(k_suggestions);
    Preferences::Delete(k_suggestionsEnd);
    Preferences::Save();
}

void SuggestionCache::StartPeriod() {
    const engine::DateTime end = UtcNow() + engine::TimeSpan::FromHours(k_hoursOfSuggestions);
    Preferences::SetText(k_suggestionsEnd, std::to_string(end.Ticks()));
}

double SuggestionCache::SecondsLeft() {
    const auto end = engine::ParseNumber<std::int64_t>(Preferences::GetText(k_suggestionsEnd));
    // An end one hour ahead gives 3600, a past or missing one 0. An end five hours ahead, 18000
    // seconds, exceeds the 14400 that StartPeriod can set, so it counts as expired rather than
    // keeping the list for longer.
    const double left = end ? (engine::DateTime(*end) - UtcNow()).TotalSeconds() : 0;
    return left <= k_hoursOfSuggestions * 3600 ? std::max(left, 0.) : 0; // the clock was changed
}
bool SuggestionCache::IsExpired() {
    return SecondsLeft() <= 0;
}

} // namespace game
