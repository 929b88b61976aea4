/*
 * Shows another player's camp as a place to look at. Visit starts the change of scene and keeps
 * the camp's data until LoadCamp runs there, which lays the land first, because clouds, things,
 * dragons and camera all ask the board for cells or bounds. Clouds and things are created as
 * ordinary board objects and then stripped by MakeScenery to the parts that can be seen. Dragging
 * is off during the visit and comes back when the component is destroyed.
 */
#include "features/social/friends/visit/VGCamp.h"

#include "beings/dragons/OwnedMonsterManager.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/Component_BaseAnimTween.h"
#include "board/objects/anim/Component_SceneObjBaseAnimTween.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "board/view/Landscape.h"
#include "data/Globals.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"
#include "features/social/friends/FriendEvents.h"
#include "game/OtherPlaces.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/data/MapData.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/map/CloudDungeon.h"
#include "sound/AudioManager.h"

#include <cmath>

using engine::Object;

namespace game {

REGISTER_COMPONENT(VGCamp)

bool VGCamp::Visit(VGUserModel::Ref user, VGFriendCamp camp) {
    // The open function can outlive this call and be copied, so it holds the camp by a shared
    // pointer and all copies use the same one.
    const auto held = std::make_shared<const VGFriendCamp>(std::move(camp));
    return EnterOtherPlace({.loading = GameStateID::LoadingFriendCamp,
                            .shown = GameStateID::InFriendCamp,
                            .scene = "Scene_Camp",
                            .loadingText = "Script/Load_EnteringCamp",
                            .open = [=] { Instance()->LoadCamp(user, *held); }});
}

void VGCamp::OnDestroyed() {
    // The flag belongs to the input of the whole game, not to this scene, so without this the
    // player couldn't drag at home afterwards.
    InputManager::allowDrag = true;
}

void VGCamp::LoadCamp(VGUserModel::Ref user, const VGFriendCamp& camp) {
    constexpr std::size_t k_mostThings = 3000; // no camp has room for more
    m_user = std::move(user);
    InputManager::allowDrag = false;
    // The map is that of the home level, as only the board's data comes from the visited camp.
    // Must run before the Show methods, which read the board.
    Board::Instance()->ShowLand(std::make_unique<MapData>(LevelDataManager::MapOf(Globals::k_homeLevelID)),
                                camp.level.m_boardData);
    ShowClouds();
    const auto& things = camp.level.m_drawnObjectsData;
    // Things after the first 3000 are left out, which bounds the work however long the list is.
    for (std::size_t i = 0; i < std::min(things.size(), k_mostThings); ++i) ShowThing(things[i]);
    ShowDragons(camp);
    LookAround();
    AudioManager::Play(SoundClipId::SFX_Moon_RewardObtained);
    SendFriendsEvent("visit", m_user.get());
}

// What is left moves as it did while nothing happened to it, but does nothing.
static void MakeScenery(DrawnObject& object) {
    constexpr float k_mostDelay = 3;
    // Has to come before the loop below, which destroys the animation whose movement is copied
    // here.
    if (const auto* anim = object.Get<Component_BaseAnimTween>()) {
        auto* sways = object.Owner()->Add<Component_SceneObjBaseAnimTween>();
        sways->MoveLike(*anim);
        // Only raises the delay: 1 becomes 3, while 5 stays.
        sways->m_randomAnimDelayMax = std::max(sways->m_randomAnimDelayMax, k_mostDelay);
    }
    for (engine::Component* part : object.Root()->GetAllInChildren<engine::Component>(true)) {
        // Renderers, sorting groups, clip players and the swaying added above stay. The
        // DrawnObject is spared as well, but only until the loop is done, as the loop runs over
        // its root.
        const bool isSeen = dynamic_cast<engine::Renderer*>(part) || part->As<engine::SortingGroup>() ||
                            part->As<engine::ClipPlayer>() || part->As<Component_SceneObjBaseAnimTween>();
        if (!isSeen && part != &object) Destroy(part);
    }
    // After this the DrawnObject must not be used any more, which is why ShowThing fetches the
    // root beforehand.
    object.DestroyComponent();
}

// --- Clouds ---

static const char* CloudOver(FogGroupID group) {
    if (CloudDungeon::IsCloudDungeonFogId(group)) return "Fog_Cloud_Dungeon";
    // Find gives a pointer to the stored goal, or null for a group that has none; such a group
    // gets the purple cloud.
    const Goal* const* goal = LevelDataManager::Find(Globals::k_homeLevelID)->FogGoals.Find(group);
    return goal && (*goal)->IsForPremiumLand() ? "Fog_Gold" : "Fog_Purple";
}

void VGCamp::ShowClouds() {
    const Board& board = *Board::Instance();
    const engine::SpritePtr clouds = Landscape::Clouds(board.Map());
    for (int x = 0; x < board.WidthInCells(); ++x)
        for (int y = 0; y < board.HeightInCells(); ++y) {
            if (board.Fog()->IsClearAt(x, y)) continue;
            DrawnObject* piece =
                DrawnObject::Create(CloudOver(board.Fog()->GroupAt(x, y)), ItemSource::Untracked);
            if (!piece) continue;
            // Without a sprite from the landscape the piece keeps the picture it was created with.
            if (auto* picture = piece->Get<engine::SpriteRenderer>(); picture && clouds)
                picture->sprite = clouds;
            // Half a cell is added to reach the middle: cell (2, 3) is placed at (2.5, 3.5) on the
            // grid.
            const engine::Vec2 place = Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f);
            // The height on the land also serves as depth, so the pieces are layered by their y.
            piece->Root()->SetPosition(engine::Vec3(place, place.y));
            MakeScenery(*piece);
        }
}

