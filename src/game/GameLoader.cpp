/*
 * Tells the player, on the loading cover, how the start is going, and notices when it stands
 * still. Create puts the loader on the cover, and SetUpOnCreate makes it s_gameLoader, without
 * which SetGameLoaderState, MakeRoom and ShowWhoPlays do nothing. Tick drives both the little
 * story and the watch over the progress bar, which opens the trouble panel after 20 seconds
 * without movement. ShowFailure opens the same panel and suspends that watch until TryAgain. When
 * the cover is gone, Leave destroys the loader.
 */
#include "game/GameLoader.h"

#include "analytics/VGPerformance.h"
#include "engine/app/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Time.h"
#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "framework/infra/ApplicationInfo.h"
#include "game/UILoadingScreen.h"
#include "texts/Localization.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"
#include "ui/widgets/StateLine.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(GameLoader)

static engine::Ref<GameLoader> s_gameLoader;

GameLoader* GameLoader::Instance() {
    return s_gameLoader.Get();
}

void GameLoader::Create() {
    engine::Object* panel = UIPanelManager::GetRootTransform(UIPanelType::UGUI_Loading);
    if (const auto* cover = panel ? panel->GetInChildren<UILoadingScreen>() : nullptr)
        engine::Template::Create("GameLoader", cover->_containerRoot.Get());
    constexpr float k_begun = 0.03f; // so that the bar shows
    UILoadingScreen::SetProgress(k_begun, "");
    // Has to follow the template: SetGameLoaderState returns at once while s_gameLoader is null,
    // and the first text would be missing.
    SetGameLoaderState(GameLoaderState::Services);
}

void GameLoader::SetUpOnCreate() {
    s_gameLoader = this;
    m_movedAt = engine::Time::RealNow();
    UILoadingScreen::Gone() += {this, &GameLoader::Leave};
    ShowStory();
}
void GameLoader::Leave() {
    VGPerformance::MarkLaunchComplete();
    Destroy(Owner());
}
void GameLoader::OnDestroyed() {
    // The loader can also go without Leave, and Gone must not keep a handler of a destroyed
    // object.
    UILoadingScreen::Gone() -= {this, &GameLoader::Leave};
}

void GameLoader::SetGameLoaderState(GameLoaderState state) {
    // The state's number is the index here, so the terms must keep the order of the enum: Loading
    // is 4 and gives Load_Info_Loading.
    constexpr const char* k_terms[] = {"",
                                       "GameLoader/Load_Info_Services",
                                       "GameLoader/Load_Info_CheckingForUpdates",
                                       "GameLoader/Load_Info_DownloadUpdates",
                                       "GameLoader/Load_Info_Loading",
                                       "GameLoader/Load_Info_Done"};
    if (!s_gameLoader || s_gameLoader->_state == state) return;
    s_gameLoader->_state = state;
    UILoadingScreen::SetText(Localization::Translate(k_terms[int(state)]));
}

void GameLoader::MakeRoom(bool forDialog) {
    constexpr engine::Vec2 k_toLeft{-310, 0}, k_up{0, 217};
    if (!s_gameLoader) return;
    constexpr float k_smaller = 0.82f;
    s_gameLoader->m_isAsking = forDialog;
    const bool isWide = engine::Screen::Width() > engine::Screen::Height();
    for (engine::Object* part : {s_gameLoader->Owner(), s_gameLoader->Owner()->Parent()->Find("Group")}) {
        // Without a dialog both parts return to their anchor. A square screen counts as tall, so
        // there they move up.
        engine::RectTransform::Of(part)->SetAnchoredPosition(!forDialog ? engine::Vec2()
                                                             : isWide   ? k_toLeft
                                                                        : k_up);
        part->SetLocalScale(forDialog ? k_smaller : 1);
    }
}

void GameLoader::ShowWhoPlays(const std::string& userId) {
    if (!s_gameLoader) return;
    UIUtils::SafeSetText(s_gameLoader->userIdLabel, userId);
    UIUtils::SafeSetText(s_gameLoader->appVersionLabel,
                         fmt::format("v{} b{}", ApplicationInfo::Version(), ApplicationInfo::BuildNumber()));
}

void GameLoader::Tick() {
    m_loadingTextTimer -= engine::Time::Delta();
    if (m_loadingTextTimer <= 0) ShowStory();
    if (m_isAsking) m_movedAt = engine::Time::RealNow(); // it waits for the player
    // A failure stays on screen even if the bar moves meanwhile; WatchTheBar would hide it.
    if (!m_isFailing) WatchTheBar();
}

// A sentence stays while its dots grow three times.
void GameLoader::ShowStory() {
    constexpr float m_loadingTextInterval = 0.4f;
    constexpr int k_stories = 24, k_lastStep = 12;
    m_loadingTextTimer = m_loadingTextInterval;
    if (m_loadingTextState == 0)
        _loadingText = Localization::Translate(
            fmt::format("GameLoader/Load_{}", engine::Clock::UnixSeconds() % k_stories));
    // Steps 0, 4 and 8 clear the dots, and the three steps after each add one. Step 12 keeps the
    // three dots of step 11 for another turn, so a sentence lasts 13 steps of 0.4 seconds, 5.2 in
    // all.
    if (m_loadingTextState % 4 == 0)
        _dotDotDot = m_loadingTextState == k_lastStep ? _dotDotDot : "";
    else
        _dotDotDot += ".";
    m_loadingTextState = m_loadingTextState == k_lastStep ? 0 : m_loadingTextState + 1;
    UIUtils::SafeSetText(m_loadingFlavorText, _loadingText + _dotDotDot);
}

// --- Trouble ---

// Some steps go on trying for ever.
void GameLoader::WatchTheBar() {
    constexpr double k_longSeconds = 20;
    const float progress = UILoadingScreen::Progress();
    const double now = engine::Time::RealNow();
    // Any change counts as movement, also a step back. If the bar last moved at second 100, the
    // panel comes with the first tick after 120; the check of IsActive keeps it from being filled
    // again on each tick after that.
    if (progress != m_lastProgress) {
        m_lastProgress = progress;
        m_movedAt = now;
        UIUtils::SafeSetActive(m_trouble, false);
    } else if (now - m_movedAt > k_longSeconds && !m_trouble->IsActive()) {
        ShowTrouble("icon_refresh", Localization::Translate("GameLoader/Load_Info_Slow"), "");
    }
}

void GameLoader::ShowFailure(const std::string& what, const std::string& why) {
    // Must be set before ShowTrouble, which reads it to offer another try instead of the exit.
    m_isFailing = true;
    ShowTrouble("icon_offline", Localization::Translate("GameLoader/Failed", what), why);
}

void GameLoader::ShowTrouble(const char* icon, const std::string& text, const std::string& reason) {
    UIUtils::SafeSetActive(m_trouble, true);
    m_state->Show(icon, text);
    UIUtils::SafeSetText(m_reason, reason);
    UIUtils::SafeSetActive(m_tryAgain, m_isFailing);
    UIUtils::SafeSetActive(m_exit, !m_isFailing);
}

void GameLoader::TryAgain() {
    m_isFailing = false;
    // The bar wasn't watched during the failure. With the old time, a player who read the message
    // for 30 seconds would at once be told that loading is slow.
    m_movedAt = engine::Time::RealNow();
    UIUtils::SafeSetActive(m_trouble, false);
}
void GameLoader::Exit() {
    engine::App::Quit();
}

} // namespace game
