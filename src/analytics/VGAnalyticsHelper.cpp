#include "analytics/VGAnalyticsHelper.h"

#include "analytics/CurrentScreen.h"
#include "analytics/IAnalyticsService.h"
#include "analytics/LoadFunnel.h"
#include "analytics/MissingFields.h"
#include "analytics/PerformanceReportingService.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "data/InnerMetrics.h"
#include "engine/base/Log.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "game/SceneHelpers.h"
#include "levels/Level.h"
#include "levels/data/LevelDataManager.h"
#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "texts/LanguageManager.h"
#include "ui/settings/Modal_Settings.h"

namespace game {

// What goes wrong here must not reach the player.
static void ReportUntold(const std::string& name, const std::exception& error) {
    ErrorReporting::RecordKey("analytics_event_name", name);
    ErrorReporting::RecordException(error);
    engine::Log::Error("The event " + name + " wasn't told, or not whole: " + error.what());
}

struct SharedField {
    const char* name;
    CommonEventField::Read read;
    std::string onlyIn;
};
static std::vector<SharedField>& SharedFields() {
    static std::vector<SharedField> all;
    return all;
}
CommonEventField::CommonEventField(const char* name, Read read, const char* onlyIn) {
    SharedFields().push_back({name, std::move(read), onlyIn});
}
void CommonEventField::AddAll(const std::string& event, VGAnalyticsHelper::EventFields& fields) {
    if (!LevelDataManager::Find(Globals::k_homeLevelID)) return; // the game is still loading
    for (const SharedField& field : SharedFields()) {
        const bool isForThis = field.onlyIn == event;
        if (!isForThis && !field.onlyIn.empty()) continue;
        std::optional<std::string> value;
        try {
            value = field.read();
        } catch (const std::exception& error) { // the others are still right
            ReportUntold(event, error);
        }
        if (!value) continue;
        if (isForThis)
            fields.Set(field.name, std::move(*value)); // it knows better than the event's sender
        else
            fields.Add(field.name, std::move(*value));
    }
}

static void Track(const std::string& name, const VGAnalyticsHelper::EventFields& fields,
                  std::initializer_list<const char*> mayBeMissing) {
    if (!ServiceLocator::Instance().HasService<IAnalyticsService>() || !InnerMetrics::Data().MetricsOn)
        return;
    try {
        AnalyticsParameters parameters;
        for (const auto& [key, value] : fields) parameters.Set(key, value);
        for (const char* key : mayBeMissing) parameters.Add(key, std::nullopt);
        ServiceLocator::Instance().GetService<IAnalyticsService>().TrackEvent(name, parameters);
    } catch (const std::exception& error) {
        ReportUntold(name, error);
    }
}

void VGAnalyticsHelper::SendPlainEvent(const std::string& name, const EventFields& fields) {
    Track(name, fields, {});
}
void VGAnalyticsHelper::SendEvent(const std::string& name, const EventFields& fields) {
    SendEvent(name, fields, {});
}
void VGAnalyticsHelper::SendEvent(const std::string& name, const EventFields& fields,
                                  std::initializer_list<const char*> mayBeMissing) {
    if (!ServiceLocator::Instance().HasService<IAnalyticsService>()) return;
    EventFields all = fields;
    CommonEventField::AddAll(name, all);
    Track(name, all, mayBeMissing);
}

void VGAnalyticsHelper::SendUIEvent(const std::string& screen, const std::string& button) {
    SendEvent("ui", {{"screen", screen}, {"type", button}});
}

void VGAnalyticsHelper::SendTutorialEvent(const std::string& levelID, const std::string& item, int step) {
    SendEvent("tutorial_funnel", {{"level", levelID}, {"item", item}, {"step", std::to_string(step)}});
}

void VGAnalyticsHelper::SendQuestEvent(const std::string& levelID, const std::string& questID,
                                       const std::string& step) {
    SendPlainEvent("quest", {{"level", levelID}, {"quest_id", questID}, {"step", step}});
}
void VGAnalyticsHelper::SendFogUnlockEvent(const std::string& zone) {
    SendEvent("zone_unlock", {{"zone_id", zone}});
}

std::string VGAnalyticsHelper::GetActiveScreenName() {
    if (Game::InADragonHouseArea()) return "in_dh";
    if (Game::InAHomeArea()) return "InGame";
    if (Game::InAnEventArea()) return "InEvent";
    if (Game::InAwayLevel()) return "InLevel";
    if (Game::GameState() == GameStateID::InFriendCamp) return "Friend";
    return Game::InWorld() ? "World" : "";
}

void VGAnalyticsHelper::SendUIEvent_Revised(const std::string& button, const std::string& screen) {
    const std::string shown = screen.empty() ? GetActiveScreenName() : screen;
    EventFields fields = {{"type", button}};
    if (!shown.empty()) fields.Set("screen", shown);
    SendEvent("ui", fields);
}

void VGAnalyticsHelper::SendSettingsEvent() {
    const auto text = [](bool on) { return on ? "True" : "False"; };
    const EventFields fields = {
        {"sound", text(AudioManager::IsSoundOn)},
        {"music", text(MusicManager::IsMusicOn)},
        {"disable_purchases", text(Game::NoPurchaseModeOn)},
        {"tap_confirm", text(Game::TapConfirmSettingOn)},
        {"battery_life", Modal_Battery::IsHighPerformance ? "high_performance" : "battery_saver"},
        {"language", LanguageManager::GetCurrentLanguageName()},
        {"require_overlap", text(Game::CampMergeRequiresOverlapToInitiate)},
        {"allow_chain", text(Game::CampAllowChainReactions)},
        {"prefer_merge_5", text(Game::PreferDragonMerge5)}};
    SendEvent("settings", fields);
}

void VGAnalyticsHelper::SendNoPurchaseModeEvent(bool on) {
    SendEvent("disable_purchase_state", {{"state", on ? "enabled" : "disabled"}});
}

void VGAnalyticsHelper::SendChallengeFunnelEvent(const std::string& level, const std::string& step,
                                                 float secondsLeft, bool isOptional) {
    SendEvent("challenge_funnel", {{"level", level},
                                   {"step", step},
                                   {"cooldown", engine::ToText(secondsLeft)},
                                   {"optional", engine::ToText(isOptional)}});
}

void VGAnalyticsHelper::SendRewardClaimEvent(const std::string& kinds, const std::string& step) {
    SendEvent("claim_rewards", {{"payload", kinds}, {"step", step}});
}

void VGAnalyticsHelper::SendSaveEvent(const std::string& type) {
    SendEvent("save", {{"type", type}});
}

void VGAnalyticsHelper::SendRewardedFunnelEvent(const std::string& type, const std::string& step, int gems) {
    EventFields fields = {{"rewarded_type", type}, {"step", step}};
    if (gems > 0) fields.Set("w2e_gem_amount", std::to_string(gems));
    SendEvent("rewarded_funnel", fields);
}

std::string VGAnalyticsHelper::GetCurrentScreenId() {
    switch (Scenes::Current()) {
    case SceneID::GAME_LOADER:
        return "game_loader";
    case SceneID::SCENE_SWITCH:
        return "scene_switch";
    case SceneID::Scene_Level:
        return Game::InAHomeArea() ? "in_camp" : "in_game";
    case SceneID::Scene_WorldMap:
        return "map";
    default:
        return "";
    }
}

void VGAnalyticsHelper::SendMemoryStatsEvent(const std::string& action, bool sentBeforeEvent) {
    if (!HalcyraAppConfig::Settings.MemoryStatsEnabled) return;
    static EventFields s_pairs; // so that both events of an action are found again
    if (sentBeforeEvent || !s_pairs.Contains(action)) s_pairs.Set(action, GetSessionId());
    EventFields fields = PerformanceReportingService::GetMemoryStats();
    fields.Set("event_name", action);
    fields.Set("step", sentBeforeEvent ? "before" : "after");
    if (const Level* level = Game::CurrentLevel()) fields.Set("level", level->ID);
    fields.Set("scene_current", engine::EnumName(Scenes::Current()));
    fields.Set("scene_prev", engine::EnumName(Scenes::Previous()));
    fields.Set("pairing_id", s_pairs.Get(action));
    if (!sentBeforeEvent) s_pairs.Erase(action);
    Track("memory_stats", fields, {"level"});
}

void VGAnalyticsHelper::SendReadjustChaliceCapEvent() {
    SendEvent("readjust_chalice_cap", {});
}

void VGAnalyticsHelper::SendAndroidMigrationEvent(const std::string& type, const std::string& step) {
    SendEvent("android_migration", {{"type", type}, {"step", step}});
}

void VGAnalyticsHelper::SendErrorEvent(const std::string& name, const std::string& message,
                                       const std::optional<std::string>& tag, const EventFields& fields) {
    EventFields all = {{"name", name}, {"message", message}};
    if (tag) all.Set("tag", *tag);
    for (const auto& [key, value] : fields) all.Set(key, value);
    SendEvent("game_error", all);
}

} // namespace game
