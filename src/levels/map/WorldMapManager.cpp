#include "levels/map/WorldMapManager.h"

#include "analytics/AppsFlyerEvents.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/WidgetTouches.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/AndroidBackPathItem.h"
#include "levels/ends/VictoryGift.h"
#include "levels/map/Component_NGUI_LevelInfoPanel.h"
#include "levels/map/WorldMapLocation.h"
#include "presentation/CinematicsData.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_Map_World.h"
#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {

using namespace engine;
using Message = ModalGeneric1ButtonDefinition::Presets;

REGISTER_COMPONENT(WorldMapManager)

static float XOf(const WorldMapLocation* location) {
    return location->Owner()->Position().x;
}

// The server may keep later levels for a later day. Else the way ends at the first one that nothing opens.
static std::string FindLockedLevel() {
    if (const std::string scheduled = HalcyraAppConfig::LOCKED_LEVEL(); !scheduled.empty()) return scheduled;
    for (const auto& level : LevelDataManager::All())
        if (level->Parents.empty() && !level->StartsVisible && !level->IsAHomeArea && !level->IsTest &&
            !level->IsChallenge && level->EventType == EventTypeID::NONE)
            return level->LevelID;
    return "";
}

void WorldMapManager::InitAllWorldMapLocations() {
    LockedLevelID = FindLockedLevel();
    for (WorldMapLocation* location : levelContainer->GetAllInChildren<WorldMapLocation>())
        if (location->Init())
            worldMapLocations.push_back(location);
        else
            Destroy(location->Owner());
    if (worldMapLocations.empty()) throw InvalidOperation("the world map has no levels");
}

void WorldMapManager::ShowNames() {
    for (WorldMapLocation* location : worldMapLocations) location->ShowName();
    if (auto* text = WorldMapEnd ? WorldMapEnd->GetInChildren<TextRenderer>() : nullptr)
        text->text = Localization::Translate("Levels/MapEnd");
}

void WorldMapManager::ShowTheEnd() {
    constexpr float k_gap = 2;
    const WorldMapLocation *locked = GetLocationForLevelID(LockedLevelID),
                           *highest = GetHighestUnlockedLevel();
    m_right = XOf(*std::ranges::max_element(worldMapLocations, {}, XOf));
    if (locked) m_right = highest ? std::max(XOf(locked), XOf(highest)) : XOf(locked);
    for (const WorldMapLocation* location : worldMapLocations)
        if (XOf(location) > m_right && !location->IsUnlocked()) location->Owner()->SetActive(false);
    if (!WorldMapEnd) return;
    WorldMapEnd->SetPosition({m_right + k_gap, WorldMapEnd->Position().y, 0});
    if (locked) // in the colours of that land
        for (auto* bank : WorldMapEnd->GetAllInChildren<SpriteRenderer>())
            bank->sprite = locked->Locked->Find("Clouds")->Get<SpriteRenderer>()->sprite;
}

// The screen may be narrower than when he left. It shows the island where he was, and also the next one if
// both fit.
static void BringIntoView(float here, float next) {
    constexpr float k_island = 1.5f; // with the dragon beside it
    CameraManager& camera = *CameraManager::Instance();
    const float most = camera.ScreenSizeInWorldCoords().x / 2 - k_island;
    if (std::abs(next - here) > 2 * most) next = here;
    const float x = std::clamp(camera.X(), std::max(here, next) - most, std::min(here, next) + most);
    camera.Owner()->SetPosition({x, camera.Y(), camera.Owner()->Position().z});
}

