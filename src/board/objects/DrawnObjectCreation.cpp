/*
 * Makes board objects from the names of their kinds, finds them a place and starts their life on
 * the board. GetDefinition() turns a name into a kind, Create() builds the object, and the other
 * creators add cells, a position and an appearance, or fall back to a loot orb when the board is
 * too full. SetUpOnCreate() builds the nodes, and MainInitialization() later runs once, in the
 * first frame or sooner if the creator calls it. What the creator sets before that, such as cells,
 * kind, state and the flags for loading, decides which of its steps are taken.
 */
#include "board/objects/DrawnObjectCreation.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/DrawnObjectPlaceholderManager.h"

#include "board/PlaceRules.h"
#include "board/behaviours/LootOrb.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/Arrival.h"
#include "board/objects/BoardEvents.h"
#include "board/objects/HCUtils.h"
#include "board/objects/Lifetime.h"
#include "board/objects/Looks.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/Component_DragMomentum.h"
#include "board/view/CameraManager.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "engine/pick/Collider.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "ui/GuiManager.h"

namespace game {

using engine::Object;
using engine::Vec2;

// --- From a name ---

MatchObjectDefinition* DrawnObjectCreation::GetDefinition(const std::string& prefabName) {
    // The answer for k_LEVEL_EGG can be random, so two calls may give different kinds. Callers
    // that need the kind more than once should resolve it once and go on with its PrefabName, as
    // CreateAtPointAndSwoopToFreeCell() does.
    const PlaceRules& rules = PlaceRules::Here();
    // Looks the drop up with Find() and not GetDefinition(), so the substitute isn't tested
    // against the place's rules again.
    const auto belowMinimum = [] {
        LootTable* loot =
            LootTable::GetLoot_CreateIfNecessary(LootTable::k_LOOT_FOR_HOME_EGG_PROXY_BELOW_MIN_DP);
        return MatchObjectDefinition::Find(loot->DropPrefab());
    };
    if (prefabName != Globals::k_LEVEL_EGG) {
        // An unknown name stays null and gets no substitute, so that the caller can report it.
        MatchObjectDefinition* kind = MatchObjectDefinition::Find(prefabName);
        return kind && rules.replacesOtherPlacesKinds && kind->HasCategory(CategoryID::NotInEvents)
                   ? belowMinimum()
                   : kind;
    }

    // The egg comes from the board's own list if there is a board, else from the level's data,
    // else it is the default egg. Each step runs only if the one before found nothing.
    const Board* board = Board::Exists() ? Board::Instance() : nullptr;
    MatchObjectDefinition* egg =
        board ? MatchObjectDefinition::Find(Globals::RandomElement(board->LevelEggPrefabNames())) : nullptr;
    if (const Level* level = Game::CurrentLevel(); !egg && level && level->Data)
        egg = level->Data->GetRandomEggRewardDef();
    if (!egg) egg = MatchObjectDefinition::Find(Globals::k_DEFAULT_EGG);
    // An egg that names no home proxy is given as it is, in places of every sort.
    if (!egg || egg->LEVEL_EGG_HomeProxy.empty() || rules.levelEgg == LevelEggID::TheEgg) return egg;
    if (rules.levelEgg == LevelEggID::SomeLoot ||
        DrawnObject::TotalDragonPower() < egg->LEVEL_EGG_Proxy_MinDragonPower)
        return belowMinimum();
    // If the egg asks for 100 dragon power and the multiplier were 1.5, the second tier would
    // begin at 150. Then 99 gives the loot below the minimum, 120 the plain proxy, and 150 a
    // chance of the better one. The cast cuts off fractions.
    const int tier2Power = int(float(egg->LEVEL_EGG_Proxy_MinDragonPower) *
                               Globals::k_minDragonPowerMultiplierToDropT2ProxyChest());
    const bool tier2 = !egg->LEVEL_EGG_HomeProxy_Tier2.empty() &&
                       DrawnObject::TotalDragonPower() >= tier2Power &&
                       Globals::Chance(Globals::k_chanceOfTier2HomeEggProxyChest);
    return MatchObjectDefinition::Find(tier2 ? egg->LEVEL_EGG_HomeProxy_Tier2 : egg->LEVEL_EGG_HomeProxy);
}

DrawnObject* DrawnObjectCreation::Create(const std::string& prefabName, const ItemSource& source,
                                         const std::string& particles) {
    // The result has no cells yet and hasn't been through MainInitialization(); the caller places
    // it. Null comes back for an empty or unknown name and when the template yields no object, so
    // callers have to check.
    MatchObjectDefinition* kind = prefabName.empty() ? nullptr : GetDefinition(prefabName);
    if (!kind) {
        GuiManager::ErrorMessage("There is no kind of object named \"" + prefabName + "\"");
        return nullptr;
    }
    // Monsters never get a placeholder. For other kinds whose prefab can't be made now, one of the
    // same size in tiles stands in, and the steps below, Dress() and the particles included, are
    // skipped.
    if (kind->Type != MatchObjectDefinitionTypeID::Monster && !CanCreateObjectPrefab(kind->PrefabName)) {
        DrawnObject* placeholder = DrawnObjectPlaceholderManager::Instance().CreatePlaceholderObject(
            prefabName, kind->WidthInTiles, kind->HeightInTiles, kind);
        if (placeholder) placeholder->m_source = source;
        return placeholder;
    }
    Object* made = engine::Template::Create(kind->TemplateName());
    DrawnObject* object = made ? made->GetInChildren<DrawnObject>() : nullptr;
    if (!object) return nullptr;
    // Both are set at once, so MainInitialization() needn't look for a kind by the node's name.
    object->Definition = object->OriginalDefinition = kind;
    object->m_source = source;
    if (object->IsABeing()) // its picture hangs below it
        object->m_looks->height = object->DrawnBounds().max.y - object->Y();
    object->Dress();
    // The caller hasn't placed the object yet, so the effect hangs under the root in order to go
    // along when it is moved.
    if (!particles.empty())
        if (Object* effect = engine::Template::CreateAt(
                particles, {object->X(), object->Y(), object->GetProperZDepth() - 0.5f}))
            effect->SetParent(object->m_root);
    return object;
}

DrawnObject* MatchObjectDefinition::CreateInMetaCell(const MetaCell& target, bool isLevelLoad,
                                                     const ItemSource& source,
                                                     bool isFromFreshMapData) const {
    // The cells must be free: nothing is pushed away or merged here, and the caller gets null.
    if (target.Occupied()) {
        const DrawnObject* occupant = target.Anchor()->Occupant();
        GuiManager::ErrorMessage("Trying to create a prefab (" + Name() + ") in a cell at " +
                                 target.ToString() + " that is occupied by " +
                                 (occupant ? occupant->ToString() : "something") + "!");
        return nullptr;
    }
    DrawnObject* object = DrawnObject::Create(PrefabName, source);
    if (!object) return nullptr;
    object->CreatedDuringFreshMapLoad = isFromFreshMapData;
    object->SetRootPosition(target.Center());
    // Taken before the first frame, so MainInitialization() finds m_metaCell set and looks for no
    // other place. Kinds that need no cells merely stand at the centre.
    if (object->RequiresCellPlacement()) object->OccupyMetaCell(target);
    // During a level's loading the board decides whether objects make an entrance; at other times
    // they do.
    if (!isLevelLoad || Board::Instance()->PlayObjectAppearAnimsOnLoad())
        ObjectAnim::PlayNewObjectAppear(*object);
    return object;
}

DrawnObject* DrawnObjectCreation::CreateInFreeCell(const std::string& prefabName, const ItemSource& source,
                                                   const FreeCellOptions& options) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(prefabName);
    if (!kind) {
        GuiManager::ErrorMessage("There is no kind of object named \"" + prefabName + "\"");
        return nullptr;
    }
    Board& board = *Board::Instance();
    const Vec2 center =
        options.searchCenter ? *options.searchCenter : CameraManager::Instance()->ScreenCenterWorldCoords();
    MetaCell place;
    if (kind->RequiresCellPlacement)
        place = board.GetMetaCellNear(center, {.width = kind->WidthInTiles, .height = kind->HeightInTiles});
    // Even if cells were found, BoardTooFullFor() can still refuse the kind. Kinds that need no
    // cells are never refused for want of room.
    const bool full = kind->RequiresCellPlacement && (!place || board.BoardTooFullFor(*kind));
    if (full || options.forceLootOrb) {
        // allowLootOrb outweighs forceLootOrb: with the first off and the second on, the result is
        // null even on an empty board.
        if (!options.allowLootOrb) return nullptr;
        DrawnObject* orb = LootOrb::Create({prefabName}, source);
        if (!orb) return nullptr;
        orb->SetRootPosition(center);
        ObjectAnim::PlayNewObjectAppear(*orb);
        // No place was reserved for the orb, so it appears at the search centre and looks for its
        // own cells from there.
        orb->SwoopToFreeMetaCell();
        return orb;
    }
    DrawnObject* object = Create(prefabName, source);
    if (!object) return nullptr;
    if (object->RequiresCellPlacement()) {
        object->OccupyMetaCell(place);
        object->SetRootPosition(place.Center());
    } else if (const Cell* cell = board.GetRandomLivingCell(false)) {
        object->SetRootPosition(cell->Center());
    }
    ObjectAnim::PlayNewObjectAppear(*object);
    if (!options.particles.empty())
        engine::Template::CreateAt(
            options.particles, {object->X(), object->Y(), object->GetProperZDepth() - 0.5f}, object->m_root);
    if (options.shakeCamera) ObjectAnim::ShakeCamera_VerticalImpact();
    if (HCUtils::IsGemLockedChest(*object))
        VGAnalyticsHelper::SendChestEvent("get", Game::CurrentLevel()->ID, *object);
    return object;
}

