#include "levels/InLevel_UIEventHandler.h"

#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/widgets/Label.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Component_NGUI_StarQuestInfoPanel.h"
#include "levels/goals/Component_ToWinPanel.h"
#include "presentation/HoldStill.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/widgets/Component_NGUI_UITransition.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(InLevel_UIEventHandler)

static Ref<InLevel_UIEventHandler> s_levelEvents;

InLevel_UIEventHandler* InLevel_UIEventHandler::Instance() {
    return s_levelEvents;
}
void InLevel_UIEventHandler::SetUpOnCreate() {
    s_levelEvents = this;
}

static Ref<Component_NGUI_UITransition> s_headline;

void InLevel_UIEventHandler::ShowBanner(const std::string& textKey) {
    Object* display = UIPanelManager::GetRootTransform(UIPanelType::NGUI_HUD);
    if (!display) return;
    if (!s_headline)
        if (const Object* made = Template::Create("hud/Headline", display))
            s_headline = made->Get<Component_NGUI_UITransition>();
    if (!s_headline) return;
    UIUtils::SafeSetText(s_headline->Owner()->GetInChildren<Label>(true), Localization::Translate(textKey));
    s_headline->Show();
}
// The next place may be there before the banner's time is over.
void InLevel_UIEventHandler::OnDestroyed() {
    HideBanner();
}
void InLevel_UIEventHandler::HideBanner() {
    if (s_headline) s_headline->HideImmediate();
}
bool InLevel_UIEventHandler::IsBannerShown() {
    return s_headline && s_headline->IsShowing();
}

// --- What wins the level ---

void InLevel_UIEventHandler::ShowToWinInfoPanel() {
    Component_NGUI_StarQuestInfoPanel::HideShown(); // one lies where the other does
    HideBanner();
    if (s_levelEvents && s_levelEvents->ToWinPanel) s_levelEvents->ToWinPanel->Show();
}
void InLevel_UIEventHandler::HideToWinInfoPanel() {
    if (s_levelEvents && s_levelEvents->ToWinPanel) s_levelEvents->ToWinPanel->Hide();
}
void InLevel_UIEventHandler::ToWinGoal_InfoPanelToggle() {
    const bool isOpen =
        s_levelEvents && s_levelEvents->ToWinPanel && s_levelEvents->ToWinPanel->Owner()->IsActiveInScene();
    isOpen ? HideToWinInfoPanel() : ShowToWinInfoPanel();
}

// --- Victory ---

// A press that began earlier, or that drags, was meant for the land behind it.
static Routine UntilTapped() {
    for (bool isTap = false; !isTap;) {
        co_await Until{
            [] { return Input::ButtonWentDown("MainAction") && !ModalDialogCounter::AreAnyPopupsShowing(); }};
        const Vec2 pressed = Input::PointerPosition();
        co_await Until{[] { return !Input::IsButtonHeld("MainAction"); }};
        isTap = !InputManager::IsDrag(pressed, Input::PointerPosition());
    }
}

Routine InLevel_UIEventHandler::ShowVictory(const LevelData& level, int points) {
    if (IsBannerShown()) { // the last land may just have healed
        co_await Until{[] { return !IsBannerShown(); }};
        co_await Seconds{0.25f}; // it fades
    }
    Headline_LevelCompleteBanner->Show();
    Template::Create("ParticleRoot_LevelCompleteHeadline", Headline_LevelCompleteBanner->Owner());
    Globals::PlayFireworks(6);
    level.PlayLevelCompleteSound();
    co_await Seconds{1.5f};
    UIUtils::SafeSetText(Win_Label_YourScore, "0");
    UIUtils::SafeSetText(Win_Label_HighScore, Localization::Number(level.HighScore));
    UIUtils::SafeSetActive(Win_Label_HighScore ? Win_Label_HighScore->Owner()->Parent() : nullptr,
                           level.HighScore > 0); // the first win has nothing to beat
    Win_AllScoreContainer->Show();
    co_await TallyStars(level);
    co_await TallyPoints(level, points);
    co_await Seconds{0.5f}; // for a look at them, also by who taps at once
    UIUtils::SafeSetActive(Win_TapToContinue, true);
    co_await UntilTapped();
    Win_AllScoreContainer->Hide();
    Headline_LevelCompleteBanner->HideWithParams(false);
}

