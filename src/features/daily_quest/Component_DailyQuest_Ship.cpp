#include "features/daily_quest/Component_DailyQuest_Ship.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/FeatureSign.h"
#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"
#include "engine/pick/Collider.h"
#include "features/daily_quest/Component_NGUI_DailyQuest_Progress.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "game/Game.h"
#include "levels/Offering.h"
#include "presentation/TomeTipManager.h"
#include "save/records/features/SaveData_DailyQuest.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/ArrivalPopup.h"

namespace game {

using engine::Ease;
using engine::Seconds;
using engine::Tween;

REGISTER_COMPONENT(Component_DailyQuest_Ship)

using Quests = DailyQuestManager;

DrawnObject& Component_DailyQuest_Ship::Object() const {
    return *Get<DrawnObject>();
}

// Whose sign would count up for days needn't be there yet.
static bool HasCome() {
    constexpr int k_announced = 2; // dragon power before
    return Quests::HasQuest() && (Quests::IsUnlockedByDP() ||
                                  DrawnObject::GetCampDragonPower() >= Quests::DPThreshold() - k_announced);
}

void Component_DailyQuest_Ship::BeginOnFirstFrame() {
    if (Object().IsIcon) return ShowShip(true);
    if (Quests::GetShip() != &Object()) return Object().DestroyDrawnObject(DeathReasonID::Error);
    ShowShip(HasCome());
    StartRoutine(ShowState());
}

void Component_DailyQuest_Ship::ShowShip(bool isThere) {
    m_isThere = isThere;
    if (auto* hull = Get<engine::SpriteRenderer>()) hull->SetEnabled(isThere);
    if (auto* tapArea = Get<engine::Collider>()) tapArea->SetEnabled(isThere);
    UIUtils::SafeSetActive(crew.Get(), isThere);
    UIUtils::SafeSetActive(vortexOn.Get(), isThere);
    UIUtils::SafeSetActive(vortexOff.Get(), !isThere);
}

void Component_DailyQuest_Ship::Arrive() {
    engine::Object* root = Object().Root();
    root->SetLocalScale({0, 0, 1});
    Tween::ScaleTo(root, engine::Vec2{1, 1}, 2).After(1.5f).With(Ease::OutCubic);
}

// --- What it shows ---

engine::Routine Component_DailyQuest_Ship::ShowState() {
    while (true) {
        // Who leaves the game open for days needn't leave the camp to see him come anew.
        if (!Game::IsSimulationPaused() && Quests::GetTimeRemaining() < engine::TimeSpan())
            Quests::OnEnterCamp();
        const bool isThere = HasCome() || m_onTheirWay > 0;
        if (isThere != m_isThere) {
            ShowShip(isThere);
            Object().DetachProgressBar();
            if (isThere) Arrive();
        }
        ShowSign();
        co_await Seconds{0.25f};
    }
}

// Above it floats how much dragon power is missing, then an exclamation mark, and once the player knows the
// wish, how much of it is there.
void Component_DailyQuest_Ship::ShowSign() {
    const bool isOpen = m_isThere && Quests::IsUnlockedByDP(),
               isKnown = Quests::Quest().playerHasLookedAtQuest;
    UIUtils::SafeSetActive(newQuestIndicator.Get(), isOpen && !isKnown);
    if (!m_isThere || (isOpen && !isKnown)) return Object().DetachProgressBar();
    constexpr float k_overTheMast = 1.1f;
    const Component_ProgressMeter* meter = ShowFeatureSign(Object(), !isOpen, Quests::DPThreshold(),
                                                           "NGUI_InWorld_DailyQuest_Progress", k_overTheMast);
    auto* bubble = meter ? meter->ProgressBar()->Get<Component_NGUI_DailyQuest_Progress>() : nullptr;
    if (!bubble) return;
    const SaveData_DailyQuest& quest = Quests::Quest();
    bubble->SetItemIcon(quest.requestedItemId);
    bubble->SetProgress(quest.collectedItemCount - m_onTheirWay, quest.requestedItemCount);
    bubble->ToggleGiveButton(Quests::CountToGive());
}

bool Component_DailyQuest_Ship::TryGreet() {
    const DrawnObject* ship = Quests::HasQuest() && Quests::IsUnlockedByDP() ? Quests::GetShip() : nullptr;
    if (!ship || !TomeTipManager::ShowGameTip(GameTipTypeID::Tip_QuestGiver)) return false;
    if (CameraManager* camera = CameraManager::Instance()) camera->SwoopTo(ship->DrawnCenter().XY());
    return true;
}
static const ArrivalPopup s_zazoGreets({.turn = ArrivalTurn::News,
                                        .order = 0,
                                        .places = {UIPanelManager::State::InHomeCampLevel},
                                        .tryShow = Component_DailyQuest_Ship::TryGreet});

// --- Things fly over ---

void Component_DailyQuest_Ship::Receive(const Offering& things) {
    m_onTheirWay += things.FlyTo(Object(), [this] { Hit(); });
}

void Component_DailyQuest_Ship::Hit() {
    --m_onTheirWay;
    Tween::PunchPosition(Object().LocalPositionAnimTarget(), {0, -0.12f}, 0.5f);
    if (m_onTheirWay == 0 && Quests::IsCompleted())
        AudioManager::PlayAt(SoundClipId::SFX_Zazo_QuestConditionComplete, Object().Root(),
                             Object().DrawnCenter());
}

} // namespace game
