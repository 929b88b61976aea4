#include "levels/fog/Component_FogArea.h"

#include "analytics/VGAnalyticsHelper.h"
#include "assets/PrefabDB.h"
#include "board/GameActionHandler.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/IntCoordinate2D.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Picture.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/MapData.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HUD_Buttons.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using engine::Vec2;

REGISTER_COMPONENT(Component_FogArea)

static IntCoordinate2D SquareOf(const DrawnObject& piece) {
    const Vec2 grid = Board::MapWorldToGrid(piece.Position2D());
    return {int(grid.x), int(grid.y)};
}

void Component_FogArea::Init(FogMap& map, FogGroupID group) {
    m_map = &map;
    m_fogGroup = group;
    if (Goal* const* goal = Game::CurrentLevel()->Data->FogGoals.Find(group)) m_fogGoal = *goal;
}

bool Component_FogArea::IsAnyPremiumType() const {
    return m_fogGoal && m_fogGoal->IsForPremiumLand();
}

void Component_FogArea::Add(DrawnObject& piece) {
    m_fog.emplace_back(&piece);
}

// A little above the middle of its fog.
void Component_FogArea::LockInFinalPosition() {
    constexpr float k_fogVerticalNudge = 0.4f;
    if (m_fog.empty()) return;
    Vec2 sum{};
    for (const auto& piece : m_fog) sum += piece->Position2D();
    Get<DrawnObject>()->SetRootPosition(sum / float(m_fog.size()) + Vec2{0, k_fogVerticalNudge});
}

bool Component_FogArea::TouchesLand() const {
    const Board& board = *Board::Instance();
    return std::ranges::any_of(m_fog, [&](const auto& piece) {
        const auto [x, y] = SquareOf(*piece);
        return board.GetCell(x - 1, y) || board.GetCell(x + 1, y) || board.GetCell(x, y - 1) ||
               board.GetCell(x, y + 1);
    });
}

void Component_FogArea::SetVisibilityBasedOnNeighbors() {
    const bool isVisible = m_inCompletionPhase || IsAnyPremiumType() || TouchesLand();
    Get<DrawnObject>()->Root()->SetActive(isVisible);
    ShowGoal(isVisible && !m_inCompletionPhase);
}

// --- Its goal ---

// A feat has its own. The others wait for a total that grows.
static engine::SpritePtr IconOf(const Goal& goal) {
    if (goal.HasIcon()) return PrefabDB::GetSpriteFromPrefab(goal.IconPrefabName);
    return engine::SpriteLibrary::Get(goal.GoalType == GameActionTypeID::MoodPoints ? "icon_mood"
                                                                                    : "icon_dragon_power");
}

// Of all that wait for dragon power, only these say how much is missing. Land for sale may stay closed for
// ever.
bool Component_FogArea::OpensNext() const {
    if (m_fogGoal->HasIcon()) return true;
    return std::ranges::none_of(m_map->FogAreas(), [&](const auto& other) {
        const Goal* goal = other.second->m_fogGoal;
        return goal && !goal->HasIcon() && goal->TimesToComplete < m_fogGoal->TimesToComplete &&
               !(goal->Complete && goal->IsForPremiumLand());
    });
}

// A lock while the goal is open, the next one with a meter; then a star that waits for a tap.
void Component_FogArea::ShowGoal(bool show) {
    if (!m_fogGoal) return;
    DrawnObject& object = *Get<DrawnObject>();
    if (auto* sign = Get<engine::SpriteRenderer>())
        sign->sprite = engine::SpriteLibrary::Get(m_fogGoal->Complete ? "sign_star" : "lock");
    if (!show || m_fogGoal->Complete || !OpensNext()) return object.DetachProgressBar();
    object.AttachProgressBar("NGUI_InWorld_ProgressMeter_Fog", true, k_meterOffset);
    if (const Component_ProgressMeter* meter = object.GetProgressBar())
        UIUtils::SafeSetSprite(meter->ProgressBar()->Find("Icon")->Get<engine::Picture>(),
                               IconOf(*m_fogGoal));
    UpdateCountText();
}

void Component_FogArea::UpdateCountText() {
    Component_ProgressMeter* meter = Get<DrawnObject>()->GetProgressBar();
    if (!meter) return;
    meter->SetProgress(float(m_fogGoal->TimesDoneSoFar) / float(m_fogGoal->TimesToComplete));
    meter->SetText(m_fogGoal->CountLabelText());
}