Routine InLevel_UIEventHandler::TallyStars(const LevelData& level) {
    const std::size_t stars = std::min(std::size_t(level.MaxStars()), Win_Stars_Full.size());
    const auto earned = std::size_t(level.GetNumStarGoalsComplete());
    UIUtils::SafeSetActive(Win_Star_Container, stars > 0);
    for (std::size_t star = 0; star < stars; ++star) UIUtils::SafeSetActive(Win_Stars_Empty[star], true);
    for (std::size_t star = 0; star < stars; ++star) {
        co_await Seconds{0.6f};
        StarSlam(star, star < earned, star + 1 == stars);
    }
}

void InLevel_UIEventHandler::StarSlam(std::size_t star, bool earned, bool isLast) {
    if (!earned) return AudioManager::Play(SoundClipId::SFX_EmptyStarAppearsOnWinScreen);
    static constexpr SoundClipId k_sounds[] = {SoundClipId::SFX_StarAppearsOnWinScreen_Star1,
                                               SoundClipId::SFX_StarAppearsOnWinScreen_Star2,
                                               SoundClipId::SFX_StarAppearsOnWinScreen_Star3};
    Stamp(Win_Stars_Full[star]);
    Template::Create("ParticleRoot_StarSlam", Win_Stars_Empty[star]);
    if (CameraManager* camera = CameraManager::Instance()) camera->Shake({0.1f, 0.1f}, 1);
    HoldStill(0.05f);
    AudioManager::Play(k_sounds[std::min(star, std::size(k_sounds) - 1)]);
    AudioManager::Play(SoundClipId::SFX_StarAppearsOnWinScreen_SupplementImpact);
    if (isLast) AudioManager::Play(SoundClipId::SFX_GotAllStarsOnWinScreen);
}

// It comes down on its place.
void InLevel_UIEventHandler::Stamp(Object* stamp) {
    if (!stamp) return;
    stamp->SetActive(true);
    const Vec2 size = stamp->LocalScale().XY();
    stamp->SetLocalScale(Vec3(size * 2.2f, 1));
    Tween::ScaleTo(stamp, size, 0.2f).With(Ease::InQuad);
}

static const char* StampFor(const LevelData& level, int points) {
    if (points >= level.ScoreTarget_Epic) return "Script/Win_Epic";
    if (points >= level.ScoreTarget_Great) return "Script/Win_Great";
    return points >= level.ScoreTarget_Good ? "Script/Win_Good" : nullptr;
}

Routine InLevel_UIEventHandler::TallyPoints(const LevelData& level, int points) {
    constexpr float k_tickUpTime = 0.5f, k_betweenTicks = 1 / 3.f;
    co_await Seconds{0.2f};
    AudioManager::Play(SoundClipId::SFX_WinScreenTickUps);
    Tween::Value(Owner(), 0, 1, k_tickUpTime, [this, points](float share) {
        UIUtils::SafeSetText(Win_Label_YourScore, Localization::Number(int(float(points) * share)));
    });
    co_await Seconds{k_betweenTicks};
    AudioManager::Play(SoundClipId::SFX_WinScreenTickUps);
    co_await Seconds{k_tickUpTime - k_betweenTicks + 0.15f};
    if (const char* stamp = StampFor(level, points); stamp && Win_PlayerScoreQualityStamp) {
        Win_PlayerScoreQualityStamp->SetText(Localization::Translate(stamp));
        Stamp(Win_PlayerScoreQualityStamp->Owner());
        AudioManager::Play(SoundBundleId::SFX_Bundle_WinQualityStamps, SoundBundleMode::Sequential);
    }
    if (level.HighScore == 0 || points <= level.HighScore) co_return;
    co_await Seconds{0.2f};
    Stamp(Win_NewHighScoreStamp);
    AudioManager::Play(SoundClipId::SFX_WinNewHighScore);
}

// --- Defeat ---

Routine InLevel_UIEventHandler::ShowDefeat() {
    constexpr float k_fadeTime = 5;
    Headline_Defeat->Show();
    AudioManager::Play(SoundClipId::SFX_Defeated_BannerAppears);
    co_await Seconds{5};
    Darkness->Owner()->SetActive(true);
    Darkness->SetAlpha(0);
    Tween::FadeTo(Darkness.Get(), 1, k_fadeTime);
    co_await Seconds{k_fadeTime};
}

} // namespace game