void WorldMapManager::ReturnToWhereThePlayerWas() {
    const auto saved = VGSaveLoad::Load<SaveData_Map_World>();
    CameraManager* camera = CameraManager::Instance();
    m_height = camera->Y(); // the scene's: at another one there would be nothing but sky
    if (saved && saved->m_cameraData) camera->InitFromSaveData(*saved->m_cameraData);
    camera->Owner()->SetPosition({camera->X(), m_height, camera->Owner()->Position().z});
    camera->SetUpForWorldMap(XOf(*std::ranges::min_element(worldMapLocations, {}, XOf)), m_right);

    mostRecentLevelId = GetLocationForLevelID(Game::m_mostRecentLevelID) ? Game::m_mostRecentLevelID
                        : saved                                          ? saved->m_mostRecentLevelID
                                                                         : "";
    if (const WorldMapLocation* location = GetLocationForLevelID(mostRecentLevelId)) {
        markerPawn->SetPosition(location->Owner()->Position());
        const WorldMapLocation* next = GetHighestUnlockedLevel();
        BringIntoView(XOf(location), XOf(next ? next : location));
    }
}

SaveData_Map_World WorldMapManager::GetSaveDataObject() const {
    SaveData_Camera camera = CameraManager::Instance()->GetSaveDataObject();
    camera.m_position.y = m_height;
    return {camera, mostRecentLevelId};
}

static bool IsButtonAt(Vec2 pixel) {
    return pixel.x >= 0 && pixel.x < Screen::Width() &&
           std::ranges::any_of(
               WidgetTouches::AllAt(pixel),
               [](const Object* widget) { return widget->GetInParents<HudFrame>() != nullptr; });
}
// What a button leaves of a name can't be read.
static void FadeUnderButtons(TextRenderer& name) {
    constexpr float k_seconds = 0.2f;
    const Bounds area = name.WorldBounds();
    const bool isCovered =
        std::ranges::any_of(std::array{area.min.x, area.Center().x, area.max.x}, [&](float x) {
            return IsButtonAt(CameraManager::Camera()->WorldToScreen({x, area.Center().y, 0}));
        });
    name.style.color.a = name.style.outline.a =
        MoveTowards(name.style.color.a, isCovered ? 0.f : 1.f, Time::Delta() / k_seconds);
}

void WorldMapManager::Tick() {
    const CameraManager* camera = CameraManager::Instance();
    if (Skies && camera && m_height != 0) Skies->SetPosition({0, camera->Y() - m_height, 0});
    for (const WorldMapLocation* location : worldMapLocations)
        if (camera && location->LevelName && location->LevelName->IsActiveAndEnabled())
            FadeUnderButtons(*location->LevelName);
    if (!camera || m_zoom == camera->Zoom()) return;
    m_zoom = camera->Zoom();
    for (const WorldMapLocation* location : worldMapLocations)
        if (LevelInfoPanel->IsShowingFor(location->ActiveLevelID())) LookBesideCard(*location);
}

// What a first win opens waits behind its clouds until the player sees it come.
void WorldMapManager::OnWorldFinishedLoading() {
    InitAllWorldMapLocations();
    LanguageManager::Changed() += {this, &WorldMapManager::ShowNames};
    ShowTheEnd();
    ShowNames();
    ReturnToWhereThePlayerWas();
    MusicManager::StartTrack();
    if (const WorldMapLocation* completed = GetLocationForLevelID(Game::m_levelIDJustCompletedForFirstTime))
        for (const LevelData* unlocked : completed->ActiveLevelData().Children)
            if (WorldMapLocation* location = GetLocationForLevelID(unlocked->LevelID);
                location && !unlocked->IsSecret)
                location->Show(false);
    TryShowRewardsDialog();
    if (const WorldMapLocation* reset = GetLocationForLevelID(std::exchange(Game::m_levelJustReset, "")))
        Offer(*reset);
    else if (mostRecentLevelId == Globals::k_homeLevelID && !HasCompletedLevelPath())
        if (const WorldMapLocation* highest = GetHighestUnlockedLevel())
            Offer(*highest); // who leaves the camp wants to play on
    StartRoutine(CelebrateNewlyCompletedLevel());
}

// --- After a win ---