DrawnObject* DrawnObjectCreation::CreateAtPointAndSwoopToFreeCell(const std::string& prefabName,
                                                                  Vec2 creationPoint,
                                                                  const ItemSource& source,
                                                                  LootOrb* collectingOrb) {
    const MatchObjectDefinition* kind = prefabName.empty() ? nullptr : GetDefinition(prefabName);
    if (!kind) {
        GuiManager::ErrorMessage("There is no kind of object named \"" + prefabName + "\"");
        return nullptr;
    }
    const bool fits = !kind->RequiresCellPlacement || !Board::Instance()->BoardTooFullFor(*kind);
    // With an orb at hand the kind becomes one more treasure in it. The result is then the orb's
    // object, not a new one, and it doesn't move to creationPoint.
    if (!fits && collectingOrb) {
        collectingOrb->AddTreasure(kind->PrefabName);
        return collectingOrb->Get<DrawnObject>();
    }
    // Passing on kind->PrefabName instead of prefabName keeps the kind that the test for room was
    // made with; a level egg would be drawn anew.
    DrawnObject* object =
        fits ? Create(kind->PrefabName, source) : LootOrb::Create({kind->PrefabName}, source);
    if (!object) return nullptr;
    object->SetRootPosition(creationPoint);
    ObjectAnim::PlayNewObjectAppear(*object);
    object->CreateMatchParticlesFor();
    // Beings off the grid settle within two cells of the point. The rest, a loot orb made above
    // among them, head for free cells.
    if (object->IsABeing() && !object->RequiresCellPlacement())
        Globals::SwoopOffGridObjectToLocationInCellRadius(*object, 2, creationPoint);
    else
        object->SwoopToFreeMetaCell();
    return object;
}