// --- Things ---

static bool IsBubble(const SaveData_DrawnObject& saved) {
    return saved.m_prefabName.starts_with("Loot_Orb");
}
static std::string FirstInside(const SaveData_DrawnObject& bubble) {
    if (!bubble.m_customLootData) return "";
    const auto& [names, instances] = *bubble.m_customLootData;
    // Names go before saved instances: with "A" among the names and "B" among the instances the
    // result is "A". It is empty when both lists are.
    return !names.empty() ? names.front() : !instances.empty() ? instances.front().m_prefabName : "";
}

void VGCamp::ShowThing(const SaveData_DrawnObject& saved) {
    // The position is tested before the last condition reads it. Things whose definition or prefab
    // isn't known here, or that lie beyond the board, are skipped and the rest of the camp still
    // shows.
    if (saved.m_prefabName == "Zazo_Ship" || !saved.m_position ||
        !MatchObjectDefinition::Find(saved.m_prefabName) ||
        !DrawnObject::CanCreateObjectPrefab(saved.m_prefabName) ||
        !Board::Instance()->InWideBounds_WorldSpace(*saved.m_position))
        return;
    const std::string treasure = IsBubble(saved) ? FirstInside(saved) : "";
    // A bubble is left out unless its content is known, as ShowTreasure below is given that name.
    if (IsBubble(saved) && !MatchObjectDefinition::Find(treasure)) return;
    DrawnObject* thing = DrawnObject::Create(saved.m_prefabName, ItemSource::Untracked);
    if (!thing) return;
    Object* root = thing->Root();
    root->SetPosition(*saved.m_position);
    // Must run before MakeScenery, which takes away the parts that aren't drawn.
    if (auto* bubble = thing->Get<LootOrb>()) bubble->ShowTreasure(treasure);
    MakeScenery(*thing);
    // Added only after MakeScenery, which would otherwise remove it again.
    if (saved.m_wasDeadWhenSaved) root->Add<Component_FilledWithDeath>()->FakeDeath(1, root);
}

// --- Dragons ---

void VGCamp::ShowDragons(const VGFriendCamp& camp) {
    // The argument is ignored, and each call picks a random cell anew. It also goes to the spawned
    // dragon's set-up as a function, not just as a place.
    const auto somewhere = [](int) {
        const std::vector<Cell*>& cells = Board::Instance()->AllCells();
        const Cell& cell = *cells[std::size_t(engine::Random::Shared().Int(0, int(cells.size())))];
        return Board::MapGridToWorld(float(cell.XIndex()), float(cell.YIndex()));
    };
    // Picking a cell needs at least one, so this has to stand before the loop.
    if (Board::Instance()->AllCells().empty()) return;
    for (const SaveData_DrawnObject& dragon : camp.DragonsToShow()) {
        // A dragon with no position, or one beyond the board, lands on a random cell, whereas
        // ShowThing drops a thing in that case.
        const bool isOnLand =
            dragon.m_position && Board::Instance()->InWideBounds_WorldSpace(*dragon.m_position);
        OwnedMonsterManager::SpawnHeadlessDragon(
            dragon.m_prefabName, isOnLand ? dragon.m_position->XY() : somewhere(0), Owner(), somewhere, 0);
    }
}

// --- The view ---

void VGCamp::LookAround() {
    constexpr float k_fromAfar = 9.6f, k_near = 8.1f, k_seconds = 1.5f;
    CameraManager* camera = CameraManager::Instance();
    if (!camera || Board::Instance()->AllCells().empty()) return;
    // Both corners start at the first cell and widen to the box around all cell centers. With
    // centers from x = 2 to x = 10 the camera goes to x = 6.
    engine::Vec2 low = Board::Instance()->AllCells().front()->Center(), high = low;
    for (const Cell* cell : Board::Instance()->AllCells()) {
        const engine::Vec2 at = cell->Center();
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    camera->CenterAt((low + high) * 0.5f);
    // Lock and zoom are set after this call, so that they are what holds when the tween begins.
    camera->SetUpForLevel();
    camera->isLocked = false;
    camera->SetZoom(k_fromAfar);
    engine::Tween::Value(camera->Owner(), k_fromAfar, k_near, k_seconds,
                         [camera, shown = k_fromAfar](float zoom) mutable {
                             // The variable shown keeps the zoom last set here. A finger on the
                             // screen or a zoom that differs from it means that the player has
                             // taken over, and the step is skipped. If the finger lifts without a
                             // change of zoom, the glide from 9.6 to 8.1 goes on.
                             const bool isPlayers =
                                 InputManager::FingerCount() > 0 || camera->Zoom() != shown;
                             if (!isPlayers) camera->SetZoom(shown = zoom);
                         })
        .With(engine::Ease::InOutQuad);
}

} // namespace game
