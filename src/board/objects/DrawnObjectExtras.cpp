// What a new board object gets and gives: points, bonuses, locks, arrows, labels and dragon power.

#include "board/behaviours/LootOrb.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/BoardObjects.h"
#include "board/objects/Component_ObjectLabel.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/ObjectMarks.h"
#include "board/objects/anim/ObjectAnim.h"
#include "data/Globals.h"
#include "data/LootTable.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "game/SystemEventManager.h"
#include "game/SystemEventsDataModels.h"
#include "levels/Level.h"
#include "levels/PlaceRules.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/GoalManager.h"
#include "presentation/AudioManager.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"

namespace game {

using engine::Template::CreateAt;

// --- Points and bonuses of merges ---

void DrawnObject::TryGiveCreationPoints() {
    if (!CreatedByMatch || Definition->CreationScore < 1) return;
    const float chainBonus = float(ChainReactionDepth - 1) * 0.8f * float(Definition->CreationScore);
    const int points = Definition->CreationScore + int(chainBonus);
    FloatingText::CreateObjectMatchedPointsText(points, *this);
    Game::CurrentLevel()->UpdatePointsCount(points);
    if (Globals::Chance(0.05f + float(ChainReactionDepth) * 0.25f)) DropBonusPoints();
}

void DrawnObject::DropBonusPoints() {
    const bool* wanted = PlaceRules::Here().dropsBonusPoints;
    LootTable* loot = Definition->ChainBonusLootTable();
    if (!wanted || !*wanted || !loot ||
        LevelDataManager::TotalStarsEarned() < Globals::DropBonusPoints_MinStars)
        return;
    CreateAtPointAndSwoopToFreeCell(loot->DropPrefab(), DrawnObjectPosition2D(),
                                    ItemSource::Custom(ItemSource::CustomSourceBonusPoints));
}

// A chain of merges pays with life for the dead land.
void DrawnObject::TryCreateChainBonusEssence() {
    if (!PlaceRules::Here().chainsGiveLife || !Board::Instance()->HasDeadCells() || !CreatedByMatch ||
        ChainReactionDepth <= 1 || !WasTheMasterMatchOutput)
        return;
    const std::string particle = ChainReactionDepth <= 3 ? "Life_Particle_1_Root" : "Life_Particle_2_Root";
    const int count = ChainReactionDepth == 2   ? Globals::RandomInt(2, 5)
                      : ChainReactionDepth == 3 ? Globals::RandomInt(6, 9)
                      : ChainReactionDepth == 4 ? 1
                                                : Globals::RandomInt(2, 3);
    DrawnObject* orb = LootOrb::Create(std::vector<std::string>(std::size_t(count), particle),
                                       ItemSource::Custom(ItemSource::CustomSourceChainBonus));
    if (!orb) return;
    orb->SetRootPosition(Position2D());
    orb->SetLabel("Script/ComboBonus");
    orb->SwoopToFreeMetaCell();
}

// --- Lock and arrow ---

void DrawnObject::TryAddLock() {
    if (OnTapRequiresPayment() || BoardHooks::MustBeBought(*Definition)) m_marks->AddLock();
}
void DrawnObject::TryRemoveLock(bool playUnlockVFXandAudio) {
    m_marks->RemoveLock(playUnlockVFXandAudio);
}

void DrawnObject::TryAddTapArrow(bool showEvenIfItemTypeHadArrowBefore) {
    if (m_marks->HasTapArrow() || !Definition->TapBehavior || !HasTapsAvailable() || Dead() ||
        m_matchState == MatchStateID::BeingCarried || !PlaceRules::Here().showsTapArrows)
        return;
    if (!showEvenIfItemTypeHadArrowBefore &&
        (!Definition->ShowTapArrowBeforeFirstTap || Definition->EverTapped))
        return;
    m_marks->PutTapArrow("TapArrow_Root");
}
bool DrawnObject::TryAddDoubleTapArrow() {
    if (Dead() || m_matchState == MatchStateID::BeingCarried) return false;
    TryRemoveTapArrow();
    return m_marks->PutTapArrow("DoubleTapArrow_Root");
}
void DrawnObject::TryRemoveTapArrow() {
    m_marks->RemoveTapArrow();
}

void DrawnObject::TryAddWinObjectParticles() {
    if (Definition->PrefabName != Game::CurrentLevel()->Data->LevelCompletion_PrefabName ||
        Definition->HasCategory(CategoryID::AlreadyHasWinParticles))
        return;
    if (engine::Object* particles = CreateAt("ParticleRoot_WinObject", DrawnObjectPosition()))
        particles->SetParent(m_root);
    AudioManager::PlayAt(SoundClipId::SFX_MakeWinMatch, nullptr, DrawnObjectPosition());
}

// Light gathers in the gate, and a beam rises.
void DrawnObject::WakeWinObjects() {
    const MatchObjectDefinition* gate =
        MatchObjectDefinition::Find(Game::CurrentLevel()->Data->LevelCompletion_PrefabName);
    if (!gate) return;
    for (DrawnObject* object : ObjectsOfKind(*gate)) {
        CreateAt("ParticleRoot_GateWakes", object->DrawnObjectPosition());
        object->Owner()->GetOrAdd<engine::ClipPlayer>()->Play("swells");
        ObjectAnim::ShakeCamera_VerticalImpact();
    }
}

static engine::Routine ShowCreationDialog(std::string dialogId) {
    co_await engine::Seconds{2.5f};
    TomeTipManager::ShowDialog(dialogId);
}
void DrawnObject::TryShowCreationDialog() {
    if (!Definition->OnCreatedDialogID.empty() && !Game::CurrentLevel()->Data->IsEventLevel())
        StartRoutine(ShowCreationDialog(Definition->OnCreatedDialogID));
}

void DrawnObject::SetLabel(const std::string& termOrText) {
    m_marks->SetLabel(termOrText);
}
Component_ObjectLabel* DrawnObject::ObjectLabel() const {
    return m_marks->Label();
}

// --- Dragon power ---

bool DrawnObject::ShouldCountDragonPower() const {
    return HasSavablePosition() && Definition && Definition->HasDragonPower();
}

void DrawnObject::TryTrackNewDragonPower() {
    if (std::exchange(m_dragonPowerTallied, true) || !ShouldCountDragonPower()) return;
    AddDragonPower(Definition->DragonPower);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnDragonCreated,
                                              OnDragonCreatedData{Definition->DragonPower, this});
}

void DrawnObject::AddDragonPower(int amount) {
    int& power = BoardObjects::Here().dragonPower;
    const int previous = std::exchange(power, power + amount);
    BoardHooks::DragonPowerChanged()(previous, power);
    GoalManager::DragonPowerChanged();
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonPowerIncreased);
}

int DrawnObject::GetCampDragonPower() {
    if (Game::InAHomeArea() && Game::GameState() != GameStateID::LoadingLevel && TotalDragonPower() > 0)
        return TotalDragonPower();
    return LevelDataManager::HomeStats.m_dragonPower;
}

} // namespace game
