/*
 * Carries out what follows for the player when an object has come to the board. CountForGoals
 * passes it to the goals, the discovery menu and the analytics; Celebrate gives points, a life orb
 * for chains, win effects and a dialog. Both go by what the object already carries, such as
 * CreatedByMatch, ChainReactionDepth and LoadedFromSave, so these have to be set before the calls.
 * The rules of the place and the current level help to decide which rewards apply.
 */
#include "board/objects/Arrival.h"

#include "board/GameActionHandler.h"
#include "board/PlaceRules.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/BoardEvents.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/GoalManager.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudFrame.h"

namespace game {

void Arrival::CountForGoals(DrawnObject& object) {
    if (object.State() == MatchStateID::Keyhole || object.CreatedFromInventory) return;
    // Objects of a fresh map only reach HaveObjects: they count as owned, not as created or
    // discovered. Objects from a save skip the block unless ForceSatisfyGoalOnCreate is set.
    if (!object.LoadedFromSave || object.ForceSatisfyGoalOnCreate) {
        if (!object.CreatedDuringFreshMapLoad) {
            // Read before the calls below, which may change the state; the event is for the change
            // itself, not for each later object of the kind.
            const bool wasUndiscovered =
                object.Definition->DiscoveryState() == DiscoveryItemStateID::Undiscovered;
            GameActionHandler::RegisterAction(GameActionTypeID::Create, &object, 1);
            Menu_ItemsDiscovered::TryItemDiscovered(object);
            if (wasUndiscovered && !object.Definition->IsFog &&
                object.Definition->DiscoveryState() == DiscoveryItemStateID::JustDiscoveredAndUnlockable)
                VGAnalyticsHelper::SendDiscoverEvent(Game::CurrentLevel()->ID, object);
        }
        GoalManager::HaveObjects(&object);
    }
    // Outside the block above, so an object from a save leads to the completion check too.
    if (object.Definition->PrefabName == Game::CurrentLevel()->Data->LevelCompletion_PrefabName)
        GoalManager::CheckForLevelCompletion(DrawnObject::ObjectsOfKind(*object.Definition));
}

// --- Points and bonuses of merges ---

static void DropBonusPoints(DrawnObject& object) {
    // Null and false both mean that no bonus points drop here.
    const bool* wanted = PlaceRules::Here().dropsBonusPoints;
    LootTable* loot = object.Definition->ChainBonusLootTable();
    if (!wanted || !*wanted || !loot ||
        LevelDataManager::TotalStarsEarned() < Globals::DropBonusPoints_MinStars)
        return;
    DrawnObject::CreateAtPointAndSwoopToFreeCell(loot->DropPrefab(), object.DrawnObjectPosition2D(),
                                                 ItemSource::Custom(ItemSource::CustomSourceBonusPoints));
}

static void TryGiveCreationPoints(DrawnObject& object) {
    if (!object.CreatedByMatch || object.Definition->CreationScore < 1) return;
    // Each merge after the first adds 0.8 of the score: CreationScore 10 at depth 3 gives 2 * 0.8
    // * 10 = 16 more, 26 in all.
    const float chainBonus =
        float(object.ChainReactionDepth - 1) * 0.8f * float(object.Definition->CreationScore);
    const int points = object.Definition->CreationScore + int(chainBonus);
    if (Arrival::ShowsPoints()) FloatingText::CreateObjectMatchedPointsText(points, object);
    Game::CurrentLevel()->UpdatePointsCount(points);
    // Depth 1 gives 0.3, depth 2 gives 0.55, and from depth 4 the sum is above 1.
    if (Globals::Chance(0.05f + float(object.ChainReactionDepth) * 0.25f)) DropBonusPoints(object);
}

// A chain of merges pays with life for the dead land.
static void TryCreateChainBonusEssence(DrawnObject& object) {
    if (!PlaceRules::Here().chainsGiveLife || !Board::Instance()->HasDeadCells() || !object.CreatedByMatch ||
        object.ChainReactionDepth <= 1 || !object.WasTheMasterMatchOutput)
        return;
    const std::string particle =
        object.ChainReactionDepth <= 3 ? "Life_Particle_1_Root" : "Life_Particle_2_Root";
    // Depths of 1 and less have returned above, so the last case is depth 5 and more. The count
    // falls to 1 at depth 4, where the particle changes to Life_Particle_2_Root.
    const int count = object.ChainReactionDepth == 2   ? Globals::RandomInt(2, 5)
                      : object.ChainReactionDepth == 3 ? Globals::RandomInt(6, 9)
                      : object.ChainReactionDepth == 4 ? 1
                                                       : Globals::RandomInt(2, 3);
    DrawnObject* orb = LootOrb::Create(std::vector<std::string>(std::size_t(count), particle),
                                       ItemSource::Custom(ItemSource::CustomSourceChainBonus));
    if (!orb) return;
    orb->SetRootPosition(object.Position2D());
    static engine::Ref<DrawnObject> s_newest; // the labels of several would run into each other
    if (s_newest) s_newest->SetLabel("");
    s_newest = orb;
    orb->SetLabel("Script/ComboBonus");
    orb->SwoopToFreeMetaCell();
}

// --- Light and words ---

static void TryAddWinObjectParticles(DrawnObject& object) {
    if (object.Definition->PrefabName != Game::CurrentLevel()->Data->LevelCompletion_PrefabName ||
        object.Definition->HasCategory(CategoryID::AlreadyHasWinParticles))
        return;
    if (engine::Object* particles =
            engine::Template::CreateAt("ParticleRoot_WinObject", object.DrawnObjectPosition()))
        particles->SetParent(object.Root());
    AudioManager::PlayAt(SoundClipId::SFX_MakeWinMatch, nullptr, object.DrawnObjectPosition());
}

// dialogId is taken by value because the routine reads it after its waits, when the caller's
// string may be gone; object stays a reference, and the routine is started on that same object.
static engine::Routine ShowCreationDialog(const DrawnObject& object, std::string dialogId) {
    constexpr float k_heightOfTip = 230; // of the interface
    co_await engine::Seconds{2.5f};
    co_await engine::Until{[&object] { // the wind brings some from afar
        const CameraManager* camera = CameraManager::Instance();
        // Without a camera the object counts as unseen and the wait goes on.
        return camera && camera->Sees(object.DrawnCenter());
    }};
    if (TomeTipManager::ShowDialog(dialogId))
        HudFrame::KeepAbove(object.Position2D(), GuiManager::GuiPixelsToScreenPixels(k_heightOfTip));
}
// Of what stood there from the start nobody has made anything yet.
static void TryShowCreationDialog(DrawnObject& object) {
    if (PlaceRules::Here().explainsNewObjects && !object.CreatedDuringFreshMapLoad &&
        !object.Definition->OnCreatedDialogID.empty())
        object.StartRoutine(ShowCreationDialog(object, object.Definition->OnCreatedDialogID));
}

// Each step checks for itself whether it applies, so an object that no merge made gets no points
// or orb but may still get win effects and a dialog.
void Arrival::Celebrate(DrawnObject& object) {
    TryGiveCreationPoints(object);
    TryCreateChainBonusEssence(object);
    TryAddWinObjectParticles(object);
    TryShowCreationDialog(object);
}

} // namespace game
