// How new objects find their place on the board.

#include "data/Globals.h"

#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/views/Component_CurrencyBar.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "save/engine/SaveLoad.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "ui/GuiManager.h"

#include <cmath>

using namespace engine;

namespace game {
namespace {

// NaN and the infinities fail Contains as well, so WideLevelBoundsCheck replaces them even for
// kinds that may drop far out.
constexpr RangeF k_sanePositions{-9999, 9999};

// Where the loot orb is then, the object has been.
DrawnObject* PutIntoOrb(DrawnObject& object, bool playSound) {
    // The orb is built from the living object, so the object may go only afterwards. Without an
    // orb the object stays as it was, and null tells the caller so.
    DrawnObject* orb = LootOrb::CreateFromInstance(object, playSound);
    if (orb) object.DestroyDrawnObject_Immediate(DeathReasonID::None);
    return orb;
}

} // namespace

// Finds a place near the object's present position and brings it there. Objects without cell
// placement get an empty world point and occupy nothing; others get a cell area of their
// definition's size. Only Swoop is animated here; another type, such as Jump, sets the position at
// once. The Board must exist.
void Globals::MoveDropToFreeMetaCell(DrawnObject& object, ObjectPlacementMoveTypeID moveType,
                                     bool allowStickyCells) {
    if (object.Definition->KeepAtBirthPoint) return;
    const Board& board = *Board::Instance();
    const bool swoops = moveType == ObjectPlacementMoveTypeID::Swoop;
    if (!object.RequiresCellPlacement()) {
        const Vec2 place = board.GetEmptyWorldPointNear(object.Position2D(), -1,
                                                        CellProximitySearchTypeID::PreferCloser, false);
        return swoops ? object.SwoopOffGridTo(place.x, place.y, false, false) : object.SetRootPosition(place);
    }
    const MetaCell place =
        board.GetMetaCellNear(object.Position2D(), {.width = object.Definition->WidthInTiles,
                                                    .height = object.Definition->HeightInTiles,
                                                    .allowSticky = allowStickyCells});
    // On failure the object keeps its old position and gets no cell; the message is the only sign
    // of it, since nothing is returned.
    if (!place)
        return GuiManager::ErrorMessage(
            "Globals::SwoopDropToFreeCell failed to find a free cell, but "
            "Board.BoardTooFull returned false and thus said there were some : (.");
    // The cell comes first: unlike SwoopOffGridTo, TrySwitchToSwooping is handed no target.
    object.OccupyMetaCell(place);
    if (swoops)
        object.TrySwitchToSwooping();
    else
        object.SetRootPosition(place.Center());
}

// Returns what is left on the board: the object, or the orb that took its place. Callers must go
// on with the returned pointer, since the object passed in may already be destroyed.
DrawnObject* Globals::MoveDropToFreeMetaCell_OrShoveIntoOrb(DrawnObject& object,
                                                            bool wasObjectCreatedThisFrame,
                                                            ObjectPlacementMoveTypeID moveType) {
    DrawnObject* dropped = &object;
    if (Board::Instance()->BoardTooFullFor(*object.Definition)) {
        if (wasObjectCreatedThisFrame) object.MainInitialization(); // the orb needs its full data
        dropped = LootOrb::CreateFromInstance(object, true);
        // Without an orb the object itself is handed back, alive but not moved.
        if (!dropped) return &object;
        // An object made in this frame is removed at once, while an older one is only set to dying
        // and may still exist when this returns.
        if (wasObjectCreatedThisFrame)
            object.DestroyDrawnObject_Immediate(DeathReasonID::None);
        else
            object.TrySetToSetToDying(DeathReasonID::None);
    }
    MoveDropToFreeMetaCell(*dropped, moveType);
    return dropped;
}

// Places the object like the method above and then adds the effects. They belong to the result, so
// with a full board they appear at the orb and not where the object was.
DrawnObject* Globals::JumpDropToFreeMetaCell_OrShoveIntoOrb(DrawnObject& object,
                                                            bool wasObjectCreatedThisFrame,
                                                            const std::string& particles,
                                                            bool parentParticles,
                                                            bool shakeCameraVerticalImpact) {
    DrawnObject* dropped = MoveDropToFreeMetaCell_OrShoveIntoOrb(object, wasObjectCreatedThisFrame,
                                                                 ObjectPlacementMoveTypeID::Jump);
    // An empty name means no particles. The smaller z brings them in front of the object, just as
    // SetSortingLayerOnAll turns higher orders into smaller z. With parentParticles they hang
    // below the dropped object's root; otherwise they have no parent.
    if (!particles.empty())
        Template::CreateAt(particles, dropped->DrawnObjectPosition() + Vec3{0, 0, -0.5f},
                           parentParticles ? dropped->Root() : nullptr);
    if (shakeCameraVerticalImpact) ObjectAnim::ShakeCamera_VerticalImpact();
    return dropped;
}

// The target is taken as given: no search and no test for room happen here, so the caller must
// have chosen a fitting cell. Objects without cell placement fly to its coordinates but don't
// occupy it. One that keeps its birth point isn't even moved to startingPosition.
void Globals::SwoopDropToMetaCell(DrawnObject& object, const MetaCell& target, Vec2 startingPosition) {
    if (object.Definition->KeepAtBirthPoint) return;
    // The start has to be set before either swoop begins, as neither call is given one.
    object.SetRootPosition(startingPosition);
    if (!object.RequiresCellPlacement()) return object.SwoopOffGridTo(target.X(), target.Y(), false, false);
    object.OccupyMetaCell(target);
    object.TrySwitchToSwooping();
}

// Scatters an object around its start, measured in cells and not in world units. Each axis is
// drawn by itself, so the area is a square in the grid: radius 2 around (5, 5) gives 3 to 7 on
// both axes, with corners about 2.8 cells away. Whether the point is empty isn't asked.
void Globals::SwoopOffGridObjectToLocationInCellRadius(DrawnObject& object, float cellRadius,
                                                       Vec2 startingPosition) {
    if (object.Definition->KeepAtBirthPoint) return;
    // An object that needs a cell would end up between cells without occupying one, so it is left
    // where it is.
    if (object.RequiresCellPlacement())
        return GuiManager::ErrorMessage(
            "Trying to call SwoopOffGridObjectToMetaCellInRadius() on a non-off-grid object: " +
            object.ToString());
    Vec2 grid = Board::MapWorldToGrid(startingPosition);
    grid.x += Random(-cellRadius, cellRadius);
    grid.y += Random(-cellRadius, cellRadius);
    const Vec2 place = Board::MapGridToWorld(grid);
    object.SwoopOffGridTo(place.x, place.y, false, false);
}

// Drops the item on the board or saves it for the home level. The result is the item or the orb
// around it, whichever now lies on the board. Null has several meanings: there was no item, the
// board was full and the item is still alive, or the item was saved and destroyed. orbSource
// matters only for an orb made while saving.
DrawnObject* Globals::GiveItemToPlayer(DrawnObject* item, bool onlyDropInCamp, bool canDropLootOrb,
                                       LootOrbSource orbSource) {
    if (!item) return nullptr;
    // With onlyDropInCamp any board outside the home camp counts as none, and the item takes the
    // way through the save.
    if (Board::Exists() && (!onlyDropInCamp || Game::InHomeCampArea())) {
        if (Board::Instance()->BoardTooFullFor(*item->Definition)) {
            // The item is untouched here and remains the caller's to deal with.
            if (!canDropLootOrb) return nullptr;
            item = PutIntoOrb(*item, false);
            if (!item) return nullptr;
        }
        MoveDropToFreeMetaCell(*item, ObjectPlacementMoveTypeID::Swoop);
        return item;
    }
    // The data must be taken before the item is destroyed below. An item that is an orb already is
    // saved as it is, so that no orb ends up inside another.
    SaveData_DrawnObject waiting = item->GetSaveDataObject();
    if (!item->Get<LootOrb>()) waiting = LootOrb::Create_SaveData({std::move(waiting)}, orbSource);
    item->DestroyDrawnObject_Immediate(DeathReasonID::None); // first, since this level is saved, too
    SaveLoad::AddItemToSavedBringHomeRewards(std::move(waiting), k_homeLevelID);
    return nullptr;
}

// Chooses the overflow item for a currency and lets it start at that currency's place in the bar.
// Null isn't always a failure: it also comes when the item was saved for home.
DrawnObject* Globals::HandleCurrencyRemainderCreation(CurrencyID currency, float remainder,
                                                      bool onlyDropInCamp) {
    if (currency != CurrencyID::Emblems && currency != CurrencyID::Stone) {
        Log::Error(FormatText("Tried to drop unsupported remainder currency type: {0}", currency));
        return nullptr;
    }
    const char* itemKind = currency == CurrencyID::Stone ? "Stone_Overflow" : "Magic_Coin_Overflow";
    try {
        return HandleCurrencyRemainderCreation(Component_CurrencyBar::WorldPositionOf(currency), itemKind,
                                               remainder, onlyDropInCamp);
    } catch (const std::exception& error) { // what did fit into the wallet stays there
        Log::Error(std::string("Failed to handle currency remainder creation: ") + error.what());
        return nullptr;
    }
}

DrawnObject* Globals::HandleCurrencyRemainderCreation(Vec2 from, const std::string& itemKind, float remainder,
                                                      bool onlyDropInCamp) {
    // Nothing is left over at zero or below, so no item is made.
    if (remainder <= 0) return nullptr;
    DrawnObject* item = DrawnObject::Create(itemKind, {SourceType::Custom, "currency_overflow"});
    if (!item) return nullptr;
    // The strength carries the amount, while the label only shows it; both must come from the same
    // remainder.
    item->SetStrength(remainder);
    item->SetLabel("x" + ToText(remainder));
    // GiveItemToPlayer looks for room near the item's position and swoops from there, so this must
    // come first.
    item->SetRootPosition(from);
    return GiveItemToPlayer(item, onlyDropInCamp, true); // behind the currency's bar nobody would find it
}

// Returns a usable position for a new object. Outside levels and home, or without a board, nothing
// is checked. Kinds that may drop far out need each axis within -9999 to 9999, ends included; the
// others must lie in the board's wide bounds. A bad position is replaced as a whole, z too, by a
// random point, so two calls with the same input can differ.
Vec3 Globals::WideLevelBoundsCheck(const MatchObjectDefinition& definition, Vec3 position) {
    if (!Game::InLevelOrHome() || !Board::Exists()) return position;
    const Board& board = *Board::Instance();
    const bool isSane = definition.CanDropFarOutOfBounds
                            ? k_sanePositions.Contains(position.x) && k_sanePositions.Contains(position.y) &&
                                  k_sanePositions.Contains(position.z)
                            : board.InWideBounds_WorldSpace(position);
    if (isSane) return position;
    Log::Error(FormatText("Fixing a position that {0} for {1} with position: ({2}, {3}, {4})",
                          definition.CanDropFarOutOfBounds ? "seems crazy" : "is out of level bounds",
                          definition.PrefabName, position.x, position.y, position.z));
    return Vec3(board.GetRandomPointOnInternalGridJoint());
}

// Repairs each axis by itself, so (NaN, 3, Infinity) becomes (0, 3, 0) and the good 3 survives.
Vec3 Globals::InfinityAndNaNCheck(Vec3 position) {
    const auto repaired = [](float f) { return std::isfinite(f) ? f : 0; };
    const Vec3 sound{repaired(position.x), repaired(position.y), repaired(position.z)};
    // NaN equals nothing, not even itself, so this one comparison finds NaN as well as replaced
    // infinities.
    if (!(sound == position))
        GuiManager::ErrorMessage(FormatText("Found vector with NaN or Infinity:({0}, {1}, {2})", position.x,
                                            position.y, position.z));
    return sound;
}

} // namespace game