void WorldMapManager::TryShowRewardsDialog() {
    LevelData* level = LevelDataManager::Find(Game::m_levelJustWon);
    if (!level) return;
    const MatchObjectDefinition* reward =
        MatchObjectDefinition::Find(std::exchange(level->RewardPrefabNameEarned, ""));
    if (!reward) return;
    PopupManager::Show(Message::Simple1Button(
                           "Script/Level_MultiWinRewardGotten_Title",
                           Localization::Translate("Script/Level_MultiWinRewardGotten_Body", reward->Name()),
                           "Script/Button_Awesome", true, reward, true),
                       PopupAdditionMode::STACK);
    AudioManager::Play(SoundClipId::SFX_GotLevelProgressReward);
}

// The card of the next level would hide its button.
static bool IsGiftCalling() {
    const VictoryGiftInfo* gift = VictoryGift::Get();
    return gift && gift->callsForPlayer && gift->callsForPlayer();
}

static bool IsPlayerBusy() {
    const CameraManager* camera = CameraManager::Instance();
    return IsGiftCalling() || ModalDialogCounter::AreAnyPopupsShowing() || (camera && !camera->PlayerRests());
}

Routine WorldMapManager::CelebrateNewlyCompletedLevel() {
    constexpr float k_LEVEL_COMPLETION_DELAY = 1.5f;
    const WorldMapLocation* next = nullptr;
    co_await Seconds{0.1f}; // a gift for victories opens meanwhile, and would cover all of this
    co_await Until{[] { return !ModalDialogCounter::AreAnyPopupsShowing(); }};
    WorldMapLocation* completed = GetLocationForLevelID(Game::m_levelIDJustCompletedForFirstTime);
    if (completed && !completed->ActiveLevelData().Children.empty()) {
        completed->AddNewlyCompletedParticles();
        co_await Seconds{k_LEVEL_COMPLETION_DELAY};
        if (!Game::InWorld()) co_return; // next time
        next = TriggerLocationChildrenAppearance(*completed);
    }
    Game::m_levelIDJustCompletedForFirstTime.clear();
    if (!next) co_return;
    co_await Until{[] { return !VGCinematicController::IsInCinematic(); }};
    if (!Game::InWorld() || LevelInfoPanel->IsShowing()) co_return; // he has found his way
    const bool isTold = ShowTomeTipAfter(completed->m_levelID);
    if (isTold || IsGiftCalling()) MovePawnTo(*next);
    if (isTold) co_return;
    // Who has just closed a popup may be about to press what the card would cover.
    co_await Until{[this, opensAt = 0.]() mutable {
        constexpr double k_rest = 1.5;
        if (IsPlayerBusy()) opensAt = Time::Now() + k_rest;
        return LevelInfoPanel->IsShowing() || Time::Now() >= opensAt;
    }};
    if (Game::InWorld() && !LevelInfoPanel->IsShowing()) Offer(*next);
}

bool WorldMapManager::ShowTomeTipAfter(const std::string& levelID) {
    for (const auto& [id, tip] : TomeTipManager::Tips)
        if (tip->ShowInWorldMapAfterLevel == levelID) return TomeTipManager::ShowDialog(id);
    return false;
}

const WorldMapLocation*
WorldMapManager::TriggerLocationChildrenAppearance(const WorldMapLocation& completed) {
    const WorldMapLocation* first = nullptr;
    for (const LevelData* unlocked : completed.ActiveLevelData().Children) {
        WorldMapLocation* location = GetLocationForLevelID(unlocked->LevelID);
        if (!location || unlocked->IsSecret) continue;
        if (!location->IsUnlocked()) return first; // here the map ends
        location->AppearFrom(completed);
        if (unlocked->IsAHomeArea) AppsFlyerEvents::OnHomeUnlock();
        if (!first) first = location;
        if (const CinematicsData* cinematic = CinematicsData::FindForPlace(location->ActiveLevelID()))
            VGCinematicController::TryStartCinematic(*cinematic);
    }
    AudioManager::Play(SoundClipId::SFX_WorldLevelUnlock);
    return first;
}