void Component_FogArea::GoalComplete() {
    if (IsAnyPremiumType()) LandCanBeBought(m_fogGoal->GoalType);
    for (const auto& [group, area] : m_map->FogAreas()) area->SetVisibilityBasedOnNeighbors();
    AudioManager::Play(SoundClipId::SFX_FogAreaCompleted);
    constexpr float k_admiresTheDragon = 4;
    engine::Tween::Delay(Owner(), k_admiresTheDragon, [this] { ExplainSign(); });
}

static engine::Ref<DrawnObject> s_callingSign; // other arrows come back when its clouds are open
bool Component_FogArea::AnyCallsForTap() {
    return s_callingSign && s_callingSign->HasTapArrow() && s_callingSign->Root()->IsActive();
}

void Component_FogArea::CallForTap() {
    for (DrawnObject* object : DrawnObject::All()) object->TryRemoveTapArrow();
    s_callingSign = Get<DrawnObject>();
    s_callingSign->TryAddTapArrow(true);
}
void Component_FogArea::RemindOfSign() {
    if (PieceToOpenBy() && Get<DrawnObject>()->Root()->IsActive() && !AnyCallsForTap() && Game::TutorialOn &&
        TomeTipManager::EverShown(GameTipTypeID::Tip_EvilFog) &&
        !TomeTipManager::EverShown(GameTipTypeID::Tip_FirstUnfog))
        CallForTap();
}

void Component_FogArea::ExplainSign() {
    if (m_inCompletionPhase || !TomeTipManager::ShowGameTip(GameTipTypeID::Tip_EvilFog)) return;
    CallForTap();
    CameraManager* camera = CameraManager::Instance();
    if (!camera) return;
    const engine::Vec3 sign = Owner()->Position();
    if (HudFrame::SignVisibility(CameraManager::Camera()->WorldToScreen(sign)) < 1)
        camera->SwoopTo(sign.XY());
}

static const bool s_fogTap = CustomCalls::OnObject("CustomCall_FogAreaTapped", [](DrawnObject* object) {
    if (auto* area = object->Get<Component_FogArea>()) area->Tapped();
});

bool Component_FogArea::IsBought() const {
    return IsAnyPremiumType() && WasBought(m_fogGoal->GoalType);
}

DrawnObject* Component_FogArea::PieceToOpenBy() const {
    const bool isReady = m_fogGoal && m_fogGoal->Complete && !m_inCompletionPhase && !IsAnyPremiumType();
    return isReady ? Get<DrawnObject>() : nullptr;
}

void Component_FogArea::Tapped() {
    if (m_inCompletionPhase || !m_fogGoal) return;
    if (IsBought()) return Unfog();
    if (IsAnyPremiumType()) return OfferLand(m_fogGoal->GoalType, m_fogGoal->Complete);
    if (m_fogGoal->Complete) {
        Unfog();
        return GlideThere();
    }
    if (BoardHooks::ExplainsFog(*m_fogGoal)) return;
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Script/FogGoal_Title",
                                                                             m_fogGoal->HelpText() + "\n" +
                                                                                 m_fogGoal->Text() + " " +
                                                                                 m_fogGoal->CountLabelText(),
                                                                             "Script/Button_Okay", true),
                       PopupAdditionMode::STACK);
}

// In the camp he goes on with the new land: the view moves only as far as that is out of sight.
void Component_FogArea::GlideThere() {
    CameraManager* camera = CameraManager::Instance();
    if (!camera) return;
    if (Game::InAHomeArea()) return HudFrame::BringIntoView(m_land);
    m_cameFrom = camera->Position2D();
    camera->SwoopTo(Owner()->Position().XY());
}

static bool LooksAt(const CameraManager& camera, Vec2 place) {
    constexpr float k_sameView = 1;
    return Distance(camera.Position2D(), place) < k_sameView;
}
// Unless he has looked elsewhere meanwhile.
void Component_FogArea::GlideBack() const {
    CameraManager* camera = CameraManager::Instance();
    if (m_cameFrom && camera && LooksAt(*camera, Owner()->Position().XY())) camera->SwoopTo(*m_cameFrom);
}

