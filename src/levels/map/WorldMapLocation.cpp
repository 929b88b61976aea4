#include "levels/map/WorldMapLocation.h"

#include "beings/enemies/Component_ZomblinTower.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapManager.h"
#include "presentation/FloatingText.h"
#include "presentation/Shouts.h"
#include "save/engine/VGSaveLoad.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

using namespace engine;

REGISTER_COMPONENT(WorldMapLocation)

bool WorldMapLocation::Init() {
    m_levelData = LevelDataManager::Find(m_levelID);
    if (!m_levelData) {
        GuiManager::ErrorMessage("Level Marker has invalid regular level ID: " + m_levelID);
        return false;
    }
    m_challengeLevelData = LevelDataManager::Find(m_challengeLevelID);
    if (!m_challengeLevelData && !m_challengeLevelID.empty())
        GuiManager::ErrorMessage("Level Marker has invalid challenge level ID: " + m_challengeLevelID);
    ShowName();
    ShowStars();
    ShowTrophy();
    ShowTower();
    ShowDeadLand();
    Show(IsUnlocked());
    return true;
}

void WorldMapLocation::ShowName() {
    if (LevelName) LevelName->text = m_levelData->IsSecret ? "" : ActiveLevelData().NameOnMap();
    if (InProgressLabel) InProgressLabel->text = Localization::Translate("Script/Level_InProgressLabel");
}

bool WorldMapLocation::IsCamp() const {
    return m_levelData->IsAHomeArea;
}
static bool IsUnlocked(const LevelData& level) {
    if (DebugSwitches::UnlockAllLevels || level.StartsVisible || level.EverCompleted()) return true;
    return level.LevelID != WorldMapManager::LockedLevelID &&
           std::ranges::any_of(level.Parents, &LevelData::EverCompleted);
}
bool WorldMapLocation::IsUnlocked() const {
    return game::IsUnlocked(*m_levelData) || (m_challengeLevelData && m_challengeLevelData->EverCompleted());
}
bool WorldMapLocation::IsRace() const {
    return m_challengeLevelData && m_challengeLevelData->GetChallengeData();
}

void WorldMapLocation::Show(bool isOpen) {
    UIUtils::SafeSetActive(Reached, isOpen);
    UIUtils::SafeSetActive(Locked, !isOpen);
    ShowArrow(true);
    UIUtils::SafeSetActive(InProgress,
                           !IsCamp() && VGSaveLoad::LevelSaveVersion(ActiveLevelID()).has_value());
}

// The way leads to the camp first, once that is open.
void WorldMapLocation::ShowArrow(bool mayShow) {
    const LevelData* camp = LevelDataManager::Find(Globals::k_homeLevelID);
    const bool campWaits = !Level::UnlockedAnyCamps && camp && game::IsUnlocked(*camp);
    const bool isNext = IsCamp() ? campWaits : !campWaits && !ActiveLevelData().EverCompleted();
    UIUtils::SafeSetActive(Arrow, mayShow && isNext);
}

void WorldMapLocation::AddStar(float x, bool isFilled) {
    Object* object = Object::Create("Star", StarSet);
    object->SetLocalPosition({x, 0, 0});
    auto* picture = object->Add<SpriteRenderer>();
    picture->sprite = SpriteLibrary::Get(isFilled ? "ui_star" : "ui_star_empty");
    picture->sortingOrder = k_starOrder;
    picture->size = {k_starWidth, k_starWidth};
}

// A row of stars, centred. A camp has many: one stands for them all, with their number.
void WorldMapLocation::ShowStars() {
    if (!StarSet || m_levelData->IsSecret) return;
    if (IsCamp()) return ShowStarsOfCamp();
    const int count = ActiveLevelData().StarsOnMap();
    for (int star = 0; star < count; ++star)
        AddStar((float(star) - float(count - 1) * 0.5f) * k_starWidth,
                star < ActiveLevelData().DisplayStars());
}
void WorldMapLocation::ShowStarsOfCamp() {
    const int stars = LevelDataManager::HomeStats.m_starsEarned;
    if (stars < 1 || !LevelName) return;
    AddStar(-0.5f * k_starWidth, true);
    Object* number = Object::Create("Number", StarSet);
    number->SetLocalPosition({0.6f * k_starWidth, 0, 0});
    auto* text = number->Add<TextRenderer>();
    text->style = LevelName->style;
    text->sortingOrder = k_starOrder;
    text->text = std::to_string(stars);
}

