/*
 * Writes numbers as text, opens feedback mails, logs, and runs actions after a delay. Both forms
 * of WaitThenDo start the same routine, which notes the count of loaded scenes, waits, and
 * compares the count before acting. That count is raised by a handler registered during static
 * initialization.
 */
#include "data/Globals.h"

#include "config/switches/DEBUG.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/crypto/Encoding.h"
#include "engine/object/Routine.h"
#include "engine/object/Scene.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/logging/ErrorReporting.h"
#include "platform/Deployment.h"
#include "platform/device/Network.h"

using namespace engine;

namespace game {

std::string Globals::TruncateFloatString(float number, int decimals) {
    std::string text = ToText(number);
    std::size_t point = text.rfind('.');
    if (point == std::string::npos) {
        point = text.size();
        text += '.';
    }
    // One resize both cuts and pads, without rounding: with two decimals "3.789" becomes "3.78"
    // and "5." becomes "5.00". With zero decimals the point remains.
    text.resize(point + 1 + decimals, '0');
    return text;
}

// Subject and body are escaped because spaces or an & in them would break the link.
static void SendFeedbackEmail(const std::string& subject, const std::string& body) {
    platform::Network::OpenLink("mailto:" + platform::DeploymentSetting("FEEDBACK_EMAIL") +
                                "?subject=" + EscapeUrl(subject) + "&body=" + EscapeUrl(body));
}
void Globals::SendFeedbackEmail_General(const std::string& emailSubject) {
    SendFeedbackEmail(emailSubject, "Hi! I have some feedback about Halcyra:     ");
}
void Globals::SendFeedbackEmail_Negative() {
    SendFeedbackEmail("Feedback for Halcyra", "Halcyra could be better. I wish that...    ");
}

void Globals::LogEngineMessage(const std::string& message) {
    if (DEBUG::PrintDebugLogMessages && ApplicationInfo::IsDevelopment()) Log::Info(message);
}
void Globals::SetHasCloudSaveCrashlyticsKey(bool value) {
    ErrorReporting::RecordKey("has_cloud_save", ToText(value));
}

// Many places are scenes of the same name.
static int s_scenesLoaded = 0;
// The comma expression only exists to register the handler before any routine runs; its value is
// always true.
static const bool s_countsScenes = (Scene::Loaded() += [](const std::string&) { ++s_scenesLoaded; }, true);

// Condition and action are taken by value, since the routine outlives the call that started it and
// references would dangle.
template <class Condition>
static Routine WaitThenDoRoutine(Condition condition, std::function<void()> action,
                                 bool abortIfSceneChanges) {
    const int scene = s_scenesLoaded;
    co_await condition;
    if (!abortIfSceneChanges || s_scenesLoaded == scene) action();
}
void Globals::WaitThenDo(float seconds, std::function<void()> action, bool abortIfSceneChanges) {
    Routines::StartPersistent(WaitThenDoRoutine(Seconds{seconds}, std::move(action), abortIfSceneChanges));
}
void Globals::WaitThenDo(std::function<bool()> condition, std::function<void()> action,
                         bool abortIfSceneChanges) {
    Routines::StartPersistent(
        WaitThenDoRoutine(Until{std::move(condition)}, std::move(action), abortIfSceneChanges));
}

// Compares calendar days in UTC, so the day changes at midnight UTC and not at the player's.
bool Globals::IsToday(const DateTime& date) {
    return date.Date() == VGDate::UtcNow().Date();
}
// Counts from the time elapsed, not from calendar dates, so it needn't change at the moment
// IsToday does.
int Globals::DaysAgo(const DateTime& dateInPast) {
    return (VGDate::UtcNow() - dateInPast).Days();
}

} // namespace game