// --- The nodes that carry it ---

void DrawnObject::SetUpOnCreate() {
    // Position and parent are read before the node is hung under the new ones; afterwards its
    // parent would be m_localPositionAnimTarget, and the root couldn't take its place in the
    // scene.
    const engine::Vec3 place = Owner()->Position();
    m_root = Object::Create(Owner()->Name(), Owner()->Parent());
    m_root->SetPosition(place);
    m_localPositionAnimTarget = Object::Create("PosAnimTarget", m_root);
    Owner()->SetParent(m_localPositionAnimTarget);
    m_looks->TakeFromTemplate();
}

// --- Its life on the board begins ---

// False: it went into a loot orb.
static bool TakePlaceWhereItStands(DrawnObject& object) {
    // After loading, whoever makes an object gives it its place.
    if (object.m_metaCell || object.State() == MatchStateID::BeingCarried ||
        Game::CurrentLevel()->LoadComplete)
        return true;
    // Only objects that met the first frame without cells while the level was still loading get
    // here, so the place is worked out from where they stand.
    const MetaCell place = Board::Instance()->GetMetaCell_CenteredOn(object.Position2D(), object, true);
    if (place && !place.Occupied()) {
        object.SetRootPosition(place.Center());
        object.OccupyMetaCell(place);
        return true;
    }
    ErrorReporting::RecordLog(place ? object.ToString() +
                                          " is trying to occupy a cell that's already occupied, at " +
                                          place.ToString()
                                    : "Could not get meta cell for: " + object.ToString() +
                                          ". Board is too full. Putting it into a loot orb intead.");
    // The orb is made from the object, so it has to come before the object is destroyed. The false
    // result keeps MainInitialization() from listing or counting something that is gone.
    LootOrb::CreateFromInstance(object, true);
    object.DestroyDrawnObject_Immediate(DeathReasonID::Error);
    return false;
}