static constexpr int k_deadestOnMap = 3; // darker islands would spoil the sky

int WorldMapLocation::GetMapLocationDeadLevel(const LevelData& level) {
    const int earned = level.EverCompleted() + level.MaxStarsAchieved;
    return int((1 - float(earned) / float(level.MaxStars() + 1)) * float(k_deadestOnMap));
}
void WorldMapLocation::ShowDeadLand() {
    const int deadLevel = GetMapLocationDeadLevel(*m_levelData);
    if (!MainIcon || IsCamp() || m_levelData->IsSecret || m_challengeLevelData || deadLevel < 1) return;
    MainIcon->Add<Component_FilledWithDeath>()->FakeDeath(deadLevel, MainIcon);
    if (deadLevel == k_deadestOnMap) Template::CreateAt("Particles_DeadLevel", MainIcon->Position(), Reached);
}

// One for each win, and a golden one for all three.
void WorldMapLocation::ShowTrophy() {
    if (!Trophy) return;
    UIUtils::SafeSetActive(Trophy.Get(), m_challengeLevelData != nullptr);
    if (!m_challengeLevelData) return;
    static constexpr const char* k_trophies[]{"trophy_0", "trophy_1", "trophy_2", "trophy_complete"};
    Trophy->sprite = SpriteLibrary::Get(k_trophies[m_challengeLevelData->ChallengeStars()]);
}

// Who has just won sees it fall.
void WorldMapLocation::ShowTower() {
    const bool stands =
        !m_levelData->EverCompleted() || Game::m_levelIDJustCompletedForFirstTime == m_levelID;
    if (m_levelData->ZomblinTowerID.empty() || !stands) return;
    const Object* tower = Template::Create(m_levelData->ZomblinTowerID, Reached);
    if (tower) m_tower = tower->Get<Component_ZomblinTower_Anim>();
}

void WorldMapLocation::AppearFrom(const WorldMapLocation& completed) {
    constexpr float k_newLevelSlideOutSeconds = 0.75f;
    Show(true);
    const Vec3 home = Reached->LocalPosition();
    Reached->SetPosition(completed.Owner()->Position());
    Tween::MoveTo(Reached, home, k_newLevelSlideOutSeconds).Named("NewLevelAppear_Slide").With(Ease::OutQuad);
    Tween::PunchScale(Reached, {0.5f, 0.5f}, 1.5f).Named("NewLevelAppear_PunchScale");
}

void WorldMapLocation::AddNewlyCompletedParticles() {
    Template::CreateAt("ParticleRoot_MapLoc_Unlocked", Owner()->Position(), Owner());
    if (m_tower) m_tower->PlayDestroyAnim();
}

void WorldMapLocation::On_SceneObject_Tapped() {
    if (!Reached->IsActive()) return;
    WorldMapManager::Instance()->LevelClicked(*this);
    Tween::StopNamed(Reached, "LevelTapped");
    Tween::PunchScale(Reached, {0.15f, 0.15f}, 0.6f).Named("LevelTapped");
    if (!m_tower || m_levelData->EverCompleted()) return;
    m_tower->PlayTapAnim();
    FloatingText::Create(Shouts::GetShout(ShoutCategoryID::EnemyAppear, Shouts::k_DefaultOwner),
                         "FloatingTextPro_ShoutRed", m_tower->Owner()->Position() + Vec3{0, 0.4f, 0},
                         {.rise = 0.2f, .lifetime = 3, .follows = m_tower->Owner()});
}

} // namespace game
