// Taps and beginnings of objects that belong to no feature.

#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/base/Log.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/Flasher.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "sound/AudioManager.h"

namespace game {

// Chests that hold only what others put into them give it all at once. What finds no room lies in a bubble.
static void DropAllThatIsInside(DrawnObject* chest) {
    const ItemSource source = ItemSource::FromLoot(chest->GetOriginalPrefabName());
    LootBundle& inside = chest->CustomLootBundle();
    while (DrawnObject* item = inside.TryDrop_CheckFreeCells(source).droppedObject)
        OnTapBehaviorDefinition::PlaceTapSpawn(*chest, *item);
    if (inside.HasLoot() && !OnTapBehaviorDefinition::MoveLootIntoOrb(*chest)) return;
    Flasher::FlashWhite(chest->Root());
    chest->UnclaimByEnemy(); // or it would stay, and be filled again
    chest->TrySetToSetToDying(DeathReasonID::Tapped);
}

static void CelebrateMysteryEgg(DrawnObject* egg) {
    ObjectAnim::ShakeCamera_VerticalImpact();
    AudioManager::Play(SoundClipId::SFX_LevelComplete_5);
    if (CameraManager* camera = CameraManager::Instance()) camera->CenterAt(egg->DrawnObjectPosition2D());
    if (VGCinematicController::TryStartCinematicZoom(1, 2.5f))
        VGCinematicController::EndCinematic(1.5f, true);
    Globals::WaitThenDo(1, [] { Globals::PlayFireworks(2); }, true);
}

static void PlayFirework(DrawnObject* object) {
    if (object->CreatedByMatch) Globals::PlayFireworksAt(1, engine::Vec3(object->Position2D()));
}

// The first dragon's grass comes when the player has something to send the dragon to.
static void TellAboutDoubleTap(DrawnObject*) {
    if (Game::CurrentLevel()->ID != "Level_Grasslands_1") return;
    for (const char* flower : {"Dreamflower_2", "Dreamflower_3"})
        if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(flower);
            kind && DrawnObject::GetObjectCountOfType(*kind) > 0)
            return void(TomeTipManager::ShowGameTip(GameTipTypeID::Tip_DoubleTap));
}

// What found no room stays inside, and the next tap pours anew, however soon it comes.
static void PourAgain(DrawnObject* nut) {
    nut->LootLeftToDrop = 0;
    nut->Deselect();
}

static const bool s_objectTaps[] = {
    CustomCalls::OnObject("Drop_Loot_CustomLootOnly", DropAllThatIsInside),
    CustomCalls::OnObject("CustomCall_MysteryEggTapped", CelebrateMysteryEgg),
    CustomCalls::OnObject("CustomCall_ShakeCamera",
                          [](DrawnObject*) { ObjectAnim::ShakeCamera_VerticalImpact(); }),
    CustomCalls::OnObject("CustomCall_PourAgain", PourAgain),
    CustomCalls::OnObject("CustomCall_DragonHouseItem", [](DrawnObject*) {}), // only its sound and particles
    CustomCalls::OnObject("CustomCall_ScorePuzzle_Generator",
                          [](DrawnObject*) { engine::Log::Error("Competition events are deprecated!"); }),
    CustomCalls::OnObject("Created_PlayFireworks_1", PlayFirework),
    CustomCalls::OnObject("Created_DragonGrass_1_Root", TellAboutDoubleTap)};

} // namespace game