// --- Locations ---

WorldMapLocation* WorldMapManager::GetLocationForLevelID(const std::string& levelID) const {
    const auto found = std::ranges::find_if(worldMapLocations, [&](const WorldMapLocation* location) {
        return location->m_levelID == levelID ||
               (!levelID.empty() && location->m_challengeLevelID == levelID);
    });
    return found == worldMapLocations.end() ? nullptr : *found;
}

WorldMapLocation* WorldMapManager::GetHighestUnlockedLevel() const {
    WorldMapLocation* highest = nullptr;
    for (WorldMapLocation* location : worldMapLocations) {
        const LevelData& level = location->ActiveLevelData();
        if (location->IsUnlocked() && !level.IsTest && !level.IsSecret && !level.IsAHomeArea &&
            (!highest || XOf(location) > XOf(highest)))
            highest = location;
    }
    return highest;
}

bool WorldMapManager::HasCompletedLevelPath() const {
    const auto isOnTheWay = [](const WorldMapLocation* location) {
        const LevelData& level = location->ActiveLevelData();
        return !level.IsTest && !level.IsSecret && level.LevelID != LockedLevelID;
    };
    const WorldMapLocation* last = nullptr;
    for (const WorldMapLocation* location : worldMapLocations)
        if (isOnTheWay(location) && (!last || XOf(location) > XOf(last))) last = location;
    return last && last->ActiveLevelData().EverCompleted();
}

void WorldMapManager::LevelClicked(WorldMapLocation& location) {
    constexpr float k_DOUBLE_CLICK_TIME = 0.6f;
    if (!LevelInfoPanel->IsShowingFor(location.ActiveLevelID())) {
        lastClickTime = Time::Now();
        Select(location);
    } else if (Time::Now() - lastClickTime <= k_DOUBLE_CLICK_TIME)
        LevelInfoPanel->PlayLevelButtonClicked();
}

void WorldMapManager::MovePawnTo(const WorldMapLocation& location) {
    constexpr float k_pawnMoveSeconds = 0.75f;
    Tween::MoveTo(markerPawn, location.Owner()->Position().XY(), k_pawnMoveSeconds, Space::World)
        .Named("WorldPawnMoveToLevel")
        .With(Ease::InOutQuad);
}

void WorldMapManager::Select(const WorldMapLocation& location) {
    PopupManager::RemoveFromQueue<TomeTipDefinition>(); // who presses a button does what it says
    MovePawnTo(location);
    LevelInfoPanel->ShowForLevel(location.ActiveLevelID());
    ShowArrows();
    LookBesideCard(location);
    if (location.ActiveLevelData().IsSecret)
        AudioManager::Play(SoundClipId::SFX_SelectSecretLevel);
    else
        AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
}

// Its card opens by itself.
void WorldMapManager::Offer(const WorldMapLocation& location) {
    Select(location);
    LevelInfoPanel->LetTapPass();
}

void WorldMapManager::LookBesideCard(const WorldMapLocation& location) {
    // Upright the card lies below: the island stands between it and the top.
    constexpr float k_aboveMiddle = 0.3f; // of half the screen
    const bool isUpright = Screen::Height() > Screen::Width();
    const float over = location.Owner()->Position().y - CameraManager::Instance()->Zoom() * k_aboveMiddle;
    ShowAt(isUpright ? std::min(m_height, over) : m_height);
    CameraManager::Instance()->SwoopTo(location.Owner()->Position().XY());
    CameraManager::Instance()->SetCameraCenterOffset(0, -int(LevelInfoPanel->Width()), 0, 0);
}

// The camera still glides there.
void WorldMapManager::ShowAt(float height) {
    CameraManager* camera = CameraManager::Instance();
    camera->HorizontalLockYPos = height;
    camera->bounds.min.y = std::min({camera->Y(), height, m_height});
    camera->bounds.max.y = std::max({camera->Y(), height, m_height});
}