// Half a lock below the wallet or at the edge says nothing, and one that opens much later only a little.
void Component_FogArea::AfterTick() {
    constexpr float k_later = 0.5f;
    auto* sign = Get<engine::SpriteRenderer>();
    const engine::Camera* board = CameraManager::Camera();
    if (!sign || !board) return;
    const bool isLater = m_fogGoal && !m_fogGoal->Complete && !Get<DrawnObject>()->GetProgressBar();
    sign->SetAlpha(HudFrame::SignVisibility(board->WorldToScreen(Owner()->Position())) *
                   (isLater ? k_later : 1));
    if (!sign->sprite) return;
    constexpr float k_leastWidth = 28; // of the interface, as labels
    const float width = sign->sprite->Size().x / CameraManager::Instance()->ScreenLengthToWorldLength(1);
    Owner()->SetLocalScale(std::max(1.f, GuiManager::GuiPixelsToScreenPixels(k_leastWidth) / width));
}

// --- Opening ---

// With the things on it.
engine::Rect Component_FogArea::HiddenLand() const {
    constexpr float k_besideMiddle = 0.7f, k_things = 1;
    const engine::Vec3 sign(Owner()->Position().XY());
    engine::Bounds land{sign, sign};
    for (const auto& piece : m_fog)
        if (const auto [x, y] = SquareOf(*piece);
            Board::Instance()->Map().GetTile(MapTileLayerID::Ground, x, y))
            land.Encapsulate(engine::Vec3(piece->Position2D()));
    return {land.min.x - k_besideMiddle, land.min.y - k_besideMiddle, land.Size().x + 2 * k_besideMiddle,
            land.Size().y + k_besideMiddle + k_things};
}

void Component_FogArea::Unfog() {
    if (m_inCompletionPhase) return;
    m_inCompletionPhase = true;
    m_land = HiddenLand();
    m_healDelayTimer.Reset();
    AudioManager::Play(SoundClipId::SFX_FogAreaCompleted);
    Get<DrawnObject>()->Root()->SetActive(true); // what doesn't show doesn't open either
    if (auto* sign = Get<engine::SpriteRenderer>()) sign->SetEnabled(false);
    if (!m_fogGoal) return;
    ShowGoal(false);
    VGAnalyticsHelper::SendFogUnlockEvent(engine::EnumName(m_fogGroup));
}

void Component_FogArea::Tick() {
    if (!m_inCompletionPhase || Game::IsSimulationPaused()) return;
    m_healDelayTimer.Update(engine::Time::Delta());
    if (m_healDelayTimer.Going()) return;
    m_healDelayTimer.Reset();
    UnfogATile();
    if (m_fog.empty()) DestroyFogArea();
}

void Component_FogArea::UnfogATile() {
    if (m_fog.empty()) return;
    DrawnObject& piece = *m_fog.front();
    m_fog.erase(m_fog.begin());
    const IntCoordinate2D square = SquareOf(piece);
    // The whole place of a large object opens together, whatever fog lies on it.
    for (const IntCoordinate2D& other :
         Board::Instance()->Fog_PreLoadCellEntity_GetDependentCellCoords(square.X, square.Y))
        if (Component_FogArea* area = m_map->GetFogArea(m_map->GroupAt(other.X, other.Y)))
            if (DrawnObject* covered = area->TakeFogAt(other)) Clear(*covered);
    AudioManager::PlayAt(SoundClipId::SFX_FogUnitCleared, nullptr, piece.Root()->Position());
    Clear(piece);
}

DrawnObject* Component_FogArea::TakeFogAt(const IntCoordinate2D& square) {
    const auto found =
        std::ranges::find_if(m_fog, [&](const auto& piece) { return SquareOf(*piece) == square; });
    if (found == m_fog.end()) return nullptr;
    DrawnObject* piece = *found;
    m_fog.erase(found);
    if (m_fog.empty() && !m_inCompletionPhase) DestroyFogArea(); // nothing is left to open
    return piece;
}

static const char* ParticlesOfFog(FogGroupID group, const Goal* goal) {
    if (goal && goal->IsForPremiumLand()) return "ParticleRoot_PremiumFogCleared";
    if (CloudDungeon::IsCloudDungeonFogId(group)) return "ParticleRoot_FogCleared_CloudDungeon";
    const bool isInHouse = goal && goal->GoalType == GameActionTypeID::MoodPoints;
    return isInHouse ? "ParticleRoot_FogCleared_DH_Ground" : "ParticleRoot_FogCleared";
}

