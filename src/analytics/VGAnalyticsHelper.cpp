#include "analytics/VGAnalyticsHelper.h"

#include "analytics/IAnalyticsService.h"
#include "engine/base/Pending.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "presentation/AudioManager.h"
#include "presentation/LanguageManager.h"
#include "presentation/MusicManager.h"
#include "ui/Modal_Settings.h"

namespace game {

void VGAnalyticsHelper::SendEvent(const std::string& name, const EventFields& fields) {
    if (!ServiceLocator::Instance().HasService<IAnalyticsService>()) return;
    PENDING("events lack the fields that all have in common");
    AnalyticsParameters parameters;
    for (const auto& [key, value] : fields) parameters.Set(key, value);
    ServiceLocator::Instance().GetService<IAnalyticsService>().TrackEvent(name, parameters);
}

void VGAnalyticsHelper::SendUIEvent(const std::string& screen, const std::string& button) {
    SendEvent("ui", {{"screen", screen}, {"type", button}});
}

void VGAnalyticsHelper::SendSettingsEvent() {
    const auto text = [](bool on) { return on ? "True" : "False"; };
    PENDING("the settings event lacks the notifications and the dragon house");
    SendEvent("settings", {{"sound", text(AudioManager::IsSoundOn)},
                           {"music", text(MusicManager::IsMusicOn)},
                           {"disable_purchases", text(Game::NoPurchaseModeOn)},
                           {"tap_confirm", text(Game::TapConfirmSettingOn)},
                           {"battery_life", Modal_Battery::IsHighPerformance ? "high_performance" : "battery_saver"},
                           {"language", LanguageManager::GetCurrentLanguageName()},
                           {"require_overlap", text(Game::CampMergeRequiresOverlapToInitiate)},
                           {"allow_chain", text(Game::CampAllowChainReactions)},
                           {"prefer_merge_5", text(Game::PreferDragonMerge5)}});
}

void VGAnalyticsHelper::SendSaveEvent(const std::string& type) {
    SendEvent("save", {{"type", type}});
}

void VGAnalyticsHelper::SendRewardedFunnelEvent(const std::string& type, const std::string& step, int gems) {
    EventFields fields = {{"rewarded_type", type}, {"step", step}};
    if (gems > 0) fields.Set("w2e_gem_amount", std::to_string(gems));
    SendEvent("rewarded_funnel", fields);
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
