/*
 * Puts facts about dens and their members into the player's language for the views. Apart from the
 * list of language names, which is built once, nothing is kept between calls.
 */
#include "features/social/dens/views/DenTexts.h"

#include "data/time/TimeFormatUtils.h"
#include "data/time/VGDate.h"
#include "engine/base/NumberText.h"
#include "features/social/dens/VGDenUtils.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"

#include <numeric>

namespace game::DenTexts {

static std::string TermOfKind(int playType) {
    // The play type is moved up by one to index the terms: -1 gives "Any", 2 gives "Hardcore".
    // Values outside are clamped first, so 7 reads as "Hardcore", too.
    constexpr const char* k_terms[]{"Any", "Casual", "Intermediate", "Hardcore"};
    return std::string("Script/Den_Type_") + k_terms[std::clamp(playType, -1, 2) + 1];
}
std::string Kind(int playType) {
    return Localization::Translate(TermOfKind(playType));
}
std::string KindDescription(int playType) {
    return Localization::Translate(TermOfKind(playType) + "_Desc");
}
std::string LeastPower(int dragonPower) {
    return dragonPower <= 0 ? Localization::Translate("Script/Den_NoMinDP")
                            : Localization::Number(dragonPower);
}
// The player's own den tells it as text, others in seconds.
std::string Age(const VGNakamaGroupApi::Timestamp& founded) {
    // Seconds win when they are above 0, otherwise the text is parsed. Text that can't be parsed
    // is shown as it came.
    const auto date = founded.UnixTime > 0 ? engine::DateTime::FromUnixSeconds(founded.UnixTime)
                                           : engine::DateTime::Parse(founded.DateString);
    return date ? Localization::Date(*date) : founded.GetDateString();
}

// The sum starts as a 64-bit zero because accumulate adds in the type of its start value: three
// members with 1,000,000,000 each would already overflow a 32-bit int.
static std::string TotalOf(const Members& members, int SocialStats::* stat) {
    const auto add = [=](std::int64_t sum, const VGNakamaGroupApi::Member& m) {
        return sum + m.User.metadata.*stat;
    };
    return Localization::Number(std::accumulate(members.begin(), members.end(), std::int64_t(0), add));
}
std::string TotalPower(const Members& members) {
    return TotalOf(members, &SocialStats::dragon_power);
}
std::string TotalStars(const Members& members) {
    return TotalOf(members, &SocialStats::stars);
}
std::string Count(const Members& members) {
    return std::to_string(members.size()) + "/" + std::to_string(VGDenUtils::MEMBER_LIMIT);
}

// The result points into the given list, so it must not outlive it; it is null when nobody has the
// role.
const VGNakamaGroupApi::Member* LeaderOf(const Members& members) {
    const auto found = std::ranges::find(members, VGNakamaGroupApi::Member::Rights::SuperAdmin,
                                         &VGNakamaGroupApi::Member::Role);
    return found == members.end() ? nullptr : &*found;
}
std::string LastSeen(const VGNakamaGroupApi::Member& member) {
    // The player counts as active whatever the member's record says.
    if (member.IsOnline() || member.User.id == VGDenUtils::GetMyUserId())
        return Localization::Translate("Script/Den_Member_ActiveNow");
    if (member.LastActiveDateTime == engine::DateTime()) return "";
    return TimeFormatUtils::AsElapsed(VGDate::ServerUtcNow() - member.LastActiveDateTime);
}

const std::vector<std::string>& Languages() {
    // Filled at the first call and kept, so that an index into it means the same language later.
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (const auto& [name, code] : LanguageManager::LocalizedLanguageNameToCode()) all.push_back(name);
        return all;
    }();
    return names;
}
std::string CodeOfLanguage(int index) {
    const auto& codes = LanguageManager::LocalizedLanguageNameToCode();
    // The index is a position in Languages(); at() throws for one outside, a negative one
    // included. A name without a code falls back to English.
    const std::string* code = codes.Find(Languages().at(std::size_t(index)));
    return code ? *code : "en";
}

} // namespace game::DenTexts
