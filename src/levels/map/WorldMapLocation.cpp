#include "levels/map/WorldMapLocation.h"

#include "beings/land/Component_FilledWithDeath.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapManager.h"
#include "save/engine/VGSaveLoad.h"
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
    ShowDeadLand();
    Show(IsUnlocked());
    return true;
}

void WorldMapLocation::ShowName() {
    if (LevelName) LevelName->text = m_levelData->IsSecret ? "" : ActiveLevelData().NameOnMap();
}

bool WorldMapLocation::IsCamp() const {
    return m_levelData->IsAHomeArea;
}
static bool IsUnlocked(const LevelData& level) {
    return level.StartsVisible || level.EverCompleted() ||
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
    // The way leads to the camp first, once that is open.
    const LevelData* camp = LevelDataManager::Find(LevelData::k_homeCampID);
    const bool campWaits = !Level::UnlockedAnyCamps && camp && game::IsUnlocked(*camp);
    UIUtils::SafeSetActive(Arrow, IsCamp() ? campWaits : !campWaits && !ActiveLevelData().EverCompleted());
    UIUtils::SafeSetActive(InProgress,
                           !IsCamp() && VGSaveLoad::LevelSaveVersion(ActiveLevelID()).has_value());
}

// A row of stars, centred.
void WorldMapLocation::ShowStars() {
    if (!StarSet || IsCamp() || m_levelData->IsSecret) return;
    constexpr float k_starWidth = 0.36f;
    const int count = ActiveLevelData().StarsOnMap();
    for (int star = 0; star < count; ++star) {
        Object* object = Object::Create("Star", StarSet);
        object->SetLocalPosition({(float(star) - float(count - 1) * 0.5f) * k_starWidth, 0, 0});
        auto* picture = object->Add<SpriteRenderer>();
        picture->sprite =
            SpriteLibrary::Get(star < ActiveLevelData().DisplayStars() ? "ui_star" : "ui_star_empty");
        picture->sortingOrder = k_starOrder;
        picture->size = {k_starWidth, k_starWidth};
    }
}

// Until it is won for the first time; its stars say how well.
void WorldMapLocation::ShowDeadLand() {
    constexpr int k_deadLevel = 3;
    if (MainIcon && !IsCamp() && !m_challengeLevelData && !m_levelData->EverCompleted())
        MainIcon->Add<Component_FilledWithDeath>()->FakeDeath(k_deadLevel, MainIcon);
}

// One for each win, and a golden one for all three.
void WorldMapLocation::ShowTrophy() {
    if (!Trophy) return;
    UIUtils::SafeSetActive(Trophy.Get(), m_challengeLevelData != nullptr);
    if (!m_challengeLevelData) return;
    static constexpr const char* k_trophies[]{"trophy_0", "trophy_1", "trophy_2", "trophy_complete"};
    Trophy->sprite = SpriteLibrary::Get(k_trophies[m_challengeLevelData->ChallengeStars()]);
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
}

void WorldMapLocation::On_SceneObject_Tapped() {
    if (!Reached->IsActive()) return;
    WorldMapManager::Instance()->LevelClicked(*this);
    Tween::StopNamed(Reached, "LevelTapped");
    Tween::PunchScale(Reached, {0.15f, 0.15f}, 0.6f).Named("LevelTapped");
}

} // namespace game