void Component_FogArea::Clear(DrawnObject& piece) {
    const auto [x, y] = SquareOf(piece);
    m_map->ClearAt(x, y);
    Board::Instance()->LoadCellDuringGameplay_Unfogged(x, y);
    const Cell* cell = Board::Instance()->GetCell(x, y);
    if (DrawnObject* found = cell ? cell->Occupant() : nullptr;
        found && found->Definition->PrefabName == Game::CurrentLevel()->Data->LevelCompletion_PrefabName)
        m_gate = found;
    engine::Template::CreateAt(ParticlesOfFog(m_fogGroup, m_fogGoal), piece.Root()->Position());
    piece.DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

// No edge cuts it, and no button lies above it.
static bool IsInView(const DrawnObject& object) {
    const engine::Bounds picture = object.DrawnBounds();
    const CameraManager& camera = *CameraManager::Instance();
    for (const float x : {picture.min.x, picture.Center().x, picture.max.x})
        for (const float y : {picture.min.y, picture.Center().y, picture.max.y})
            if (const engine::Vec3 place{x, y, 0};
                !camera.Sees(place) ||
                InputManager::IsScreenPosOverUgui(CameraManager::Camera()->WorldToScreen(place)))
                return false;
    return true;
}

// Once the finger rests, new land that he sees comes out from below the upper bar. What wakes the gate ends
// the level: the view goes there, and leaves it as soon as he wants.
static engine::Routine ShowNewLand(engine::Rect land, engine::Ref<DrawnObject> gate) {
    constexpr float k_look = 2.5f;
    CameraManager& camera = *CameraManager::Instance();
    const engine::Until isFree{[&camera] {
        return camera.PlayerRests() && camera.State() == CameraStateID::Idle && !Game::IsSimulationPaused();
    }};
    co_await isFree;
    if (gate) land.height = std::max(land.height, gate->DrawnBounds().max.y - land.y);
    if (camera.Sees(engine::Vec3(land.Center()))) {
        HudFrame::BringIntoView(land);
        co_await isFree;
    }
    if (!gate || IsInView(*gate)) co_return;
    const Vec2 cameFrom = camera.Position2D();
    camera.SetFollowTarget(gate.Get(), true, false);
    for (float looked = 0; looked < k_look; looked += engine::Time::Delta()) {
        co_await engine::NextFrame{};
        if (InputManager::IsDown(KeyInputID::MainAction)) co_return camera.ClearFollowTarget();
    }
    if (gate && camera.IsFollowingTarget() && LooksAt(camera, gate->DrawnCenter().XY()))
        camera.SwoopTo(cameFrom);
}

// More land invites to look around, and who merges there soon wants to hold it still. He hears of the lock
// when he has seen what is new; where all land shows there is none.
static engine::Routine ExplainLock() {
    constexpr float k_rest = 1.5f;
    const CameraManager& camera = *CameraManager::Instance();
    for (float rested = 0; rested < k_rest; rested += engine::Time::Delta()) {
        co_await engine::NextFrame{};
        if (!camera.PlayerRests() || camera.State() != CameraStateID::Idle || camera.IsFollowingTarget() ||
            Game::IsSimulationPaused())
            rested = 0;
    }
    if (engine::Scene::FindFirst<HUD_Button_ScrollLock>())
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_ScreenDragLock);
}

// In the camp, and for who knows how to hold it still, there is more to see.
static void ExplainNewLand() {
    if (!Game::TutorialOn) return;
    if (Game::InADragonHouseArea()) {
        TomeTipManager::ShowGameTip(GameTipTypeID::SD_HomeInventory);
    } else if (Game::InHomeCampArea() || TomeTipManager::EverShown(GameTipTypeID::Tip_ScreenDragLock)) {
        BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_FirstUnfog);
    } else if (CameraManager::Instance()) {
        Board::Instance()->StartRoutine(ExplainLock());
    }
}

void Component_FogArea::DestroyFogArea() {
    DrawnObject& object = *Get<DrawnObject>();
    GlideBack();
    // A neighbour's large object may have opened the last of it: that one shows the land.
    if (m_inCompletionPhase && Game::InAwayLevel() && CameraManager::Instance())
        Board::Instance()->StartRoutine(ShowNewLand(m_land, m_gate));
    GameActionHandler::RegisterAction(GameActionTypeID::FogUnloked, &object, 1);
    m_map->RemoveFogArea(m_fogGroup);
    const bool didOthersWait = s_callingSign == &object;
    object.DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
    for (const auto& [group, area] : m_map->FogAreas()) area->SetVisibilityBasedOnNeighbors();
    if (didOthersWait)
        for (DrawnObject* waiting : DrawnObject::All()) waiting->TryAddTapArrow(false);
    ExplainNewLand();
}

} // namespace game