// Where a card is open, its button comes next.
void WorldMapManager::ShowArrows() {
    for (WorldMapLocation* location : worldMapLocations)
        location->ShowArrow(!LevelInfoPanel->IsShowingFor(location->ActiveLevelID()));
}

void WorldMapManager::OnLevelInfoClosed() {
    ShowArrows();
    CameraManager* camera = CameraManager::Instance();
    if (!camera || camera->HorizontalLockYPos == m_height) return;
    ShowAt(m_height);
    camera->SwoopTo(camera->Position2D());
}

bool WorldMapManager::TryCloseLevelInfo() {
    if (!LevelInfoPanel->IsShowing()) return false;
    LevelInfoPanel->Hide();
    return true;
}

void WorldMapManager::JumpToHighestUnlockedLevel() {
    if (WorldMapLocation* highest = GetHighestUnlockedLevel()) Select(*highest);
}

bool WorldMapManager::IsCampOpen() const {
    const WorldMapLocation* camp = GetLocationForLevelID(Globals::k_homeLevelID);
    return camp && camp->IsUnlocked();
}
int WorldMapManager::LevelsLeftUntilCamp() {
    constexpr int k_numLevelsToUnlockCamp = 6;
    const LevelData* unlocking = LevelDataManager::Find("Level_Grasslands_2");
    if (!unlocking || unlocking->EverCompleted()) return 0;
    return std::max(k_numLevelsToUnlockCamp - LevelDataManager::GetNumLevelsWon(), 1);
}
void WorldMapManager::OnCampButtonClicked() {
    if (IsCampOpen()) return Select(*GetLocationForLevelID(Globals::k_homeLevelID));
    std::string text = Localization::Translate("Script/Dialog_CampButtonFail_Body");
    const int left = LevelsLeftUntilCamp(); // none where the server keeps the camp closed
    if (left > 0) text += "\n" + Localization::Translate("Script/ToUnlockCamp", left);
    PopupFactory::ShowMessage("Script/Dialog_CampButtonFail_Title", text);
}

// --- Entering ---

// Never more than the purse holds: nobody could ever enter.
static int CostAfterLeaving(const LevelData& level, int times) {
    if (level.EnergyCost <= 0) return 0;
    return std::min(level.EnergyCost + times, Currencies::GetCurrencyCapWithBoost(CurrencyID::Energy));
}
int WorldMapManager::GetCost(const LevelData& level) {
    const bool isFresh = !VGSaveLoad::LevelSaveVersion(level.LevelID);
    return CostAfterLeaving(level, isFresh ? 0 : level.TimesExitedWithoutEnd);
}
int WorldMapManager::CostToReturn(const LevelData& level) {
    return CostAfterLeaving(level, level.TimesExitedWithoutEnd + 1);
}

bool WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(const std::string& levelID) {
    const LevelData* level = LevelDataManager::Find(levelID);
    if (!level || Game::IsChangingScenes) return false;
    if (VGSaveLoad::TryDropOutdatedLevel(*level)) {
        VGCloudSaveLogging::AddBreadcrumb("TryEnterLevelAndChargeProperEnergyCost");
        PopupFactory::ShowMessage("Script/Dialog_LevelUpdated_Title", "Script/Dialog_LevelUpdated_Body");
        LevelInfoPanel->Hide();
        GetLocationForLevelID(levelID)->Show(true);
        return false;
    }
    const int cost = GetCost(*level);
    if (cost > 0 && !Currencies::CanAfford(CurrencyID::Energy, cost)) {
        Currencies::ShowNotEnoughEnergyDialog();
        return false;
    }
    Price{.currency = CurrencyID::Energy,
          .amount = cost,
          .type = EnumEconSpendType::PLAY_LEVEL,
          .levelID = levelID}
        .TryPay();
    PaidForEntry = cost;
    mostRecentLevelId = levelID;
    AndroidBackPathItem::AddWorldMap();
    Game::LoadLevel(levelID);
    return true;
}

} // namespace game
