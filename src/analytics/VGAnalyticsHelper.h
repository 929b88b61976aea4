#pragma once

#include "engine/base/OrderedMap.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

// Builds the game's analytics events.
namespace VGAnalyticsHelper {

using EventFields = engine::OrderedMap<std::string, std::string>;

// With the fields that all events have in common, once the game is loaded. Never throws.
void SendEvent(const std::string& name, const EventFields& fields);
void SendPlainEvent(const std::string& name, const EventFields& fields); // without them
void SendUIEvent(const std::string& screen, const std::string& button);  // something was tapped
// Without a screen it is where the player is.
void SendUIEvent_Revised(const std::string& button, const std::string& screen = {});
void SendTutorialEvent(const std::string& levelID, const std::string& item, int step);
void SendQuestEvent(const std::string& levelID, const std::string& questID, const std::string& step);
void SendFogUnlockEvent(const std::string& zone);
void SendSettingsEvent(); // all of the player's settings
void SendNoPurchaseModeEvent(bool on);
void SendChallengeFunnelEvent(const std::string& level, const std::string& step, float secondsLeft,
                              bool isOptional);
void SendRewardClaimEvent(const std::string& kinds, const std::string& step); // of rewards from elsewhere
void SendSaveEvent(const std::string& type); // something happened to the saves
// An offer to watch a video: seen, accepted or earned. Without gems they aren't told.
void SendRewardedFunnelEvent(const std::string& type, const std::string& step, int gems = 0);
void SendMemoryStatsEvent(const std::string& action, bool sentBeforeEvent); // around what takes much memory
void SendReadjustChaliceCapEvent();                                         // a save had no room for energy
void SendAndroidMigrationEvent(const std::string& type, const std::string& step); // their database moved
// Fields named "name", "message" or "tag" take the place of the first three.
void SendErrorEvent(const std::string& name, const std::string& message,
                    const std::optional<std::string>& tag = {}, const EventFields& fields = {});

} // namespace VGAnalyticsHelper

// A field that all events have in common, or that somebody else's event also tells. Whoever knows it adds it
// beside his own code:
//
//   static const CommonEventField s_moodField("mood_points", [] { return std::to_string(ActiveMoodPoints());
//   });
class CommonEventField {
public:
    using Read = std::function<std::optional<std::string>()>; // none: events go without it now
    CommonEventField(const char* name, Read read, const char* onlyIn = "");
    static void AddAll(const std::string& event, VGAnalyticsHelper::EventFields& fields);
};

} // namespace game