// For objects whose creator gave them no kind. A node named "Rock" finds the kind "Rock", or
// failing that "Rock_Root"; null if neither exists.
static MatchObjectDefinition* FindKindByName(const DrawnObject& object) {
    MatchObjectDefinition* kind = MatchObjectDefinition::Find(object.Name());
    return kind ? kind : MatchObjectDefinition::Find(object.Name() + "_Root");
}

// Kinds that can't be selected need no collider and pass. Definition must be set.
static bool CanBeTouched(const DrawnObject& object) {
    return !object.Definition->Selectable || object.Root()->GetInChildren<engine::Collider>(true);
}

void DrawnObject::MainInitialization() {
    if (m_initialized) return;
    // Set before the work begins, so a call from within one of the steps below, or the first frame
    // after an early call by the creator, does nothing.
    m_initialized = true;
    // A loaded object must keep the GUID from its save, by which others may refer to it.
    if (!LoadedFromSave) m_life->TakeNewGuid();
    // Something destroyed before its first frame must not take cells, enter lists or count for
    // goals.
    if (IsDying()) return;
    if (!Definition) Definition = OriginalDefinition = FindKindByName(*this);
    if (!Definition) {
        GuiManager::ErrorMessage("** NOT attaching definition to: " + Name());
        m_life->hasLeftBoard = true; // it never was there
        Destroy(m_root.Get());
        return;
    }
    if (!HasSavablePosition()) return; // icons are done
    if (DebugSwitches::CheckErrors_ThisIsASlowOperation && !CanBeTouched(*this)) {
        GuiManager::ErrorMessage("No finger can touch this, so it goes: " + ToString());
        return DestroyDrawnObject(DeathReasonID::Error);
    }
    m_life->FillCounters();
    // Without a level there are no cells, lists or goals, so the object ends up with its kind and
    // counters alone.
    if (!Game::CurrentLevel()) return;

    if (RequiresCellPlacement()) {
        if (!TakePlaceWhereItStands(*this)) return;
    } else if (!MakeImmuneToDeathOnCreation && (!LoadedFromSave || WasDeadWhenSaved)) {
        TryAddDeathComponents();
    }
    // Comes after the object has its place, so one that went into a loot orb never shows up in the
    // lists.
    m_life->EnterLists();
    if (Definition->TapBehavior && Definition->TapBehavior->Has_AutoTap())
        m_autoTapTimer.emplace(Definition->TapBehavior->AutoTap_Seconds);
    RefreshShrinkScaleFromTapOrHarvest();
    Arrival::CountForGoals(*this);
    if (Definition->Draggable && !Definition->RequiresCellPlacement) {
        Owner()->Add<Component_DragMomentum>();
        m_looks->HoverInFront();
    }
    if (Definition->Event_CreatedFunction) Definition->Event_CreatedFunction(this);
    // A keyhole has taken its cells and entered the lists like the others, but it gets no
    // celebration, lock or arrow and adds no dragon power.
    if (m_matchState != MatchStateID::Keyhole) {
        Arrival::Celebrate(*this);
        TryAddLock();
        TryAddTapArrow(false);
        m_life->TallyDragonPower();
    }
    UpdateZ(true); // a level that begins with a popup stands still at first
    // Comes after UpdateZ(), so fog has its depth before it stops ticking.
    if (Definition->IsFog) Sleep();
    if (!IsAMonster()) OnObjectSpawn(this);
    // A placeholder's counters aren't those of the real object, so the flag stays unset for it.
    if (!IsPlaceholder) m_life->hasOwnCounters = true;
}

void DrawnObject::InitAsDrawOnly() {
    // Has to happen before the first frame: in this state HasSavablePosition() is false, which
    // makes MainInitialization() stop before cells, lists and goals.
    SetMatchState(MatchStateID::DrawOnly);
    IsIcon = true;
}
void DrawnObject::InitAsKeyhole() {
    // Also due before the first frame, or MainInitialization() would treat it as an ordinary
    // arrival, with lock, arrow and dragon power.
    SetMatchState(MatchStateID::Keyhole);
}

} // namespace game
